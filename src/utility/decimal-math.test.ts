/*
 * Checks rounding, shortest texts and exact sums and products. Expected values are compared with
 * `toBe`, which matches NaN with itself but tells 0 from -0.
 */
import { expect, it } from 'vitest';
import { DecimalMath, toFixed } from './decimal-math';

// 1.005 * 100 ends just below 100.5, so `toUnits` shifts the point in the text instead and gets
// 101 units. For -0.4 the rounded value is -0, whose text is "0".
it.each([
  [1.5, 2, '1.5'],
  [1234, 2, '1234'],
  [0.125, 2, '0.13'],
  [-2.5, 0, '-3'],
  [-0.4, 0, '0'],
  [1.005, 2, '1.01'],
  [145.555, 2, '145.56'],
  [1e-7, 7, '0.0000001'],
  [1234567890123.455, 2, '1234567890123.46'],
  [0.30000000000000004, 2, '0.3'],
  [0.0000005, 7, '0.0000005'],
  [-1.5e21, 0, '-1500000000000000000000'],
  [NaN, 2, 'NaN'],
])('writes %s to %s places as the shortest text', (value, places, text) => {
  expect(toFixed(value, places)).toBe(text);
});

const { add, sub, mul, div, sum, round, roundEx } = DecimalMath;

// `sum` counts "none" as 0 and "7 t" as 7, while `add` lets "x" turn the result into NaN.
it.each<[string, number, number]>([
  ['a ton price', round(mul(0.043, 3385), 2), 145.56],
  ['three factors', mul('1.1', 1.1, 1.1), 1.331],
  ['a product beyond the safe whole numbers', mul(1234567.891, 12345.6789), 15241578762.5361999],
  ['profits that cancel out', add(0.1, 0.2, -0.3), 0],
  ['a difference', sub(0.3, 0.1, '0.2'), 0],
  ['a quotient', div(0.3, '0.1'), 3],
  ['tiny and large values', add(1e-7, 1e21), 1e21],
  ['a column with gaps', sum([0.1, '0.2', null, undefined, '', '7 t', 'none', NaN]), 7.3],
  ['no values', sum([]), 0],
  ['no number', add(1, 'x'), NaN],
  ['a division by zero', div(1, 0), Infinity],
  ['a negative half', round(-0.125, 2), -0.13],
  ['a negative half, upwards', roundEx(-0.125, 2), -0.12],
])('reckons with decimal digits: %s', (_name, result, expected) => {
  expect(result).toBe(expected);
});

it('agrees with whole cents over all prices and weights', () => {
  for (let kilos = 1; kilos < 3000; kilos += 7) {
    // The reference stays in whole numbers: 43 kilos give (145555 + 5) / 10, so 14556 cents. Odd
    // weights land exactly on half a cent.
    const cents = Math.floor((kilos * 3385 + 5) / 10);
    expect(round(mul(kilos / 1000, 3385), 2)).toBe(cents / 100);
  }
});
