/*
 * Feeds toPhoneNumber texts with blanks, dashes, full-width digits, invisible direction marks or
 * the 86 prefix; whatever does not reduce to a mobile number comes back unchanged.
 */
import { expect, it } from 'vitest';
import { toPhoneNumber } from './phone-number';

it.each([
  [' 15400000001 ', '15400000001'],
  ['154 0000 0001', '15400000001'],
  ['+86 154-0000-0001', '15400000001'],
  ['\u202D8615400000001\u202C', '15400000001'],
  ['１５４００００000１', '15400000001'],
  ['025-8400 0001', '025-8400 0001'],
  ['+852 5400 0001', '+852 5400 0001'],
  ['lin he', 'lin he'],
])('reads "%s" as the number that is meant', (text, number) => {
  expect(toPhoneNumber(text)).toBe(number);
});
