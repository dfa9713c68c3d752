import { type ErpReply, isSuccess } from './response';
import { Seam } from './seam';

/** The rows of one page, alone or with what the service says of all rows. None when nobody has answered. */
export type PageReply<Row, Sums = Partial<Row>> =
  Row[] | ErpReply<{ rows: Row[]; total?: number; footer?: Sums[] } | null> | null;

export type FetchPage<Row, Sums = Partial<Row>> = (
  pageIndex: number,
  pageSize: number,
) => Promise<PageReply<Row, Sums>>;

/** What a list gets for one of its pages. */
export interface RowsPage<Row, Sums = Partial<Row>> {
  rows: Row[];
  /** They are all rows of the list up to here, and replace those that it has. */
  isWhole?: boolean;
  /** How many of them the list didn't have yet. */
  rowsCount: number;
  /** All rows of the query, if the service counts them. */
  total?: number;
  /** The sums of all rows; they come with the first one. */
  footer: Sums[] | null;
  /** A page of the service could not be read. The same call may be made again; no row is lost. */
  failed?: boolean;
  message?: string;
  /** A reset has begun a new run meanwhile: this answer must not be shown. */
  ignore?: boolean;
  /** The call ended at its limit: more may follow, however few rows came. */
  isMoreThanMaxLoadDataTimes?: boolean;
}

/** Rows alone count as an answer like any other. */
export const toReply = <Row, Sums>(reply: PageReply<Row, Sums>): Exclude<PageReply<Row, Sums>, Row[]> =>
  Array.isArray(reply) ? { status: 0, data: { rows: reply } } : reply;

/** A list of up to so many rows is read as a whole with each of its pages: one answer has no hole. */
const MOST_AT_ONCE = 100;

/**
 * Joins the pages of a list whose rows may come, go and change places while the user reads, so that each row which stays
 * is there once. A page is one request. A second one reads all rows anew when they no longer fit, and before a long list
 * ends: a row may have risen past the seam while another one left, which no page behind it shows.
 *
 *     private readonly rows = new PagedRows<FootPrintItem>(['UserUNID']);
 *
 *     const page = await this.rows.loadData((...page) => service.getFootPrintList(id, ...page), pageIndex === 1, pageSize);
 */
export class PagedRows<Row extends object, Sums = Partial<Row>> {
  private readonly seam: Seam<Row>;
  private run = 0;

  /** The columns tell a row from all others, whatever else in it may change. */
  constructor(columns: readonly (keyof Row & string)[]) {
    this.seam = new Seam(columns);
  }

  /** The next page. The fetch gets the service's own page index and size, which aren't those of the list. */
  async loadData(fetchPage: FetchPage<Row, Sums>, reset: boolean, pageSize: number): Promise<RowsPage<Row, Sums>> {
    const { seam } = this;
    if (reset) {
      this.run += 1;
      seam.reset();
    }
    const { run } = this;
    const { place } = seam;
    const whole = { index: 1, size: place + pageSize };
    let page = whole.size > MOST_AT_ONCE && place > 0 ? seam.findPage(pageSize) : whole;
    for (;;) {
      const reply = toReply(await fetchPage(page.index, page.size));
      const nothing = { rows: [], rowsCount: 0, footer: null };
      if (run !== this.run) return { ...nothing, ignore: true };
      if (!isSuccess(reply)) return { ...nothing, failed: true, message: reply?.message };

      const { rows: answer = [], total, footer = null } = reply.data ?? {};
      const start = (page.index - 1) * page.size;
      const isWhole = start === 0;
      const rows = answer.slice(isWhole ? 0 : place - start, place + pageSize - start);
      const keys = rows.map((row) => seam.keyOf(row));
      const isEnd = rows.length < pageSize;
      if (!isWhole && (isEnd || !seam.getIsFitting(start, answer, total) || seam.getIsKnown(keys))) {
        page = whole;
        continue;
      }
      if (isWhole) seam.reset();
      seam.move(place + pageSize, keys, keys.at(-1) ?? '', total);
      return { rows, isWhole, rowsCount: Math.max(rows.length - (isWhole ? place : 0), 0), total, footer };
    }
  }
}
