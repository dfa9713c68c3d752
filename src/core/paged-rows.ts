import { type PageReply, toPage } from './page-reply';
import { isSuccess } from './response';
import { keyBy, type RowKey } from './row-key';

/** Asks a service for one of its pages, or for one row alone: then the index is the row's place, and the size 1. */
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

/** What is known of a list. */
interface KnownRows {
  readonly keys: readonly RowKey[];
  /** 0 where the service doesn't count them. */
  readonly total: number;
  /** So many rows came at once. */
  readonly most: number;
}

/** With what has come by one call. */
interface Reading<Row, Sums> extends KnownRows {
  readonly rows: Row[];
  readonly footer?: Sums[];
  readonly hasMoved?: boolean;
  readonly failed?: boolean;
  readonly message?: string;
}

const NOTHING: KnownRows = { keys: [], total: 0, most: Infinity };

/**
 * Joins the pages of a list whose rows may come, go and change places while the user reads, so that each row which stays
 * is there once.
 *
 * A service surely gives as many rows at once as a page of the list has. More is a favour: a list that is read anew asks
 * for all its pages together, and page by page for those that don't come. It ends where its total says so, or, without a
 * total, where fewer rows come than a page has: no request is needed to find the end.
 *
 * That rows before a page have moved, its own rows show, or the total, or the last known row, which is asked for along with
 * each page: it stands elsewhere when another one has gone. Then all rows are read anew.
 *
 *     private readonly rows = new PagedRows<FootPrintItem>(['UserUNID']);
 *
 *     const page = await this.rows.loadData((...page) => service.getFootPrintList(id, ...page), pageIndex === 1, pageSize);
 */
export class PagedRows<Row extends object, Sums = Partial<Row>> {
  private readonly keyOf: (row: Row) => RowKey;
  private run = 0;
  private known = NOTHING;
  /** The smallest page that the list was asked for. The service surely gives as many rows at once. */
  private smallestPage = Infinity;

  /** The columns tell a row from all others, whatever else in it may change. */
  constructor(columns: readonly (keyof Row & string)[]) {
    this.keyOf = keyBy(columns);
  }

  /** The next page. The fetch gets the service's own page index and size, which aren't those of the list. */
  async loadData(fetchPage: FetchPage<Row, Sums>, reset: boolean, pageSize: number): Promise<RowsPage<Row, Sums>> {
    if (reset) {
      this.run += 1;
      this.known = NOTHING;
    }
    this.smallestPage = Math.min(this.smallestPage, pageSize);
    const { run, known } = this;
    const place = known.keys.length;

    let list = await this.readOn(known, place + pageSize, fetchPage);
    const isWhole = place === 0 || list.hasMoved;
    if (list.hasMoved && run === this.run) list = await this.readOn(NOTHING, place + pageSize, fetchPage);
    const { keys, total, most, rows, footer = null, failed, message } = list;
    if (run !== this.run) return { rows: [], rowsCount: 0, footer: null, ignore: true };
    if (failed) return { rows: [], rowsCount: 0, footer: null, failed, message };
    this.known = { keys, total, most };
    return { rows, isWhole, rowsCount: Math.max(keys.length - place, 0), total: total || undefined, footer };
  }

  /** Reads on behind the known rows until there are as many as wanted, or no more. */
  private async readOn(known: KnownRows, wanted: number, fetchPage: FetchPage<Row, Sums>): Promise<Reading<Row, Sums>> {
    const before = new Set(known.keys);
    const keys = [...known.keys];
    const rows: Row[] = [];
    let { total, most } = known;
    let footer: Sums[] | undefined;
    for (let isEnd = total > 0 && keys.length >= total; !isEnd && keys.length < wanted;) {
      const place = keys.length;
      const size = place === 0 ? wanted : Math.min(this.smallestPage, most);
      const index = Math.floor(place / size) + 1;
      const start = (index - 1) * size;
      const [reply, lastRow] = await Promise.all([
        fetchPage(index, size),
        before.size > 0 ? fetchPage(place, 1) : null,
      ]);
      const page = toPage(reply, start);
      if (!isSuccess(page)) return { ...NOTHING, rows, failed: true, message: page.message };

      const { data } = page;
      const next = data.rows.slice(place - start);
      const added = next.map(this.keyOf);
      const hasMoved =
        added.some((key) => before.has(key)) || !this.getIsAsKnown({ keys, total, most }, data.total, lastRow);
      if (before.size > 0 && hasMoved) return { ...NOTHING, rows, hasMoved };

      keys.push(...added);
      rows.push(...next);
      total ||= data.total;
      footer ??= data.footer;
      const came = data.rows.length;
      isEnd = next.length === 0 || (total > 0 ? keys.length >= total : came < Math.min(size, this.smallestPage));
      if (!isEnd) most = Math.min(most, came);
    }
    return { keys, total, most, rows, footer };
  }

  /** Whether the list still is as long as it was, and has its last known row in its place. */
  private getIsAsKnown(known: KnownRows, total: number, lastRow: PageReply<Row, Sums>): boolean {
    if (known.total > 0 && total > 0 && total !== known.total) return false;
    const answer = toPage(lastRow);
    return isSuccess(answer) && answer.data.rows.map(this.keyOf)[0] === known.keys.at(-1);
  }
}
