import { describe, expect, it } from 'vitest';
import { PagedRows } from './paged-rows';

interface Balance {
  Id: number;
  Amount: number;
}

const SIZE = 20;

const makeRows = (count: number): Balance[] => Array.from({ length: count }, (_, Id) => ({ Id, Amount: 1000 - Id }));

/** A service that may or may not say how many rows there are. */
class BalanceServer {
  readonly asked: [index: number, size: number][] = [];
  isBroken = false;

  constructor(
    public rows: Balance[],
    private readonly isCounted: boolean,
  ) {}

  readonly fetch = async (index: number, size: number) => {
    this.asked.push([index, size]);
    if (this.isBroken) return null;
    const rows = this.rows.slice((index - 1) * size, index * size);
    return this.isCounted ? { status: 0 as const, data: { rows, total: this.rows.length } } : rows;
  };
}

/** Loads to the end as a list does. Before each further page the rows change. */
async function loadAll(server: BalanceServer, change: (rows: Balance[]) => Balance[]): Promise<Balance[]> {
  const pages = new PagedRows<Balance>(['Id']);
  let shown: Balance[] = [];
  for (let isFirst = true; ; isFirst = false) {
    const page = await pages.loadData(server.fetch, isFirst, SIZE);
    shown = page.isWhole ? page.rows : [...shown, ...page.rows];
    if (page.rowsCount < SIZE) return shown;
    server.rows = change(server.rows);
  }
}

const toFront = (rows: Balance[], from: number) => [rows[from], ...rows.slice(0, from), ...rows.slice(from + 1)];
/** He has paid, and owes nothing any more. */
const toEnd = ([first, ...rest]: Balance[]) => [...rest, { ...first, Amount: 0 }];
let lastId = 10_000;
const add = (rows: Balance[], place: number) => [
  ...rows.slice(0, place),
  { Id: ++lastId, Amount: 1 },
  ...rows.slice(place),
];

describe.each([
  ['counts its rows', true],
  ['gives rows alone', false],
])('the rows of a service that %s', (_name, isCounted) => {
  it('come a page with each request; of a long list it holds few known rows, until the end is read as a whole', async () => {
    const server = new BalanceServer(makeRows(150), isCounted);
    expect(await loadAll(server, (rows) => rows)).toEqual(server.rows);
    expect(server.asked).toHaveLength(9);
    expect(server.asked.slice(0, 5)).toEqual([20, 40, 60, 80, 100].map((size) => [1, size]));
    for (const [, size] of server.asked.slice(5, 8)) expect(size).toBeLessThan(1.5 * SIZE);
  });

  it.each<[string, (rows: Balance[]) => Balance[]]>([
    ['one leaves', (rows) => rows.slice(1)],
    ['one comes', (rows) => add(rows, 0)],
    ['one falls to the end', toEnd],
    ['one rises to the top', (rows) => toFront(rows, rows.length - 2)],
    ['one falls while another one rises', (rows) => toFront(toEnd(rows), rows.length - 3)],
    ['one leaves while another one rises', (rows) => toFront(rows.slice(1), rows.length - 3)],
    [
      'one leaves, one falls, one rises and one comes',
      (rows) => add(toFront(toEnd(rows.slice(1)), rows.length - 5), 5),
    ],
  ])('are there once each, in the last order: %s', async (_change, change) => {
    for (const count of [45, 90, 230]) {
      const server = new BalanceServer(makeRows(count), isCounted);
      const shown = await loadAll(server, change);
      expect(shown.map(({ Id }) => Id)).toEqual(server.rows.map(({ Id }) => Id));
    }
  });
});

it('asks again for a page that could not be read, and drops what a new query has overtaken', async () => {
  const server = new BalanceServer(makeRows(30), false);
  const pages = new PagedRows<Balance>(['Id']);
  await pages.loadData(server.fetch, true, SIZE);
  server.isBroken = true;
  expect(await pages.loadData(server.fetch, false, SIZE)).toMatchObject({ failed: true, rows: [] });
  server.isBroken = false;
  const late = pages.loadData(server.fetch, false, SIZE);
  const other = await pages.loadData(server.fetch, true, SIZE);
  expect([(await late).ignore, other.rows.length]).toEqual([true, SIZE]);
  expect(await pages.loadData(server.fetch, false, SIZE)).toMatchObject({ rows: server.rows, rowsCount: 10 });
});
