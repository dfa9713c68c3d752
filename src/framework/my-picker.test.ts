/*
 * Checks which choices `MyPicker` reports, shows and remembers, on real DOM elements. The pickers
 * share one field, and their `onConfirm` collects the chosen values in `reported`. Reports leave
 * the picker through a timeout, so the fake timers must run before `reported` is compared.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { MyPicker, type MyPickerOptions, type PickerItem } from './my-picker';

const COMPANIES: PickerItem[] = [
  { value: '', text: '全部', isAll: true },
  { value: 7, text: '青禾样例', shortText: '青禾' },
  { value: 12, text: '样例物资' },
];

describe('MyPicker', () => {
  const reported: (string | number | null)[][] = [];
  const field = document.createElement('div');

  const make = (options: MyPickerOptions = {}) =>
    new MyPicker({ openDom: field, onConfirm: (items) => reported.push(items.map((item) => item.value)), ...options });

  beforeEach(() => {
    vi.useFakeTimers();
    reported.length = 0;
  });
  afterEach(() => {
    // Rows are looked up in the whole document, where a list left by an earlier test would be
    // counted too.
    document.body.replaceChildren();
  });

  it('reports a value that was set before the list came, once and when the list holds it', () => {
    const picker = make();
    picker.setValue('12');
    vi.runAllTimers();
    expect(reported).toEqual([]);
    expect(picker.getValues()).toEqual(['12']);

    picker.setItemData(COMPANIES);
    // The first list has settled the due report, so the same list again adds none.
    picker.setItemData(COMPANIES);
    vi.runAllTimers();
    expect(reported).toEqual([[12]]);
    expect(field.textContent).toBe('样例物资');
  });

  it('chooses by value, as a number or its text, and falls back to the all item', () => {
    const picker = make();
    picker.setItemData(COMPANIES);
    picker.setValue(7);
    expect([field.textContent, picker.getValues(), picker.getLastValue()]).toEqual(['青禾', ['7'], '']);
    picker.setValue('7');
    picker.setValue(null);
    vi.runAllTimers();
    expect(picker.getValues()).toBe('');
    // The text '7' equals the current choice and reports nothing; the first entry is the all item,
    // taken when the list came.
    expect(reported).toEqual([[''], [7], ['']]);
  });

  it('leaves no tick of an earlier choice, and confirms an empty one as such', () => {
    const picker = make({ isSingleSelect: false });
    picker.setItemData(COMPANIES.slice(1));
    picker.show();
    picker.setValue([7, 12]);
    picker.setValue([12]);
    const rows = [...document.querySelectorAll<HTMLElement>('.mpc-item')];
    expect(rows.map((row) => row.classList.contains('checked'))).toEqual([false, true]);

    vi.runAllTimers();
    // Drops the reports of both `setValue` calls.
    reported.length = 0;
    rows[1].querySelector('button')!.click();
    const confirm = document.querySelector<HTMLElement>('.mpc-confirm')!;
    confirm.click();
    // Falls within 600 ms of the first click and is ignored; otherwise the last value would be
    // empty instead of 12.
    confirm.click();
    vi.runAllTimers();
    expect(reported).toEqual([[null]]);
    expect([picker.getValues(), picker.getLastValue()]).toEqual(['', ['12']]);
  });

  it('takes the only item when asked to', () => {
    // The all item doesn't count as a choice, so 7 is the only one and goes before it.
    make({ isSelectedWhenSingleItem: true }).setItemData(COMPANIES.slice(0, 2));
    vi.runAllTimers();
    expect(reported).toEqual([[7]]);
  });
});
