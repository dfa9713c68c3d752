/*
 * Lists sales orders page by page, with filters, shortcuts for common filters and totals. The
 * constants at the top describe the filter fields and the totals as data, and the type of the
 * filter is derived from the fields. The base class takes these descriptions and gets its rows
 * through loadBills, which passes the request on to the order service. A tap on a card opens that
 * order's detail, and the button in the header opens a new one.
 */
import { Component } from '@angular/core';
import { CommonList } from '../../core/common-list';
import { BillHeadComponent } from '../../framework/bill-card/bill-card.component';
import { BillListPage, type Total } from '../../framework/bill-list-page';
import {
  choiceField,
  daysAgo,
  type Field,
  listField,
  periodFields,
  textField,
  today,
  type ValuesOf,
} from '../../framework/fields/field';
import { ListFrameComponent } from '../../framework/list-frame/list-frame.component';
import { PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import {
  type SalesOrderFilter,
  type SalesOrderRow,
  SalesOrderService,
  type SalesOrderTotals,
} from '../sales-order.service';
import { SalesOrderCardComponent } from './sales-order-card.component';

const lists = CommonList.Instance;
const orders = SalesOrderService.Instance;

/**
 * The check with satisfies ties each name to a key of SalesOrderFilter, yet keeps the exact type
 * of the array, which Filter below is derived from; a plain type annotation would lose it. The
 * customer and project lists are given as functions, so loading this module doesn't request them.
 */
const FIELDS = [
  ...periodFields(daysAgo(30), 'BilledDateStart', 'BilledDateEnd'),
  textField('SearchText', '搜索', '输入单号、品名、规格、合同号'),
  listField('CustomerId', '客户', () => lists.getClientList()),
  listField('ProjectId', '工程', () => lists.getOrderProjectList()),
  choiceField('IsComplianced', '履约状态', [
    { value: '1', text: '已履约' },
    { value: '0', text: '未履约' },
  ]),
] satisfies readonly Field<keyof SalesOrderFilter>[];

type Filter = ValuesOf<typeof FIELDS>;

/**
 * The names are tied to SalesOrderTotals, so a key that this type lacks doesn't compile.
 */
const TOTALS: readonly Total<keyof SalesOrderTotals>[] = [
  { name: 'OrderQuantity', label: '总数量(吨)', kind: 'quantity' },
  { name: 'TotalPurchasedQty', label: '总采量(吨)', kind: 'quantity' },
  { name: 'TotalSaleQty', label: '总销量(吨)', kind: 'quantity' },
];

/** What customers have ordered in the last days, or whatever the filters say. */
@Component({
  selector: 'app-sales-order',
  imports: [BillHeadComponent, ListFrameComponent, PagedRowDirective, SalesOrderCardComponent, TouchClickDirective],
  template: `
    <app-list-frame heading="我的销售订单" [page]="this">
      <button frameHeader type="button" touchclick (click)="addSalesOrder()">新增销售订单</button>
      @if (listDataSource().length > 0) {
        <app-bill-head />
      }
      <app-sales-order-card
        *pagedRow="let order of pageScroll"
        tabindex="0"
        [order]="order"
        touchclick
        (click)="openPage('/sales-order/detail', order.Id)"
      />
    </app-list-frame>
  `,
})
export class SalesOrderComponent extends BillListPage<SalesOrderRow, Filter, SalesOrderTotals> {
  readonly fields = FIELDS;
  override readonly totals = TOTALS;
  /**
   * Each entry names only the fields it sets: the first two set both ends of the period, the last
   * only the state, with the same '0' that the choice field uses.
   */
  override readonly quickFilters = [
    { text: '当日', values: { BilledDateStart: today, BilledDateEnd: today } },
    { text: '近7日', values: { BilledDateStart: daysAgo(7), BilledDateEnd: today } },
    { text: '未履约', values: { IsComplianced: '0' } },
  ];
  /**
   * Made once for each instance of the screen and handed to every load it makes.
   */
  private readonly pages = orders.createOrderGroup();

  protected override loadBills(filter: Filter, pageIndex: number, pageSize: number) {
    return orders.getSellOrderList(filter, pageIndex, pageSize, this.pages);
  }

  protected addSalesOrder(): void {
    // The word 'add' stands where the detail address takes an order's id.
    this.openPage('/sales-order/addorder', 'add');
  }
}
