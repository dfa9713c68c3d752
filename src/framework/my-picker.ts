import { ComponentGoBackListener } from '../navigation/component-go-back-listener';
import { Utility } from '../utility/utility';
import { type Entry, type PickerItem, PickerView, toText } from './picker-view';
import { findLabel, nameField } from './ui/dom';

export type { PickerItem };

export interface MyPickerOptions {
  openDom?: HTMLElement | null;
  /** Where the chosen texts stand: by default the one "condition_value" inside `openDom`, or `openDom` itself. */
  textDom?: HTMLElement | null;
  /** Has no effect: the button always reads 确定. */
  confirmButtonText?: string;
  title?: string;
  isCanFilter?: boolean;
  isSingleSelect?: boolean;
  isEnableOperItem?: boolean;
  operItemText?: string;
  onOperItem?: ((item: PickerItem, index: string) => void) | null;
  isItemNarrow?: boolean;
  onSelect?: ((items: PickerItem[]) => void) | null;
  /** Gets one item without value and text when nothing is chosen. */
  onConfirm?: ((items: PickerItem[]) => void) | null;
  openDomEventName?: string;
  isSelectedWhenSingleItem?: boolean;
  disabled?: boolean;
  /** Another screen has taken the open list away, and nothing was chosen. */
  onScreenLeft?: (() => void) | null;
}

type PickerValue = string | number | boolean | null | undefined;

const DEFAULTS = {
  openDom: null,
  textDom: null,
  confirmButtonText: '确定',
  title: '标题',
  isCanFilter: true,
  isSingleSelect: true,
  isEnableOperItem: false,
  operItemText: '修改',
  onOperItem: null,
  isItemNarrow: false,
  onSelect: null,
  onConfirm: null,
  openDomEventName: 'click',
  isSelectedWhenSingleItem: false,
  disabled: false,
  onScreenLeft: null,
} satisfies Required<MyPickerOptions>;

const CALLBACK_DELAY = 10;
const SHORTEST_CONFIRM_GAP = 600;

const shownText = (item: PickerItem) => item.shortText ?? toText(item.text);

/** The list from which a user picks one item or several. It closes through the history, so the back key closes it. */
export class MyPicker {
  readonly IsMyPicker = true;

  private readonly options: Required<MyPickerOptions>;
  private readonly textDom: HTMLElement | null;
  /** Read out before the chosen texts. */
  private readonly fieldName: string;
  private readonly goBackListener: ComponentGoBackListener;
  private itemsDataSource: Entry[] = [];
  private hasList = false;
  private values: string[] | null = null;
  private lastValues: string[] | null = null;
  private texts: string[] = [];
  /** Values set before the list came are reported once it holds them. */
  private isReportDue = false;
  private isOpend = false;
  private lastEnsureEventTime = 0;
  private view: PickerView | null = null;

  constructor(options: MyPickerOptions) {
    this.options = { ...DEFAULTS, ...options };
    const { openDom, openDomEventName } = this.options;
    this.textDom = this.options.textDom ?? findTextDom(openDom);
    this.fieldName = findFieldName(openDom);
    this.goBackListener = new ComponentGoBackListener('mypick', () => this.hide());
    if (!openDom) return;
    openDom.setAttribute('aria-haspopup', 'dialog');
    if (openDom instanceof HTMLInputElement) nameField(openDom);
    if (openDom.tabIndex < 0) {
      openDom.tabIndex = 0;
      openDom.setAttribute('role', 'button');
    }
    openDom.addEventListener(openDomEventName.trim() || 'click', this.onOpenEvent);
    openDom.addEventListener('keydown', this.onOpenKey);
  }

  get itemData(): readonly PickerItem[] {
    return this.itemsDataSource;
  }

  /** Replaces the list and keeps the choice where the new list has it. Without items the old ones are drawn again. */
  setItemData(items?: readonly PickerItem[] | null, forceRender = false, useCheckedAsValue = false): void {
    if (items) {
      this.hasList = true;
      // All members from the start: one that comes later would cost a list of thousands more than all the rest.
      this.itemsDataSource = items.map((item, index) => ({
        ...item,
        checked: item.checked === true,
        _index: index,
        _isdeleted: false,
        _outerfiltershow: true,
      }));
    }
    const checked = this.itemsDataSource.filter((item) => item.checked).map((item) => toText(item.value));
    if (checked.length > 0 && (useCheckedAsValue || !this.values)) this.values = checked;
    this.selectDefault(true);
    this.draw(forceRender);
  }

  /** Chooses the items with these values. While there are no items, the values wait for them. */
  setValue(values: PickerValue | readonly PickerValue[], trigger = true, force = false): void {
    const wanted = toValueList(values);
    if (!force && wanted.join() === (this.values ?? []).join()) return;
    if (this.itemsDataSource.length === 0) {
      this.isReportDue = trigger;
    } else {
      this.isReportDue = false;
      const found = this.check(wanted);
      this.showTexts(found);
      this.report(found, trigger);
    }
    this.lastValues = this.values;
    this.values = wanted;
  }

  /** The empty text when nothing or only the all item is chosen. */
  getValues(): string[] | '' {
    return copyValues(this.values);
  }

  getLastValue(): string[] | '' {
    return copyValues(this.lastValues);
  }

  getTexts(): string[] | '' {
    return this.getValues() ? this.texts : '';
  }

  show(): void {
    if (this.options.disabled || this.isOpend) return;
    if (!this.view) {
      this.view = this.makeView();
      this.selectDefault(true);
      this.draw();
    }
    this.isOpend = true;
    this.view.show();
    this.goBackListener.addGoBackListener();
  }

  close(): void {
    this.goBackListener.goBack();
  }

  update(index: number | string, changes: Partial<PickerItem>): boolean {
    const item = this.findForChange(index);
    if (!item) return false;
    Object.assign(item, changes);
    this.view?.change(this.validItems());
    return true;
  }

  delete(index: number | string): boolean {
    const item = this.findForChange(index);
    if (!item) return false;
    item._isdeleted = true;
    item.checked = false;
    this.view?.change(this.validItems());
    return true;
  }

  /** Shows only the items that the caller wants in the list. */
  filter(isWanted: (item: PickerItem) => boolean, forceRender = false): void {
    for (const item of this.itemsDataSource) item._outerfiltershow = isWanted(item);
    this.selectDefault(true);
    this.draw(forceRender);
  }

  getItemData(): PickerItem[] {
    return this.validItems();
  }

  disable(): void {
    this.options.disabled = true;
    this.textDom?.setAttribute('disabled', 'true');
  }

  enable(): void {
    this.options.disabled = false;
    this.textDom?.removeAttribute('disabled');
  }

  /** Takes the picker off its element, which may then open another one. A closed picker needs no other end. */
  destroy(): void {
    const { openDom, openDomEventName } = this.options;
    openDom?.removeEventListener(openDomEventName.trim() || 'click', this.onOpenEvent);
    openDom?.removeEventListener('keydown', this.onOpenKey);
    this.leave();
  }

  private readonly onOpenEvent = (event: Event): void => {
    Utility.stopPropagation(event);
    this.show();
  };

  private readonly onOpenKey = (event: KeyboardEvent): void => {
    if (event.key === 'Enter' || event.key === ' ') this.onOpenEvent(event);
  };

  private validItems(): Entry[] {
    return this.itemsDataSource.filter((item) => !item._isdeleted && item._outerfiltershow);
  }

  private findForChange(index: number | string): Entry | null {
    const item = this.itemsDataSource[Number(index)];
    if (item && !item._isdeleted) return item;
    console.warn(item ? '要编辑的行已经删除' : '要编辑的行没有数据源');
    return null;
  }

  /** Ticks the items with these values, one for each value, and unticks all others. */
  private check(values: readonly string[]): Entry[] {
    const found: Entry[] = [];
    const wanted = new Set(values);
    const most = this.options.isSingleSelect ? 1 : values.length;
    for (const item of this.itemsDataSource) {
      const isValid = !item._isdeleted && item._outerfiltershow;
      const isChecked = isValid && found.length < most && wanted.has(toText(item.value));
      if (item.checked !== isChecked) item.checked = isChecked;
      if (isChecked) found.push(item);
    }
    this.view?.refresh();
    return found;
  }

  /** After a change of the list: keeps the choice, or takes the only item or the all item. */
  private selectDefault(trigger: boolean): void {
    const wanted = this.values ?? [];
    const missing = new Set(wanted);
    const others: Entry[] = [];
    let hasAllItem = false;
    for (const item of this.itemsDataSource) {
      if (item._isdeleted || !item._outerfiltershow) continue;
      if (missing.size > 0) missing.delete(toText(item.value));
      if (item.isAll) hasAllItem = true;
      else if (others.length < 2) others.push(item);
    }
    const foundCount = wanted.filter((value) => !missing.has(value)).length;
    const { isSingleSelect, isSelectedWhenSingleItem } = this.options;
    if (foundCount > 0) {
      this.setValue(wanted, (trigger && foundCount < wanted.length) || this.isReportDue, true);
    } else if (others.length === 1 && isSelectedWhenSingleItem && isSingleSelect) {
      this.setValue(others[0].value, trigger, true);
    } else if (hasAllItem) {
      this.setValue(null, trigger, true);
    }
  }

  private tap(item: Entry): void {
    const { isSingleSelect } = this.options;
    if (item.checked && (isSingleSelect || item.isAll)) return;
    for (const other of this.itemsDataSource) {
      if (isSingleSelect || item.isAll || other.isAll) other.checked = false;
    }
    item.checked = isSingleSelect || !item.checked;
    this.view?.refresh();
    if (isSingleSelect) this.confirm();
  }

  private confirm(): void {
    const now = Date.now();
    if (now - this.lastEnsureEventTime < SHORTEST_CONFIRM_GAP) {
      console.log('[mypicker]multiple triggers for a short period of time have been ignored');
      return;
    }
    this.lastEnsureEventTime = now;
    const chosen = this.validItems().filter((item) => item.checked);
    this.lastValues = this.values;
    this.values = chosen.map((item) => toText(item.value));
    this.showTexts(chosen);
    this.report(chosen, true);
    this.close();
  }

  private showTexts(items: readonly PickerItem[]): void {
    const { textDom } = this;
    if (!textDom) return;
    this.texts = items.map(shownText);
    const text = this.texts.join();
    if (textDom instanceof HTMLInputElement) textDom.value = text === textDom.placeholder ? '' : text;
    else textDom.textContent = text;
    const { openDom } = this.options;
    if (openDom && this.fieldName) openDom.ariaLabel = `${this.fieldName} ${text}`;
  }

  private report(items: readonly PickerItem[], trigger: boolean): void {
    const { onSelect, onConfirm } = this.options;
    if (!trigger || (!onSelect && !onConfirm)) return;
    const copies = Utility.deepCopy(items) as PickerItem[];
    setTimeout(() => {
      onSelect?.(copies);
      onConfirm?.(copies.length > 0 ? copies : [{ value: null, text: null }]);
    }, CALLBACK_DELAY);
  }

  /** Another screen comes, and the history moves on without a step back. */
  private leave(): void {
    this.goBackListener.destroy();
    this.hide();
  }

  private hide(): void {
    if (!this.isOpend) return;
    this.isOpend = false;
    this.view?.hide();
  }

  private draw(forceRender = false): void {
    if (forceRender) this.view ??= this.makeView();
    if (this.hasList) this.view?.setItems(this.validItems());
  }

  private makeView(): PickerView {
    return new PickerView(this.options, {
      tap: (item) => this.tap(item),
      confirm: () => this.confirm(),
      close: () => this.close(),
      leave: () => {
        this.leave();
        this.options.onScreenLeft?.();
      },
      operate: (item) => {
        const { onOperItem } = this.options;
        if (onOperItem) onOperItem(Utility.deepCopy(item) as PickerItem, String(item._index));
        else console.warn('未设置onOperItem(selectData, index)方法，点击修改没效果');
      },
    });
  }
}

function findTextDom(openDom: HTMLElement | null): HTMLElement | null {
  const inner = openDom?.querySelectorAll<HTMLElement>('.condition_value');
  return inner?.length === 1 ? inner[0] : openDom;
}

/** None for an input, whose label and value are read out anyway. */
function findFieldName(openDom: HTMLElement | null): string {
  if (!openDom || openDom instanceof HTMLInputElement) return '';
  return openDom.ariaLabel || findLabel(openDom);
}

function toValueList(values: PickerValue | readonly PickerValue[]): string[] {
  const list = Array.isArray(values) ? values : [values];
  return list.length > 0 ? list.map((value) => (toText(value).trim() ? toText(value) : '')) : [''];
}

function copyValues(values: readonly string[] | null): string[] | '' {
  return values?.some((value) => value !== '') ? [...values] : '';
}
