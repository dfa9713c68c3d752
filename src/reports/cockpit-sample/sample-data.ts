/*
 * Supplies the constant figures, chart descriptions, tiles and customer names of the sample
 * dashboards. The charts read their columns from the months here, whereas the tiles carry finished
 * text that is not worked out from those months. Changing a month therefore moves the charts and
 * leaves the tiles as they are.
 */
import { DecimalMath } from '../../utility/decimal-math';
import type { CockpitChart } from '../cockpit-charts';

export interface SampleMonth {
  BilledMonth: string;
  sold: number;
  paid: number;
  owed: number;
  profit: number;
  usualProfit: number;
  credit: number;
  usualCredit: number;
  inGrace: number;
  overdue: number;
}

/**
 * Each line holds seven numbers in the order of the destructuring below, so swapping two of them
 * would silently swap their meaning. The month comes from the position, from 2026-1 to 2026-7.
 * Receivables are split into 80% within grace and the rest: 930 gives 744 and 186. The rest is
 * found by subtraction, so the two stacked bars add up to owed.
 */
export const SAMPLE_MONTHS: readonly SampleMonth[] = [
  [820, 610, 930, 62, 58, 2.1, 2.4],
  [932, 700, 1010, 55, 59, 2.3, 2.4],
  [901, 820, 1060, 48, 57, 2.2, 2.5],
  [1134, 910, 1240, 66, 60, 1.9, 2.5],
  [1290, 1100, 1380, 71, 61, 1.8, 2.3],
  [1130, 1210, 1270, 59, 60, 2.0, 2.4],
  [1320, 1180, 1410, 64, 62, 2.2, 2.4],
].map(([sold, paid, owed, profit, usualProfit, credit, usualCredit], index) => ({
  BilledMonth: `2026-${index + 1}`,
  ...{ sold, paid, owed, profit, usualProfit, credit, usualCredit },
  inGrace: DecimalMath.round(owed * 0.8),
  overdue: owed - DecimalMath.round(owed * 0.8),
}));

/**
 * Only formats and adds the unit, without dividing: 820 becomes "820.00万元". The months must
 * already be in that unit.
 */
const tenThousands = (value: number): string => `${DecimalMath.toFixed(value, 2)}万元`;
const toMonth = ({ BilledMonth }: { BilledMonth: string }): string => BilledMonth;
const yuan = (value: number): string => `${DecimalMath.toFixed(value, 2)}元`;

/**
 * Each column names a field of SampleMonth, and each colour a style variable, not a colour value.
 */
export const SAMPLE_CHARTS: readonly CockpitChart<SampleMonth>[] = [
  {
    title: '销售账款月度分析',
    unit: '',
    toMonth,
    series: [
      { name: '销售金额', column: 'sold', colour: '--chart-1', type: 'bar' },
      { name: '收款金额', column: 'paid', colour: '--chart-3', type: 'bar' },
      { name: '应收金额', column: 'owed', colour: '--chart-2', type: 'line' },
    ],
    toText: tenThousands,
    toAxisText: tenThousands,
    barWidth: 10,
    pointer: 'cross',
  },
  {
    title: '均吨毛利',
    unit: '',
    toMonth,
    series: [
      { name: '吨均毛利', column: 'profit', colour: '--chart-1', type: 'bar' },
      { name: '行业均值', column: 'usualProfit', colour: '--chart-2', type: 'line' },
    ],
    toText: yuan,
    toAxisText: yuan,
    pointer: 'cross',
  },
  {
    title: '销售账期',
    unit: '',
    toMonth,
    series: [
      { name: '账期', column: 'credit', colour: '--chart-1', type: 'line' },
      { name: '行业均值', column: 'usualCredit', colour: '--chart-2', type: 'line' },
    ],
    // Two decimals and the unit, so 2.1 becomes "2.10月". This chart alone sets no separate text
    // for the axis.
    toText: (value) => `${DecimalMath.toFixed(value, 2)}月`,
  },
  {
    title: '应收分析',
    unit: '',
    toMonth,
    series: [
      { name: '宽限期内应收', column: 'inGrace', colour: '--chart-3', type: 'bar' },
      { name: '宽限期外应收', column: 'overdue', colour: '--chart-4', type: 'bar' },
    ],
    toText: tenThousands,
    toAxisText: tenThousands,
    isStacked: true,
    pointer: 'shadow',
  },
];

export interface SampleTile {
  text: string;
  /**
   * Text that is already grouped and rounded, unlike the real tiles, which format numbers.
   */
  value: string;
  name: string;
  alarmNum?: number;
  /** The share that a ring shows, in percent. */
  share?: number;
}

export const SAMPLE_TILES: readonly SampleTile[] = [
  { text: '销售数量（吨）', value: '12,680.50', name: 'SellQuantity' },
  { text: '销售金额（万元）', value: '4,865.20', name: 'SellAmount' },
  { text: '吨均毛利（元）', value: '58.60', name: 'GrossProfit' },
  { text: '销售账期（月）', value: '2.20', name: 'SellCredit' },
  { text: '收款金额（万元）', value: '3,752.80', name: 'PaymentInAmount' },
  { text: '应收金额（万元）', value: '1,112.40', name: 'ReceivableAmount' },
  { text: '宽限期内应收（万元）', value: '745.30', name: 'RangeReceivable', share: 20 },
  { text: '宽限期外应收（万元）', value: '367.10', name: 'RangeOutReceivable', share: 33 },
  { text: '项目数量', value: '126', name: 'projectNum', alarmNum: 12 },
  { text: '履约率', value: '20.12%', name: 'AgreementRate' },
];

/**
 * Ten distinct names made from one character and a shared ending. The sample tables take the first
 * five, the pie all ten.
 */
export const SAMPLE_CUSTOMERS = ['甲', '乙', '丙', '丁', '戊', '己', '庚', '辛', '壬', '癸'].map(
  (name) => `${name}样例建设工程有限公司`,
);
