import { Component } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { BillType } from '../../core/enumerations';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { FactComponent } from '../../framework/fact/fact.component';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { productText } from '../../framework/item-table/item-line';
import { ItemFootDirective } from '../../framework/item-table/item-table.component';
import { rowOf, rowsOf } from '../../framework/record-loader';
import { ShareBoxComponent } from '../../framework/share-box/share-box.component';
import { dial } from '../../framework/telephone/dial';
import { TelephoneComponent } from '../../framework/telephone/telephone.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { Formatter } from '../../utility/formatter';
import { type FleetOrderItem, type FleetOrderTopInfo, LogisticsCarriageService } from '../logistics-carriage.service';
import { OrderDetailPage } from '../order-detail-page';
import {
  OrderItemsComponent,
  type OrderLine,
  OrderTotalsComponent,
  type OrderTotal,
  sumOrder,
} from '../order-items/order-items.component';
import { splitPlates } from '../../utility/plates';

interface FleetOrder {
  top: FleetOrderTopInfo;
  items: FleetOrderItem[];
}

const TOTALS: readonly [label: string, kind: OrderTotal['kind'], column: keyof FleetOrderItem, name: string][] = [
  ['总件数', 'unit', 'UnitNumber', 'unitNumber'],
  ['签收件数', 'unit', 'ReceiptUnitNumber', 'receiptUnitNumber'],
  ['总数量', 'quantity', 'Quantity', 'quantity'],
  ['签收数量', 'quantity', 'ReceiptQuantity', 'receiptQuantity'],
];

const toLine = (item: FleetOrderItem): OrderLine => ({
  name: productText(item.ProductName_Text, item.Specifications_Text, item.Length_Text, item.Material_Text),
  place: [item.Origin_Text, item.ShippWarehouse].filter(Boolean).join('/'),
  pieces: item.UnitNumber,
  tons: item.Quantity,
});

/** An order that the company's own fleet drives. */
@Component({
  selector: 'app-logistics-carriage-detail',
  imports: [
    DetailFrameComponent,
    FactComponent,
    ItemFootDirective,
    OrderItemsComponent,
    OrderTotalsComponent,
    ShareBoxComponent,
    TelephoneComponent,
    TouchClickDirective,
  ],
  template: `
    <app-detail-frame heading="车队订单详情" [page]="this">
      @if (isShareable && record()?.top?.OrderNumber) {
        <button frameHeader type="button" touchclick (click)="onShare()">分享</button>
      }
      @if (record(); as order) {
        <section class="block">
          <header class="card-header">
            <span>{{ order.top.OrderNumber }}</span>
            <time class="quiet">{{ toDay(order.top.BillDate) }}</time>
          </header>
          <dl class="facts">
            <div fact="客户">{{ order.top.ReceiptCompany }}</div>
            <div fact="工程">{{ order.top.Project }}</div>
            @if (order.top.ReceiptMain || order.top.Telephone) {
              <div fact="联系人" class="contact">
                {{ order.top.ReceiptMain }}
                @if (order.top.Telephone; as phone) {
                  <app-telephone [tel]="phone">{{ phone }}</app-telephone>
                }
              </div>
            }
            <div fact="卸点">{{ order.top.ReceiptAddress }}</div>
            <div fact="装点">{{ order.top.GetGoodsAddress }}</div>
            <div fact="备注">{{ order.top.Memo }}</div>
          </dl>
        </section>
        <section class="block"><app-order-totals [totals]="totals()" /></section>
        <section class="block">
          <app-order-items [items]="order.items" [line]="toLine">
            <div *itemFoot="let item of order.items" class="plates">
              @for (plate of platesOf(item); track plate) {
                <button type="button" class="plate" touchclick (click)="openMatchCarTrace(plate)">
                  <i class="icon icon-truck"></i>{{ plate }}
                </button>
              }
            </div>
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
    .plates {
      display: flex;
      flex-wrap: wrap;
      column-gap: 0.8rem;
    }
    .plate {
      display: inline-flex;
      align-items: center;
      gap: 0.3rem;
      min-height: 44px;
      font-size: 0.8rem;
      white-space: nowrap;
      color: var(--accent);
    }
  `,
})
export class LogisticsCarriageDetailComponent extends OrderDetailPage<FleetOrderTopInfo, FleetOrderItem> {
  protected readonly toLine = toLine;
  protected override readonly companions = new BillCompanions<FleetOrder>(this, BillType.FVNTFleetOrder);
  protected override readonly totalNames = TOTALS.map(([, , , name]) => name);
  override readonly buttons: readonly FoldButton[] = [
    this.reportButton,
    {
      text: () => this.record()!.top.Responsible,
      act: () => dial(this.record()!.top.ResponsibleTel),
      isShown: () => Boolean(this.record()!.top.Responsible && this.record()!.top.ResponsibleTel),
    },
    this.companions.filesButton,
    this.companions.lorriesButton,
    { text: '签收', act: () => this.openPage('/logistics-carriage/sign', this.id) },
  ];

  constructor() {
    super('lcd');
  }

  protected override async loadRecord() {
    const service = LogisticsCarriageService.Instance;
    const [top, items] = await Promise.all([service.carriageTopInfo(this.id), service.carriageDetail(this.id)]);
    return { top: rowOf(top), items: rowsOf(items) };
  }

  protected override sumUp(items: readonly FleetOrderItem[]): OrderTotal[] {
    return TOTALS.map(([label, kind, column]) => ({ label, kind, value: sumOrder(items, kind, column) }));
  }

  protected platesOf({ VehicleVesselNumber }: FleetOrderItem): string[] {
    return splitPlates(VehicleVesselNumber);
  }

  /** The record of several lorries has a track for each of them. */
  protected openMatchCarTrace(plate: string): void {
    const rows = [...(this.companions.lorries.record()?.values() ?? [])].flat();
    const row = rows.find(({ VehicleNos }) => VehicleNos.some((one) => one.trim() === plate));
    if (row)
      return this.companions.openLorry(
        row,
        plate,
        row.VehicleNos.findIndex((one) => one.trim() === plate),
      );
    ui.toast(this.companions.lorries.failure() || '暂无轨迹');
  }

  protected override describe({ top, items }: FleetOrder) {
    const tons = Formatter.QuantityToString(sumOrder(items, 'quantity', 'Quantity'));
    const { Project = '', ReceiptAddress = '', GetGoodsAddress = '' } = top;
    return {
      sharePageType: 'TransportOrder' as const,
      title: top.ReceiptCompany || top.OrderNumber,
      description: `工程：${Project} 总数量：${tons}吨 卸点：${ReceiptAddress} 装点：${GetGoodsAddress}`,
      path: '/logistics-carriage/detail/',
      host: { fvntHost: LogisticsCarriageService.Instance.getFVNTHost() },
    };
  }
}
