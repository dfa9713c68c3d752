import { Directive, signal } from '@angular/core';
import type { ErpReply } from '../core/response';
import { textField } from '../framework/fields/field';
import { FieldForm } from '../framework/fields/field-form';
import { FormPage } from '../framework/form-page';
import { productText } from '../framework/item-table/item-line';
import { ui } from '../framework/ui/ui';
import { splitPlates } from '../utility/plates';
import type { CheckedItem, CheckedLine } from './checked-items/checked-items.component';

/** An item as other screens hand it over. */
export interface PlateItem extends CheckedItem {
  ProductName: string;
  Specifications: string;
  Length: string;
  Material: string;
  Origin: string;
  ShippWarehouse?: string;
  VehicleNumber?: string;
}

export const toPlateLine = (item: PlateItem): CheckedLine => ({
  name: productText(item.ProductName, item.Specifications, item.Length, item.Material),
  place: [item.Origin, item.ShippWarehouse].filter(Boolean).join('/'),
  plates: item.VehicleNumber,
});

/** One text of plates for the ticked items of a bill. */
@Directive()
export abstract class PlateFormPage<Item extends PlateItem> extends FormPage {
  protected override readonly savedText = '操作成功';
  protected override readonly failedText = '操作失败';
  protected abstract readonly noItemText: string;
  protected readonly form = new FieldForm([
    textField('carCode', '车号', '请填写车号', { isMustFill: true, maxLength: 200 }),
  ]);
  protected readonly items = signal<readonly Item[]>([]);
  protected readonly toLine = toPlateLine;

  /** The ticked items, each with all plates. */
  protected abstract save(items: Item[]): Promise<ErpReply>;

  protected override check(): string {
    if (splitPlates(this.form.getValue('carCode')).length === 0) return '请填写车号';
    return this.items().some(({ checked }) => checked) ? '' : this.noItemText;
  }

  protected override tellObjection(text: string): void {
    ui.toast(text);
  }

  protected override send(): Promise<ErpReply> {
    const VehicleNumber = splitPlates(this.form.getValue('carCode')).join();
    const checked = this.items().filter((item) => item.checked);
    return this.save(checked.map((item) => ({ ...item, VehicleNumber })));
  }
}
