/*
 * Describes the cockpit's charts as data and turns such a description and its monthly rows into an
 * ECharts option. toOption picks the months, lets scaleOf work out the axes from the bar heights
 * and line values, and reads the colours at the moment of the call, so a change of theme needs a
 * new option. describeMonth tells the same figures as text. Both use the chart's toText, so the
 * tooltip and the sentence agree.
 */
import type { EChartsCoreOption } from 'echarts/core';
import { getColour } from '../framework/ui/theme';
import { DateUtil } from '../utility/date-util';
import { DecimalMath } from '../utility/decimal-math';
import { Utility } from '../utility/utility';
import type { CockpitMonth } from './cockpit-report.service';

type Month<Row> = { BilledMonth: string } & Record<Exclude<keyof Row, 'BilledMonth'>, number>;

interface Series<Row> {
  name: string;
  column: Exclude<keyof Row, 'BilledMonth'>;
  colour: `--chart-${number}`;
  /** A line has round marks, and a scale of its own beside bars. */
  type: 'bar' | 'line';
}

/**
 * Generic over the row, so that a series can name only columns which the row has.
 */
export interface CockpitChart<Row = CockpitMonth> {
  title: string;
  unit: string;
  series: readonly Series<Row>[];
  toText: (value: number) => string;
  /** In place of "26/03". */
  toMonth?: (row: { BilledMonth: string }) => string;
  /** In place of labels in the unit that fits the axis. */
  toAxisText?: (value: number) => string;
  /**
   * An upper limit in pixels and not a fixed width; 20 applies if it is left out.
   */
  barWidth?: number;
  isStacked?: boolean;
  pointer?: 'cross' | 'shadow';
}

/** Above a million, in millions and on. */
function scaled(value: number, unit: string, plainUnit = unit): string {
  // The sign is dropped only to find the level, and the division uses the value itself, so
  // -2,345,678 becomes -2.3百万. Levels up to 1e4 are written in full, which is why 800,000 reads
  // 800000元.
  const { level, text } = Utility.getNumberMagnitude(Math.abs(value));
  return level > 1e4
    ? `${DecimalMath.toFixed(value / level, 1)}${text}${unit}`
    : `${DecimalMath.toFixed(value, 2)}${plainUnit}`;
}
const money = (value: number): string => scaled(value, '元');

/** The dashboard's charts from top to bottom. */
export const COCKPIT_CHARTS: readonly CockpitChart[] = [
  {
    title: '销售账款月度分析',
    unit: '单位:（元）',
    series: [
      { name: '销售金额', column: 'SellAmount', colour: '--chart-1', type: 'bar' },
      { name: '收款金额', column: 'PaymentAmount', colour: '--chart-3', type: 'bar' },
      { name: '应收金额', column: 'CurrentReceivable', colour: '--chart-2', type: 'line' },
    ],
    toText: money,
    barWidth: 10,
  },
  {
    title: '均吨毛利',
    unit: '单位:（元）',
    series: [{ name: '吨均毛利', column: 'GrossProfit', colour: '--chart-1', type: 'bar' }],
    // The empty plain unit makes a small value read 150 without 元, while a value in millions still
    // gets it.
    toText: (value) => scaled(value, '元', ''),
    pointer: 'cross',
  },
  {
    title: '销售账期',
    unit: '单位:（月）',
    series: [{ name: '账期', column: 'SellCreditMonth', colour: '--chart-1', type: 'line' }],
    toText: (value) => `${DecimalMath.toFixed(value, 2)}月`,
  },
  {
    title: '应收分析',
    unit: '单位:（元）',
    series: [
      { name: '宽限期内应收', column: 'InGraceReceivable', colour: '--chart-3', type: 'bar' },
      { name: '宽限期外应收', column: 'OutGraceReceivable', colour: '--chart-4', type: 'bar' },
    ],
    toText: money,
    isStacked: true,
    pointer: 'shadow',
  },
];

/** What a character of a month's name needs beside the others: at 390 px seven months fit, more of them stand upright. */
const CHARACTER_WIDTH = 10;
/** The column to which screens keep on a desk. */
const WIDEST = 880;
/**
 * The step is one of these times a power of ten. They ascend, as find takes the first that is
 * large enough.
 */
const STEPS = [1, 2, 2.5, 5, 10];

const monthName = ({ BilledMonth }: { BilledMonth: string }): string => DateUtil.toString(BilledMonth, 'YY/MM');

/** About five equal steps that hold all values and zero, and their labels in one unit: 0.5千万, 1千万, 1.5千万. */
export function scaleOf(values: readonly number[]) {
  // Zero is put among the values, so bars start from a base line that is on the axis.
  const least = Math.min(0, ...values);
  // Without values, or with zeros alone, the top becomes 1, since a span of 0 would give no usable
  // logarithm or step. With only negative values the top stays at 0.
  const most = Math.max(0, ...values) || (least < 0 ? 0 : 1);
  const raw = (most - least) / 5;
  const power = 10 ** Math.floor(Math.log10(raw));
  // For a top of 14,200,000 raw is 2,840,000 and power 1,000,000; 2.5 is too small, so the step is
  // 5,000,000. The factor 0.999 lets a step through that misses raw by a trace of rounding.
  const interval = DecimalMath.mul(STEPS.find((step) => step * power >= raw * 0.999) ?? 10, power);
  // Both ends move outwards to whole steps, so no value is cut off: -35 and 62 with a step of 20
  // give -40 and 80.
  const min = Math.floor(least / interval) * interval;
  const max = Math.ceil(most / interval) * interval;
  // A label that is the unit itself reads 1千万, not 10百万.
  const { level, text } = Utility.getNumberMagnitude(Math.max(max, -min) + 1);
  // All labels share the level of the longer end, so they can be compared at a glance. Zero is
  // written without a unit.
  const formatter = (value: number): string =>
    level > 1e4 && value ? `${DecimalMath.toFixed(value / level, 2)}${text}` : DecimalMath.toFixed(value, 2);
  return { min, max, interval, axisLabel: { formatter } };
}

/** What a month says, a line for each series. */
export function describeMonth<Row extends Month<Row>>(
  { title, series, toText, toMonth = monthName }: CockpitChart<Row>,
  month: Row | undefined,
): string {
  if (!month) return title;
  // A column without a value counts as 0, the same as in toOption.
  const values = series.map(({ name, column }) => `${name}${toText(month[column] || 0)}`);
  return `${title}，${toMonth(month)}：${values.join('，')}`;
}

/** The kit's option for a chart, in the colours of the theme that is shown now. */
export function toOption<Row extends Month<Row>>(chart: CockpitChart<Row>, rows: readonly Row[]): EChartsCoreOption {
  const { toMonth = monthName } = chart;
  // The label serves as the test, so a row whose label comes out empty is left off. Everything
  // below has to index months and not rows, or values and names would shift against each other.
  const months = rows.filter(toMonth);
  const valuesOf = (series: Series<Row>): number[] => months.map((month) => month[series.column] || 0);
  const text = { color: getColour('--chart-text') };
  const line = { lineStyle: { color: getColour('--chart-grid') } };
  const bars = chart.series.filter(({ type }) => type === 'bar');
  // Beside bars, lines get the second axis with a scale of their own. Lines alone use the first
  // axis, which the kit fits to the data without forcing zero into it, and whose labels end in 月
  // unless toAxisText is given.
  const lines = chart.series.filter(({ type }) => type === 'line');
  // Stacked bars reach as high as their sum, so the scale needs the totals and not the single
  // values.
  const heights = chart.isStacked
    ? months.flatMap((_, index) => {
        const stack = bars.map((series) => valuesOf(series)[index]);
        // The kit piles positive and negative values up separately: 30 and 20 reach 50, but 30 and
        // -20 reach 30 and -20, not 10.
        const sumOf = (sign: number) => DecimalMath.sum(stack.filter((value) => value * sign > 0));
        return [sumOf(1), sumOf(-1)];
      })
    : bars.flatMap(valuesOf);

  // The order of the spreads matters: the merged axisLabel replaces the one in scale, and
  // toAxisText comes last to win over its formatter. Only the first axis draws grid lines, as two
  // sets would cross.
  const axis = (scale: { axisLabel: object }, isSecond = false) => ({
    type: 'value',
    ...scale,
    axisLabel: { ...text, fontSize: 11, ...scale.axisLabel, ...(chart.toAxisText && { formatter: chart.toAxisText }) },
    splitLine: { ...line, show: !isSecond },
  });
  const names = months.map(toMonth);
  // Seven names such as 26/03 have 35 characters and need 350 px, which fits 390; eight need 400
  // and are turned upright. The width is read once, so a resized window needs a new option.
  const isUpright = names.join('').length * CHARACTER_WIDTH > Math.min(innerWidth, WIDEST);
  return {
    animation: false,
    title: { text: chart.unit, top: 8, right: 4, textStyle: { ...text, fontSize: 12, fontWeight: 'normal' } },
    grid: { top: 50, left: 10, right: 10, bottom: 50, outerBoundsMode: 'same', outerBoundsContain: 'axisLabel' },
    legend: { bottom: 8, textStyle: text, data: chart.series.map(({ name }) => name) },
    tooltip: {
      trigger: 'axis',
      triggerOn: 'click',
      confine: true,
      backgroundColor: getColour('--PanelBackgroundColor'),
      borderColor: getColour('--chart-grid'),
      textStyle: { color: getColour('--PrimaryFontColor') },
      extraCssText: 'font-size: var(--PointFontSize)',
      axisPointer: { type: chart.pointer ?? 'line', label: { show: false } },
      // The first point tells the month for all lines. The values come from months and not from
      // the points, so a series without a point still gets its line, just without a mark.
      formatter: (points: { dataIndex: number; marker: string }[]) =>
        [
          toMonth(months[points[0].dataIndex]),
          ...chart.series.map(
            ({ name, column }, index) =>
              `${points[index]?.marker ?? ''}${name}：${chart.toText(months[points[0].dataIndex][column] || 0)}`,
          ),
        ].join('<br>'),
    },
    xAxis: {
      type: 'category',
      data: names,
      axisLabel: {
        ...text,
        interval: 0,
        hideOverlap: true,
        ...(isUpright ? { rotate: 90, fontSize: 10 } : { fontSize: 11 }),
      },
      axisLine: line,
      axisTick: { alignWithLabel: true },
    },
    yAxis: [
      ...(bars.length > 0 ? [axis(scaleOf(heights))] : []),
      ...(lines.length > 0
        ? [
            bars.length > 0
              ? axis(scaleOf(lines.flatMap(valuesOf)), true)
              : axis({ scale: true, axisLabel: { formatter: '{value}月' } } as { axisLabel: object }),
          ]
        : []),
    ],
    series: chart.series.map((series) => ({
      name: series.name,
      type: series.type,
      data: valuesOf(series),
      itemStyle: { color: getColour(series.colour) },
      ...(series.type === 'bar'
        ? { barMaxWidth: chart.barWidth ?? 20, barGap: 0, stack: chart.isStacked ? 'all' : undefined }
        : { symbol: 'circle', symbolSize: 8, smooth: bars.length === 0, yAxisIndex: bars.length > 0 ? 1 : 0 }),
    })),
  };
}
