/*
 * Turns one text of plates and a list of ticked items into a report that a subclass saves.
 * getContent derives plates and items afresh from the form and the items signal, and check judges
 * that result. mayOverwrite and send take the same pair as their argument and spread the full set
 * of plates over each ticked item. A subclass has to fill items and to supply the bill type, the
 * text for a missing tick and the save call.
 */
import { Directive, signal } from '@angular/core';
import type { BillType } from '../core/enumerations';
import type { ErpReply } from '../core/response';
import { textField } from '../framework/fields/field';
import { FieldForm } from '../framework/fields/field-form';
import { FormPage } from '../framework/form-page';
import { productText } from '../framework/item-table/item-line';
import { ui } from '../framework/ui/ui';
import { splitPlates } from '../utility/plates';
import type { CheckedItem, CheckedLine } from './checked-items/checked-items.component';
import { mayReplacePlates } from './report-car-no/replaced-plates';

/** An item as other screens hand it over. */
export interface PlateItem extends CheckedItem {
  Id: number;
  ProductName: string;
  Specifications: string;
  Length: string;
  Material: string;
  Origin: string;
  ShippWarehouse?: string;
  VehicleNumber?: string;
}

/**
 * Empty parts drop out before joining: origin A with warehouse B gives A/B, and origin A alone
 * gives A without a stray slash.
 */
export const toPlateLine = (item: PlateItem): CheckedLine => ({
  name: productText(item.ProductName, item.Specifications, item.Length, item.Material),
  place: [item.Origin, item.ShippWarehouse].filter(Boolean).join('/'),
  plates: item.VehicleNumber,
});

interface Reported<Item> {
  plates: readonly string[];
  items: readonly Item[];
}

/** One text of plates for the ticked items of a bill. */
@Directive()
export abstract class PlateFormPage<Item extends PlateItem> extends FormPage<object, Reported<Item>> {
  protected override readonly savedText = '操作成功';
  protected override readonly failedText = '操作失败';
  protected override readonly againText = '';
  protected abstract readonly noItemText: string;
  /**
   * getContent reads the field by the key carCode, so the two have to change together.
   */
  protected readonly form = new FieldForm([
    textField('carCode', '车号', '请填写车号', { isMustFill: true, maxLength: 200 }),
  ]);
  protected readonly items = signal<readonly Item[]>([]);
  protected readonly toLine = toPlateLine;

  /** Of which kind of bill the items are. */
  protected abstract readonly billType: BillType;
  /** The ticked items, each with all plates. */
  protected abstract save(items: Item[]): Promise<ErpReply>;

  protected override getContent(): Reported<Item> {
    return {
      plates: splitPlates(this.form.getValue('carCode')),
      items: this.items().filter(({ checked }) => checked),
    };
  }

  /**
   * An empty text means that there is no objection. Missing plates are told before missing ticks,
   * so a user who lacks both hears of the plates first.
   */
  protected override check(): string {
    const { plates, items } = this.getContent();
    if (plates.length === 0) return '请填写车号';
    return items.length > 0 ? '' : this.noItemText;
  }

  protected override tellObjection(text: string): void {
    ui.toast(text);
  }

  /**
   * The question needs no more than the Id of each item and its plates to come, and these are the
   * same list for each ticked item.
   */
  protected override mayOverwrite({ plates, items }: Reported<Item>): Promise<boolean> {
    return mayReplacePlates(
      this.billType,
      this.id,
      items.map(({ Id }) => ({ Id, plates })),
      (...texts) => this.askHere(...texts),
    );
  }

  /**
   * join without an argument puts commas between the plates: A1 and B2 become "A1,B2". That text
   * replaces the item's earlier VehicleNumber in a copy, so the items in the signal keep what they
   * had if the save is refused.
   */
  protected override send({ plates, items }: Reported<Item>): Promise<ErpReply> {
    const VehicleNumber = plates.join();
    return this.save(items.map((item) => ({ ...item, VehicleNumber })));
  }
}
