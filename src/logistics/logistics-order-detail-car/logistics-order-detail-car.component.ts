/*
 * Supplies PlateFormPage with the items of a shipper order and with the call that saves their
 * plates. The constructor fills the items signal of the base class, the template binds it to the
 * checked list, and save sends what the base class hands over.
 */
import { Component } from '@angular/core';
import { BillType } from '../../core/enumerations';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { BILL_CHANGED } from '../../navigation/missions';
import { CheckedItemsComponent } from '../checked-items/checked-items.component';
import { LogisticsOrderService } from '../logistics-order.service';
import { type PlateItem, PlateFormPage } from '../plate-form-page';

/** Typed plates for the items of a shipper order that the last screen has handed over. */
@Component({
  selector: 'app-logistics-order-detail-car',
  imports: [CheckedItemsComponent, FieldRowsComponent, FormFrameComponent],
  template: `
    <app-form-frame heading="报车号" saveText="确定" [page]="this">
      <app-field-rows [form]="form" />
      <app-checked-items
        nameHead="品名/规格/长度/材质/产地/仓库"
        figureHead="件数/数量/车号"
        [(items)]="items"
        [line]="toLine"
      />
    </app-form-frame>
  `,
})
export class LogisticsOrderDetailCarComponent extends PlateFormPage<PlateItem> {
  protected override readonly billType = BillType.LogisticsOrderBill;
  protected override readonly noItemText = '请勾选明细';
  protected override readonly missions = [BILL_CHANGED] as const;

  constructor() {
    super('lod-car');
    const items = this.appService.getLogisticsDetailList();
    // ItemId takes the place of any Id in the copied item, so the form works with the item's own
    // key. Without an array the signal keeps its first value.
    if (Array.isArray(items)) this.items.set(items.map((item) => ({ ...item, Id: item.ItemId, checked: true })));
  }

  protected override save(items: PlateItem[]) {
    // Id was set from ItemId above, so both go out alike. An item without a plate sends an empty
    // text instead of undefined.
    const reported = items.map(({ Id, VehicleNumber = '' }) => ({ Id, ItemId: Id, VehicleNumber }));
    return LogisticsOrderService.Instance.saveReportCarNo(this.id, reported);
  }
}
