/*
 * Pins what a form field shows once a typed figure has been read, and the wording that refuses an
 * unusable one.
 */
import { describe, expect, it } from 'vitest';
import { asPieces, asPrice, asTons, asTyped, asWeight, objectionToFigure } from './figures';

describe('a figure that was typed', () => {
  // Unreadable text such as "3 385" stays as typed; an empty text becomes the writer's zero,
  // except with `asTyped`.
  it.each([
    [asPieces, '2.7', '2'],
    [asPieces, '-3', '0'],
    [asTons, '12.3456', '12.346'],
    [asTons, '１，２３４。５吨', '1234.500'],
    [asWeight, '0.0000001', '0.0000001'],
    [asPrice, '3,385元', '3385.00'],
    [asPrice, '-100', '-100.00'],
    [asPrice, '', '0'],
    [asPrice, '3 385', '3 385'],
    [asTyped('元'), '3,850.125', '3850.125'],
    [asTyped('元'), ' ', ''],
  ])('stands in its field as what was read (%#)', (write, text, shown) => {
    expect(write(text)).toBe(shown);
  });

  // An empty text counts as the least value, here 0, and so passes.
  it.each([
    ['3,850元', ''],
    ['', ''],
    ['0', ''],
    ['38,5', '价格“38,5”不是有效数字'],
    ['面议', '价格“面议”不是有效数字'],
    ['-100', '价格“-100”不能小于0'],
  ])('"%s" is refused by its name or taken', (text, objection) => {
    expect(objectionToFigure('价格', text, '元')).toBe(objection);
  });
});
