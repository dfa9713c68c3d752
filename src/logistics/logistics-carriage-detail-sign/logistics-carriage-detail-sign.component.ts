/*
 * Fits fleet orders into the shared sign page, which drives the form and calls back here. loadRows
 * fetches the items by the page's id, toLine words them for display, and sign sends the rows to
 * the fleet service.
 */
import { Component } from '@angular/core';
import { productText } from '../../framework/item-table/item-line';
import { rowsOf } from '../../framework/record-loader';
import { SignFormComponent } from '../../framework/sign-form/sign-form.component';
import { type Signing, type SignLine, SignPage } from '../../framework/sign-form/sign-page';
import { BILL_CHANGED } from '../../navigation/missions';
import { type FleetSignItem, LogisticsCarriageService } from '../logistics-carriage.service';

/**
 * Origin and warehouse are joined by a slash; filter(Boolean) drops an empty one, so no slash is
 * left hanging.
 */
const toLine = (item: FleetSignItem): SignLine => ({
  name: productText(item.ProductName_Text, item.Specifications_Text, item.Length_Text, item.Material_Text),
  place: [item.Origin_Text, item.ShippWarehouse].filter(Boolean).join('/'),
  plates: item.VehicleVesselNumber,
});

/** How much of a fleet order has arrived. It is signed without a date. */
@Component({
  selector: 'app-logistics-carriage-detail-sign',
  imports: [SignFormComponent],
  template: '<app-sign-form heading="新增签收" [page]="this" />',
})
export class LogisticsCarriageDetailSignComponent extends SignPage<FleetSignItem> {
  readonly toLine = toLine;
  override readonly hasCheckOut = false;
  override readonly sumTexts = ['总开单', '总签收'];
  protected override readonly missions = [BILL_CHANGED] as const;

  constructor() {
    super('lcd-sign');
  }

  /**
   * The empty text fills the place of a date that the base class asks for; sign below doesn't pass
   * it on.
   */
  override signDate(): string {
    return '';
  }

  protected override async loadRows() {
    return { rows: rowsOf(await LogisticsCarriageService.Instance.getCarriageSignList(this.id)) };
  }

  /**
   * Takes nothing but the rows out of the signing, since carriageSign has no parameter for more.
   */
  protected override sign({ rows }: Signing<FleetSignItem>) {
    return LogisticsCarriageService.Instance.carriageSign(rows);
  }
}
