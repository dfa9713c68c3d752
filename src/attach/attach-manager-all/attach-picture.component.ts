import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import type { ShownFile } from './shown-file';

/** So far below the screen a picture is fetched. */
const NEAR = '600px';
/** What a finger runs past isn't fetched. */
const REST_MS = 150;

const observers = new WeakMap<Element, IntersectionObserver>();
const watched = new WeakMap<Element, (isNear: boolean) => void>();

/** Tells when a place comes near the screen or leaves it. One observer serves a whole list: each more costs every frame. */
function watch(place: Element, onChange: (isNear: boolean) => void): () => void {
  const root = place.closest('.content') ?? document.documentElement;
  const observer =
    observers.get(root) ??
    new IntersectionObserver(
      (entries) => entries.forEach(({ target, isIntersecting }) => watched.get(target)?.(isIntersecting)),
      { root, rootMargin: NEAR },
    );
  observers.set(root, observer);
  watched.set(place, onChange);
  observer.observe(place);
  return () => observer.unobserve(place);
}

/** A picture in a place of fixed size. It is asked for when the place comes near the screen, so that nothing jumps. */
@Component({
  changeDetection: ChangeDetectionStrategy.OnPush,
  selector: 'app-attach-picture',
  template: `
    @if (path() && !isBroken()) {
      <button type="button" class="place" [attr.aria-label]="'查看' + file().FileName" (click)="opened.emit()">
        <img loading="lazy" decoding="async" alt="" [src]="path()" (error)="isBroken.set(true)" />
      </button>
    } @else if (isLoading()) {
      <span class="place">正在加载</span>
    } @else {
      <button type="button" class="place" (click)="load(true)">
        {{ isBroken() ? '该图片无法加载' : '点击加载图片' }}
      </button>
    }
  `,
  styles: `
    .place {
      display: flex;
      align-items: center;
      justify-content: center;
      width: 100%;
      aspect-ratio: 1;
      overflow: hidden;
      border-radius: 6px;
      color: var(--quiet);
      background: var(--SplitBackgroundColor);
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class AttachPictureComponent {
  readonly file = input.required<ShownFile>();
  /** Answers the picture's address; a fresh one when the last has led nowhere. */
  readonly getPath = input.required<(file: ShownFile, isFresh: boolean) => Promise<string | null>>();
  readonly opened = output();

  protected readonly path = signal<string | null>(null);
  protected readonly isLoading = signal(true);
  protected readonly isBroken = signal(false);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => {
      const stop = watch(host, (isNear) => {
        clearTimeout(timer);
        if (isNear) timer = setTimeout(() => (stop(), void this.load(false)), REST_MS);
      });
      destroyRef.onDestroy(() => (stop(), clearTimeout(timer)));
    });
  }

  protected async load(isFresh: boolean): Promise<void> {
    this.isLoading.set(true);
    this.path.set(null);
    const path = await this.getPath()(this.file(), isFresh);
    this.isLoading.set(false);
    this.isBroken.set(false);
    this.path.set(path);
  }
}
