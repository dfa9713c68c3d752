/*
 * Reports plates for the items of a sales bill, using the form, checks and overwrite question of
 * the plate form it extends. The items come from the shared app service when the form is built,
 * and the ticks that the user sets flow back into the items signal. Saving sends the ticked items
 * with their new plates to the sales bill service, provided that the route names the type sales.
 */
import { Component } from '@angular/core';
import { BillType } from '../../core/enumerations';
import type { ErpReply } from '../../core/response';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { BILL_CHANGED } from '../../navigation/missions';
import { SalesBillService } from '../../sales/sales-bill.service';
import { NumPipe } from '../../utility/num.pipe';
import { CheckedItemsComponent } from '../checked-items/checked-items.component';
import { type PlateItem, PlateFormPage, toPlateLine } from '../plate-form-page';

type SoldItem = PlateItem & { Price: number };

/** The first form of the report, for sales bills alone. */
@Component({
  selector: 'app-public-reportcarno',
  imports: [CheckedItemsComponent, FieldRowsComponent, FormFrameComponent],
  template: `
    <app-form-frame heading="报车号" saveText="确定" [page]="this">
      <app-field-rows [form]="form" />
      <p class="quiet">请勾选要填报车号的明细</p>
      <app-checked-items figureHead="单价/件数/数量" [(items)]="items" [line]="toSoldLine" />
    </app-form-frame>
  `,
  styles: `
    p {
      margin: 0.5rem var(--gutter-end) 0.5rem var(--gutter-start);
    }
  `,
})
export class PublicReportCarNoComponent extends PlateFormPage<SoldItem> {
  protected override readonly billType = BillType.SalesBill;
  protected override readonly noItemText = '请至少选择一条报车号的明细';
  private readonly type = this.getRouteParam('type');
  protected override readonly missions = [BILL_CHANGED] as const;
  /**
   * The place that toPlateLine made is replaced, so the warehouse gives way to the price: origin
   * and price stand side by side with a space, and an empty one drops out.
   */
  protected readonly toSoldLine = (item: SoldItem) => {
    const price = new NumPipe().transform(item.Price, 'amount');
    return { ...toPlateLine(item), place: [item.Origin, price].filter(Boolean).join(' ') };
  };

  constructor() {
    super('p-reportcar');
    // Anything but an array leaves the list empty, and check then asks for an item. Items start
    // ticked unless checked is exactly false, so a missing value counts as ticked. The copies
    // leave the handed-over objects as they were.
    const items = this.appService.getReportCarBillDetailDatal<SoldItem[]>();
    if (Array.isArray(items)) this.items.set(items.map((item) => ({ ...item, checked: item.checked !== false })));
  }

  /**
   * Any other route type ends in a reply with status 1, without a request.
   */
  protected override async save(items: SoldItem[]): Promise<ErpReply> {
    if (this.type !== 'sales') return { status: 1 };
    return SalesBillService.Instance.fnReportCarNumber(this.id, items);
  }
}
