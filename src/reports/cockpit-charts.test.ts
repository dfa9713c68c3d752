/*
 * Checks the labels that scaleOf gives an axis and the sentence that describeMonth makes of a
 * month.
 */
import { describe, expect, it } from 'vitest';
import { COCKPIT_CHARTS, describeMonth, scaleOf } from './cockpit-charts';

/**
 * Rebuilds the labels from the scale alone, counting both ends: from -40 to 80 in steps of 20
 * makes 120 / 20 + 1 = 7. Rounding absorbs the noise of dividing fractions such as 0.2.
 */
function labelsOf(values: number[]): string[] {
  const { min, max, interval, axisLabel } = scaleOf(values);
  const count = Math.round((max - min) / interval) + 1;
  return Array.from({ length: count }, (_, index) => axisLabel.formatter(min + index * interval));
}

describe('the axis of a chart', () => {
  it.each([
    [
      [14_200_000, 3],
      ['0', '0.5千万', '1千万', '1.5千万'],
    ],
    [[9_800_000], ['0', '0.2千万', '0.4千万', '0.6千万', '0.8千万', '1千万']],
    [[780_000], ['0', '200000', '400000', '600000', '800000']],
    [
      [-35, 62],
      ['-40', '-20', '0', '20', '40', '60', '80'],
    ],
    [[], ['0', '0.2', '0.4', '0.6', '0.8', '1']],
  ])('has one unit for %j', (values, labels) => {
    expect(labelsOf(values)).toEqual(labels);
  });
});

it('tells the values of a month', () => {
  const month = {
    BilledMonth: '2026-03-01',
    SellAmount: 2_345_678,
    PaymentAmount: 800_000,
    CurrentReceivable: 0,
    GrossProfit: 150,
    SellCreditMonth: 1.456,
    InGraceReceivable: 0,
    OutGraceReceivable: 0,
  };
  // Covers an amount in millions, one below that, a missing unit and the 月 suffix.
  expect(COCKPIT_CHARTS.slice(0, 3).map((chart) => describeMonth(chart, month))).toEqual([
    '销售账款月度分析，26/03：销售金额2.3百万元，收款金额800000元，应收金额0元',
    '均吨毛利，26/03：吨均毛利150',
    '销售账期，26/03：账期1.46月',
  ]);
});
