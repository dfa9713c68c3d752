/*
 * Lets the user write or change a bill for goods that are sold before they are bought. The header
 * lives in `form`, the item being written in `entry`, and the finished items in `rows`, which the
 * base class keeps. An item goes from the panel through `readItem`, `objectionToDirectRow` and
 * `completeDirectRow` into `rows`, and `editItem` takes it back into the panel. For sending,
 * `getContent` turns rows and header into what the service takes. Whether the bill is new or
 * changed decides on the fields, the loading and the service call.
 */
import { Component, computed } from '@angular/core';
import type { ProjectItem } from '../../core/common-list';
import { CommonList } from '../../core/common-list';
import { choiceField, listField, type ValuesOf } from '../../framework/fields/field';
import { FieldForm } from '../../framework/fields/field-form';
import { FieldRowsComponent } from '../../framework/fields/field-rows.component';
import { FormFrameComponent } from '../../framework/form-frame/form-frame.component';
import { productText } from '../../framework/item-table/item-line';
import { ui } from '../../framework/ui/ui';
import { DateUtil } from '../../utility/date-util';
import { DecimalMath } from '../../utility/decimal-math';
import { asCount, asWeight, numberOf } from '../../utility/figures';
import { NumPipe } from '../../utility/num.pipe';
import { BillEditorPage } from '../editor/bill-editor-page';
import { EditorTotalsComponent } from '../editor/editor-totals.component';
import { EntryPanelComponent } from '../editor/entry-panel.component';
import { type EntryLine, EntryRowsComponent } from '../editor/entry-rows.component';
import { BILL_DATE, COMPANY, CUSTOMER, MEMO, NEED_INVOICE, PROJECT, SELLER, TEAM } from '../editor/header-fields';
import { ItemEntry } from '../editor/item-entry';
import {
  asPrice,
  figureField,
  LENGTH,
  MATERIAL,
  ORIGIN,
  PIECES,
  PRODUCT,
  SPECIFICATION,
  TONS,
} from '../editor/item-fields';
import {
  type SalesBillDataInfos,
  type SalesBillDirectHeader,
  type SalesBillDirectItem,
  SalesBillService,
} from '../sales-bill.service';
import { readSalesBill } from '../stored-records';
import {
  completeDirectRow,
  objectionToDirectRow,
  type SalesBillDirectRow,
  toDirectItem,
  toDirectRow,
} from './direct-rows';

const lists = CommonList.Instance;
const NONE = { allText: '请选择' };

/**
 * The supplier is chosen once here, but `getContent` writes it into each item and not into the
 * header that is sent.
 */
const HEADER = [
  CUSTOMER,
  PROJECT,
  BILL_DATE,
  COMPANY,
  TEAM,
  SELLER,
  listField('SupplierId', '供应商', () => lists.getSupplierList(), NONE),
  listField('TransportorId', '运输单位', () => lists.getLogisticsUnitList(), NONE),
  listField('Responsibility', '发运责任', () => lists.getPickGoodsTypeList(), {
    ...NONE,
    initial: '1',
    title: '请选择发运责任',
    isCanFilter: false,
  }),
  NEED_INVOICE,
  MEMO,
];

const WAREHOUSE = listField('Warehouse', '来源仓库', () => lists.getWarehouseList(), NONE);
/**
 * `ItemEntry` finds this field by its name and works out the tons from it. The count below has no
 * part in that.
 */
const WEIGHT = figureField('UnitWeight', '件重', asWeight);
const COUNT = figureField('UnitCount', '支数', asCount);
/**
 * May stay empty, which counts as 0; only a price below 0 is refused.
 */
const PURCHASE_PRICE = figureField('PurchasePrice', '采购价', asPrice);
const PRICE = figureField('Price', '销售价', asPrice, { isMustFill: true });
/**
 * Belongs to one item and is sent as the text "1" or "2", while the header's field of the same
 * name becomes a boolean.
 */
const ITEM_NEEDS_INVOICE = choiceField('IsNeedInvoice', '是否乙单', lists.getBoolList().data, {
  initial: '1',
  allText: null,
});

/**
 * The price has to stay last, because `NEW_ITEM` cuts off the last field to put the purchase price
 * before it. `TONS` is copied, so that the mark as required doesn't reach the shared field.
 */
const KNOWN_ITEM = [
  PRODUCT,
  MATERIAL,
  SPECIFICATION,
  ORIGIN,
  WAREHOUSE,
  LENGTH,
  WEIGHT,
  COUNT,
  PIECES,
  { ...TONS, isMustFill: true },
  PRICE,
];
/** Only a new bill says what its goods will cost. */
const NEW_ITEM = [...KNOWN_ITEM.slice(0, -1), PURCHASE_PRICE, PRICE, ITEM_NEEDS_INVOICE];

type Header = ValuesOf<typeof HEADER>;
/**
 * Taken from the longer list. For a changed bill the panel lacks the purchase price and the
 * invoice choice, so `readItem` has to do without them.
 */
type Item = ValuesOf<typeof NEW_ITEM>;

interface DirectSale {
  items: readonly SalesBillDirectItem[];
  header: SalesBillDirectHeader;
}

/** 先销后进: a sale of goods that are still to be bought. */
@Component({
  selector: 'app-sales-bill-addstock',
  imports: [
    EditorTotalsComponent,
    EntryPanelComponent,
    EntryRowsComponent,
    FieldRowsComponent,
    FormFrameComponent,
    NumPipe,
  ],
  templateUrl: './sales-bill-addstock.component.html',
})
export class SalesBillAddStockComponent extends BillEditorPage<SalesBillDirectRow, Header, DirectSale> {
  protected readonly heads = '品名/规格/长度/材质/产地/仓库';
  /**
   * Only a chosen project is followed; going back to the empty choice leaves the other fields
   * alone.
   */
  override readonly form = new FieldForm<Header>(HEADER, (name, row) => {
    if (name === 'ProjectId' && row?.value) void this.followProject(row as ProjectItem);
  });
  /**
   * `isEdit` comes from the base class, whose constructor has finished before this initializer
   * runs. `takeItem` is called later, when an item is taken.
   */
  override readonly entry = new ItemEntry<Item>(this.isEdit ? KNOWN_ITEM : NEW_ITEM, !this.isEdit, () =>
    this.takeItem(),
  );
  /**
   * Worked out anew whenever `rows` changes. Rows of a saved bill are loaded with a purchase
   * amount of 0.
   */
  protected readonly totals = computed(() => {
    const sum = (name: keyof SalesBillDirectRow) => DecimalMath.sum(this.rows().map((row) => row[name]));
    return {
      UnitNumber: sum('UnitsNumberText'),
      Quantity: sum('QuantityText'),
      Amount: sum('Amount'),
      PurchaseAmount: sum('PurchaseAmount'),
    };
  });
  /**
   * Stays 0 for a new bill. `readStored` and `send` need the real id of a changed one, so
   * `loadRecord` sets it first.
   */
  private billId = 0;

  constructor() {
    super('so-addorder');
  }

  /**
   * Gives an empty object for a new bill and null when there is no id of a bill to change.
   */
  protected override async loadRecord(): Promise<object | null> {
    if (!this.isEdit) {
      this.presetSeller();
      return {};
    }
    this.billId = this.findRecord(this.appService.salesBillDataInfos);
    if (!this.billId) return null;
    const bill = await this.loadWhole<SalesBillDataInfos>();
    this.subject.set(bill.SellBillNumber);
    this.fillHeader(bill);
    // Only the id is handed over here, with an empty text in place of a name.
    this.form.setEntry('SupplierId', bill.SupplierId, '');
    this.form.setEntry('TransportorId', bill.TransportorId, bill.TransportorName);
    // The stored boolean becomes the "2" or "1" of the choice; `getContent` turns it back.
    this.form.setValues({
      Responsibility: bill.Responsibility,
      BilledDate: DateUtil.toDay(bill.BilledDate),
      IsNeedInvoice: bill.IsNeedInvoice ? '2' : '1',
      Memo: bill.Memo,
    });
    this.rows.set(bill.Item.map(toDirectRow));
    return bill;
  }

  protected override async readStored(): Promise<SalesBillDataInfos> {
    // The 0 comes after the spread, so it also replaces a count that the record may bring.
    return { ...(await readSalesBill(this.billId, false)), DocCount: 0 };
  }

  /**
   * An arrow function, because the list calls it without the page and it still needs `isEdit`.
   * With pieces 3 and tons "7.992" the figures read "3/7.992". An empty origin or warehouse is
   * left out together with its separator.
   */
  protected readonly toLine = (row: SalesBillDirectRow): EntryLine => ({
    name: productText(row.ProductText, row.SpecificationText, row.LengthText, row.MaterialText),
    place: [row.OriginText, row.WarehouseName].filter(Boolean).join(' | '),
    price: this.isEdit ? row.PriceText : `采 ${row.PurchasePrice || 0}/销 ${row.PriceText}`,
    figures: `${row.UnitsNumberText}/${row.QuantityText}`,
  });

  protected editItem(index: number): void {
    const row = this.rows()[index];
    // The ids go in with their texts, so that a choice missing from the lists can still be shown.
    // The figures are turned into texts, as the panel expects, and a row without an invoice choice
    // gets "1".
    this.entry.openRow(
      index,
      [
        ['Product', row.ProductVal, row.ProductText],
        ['Specification', row.SpecificationVal, row.SpecificationText],
        ['Material', row.MaterialVal, row.MaterialText],
        ['Origin', row.OriginVal, row.OriginText],
        ['Warehouse', row.Warehouse, row.WarehouseName],
      ],
      {
        IsNeedInvoice: row.IsNeedInvoice ?? '1',
        Length: row.LengthText,
        UnitWeight: String(row.UnitWeight),
        UnitCount: String(row.UnitCount),
        UnitNumber: String(row.UnitsNumberText),
        Quantity: row.QuantityText,
        PurchasePrice: row.PurchasePrice,
        Price: row.PriceText,
      },
    );
  }

  protected copyItem(index: number): void {
    // The id is overwritten after the spread. Otherwise two rows would be sent as the same item of
    // the bill.
    this.insertRow(index, { ...this.rows()[index], SellBillItemId: undefined });
  }

  /** 新建 appends the row and stays open for the next one; 保存 puts it into its place. */
  private takeItem(): boolean {
    // `ItemEntry` calls this only after the weight lookups have ended, so the tons already follow
    // from the pieces typed last.
    const row = this.readItem();
    const objection = objectionToDirectRow(row);
    if (objection) {
      ui.toast(objection);
      return false;
    }
    const index = this.entry.editIndex();
    // The panel knows nothing of the item's id, so it is fetched from the row that is about to be
    // replaced. Without it the changed item would be sent like a new one.
    const known = index === null ? undefined : this.rows()[index].SellBillItemId;
    // The amounts are worked out from the formatted texts, so they agree with what the list shows:
    // a price of 3600 and 7.992 tons give 28771.2.
    this.putRow(index, completeDirectRow(known ? { ...row, SellBillItemId: known } : row));
    if (index !== null) this.entry.panel.close();
    // True makes `ItemEntry` note the entry as taken; after a false it doesn't, and the panel
    // stays open.
    return true;
  }

  private readItem(): SalesBillDirectRow {
    const { panel } = this.entry;
    const values = panel.getQuery();
    // Both amounts are 0 only until `completeDirectRow` fills them in. Ids and texts are read
    // separately, since the list shows the texts and the service gets the ids.
    return {
      ProductText: this.entry.getText('Product'),
      ProductVal: panel.getEntryValue('Product'),
      SpecificationText: this.entry.getText('Specification'),
      SpecificationVal: panel.getEntryValue('Specification'),
      MaterialText: this.entry.getText('Material'),
      MaterialVal: panel.getEntryValue('Material'),
      OriginText: this.entry.getText('Origin'),
      OriginVal: panel.getEntryValue('Origin'),
      Warehouse: panel.getEntryValue('Warehouse'),
      WarehouseName: this.entry.getText('Warehouse'),
      PriceText: values.Price,
      PurchasePrice: values.PurchasePrice ?? '',
      PurchaseAmount: 0,
      UnitsNumberText: numberOf(values.UnitNumber),
      QuantityText: values.Quantity,
      LengthText: values.Length,
      Amount: 0,
      ...(!this.isEdit && { IsNeedInvoice: values.IsNeedInvoice }),
      UnitWeight: values.UnitWeight,
      UnitCount: values.UnitCount,
    };
  }

  protected override check(): string {
    // An empty list is reported before a missing header field.
    return this.rows().length === 0 ? '至少包含一条明细！' : this.getMissingHeader();
  }

  protected override getContent(): DirectSale {
    const { form, isEdit } = this;
    const items = this.rows().map((row) => toDirectItem(row, form.getEntryValue('SupplierId'), isEdit));
    // Choices are sent by their entry values, day and memo as they stand in the form. The day
    // changes its name from `BilledDate` to `SellDate`.
    const header = {
      CustomerId: form.getEntryValue('CustomerId'),
      ProjectId: form.getEntryValue('ProjectId'),
      SellDate: form.getValue('BilledDate'),
      CompanyId: form.getEntryValue('CompanyId'),
      TeamId: form.getEntryValue('TeamId'),
      Seller: form.getEntryValue('Seller'),
      TransportorId: form.getEntryValue('TransportorId'),
      Responsibility: form.getEntryValue('Responsibility'),
      Memo: form.getValue('Memo'),
      IsNeedInvoice: form.getValue('IsNeedInvoice') === '2',
    };
    return { items, header };
  }

  protected override send({ items, header }: DirectSale) {
    const service = SalesBillService.Instance;
    // Only the change needs the id of the bill.
    return this.isEdit
      ? service.editStockSalesBill(items, header, this.billId)
      : service.addStockSalesBill(items, header);
  }

  protected override leave(): void {
    this.navigate(['sales-bill']);
  }
}
