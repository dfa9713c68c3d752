/*
 * Pins how `DateUtil` reads values, writes them and moves dates, with literal texts as the
 * expected results. Reading and writing both use local time, so the rows hold in whatever time
 * zone the tests run.
 */
import { describe, expect, it, vi } from 'vitest';
import { DateUtil } from './date-util';

const DAY = 'YYYY-MM-DD';
const day = (text: string) => DateUtil.parse(text, DAY)!;

describe('DateUtil', () => {
  // Columns are value, output format, input format and text; `undefined` lets the defaults apply.
  // Missing fields are filled in, so "2024-02" becomes its first day at midnight. "2023-02-30"
  // rolls over into March, no longer matches its month and gives the empty text.
  it.each([
    ['2020-01-05', 'yyyy.MM.dd', undefined, '2020.01.05'],
    ['2020/1/5 8:03', 'yyyy-MM-dd HH:mm', undefined, '2020-01-05 08:03'],
    ['20200105', 'MM-dd', DAY, '01-05'],
    ['2024-02', undefined, undefined, '2024-02-01 00:00:00'],
    ['2020-01-05 16:07:08', 'yyyyMMddhhmmss', undefined, '20200105040708'],
    ['2020-01-05T16:07:08', 'YYYY-MM-DD 00:00:00 +08:00', 'auto', '2020-01-05 00:00:00 +08:00'],
    [1_600_000_000_000, 'YYYY', undefined, '2020'],
    ['/Date(1600000000000)/', 'YYYY', undefined, '2020'],
    ['0001-01-01 00:00:00', DAY, undefined, '0001-01-01'],
    ['2023-02-30', DAY, undefined, ''],
    ['未知', DAY, undefined, ''],
    ['', DAY, undefined, ''],
    [0, DAY, undefined, ''],
    [null, DAY, undefined, ''],
  ])('writes %s as "%s"', (value, format, inputFormat, text) => {
    expect(DateUtil.toString(value, format, inputFormat)).toBe(text);
  });

  it('moves dates', () => {
    // Month 4 is May, and this day is a Monday. The stopped clock makes `new Date()` exact to the
    // second below.
    vi.useFakeTimers({ now: new Date(2024, 4, 6, 7, 8, 9) });
    // 2024-05-12 is a Sunday: (0 + 6) % 7 goes back 6 days, to the 6th.
    const results = [
      DateUtil.addMonth(day('2021-01-31'), 1),
      DateUtil.addMonth(day('2021-01-15'), -1),
      DateUtil.addYear(day('2021-05-15'), 1),
      DateUtil.getFirstDayOfWeek(day('2024-05-12')),
      DateUtil.getFirstDayOfWeek(new Date(2024, 4, 6, 7)),
      DateUtil.getMonthEndDateByFirstDate('2024-02-01'),
      DateUtil.add('2024-01-31', { months: 1 }),
      DateUtil.add(null, { days: 1 }),
    ];
    expect(results.map((date) => DateUtil.toString(date))).toEqual([
      '2021-02-01 00:00:00',
      '2020-12-01 00:00:00',
      '2022-01-01 00:00:00',
      '2024-05-06 00:00:00',
      '2024-05-06 00:00:00',
      '2024-02-29 00:00:00',
      '2024-02-29 00:00:00',
      '2024-05-07 07:08:09',
    ]);
    expect(DateUtil.add(new Date(), null)).toBeNull();
    expect(DateUtil.isBefore('2024-05-06 07:08:08', new Date())).toBe(true);
    // The same second is not before: the comparison is strict.
    expect(DateUtil.isBefore('2024-05-06 07:08:09', new Date())).toBe(false);
  });
});
