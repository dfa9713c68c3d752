import { Component } from '@angular/core';
import { BillListPage } from '../../framework/bill-list-page';
import { daysAgo, periodFields, textField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { Formatter } from '../../utility/formatter';
import { createFleetOrderGroup, type FleetOrderRow, LogisticsCarriageService } from '../logistics-carriage.service';
import { ORDER_QUICK_FILTERS, ORDER_STATE_FIELDS, OrderCardComponent } from '../order-card/order-card.component';

const FIELDS = [
  ...periodFields(daysAgo(30)),
  textField('SearchText', '单号', '请输入单号'),
  textField('ProjectName', '工程', '请输入工程名称'),
  ...ORDER_STATE_FIELDS,
];

type Filter = ValuesOf<typeof FIELDS>;

/** The orders of the company's own fleet. */
@Component({
  selector: 'app-logistics-carriage',
  imports: [ListFrameComponent, OrderCardComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame [page]="this">
      <app-order-card
        *pagedRow="let order of pageScroll"
        tabindex="0"
        [order]="order"
        [name]="order.Project || '未填写工程简称'"
        [from]="order.GetGoodsAddress"
        [to]="order.ReceiptAddress"
        [goods]="goodsOf(order)"
        touchclick
        (click)="openPage('/logistics-carriage/detail', order.Id)"
      />
    </app-list-frame>
  `,
})
export class LogisticsCarriageComponent extends BillListPage<FleetOrderRow, Filter> {
  readonly fields = FIELDS;
  override readonly quickFilters = ORDER_QUICK_FILTERS;
  private readonly orders = createFleetOrderGroup();

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return LogisticsCarriageService.Instance.getTransportListData(filter, pageIndex, pageSize, this.orders);
  }

  protected goodsOf({ SumQuantity }: FleetOrderRow): string {
    return `${Formatter.QuantityToString(SumQuantity) || 0}吨`;
  }
}
