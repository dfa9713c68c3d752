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
 * It does the server's paging itself: the rows of a bill may continue on the next page, so the newest bill is held back
 * until another one or the end follows.
 */
export class DataGroup<Row extends object, Sums = Partial<Row>> {
  private run = 0;
  private pageSize = 0;
  private pageIndex = 0;
  private recordCount = 0;
  private recordCountFromServer: number | null = null;
  /** Bills that may still grow, oldest first. */
  private open = new Map<string, Row>();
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
    const size = Math.min(this.pageSize * ROWS_PER_BILL, maxRows);
    const result: DataGroupResult<Row, Sums> = { rowsCount: 0, rows: [], footer: null };

    for (let asked = 0; this.ready.length < this.pageSize && !this.isFinished; asked += size) {
      if (asked >= maxRows) {
        result.isMoreThanMaxLoadDataTimes = true;
        break;
      }
      const pageIndex = this.pageIndex + 1;
      const reply = await fetchPage(pageIndex, size);
      if (run !== this.run) return { ...result, ignore: true };
      // Another call of this run was faster.
      if (pageIndex <= this.pageIndex) continue;
      if (!isSuccess(reply)) return { ...result, failed: true, message: reply?.message };
      result.footer = reply.data?.footer ?? result.footer;
      this.addPage(reply.data?.rows ?? [], reply.data?.total || 0);
    }

    result.rows = this.ready.splice(0, this.pageSize);
    result.rowsCount = result.rows.length;
    return result;
  }

  private get isFinished(): boolean {
    return this.recordCountFromServer !== null && this.recordCount >= this.recordCountFromServer;
  }

  private reset(pageSize: number): void {
    this.run += 1;
    this.pageSize = pageSize;
    this.pageIndex = 0;
    this.recordCount = 0;
    this.recordCountFromServer = null;
    this.open.clear();
    this.ready = [];
  }

  private addPage(rows: Row[], total: number): void {
    this.pageIndex += 1;
    this.recordCount += rows.length;
    // The total may count rows that are gone meanwhile, so an empty page is the end whatever it says.
    this.recordCountFromServer = rows.length === 0 ? this.recordCount : total;
    rows.forEach((row) => this.merge(row as Record<string, unknown>));

    const kept = this.isFinished ? 0 : 1;
    for (const [key, bill] of this.open) {
      if (this.open.size <= kept) break;
      this.ready.push(bill);
      this.open.delete(key);
    }
  }

  private merge(row: Record<string, unknown>): void {
    const key = this.keyOf(row);
    const bill = this.open.get(key) as Record<string, unknown> | undefined;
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
    if (!bill) this.open.set(key, row as Row);
  }

  private keyOf(row: Record<string, unknown>): string {
    let key = '';
    for (const column of this.groups) key += `_${String(row[column] ?? '').trim()}`;
    return key;
  }
}
