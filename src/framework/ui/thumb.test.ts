/*
 * Plays taps, scrolls, pulls and keys on a small page and checks which controls `Thumb` lets
 * through. The steps of a case swap the element under the finger, move the focus, send events or
 * advance the fake clock. What gets past `Thumb` lands in `pressed`, whose names are compared with
 * the expected ones. Page, listeners and list are built anew before each case, so none inherits a
 * tap.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Thumb } from './thumb';

/**
 * Both back buttons share one known name and so count as the same control; `readonly` keeps 日期
 * from counting as a text field.
 */
const PAGE = `
  <button>同意</button><button>保存</button><button role="alertdialog">注销</button>
  <button data-known-as="back">返回列表</button><button data-known-as="back">返回首页</button>
  <input name="件数" enterkeyhint="next"><input name="单价" enterkeyhint="next"><input name="备注">
  <input name="日期" readonly><button data-known-as="item 1">新建</button>`;

let page: HTMLElement;
let shown: Element;
let pressed: string[];

beforeEach(() => {
  vi.useFakeTimers();
  page = document.createElement('main');
  page.innerHTML = PAGE;
  document.body.append(page);
  // Whatever the coordinates, the answer is what the last `@` step chose.
  document.elementFromPoint = () => shown;
  pressed = [];
  new Thumb().listen(page);
  // Noted while bubbling: `Thumb` stops a refused event in the capture phase, so it never gets
  // this far.
  const note = ({ target }: Event) => pressed.push(nameOf(target as Element));
  page.addEventListener('click', note);
  page.addEventListener('keydown', (event) => event.key === 'Enter' && note(event));
});

afterEach(() => {
  page.remove();
  Reflect.deleteProperty(document, 'elementFromPoint');
});

const nameOf = (control: Element) => control.getAttribute('name') ?? control.textContent;
const find = (name: string) => [...page.children].find((control) => nameOf(control) === name) as HTMLElement;

/**
 * An own property hides the event's read-only stamp, which `Thumb` compares with its
 * `performance.now()` times.
 */
const send = (target: Element, event: Event, timeStamp = performance.now()) =>
  target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: timeStamp }));

function tap(clientX: number, time?: number): void {
  // With `detail` 0 the click would pass unchecked, as one from a key.
  const place = { clientX, clientY: 700, bubbles: true, cancelable: true, isPrimary: true, detail: 1 };
  for (const type of ['pointerdown', 'click']) send(shown, new PointerEvent(type, place), time);
}

function press(key: string, repeat = false): void {
  send(document.activeElement!, new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true }));
}

const ACTS: Record<string, () => void> = {
  tap: () => tap(200),
  'tap-beside': () => tap(260),
  'tap-heard-500-late': () => tap(200, performance.now() - 500),
  'next-item': () => find('新建').setAttribute('data-known-as', 'item 2'),
  scroll: () => page.dispatchEvent(new Event('pointercancel')),
  // Ends 90 px below the tap, beyond the 32 of `SPREAD`, so the tap is forgotten.
  pull: () => page.dispatchEvent(new PointerEvent('pointerup', { clientX: 200, clientY: 790 })),
  enter: () => press('Enter'),
  'held-enter': () => press('Enter', true),
  tab: () => press('Tab'),
  'page-down': () => press('PageDown'),
};

// A number lets so many ms pass, "@" puts a control under the finger, "#" gives it the focus.
it.each([
  [
    'what has come up since the last tap there is read first',
    '@同意 tap 400 @保存 200 tap 300 tap 200 tap',
    '同意 保存',
  ],
  ['also what comes late', '@同意 tap 9000 @保存 500 tap', '同意'],
  ['a question takes longer', '@同意 tap 400 @注销 800 tap 300 tap', '同意 注销'],
  ['so does a button that would do the next thing', '@新建 tap next-item 800 tap 300 tap', '新建 新建'],
  ['a text field takes a tap at once', '@同意 tap 400 @备注 100 tap', '同意 备注'],
  ['one that only opens a calendar does not', '@同意 tap 400 @日期 100 tap', '同意'],
  ['also by a page that was busy and hears late', '@同意 tap 400 @保存 900 tap-heard-500-late', '同意'],
  ['a sign that comes and goes holds nothing up', '@同意 tap 200 @保存 200 @同意 tap', '同意 同意'],
  ['what has come up elsewhere takes a tap', '@同意 tap 400 @保存 100 tap-beside', '同意 保存'],
  ['so does what was scrolled to', '@同意 tap 300 scroll @保存 100 tap', '同意 保存'],
  ['also by keys', '@同意 #同意 tap 300 page-down @保存 100 tap', '同意 保存'],
  ['and what was pulled anew', '@同意 tap pull 300 @保存 100 tap', '同意 保存'],
  ['the way back is the same on each screen', '@返回列表 tap 300 @返回首页 100 tap', '返回列表 返回首页'],
  ['what has got the focus by the enter key is read first', '#同意 enter 100 #保存 500 enter 200 enter', '同意 保存'],
  ['a key that is held repeats nothing', '#同意 enter 500 held-enter', '同意'],
  ['who walks with the tab key has read', '#同意 enter 100 tab #保存 100 enter', '同意 保存'],
  [
    'the key that leads on from field to field stops at the last',
    '#件数 enter #单价 90 enter #备注 90 enter',
    '件数 单价',
  ],
])('%s', (_rule, steps, expected) => {
  // A swapped control is noticed only at the next glance, 100 ms apart. In the first case 保存 comes
  // at 400 and is seen at 500: taps at 600 and 900 are refused, the one at 1100 counts.
  for (const step of steps.split(' ')) {
    if (step.startsWith('@')) shown = find(step.slice(1));
    else if (step.startsWith('#')) find(step.slice(1)).focus();
    else if (step in ACTS) ACTS[step]();
    else vi.advanceTimersByTime(Number(step));
  }
  expect(pressed.join(' ')).toBe(expected);
});
