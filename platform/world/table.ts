import type { Platform } from '../server';
import { state } from '../service';
import { findCompany, type SampleCompany } from './companies';
import { dayOf } from './day';

/** Whose tables are meant. Every act's call is one; tests and other services make one with `booksOf`. */
export interface Books {
  platform: Platform;
  company: SampleCompany;
}

export function booksOf(platform: Platform, companyId: number): Books {
  const company = findCompany(companyId);
  if (!company) throw new Error(`There is no company ${companyId}`);
  return { platform, company };
}

/**
 * A table that each company has for itself. It begins with the rows of `fill`, or empty; what an act changes in it, the
 * next read shows, until a reset. Tables that depend on each other get their content from `history.ts` instead.
 *
 *     export const drivers = companyTable<Driver>(() => [{ Id: 1, DriverName: '司机甲', … }]);
 *
 *     drivers(call).push({ … });
 */
export function companyTable<Row extends object>(fill: (books: Books) => Row[] = () => []): (books: Books) => Row[] {
  const rowsOf = table<Row>();
  return (books) => rowsOf(books.platform, books.company.CompanyInfoID, () => fill(books));
}

/** A table that all companies share: what one of them writes, the others read. */
export function sharedTable<Row extends object>(
  fill: (platform: Platform) => Row[] = () => [],
): (platform: Platform) => Row[] {
  const rowsOf = table<Row>();
  return (platform) => rowsOf(platform, 0, () => fill(platform));
}

/** A number that no row has had before, deleted ones included; one row of numbers for a company, or for all. */
export function nextId(owner: Pick<Books, 'platform'> & Partial<Books>, name: string, first = 1): number {
  openBooks(owner.platform);
  const key = `${owner.company?.CompanyInfoID ?? ''} ${name}`;
  const id = counters(owner.platform).get(key) ?? first;
  counters(owner.platform).set(key, id + 1);
  return id;
}

/** All that the tables hold, as a text: a test sees by it whether anything has changed. */
export function readAll(platform: Platform): string {
  openBooks(platform);
  const filled = tables.map((own) => [...own(platform)].filter(([, rows]) => rows.length > 0));
  return JSON.stringify(filled);
}

// ---- how a run begins -----------------------------------------------------------------------------------------------

type Rows = Map<number, object[]>;

const counters = state(() => new Map<string, number>());
const tables: ((platform: Platform) => Rows)[] = [];

function table<Row extends object>() {
  const rows = state((): Rows => new Map());
  tables.push(rows);
  return (platform: Platform, owner: number, fill: () => Row[]): Row[] => {
    openBooks(platform);
    const known = rows(platform);
    if (!known.has(owner)) known.set(owner, fill());
    return known.get(owner) as Row[];
  };
}

const beginnings = state(() => ({ isMade: false }));
/** The history is played once for a day. Every further run that begins on it gets a copy, which is much faster. */
const played = new Map<string, { rows: Rows[]; numbers: Map<string, number> }>();

/** Fills the tables of a run that begins. */
function openBooks(platform: Platform): void {
  const beginning = beginnings(platform);
  if (beginning.isMade) return;
  beginning.isMade = true;
  const today = dayOf(platform);
  const known = played.get(today);
  if (known) {
    known.numbers.forEach((id, name) => counters(platform).set(name, id));
    known.rows.forEach((rows, index) => copyRows(rows, tables[index](platform)));
    return;
  }
  platform.playHistory(platform);
  const rows = tables.map((own) => copyRows(own(platform), new Map()));
  played.set(today, { rows, numbers: new Map(counters(platform)) });
}

function copyRows(from: Rows, to: Rows): Rows {
  for (const [owner, rows] of from) to.set(owner, rows.map(copyRow));
  return to;
}

/** A bill has a list of items, which are copied with it. */
const copyRow = (row: object & { items?: object[] }): object =>
  row.items ? { ...row, items: row.items.map((item) => ({ ...item })) } : { ...row };
