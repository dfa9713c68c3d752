import { expect, it } from 'vitest';
import { DecimalMath, toFixed } from './decimal-math';

it.each([
  [1.5, 2, '1.5'],
  [1234, 2, '1234'],
  [0.125, 2, '0.13'],
  [-2.5, 0, '-3'],
  [-0.4, 0, '0'],
  [1.005, 2, '1'],
  [0.30000000000000004, 2, '0.3'],
  [0.0000005, 7, '0.0000005'],
  [-1.5e21, 0, '-1500000000000000000000'],
  [NaN, 2, 'NaN'],
])('writes %s to %s places as the shortest text', (value, places, text) => {
  expect(toFixed(value, places)).toBe(text);
});

it('reckons from left to right, texts included', () => {
  expect([
    DecimalMath.add(1, '2', 3),
    DecimalMath.mul(2, '3'),
    DecimalMath.sub(9, 1, 2),
    DecimalMath.div(12, 2, '3'),
  ]).toEqual([6, 6, 6, 2]);
});
