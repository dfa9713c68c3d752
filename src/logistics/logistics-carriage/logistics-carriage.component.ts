/*
 * Gives the shared list page its filters, its cards and its way to load fleet orders. The page
 * turns the fields into a filter and calls loadBills, which passes the component's own group on to
 * the service.
 */
import { Component } from '@angular/core';
import { daysAgo, type Field, periodFields, textField, type ValuesOf } from '../../framework/fields/field';
import { Formatter } from '../../utility/formatter';
import {
  createFleetOrderGroup,
  type FleetOrderFilter,
  type FleetOrderRow,
  LogisticsCarriageService,
} from '../logistics-carriage.service';
import type { OrderCard } from '../order-card/order-card.component';
import { ORDER_STATE_FIELDS, OrderListComponent, OrderListPage } from '../order-list/order-list.component';

/**
 * The satisfies check rejects a field name that the service's filter doesn't know, yet keeps the
 * exact type from which Filter is derived.
 */
const FIELDS = [
  ...periodFields(daysAgo(30)),
  textField('SearchText', '单号', '请输入单号'),
  textField('ProjectName', '工程', '请输入工程名称'),
  ...ORDER_STATE_FIELDS,
] satisfies readonly Field<keyof FleetOrderFilter>[];

type Filter = ValuesOf<typeof FIELDS>;

/**
 * An empty project gets a substitute name, and a quantity that formats to an empty text shows as
 * '0吨'.
 */
const toCard = (order: FleetOrderRow): OrderCard => ({
  name: order.Project || '未填写工程简称',
  from: order.GetGoodsAddress,
  to: order.ReceiptAddress,
  goods: `${Formatter.QuantityToString(order.SumQuantity) || 0}吨`,
});

/** The orders of the company's own fleet. */
@Component({
  selector: 'app-logistics-carriage',
  imports: [OrderListComponent],
  template: '<app-order-list [page]="this" />',
})
export class LogisticsCarriageComponent extends OrderListPage<FleetOrderRow, Filter> {
  readonly fields = FIELDS;
  readonly detailPath = '/logistics-carriage/detail';
  readonly toCard = toCard;
  /**
   * Lives as long as the component, so paging goes on where it stopped and isn't shared with
   * another list.
   */
  private readonly orders = createFleetOrderGroup();

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return LogisticsCarriageService.Instance.getTransportListData(filter, pageIndex, pageSize, this.orders);
  }
}
