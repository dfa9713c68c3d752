import { SystemConfig } from '../core/system-config';
import { Utility } from '../utility/utility';
import { ignoreEarlyTaps, make, makeButton } from './ui/dom';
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
/** Items are drawn in portions, the next one when the end of the list comes near. */
const PORTION = 20;
const NEAR_END = 600;

export const toText = (value: unknown): string => (value == null ? '' : String(value));

/** The popup. It draws only as many items as the user has scrolled to. */
export class PickerView {
  readonly element = make('div', 'my-modal my-picker');
  /** Turns a spinner until the first items come. */
  private readonly list = make('div', 'mpc-items', make('span', 'spinner'));
  private readonly count = make('span', 'mpc-count');
  private readonly search = make('input');
  private items: Entry[] = [];
  /** Those that the search leaves, and how many of them are drawn. */
  private found: Entry[] = [];
  private drawn = 0;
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
    const box = make('div', isCanFilter ? 'mpc-box with-search' : 'mpc-box', head, this.list);
    box.setAttribute('role', 'dialog');
    box.ariaModal = 'true';
    box.ariaLabel = title;
    this.element.append(box);
    ignoreEarlyTaps(this.element, box);
    this.element.addEventListener('click', (event) => {
      if (event.target === this.element) actions.close();
    });
  }

  show(): void {
    document.body.append(this.element);
    const { close, leave } = this.actions;
    enterLayer({ element: this.element, close, onScreenLeft: leave });
  }

  hide(): void {
    leaveLayer(this.element);
    this.element.remove();
  }

  setItems(items: Entry[]): void {
    this.items = items;
    this.find();
  }

  /** Draws changed items without leaving the place to which the user has scrolled. */
  change(items: Entry[]): void {
    const { scrollTop } = this.list;
    this.items = items;
    this.find(this.drawn);
    this.list.scrollTop = scrollTop;
  }

  /** Shows the ticks as the items have them now. */
  refresh(): void {
    this.found.slice(0, this.drawn).forEach((item, index) => {
      const row = this.list.children[index];
      row.classList.toggle('checked', item.checked === true);
      row.firstElementChild?.setAttribute('aria-checked', String(item.checked === true));
    });
    this.showCount();
  }

  private makeSearchBox(): HTMLElement {
    const { search } = this;
    search.type = 'text';
    search.enterKeyHint = 'search';
    search.placeholder = this.look.title;
    search.ariaLabel = this.look.title;
    const clear = makeButton('icon-only', '', () => {
      search.value = '';
      clear.hidden = true;
      this.find();
      search.focus();
    });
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

  private find(rowCount = PORTION): void {
    clearTimeout(this.searchTimer);
    const wanted = this.search.value.trim().toLowerCase();
    this.found = wanted ? this.items.filter((item) => item.filter?.includes(wanted)) : this.items;
    this.drawn = 0;
    this.list.replaceChildren();
    this.list.scrollTop = 0;
    this.drawRows(rowCount);
    this.showCount();
  }

  private drawMore(): void {
    const { list } = this;
    const isNearEnd = list.scrollHeight - list.scrollTop - list.clientHeight < NEAR_END;
    if (isNearEnd && this.drawn < this.found.length) this.drawRows(PORTION);
  }

  private drawRows(count: number): void {
    const portion = this.found.slice(this.drawn, this.drawn + count);
    this.drawn += portion.length;
    this.list.append(...portion.map((item) => this.makeRow(item)));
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
    const count = this.items.filter((item) => item.checked && !item.isAll).length;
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
