/*
 * Draws one order as a card, for lists of different kinds of order. The caller passes the order
 * and a `toCard` function that turns it into texts; the day and the tags are read straight from
 * the order, which is why a row needs `CreateTime` and the state flags. The derived values are
 * computed signals, so they follow when either input changes.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { Formatter } from '../../utility/formatter';
import type { OrderState } from '../logistics-order.service';

/** What an order of either kind shows of itself. */
export interface OrderCard {
  name: string;
  from: string;
  to: string;
  /**
   * Ready to show, with its units, such as "12件/3.5吨".
   */
  goods: string;
}

/**
 * The order here is the order on the card. The texts must differ from one another, since the
 * template tracks tags by their text.
 */
const TAGS: readonly [text: string, name: keyof OrderState][] = [
  ['出库单', 'IsTransfered'],
  ['签收单', 'IsReceip'],
  ['已派车', 'IsDeliver'],
  ['已签收', 'IsReceiptQuantity'],
  ['质保书', 'IsWarranty'],
];

/** An order on the road: from where to where, what, and how far it has come. */
@Component({
  selector: 'app-order-card',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'card' },
  template: `
    <strong class="card-title">{{ card().name }}</strong>
    <div><span class="quiet">卸点：</span>{{ card().to }}</div>
    <div><span class="quiet">装点：</span>{{ card().from }}</div>
    <div class="card-line">
      <span
        ><span class="quiet">货物：</span><strong>{{ card().goods }}</strong></span
      >
      <span class="quiet">{{ day() }}</span>
    </div>
    <div class="card-tags">
      @for (tag of tags(); track tag) {
        <span class="tag">{{ tag }}</span>
      } @empty {
        <span class="tag color-orange">待处理</span>
      }
    </div>
  `,
})
export class OrderCardComponent<Row extends OrderState & { CreateTime: string }> {
  readonly order = input.required<Row>();
  /**
   * Pass a lasting reference, as the list page does with its field; a new function on each check
   * would compute the card anew.
   */
  readonly toCard = input.required<(order: Row) => OrderCard>();

  protected readonly card = computed(() => this.toCard()(this.order()));
  protected readonly day = computed(() => Formatter.DateToString(this.order().CreateTime, 'yyyy-MM-dd'));
  /**
   * Keeps the texts whose flag isn't zero: `IsReceip` 1 and `IsDeliver` 1 with the rest 0 give 签收单
   * and 已派车. With no flag set the list is empty and the template shows 待处理.
   */
  protected readonly tags = computed(() => TAGS.filter(([, name]) => this.order()[name]).map(([text]) => text));
}
