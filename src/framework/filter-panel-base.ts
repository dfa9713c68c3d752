import { DateUtil } from '../utility/date-util';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import { MyPicker, type PickerItem } from './my-picker';
import { SidePanel } from './side-panel';

type Fields = Record<string, unknown>;

/** The panel element, its inputs and its pickers. */
export interface PanelControls {
  Modal: HTMLElement;
  [name: string]: HTMLElement | MyPicker | null;
}

/**
 * The side panel in which a list's filters, or the fields of one row, are set. A subclass says what the values are and
 * builds the controls at the first opening.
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
  protected oldFilterValues: Fields | null = {};

  private readonly panel: SidePanel;

  constructor(modal: HTMLElement) {
    this.controls = { Modal: modal };
    this.panel = new SidePanel(modal, this.overMaskName, {
      onMaskClick: () => this.onMaskClick(),
      onHidden: () => this.doClose(),
    });
  }

  /** Sets the values and the existing controls to their defaults, and `oldFilterValues` to null. */
  abstract initFilterValues(): void;

  /** Builds the pickers and calendars, once. */
  protected createControls(): void {}

  /** The panel has closed. */
  protected doClose(): void {}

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
    if (value == null || value === '') return [];
    return typeof value === 'string' ? value.split(',') : [value];
  }
}
