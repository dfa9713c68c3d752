/*
 * Provides what the statements draw alike: the head above the rows, the row itself, and the form
 * behind a head that lets one choose the grouping. A statement makes the form, hands it to the
 * head, which opens its picker and shows the chosen text, and reads the value from the same form
 * for its filter or its row names. The head ends the form when it is destroyed.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject, input } from '@angular/core';
import type { EnumListItem } from '../core/query-envelope';
import { choiceField } from '../framework/fields/field';
import { FieldForm } from '../framework/fields/field-form';
import { TouchClickDirective } from '../framework/touch-click.directive';

export type GroupChoice = FieldForm<{ Group: string }>;

/** By what the rows of a statement are put together, or only named. The first entry is chosen at the start. */
export function createGroupChoice(title: string, groups: readonly EnumListItem[], onChange?: () => void): GroupChoice {
  // The list must not be empty, or reading its first entry throws. Values may be numbers, while
  // the form holds text, so 9 becomes '9'.
  const initial = String(groups[0].value);
  return new FieldForm([choiceField('Group', '', groups, { title, initial, allText: null })], onChange);
}

/** The heads above the rows. With a `choice` the left one opens it. */
@Component({
  selector: 'app-statement-head',
  imports: [TouchClickDirective],
  template: `
    @if (choice(); as form) {
      <button type="button" aria-haspopup="dialog" touchclick (click)="form.choose('Group')">
        {{ form.getText(form.fields[0]) }}<i class="icon icon-down"></i>
      </button>
    } @else {
      <span>{{ label() }}</span>
    }
    <span class="quiet">{{ figures() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 0.5rem;
      min-height: 44px;
      padding-inline: var(--gutter-start) var(--gutter-end);
      font-size: var(--PointFontSize);
    }
    .quiet {
      text-align: end;
    }
    button {
      display: flex;
      flex: none;
      align-items: center;
      gap: 0.2rem;
      min-height: 44px;
      font-size: inherit;
      font-weight: 600;
      white-space: nowrap;
      color: var(--accent);
    }
  `,
})
export class StatementHeadComponent {
  /**
   * Shown only where there is no `choice`.
   */
  readonly label = input('');
  readonly choice = input<GroupChoice>();
  /** What stands at the right of each row. */
  readonly figures = input.required<string>();

  /**
   * The form is made by the statement but ended here, so it should belong to one head and not
   * outlive it. A head with a mere label has nothing to end.
   */
  constructor() {
    inject(DestroyRef).onDestroy(() => this.choice()?.destroy());
  }
}

/**
 * A figure usually comes already formatted by a pipe, hence text as well as numbers.
 */
type Figure = string | number | null | undefined;

/** One line of a statement: a name and at most two figures, which stand under each other in all rows. */
@Component({
  selector: 'app-statement-row',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div class="names">
      <div>{{ name() }}</div>
      @if (note()) {
        <div class="quiet">{{ note() }}</div>
      }
    </div>
    <div class="number">
      <strong [class.loss]="isLoss()">{{ figure() || 0 }}</strong>
      @if (second() !== undefined) {
        <div class="quiet">{{ second() || 0 }}</div>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: flex-end;
      column-gap: 0.8rem;
      min-height: 52px;
      padding: 0.4rem var(--gutter-end) 0.4rem var(--gutter-start);
      background: var(--PanelBackgroundColor);
      border-bottom: 1px solid var(--hairline);
    }
    .names {
      flex: 1 1 0;
      min-width: 6em;
      overflow-wrap: anywhere;
    }
    .number {
      flex: none;
      white-space: nowrap;
    }
    .quiet {
      font-size: var(--PointFontSize);
    }
    strong {
      font-size: 0.85rem;
      font-weight: 600;
    }
    /* Beside the minus. */
    .loss {
      color: var(--danger);
    }
  `,
})
export class StatementRowComponent {
  readonly name = input<string | null>();
  readonly note = input<string | null>();
  readonly figure = input.required<Figure>();
  /**
   * Left out, it draws no second line at all; null or an empty text still draws a 0, so that the
   * figures of all rows keep their places.
   */
  readonly second = input<Figure>();
  /**
   * Looks at the text, because a formatted figure can't be compared with zero: '-1,200.00' is a
   * loss, '1,200.00' isn't. Null and undefined become words without a minus and are no loss
   * either.
   */
  protected readonly isLoss = computed(() => String(this.figure()).startsWith('-'));
}
