/*
 * Checks `FieldForm` from the outside: lists are opened with `choose`, entries are tapped in the
 * DOM, and the form's values and texts are read back. Timers are fake, so delayed steps happen
 * only when a test runs them. The last two tests feed a queue of answers to the list's source, one
 * for each request, so that a failed reading can be followed by a good one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ui } from '../ui/ui';
import { listField } from './field';
import { FieldForm } from './field-form';

const PRODUCTS = [
  { value: 1, text: '螺纹钢' },
  { value: 2, text: '中厚板' },
];
/**
 * Q355B belongs to the products 2 and 11 but not to 1, so it must be missing once 螺纹钢 is chosen.
 */
const MATERIALS = [
  { value: 7, text: 'HRB400E', parentvalue: '1' },
  { value: 8, text: 'Q355B', parentvalue: '2,11' },
];

/** Taps an entry of the open list, and waits until the form has heard of it. */
async function pick(text: string): Promise<void> {
  await vi.runAllTimersAsync();
  const rows = [...document.querySelectorAll<HTMLElement>('.mpc-pick')];
  // If the text isn't offered, `find` gives undefined and the click throws, which fails the test
  // here.
  rows.find((row) => row.textContent === text)!.click();
  await vi.runAllTimersAsync();
}

describe('FieldForm', () => {
  beforeEach(() => vi.useFakeTimers());
  // The forms are not destroyed, so what their pickers left in the page is removed by hand; `pick`
  // searches the whole document.
  afterEach(() => {
    document.body.replaceChildren();
  });

  it('offers what belongs to the chosen parent, and drops a choice that no longer does', async () => {
    const changes: string[] = [];
    const form = new FieldForm(
      [listField('Product', '品名', PRODUCTS), listField('Material', '材质', MATERIALS, { parent: 'Product' })],
      (name, row) => changes.push(`${name} ${row?.text}`),
    );
    void form.choose('Product');
    await pick('螺纹钢');
    void form.choose('Material');
    await vi.runAllTimersAsync();
    expect(document.body.textContent).not.toContain('Q355B');
    await pick('HRB400E');
    expect(form.getValues()).toEqual({ Product: '1', Material: '7' });
    expect(form.getRow('Material')).toEqual(MATERIALS[0]);

    vi.setSystemTime(Date.now() + 1000);
    void form.choose('Product');
    await pick('中厚板');
    // HRB400E has the parent 1, so choosing product 2 resets it to its empty default. That reset
    // doesn't call `onChange`, hence three changes below and no fourth.
    expect(form.getValues()).toEqual({ Product: '2', Material: '' });
    expect(changes).toEqual(['Product 螺纹钢', 'Material HRB400E', 'Product 中厚板']);
  });

  it('keeps a value whose list is lost or lacks it, and asks for a lost list again at the tap', async () => {
    const toast = vi.spyOn(ui, 'toast').mockImplementation(() => {});
    // None of the first two gives rows: `data` is no array in one, and the other is null.
    // `loadLists` uses up the first, the two calls of `choose` the others.
    const answers = [{ status: -1, data: {} }, null, { status: 0, data: PRODUCTS }];
    const load = vi.fn(async () => answers.shift() as never);
    const fields = [listField('Product', '品名', load)];
    const form = new FieldForm(fields);
    form.setEntry('Product', 1, '');
    expect(form.getText(fields[0]), 'never a bare id').toBe('…');
    form.setEntry('Product', 5, '停用品名');
    form.loadLists();
    await vi.runAllTimersAsync();
    expect(form.getText(fields[0])).toBe('停用品名');

    await form.choose('Product');
    expect(toast).toHaveBeenCalledExactlyOnceWith('未能正确获取数据');
    await vi.runAllTimersAsync();
    void form.choose('Product');
    await vi.runAllTimersAsync();
    // The list has only 1 and 2, so the picker shows entry 5 because the form adds the given one
    // in front.
    expect(document.querySelector('.mpc-item.checked')?.textContent).toBe('停用品名');
    await pick('中厚板');
    expect(form.getValue('Product')).toBe('2');
    // A failed reading is forgotten, so each new try asks the source again.
    expect(load).toHaveBeenCalledTimes(3);
  });

  it('says that the name of a preset entry could not be read, and shows no bare id while it may still come', async () => {
    const answers = [null, { status: 0, data: PRODUCTS }];
    const fields = [listField('Product', '品名', async () => answers.shift() as never)];
    const form = new FieldForm(fields);
    form.setEntry('Product', 1, '');
    const texts = [form.getText(fields[0])];
    // The first round gets null and marks the list as lost; the second gets the rows, which clears
    // the mark and names entry 1.
    for (let count = 0; count < 2; count++) {
      form.loadLists();
      await vi.runAllTimersAsync();
      texts.push(form.getText(fields[0]));
    }
    expect(texts).toEqual(['…', '未能获取，点击重试', '螺纹钢']);
  });
});
