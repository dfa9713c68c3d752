import { Component } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { ItemLorriesComponent } from '../../attach/item-lorries/item-lorries.component';
import { BillType } from '../../core/enumerations';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { productText } from '../../framework/item-table/item-line';
import { ItemFootDirective } from '../../framework/item-table/item-table.component';
import { rowOf, rowsOf } from '../../framework/record-loader';
import { ShareBoxComponent } from '../../framework/share-box/share-box.component';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { Formatter } from '../../utility/formatter';
import { type LogisticsOrderItem, LogisticsOrderService, type LogisticsOrderTopInfo } from '../logistics-order.service';
import { OrderDetailPage } from '../order-detail-page';
import {
  OrderItemsComponent,
  type OrderLine,
  OrderTotalsComponent,
  type OrderTotal,
  sumOrder,
} from '../order-items/order-items.component';

interface LogisticsOrder {
  top: LogisticsOrderTopInfo;
  items: LogisticsOrderItem[];
}

const TOTALS: readonly [label: string, kind: OrderTotal['kind'], column: keyof LogisticsOrderItem, name: string][] = [
  ['总件数', 'unit', 'UnitNumber', 'unitNumber'],
  ['签收件数', 'unit', 'ReceiptUnitNumber', 'receiptUnitNumber'],
  ['出库件数', 'unit', 'CheckOutUnitNumber', 'checkOutUnitNumber'],
  ['总数量', 'quantity', 'Quantity', 'quantity'],
  ['签收数量', 'quantity', 'ReceiptQuantity', 'receiptQuantity'],
  ['出库数量', 'quantity', 'CheckOutQuantity', 'checkOutQuantity'],
];

const toLine = (item: LogisticsOrderItem): OrderLine => ({
  name: productText(item.ProductName, item.Specifications, item.Length, item.Material),
  place: [item.Origin, item.ShippWarehouse].filter(Boolean).join('/'),
  pieces: item.UnitNumber,
  tons: item.Quantity,
});

/** A shipper's order: what is to be driven where, on which lorries, and how much of it has arrived. */
@Component({
  selector: 'app-logistics-order-detail',
  imports: [
    DetailFrameComponent,
    FactComponent,
    ItemFootDirective,
    ItemLorriesComponent,
    OrderItemsComponent,
    OrderTotalsComponent,
    ShareBoxComponent,
    TelephoneComponent,
    TouchClickDirective,
  ],
  template: `
    <app-detail-frame heading="货主订单详情" [page]="this">
      @if (isShareable && record()?.top?.BillNumber) {
        <button frameHeader type="button" touchclick (click)="onShare()">分享</button>
      }
      @if (record(); as order) {
        <section class="block">
          <header class="card-header">
            <span>{{ order.top.BillNumber }}</span>
            <time class="quiet">{{ toDay(order.top.CreateTime) }}</time>
          </header>
          <dl class="facts">
            <div fact="客户">{{ order.top.Dest }}</div>
            <div fact="工程">{{ order.top.Project }}</div>
            @if (order.top.ContactPerson || order.top.ContactPhone) {
              <div fact="联系人" class="contact">
                {{ order.top.ContactPerson }}
                @if (order.top.ContactPhone; as phone) {
                  <app-telephone [tel]="phone">{{ phone }}</app-telephone>
                }
              </div>
            }
            <div fact="卸点">{{ order.top.DestAddress }}</div>
            <div fact="装点">{{ order.top.SourceAddress }}</div>
            <div fact="备注">{{ order.top.Memo }}</div>
            <div fact="来源单据">{{ order.top.BusinessBillNumber }}</div>
            @if (order.top.Transportor; as carrier) {
              <div fact="运输单位">{{ carrier }}</div>
            }
            <div fact="签收日期">{{ toDay(order.top.SignDate) }}</div>
          </dl>
        </section>
        <section class="block"><app-order-totals [totals]="totals()" /></section>
        <section class="block">
          <app-order-items [items]="order.items" [line]="toLine">
            <app-item-lorries *itemFoot="let item of order.items" [of]="companions" [key]="item.SN" />
          </app-order-items>
        </section>
      }
    </app-detail-frame>
    <app-share-box />
  `,
  styles: `
    .contact {
      align-items: center;
    }
  `,
})
export class LogisticsOrderDetailComponent extends OrderDetailPage<LogisticsOrderTopInfo, LogisticsOrderItem> {
  protected readonly toLine = toLine;
  protected override readonly companions = new BillCompanions<LogisticsOrder>(this, BillType.LogisticsOrderBill, {
    getLorryIds: ({ top }) => [top.BillId, Number(this.id)],
  });
  protected override readonly totalNames = TOTALS.map(([, , , name]) => name);
  override readonly buttons: readonly FoldButton[] = [
    this.reportButton,
    this.companions.filesButton,
    this.companions.lorriesButton,
    { text: '签收', act: () => this.onSign() },
  ];

  constructor() {
    super('lod');
  }

  protected override async loadRecord() {
    const service = LogisticsOrderService.Instance;
    const [top, items] = await Promise.all([service.IndentDetailTopInfo(this.id), service.IndentDetail(this.id)]);
    return { top: rowOf(top), items: rowsOf(items) };
  }

  protected override sumUp(items: readonly LogisticsOrderItem[]): OrderTotal[] {
    return TOTALS.map(([label, kind, column]) => ({ label, kind, value: sumOrder(items, kind, column) }));
  }

  protected override describe({ top, items }: LogisticsOrder) {
    const cars = String(top.BillCenterVehicleDataCount ?? '').trim();
    const tons = Formatter.QuantityToString(sumOrder(items, 'quantity', 'Quantity'));
    const description = [
      cars && `车号:${[cars, top.DriverName?.trim()].filter(Boolean).join(' ')}`,
      top.Project && `工程:${top.Project}`,
      `总数量:${tons}`,
      top.DestAddress && `卸点:${top.DestAddress}`,
      top.SourceAddress && `装点:${top.SourceAddress}`,
    ];
    return {
      sharePageType: 'LogisticsOrder' as const,
      title: top.Dest || top.BillNumber,
      description: description.filter(Boolean).join(' '),
      path: '/logistics-order/detail/',
      host: { kvrpHost: LogisticsOrderService.Instance.getKVRPHost() },
    };
  }

  private onSign(): void {
    this.openPage('/logistics-order/sign', this.id, this.toDay(this.record()!.top.SignDate));
  }
}
