/*
 * Shows the items of one shipper order to be signed for and sends the signed figures back.
 * `loadRows` fetches the items and the order's head side by side and shapes them into rows and a
 * signing day. `sign` later passes the rows it is given, with the chosen day, to the ERP under the
 * same order id. The form gets the page itself as its input and `toLine` gives an item's display
 * texts.
 */
import { Component } from '@angular/core';
import { productText } from '../../framework/item-table/item-line';
import { rowOf, rowsOf } from '../../framework/record-loader';
import { SignFormComponent } from '../../framework/sign-form/sign-form.component';
import { type Signing, type SignLine, SignPage } from '../../framework/sign-form/sign-page';
import { BILL_CHANGED } from '../../navigation/missions';
import { LogisticsOrderService, type LogisticsSignItem } from '../logistics-order.service';
import { DateUtil } from '../../utility/date-util';

const toLine = (item: LogisticsSignItem): SignLine => ({
  name: productText(item.ProductName, item.Specifications, item.Length, item.Material),
  place: [item.Origin, item.ShippWarehouse].filter(Boolean).join('/'),
  plates: item.VehicleNumber,
});

type SignedItem = LogisticsSignItem & { Id: number };

/** How much of a shipper order has arrived and how much has left the warehouse. */
@Component({
  selector: 'app-logistics-order-detail-sign',
  imports: [SignFormComponent],
  template: '<app-sign-form heading="新增签收和出库" [page]="this" />',
})
export class LogisticsOrderDetailSignComponent extends SignPage<SignedItem> {
  readonly toLine = toLine;
  protected override readonly missions = [BILL_CHANGED] as const;

  constructor() {
    super('lod-sign');
  }

  protected override async loadRows() {
    const service = LogisticsOrderService.Instance;
    const [list, top] = await Promise.all([
      service.getLogisticsSignList(this.id),
      service.IndentDetailTopInfo(this.id),
    ]);
    // The query asks for `ItemId` but not `Id`, so the copy adds it: a row with `ItemId` 57 goes
    // back with `Id` 57 too.
    return {
      rows: rowsOf(list).map((row) => ({ ...row, Id: row.ItemId })),
      signDate: DateUtil.toDay(rowOf(top).SignDate),
    };
  }

  protected override sign({ rows }: Signing<SignedItem>, day: string) {
    return LogisticsOrderService.Instance.logisticsSign(this.id, day, rows);
  }
}
