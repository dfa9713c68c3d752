/*
 * Runs the panel in which one offer is typed, and the pickers that help with its five names. The
 * caller opens it empty or with a row, and reads the texts with getItem once onSubmit fires;
 * turning them into a row is left to the caller. Lists are requested when first needed and shared
 * by the pickers and by the proposal of the usual goods.
 */
import { CommonList } from '../../core/common-list';
import { isSuccess } from '../../core/response';
import { type Field, textField, type ValuesOf } from '../../framework/fields/field';
import { FilterPanelBase } from '../../framework/filter-panel-base';
import { MyPicker } from '../../framework/my-picker';
import { isOfParent, type PickerRow, SEARCH_TITLE, toPickerItems } from '../../framework/picker-source';
import { ui } from '../../framework/ui/ui';
import { asTyped } from '../../utility/figures';
import { toPlainText } from '../../utility/read-number';
import type { ResourceEditRow, ResourceItemValues } from './offer-rows';

/** They are typed, or picked from a list. */
export const NAME_FIELDS = [
  textField('productName', '品名', '请选择或输入品名'),
  textField('materialName', '材质', '请选择或输入材质'),
  textField('specification', '规格', '请选择或输入规格'),
  textField('origin', '产地', '请选择或输入产地'),
  textField('warehouse', '仓库', '请选择或输入仓库'),
] as const;

export const FIGURE_FIELDS = [
  textField('Length', '长度', '请输入长度', { format: toPlainText }),
  textField('price', '价格', '请输入价格', { inputMode: 'decimal', format: asTyped('元'), isFigure: true }),
] as const;

/**
 * The check stops a field whose name ResourceItemValues doesn't know, yet keeps the exact names
 * that ValuesOf needs.
 */
const FIELDS = [...NAME_FIELDS, ...FIGURE_FIELDS] satisfies readonly Field<keyof ResourceItemValues>[];
/**
 * Follows from the fields: a name added there without an entry in LISTS no longer compiles in
 * load.
 */
export type NameField = (typeof NAME_FIELDS)[number]['name'];

/**
 * Functions, so that nothing is requested before load calls one.
 */
const LISTS = {
  productName: () => CommonList.Instance.getProductList(),
  materialName: () => CommonList.Instance.getMaterialList(),
  specification: () => CommonList.Instance.getSpecificationList(),
  origin: () => CommonList.Instance.getOriginList(),
  warehouse: () => CommonList.Instance.getWarehouseList(),
};

/**
 * Proposed only if the lists contain exactly these texts.
 */
const USUAL_PRODUCT = '螺纹钢';
const USUAL_MATERIAL = 'HRB400E';

/** The diameter sign, which some keyboards write as the Cyrillic letter that looks the same. */
const withDiameter = (text: string): string => text.replaceAll('Ф', 'Φ');

/** The panel in which one offer is written. It holds texts; what the lists offer is a help for typing. */
export class ResourceItemEditPanel extends FilterPanelBase<ValuesOf<typeof FIELDS>> {
  /**
   * Holds the promises rather than the rows, so that two callers at the same moment share one
   * request.
   */
  private readonly rowsOf = new Map<NameField, Promise<readonly PickerRow[] | null>>();
  private readonly namePickers = new Map<NameField, MyPicker>();
  /**
   * Also set by openRow: the usual goods are proposed only if the very first opening is for a new
   * offer.
   */
  private wasOpen = false;

  constructor(onSubmit: () => void) {
    super(FIELDS, { onSubmit });
  }

  /** Another offer keeps what was typed for the last one: they are often alike. */
  openNew(): void {
    const isFirst = !this.wasOpen;
    this.wasOpen = true;
    this.makeRoomForNew();
    this.open();
    // Not awaited, so the panel is there at once and the proposal follows when the lists have
    // come.
    if (isFirst) void this.proposeUsual();
  }

  openRow(row: ResourceEditRow): void {
    this.wasOpen = true;
    this.makeRoomForRow();
    // The specification passes through withDiameter, so saving a row can change its sign even if
    // the user typed nothing.
    this.setValues({
      productName: row.ProductText,
      materialName: row.MaterialText,
      specification: withDiameter(row.SpecificationText ?? ''),
      origin: row.OriginText,
      warehouse: row.WarehouseText,
      Length: row.LengthText,
      price: row.PriceText,
    });
    // Comes after setValues, so that what is noted are the row's own texts.
    this.noteTaken();
    this.open();
  }

  getItem(): ResourceItemValues {
    return this.getQuery();
  }

  /** Opens the list beside a field, with the entries that belong to the product. */
  async pick(name: NameField): Promise<void> {
    const picker = this.namePickers.get(name) ?? this.makeListPicker(name);
    // Shown before the entries are there, and closed again if they don't come.
    picker.show();
    // The products are needed whatever the field is, because the chosen product's value narrows
    // the other lists. Without them the field's own list still opens, in full.
    const [rows, products] = await Promise.all([this.load(name), this.load('productName')]);
    if (!rows) {
      picker.close();
      ui.toast('未能正确获取数据');
      return;
    }
    const text = this.getValue(name);
    // Found by its exact text. A product that was typed and isn't in the list narrows nothing, so
    // all materials and specifications are offered.
    const product = products?.find((row) => row.text === this.getValue('productName'));
    const isNarrowed = product && (name === 'materialName' || name === 'specification');
    const items = toPickerItems(rows, null).filter((item) => !isNarrowed || isOfParent(product.value)(item));
    // A typed text that matches no entry leaves the picker with an empty value; the field itself
    // keeps its text.
    picker.setValue(items.find((item) => item.text === text)?.value ?? '', false, true);
    picker.setItemData(items);
  }

  override destroy(): void {
    super.destroy();
    for (const picker of this.namePickers.values()) picker.destroy();
  }

  private makeListPicker(name: NameField): MyPicker {
    const picker = new MyPicker({
      title: SEARCH_TITLE,
      onConfirm: ([item]) => {
        if (!item.text) return;
        this.setValues({ [name]: item.text });
        // Material and specification belonged to the product before, so they are emptied, also
        // when the same product is picked again.
        if (name === 'productName') this.resetValues(['materialName', 'specification']);
      },
    });
    this.namePickers.set(name, picker);
    return picker;
  }

  /** What most offers are; whatever the user has typed meanwhile stays. */
  private async proposeUsual(): Promise<void> {
    const [products, materials] = await Promise.all([this.load('productName'), this.load('materialName')]);
    const { productName, materialName } = this.getValues();
    // Read after the wait: one of the two fields filled in the meantime is enough to stop both
    // proposals.
    if (productName || materialName) return;
    if (products?.some((row) => row.text === USUAL_PRODUCT)) this.setValues({ productName: USUAL_PRODUCT });
    if (materials?.some((row) => row.text === USUAL_MATERIAL)) this.setValues({ materialName: USUAL_MATERIAL });
  }

  /** A lost list is asked for again. */
  private load(name: NameField): Promise<readonly PickerRow[] | null> {
    const known = this.rowsOf.get(name);
    if (known) return known;
    const rows = LISTS[name]().then((reply) => {
      if (isSuccess(reply)) return reply.data;
      this.rowsOf.delete(name);
      return null;
    });
    // Stored before the callback above can run, since that waits for a later turn even if the
    // reply is already there. So a refused list is really forgotten.
    this.rowsOf.set(name, rows);
    return rows;
  }
}
