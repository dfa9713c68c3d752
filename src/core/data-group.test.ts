/*
 * Drives DataGroup with a server held in memory that cuts its rows into the pages asked for, notes
 * each request, and can fail, answer short or have its rows changed between calls. The bills that
 * come out are compared with sums known from the same rows. Some tests also count requests, so
 * another way of choosing pages breaks them even when the bills stay right.
 */
import { describe, expect, it } from 'vitest';
import { DataGroup } from './data-group';
import type { QueryReply } from './query-envelope';

interface BillRow {
  Id: number;
  Amount: number | string | null;
}

/**
 * The number of the request modulo 3 picks one: request 1 gets the error status, request 2 the
 * JSON text that is cut off, request 3 the null.
 */
const FAILURES = [null, { status: -1, message: '无返回值', data: {} }, '{"status":0,'];

/** A server with several rows for each bill. It fails for the requests whose numbers are in `broken`. */
class BillServer {
  readonly asked: number[] = [];
  readonly broken = new Set<number>();
  missingRows = 0;

  constructor(
    public rows: BillRow[],
    private readonly most = Infinity,
  ) {}

  /**
   * An arrow function, because the tests hand over `server.fetch` without its object, and a method
   * would lose `this`.
   */
  readonly fetch = async (pageIndex: number, pageSize: number): Promise<QueryReply<BillRow> | null> => {
    this.asked.push(pageIndex);
    const { length } = this.asked;
    if (this.broken.has(length)) return FAILURES[length % FAILURES.length] as QueryReply<BillRow> | null;
    const start = (pageIndex - 1) * pageSize;
    // The start follows the size asked for, even where `most` cuts the answer short: page 2 of 50
    // starts at row 50 although page 1 brought only 20. Rows are copied because DataGroup writes
    // its sums into those it gets.
    const rows = this.rows.slice(start, start + Math.min(pageSize, this.most)).map((row) => ({ ...row }));
    const footer = pageIndex === 1 ? [{ Amount: 99 }] : undefined;
    return { status: 0, data: { rows, total: this.rows.length + this.missingRows, footer } };
  };
}

/** Bill 1 has one row, bill 2 two, bill 3 three, and so on; each row counts its bill's number. */
const billRows = (bills: number): BillRow[] =>
  Array.from({ length: bills }, (_, index) => index + 1).flatMap((Id) =>
    Array.from({ length: Id }, () => ({ Id, Amount: Id })),
  );

/**
 * Bill n has n rows of n, so its sum is n squared: bill 3 gives 3 + 3 + 3 = 9.
 */
const wholeBills = (bills: number): BillRow[] =>
  Array.from({ length: bills }, (_, index) => ({ Id: index + 1, Amount: (index + 1) ** 2 }));

const newGroup = () => new DataGroup<BillRow>(['Id'], ['Amount']);

/** Asks for pages as a list screen does, the failed ones again. */
async function loadAll(group: DataGroup<BillRow>, server: BillServer, pageSize: number): Promise<BillRow[]> {
  const shown: BillRow[] = [];
  for (let page = 1; ; page++) {
    const result = await group.loadData(server.fetch, page === 1, pageSize);
    if (result.failed) {
      expect(result.rows).toEqual([]);
      // A failed first page needs the reset again, so the count goes back. Failure is checked
      // before rowsCount, because a failed page has no rows either and would pass for the end of
      // the list.
      if (page === 1) page = 0;
    } else if (result.rowsCount === 0) return shown;
    shown.push(...result.rows);
  }
}

describe('DataGroup', () => {
  it.each([
    ['bills that straddle pages', 10, []],
    ['pages smaller than a bill', 3, []],
    ['one page for all', 1000, []],
    ['failed pages, asked again', 10, [1, 3, 4]],
    ['a failed page between two that one call asks for', 4, [2, 3, 5, 7]],
  ])('shows every bill once with its whole sum: %s', async (_name, pageSize, broken) => {
    const server = new BillServer(billRows(12));
    broken.forEach((request) => server.broken.add(request));
    expect(await loadAll(newGroup(), server, pageSize)).toEqual(wholeBills(12));
  });

  it.each([
    [20, 4, 16],
    [50, 4, 5],
    [20, 30, 12],
  ])('reads on where a service gives fewer rows at once: %i, for bills of %i', async (most, length, requests) => {
    // Ten bills ask for 50 rows. A service that gives 20 at once never brings a bill of 30 rows in
    // one answer, so its parts have to be joined.
    const rows = Array.from({ length: 180 }, (_, index) => ({ Id: Math.floor(index / length), Amount: 1 }));
    const server = new BillServer(rows, most);
    const bills = Array.from({ length: 180 / length }, (_, Id) => ({ Id, Amount: length }));
    expect(await loadAll(newGroup(), server, 10)).toEqual(bills);
    expect(server.asked).toHaveLength(requests);
  });

  it('brings a page of ordinary bills with one request, and the next one of small bills without any', async () => {
    const ordinary = new BillServer(
      Array.from({ length: 200 }, (_, index) => ({ Id: Math.floor(index / 4), Amount: 0.1 })),
    );
    const group = newGroup();
    const first = await group.loadData(ordinary.fetch, true, 10);
    expect(first.rows.map(({ Id }) => Id)).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9]);
    expect([ordinary.asked, first.rows[0].Amount, first.footer]).toEqual([[1], 0.4, [{ Amount: 99 }]]);

    const small = new BillServer(Array.from({ length: 35 }, (_, Id) => ({ Id, Amount: 1 })));
    const counts = [];
    // All 35 bills come with the first answer, and the later calls are served from it. The footer
    // is handed out once, with the page it came for.
    for (const reset of [true, false, false, false]) {
      const { rowsCount, footer } = await group.loadData(small.fetch, reset, 10);
      counts.push([rowsCount, footer !== null, small.asked.length]);
    }
    expect(counts).toEqual([
      [10, true, 1],
      [10, false, 1],
      [10, false, 1],
      [5, false, 1],
    ]);
  });

  it('fills a page over several requests when bills are large', async () => {
    const server = new BillServer(billRows(20));
    // Nine bills ask for 45 rows, which end with bill 9. It might go on, so only 8 bills are
    // complete and a second request follows, while the footer of the first is kept.
    const { rows, footer } = await newGroup().loadData(server.fetch, true, 9);
    expect([rows.length, server.asked, footer]).toEqual([9, [1, 2], [{ Amount: 99 }]]);
  });

  it('ends a call at its limit of rows, says so, and keeps the rows of each bill when asked to', async () => {
    const server = new BillServer([...billRows(3), ...Array.from({ length: 60 }, () => ({ Id: 9, Amount: '0.1' }))]);
    const group = new DataGroup<BillRow & { DetailRows?: BillRow[] }>(['Id'], ['Amount'], {
      maxRows: 50,
      keepsRows: true,
    });
    // The limit cuts the page to 50 rows: 6 for bills 1 to 3, and 44 of bill 9, which is held
    // back. The second call reads its last 16.
    const first = await group.loadData(server.fetch, true, 10);
    const second = await group.loadData(server.fetch, false, 10);
    expect([first.rowsCount, first.isMoreThanMaxLoadDataTimes, second.isMoreThanMaxLoadDataTimes]).toEqual([
      3,
      true,
      undefined,
    ]);
    expect(first.rows[1]).toEqual({
      Id: 2,
      Amount: 4,
      DetailRows: [
        { Id: 2, Amount: 2 },
        { Id: 2, Amount: 2 },
      ],
    });
    // Sixty times '0.1' has to give exactly 6; plain floating-point adding is already off after
    // ten.
    expect([second.rowsCount, second.rows[0].Amount, second.rows[0].DetailRows?.length]).toEqual([1, 6, 60]);
  });

  it('ends at an empty page when the server counts rows that are gone', async () => {
    const server = new BillServer(billRows(4));
    server.missingRows = 7;
    const group = newGroup();
    // The total says 17, but there are 10 rows. Bill 4 is held back until a second request brings
    // nothing new, which ends the list.
    expect(await loadAll(group, server, 5)).toEqual(wholeBills(4));
    const { length } = server.asked;
    await group.loadData(server.fetch, false, 5);
    expect(server.asked).toHaveLength(length);
  });

  it.each<[string, (rows: BillRow[]) => BillRow[]]>([
    ['a bill that is gone', (rows) => rows.filter(({ Id }) => Id !== 3)],
    ['a new one', (rows) => [{ Id: 0, Amount: 7 }, ...rows]],
    ['an item more in a bill that is shown', (rows) => [{ Id: 1, Amount: 1 }, ...rows]],
    [
      'one that is gone before the seam, and one that is new behind it',
      (rows) => [...rows.slice(1), { Id: 99, Amount: 7 }],
    ],
    [
      'one that is new before the seam, and one that is gone behind it',
      (rows) => [{ Id: 0, Amount: 7 }, ...rows.slice(0, -1)],
    ],
    [
      'one that has changed places across the seam with another one',
      (rows) => {
        // Both bills have 4 rows, so the total and the rows at the seam stay as they were. The
        // move shows only when bill 2, already given, comes again at the end.
        const [down, up] = [rows.filter(({ Id }) => Id === 2), rows.filter(({ Id }) => Id === 28)];
        return [...up, ...rows.filter(({ Id }) => Id !== 2 && Id !== 28), ...down];
      },
    ],
  ])('gives all bills anew when the rows have moved between two pages: %s', async (_name, change) => {
    // The rows of a bill are all alike, so that only its end tells where it stands.
    const server = new BillServer(Array.from({ length: 120 }, (_, index) => ({ Id: 1 + (index >> 2), Amount: 1 })));
    const group = newGroup();
    // 25 rows are read: bills 1 to 6 and the first row of bill 7, so the seam lies between those
    // two.
    let shown = (await group.loadData(server.fetch, true, 5)).rows;
    server.rows = change(server.rows);
    for (let hasEnded = false; !hasEnded;) {
      const before = server.asked.length;
      const next = await group.loadData(server.fetch, false, 5);
      expect(server.asked.length - before, 'one answer holds all that was there').toBeLessThanOrEqual(2);
      shown = next.isWhole ? next.rows : [...shown, ...next.rows];
      // In a whole list rowsCount leaves out the bills given before, so fewer than 5 means the end
      // there too.
      hasEnded = next.rowsCount < 5;
    }
    const wanted = new Map<number, number>();
    for (const { Id, Amount } of server.rows) wanted.set(Id, (wanted.get(Id) ?? 0) + Number(Amount));
    expect(shown.map(({ Id, Amount }) => [Id, Amount])).toEqual([...wanted]);
  });

  it('says so when rows go on moving, and gives the whole list once they rest', async () => {
    const server = new BillServer(billRows(12));
    const group = new DataGroup<BillRow>(['Id'], ['Amount'], { maxRows: 10 });
    expect((await group.loadData(server.fetch, true, 9)).rows).toEqual(wholeBills(3));
    // Each request finds a new row in front, so a second page can't fit the first, and the call
    // gives up at its third start.
    const fetchMoving: typeof server.fetch = async (...page) => {
      server.rows = [{ Id: 100 + server.asked.length, Amount: 1 }, ...server.rows];
      return server.fetch(...page);
    };
    const moving = await group.loadData(fetchMoving, false, 9);
    expect(moving).toMatchObject({ rows: [], failed: true, message: '列表数据正在变动，请重新加载' });
    server.rows = billRows(12);
    const { rows, isWhole } = await group.loadData(server.fetch, false, 9);
    expect([rows, isWhole]).toEqual([wholeBills(rows.length), true]);
    expect(rows.length).toBeGreaterThan(3);
  });

  it('takes all figures of a bill from one answer, however it has changed since it began', async () => {
    const server = new BillServer(billRows(12));
    const group = newGroup();
    const first = await group.loadData(server.fetch, true, 5);
    // 25 rows were read: bill 7 goes on behind them.
    server.rows = server.rows.map((row) => (row.Id === 7 ? { ...row, Amount: 100 } : row));
    // Bill 7 is read again from its first row: 7 * 100 = 700. Had its 4 old rows been kept, it
    // would be 4 * 7 + 3 * 100 = 328.
    const second = await group.loadData(server.fetch, false, 5);
    expect([...first.rows, ...second.rows][6]).toEqual({ Id: 7, Amount: 700 });
  });

  it('drops what an older run still brings after a reset', async () => {
    const server = new BillServer(billRows(12));
    const group = newGroup();
    await group.loadData(server.fetch, true, 3);
    let answerLate = () => {};
    const late = group.loadData(
      (pageIndex, pageSize) =>
        new Promise((resolve) => (answerLate = () => resolve(server.fetch(pageIndex, pageSize)))),
      false,
      3,
    );
    const filtered = new BillServer(billRows(3));
    // The reset raises the run number before loadAll first waits, so the late answer meets a newer
    // run and is dropped.
    const shown = loadAll(group, filtered, 10);
    answerLate();
    expect(await late).toMatchObject({ ignore: true, rows: [] });
    expect(await shown).toEqual(wholeBills(3));
  });

  it('adds what reads as a number and asks nothing before the first reset', async () => {
    const amounts = ['2.5', 1.25, '', null, '7 t', 'none'];
    const server = new BillServer(amounts.map((Amount) => ({ Id: 1, Amount })));
    const group = newGroup();
    expect((await group.loadData(server.fetch, false, 10)).rows).toEqual([]);
    expect(server.asked).toEqual([]);
    // 2.5 + 1.25 + 7 = 10.75: '7 t' counts with its leading number, while the empty text, null and
    // 'none' add nothing.
    expect((await group.loadData(server.fetch, true, 10)).rows).toEqual([{ Id: 1, Amount: 10.75 }]);
  });
});
