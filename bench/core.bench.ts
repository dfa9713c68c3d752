import { DataGroup } from '../src/core/data-group';
import type { QueryReply } from '../src/core/query-envelope';
import { Formatter } from '../src/utility/formatter';
import { type Line, ms, ratio, time } from './bench';

const COUNT = 100_000;
const PAGE = 1000;
const SUMS = ['Quantity', 'Amount', 'UnitNumber'] as const;

interface Item {
  Id: number;
  Name: string;
  Quantity: number;
  Amount: number;
  UnitNumber: number;
}

/** Five rows for one bill. */
const makeRows = (): Item[] =>
  Array.from({ length: COUNT }, (_, index) => ({
    Id: Math.floor(index / 5),
    Name: '螺纹钢',
    Quantity: 12.345,
    Amount: 45678.9,
    UnitNumber: 6,
  }));

async function mergeWithDataGroup(rows: Item[]): Promise<number> {
  const group = new DataGroup<Item>(['Id'], [...SUMS]);
  const fetchPage = async (pageIndex: number, pageSize: number): Promise<QueryReply<Item>> => ({
    status: 0,
    data: { rows: rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize), total: COUNT },
  });
  let bills = 0;
  for (let batch = await group.loadData(fetchPage, true, PAGE); batch.rowsCount > 0;) {
    bills += batch.rowsCount;
    batch = await group.loadData(fetchPage, false, PAGE);
  }
  return bills;
}

/** The same bills by hand, page by page as they come. The rows of a bill follow each other. */
async function mergeWithLoop(rows: Item[]): Promise<number> {
  const bills: Item[] = [];
  let bill: Item | undefined;
  for (let start = 0; start < COUNT; start += PAGE) {
    const page = await Promise.resolve(rows.slice(start, start + PAGE));
    for (const row of page) {
      if (bill?.Id !== row.Id) bills.push((bill = row));
      else for (const column of SUMS) bill[column] += row[column];
    }
  }
  return bills.length;
}

export default async function core(): Promise<Line[]> {
  if ((await mergeWithDataGroup(makeRows())) !== COUNT / 5) throw new Error('Bills are missing.');
  const merged = await time(mergeWithDataGroup, makeRows);
  const looped = await time(mergeWithLoop, makeRows);

  const amounts = Array.from({ length: COUNT }, (_, index) => (index + 1) * 37.123);
  let length = 0;
  const formatted = await time(() => {
    for (const amount of amounts) length += Formatter.AmountToString(amount).length;
  });
  const written = await time(() => {
    for (const amount of amounts) length += writeAmount(amount).length;
  });
  if (length === 0) throw new Error('Nothing was written.');
  return [
    ['Core: 100,000 rows merged into bills, beside a plain loop', `${ms(merged)}, ${ratio(merged, looped)}`],
    ['Core: 100,000 amounts written, beside a plain loop', `${ms(formatted)}, ${ratio(formatted, written)}`],
  ];
}

/** What the formatter writes for these amounts, with nothing but what they need. */
function writeAmount(amount: number): string {
  if (amount >= 10_000) return `${Math.round(amount / 100) / 100}万`;
  const text = amount.toFixed(2);
  return amount < 1000 ? text : `${text[0]},${text.slice(1)}`;
}
