import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { choiceField, YES_NO } from '../../framework/fields/field';
import { Formatter } from '../../utility/formatter';
import type { OrderState } from '../logistics-order.service';

/** The filters that the lists of shipper and fleet orders share, and the buttons above both. */
export const ORDER_STATE_FIELDS = [
  choiceField('IsSendCar', '是否派车', YES_NO),
  choiceField('IsOutWarehouseBill', '已传出库单', YES_NO, { title: '是否已传出库单' }),
  choiceField('IsSign', '是否签收', YES_NO),
  choiceField('IsSignBill', '已传签收单', YES_NO, { title: '是否已传签收单' }),
  choiceField('IsOutWarranty', '已传质保书', YES_NO, { title: '是否已传质保书' }),
];

export const ORDER_QUICK_FILTERS = [
  { text: '待派车', values: { IsSendCar: '0' } },
  { text: '待签收', values: { IsSign: '0' } },
  { text: '无签收单', values: { IsSignBill: '0' } },
];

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
    <strong class="card-title">{{ name() }}</strong>
    <div><span class="quiet">卸点：</span>{{ to() }}</div>
    <div><span class="quiet">装点：</span>{{ from() }}</div>
    <div class="goods">
      <span
        ><span class="quiet">货物：</span><strong>{{ goods() }}</strong></span
      >
      <span class="quiet">{{ day() }}</span>
    </div>
    <div class="tags">
      @for (tag of tags(); track tag) {
        <span class="tag">{{ tag }}</span>
      } @empty {
        <span class="tag color-orange">待处理</span>
      }
    </div>
  `,
  styles: `
    .goods {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: 0.5rem;
      font-variant-numeric: tabular-nums;
    }
    /* The first status stands at the right edge. */
    .tags {
      display: flex;
      flex-flow: row-reverse wrap;
      gap: 0.25rem;
      margin-top: 0.25rem;
    }
  `,
})
export class OrderCardComponent {
  readonly order = input.required<OrderState & { CreateTime: string }>();
  readonly name = input.required<string>();
  readonly from = input.required<string>();
  readonly to = input.required<string>();
  readonly goods = input.required<string>();

  protected readonly day = computed(() => Formatter.DateToString(this.order().CreateTime, 'yyyy-MM-dd'));
  protected readonly tags = computed(() => TAGS.filter(([, name]) => this.order()[name]).map(([text]) => text));
}
