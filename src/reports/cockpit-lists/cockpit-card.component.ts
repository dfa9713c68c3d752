/*
 * Draws one card from a row of figures that its parent passes in, and loads nothing itself. A
 * missing figure is shown as zero, and a negative profit or receivable is coloured as a loss.
 * Whatever the parent puts between the tags lands below the figures, which is how the project list
 * adds its warning lamps.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Formatter } from '../../utility/formatter';
import { NumPipe } from '../../utility/num.pipe';
import type { CockpitFigures } from '../cockpit-report.service';

/** A customer or a project in a list, with what it has bought, earned and owes. */
@Component({
  selector: 'app-cockpit-card',
  imports: [NumPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'card' },
  template: `
    <div class="card-title">{{ name() }}</div>
    @if (note()) {
      <div>
        <span class="tag">{{ note() }}</span>
      </div>
    }
    <dl>
      <div>
        <dt>销售数量</dt>
        <dd>{{ row().SellQuantity || 0 | num: 'quantity' }}{{ tons() }}</dd>
      </div>
      <div>
        <dt>销售金额</dt>
        <dd>{{ row().SellAmount || 0 | num: 'amount' }}</dd>
      </div>
      <div>
        <dt>收款金额</dt>
        <dd>{{ row().PaymentAmount || 0 | num: 'amount' }}</dd>
      </div>
      <div>
        <dt>吨均毛利</dt>
        <dd [class.loss]="row().GrossProfit < 0">{{ row().GrossProfit || 0 | num: 'amount' }}元/吨</dd>
      </div>
      <div>
        <dt>销售账期</dt>
        <dd>{{ months }}月</dd>
      </div>
      <div>
        <dt>应收金额</dt>
        <dd [class.loss]="row().CurrentReceivable < 0">{{ row().CurrentReceivable || 0 | num: 'amount' }}</dd>
      </div>
    </dl>
    <ng-content />
  `,
  styles: `
    dl {
      display: grid;
      /* Three, or two where the text is large. */
      grid-template-columns: repeat(auto-fill, minmax(max(30%, 3.9rem), 1fr));
      gap: 0.5rem 0.3rem;
      margin: 0.5rem 0 0;
    }
    dl > div {
      display: flex;
      flex-direction: column-reverse;
      justify-content: flex-end;
    }
    dt {
      font-size: var(--Basefontsize);
      color: var(--quiet);
    }
    dd {
      margin: 0;
      font-size: var(--PointFontSize);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
      white-space: nowrap;
    }
    .loss {
      color: var(--danger);
    }
  `,
})
export class CockpitCardComponent {
  readonly name = input.required<string>();
  /**
   * Left empty, the whole tag line is dropped from the card.
   */
  readonly note = input('');
  /**
   * An input signal with OnPush: a changed figure shows once the parent passes a new row object,
   * while changing the old object in place does not notify the card.
   */
  readonly row = input.required<CockpitFigures>();
  /** Behind the tons. */
  readonly tons = input('');

  /**
   * A missing or zero credit period stays a plain 0, so the card reads "0月". Other values go
   * through the one-decimal format, so 2.5 reads "2.5月". The unit itself stands in the template.
   */
  protected get months(): string | number {
    const { SellCreditMonth } = this.row();
    return SellCreditMonth ? Formatter.NumberToString(SellCreditMonth, '0.0') : 0;
  }
}
