/*
 * Covers the number patterns, the business texts with their units, the templates and the fallbacks
 * of `Formatter`, then the pipe built for templates. Most cases are rows of input and exact text,
 * so a change in rounding or in the choice of a unit shows up as a different string.
 */
import { describe, expect, it } from 'vitest';
import { Formatter } from './formatter';
import { NumPipe } from './num.pipe';

describe('Formatter', () => {
  // An empty pattern skips the pattern writer and gives the shortest text, without an exponent for
  // 1e-7.
  it.each([
    ['0.00', 0.5, '0.50'],
    ['0.##', 5, '5'],
    ['0.0#', 5, '5.0'],
    ['#,##0.00', 12345678.9, '12,345,678.90'],
    ['#,##0,', 12345678.9, '12,346'],
    ['000', 5, '005'],
    ['!0.00', 5, '0.50'],
    ['00.00‰', 0.5, '500.00‰'],
    ['C', -1234.5678, '￥-1,234.57'],
    ['C0', 1234.5678, '￥1,235'],
    ['D4', 12.3, '0012'],
    ['P', 0.5, '50.00%'],
    ['E2', 1234.5678, '1.23E003'],
    ['0.00E0', 0.5, '5.00E-1'],
    ['0E+00', 5, '5E+00'],
    ['共#,##0.0\\0吨', 1234.56, '共1,234.60吨'],
    ['(###) ###-####', 2125551234, '(212) 555-1234'],
    ['.000', 'abc', '0.000'],
    ['', 1e-7, '0.0000001'],
  ])('writes a number in the pattern "%s"', (pattern, value, text) => {
    expect(Formatter.NumberToString(value, pattern)).toBe(text);
  });

  // The unit is chosen before rounding, so 9999.995 becomes "10,000.00" and not "1万". A scaled
  // quantity is rounded twice: 1.2345678 to 1.235, then to 1.24, where an amount goes straight to
  // 1.23. The sign comes from the number itself, which keeps the minus in "-0.00".
  it.each([
    // value, amount, quantity, count
    [0.5, '0.50', '0.500', '1'],
    [1234.5, '1,234.50', '1,234.500', '1,235'],
    [-1234.5, '-1,234.50', '-1,234.500', '-1,235'],
    [9999.995, '10,000.00', '9,999.995', '10,000'],
    [10000, '1万', '1万', '1万'],
    [-15000, '-1.5万', '-1.5万', '-1.5万'],
    [12345.678, '1.23万', '1.24万', '1.23万'],
    [99999999, '10,000万', '10,000万', '10,000万'],
    [123456789, '1.23亿', '1.24亿', '1.23亿'],
    [2.5e13, '25兆', '25兆', '25兆'],
    ['15000', '1.5万', '1.5万', '1.5万'],
    [-0.004, '-0.00', '-0.004', '-0'],
    [0, '', '', ''],
    ['abc', '', '', ''],
    [null, '', '', ''],
  ])('writes %s as amount, quantity and count', (value, amount, quantity, count) => {
    expect([Formatter.AmountToString(value), Formatter.QuantityToString(value), Formatter.UnitToString(value)]).toEqual(
      [amount, quantity, count],
    );
  });

  it('writes an amount in every mode, whole or split', () => {
    expect(Formatter.AmountToString(1234.5, 'thousandseparator')).toBe('1,234.5');
    expect(Formatter.AmountToString(1234567.5, 'thousandseparatorfixdigit')).toBe('1,234,567.50');
    expect(Formatter.AmountToString(1234.5, 'tostring')).toBe('1234.50');
    // A mode without a writer gives the empty text instead of throwing.
    expect(Formatter.AmountToString(-5, 'unknown' as never)).toBe('');
    expect(Formatter.AmountToString(15000, '', true)).toEqual({ num: '1.5', unit: '万' });
    expect(Formatter.AmountToString(null, '', true)).toEqual({ num: '', unit: '' });
    // `NumberToUnit` picks the unit from the signed value, so negatives stay unscaled, unlike in
    // `AmountToString`.
    expect(Formatter.NumberToUnit(-15000)).toBe('-15000');
    expect(Formatter.NumberToUnit(123456789, '.00', true)).toEqual({ interger: '1', digit: '23', unit: '亿' });
    expect(Formatter.VisitCountToString(12345)).toBe('1.23万');
    expect(Formatter.VisitCountToString(999)).toBe('999');
  });

  // A doubled "}" inside a placeholder belongs to its format: "yyyy}}" is read as "yyyy}" and
  // writes "2024}". A key that is no whole number, or has no argument, leaves nothing behind. Zero
  // is still written, though null is not.
  it.each([
    ['{0}{1:N2}', ['a', 1234.5], 'a1,234.50'],
    ['{{0}}', [1], '{0}'],
    ['a}b', [], 'a}b'],
    ['{0', [1], '{0'],
    ['x{}y', [1], 'xy'],
    ['{2}', [1], ''],
    ['{0:yyyy}}}年', [new Date(2024, 0, 5)], '2024}年'],
    ['{0}{1}{2}', [0, null, '2020-01-05'], '02020-01-05'],
    ['//{0}/x', ['erp.example:8080'], '//erp.example:8080/x'],
    ['{0:yyyy}', ['/Date(1600000000000)/'], '2020'],
  ])('fills the template %s', (template, values, text) => {
    expect(Formatter.Format(template, ...values)).toBe(text);
  });

  it('falls back for values that say nothing', () => {
    // A missing date gives null, not the empty text that an unreadable one gets.
    expect([Formatter.AddDays(1, null), Formatter.AddDays(1, '2026-02-28')]).toEqual([null, '2026-03-01']);
    expect([Formatter.getValue('null', '-'), Formatter.getValue(0), Formatter.getValue('x', '-')]).toEqual([
      '-',
      '',
      'x',
    ]);
  });

  it('serves the templates as the pipe "num"', () => {
    const pipe = new NumPipe();
    // `toEqual` tells 3 from "3", so these rows also fix which results stay numbers.
    expect([
      pipe.transform(0, 'amount'),
      pipe.transform('abc'),
      pipe.transform('1234.5', 'Amount'),
      pipe.transform(3),
    ]).toEqual([0, '', '1,234.50', 3]);
  });
});
