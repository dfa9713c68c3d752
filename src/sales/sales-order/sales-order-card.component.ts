/*
 * Draws one order as a card: customer, pieces and tons on top, then the project, the bought and
 * sold quantities with the sell date, and a tag for its state. It loads nothing and holds no state
 * of its own, so what it shows comes from the row that the list hands in. In the template a pipe
 * binds last, so a quantity that is null or missing becomes 0 before it is formatted.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { DatePipe } from '@angular/common';
import { NumPipe } from '../../utility/num.pipe';
import type { SalesOrderRow } from '../sales-order.service';

/** An order in the list, with what was bought and sold for it. */
@Component({
  selector: 'app-sales-order-card',
  imports: [DatePipe, NumPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'card' },
  template: `
    <div class="bill-columns">
      <strong>{{ order().CustomerShortName }}</strong>
      <span>{{ order().UnitNumber || 0 | num: 'unit' }}<span class="visually-hidden">件</span></span>
      <strong>{{ order().OrderQuantity || 0 | num: 'quantity' }}<span class="visually-hidden">吨</span></strong>
    </div>
    <div class="quiet">工程：{{ order().ProjectName }}</div>
    <div class="card-line dealt">
      <span><span class="quiet">已采：</span>{{ order().TotalPurchasedQty || 0 | num: 'quantity' }}</span>
      <span><span class="quiet">已销：</span>{{ order().TotalSaleQty || 0 | num: 'quantity' }}</span>
      <span class="quiet">{{ order().SellDate | date: 'yyyy-MM-dd' }}</span>
    </div>
    <div class="card-tags">
      <span class="tag" [class.color-green]="order().IsComplianced" [class.color-orange]="!order().IsComplianced">
        {{ order().IsComplianced ? '已履约' : '待处理' }}
      </span>
    </div>
  `,
  styles: `
    /* One below the other in the whole list, also with large text. */
    .dealt > :not(:last-child) {
      flex: 0 0 6rem;
      white-space: nowrap;
    }
    .dealt > :last-child {
      margin-inline-start: auto;
    }
  `,
})
export class SalesOrderCardComponent {
  /**
   * A new row object redraws the card; a field changed inside the same object doesn't by itself.
   */
  readonly order = input.required<SalesOrderRow>();
}
