import { plus, toAddend } from '../utility/decimal-math';
import { type FetchPage, type RowsPage, toReply } from './paged-rows';
import { isSuccess } from './response';
import { type RowKey, Seam, type ServerPage } from './seam';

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

/**
 * Turns the rows of a list query, several for one bill, into one row per bill with its quantities and amounts added up.
 * The rows of the newest bill may go on behind the page, so they are read again with the next one: the figures of a bill
 * always come from one answer. That page also holds the end of the bill before, by which it is joined to it.
 */
export class DataGroup<Row extends object, Sums = Partial<Row>> {
  private readonly seam: Seam<Row>;
  private run = 0;
  /** Rows of the service, the held-back ones included. */
  private rowsRead = 0;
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
    this.seam = new Seam(groups);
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
    for (let asked = 0, starts = 1; this.ready.length < wanted() && !this.isFinished;) {
      if (asked >= maxRows + this.rowsToRead) {
        result.isMoreThanMaxLoadDataTimes = true;
        break;
      }
      const rowsToRead = this.rowsRead === 0 ? this.rowsToRead : 0;
      const page = this.findPage(Math.min(Math.max(pageSize * ROWS_PER_BILL, rowsToRead), maxRows));
      const reply = toReply(await fetchPage(page.index, page.size));
      if (run !== this.run) return { ...result, ignore: true };
      if (!isSuccess(reply)) return { ...result, failed: true, message: reply?.message };
      const { rows = [], total = 0, footer } = reply.data ?? {};
      this.sums = footer ?? this.sums;
      asked += page.size;
      if (this.addPage((page.index - 1) * page.size, rows, total, starts === 1)) continue;
      if (starts === MOST_STARTS) return { ...result, failed: true, message: STILL_MOVING };
      starts += 1;
      asked = 0;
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
    this.rowsRead = 0;
    this.isFinished = false;
    this.ready = [];
    this.sums = null;
    this.seam.reset();
  }

  /** It grows only for a bill that doesn't fit in. */
  private findPage(size: number): ServerPage {
    const page = this.seam.findPage(size, size);
    return page.index * page.size > this.rowsRead ? page : this.findPage(size * 2);
  }

  /** False when the rows don't fit those before them. */
  private addPage(start: number, page: Row[], total: number, isStrict: boolean): boolean {
    const { seam } = this;
    if (!seam.getIsFitting(start, page, total)) return false;
    const end = start + page.length;
    // The total may count rows that are gone, so a page without new ones is the end whatever it says.
    const isFinished = end >= total || end <= this.rowsRead;
    const rows = page.slice(seam.place - start);
    const keys = rows.map((row) => seam.keyOf(row));
    let complete = rows.length;
    if (!isFinished) while (complete > 0 && keys[complete - 1] === keys.at(-1)) complete--;

    const bills = new Map<RowKey, Row>();
    for (let index = 0; index < complete; index++) this.merge(bills, keys[index], rows[index]);
    // A server that doesn't keep the rows of a bill together gives it twice, however often it is asked.
    if (isStrict && seam.getIsKnown(bills.keys())) return false;
    this.isFinished = isFinished;
    this.rowsRead = end;
    if (complete > 0) seam.move(seam.place + complete, bills.keys(), keys[complete - 1], total);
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
