/*
 * Fills a read-only text field from a modal calendar. `makeDateField` keeps the open `Calendar` in
 * its closure: each opening builds a new one from the field's text, and closing drops it. The
 * calendar never touches the field. It hands a date, or null for cleared, to `onChoose`, and the
 * closure writes the text, reports a change and closes. Inside the calendar, `day` is the focus
 * and decides the month shown, while `chosen` is the pressed day. Keys, arrow buttons and the two
 * selects all move `day` through `goTo`, which rebuilds the buttons only when the month changes.
 */
import { fadeAway, make, makeButton, nameField } from './dom';
import { enterLayer, leaveLayer } from './layers';

export interface DateFieldOptions {
  onOpen?: () => void;
  /**
   * The chosen date as one text; with a time the year, month, day, hour and minute. And the text in the field: the empty
   * text when the user has cleared it.
   */
  onChange?: (values: string[], text: string) => void;
  onClose?: () => void;
  /** False for a day that has to be there: the calendar has no 清空 then. */
  isClearable?: boolean;
}

export interface DateField {
  open(): void;
  close(): void;
  setValue(text: string): void;
  destroy(): void;
}

const DAY_NAMES = ['一', '二', '三', '四', '五', '六', '日'];
/**
 * Anchored at the start only, so what follows the minutes is ignored: "2024-3-5T7:05:30" gives
 * 2024, 3, 5, 7 and 05. Ranges are not checked here.
 */
const DATE_TEXT = /^(\d{4})-(\d{1,2})-(\d{1,2})(?:[ T](\d{1,2}):(\d{1,2}))?/;
const YEARS_AROUND = 15;

/** Lets the user fill a text field with a date, "YYYY-MM-DD", or with a date and time, "YYYY-MM-DD HH:mm". */
export function makeDateField(input: HTMLInputElement, hasTime: boolean, options: DateFieldOptions): DateField {
  let calendar: Calendar | null = null;

  const open = () => {
    // A second click or key press while the calendar is open must not put another one over it.
    if (calendar || input.disabled) return;
    calendar = new Calendar(
      readDate(input.value),
      nameOf(input),
      hasTime,
      options.isClearable !== false,
      choose,
      close,
    );
    calendar.show();
    options.onOpen?.();
  };
  const close = () => {
    // Choosing, cancelling and `destroy` all end here, so this check keeps `onClose` to one call
    // for each opening. The variable is emptied before that call, so a handler may open the field
    // again.
    if (!calendar) return;
    calendar.hide();
    calendar = null;
    options.onClose?.();
  };
  const choose = (date: Date | null) => {
    const text = date ? dayText(date) + (hasTime ? ` ${timeText(date)}` : '') : '';
    // Compared as text: choosing the day that is already there only closes, but "2024-3-5" turning
    // into "2024-03-05" counts as a change.
    const hasChanged = text !== input.value;
    input.value = text;
    if (hasChanged) {
      // Setting `value` from a script fires no event, so listeners on the field would miss the
      // change. They find the new text already in place.
      input.dispatchEvent(new Event('input', { bubbles: true }));
      // "2024-03-05 07:30" becomes 2024, 03, 05, 07, 30, with the leading zeros kept. A cleared
      // field gives a list with one empty text, not an empty list.
      options.onChange?.(hasTime ? text.split(/[- :]/) : [text], text);
    }
    close();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (!['Enter', ' ', 'ArrowDown'].includes(event.key)) return;
    // Otherwise Enter could submit a form around the field, and the space bar or arrow could
    // scroll the page.
    event.preventDefault();
    open();
  };

  input.readOnly = true;
  nameField(input);
  input.setAttribute('aria-haspopup', 'dialog');
  input.addEventListener('click', open);
  input.addEventListener('keydown', onKeyDown);
  return {
    open,
    close,
    // Neither fires an event nor calls `onChange`. An open calendar does not follow; the next
    // opening reads the text.
    setValue: (text) => (input.value = text),
    destroy: () => {
      close();
      input.removeEventListener('click', open);
      input.removeEventListener('keydown', onKeyDown);
    },
  };
}

class Calendar {
  private readonly element = make('div', 'calendar-layer');
  private readonly years = make('select');
  private readonly months = make('select');
  private readonly hours = make('select');
  private readonly minutes = make('select');
  private readonly days = make('div', 'calendar-days');
  /** The day that has the focus; its month is shown. */
  private day: Date;

  constructor(
    private chosen: Date | null,
    name: string,
    private readonly hasTime: boolean,
    isClearable: boolean,
    private readonly onChoose: (date: Date | null) => void,
    private readonly onCancel: () => void,
  ) {
    this.day = startOfDay(chosen ?? new Date());
    // A time is confirmed together with a day, so one has to be chosen from the start.
    if (hasTime) this.chosen ??= new Date();
    // This is the parameter, not `this.chosen`, which may just have been set to now: a field
    // without a readable date gets no button to clear it.
    const sheet = this.makeSheet(name, isClearable && chosen !== null);
    this.element.addEventListener('click', (event) => {
      // Clicks inside the sheet bubble up to here too, but with another target; only one beside
      // the sheet cancels.
      if (event.target === this.element) onCancel();
    });
    this.element.append(sheet);
    this.showMonth();
  }

  show(): void {
    document.body.append(this.element);
    const close = this.onCancel;
    enterLayer({ element: this.element, isModal: true, close, onScreenLeft: close }, this.focusedDay());
  }

  hide(): void {
    leaveLayer(this.element);
    fadeAway(this.element);
  }

  private makeSheet(name: string, canClear: boolean): HTMLElement {
    const year = this.day.getFullYear();
    fill(this.years, year - YEARS_AROUND, year + YEARS_AROUND, '年');
    fill(this.months, 1, 12, '月');
    this.years.ariaLabel = '年份';
    this.months.ariaLabel = '月份';
    // Starts at the first of the picked month, unlike `moveMonth`. The options count months from 1
    // and `Date` from 0.
    const onPick = () => this.goTo(new Date(Number(this.years.value), Number(this.months.value) - 1, 1));
    this.years.addEventListener('change', onPick);
    this.months.addEventListener('change', onPick);

    const head = make(
      'div',
      'calendar-head',
      iconButton('icon-back', '上个月', () => this.moveMonth(-1)),
      make('div', 'calendar-month', this.years, this.months),
      iconButton('icon-next', '下个月', () => this.moveMonth(1)),
    );
    const week = make('div', 'calendar-week', ...DAY_NAMES.map((day) => make('span', '', day)));
    week.ariaHidden = 'true';
    // Listens on the container, since the day buttons are replaced with each new month.
    this.days.addEventListener('keydown', (event) => this.onKeyDown(event));

    const foot = make('div', 'calendar-foot', makeButton('button', '取消', this.onCancel));
    if (canClear) foot.append(makeButton('button', '清空', () => this.onChoose(null)));
    if (this.hasTime) {
      const confirm = makeButton('button button-fill', '确定', () => this.confirmTime());
      foot.append(this.makeTime(), confirm);
    }

    const sheet = make('div', 'calendar', head, week, this.days, foot);
    sheet.setAttribute('role', 'dialog');
    sheet.ariaModal = 'true';
    sheet.ariaLabel = name;
    return sheet;
  }

  private makeTime(): HTMLElement {
    fill(this.hours, 0, 23, '时');
    fill(this.minutes, 0, 59, '分');
    this.hours.ariaLabel = '小时';
    this.minutes.ariaLabel = '分钟';
    const time = this.chosen ?? new Date();
    this.hours.value = String(time.getHours());
    this.minutes.value = String(time.getMinutes());
    return make('div', 'calendar-time', this.hours, this.minutes);
  }

  private showMonth(): void {
    const [year, month] = [this.day.getFullYear(), this.day.getMonth()];
    // A select cannot show a value that it has no option for. Opened in 2024 it offers 2009 to
    // 2039; going back to December 2008 refills it with 1993 to 2023.
    if (![...this.years.options].some((option) => option.value === String(year))) {
      fill(this.years, year - YEARS_AROUND, year + YEARS_AROUND, '年');
    }
    this.years.value = String(year);
    this.months.value = String(month + 1);

    const today = dayText(new Date());
    // Day 0 is the last day of the month before: for February 2024, `new Date(2024, 2, 0)` is the
    // 29th, so 29 buttons are made.
    const count = new Date(year, month + 1, 0).getDate();
    const days = Array.from({ length: count }, (_, index) => {
      const date = new Date(year, month, index + 1);
      const button = makeButton('calendar-day', String(index + 1), () => this.choose(date));
      button.ariaLabel = `${year}年${month + 1}月${index + 1}日`;
      if (dayText(date) === today) button.ariaCurrent = 'date';
      return button;
    });
    // The week begins on Monday.
    days[0].style.gridColumnStart = String(((new Date(year, month, 1).getDay() + 6) % 7) + 1);
    this.days.replaceChildren(...days);
    this.markDays();
  }

  private markDays(): void {
    const { day, chosen } = this;
    // Without a chosen date this compares undefined with a year and is false, so `chosen` is not
    // read below.
    const isShown = chosen?.getFullYear() === day.getFullYear() && chosen.getMonth() === day.getMonth();
    for (const [index, button] of [...this.days.children].entries()) {
      // Only one day can be reached with Tab; the arrow keys lead to the others.
      (button as HTMLElement).tabIndex = index + 1 === day.getDate() ? 0 : -1;
      button.ariaPressed = isShown && index + 1 === chosen.getDate() ? 'true' : null;
    }
  }

  private focusedDay(): HTMLElement {
    // Relies on the container holding just the buttons of the month of `day`, in order, with the
    // 1st at index 0.
    return this.days.children[this.day.getDate() - 1] as HTMLElement;
  }

  private goTo(day: Date): void {
    const isShown = day.getFullYear() === this.day.getFullYear() && day.getMonth() === this.day.getMonth();
    // Has to come before the redraw, as both methods below read `this.day`.
    this.day = day;
    if (isShown) this.markDays();
    else this.showMonth();
  }

  /** Keeps the day of the month where the other month has it. */
  private moveMonth(step: number): void {
    const { day } = this;
    // From 31 January 2024 one month on, this is 29 February, and the smaller of 31 and 29 is
    // taken. Going back then leads to 29 January.
    const last = new Date(day.getFullYear(), day.getMonth() + step + 1, 0);
    this.goTo(new Date(last.getFullYear(), last.getMonth(), Math.min(day.getDate(), last.getDate())));
  }

  private choose(date: Date): void {
    if (!this.hasTime) return this.onChoose(date);
    // With a time, a click only marks the day, and the confirm button finishes. It is set before
    // `goTo`, because that redraws the marks from it.
    this.chosen = date;
    this.goTo(date);
    this.focusedDay().focus();
  }

  private confirmTime(): void {
    // Moving the focus with the keys changes `day` but not `chosen`, so a day counts only once it
    // is pressed.
    const chosen = this.chosen ?? this.day;
    const time = [Number(this.hours.value), Number(this.minutes.value)] as const;
    this.onChoose(new Date(chosen.getFullYear(), chosen.getMonth(), chosen.getDate(), ...time));
  }

  private onKeyDown(event: KeyboardEvent): void {
    const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };
    const { day } = this;
    if (event.key in steps) {
      // `Date` carries over the ends of months: 7 days after 28 January is 35 January, which
      // becomes 4 February.
      this.goTo(new Date(day.getFullYear(), day.getMonth(), day.getDate() + steps[event.key]));
    } else if (event.key === 'PageUp' || event.key === 'PageDown') {
      this.moveMonth(event.key === 'PageUp' ? -1 : 1);
    } else return;
    // Reached only by keys handled above. Enter and Space keep their default, which clicks the
    // focused day.
    event.preventDefault();
    this.focusedDay().focus();
  }
}

function fill(select: HTMLSelectElement, from: number, to: number, unit: string): void {
  const options = Array.from(
    { length: to - from + 1 },
    (_, index) => new Option(`${from + index}${unit}`, `${from + index}`),
  );
  select.replaceChildren(...options);
}

function iconButton(icon: string, name: string, onClick: () => void): HTMLButtonElement {
  const button = makeButton('icon-only', '', onClick);
  button.append(make('i', `icon ${icon}`));
  button.ariaLabel = name;
  return button;
}

function nameOf(input: HTMLInputElement): string {
  // Uses `||` so that an empty label also falls through to the next source.
  return input.ariaLabel || input.labels?.[0]?.textContent?.trim() || input.placeholder || '选择日期';
}

function readDate(text: string): Date | null {
  const match = DATE_TEXT.exec(text.trim());
  if (!match) return null;
  const [year, month, day, hour = 0, minute = 0] = match.slice(1).map((part) => Number(part ?? 0));
  // Numbers out of range carry over as well: "2024-02-31" is read as 2 March 2024. A text without
  // a time gives midnight.
  return new Date(year, month - 1, day, hour, minute);
}

const startOfDay = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate());
const twoDigits = (value: number) => String(value).padStart(2, '0');
/**
 * Built from the local parts, since `toISOString` gives the day in UTC, which can be the one
 * before or after.
 */
const dayText = (date: Date) => `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
const timeText = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
