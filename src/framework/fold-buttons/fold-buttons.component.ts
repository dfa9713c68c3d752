import { Component, computed, input, signal } from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';

/** What a bill can be asked to do. Members that are functions may read signals. */
export interface FoldButton {
  text: string | (() => string);
  act: () => void;
  isShown?: () => boolean;
  /** A number at the button's corner. */
  badge?: () => string | number;
  /** What most users come for. */
  isMain?: boolean;
}

/**
 * The group of buttons at the foot of a bill. It folds away to a single one, and takes its own place below the last row,
 * so that it never covers a total.
 */
@Component({
  selector: 'app-fold-buttons',
  imports: [TouchClickDirective],
  host: { '[class.open]': 'isOpen()' },
  template: `
    @if (isOpen()) {
      @for (button of shown(); track button) {
        <button
          type="button"
          class="button"
          [class.button-fill]="button.isMain"
          [class.button-tonal]="!button.isMain"
          touchclick
          (click)="button.act()"
        >
          {{ textOf(button) }}
          @if (button.badge) {
            <span class="badge">{{ button.badge() }}</span>
          }
        </button>
      }
    }
    <button
      type="button"
      class="fold"
      [attr.aria-expanded]="isOpen()"
      [attr.aria-label]="isOpen() ? '收起操作' : '展开操作'"
      touchclick
      (click)="isOpen.set(!isOpen())"
    >
      <i class="icon" [class.icon-down]="isOpen()" [class.icon-up]="!isOpen()"></i>
    </button>
  `,
  styleUrl: './fold-buttons.component.css',
})
export class FoldButtonsComponent {
  readonly buttons = input.required<readonly FoldButton[]>();
  protected readonly isOpen = signal(true);
  protected readonly shown = computed(() => this.buttons().filter(({ isShown }) => isShown?.() ?? true));

  protected textOf({ text }: FoldButton): string {
    return typeof text === 'function' ? text() : text;
  }
}
