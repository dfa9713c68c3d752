/*
 * Describes a shipper order to the shared detail page, which does the loading, totalling and
 * sharing. `SHIPPER_ORDER` holds what is particular to this kind: its two queries, the mapping to
 * head and lines, the columns to add up and the words of a shared link. The component hands that
 * object to its base class and adds the lorries that stand under an item, found by the item's
 * `SN`.
 */
import { Component } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { ItemLorriesComponent } from '../../attach/item-lorries/item-lorries.component';
import { BillType } from '../../core/enumerations';
import { productText } from '../../framework/item-table/item-line';
import { ItemFootDirective } from '../../framework/item-table/item-table.component';
import { DateUtil } from '../../utility/date-util';
import { type LogisticsOrderItem, LogisticsOrderService, type LogisticsOrderTopInfo } from '../logistics-order.service';
import { type Order, OrderDetailPage, type OrderKind } from '../order-detail/order-detail-page';
import { OrderDetailComponent } from '../order-detail/order-detail.component';

const service = LogisticsOrderService.Instance;

const SHIPPER_ORDER: OrderKind<LogisticsOrderTopInfo, LogisticsOrderItem> = {
  heading: '货主订单详情',
  path: '/logistics-order',
  // The order of the pair matters: `loadRecord` takes the first reply as the head and the second
  // as the items.
  load: (id) => [service.IndentDetailTopInfo(id), service.IndentDetail(id)],
  // Sharing and the page's subject use this too, beyond the display. A shared order is titled with
  // `customer`, or with `number` when `Dest` is empty, so both must stay filled from here.
  toHead: (top) => ({
    number: top.BillNumber,
    day: DateUtil.toDay(top.CreateTime),
    customer: top.Dest,
    project: top.Project,
    contact: top.ContactPerson,
    phone: top.ContactPhone,
    to: top.DestAddress,
    from: top.SourceAddress,
    memo: top.Memo,
    more: [
      ['来源单据', top.BusinessBillNumber],
      ...(top.Transportor ? ([['运输单位', top.Transportor]] as const) : []),
      ['签收日期', DateUtil.toDay(top.SignDate)],
    ],
  }),
  // `pieces` and `tons` are also what the base class formats into the shared copy of an item.
  toLine: (item) => ({
    name: productText(item.ProductName, item.Specifications, item.Length, item.Material),
    place: [item.Origin, item.ShippWarehouse].filter(Boolean).join('/'),
    pieces: item.UnitNumber,
    tons: item.Quantity,
  }),
  totals: [
    { label: '总件数', kind: 'unit', column: 'UnitNumber', name: 'unitNumber' },
    { label: '签收件数', kind: 'unit', column: 'ReceiptUnitNumber', name: 'receiptUnitNumber' },
    { label: '出库件数', kind: 'unit', column: 'CheckOutUnitNumber', name: 'checkOutUnitNumber' },
    { label: '总数量', kind: 'quantity', column: 'Quantity', name: 'quantity' },
    { label: '签收数量', kind: 'quantity', column: 'ReceiptQuantity', name: 'receiptQuantity' },
    { label: '出库数量', kind: 'quantity', column: 'CheckOutQuantity', name: 'checkOutQuantity' },
  ],
  sharePageType: 'LogisticsOrder',
  // Spread last over the shared copy of the item, so a key returned here would replace a column of
  // the same name.
  toShared: ({ SN }) => ({ TraceKey: String(SN) }),
  // `tons` arrives as formatted text, and its part stays even when the other parts are empty.
  describe: (top, tons) => {
    // The value may be a number, a text or null, hence the conversion before `trim`. With "A1" and
    // a driver "D" the part reads "车号:A1 D"; with null the whole part is dropped, driver included.
    const cars = String(top.BillCenterVehicleDataCount ?? '').trim();
    const texts = [
      cars && `车号:${[cars, top.DriverName?.trim()].filter(Boolean).join(' ')}`,
      top.Project && `工程:${top.Project}`,
      `总数量:${tons}`,
      top.DestAddress && `卸点:${top.DestAddress}`,
      top.SourceAddress && `装点:${top.SourceAddress}`,
    ];
    return texts.filter(Boolean).join(' ');
  },
  getHost: () => ({ kvrpHost: service.getKVRPHost() }),
};

/** A shipper's order: what is to be driven where, on which lorries, and how much of it has arrived. */
@Component({
  selector: 'app-logistics-order-detail',
  imports: [ItemFootDirective, ItemLorriesComponent, OrderDetailComponent],
  template: `
    <app-order-detail [page]="this">
      <app-item-lorries *itemFoot="let item of items()" [of]="companions" [key]="item.SN" />
    </app-order-detail>
  `,
})
export class LogisticsOrderDetailComponent extends OrderDetailPage<LogisticsOrderTopInfo, LogisticsOrderItem> {
  /**
   * Set after the base constructor has run. The base class reads it inside computed values and
   * methods, so nothing may evaluate those during construction.
   */
  readonly kind = SHIPPER_ORDER;
  /**
   * Two ids go along, the bill the order was made from and then the order itself, whose id the
   * page holds as text.
   */
  protected override readonly companions = new BillCompanions<Order<LogisticsOrderTopInfo, LogisticsOrderItem>>(
    this,
    BillType.LogisticsOrderBill,
    { getLorryIds: ({ top }) => [top.BillId, Number(this.id)] },
  );

  constructor() {
    super('lod');
  }

  protected override getSignValues(): unknown[] {
    // The form reads the day of an earlier signature itself.
    return [''];
  }
}
