import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import { TouchClickDirective } from '../touch-click.directive';

/** What a bill can be asked to do. Members that are functions may read signals. */
export interface FoldButton {
  text: string | (() => string);
  act: () => void;
  isShown?: () => boolean;
  /** For what is known later than the record: until then, or in vain, the button stands dim in its place. */
  isReady?: () => boolean;
  /** A number beside the text. */
  badge?: () => string | number;
  /** What most users come for. */
  isMain?: boolean;
  /** Takes something away for good. */
  isDanger?: boolean;
}

interface Place {
  button: FoldButton;
  /** False for a place whose button has gone. */
  isTaken: boolean;
  /** It came when the others had been painted. */
  isLate: boolean;
}

const textOf = ({ text }: FoldButton): string => (typeof text === 'function' ? text() : text);

/** A screen may make its buttons anew with each record. */
function arrange(shown: readonly FoldButton[], before: readonly Place[] = []): Place[] {
  const rest = [...shown];
  const kept = before.map((place): Place => {
    const index = rest.findIndex((one) => one === place.button || textOf(one) === textOf(place.button));
    return index < 0 ? { ...place, isTaken: false } : { ...place, button: rest.splice(index, 1)[0], isTaken: true };
  });
  // Where none is left, none can be mistaken for another.
  const isLate = kept.some(({ isTaken }) => isTaken);
  return [...(isLate ? kept : []), ...rest.map((button) => ({ button, isTaken: true, isLate }))];
}

/**
 * The group of buttons at the foot of a bill. It folds away to a single one, and takes its own place below the last row,
 * so that it never covers a total. No button moves from under the thumb that aims at it, whatever is read meanwhile: the
 * place of one that goes stays free, and new ones stand in a row above the others.
 */
@Component({
  selector: 'app-fold-buttons',
  imports: [TouchClickDirective],
  host: { '[class.open]': 'isOpen()' },
  template: `
    @if (isOpen()) {
      <div class="groups">
        @for (group of groups(); track $index) {
          <div>
            @for (place of group; track $index) {
              @let button = place.button;
              <button
                type="button"
                class="button"
                [class.button-fill]="button.isMain"
                [class.button-tonal]="!button.isMain && !button.isDanger"
                [class.danger]="button.isDanger"
                [class.gone]="!place.isTaken"
                [disabled]="button.isReady?.() === false"
                touchclick
                (click)="button.act()"
              >
                {{ textOf(button) }}
                @if (button.badge) {
                  <span class="badge">{{ button.badge() }}</span>
                }
              </button>
            }
          </div>
        }
      </div>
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
  protected readonly textOf = textOf;
  private readonly places = linkedSignal<readonly FoldButton[], Place[]>({
    source: () => this.buttons().filter(({ isShown }) => isShown?.() ?? true),
    computation: (shown, previous) => arrange(shown, previous?.value),
  });
  protected readonly groups = computed(() => [
    this.places().filter(({ isLate }) => isLate),
    this.places().filter(({ isLate }) => !isLate),
  ]);
}
