/*
 * Plays a list that is scrolled to its end against a service in memory, whose rows may change
 * between two pages. The rows shown must be those that the service held when last asked, once each
 * and in its order. The service logs each query as "index/size", so the tests also fix how many
 * requests are made and how large they are.
 */
import { describe, expect, it } from 'vitest';
import { PagedRows } from './paged-rows';

interface Balance {
  Id: number;
  Amount: number;
}

const SIZE = 20;

/**
 * The amounts fall as the Ids rise, so the rows start in the order of their amounts.
 */
const makeRows = (count: number): Balance[] => Array.from({ length: count }, (_, Id) => ({ Id, Amount: 1000 - Id }));

/** A service that may or may not say how many rows there are, and gives at most so many at once. */
class BalanceServer {
  readonly asked: string[] = [];
  isBroken = false;
  /** What it knew when it was asked last. */
  answered: Balance[] = [];

  constructor(
    public rows: Balance[],
    private readonly isCounted: boolean,
    private readonly most = Infinity,
  ) {}

  readonly fetch = async (index: number, size: number) => {
    // Logged before the broken case, so failed requests count too.
    this.asked.push(`${index}/${size}`);
    if (this.isBroken) return null;
    // A reference is enough, since the moves make new arrays and leave this one alone.
    this.answered = this.rows;
    // For a single row the index is its place: "20/1" starts at 19, which is the twentieth row.
    const start = (index - 1) * size;
    const rows = this.rows.slice(start, start + Math.min(size, this.most));
    return this.isCounted ? { status: 0 as const, data: { rows, total: this.rows.length } } : rows;
  };
}

/** Loads to the end as a list does. Before each further page the rows change. */
async function loadAll(server: BalanceServer, change = (rows: Balance[]) => rows): Promise<Balance[]> {
  const pages = new PagedRows<Balance>(['Id']);
  let shown: Balance[] = [];
  for (let isFirst = true; ; isFirst = false) {
    const page = await pages.loadData(server.fetch, isFirst, SIZE);
    // A whole answer replaces what is shown, because rows read earlier have moved. Appending it
    // would show them twice.
    shown = page.isWhole ? page.rows : [...shown, ...page.rows];
    // `rowsCount` and not the length of `rows` decides: a whole answer also holds the rows that
    // were there before.
    if (page.rowsCount < SIZE) return shown;
    // The rows change only when another page is to be asked for.
    server.rows = change(server.rows);
  }
}

// "20/1" asks for the twentieth row: does the list still end there?
it.each<[rows: number, isCounted: boolean, most: number, asked: string]>([
  [45, true, Infinity, '1/20 2/20 20/1 3/20 40/1'],
  [45, false, Infinity, '1/20 2/20 20/1 3/20 40/1'],
  [40, true, Infinity, '1/20 2/20 20/1'],
  [40, false, Infinity, '1/20 2/20 20/1 3/20 40/1'],
  [7, true, Infinity, '1/20'],
  [7, false, Infinity, '1/20'],
  [0, true, Infinity, '1/20'],
  [45, true, 20, '1/20 2/20 20/1 3/20 40/1'],
  [45, false, 20, '1/20 2/20 20/1 3/20 40/1'],
  [45, true, 50, '1/20 2/20 20/1 3/20 40/1'],
  [45, true, 15, '1/20 2/15 3/15 30/1'],
])('asks for each page once: %i rows, counted %s, at most %d at once', async (count, isCounted, most, asked) => {
  // With 45 rows and at most 15 at once, the first query brings 15 of 20 wanted, so "2/15" follows
  // within the same call. The next call reads "3/15" and checks row 30 along with it. With 40
  // counted rows the third call asks nothing, as the total is reached.
  const server = new BalanceServer(makeRows(count), isCounted, most);
  expect(await loadAll(server)).toEqual(server.rows);
  expect(server.asked.join(' ')).toBe(asked);
});

it.each<[isCounted: boolean, most: number, asked: string]>([
  [true, Infinity, '1/60'],
  [true, 50, '1/60 3/20'],
  [true, 20, '1/60 2/20 3/20'],
  [false, Infinity, '1/60 3/20'],
  [false, 20, '1/60 2/20 3/20'],
])('asks for all pages of a list anew at once: counted %s, at most %d at once', async (isCounted, most, asked) => {
  const server = new BalanceServer(makeRows(55), isCounted, most);
  const pages = new PagedRows<Balance>(['Id']);
  await pages.loadData(server.fetch, true, SIZE);
  // The first load has taught the list that pages of 20 are to be had. Only the requests of the
  // second one are compared.
  server.asked.length = 0;
  // If 50 of 55 rows come, the rest is sought with pages of 20: "3/20" starts at row 40, and its
  // first ten rows are skipped. Without a total, even 55 rows might be the service's limit, so one
  // more page is needed to find the end.
  expect((await pages.loadData(server.fetch, true, 3 * SIZE)).rows).toEqual(server.rows);
  expect(server.asked.join(' ')).toBe(asked);
});

const toFront = (rows: Balance[], from: number) => [rows[from], ...rows.slice(0, from), ...rows.slice(from + 1)];
/** He has paid, and owes nothing any more. */
const toEnd = ([first, ...rest]: Balance[]) => [...rest, { ...first, Amount: 0 }];
/**
 * Starts far above the Ids of `makeRows`, so that a new row never has the key of a known one.
 */
let lastId = 10_000;
const add = (rows: Balance[], place: number) => [
  ...rows.slice(0, place),
  { Id: ++lastId, Amount: 1 },
  ...rows.slice(place),
];

/**
 * The lengths replace the usual 45, 90 and 230 rows for a move that isn't found in every list.
 */
type Move = [name: string, change: (rows: Balance[]) => Balance[], lengths?: number[]];

const MOVES: Move[] = [
  ['one leaves', (rows) => rows.slice(1)],
  ['one comes', (rows) => add(rows, 0)],
  ['one falls to the end', toEnd],
  ['one leaves while another one comes at the end', (rows) => add(rows.slice(1), rows.length - 1)],
  ['one rises to the top', (rows) => toFront(rows, rows.length - 2)],
  ['one falls while another one rises', (rows) => toFront(toEnd(rows), rows.length - 3)],
  // Found by those that have fallen, as long as they had been seen before.
  [
    'one leaves, one falls, one rises and one comes',
    (rows) => add(toFront(toEnd(rows.slice(1)), rows.length - 5), 5),
    [45, 90],
  ],
];
/** Behind the known rows nothing tells of it. */
const TOLD_BY_TOTAL: Move = ['one leaves while another one rises', (rows) => toFront(rows.slice(1), rows.length - 3)];

describe.each([
  ['counts its rows', true, Infinity],
  ['gives rows alone', false, Infinity],
  ['counts its rows and gives few at once', true, SIZE],
  ['gives few rows alone at once', false, SIZE],
])('the rows of a service that %s', (_name, isCounted, most) => {
  // The move told by the total is left out where there is none. One row leaves the front and
  // another takes its place, so row 20 stays where it was and only the total falls, from 45 to 44.
  it.each(isCounted ? [...MOVES, TOLD_BY_TOTAL] : MOVES)(
    'are there once each, in the last order: %s',
    async (_move, change, lengths = [45, 90, 230]) => {
      for (const count of lengths) {
        const server = new BalanceServer(makeRows(count), isCounted, most);
        const shown = await loadAll(server, change);
        // Compared with `answered` and not `rows`: the rows may change once more before a last
        // call that needs no request.
        expect(shown.map(({ Id }) => Id)).toEqual(server.answered.map(({ Id }) => Id));
      }
    },
  );
});

it('asks again for a page that could not be read, and drops what a new query has overtaken', async () => {
  const server = new BalanceServer(makeRows(30), false);
  const pages = new PagedRows<Balance>(['Id']);
  await pages.loadData(server.fetch, true, SIZE);
  server.isBroken = true;
  expect(await pages.loadData(server.fetch, false, SIZE)).toMatchObject({ failed: true, rows: [] });
  server.isBroken = false;
  // Not awaited on purpose: the reset in the next call must begin while this answer is still under
  // way.
  const late = pages.loadData(server.fetch, false, SIZE);
  const other = await pages.loadData(server.fetch, true, SIZE);
  expect([(await late).ignore, other.rows.length]).toEqual([true, SIZE]);
  // Neither the failed nor the overtaken call has moved the place, so the ten rows behind the
  // first 20 come now.
  expect(await pages.loadData(server.fetch, false, SIZE)).toMatchObject({ rows: server.rows.slice(SIZE) });
});
