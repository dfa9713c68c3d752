import { plus, toAddend } from '../utility/decimal-math';
import { toPage } from './page-reply';
import type { FetchPage, RowsPage } from './paged-rows';
import type { QueryData } from './query-envelope';
import { isSuccess } from './response';
import { keyBy, type RowKey } from './row-key';

export interface DataGroupOptions {
  /** Server rows that one call may ask for. */
  maxRows?: number;
  /** Each bill has copies of its own rows in `DetailRows`. */
  keepsRows?: boolean;
}

/** Bills have three or four item rows, and the newest is held back: so many bring a whole page with one request. */
const ROWS_PER_BILL = 5;
/** So often a call begins anew while rows go on moving. */
const MOST_STARTS = 3;
const STILL_MOVING = '列表数据正在变动，请重新加载';

/** A page as the service counts them. */
interface ServerPage {
  index: number;
  size: number;
}

/**
 * Turns the rows of a list query, several for one bill, into one row per bill with its quantities and amounts added up.
 * The rows of the newest bill may go on behind the page, so they are read again with the next one: the figures of a bill
 * always come from one answer, unless it is longer than a page. That page also holds the end of the bill before, by which
 * it is joined to it: if that is no longer there, rows have come, gone or changed places, and all are read anew.
 */
export class DataGroup<Row extends object, Sums = Partial<Row>> {
  private readonly keyOf: (row: Row) => RowKey;
  private run = 0;
  /** The bills that are complete, and how many rows of the service they have. */
  private readonly known = new Set<RowKey>();
  private place = 0;
  private lastKey: RowKey = '';
  /** The rows of the newest bill that have come. */
  private held: Row[] = [];
  private total = 0;
  /** A service may give fewer rows at once than it is asked for. */
  private mostAtOnce = Infinity;
  private isFinished = false;
  /** Complete bills that no call has handed out yet. */
  private ready: Row[] = [];
  /** How many bills the list has, and whether they are out of date: then the next call gives all of them again. */
  private given = 0;
  private isAnew = false;
  /** What had been read when it no longer fitted: all of it is asked for at once. */
  private rowsToRead = 0;
  /** They have come, but their page isn't complete yet. */
  private sums: Sums[] | null = null;

  constructor(
    groups: (keyof Row & string)[],
    private readonly aggregation: (keyof Row & string)[],
    private readonly options: DataGroupOptions = {},
  ) {
    this.keyOf = keyBy(groups);
  }

  /** The next page of bills. The fetch gets the server's own page index and size, which aren't those of the list. */
  async loadData(fetchPage: FetchPage<Row, Sums>, reset: boolean, pageSize: number): Promise<RowsPage<Row, Sums>> {
    if (reset === true) {
      this.run += 1;
      this.given = 0;
      this.beginAnew(0);
    }
    const { run } = this;
    const { maxRows = Infinity } = this.options;
    const result: RowsPage<Row, Sums> = { rowsCount: 0, rows: [], footer: null };
    if (run === 0) return result;

    const wanted = () => (this.isAnew ? this.given : 0) + pageSize;
    for (let read = 0, starts = 1; this.ready.length < wanted() && !this.isFinished;) {
      if (read >= maxRows + this.rowsToRead) {
        result.isMoreThanMaxLoadDataTimes = true;
        break;
      }
      const rowsToRead = this.rowsRead === 0 ? this.rowsToRead : 0;
      const page = this.findPage(Math.min(Math.max(pageSize * ROWS_PER_BILL, rowsToRead), maxRows, this.mostAtOnce));
      const reply = toPage(await fetchPage(page.index, page.size), (page.index - 1) * page.size);
      if (run !== this.run) return { ...result, ignore: true };
      if (!isSuccess(reply)) return { ...result, failed: true, message: reply.message };
      this.sums = reply.data.footer ?? this.sums;
      read += reply.data.rows.length;
      if (this.addPage(page, reply.data, starts === 1)) continue;
      if (starts === MOST_STARTS) return { ...result, failed: true, message: STILL_MOVING };
      starts += 1;
      read = 0;
      this.beginAnew(this.rowsRead + page.size);
    }

    result.rows = this.ready.splice(0, wanted());
    result.rowsCount = Math.max(result.rows.length - (this.isAnew ? this.given : 0), 0);
    result.isWhole = this.isAnew;
    result.footer = this.sums;
    this.given = result.rows.length + (this.isAnew ? 0 : this.given);
    this.isAnew = false;
    this.rowsToRead = 0;
    this.sums = null;
    return result;
  }

  private beginAnew(rowsToRead: number): void {
    this.isAnew = true;
    this.rowsToRead = rowsToRead;
    this.known.clear();
    this.place = 0;
    this.held = [];
    this.mostAtOnce = Infinity;
    this.isFinished = false;
    this.ready = [];
    this.sums = null;
  }

  private get rowsRead(): number {
    return this.place + this.held.length;
  }

  /** With the newest bill from its beginning, unless that fills the page. */
  private findPage(size: number): ServerPage {
    const page = findPageAround(this.place, size);
    return page.index * page.size > this.rowsRead ? page : findPageAround(this.rowsRead, size);
  }

  /** False when the rows don't fit those before them. */
  private addPage(
    { index, size }: ServerPage,
    { rows: page, total }: QueryData<Row, unknown>,
    isStrict: boolean,
  ): boolean {
    const start = (index - 1) * size;
    const holdsNewest = start < this.place || start === 0;
    const place = holdsNewest ? this.place : this.rowsRead;
    const [last, next] = [page[place - start - 1], page[place - start]];
    const isFitting = () => {
      const lastKey = holdsNewest ? this.lastKey : this.keyOf(this.held[0]);
      if (total !== this.total || last === undefined || this.keyOf(last) !== lastKey) return false;
      return !holdsNewest || next === undefined || this.keyOf(next) !== lastKey;
    };
    if (place > 0 && !isFitting()) return false;
    const end = start + page.length;
    // The total may count rows that are gone, so a page without new ones is the end whatever it says.
    const isFinished = end >= total || end <= this.rowsRead;
    const rows = [...(holdsNewest ? [] : this.held), ...page.slice(place - start)];
    const keys = rows.map(this.keyOf);
    let complete = rows.length;
    if (!isFinished) while (complete > 0 && keys[complete - 1] === keys.at(-1)) complete--;

    const bills = new Map<RowKey, Row>();
    for (let index = 0; index < complete; index++) this.merge(bills, keys[index], rows[index]);
    // A server that doesn't keep the rows of a bill together gives it twice, however often it is asked.
    if (isStrict && [...bills.keys()].some((key) => this.known.has(key))) return false;
    if (!isFinished && page.length < size) this.mostAtOnce = page.length;
    this.isFinished = isFinished;
    this.total = total;
    if (complete > 0) this.lastKey = keys[complete - 1];
    this.place += complete;
    this.held = rows.slice(complete);
    for (const key of bills.keys()) this.known.add(key);
    this.ready.push(...bills.values());
    return true;
  }

  private merge(bills: Map<RowKey, Row>, key: RowKey, part: Row): void {
    const row = part as Record<string, unknown>;
    const bill = bills.get(key) as Record<string, unknown> | undefined;
    if (this.options.keepsRows) {
      const copy = { ...row };
      if (bill) (bill['DetailRows'] as object[]).push(copy);
      else row['DetailRows'] = [copy];
    }
    for (const column of this.aggregation) {
      const value = toAddend(row[column]);
      if (bill) bill[column] = plus(bill[column] as number, value);
      else row[column] = value;
    }
    if (!bill) bills.set(key, part);
  }
}

/** Of all pages up to a size that hold the last row before a place, the one that reaches furthest behind it. */
function findPageAround(place: number, largest: number): ServerPage {
  const last = Math.max(place - 1, 0);
  let best = { index: 0, size: 0 };
  for (let size = Math.floor(largest / 2) + 1; size <= largest; size++) {
    const index = Math.floor(last / size) + 1;
    if (index * size > best.index * best.size) best = { index, size };
  }
  return best;
}
