/*
 * Shows the logistics orders of a purchase as cards, each with its items and plates. The service
 * answers with one row per item, so `loadRecord` groups the rows by order before the template sees
 * them. A card opens its order, and the button in the header opens the form for a new one with the
 * purchase's id, number and date. The page listens for `BILL_CHANGED` and passes it to
 * `onBillChanged`.
 */
import { Component } from '@angular/core';
import { DetailFrameComponent } from '../../framework/detail-frame/detail-frame.component';
import { GoodsNameComponent } from '../../framework/goods-name/goods-name.component';
import { rowsOf } from '../../framework/record-loader';
import { RecordPage } from '../../framework/record-page';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { BILL_CHANGED } from '../../navigation/missions';
import { DateUtil } from '../../utility/date-util';
import { NumPipe } from '../../utility/num.pipe';
import { splitPlates } from '../../utility/plates';
import { type LogisticsOrderItem, PurchaseBillService } from '../purchase-bill.service';

/** One order with its items; what belongs to the order stands on each of them. */
interface BillLogisticsOrderGroup extends Pick<
  LogisticsOrderItem,
  'Id' | 'DocCount' | 'BillNumber' | 'BilledDate' | 'VehicleNumber'
> {
  /**
   * Never empty, because `groupOrders` creates a group only together with its first row.
   */
  Rows: LogisticsOrderItem[];
}

/** In the order in which each of them came first. */
function groupOrders(rows: readonly LogisticsOrderItem[]): BillLogisticsOrderGroup[] {
  // A Map keeps the order of first insertion: rows of the orders 7, 9, 7 give the group 7 with two
  // rows, then the group 9 with one.
  const groups = new Map<number, BillLogisticsOrderGroup>();
  for (const row of rows) {
    const { Id, DocCount, BillNumber, BilledDate, VehicleNumber } = row;
    // The head is copied from the first row of an order. A different `VehicleNumber` on a later
    // row doesn't reach it, which is why `platesOf` reads the rows.
    const group = groups.get(Id) ?? { Id, DocCount, BillNumber, BilledDate, VehicleNumber, Rows: [] };
    group.Rows.push(row);
    // For a group that is known already this stores the same object again and doesn't move it.
    groups.set(Id, group);
  }
  return [...groups.values()];
}

/** The logistics orders that ship the goods of a purchase. */
@Component({
  selector: 'app-purchase-bill-detail-logisticsorder',
  imports: [DetailFrameComponent, GoodsNameComponent, NumPipe, TouchClickDirective],
  template: `
    <app-detail-frame heading="物流订单列表" [page]="this">
      <button frameHeader type="button" touchclick (click)="addLogisticsOrder()">新增物流订单</button>
      @if (record(); as orders) {
        @for (order of orders; track order.Id) {
          <article class="card">
            <header class="card-header">
              <button type="button" touchclick (click)="openPage('/logistics-order/detail', order.Id)">
                <span class="quiet">物流订单号：</span>{{ order.BillNumber }}
              </button>
              <time class="quiet">{{ toDay(order.BilledDate) }}</time>
            </header>
            <ul>
              @for (row of order.Rows; track row) {
                <li>
                  <div>
                    <app-goods-name [name]="textOf('/', row.ProductName, row.Specifications, row.Material)" />
                    <div class="quiet">{{ textOf(' | ', row.Origin, row.Warehouse) }}</div>
                  </div>
                  <strong class="number">
                    {{ row.UnitNumber || 0 | num: 'unit' }}/{{ row.Quantity || 0 | num: 'quantity' }}
                  </strong>
                </li>
              }
            </ul>
            <footer>
              <span class="quiet">车号：</span>
              @for (plate of platesOf(order); track plate) {
                <strong>{{ plate }}</strong>
              }
            </footer>
          </article>
        } @empty {
          <p class="empty-state">暂无数据</p>
        }
      }
    </app-detail-frame>
  `,
  styles: `
    .card-header {
      align-items: center;
      padding: 0;
    }
    .card-header > button {
      min-height: 44px;
      font-weight: 600;
      text-align: start;
      color: var(--accent);
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      justify-content: space-between;
      gap: 0.5rem;
      padding-block: 0.3rem;
      border-top: 1px solid var(--hairline);
    }
    time {
      white-space: nowrap;
    }
    footer {
      display: flex;
      flex-wrap: wrap;
      column-gap: 0.6rem;
      padding-top: 0.3rem;
      border-top: 1px solid var(--hairline);
    }
    footer > strong {
      white-space: nowrap;
    }
  `,
})
export class PurchaseBillDetailLogisticsOrderComponent extends RecordPage<BillLogisticsOrderGroup[]> {
  /**
   * Lets the template call the function. It is detached from `DateUtil` here, so it must not rely
   * on `this`.
   */
  protected readonly toDay = DateUtil.toDay;
  constructor() {
    super('pbd-logisticsorder');
    this.onMission(BILL_CHANGED, () => this.onBillChanged());
  }

  protected override toSubject(): string {
    // Comes from the route, so it doesn't depend on the list being loaded.
    return this.getRouteParam('billnumber');
  }

  protected override async loadRecord(): Promise<BillLogisticsOrderGroup[]> {
    // Without an id nothing is asked, and the empty list leads to the template's empty text.
    return this.id ? groupOrders(rowsOf(await PurchaseBillService.Instance.getLogisticsOrdeList(this.id))) : [];
  }

  protected addLogisticsOrder(): void {
    const [billNumber, billedDate] = [this.getRouteParam('billnumber'), this.getRouteParam('billeddate')];
    // The form reads the number and the date back from its route and puts them into the order it
    // sends, so they have to be passed on from here.
    this.openPage('/purchase-bill/addlogistics', this.id, billNumber, billedDate);
  }

  /** Those of all its items. */
  protected platesOf({ Rows }: BillLogisticsOrderGroup): string[] {
    // Joins the texts of all rows before splitting: 'A1,B2' and 'C3' become 'A1,B2,C3'. A row
    // whose number is null or undefined adds only an empty piece to the joined text.
    return splitPlates(Rows.map(({ VehicleNumber }) => VehicleNumber).join());
  }

  protected textOf(separator: string, ...parts: string[]): string {
    // Empty parts are dropped before joining, so no separator is left hanging: an origin without a
    // warehouse shows just the origin.
    return parts.filter(Boolean).join(separator);
  }
}
