import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { BillListPage } from '../../framework/bill-list-page';
import { daysAgo, listField, periodFields, textField, type ValuesOf } from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { Formatter } from '../../utility/formatter';
import { createLogisticsOrderGroup, type LogisticsOrderRow, LogisticsOrderService } from '../logistics-order.service';
import { ORDER_QUICK_FILTERS, ORDER_STATE_FIELDS, OrderCardComponent } from '../order-card/order-card.component';

const FIELDS = [
  ...periodFields(daysAgo(30)),
  textField('SearchText', '单号', '请输入单号'),
  listField('Project', '工程', () => CommonList.Instance.getOrderProjectList()),
  ...ORDER_STATE_FIELDS,
  listField('TransportUnit', '运输单位', () => CommonList.Instance.getLogisticsUnitList()),
];

type Filter = ValuesOf<typeof FIELDS>;

/** The shipper's orders of the last thirty days, or of whatever its filters say. */
@Component({
  selector: 'app-logistics-order',
  imports: [ListFrameComponent, OrderCardComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <app-list-frame [page]="this">
      <app-order-card
        *pagedRow="let order of pageScroll"
        tabindex="0"
        [order]="order"
        [name]="nameOf(order)"
        [from]="order.SourceAddress"
        [to]="order.DestAddress"
        [goods]="goodsOf(order)"
        touchclick
        (click)="openPage('/logistics-order/detail', order.Id)"
      />
    </app-list-frame>
  `,
})
export class LogisticsOrderComponent extends BillListPage<LogisticsOrderRow, Filter> {
  readonly fields = FIELDS;
  override readonly quickFilters = ORDER_QUICK_FILTERS;
  private readonly orders = createLogisticsOrderGroup();

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return LogisticsOrderService.Instance.getLogisticsListData(filter, pageIndex, pageSize, this.orders);
  }

  protected nameOf({ Project, Dest }: LogisticsOrderRow): string {
    return [Project || '未填写工程简称', Dest].filter(Boolean).join('-');
  }

  protected goodsOf({ UnitNumber, Quantity }: LogisticsOrderRow): string {
    return `${Formatter.UnitToString(UnitNumber) || 0}件/${Formatter.QuantityToString(Quantity) || 0}吨`;
  }
}
