/*
 * Records what the customer has signed for on one sales bill. Three requests run side by side and
 * are merged into one BillSigning, so nothing is there to sign until all have answered. The sign
 * method later gets that same object back with the day to be recorded, and sends its rows and info
 * to the service.
 */
import { Component } from '@angular/core';
import { productText } from '../../framework/item-table/item-line';
import { rowOf, rowsOf } from '../../framework/record-loader';
import { SignFormComponent } from '../../framework/sign-form/sign-form.component';
import { type Signing, type SignLine, SignPage } from '../../framework/sign-form/sign-page';
import { BILL_CHANGED } from '../../navigation/missions';
import { DateUtil } from '../../utility/date-util';
import { type SalesBillSignInfo, SalesBillService, type SignedRow } from '../sales-bill.service';

interface BillSigning extends Signing<SignedRow> {
  info: SalesBillSignInfo;
}

const toLine = (row: SignedRow): SignLine => ({
  name: productText(row.ProductName, row.SpecificationName, row.Length, row.MaterialName),
  place: row.OriginName,
  plates: row.VehicleNumber,
});

/** How much of each item the customer has signed for, and how much has left the warehouse. */
@Component({
  selector: 'app-sales-bill-detail-sign',
  imports: [SignFormComponent],
  template: '<app-sign-form heading="签收" nameHead="品名/规格/长度/材质/产地" [page]="this" />',
})
export class SalesBillDetailSignComponent extends SignPage<SignedRow, BillSigning> {
  readonly toLine = toLine;
  protected override readonly leavingText = '保存成功，正在返回详情页..';
  protected override readonly missions = [BILL_CHANGED] as const;

  constructor() {
    super('sbd-sign');
  }

  protected override async loadRows(): Promise<BillSigning> {
    const service = SalesBillService.Instance;
    const [items, info, bill] = await Promise.all([
      service.getSalesBillSignList(this.id),
      service.getSalesBillSignInfos(this.id),
      service.getBillDetail(this.id),
    ]);
    // Both ids are set to SellBillItemId after the spread, so they replace whatever the row
    // carried under Id or ItemId.
    const rows = rowsOf(items).map((row) => ({ ...row, Id: row.SellBillItemId, ItemId: row.SellBillItemId }));
    return { rows, info: rowOf(info), signDate: DateUtil.toDay(rowOf(bill).ReceiptDate) };
  }

  protected override sign({ rows, info }: BillSigning, SignDate: string) {
    // SignDate and Id stand after the spread for the same reason: the day entered and the bill of
    // this page win over values of those names in info.
    return SalesBillService.Instance.salesBillSign(rows, { ...info, SignDate, Id: this.id });
  }
}
