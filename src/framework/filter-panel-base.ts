import { DateUtil } from '../utility/date-util';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import { MyPicker, type MyPickerOptions, type PickerItem } from './my-picker';
import { loadRows, type PickerSource, SEARCH_TITLE, toArrayValue, toPickerItems } from './picker-source';
import { SidePanel } from './side-panel';
import { nameField } from './ui/dom';
import { ui } from './ui/ui';

type Fields = Record<string, unknown>;

/** The panel element, and its inputs and pickers by the names of their values. */
export interface PanelControls {
  Modal: HTMLElement;
  [name: string]: HTMLElement | MyPicker | null;
}

export interface PanelPickerOptions extends Omit<MyPickerOptions, 'openDom'> {
  /** The list below 全部. */
  source: PickerSource;
  /** The class of the box, when it isn't the value's name. */
  box?: string;
}

/**
 * The side panel in which a list's filters, or the fields of one row, are set. A subclass says what the values are after
 * a reset, and binds them to the boxes of the panel by their class:
 *
 *     protected override createControls(): void {
 *       this.addDate('StartDate');
 *       this.addPicker('SupplierId', { source: () => CommonList.Instance.getSupplierList(), box: 'Supplier' });
 *     }
 */
export abstract class FilterPanelBase<Values extends object = Fields> {
  readonly overMaskName = `fmask-${StringUtil.random()}`;
  controls: PanelControls;
  initValues: Partial<Values> = {};
  filterValues = {} as Values;
  isInit = false;
  isFilter = false;
  /** Runs before a tap on the mask closes the panel. */
  onClickMask?: () => void;

  /** The first query after a reset: the defaults of a panel never count as a filter. */
  protected oldFilterValues: Fields | null = null;

  private readonly panel: SidePanel;

  constructor(modal: HTMLElement) {
    this.controls = { Modal: modal };
    this.panel = new SidePanel(modal, this.overMaskName, {
      onMaskClick: () => this.onMaskClick(),
      onHidden: () => this.doClose(),
    });
    this.initFilterValues();
  }

  /** The base's constructor asks for them, before a subclass has fields of its own. */
  protected abstract getDefaultValues(): Values;

  /** Binds the boxes, at the first opening. */
  protected createControls(): void {}

  /** The panel has closed. */
  protected doClose(): void {}

  /** Back to the defaults. The next query becomes the one that others are compared with. */
  initFilterValues(): void {
    this.isFilter = false;
    this.oldFilterValues = null;
    this.setFilterValues(this.getDefaultValues());
  }

  /** Changes some values, and what their boxes show. */
  setFilterValues(changes: Partial<Values>): void {
    Object.assign(this.filterValues, changes);
    for (const [name, value] of Object.entries(changes)) {
      const control = this.controls[name];
      if (control instanceof MyPicker) control.setValue(this.toArrayValue(value) as string[]);
      else if (control instanceof HTMLInputElement) control.value = String(value ?? '');
    }
  }

  open(): void {
    if (!this.isInit) {
      this.isInit = true;
      this.createControls();
    }
    this.panel.open();
  }

  close(): void {
    this.panel.close();
  }

  onMaskClick(): void {
    this.onClickMask?.();
    this.close();
  }

  hideMask(): void {
    this.panel.mask.remove();
  }

  resetFilter(): void {
    this.initFilterValues();
  }

  /** Ends the panel and its pickers together with the screen that owns them. */
  destroy(): void {
    this.panel.destroy();
    for (const control of Object.values(this.controls)) if (control instanceof MyPicker) control.destroy();
  }

  getFilterValues(): Values {
    return this.filterValues;
  }

  getStartDate(): Date {
    return DateUtil.addDay(new Date(), -30);
  }

  getNowDate(): Date {
    return new Date();
  }

  deepClone<T>(value: T): T {
    return Utility.deepCopy(value) as T;
  }

  /** Compares what `values` has; a number equals its text. */
  checkVlauesIsSame(values: object, baseline: object): boolean {
    return Object.entries(values).every(
      // eslint-disable-next-line eqeqeq
      ([name, value]) => name === 'isFilter' || value == (baseline as Fields)[name],
    );
  }

  setIsHadValidFilter(query: object): boolean {
    if (this.oldFilterValues) {
      this.isFilter = !this.checkVlauesIsSame(query, this.oldFilterValues);
    } else {
      this.isFilter = false;
      this.oldFilterValues = this.deepClone(query) as Fields;
    }
    return this.isFilter;
  }

  getIsHadValidFilter(): boolean {
    return this.isFilter;
  }

  getFilterTrueData<Query extends object>(query: Query): Query & { isFilter: boolean } {
    return Object.assign(query, { isFilter: this.setIsHadValidFilter(query) });
  }

  getValuesToStringFromPicker(items: readonly PickerItem[] | null | undefined): string {
    return (items ?? [])
      .map((item) => item.value ?? '')
      .filter((value) => value !== '')
      .join();
  }

  getFirstValueFromPicker(items: readonly PickerItem[] | null | undefined): string | number {
    return items?.[0]?.value ?? '';
  }

  getFirstValueDataFromPicker(items: readonly PickerItem[] | null | undefined): Partial<PickerItem> {
    return items?.[0] ?? {};
  }

  toArrayValue<T>(value: T): (T | string)[] {
    return toArrayValue(value);
  }

  /** A picker for one value. A box that the screen leaves out never opens it. */
  protected addPicker(name: keyof Values & string, { source, box = name, ...options }: PanelPickerOptions): MyPicker {
    const picker = new MyPicker({
      title: SEARCH_TITLE,
      ...options,
      openDom: this.findBox(box),
      onConfirm: (items) => {
        const isSingle = options.isSingleSelect ?? true;
        const value = isSingle ? this.getFirstValueFromPicker(items) : this.getValuesToStringFromPicker(items);
        Object.assign(this.filterValues, { [name]: value });
        options.onConfirm?.(items);
      },
    });
    this.controls[name] = picker;
    // Chosen quietly: the values have it already.
    picker.setValue(this.toArrayValue(this.filterValues[name]) as string[], false, true);
    void loadRows(source).then((rows) => picker.setItemData(toPickerItems(rows)));
    return picker;
  }

  protected addInput(name: keyof Values & string, box: string = name): void {
    const input = this.findBox(box);
    if (!(input instanceof HTMLInputElement)) return;
    this.controls[name] = input;
    nameField(input);
    input.value = String(this.filterValues[name] ?? '');
    input.addEventListener('input', () => Object.assign(this.filterValues, { [name]: input.value }));
  }

  /** A day, "YYYY-MM-DD". */
  protected addDate(name: keyof Values & string, box: string = name): void {
    this.addInput(name, box);
    if (this.controls[name] instanceof HTMLInputElement) ui.calendar(this.controls[name]);
  }

  private findBox(className: string): HTMLElement | null {
    return this.controls.Modal.querySelector<HTMLElement>(`.${className}`);
  }
}
