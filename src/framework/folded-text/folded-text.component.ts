/*
 * Clamps a text to five lines and offers a button only where something is cut off. Whether that is
 * so depends on width and font, so the drawn paragraph is measured whenever its size changes, and
 * the result goes through `isLong` to the template. With `isWhole` there is neither clamp nor
 * button.
 */
import {
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
  type AfterViewInit,
} from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';

/** A text that shows five lines, and the rest at a tap. */
@Component({
  selector: 'app-folded-text',
  imports: [TouchClickDirective],
  template: `
    <p #paragraph [class.folded]="!isOpen() && !isWhole()">{{ text() }}</p>
    @if (isLong() && !isWhole()) {
      <button
        type="button"
        class="icon-only"
        [attr.aria-expanded]="isOpen()"
        [attr.aria-label]="isOpen() ? '收起' : '展开'"
        touchclick
        (click)="isOpen.set(!isOpen())"
      >
        <i class="icon icon-next" [class.turned]="isOpen()"></i>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: flex-end;
    }
    p {
      flex: 1;
      margin: 0;
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
    .folded {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 5;
    }
    button {
      flex: none;
      width: 44px;
      height: 44px;
      margin: 0 -0.5rem -0.5rem 0;
    }
    .icon {
      transition: rotate 0.2s;
    }
    .turned {
      rotate: 90deg;
    }
  `,
})
export class FoldedTextComponent implements AfterViewInit {
  readonly text = input.required<string>();
  readonly isWhole = input(false);
  protected readonly isOpen = signal(false);
  protected readonly isLong = signal(false);
  private readonly paragraph = viewChild.required<ElementRef<HTMLElement>>('paragraph');
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The paragraph can't be read before the view exists.
   */
  ngAfterViewInit(): void {
    const { nativeElement: paragraph } = this.paragraph();
    const observer = new ResizeObserver(() => {
      // Unfolded, both heights agree, and measuring would take away the button that folds the text
      // again. Folded, eight lines of 20px give 160 against 100, which is long; the spare pixel
      // absorbs rounding.
      if (!this.isOpen()) this.isLong.set(paragraph.scrollHeight > paragraph.clientHeight + 1);
    });
    // Observing also reports once at the start, which gives the first measurement.
    observer.observe(paragraph);
    this.destroyRef.onDestroy(() => observer.disconnect());
  }
}
