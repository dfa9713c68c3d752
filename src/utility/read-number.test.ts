import { expect, test } from 'vitest';
import { readNumber } from './read-number';

test.each([
  ['3,850', 3850],
  ['1,234,567.5', 1234567.5],
  ['３，８５０．５', 3850.5],
  [' -50 ', -50],
  ['＋５０', 50],
  ['.5', 0.5],
  ['3850.', 3850],
  ['3,850元/吨', 3850],
  ['38,5', NaN],
  ['3850,5', NaN],
  ['1,23,456', NaN],
  ['1.2.3', NaN],
  ['1e5', NaN],
  [1e-7, 1e-7],
  ['电议', NaN],
  [null, NaN],
  ['-', NaN],
  ['', NaN],
])('%s is %d', (text, number) => {
  expect(readNumber(text)).toBe(number);
});
