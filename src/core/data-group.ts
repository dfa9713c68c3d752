import { plus, toAddend } from '../utility/decimal-math';
import type { QueryReply } from './query-envelope';
import { isSuccess } from './response';

export interface DataGroupResult<Row, Sums = Partial<Row>> {
  rowsCount: number;
  rows: Row[];
  /** The sums, with the first page of a run. */
  footer: Sums[] | null;
  /** A server page could not be read. The same call may be made again; no row is lost. */
  failed?: boolean;
  /** The server's rows have moved since the last page, which this one doesn't fit: only a new run can show them all. */
  hasMoved?: boolean;
  message?: string;
  /** A reset has begun a new run meanwhile: this answer must not be shown. */
  ignore?: boolean;
  /** The call ended at `maxRows`: more bills may follow, however few came. */
  isMoreThanMaxLoadDataTimes?: boolean;
}

export interface DataGroupOptions {
  /** Server rows that one call may ask for. */
  maxRows?: number;
  /** Each bill has copies of its own rows in `DetailRows`. */
  keepsRows?: boolean;
}

type FetchPage<Row, Sums> = (pageIndex: number, pageSize: number) => Promise<QueryReply<Row, Sums> | null>;

/** Bills have three or four item rows, and the newest is held back: so many bring a whole page with one request. */
const ROWS_PER_BILL = 5;

/**
 * Turns the rows of a list query, several for one bill, into one row per bill with its quantities and amounts added up.
 * It does the server's paging itself. The rows of the newest bill may go on behind the page, so they are read again with
 * the next one: the figures of a bill always come from one answer. That page also holds the end of the bill before, and
 * shows by it whether rows have come or gone meanwhile.
 */
export class DataGroup<Row extends object, Sums = Partial<Row>> {
  private run = 0;
  private pageSize = 0;
  private answers = 0;
  /** Server rows of this run, the held-back ones included. */
  private rowsRead = 0;
  private total: number | null = null;
  private isFinished = false;
  /** Where the complete bills end, and the key of the last one. */
  private seam = 0;
  private lastKey = '';
  /** What a run that no longer fitted had read: the next one asks for all of it at once. */
  private rowsToRead = 0;
  /** Complete bills that no call has handed out yet. */
  private ready: Row[] = [];

  constructor(
    private readonly groups: (keyof Row & string)[],
    private readonly aggregation: (keyof Row & string)[],
    private readonly options: DataGroupOptions = {},
  ) {}

  /**
   * The next page of bills. The page size counts for a reset only. The fetch gets the server's own page index and size,
   * which aren't those of the list.
   */
  async loadData(
    fetchPage: FetchPage<Row, Sums>,
    reset: boolean,
    pageSize: number,
  ): Promise<DataGroupResult<Row, Sums>> {
    if (reset === true) this.reset(pageSize);
    const { run } = this;
    const { maxRows = Infinity } = this.options;
    const size = Math.min(Math.max(this.pageSize * ROWS_PER_BILL, this.rowsToRead), maxRows);
    const result: DataGroupResult<Row, Sums> = { rowsCount: 0, rows: [], footer: null };

    for (let asked = 0; this.pageSize > 0 && this.ready.length < this.pageSize && !this.isFinished;) {
      if (asked >= maxRows) {
        result.isMoreThanMaxLoadDataTimes = true;
        break;
      }
      const { answers } = this;
      const page = this.findPage(size);
      const reply = await fetchPage(page.index, page.size);
      if (run !== this.run) return { ...result, ignore: true };
      // Another call of this run was faster.
      if (answers !== this.answers) continue;
      if (!isSuccess(reply)) return { ...result, failed: true, message: reply?.message };
      const { rows = [], total = 0, footer } = reply.data ?? {};
      const start = (page.index - 1) * page.size;
      if (!this.getIsFitting(start, rows, total)) {
        this.rowsToRead = this.rowsRead + size;
        return { ...result, failed: true, hasMoved: true };
      }
      result.footer = footer ?? result.footer;
      this.addPage(start, rows, total);
      asked += page.size;
    }

    this.rowsToRead = 0;
    result.rows = this.ready.splice(0, this.pageSize);
    result.rowsCount = result.rows.length;
    return result;
  }

  private reset(pageSize: number): void {
    this.run += 1;
    this.pageSize = pageSize;
    this.answers = 0;
    this.rowsRead = 0;
    this.total = null;
    this.isFinished = false;
    this.seam = 0;
    this.ready = [];
  }

  /**
   * The server counts in whole pages. Of those that hold the last row before the seam, this is the one that reaches
   * furthest; it grows only for a bill that doesn't fit in.
   */
  private findPage(most: number): { index: number; size: number } {
    const first = Math.max(this.seam - 1, 0);
    let best = { index: 0, size: 0 };
    for (let size = most; size > most / 2; size--) {
      const index = Math.floor(first / size) + 1;
      if (index * size > best.index * best.size) best = { index, size };
    }
    return best.index * best.size > this.rowsRead ? best : this.findPage(most * 2);
  }

  /** The last complete bill has to end where it did, and there have to be as many rows as before. */
  private getIsFitting(start: number, rows: Row[], total: number): boolean {
    if (this.total !== null && total !== this.total) return false;
    if (this.seam === 0) return true;
    const [last, next] = [rows[this.seam - start - 1], rows[this.seam - start]];
    return last !== undefined && this.keyOf(last) === this.lastKey && (!next || this.keyOf(next) !== this.lastKey);
  }

  private addPage(start: number, page: Row[], total: number): void {
    const end = start + page.length;
    // The total may count rows that are gone, so a page without new ones is the end whatever it says.
    this.isFinished = end >= total || end <= this.rowsRead;
    this.answers += 1;
    this.rowsRead = end;
    this.total = total;

    const rows = page.slice(this.seam - start);
    const keys = rows.map((row) => this.keyOf(row));
    let complete = rows.length;
    if (!this.isFinished) while (complete > 0 && keys[complete - 1] === keys.at(-1)) complete--;
    if (complete === 0) return;
    this.seam += complete;
    this.lastKey = keys[complete - 1];

    const bills = new Map<string, Row>();
    for (let index = 0; index < complete; index++) this.merge(bills, keys[index], rows[index]);
    this.ready.push(...bills.values());
  }

  private merge(bills: Map<string, Row>, key: string, part: Row): void {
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

  private keyOf(row: Row): string {
    let key = '';
    for (const column of this.groups) key += `_${String(row[column] ?? '').trim()}`;
    return key;
  }
}
