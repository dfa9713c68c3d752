/*
 * Shows three monthly figures as one large button, and below it a second button when loading has
 * failed. The parent hands over the loader itself and not its record, so the panel can follow its
 * result and its failure, and can start it again without the parent's help. A tap on the figures
 * is only reported; where it leads is up to the parent.
 */
import { Component, computed, input, output } from '@angular/core';
import type { RecordLoader } from '../../framework/record-loader';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { Formatter } from '../../utility/formatter';

/**
 * The names are those of the reply's footer, which the workbench spreads straight into this shape.
 * A field renamed here alone would no longer pick up its number.
 */
export interface MonthTotals {
  UnitNumber: number;
  Quantity: number;
  Amount: number;
}

/** The month's pieces, tons and yuan; a tap leads to the bills behind them. */
@Component({
  selector: 'app-totals-panel',
  imports: [TouchClickDirective],
  template: `
    <button type="button" class="bills" touchclick (click)="chosen.emit()">
      <span class="heading">{{ heading() }}<i class="icon icon-next"></i></span>
      <span class="note quiet">{{ note() }}</span>
      <span class="figures">
        @for (figure of figures(); track figure.label) {
          <span class="figure">
            <span class="value"
              >{{ figure.num }}<small>{{ figure.unit }}</small></span
            >
            <span class="quiet">{{ figure.label }}</span>
          </span>
        }
      </span>
    </button>
    @if (totals().failure()) {
      <button type="button" class="failed" touchclick (click)="totals().load()">
        {{ totals().failure() }}，<span class="again">重新加载</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: block;
      width: 100%;
      padding: 0;
      border: 0;
      color: inherit;
      background: none;
      font: inherit;
      text-align: start;
    }
    .bills > span {
      display: block;
    }
    .heading {
      display: flex !important;
      align-items: center;
      justify-content: space-between;
      font-weight: 600;
    }
    .note {
      font-size: 0.6rem;
    }
    .figures {
      display: grid !important;
      grid-template-columns: repeat(3, auto);
      justify-content: space-between;
      column-gap: 0.3rem;
      margin-top: 0.5rem;
    }
    .figure {
      display: flex;
      flex-direction: column;
      font-size: 0.6rem;
      white-space: nowrap;
    }
    .value {
      min-height: 1.4rem;
      /* Three of them fit beside each other, with large text too, so that the entries below stay where they are. */
      font-size: min(1rem, 6vw);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }
    small {
      font-size: 0.6rem;
      font-weight: normal;
    }
    .failed {
      min-height: 44px;
      font-size: 0.65rem;
      color: var(--danger);
    }
    .again {
      text-decoration: underline;
    }
  `,
})
export class TotalsPanelComponent {
  readonly heading = input.required<string>();
  readonly note = input.required<string>();
  /** A figure that is missing isn't known yet. */
  readonly totals = input.required<RecordLoader<Partial<MonthTotals>>>();
  /**
   * Carries no value, so a parent with several panels tells them apart by the handler it binds to
   * each.
   */
  readonly chosen = output();

  /**
   * Before the first answer the record is null, each value below becomes undefined and all three
   * figures show "-".
   */
  protected readonly figures = computed(() => {
    const totals = this.totals().record();
    // The three formatters share one signature and are passed on detached from Formatter, so they
    // have to work without "this".
    const show = (label: string, write: typeof Formatter.AmountToString, value?: number) => {
      // "0" is an answer, "-" is none.
      const { num, unit } = write(value, undefined, true);
      // Looks at the value and not at the text: undefined gives "-", while a 0 that the formatter
      // writes as an empty text still shows "0".
      return { label, num: value === undefined ? '-' : num || '0', unit };
    };
    // The labels are the template's track keys and must differ. The styles lay out three columns,
    // so a fourth figure would wrap into a second row and push down what lies below.
    return [
      show('总件数(件)', Formatter.UnitToString, totals?.UnitNumber),
      show('总数量(吨)', Formatter.QuantityToString, totals?.Quantity),
      show('总金额(元)', Formatter.AmountToString, totals?.Amount),
    ];
  });
}
