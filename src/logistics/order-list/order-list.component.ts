import { Component, Directive, input } from '@angular/core';
import { BillListPage } from '../../framework/bill-list-page';
import { choiceField, YES_NO } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import type { OrderState } from '../logistics-order.service';
import { type OrderCard, OrderCardComponent } from '../order-card/order-card.component';

/** The filters that the lists of shipper and fleet orders share. */
export const ORDER_STATE_FIELDS = [
  choiceField('IsSendCar', '是否派车', YES_NO),
  choiceField('IsOutWarehouseBill', '已传出库单', YES_NO, { title: '是否已传出库单' }),
  choiceField('IsSign', '是否签收', YES_NO),
  choiceField('IsSignBill', '已传签收单', YES_NO, { title: '是否已传签收单' }),
  choiceField('IsOutWarranty', '已传质保书', YES_NO, { title: '是否已传质保书' }),
];

const QUICK_FILTERS = [
  { text: '待派车', values: { IsSendCar: '0' } },
  { text: '待签收', values: { IsSign: '0' } },
  { text: '无签收单', values: { IsSignBill: '0' } },
];

type OrderRow = OrderState & { Id: number; CreateTime: string };

/** A list of orders on the road. Each kind says how it is asked for, what stands on a card, and where a card leads. */
@Directive()
export abstract class OrderListPage<
  Row extends OrderRow,
  Filter extends Record<keyof Filter, string>,
> extends BillListPage<Row, Filter> {
  override readonly quickFilters = QUICK_FILTERS as BillListPage<Row, Filter>['quickFilters'];
  abstract readonly detailPath: string;
  abstract readonly toCard: (order: Row) => OrderCard;
}

@Component({
  selector: 'app-order-list',
  imports: [ListFrameComponent, OrderCardComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame [page]="page()">
      <app-order-card
        *pagedRow="let order of page().pageScroll"
        tabindex="0"
        [order]="order"
        [toCard]="page().toCard"
        touchclick
        (click)="page().openPage(page().detailPath, order.Id)"
      />
    </app-list-frame>
  `,
  styles: ':host { display: contents; }',
})
export class OrderListComponent<Row extends OrderRow> {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each kind has filters of its own
  readonly page = input.required<OrderListPage<Row, any>>();
}
