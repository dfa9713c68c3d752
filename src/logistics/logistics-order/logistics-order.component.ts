/*
 * Lists shipper orders as cards, filtered by the fields declared here. The base page supplies a
 * filter and a page number to `loadBills`, which passes them to the service together with the
 * group this component keeps. `toCard` then turns an order into the texts of its card, and
 * `detailPath` names the screen of a single order.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { daysAgo, type Field, listField, periodFields, textField, type ValuesOf } from '../../framework/fields/field';
import { Formatter } from '../../utility/formatter';
import {
  createLogisticsOrderGroup,
  type LogisticsOrderFilter,
  type LogisticsOrderRow,
  LogisticsOrderService,
} from '../logistics-order.service';
import type { OrderCard } from '../order-card/order-card.component';
import { ORDER_STATE_FIELDS, OrderListComponent, OrderListPage } from '../order-list/order-list.component';

/**
 * `satisfies` checks the field names against the service's filter yet keeps their exact types,
 * from which `Filter` is derived. The two lists are given as functions, so declaring the fields
 * doesn't fetch them.
 */
const FIELDS = [
  ...periodFields(daysAgo(30)),
  textField('SearchText', '单号', '请输入单号'),
  listField('Project', '工程', () => CommonList.Instance.getOrderProjectList()),
  ...ORDER_STATE_FIELDS,
  listField('TransportUnit', '运输单位', () => CommonList.Instance.getLogisticsUnitList()),
] satisfies readonly Field<keyof LogisticsOrderFilter>[];

type Filter = ValuesOf<typeof FIELDS>;

/**
 * An empty project gets a placeholder, while an empty `Dest` is dropped with its hyphen: "P" and
 * "D" give "P-D", "P" alone gives "P". Figures that format to an empty text show as 0.
 */
const toCard = (order: LogisticsOrderRow): OrderCard => ({
  name: [order.Project || '未填写工程简称', order.Dest].filter(Boolean).join('-'),
  from: order.SourceAddress,
  to: order.DestAddress,
  goods: `${Formatter.UnitToString(order.UnitNumber) || 0}件/${Formatter.QuantityToString(order.Quantity) || 0}吨`,
});

/** The shipper's orders of the last thirty days, or of whatever its filters say. */
@Component({
  selector: 'app-logistics-order',
  imports: [OrderListComponent],
  template: '<app-order-list [page]="this" />',
})
export class LogisticsOrderComponent extends OrderListPage<LogisticsOrderRow, Filter> {
  readonly fields = FIELDS;
  readonly detailPath = '/logistics-order/detail';
  readonly toCard = toCard;
  /**
   * Kept for the life of the component: page 2 must reach the group that took page 1.
   */
  private readonly orders = createLogisticsOrderGroup();

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return LogisticsOrderService.Instance.getLogisticsListData(filter, pageIndex, pageSize, this.orders);
  }
}
