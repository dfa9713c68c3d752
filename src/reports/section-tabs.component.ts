import { Component, effect, ElementRef, inject, input, signal } from '@angular/core';

/** A section is the present one from so far below the upper edge on. */
const REACH = 100;
/** The scrolling that a tapped tab causes moves no tab. */
const JUMP_MS = 300;

/** A strip of tabs, one for each `section` in an area that scrolls. They lead to their sections, and follow the scroll. */
@Component({
  selector: 'app-section-tabs',
  host: { role: 'navigation', 'aria-label': '内容' },
  template: `
    @for (tab of tabs(); track tab) {
      <button
        type="button"
        [class.active]="active() === $index"
        [attr.aria-current]="active() === $index ? 'true' : null"
        (click)="goTo($index)"
      >
        {{ tab }}
      </button>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      flex: none;
      overflow-x: auto;
      padding-inline: var(--beside-column);
      background: var(--BarBackgroundColor);
      border-bottom: 1px solid var(--hairline);
      scrollbar-width: none;
    }
    button {
      flex: 1 0 auto;
      min-height: 44px;
      padding-inline: 0.5rem;
      font-size: var(--PointFontSize);
      white-space: nowrap;
      border-bottom: 2px solid transparent;
    }
    .active {
      font-weight: 600;
      color: var(--accent);
      border-color: currentColor;
    }
  `,
})
export class SectionTabsComponent {
  readonly tabs = input.required<readonly string[]>();
  readonly content = input.required<HTMLElement>();
  protected readonly active = signal(0);
  private readonly strip = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private jumpedAt = 0;

  constructor() {
    effect((onCleanup) => {
      const content = this.content();
      const follow = () => this.follow();
      content.addEventListener('scroll', follow, { passive: true });
      onCleanup(() => content.removeEventListener('scroll', follow));
    });
  }

  protected goTo(index: number): void {
    if (index === this.active()) return;
    this.show(index);
    this.jumpedAt = Date.now();
    this.content().scrollTop += this.getPlaces()[index];
  }

  private follow(): void {
    if (Date.now() - this.jumpedAt < JUMP_MS) return;
    const { scrollTop, clientHeight, scrollHeight } = this.content();
    const places = this.getPlaces();
    // The last section may be too short to come up to the edge.
    const isAtEnd = scrollTop > 0 && scrollTop + clientHeight >= scrollHeight - 1;
    const reached = (isAtEnd ? places : places.filter((place) => place <= REACH)).length - 1;
    if (reached >= 0 && reached !== this.active()) this.show(reached);
  }

  /** How far each section is below the upper edge. Large text, a turned phone and a hidden tile move them. */
  private getPlaces(): number[] {
    const content = this.content();
    const { top } = content.getBoundingClientRect();
    return [...content.querySelectorAll('section')].map((section) => section.getBoundingClientRect().top - top);
  }

  private show(index: number): void {
    this.active.set(index);
    const tab = this.strip.children[index] as HTMLElement;
    const left = tab.offsetLeft + (tab.offsetWidth - this.strip.clientWidth) / 2;
    this.strip.scrollTo({ left, behavior: 'smooth' });
  }
}
