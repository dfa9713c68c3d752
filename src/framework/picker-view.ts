import { SystemConfig } from '../core/system-config';
import { Utility } from '../utility/utility';
import { bringIn, fadeAway, make, makeButton } from './ui/dom';
import { enterLayer, leaveLayer } from './ui/layers';
import { setSafeHtml } from './ui/safe-html';

/** One entry of a picker's list, with whatever else its row brought along. Items are copied, so only plain data lasts. */
export interface PickerItem {
  value: string | number | null;
  /** Shown as plain text. */
  text: string | null;
  /** Shown instead of the text when an entry needs two lines; made of escaped values. */
  html?: string;
  /** Stands in the field instead of the text, even when it is empty. */
  shortText?: string;
  /** What the search looks through. */
  filter?: string;
  checked?: boolean;
  /** The entry that stands for no restriction. */
  isAll?: boolean;
  [member: string]: unknown;
}

export interface Entry extends PickerItem {
  _index: number;
  _isdeleted: boolean;
  _outerfiltershow: boolean;
}

/** What the popup shows and in which way. */
export interface PickerLook {
  title: string;
  isCanFilter: boolean;
  isSingleSelect: boolean;
  isItemNarrow: boolean;
  isEnableOperItem: boolean;
  operItemText: string;
}

export interface PickerActions {
  tap: (item: Entry) => void;
  confirm: () => void;
  close: () => void;
  leave: () => void;
  operate: (item: Entry) => void;
}

const SEARCH_DELAY = 200;
/** Items are drawn in portions, the next one when an end of those drawn comes near. */
const PORTION = 20;
const NEAR_END = 600;
/** A longer list takes the whole screen, so that its search stays in place while it shortens the list. */
const LONGEST_SHORT_LIST = 8;

export const toText = (value: unknown): string => (value == null ? '' : String(value));

/** The popup. It draws only as many items as the user has scrolled to. */
export class PickerView {
  readonly element = make('div', 'my-modal my-picker');
  /** Turns a spinner until the first items come. */
  private readonly list = make('div', 'mpc-items', make('span', 'spinner'));
  private readonly count = make('span', 'mpc-count');
  private readonly search = make('input');
  private readonly clear = makeButton('icon-only', '', () => this.clearSearch());
  private readonly box: HTMLElement;
  /** None until the list is there. */
  private items: Entry[] | null = null;
  /** What the search looks through, made when it is first used. */
  private searchTexts: string[] | null = null;
  /** Those that the search leaves; the ones from `first` up to `end` are drawn. */
  private found: Entry[] = [];
  private first = 0;
  private end = 0;
  private rowHeight = 0;
  private searchTimer = 0;

  constructor(
    private readonly look: PickerLook,
    private readonly actions: PickerActions,
  ) {
    const { title, isCanFilter, isItemNarrow, isSingleSelect } = look;
    const { systemType, systemSubType } = SystemConfig;
    if (systemType === 'browser' && systemSubType === 'browser' && Utility.getIsPC()) {
      this.element.classList.add('cls-pcside');
    }
    if (isItemNarrow) this.list.classList.add('narrow');
    this.list.setAttribute('role', isSingleSelect ? 'radiogroup' : 'group');
    this.list.ariaLabel = title;
    this.list.addEventListener('scroll', () => this.drawMore(), { passive: true });
    this.list.addEventListener('keydown', (event) => moveFocus(event));

    const confirm = makeButton('button button-fill mpc-confirm', '确定', actions.confirm);
    confirm.append(this.count);
    const head = make('div', 'mpc-head', isCanFilter ? this.makeSearchBox() : make('h2', 'mpc-title', title), confirm);
    const box = make('div', 'mpc-box', head, this.list);
    box.setAttribute('role', 'dialog');
    box.ariaModal = 'true';
    box.ariaLabel = title;
    this.box = box;
    this.element.append(box);
    this.element.addEventListener('click', (event) => {
      if (event.target === this.element) actions.close();
    });
  }

  show(): void {
    bringIn(this.element);
    this.setSearch('');
    if (this.items) this.find();
    const { close, leave } = this.actions;
    enterLayer({ element: this.element, close, onScreenLeft: leave });
  }

  hide(): void {
    leaveLayer(this.element);
    fadeAway(this.element);
  }

  setItems(items: Entry[]): void {
    this.items = items;
    this.searchTexts = null;
    this.box.classList.toggle('long', items.length > LONGEST_SHORT_LIST);
    if (this.element.isConnected) this.find();
  }

  /** Draws changed items without leaving the place to which the user has scrolled. */
  change(items: Entry[]): void {
    const { scrollTop } = this.list;
    const { first, end } = this;
    this.items = items;
    this.searchTexts = null;
    this.filter();
    this.draw(first, end);
    this.list.scrollTop = scrollTop;
  }

  /** Shows the ticks as the items have them now. */
  refresh(): void {
    this.found.slice(this.first, this.end).forEach((item, index) => {
      const row = this.list.children[index];
      row.classList.toggle('checked', item.checked === true);
      row.firstElementChild?.setAttribute('aria-checked', String(item.checked === true));
    });
    this.showCount();
  }

  private makeSearchBox(): HTMLElement {
    const { search, clear } = this;
    search.type = 'text';
    search.enterKeyHint = 'search';
    search.placeholder = this.look.title;
    search.ariaLabel = this.look.title;
    clear.append(make('i', 'icon icon-close'));
    clear.ariaLabel = '清空';
    clear.hidden = true;
    search.addEventListener('input', () => {
      clear.hidden = search.value === '';
      clearTimeout(this.searchTimer);
      this.searchTimer = window.setTimeout(() => this.find(), SEARCH_DELAY);
    });
    return make('div', 'searchbar', make('i', 'icon icon-search'), search, clear);
  }

  private clearSearch(): void {
    this.setSearch('');
    this.find();
    this.search.focus();
  }

  private setSearch(text: string): void {
    this.search.value = text;
    this.clear.hidden = text === '';
  }

  /** Shows what the search leaves, or the whole list around the chosen entry. */
  private find(): void {
    this.filter();
    const chosen = this.search.value ? -1 : this.found.findIndex((item) => item.checked && !item.isAll);
    const first = Math.max(chosen - PORTION / 2, 0);
    this.draw(first, first + PORTION);
    this.showCount();
    const row = this.list.children[chosen - first] as HTMLElement | undefined;
    const { clientHeight } = this.list;
    this.list.scrollTop = row ? row.offsetTop - (clientHeight - row.offsetHeight) / 2 : 0;
    this.drawMore();
  }

  private filter(): void {
    clearTimeout(this.searchTimer);
    const wanted = this.search.value.trim().toLowerCase();
    const items = this.items ?? [];
    if (!wanted) {
      this.found = items;
      return;
    }
    const texts = (this.searchTexts ??= items.map((item) => toText(item.filter).toLowerCase()));
    this.found = items.filter((_item, index) => texts[index].includes(wanted));
  }

  private draw(first: number, end: number): void {
    const rows = this.found.slice(first, end).map((item) => this.makeRow(item));
    this.first = first;
    this.end = first + rows.length;
    this.list.replaceChildren(...rows);
    if (this.found.length === 0) this.list.append(this.makeEmptyText());
    this.rowHeight = rows[0]?.offsetHeight ?? 0;
    this.keepRoomAbove();
  }

  private drawMore(): void {
    const { list, found } = this;
    while (this.end < found.length && list.scrollHeight - list.scrollTop - list.clientHeight < NEAR_END) {
      const rows = found.slice(this.end, this.end + PORTION).map((item) => this.makeRow(item));
      this.end += rows.length;
      list.append(...rows);
    }
    while (this.first > 0 && list.scrollTop - this.first * this.rowHeight < NEAR_END) this.drawAbove();
  }

  /** What stands under the finger stays there, also when the new rows are higher than the room kept for them. */
  private drawAbove(): void {
    const { list, first } = this;
    const { scrollHeight, scrollTop } = list;
    this.first = Math.max(first - PORTION, 0);
    list.prepend(...this.found.slice(this.first, first).map((item) => this.makeRow(item)));
    this.keepRoomAbove();
    const grown = list.scrollHeight - scrollHeight;
    if (grown !== 0) list.scrollTop = scrollTop + grown;
  }

  private keepRoomAbove(): void {
    this.list.style.setProperty('--above', `${this.first * this.rowHeight}px`);
  }

  private makeEmptyText(): HTMLElement {
    const wanted = this.search.value.trim();
    const text = make('p', 'mpc-none', wanted ? `没有找到“${wanted}”` : '没有可选的内容');
    text.setAttribute('role', 'status');
    return text;
  }

  private makeRow(item: Entry): HTMLElement {
    const { isSingleSelect, isEnableOperItem, operItemText } = this.look;
    const text = make('span', 'mpc-text');
    if (item.html) setSafeHtml(text, item.html);
    else text.textContent = toText(item.text);
    const pick = makeButton('mpc-pick', '', () => this.actions.tap(item));
    pick.setAttribute('role', isSingleSelect ? 'radio' : 'checkbox');
    pick.setAttribute('aria-checked', String(item.checked === true));
    pick.append(text);

    const row = make('div', item.checked ? 'mpc-item checked' : 'mpc-item', pick);
    if (isEnableOperItem) {
      row.append(makeButton('mpc-oper', operItemText || '修改', () => this.actions.operate(item)));
    }
    return row;
  }

  private showCount(): void {
    if (this.look.isSingleSelect) return;
    const count = this.items?.filter((item) => item.checked && !item.isAll).length ?? 0;
    this.count.textContent = count > 0 ? `(${count})` : '';
  }
}

function moveFocus(event: KeyboardEvent): void {
  const row = event.target instanceof Element ? event.target.closest('.mpc-item') : null;
  const next = { ArrowDown: row?.nextElementSibling, ArrowUp: row?.previousElementSibling }[event.key];
  if (!next) return;
  event.preventDefault();
  next.querySelector('button')?.focus();
}
