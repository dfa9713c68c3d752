/*
 * Runs readNumber over two tables, first without a unit and then with one; a text that is
 * ambiguous or carries anything else must give NaN.
 */
import { expect, test } from 'vitest';
import { readNumber, type Unit } from './read-number';

test.each([
  ['3,850', 3850],
  ['1,234,567.5', 1234567.5],
  ['３，３８５．５', 3385.5],
  ['12。5', 12.5],
  [' -50 ', -50],
  ['−50', -50],
  ['＋５０', 50],
  ['+ 50', 50],
  ['.5', 0.5],
  ['3850.', 3850],
  ['0.385', 0.385],
  [1e-7, 1e-7],
  // Perhaps 0.385, as a comma lies beside the point.
  ['0,385', NaN],
  ['38,5', NaN],
  ['3850,5', NaN],
  ['1,23,456', NaN],
  ['1.234,5', NaN],
  ['1.2.3', NaN],
  ['12。。5', NaN],
  // Perhaps two figures of a row that was copied.
  ['3 385', NaN],
  ['1 234.5', NaN],
  ['3/7.5', NaN],
  ['1e5', NaN],
  ['10²', NaN],
  ['1.2万', NaN],
  ['3850元', NaN],
  ['电议', NaN],
  [null, NaN],
  ['-', NaN],
  ['.', NaN],
  ['', NaN],
])('%s is %d', (text, number) => {
  // toBe compares as Object.is does, so NaN matches NaN here.
  expect(readNumber(text)).toBe(number);
});

test.each<[string, Unit, number]>([
  ['3,850元/吨', '元', 3850],
  ['３８５０ 元', '元', 3850],
  ['12.5T', '吨', 12.5],
  ['12 件', '件', 12],
  ['12', '件', 12],
  ['12件', '吨', NaN],
  ['12.5吨', '元', NaN],
  ['0.4万元', '元', NaN],
  ['3850元起', '元', NaN],
  ['元', '元', NaN],
])('%s is %s %d', (text, unit, number) => {
  // Only blanks may stand between the figure and its unit: the 万 in 0.4万元 breaks the match, so
  // 4000 is not misread as 0.4.
  expect(readNumber(text, unit)).toBe(number);
});
