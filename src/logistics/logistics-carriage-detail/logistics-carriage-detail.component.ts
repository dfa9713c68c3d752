/*
 * Describes a fleet order to the shared detail page and adds the fleet's own parts: plates under
 * each item and a button that calls the driver. FLEET_ORDER holds what depends on the kind of
 * order, from loading to sharing, while the component holds what needs the loaded record. A tap on
 * a plate searches the lorry records kept by the companions and opens the matching track.
 */
import { Component } from '@angular/core';
import { BillCompanions } from '../../attach/bill-companions';
import { BillType } from '../../core/enumerations';
import type { FoldButton } from '../../framework/fold-buttons/fold-buttons.component';
import { productText } from '../../framework/item-table/item-line';
import { ItemFootDirective } from '../../framework/item-table/item-table.component';
import { dial } from '../../framework/telephone/dial';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { splitPlates } from '../../utility/plates';
import { type FleetOrderItem, type FleetOrderTopInfo, LogisticsCarriageService } from '../logistics-carriage.service';
import { type Order, OrderDetailPage, type OrderKind } from '../order-detail/order-detail-page';
import { OrderDetailComponent } from '../order-detail/order-detail.component';

/**
 * Taken once when the module loads, as FLEET_ORDER is a constant outside any component.
 */
const service = LogisticsCarriageService.Instance;

/**
 * Both type parameters bind the functions below to the rows of the fleet service, so a column
 * renamed there fails here when compiling.
 */
const FLEET_ORDER: OrderKind<FleetOrderTopInfo, FleetOrderItem> = {
  heading: '车队订单详情',
  path: '/logistics-carriage',
  // Starts both requests at once and hands back the promises unawaited, the head first and the
  // items second.
  load: (id) => [service.carriageTopInfo(id), service.carriageDetail(id)],
  toHead: (top) => ({
    number: top.OrderNumber,
    day: DateUtil.toDay(top.BillDate),
    customer: top.ReceiptCompany,
    project: top.Project,
    contact: top.ReceiptMain,
    phone: top.Telephone,
    to: top.ReceiptAddress,
    from: top.GetGoodsAddress,
    memo: top.Memo,
  }),
  // Pieces and tons are the ordered figures; what has been signed for appears in the totals alone.
  toLine: (item) => ({
    name: productText(item.ProductName_Text, item.Specifications_Text, item.Length_Text, item.Material_Text),
    place: [item.Origin_Text, item.ShippWarehouse].filter(Boolean).join('/'),
    pieces: item.UnitNumber,
    tons: item.Quantity,
  }),
  totals: [
    { label: '总件数', kind: 'unit', column: 'UnitNumber', name: 'unitNumber' },
    { label: '签收件数', kind: 'unit', column: 'ReceiptUnitNumber', name: 'receiptUnitNumber' },
    { label: '总数量', kind: 'quantity', column: 'Quantity', name: 'quantity' },
    { label: '签收数量', kind: 'quantity', column: 'ReceiptQuantity', name: 'receiptQuantity' },
  ],
  sharePageType: 'TransportOrder',
  // The plates are shared as a list, not as the joined text that the item holds.
  toShared: ({ VehicleVesselNumber }) => ({ VehicleVesselNumber: splitPlates(VehicleVesselNumber) }),
  // A missing address would otherwise be printed as 'null' or 'undefined'. With project 甲, 12 tons
  // and no addresses the text reads '工程：甲 总数量：12吨 卸点： 装点：'.
  describe: ({ Project, ReceiptAddress, GetGoodsAddress }, tons) =>
    `工程：${Project ?? ''} 总数量：${tons}吨 卸点：${ReceiptAddress ?? ''} 装点：${GetGoodsAddress ?? ''}`,
  // A function, so the host is asked for when it is needed and not when the module loads.
  getHost: () => ({ fvntHost: service.getFVNTHost() }),
};

/** An order that the company's own fleet drives. */
@Component({
  selector: 'app-logistics-carriage-detail',
  imports: [ItemFootDirective, OrderDetailComponent, TouchClickDirective],
  template: `
    <app-order-detail [page]="this">
      <div *itemFoot="let item of items()" class="plates">
        @for (plate of platesOf(item); track plate) {
          <button type="button" class="plate" touchclick (click)="openMatchCarTrace(plate)">
            <i class="icon icon-truck"></i>{{ plate }}
          </button>
        }
      </div>
    </app-order-detail>
  `,
  styles: `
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
  readonly kind = FLEET_ORDER;
  /**
   * Gets the page itself and the bill type; openMatchCarTrace later reads the lorries from here.
   */
  protected override readonly companions = new BillCompanions<Order<FleetOrderTopInfo, FleetOrderItem>>(
    this,
    BillType.FVNTFleetOrder,
  );

  constructor() {
    super('lcd');
  }

  /** The driver, who is called from here. */
  protected override getOwnButtons(): FoldButton[] {
    // The record must have been loaded by now: the '!' merely quiets the compiler, and without a
    // record this line would throw.
    const { Responsible, ResponsibleTel } = this.record()!.top;
    // A name without a number, or a number without a name, gives no button.
    return Responsible && ResponsibleTel ? [{ text: Responsible, act: () => dial(ResponsibleTel) }] : [];
  }

  protected platesOf({ VehicleVesselNumber }: FleetOrderItem): string[] {
    return splitPlates(VehicleVesselNumber);
  }

  /** The record of several lorries has a track for each of them. */
  protected openMatchCarTrace(plate: string): void {
    // The record groups its rows, and flat() makes one list of them. As long as there is no record
    // the list is empty and the toast below answers the tap.
    const rows = [...(this.companions.lorries.record()?.values() ?? [])].flat();
    for (const row of rows) {
      // The row's plates are trimmed before comparing, because the tapped plate comes from
      // splitPlates and must match exactly. The position tells openLorry which track of the row is
      // meant: for ['A1 ', 'B2'] and 'B2' it is 1.
      const position = row.VehicleNos.findIndex((one) => one.trim() === plate);
      // The first row that carries the plate wins, and the search ends.
      if (position >= 0) return this.companions.openLorry(row, plate, position);
    }
    // Tells why the lorries could not be read, if that is known; otherwise simply that there is no
    // track.
    ui.toast(this.companions.lorries.failure() || '暂无轨迹');
  }
}
