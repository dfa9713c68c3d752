import { signal } from '@angular/core';
import { DateUtil } from '../utility/date-util';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import type { Field, FieldValue } from './fields/field';
import { type FieldChange, FieldForm } from './fields/field-form';
import type { PickerItem } from './my-picker';
import { type PickerRow, toArrayValue } from './picker-source';
import { SidePanel } from './side-panel';

export interface PanelEvents<Name> {
  onChange?: FieldChange<Name>;
  /** The panel has closed, whatever closed it: 保存, a tap beside it, the back key or Escape. */
  onClose?: () => void;
  /** The enter key in a text field, or in the last of several, in place of closing. */
  onSubmit?: () => void;
}

/**
 * The side panel in which a list's filters, or the fields of one row, are set. A table of fields says what it holds;
 * `app-filter-panel` shows it:
 *
 *     readonly filter = new FilterPanelBase(FIELDS, { onClose: () => this.onFilterClosed() });
 *     <app-filter-panel [panel]="filter" />
 */
export class FilterPanelBase<
  Values extends Record<keyof Values, string> = Record<string, string>,
> extends FieldForm<Values> {
  readonly overMaskName = `fmask-${StringUtil.random()}`;
  readonly controls: { Modal: HTMLElement | null } = { Modal: null };
  /** The panel has its fields. */
  readonly isInit = signal(false);
  isFilter = false;
  /** Runs before a tap on the mask closes the panel. */
  onClickMask?: () => void;

  /** The query that others are compared with: what stands in a panel from the start never counts as a filter. */
  protected oldFilterValues: object | null = null;
  /** That query as it was set, so that its default days follow the calendar. None right after a reset. */
  private baseline: Record<string, FieldValue> | null = {};
  private panel: SidePanel | null = null;

  constructor(
    fields: readonly Field<keyof Values & string>[],
    private readonly events: PanelEvents<keyof Values & string> = {},
  ) {
    super(fields, events.onChange);
  }

  get filterValues(): Values {
    return this.getValues();
  }

  /** Takes the element that slides in. */
  attach(modal: HTMLElement): void {
    this.controls.Modal = modal;
    this.panel = new SidePanel(modal, this.overMaskName, {
      onMaskClick: () => this.onMaskClick(),
      onHidden: () => this.doClose(),
    });
  }

  /** What a list is asked for, and whether that differs from the first query after a reset. */
  getData(): Values & { isFilter: boolean } {
    this.baseline ??= this.getChanged();
    this.oldFilterValues = this.toQuery(this.baseline);
    return this.getFilterTrueData(this.getQuery());
  }

  /** Nothing lies between days that are reversed, which would read as if nothing had been sold. Empty for a good query. */
  findMistake(query: Values): string {
    const [start, end] = this.fields.filter(({ kind }) => kind === 'day');
    const isReversed = start && end && query[end.name] !== '' && query[start.name] > query[end.name];
    return isReversed ? `${start.label}晚于${end.label}，请修改筛选条件` : '';
  }

  /** Back to the defaults. The next query becomes the one that others are compared with. */
  initFilterValues(): void {
    this.isFilter = false;
    this.oldFilterValues = null;
    this.baseline = null;
    this.resetValues();
  }

  setFilterValues(changes: Partial<Record<keyof Values, FieldValue | number | null>>): void {
    this.setValues(changes);
  }

  /** Makes the fields before the first tap, which a slow phone then answers sooner. Nobody meets them in the page yet. */
  prepare(): void {
    if (this.isInit()) return;
    this.panel?.takeOut();
    this.isInit.set(true);
  }

  open(): void {
    this.isInit.set(true);
    this.panel?.open();
    // Once the panel has been painted: on a slow phone a dozen requests hold it up.
    Utility.afterPaint(() => this.loadLists());
  }

  close(): void {
    this.panel?.close();
  }

  /** The user is back from another screen. A list has taken its filters already; what is written for a form goes on. */
  resume(): void {
    if (!this.events.onClose) this.panel?.resume();
  }

  /** Somebody is at it, also when another screen has come in between. */
  get isInUse(): boolean {
    return this.panel?.getIsInUse() === true;
  }

  /** The enter key in a text field. */
  submit(): void {
    if (this.events.onSubmit) this.events.onSubmit();
    else this.close();
  }

  onMaskClick(): void {
    this.onClickMask?.();
    this.close();
  }

  hideMask(): void {
    this.panel?.mask.remove();
  }

  resetFilter(): void {
    this.initFilterValues();
  }

  /** Ends the panel and its lists together with the screen that owns them. */
  override destroy(): void {
    super.destroy();
    this.panel?.destroy();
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

  /** Compares what `values` has; a number equals its text. */
  checkVlauesIsSame(values: object, baseline: object): boolean {
    return Object.entries(values).every(
      // eslint-disable-next-line eqeqeq
      ([name, value]) => name === 'isFilter' || value == (baseline as Record<string, unknown>)[name],
    );
  }

  setIsHadValidFilter(query: object): boolean {
    if (this.oldFilterValues) {
      this.isFilter = !this.checkVlauesIsSame(query, this.oldFilterValues);
    } else {
      this.isFilter = false;
      this.oldFilterValues = { ...query };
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

  deepClone<T>(value: T): T | null {
    return Utility.deepCopy(value);
  }

  /** A picker reports a moment after the tap, and a busy phone may have closed the panel by then. */
  protected override afterChange(name: keyof Values & string, row?: PickerRow): void {
    super.afterChange(name, row);
    if (this.panel?.getIsOpen() === false) this.doClose();
  }

  protected doClose(): void {
    this.events.onClose?.();
  }
}
