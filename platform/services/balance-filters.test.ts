/*
 * Holds the balance reports of StatementReportService, in both directions, against sums taken
 * straight from the books of a platform created for the test. Each filter in the list of cases
 * goes to the service beside a predicate on open items, and the footer has to equal the sum of the
 * items that the predicate keeps. The unfiltered report is read first, because later checks
 * measure against it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { isSuccess } from '../../src/core/response';
import { StatementReportService } from '../../src/reports/statement-report.service';
import { askPlatform } from '../asked';
import { createPlatform, type Platform } from '../server';
import { type OpenItem, openItems, settlementCentreOf } from '../world/balances';
import { sumOf } from '../world/figures';
import { booksOf } from '../world/table';

let platform: Platform;
beforeAll(async () => {
  // Today is the last day of the period in ALL and the default of open(), so report and books are
  // cut at the same day.
  platform = await createPlatform({ today: '2026-03-18' });
  // The service is declared further down, but hooks run after the whole module has been evaluated,
  // so it exists by then.
  askPlatform(service, platform);
});
afterAll(() => platform.close());

const service = new StatementReportService();

const ALL = {
  DateStart: '2026-03-11 00:00:00',
  DateEnd: '2026-03-18 23:59:59',
  CustomerId: '',
  ProjectId: '',
  CompanyId: '',
  LaterBalance: '',
  Approve: '',
  ReceiptState: '',
  Team: '',
  Seller: '',
  Buyer: '',
  AgencyClearing: '',
  SortType: '',
  Group: '2',
};

/** What stands in the rows, and the total above them. */
const STATEMENTS = {
  async in(filter: Partial<typeof ALL>) {
    const reply = await service.getIncomeInfo({ ...ALL, ...filter }, 1, 100);
    if (!isSuccess(reply)) throw new Error(reply?.message);
    return { rows: reply.data.rows.map((one) => one.ye2), total: reply.data.footer![0].ye2 };
  },
  async out(filter: Partial<typeof ALL>) {
    const reply = await service.getExpendInfo({ ...ALL, ...filter }, 1, 100);
    if (!isSuccess(reply)) throw new Error(reply?.message);
    return { rows: reply.data.rows.map((one) => one.QmBalanceAmount), total: reply.data.footer![0].QmBalanceAmount };
  },
};

test.each(['in', 'out'] as const)('each filter of the balances (%s) leaves what it names', async (direction) => {
  const read = STATEMENTS[direction];
  const open = (until = '2026-03-18') => openItems(booksOf(platform, 1001), direction, until);
  const owed = (items: readonly OpenItem[]) => sumOf(items, (one) => one.Amount);
  const all = await read({});
  expect(all.total).toBe(owed(open()));

  // The sample needs a project with a settlement centre, or filters built from it would carry the
  // text "null".
  const one = open().find((item) => item.Amount > 0 && item.ProjectId && settlementCentreOf(item.ProjectId))!;
  const person = direction === 'in' ? 'Seller' : 'Buyer';
  const centre = settlementCentreOf(one.ProjectId);
  const cases: [Partial<typeof ALL>, (item: OpenItem) => boolean][] = [
    [{ CustomerId: `${one.SettlementId}` }, (item) => item.SettlementId === one.SettlementId],
    [{ ProjectId: `${one.ProjectId}` }, (item) => item.ProjectId === one.ProjectId],
    [{ CompanyId: `${one.CompanyId}` }, (item) => item.CompanyId === one.CompanyId],
    [{ Approve: '0' }, (item) => item.IsAR === 0],
    [{ Approve: '2' }, (item) => item.IsAR === 2],
    [{ Team: `${one.TeamId}` }, (item) => item.TeamId === one.TeamId],
    [{ [person]: `${one.Person}` }, (item) => item.Person === one.Person],
    [{ AgencyClearing: `${centre}` }, (item) => settlementCentreOf(item.ProjectId) === centre],
    [{ AgencyClearing: 'ISNULL' }, (item) => settlementCentreOf(item.ProjectId) === null],
  ];
  for (const [filter, isMeant] of cases) {
    const { rows, total } = await read(filter);
    expect(total, JSON.stringify(filter)).toBe(owed(open().filter(isMeant)));
    expect(sumOf(rows, (amount) => amount)).toBe(total);
    // Without this, a filter that the service ignores could pass if its predicate happened to keep
    // the whole sum.
    expect(total).not.toBe(all.total);
  }

  // The start stays at 2026-03-11, after this end, so the balance has to follow from the end day
  // alone.
  expect((await read({ DateEnd: '2026-02-10 23:59:59' })).total).toBe(owed(open('2026-02-10')));
  const moved = await Promise.all(['1', '2'].map((ReceiptState) => read({ ReceiptState })));
  expect(moved.map(({ rows }) => rows.length)).not.toContain(0);
  expect(sumOf(moved, ({ total }) => total!)).toBe(all.total);
  const states = await Promise.all(['1', '2', '3'].map((LaterBalance) => read({ LaterBalance })));
  // The states 1, 2 and 3 mean balances above, at and below zero. An empty result would give []
  // and fail.
  expect(states.map(({ rows }) => [...new Set(rows.map(Math.sign))])).toEqual([[1], [0], [-1]]);

  // 正序 has the largest first.
  const descending = [...all.rows].sort((first, second) => second - first);
  expect(all.rows).toEqual(descending);
  // reverse() turns the array itself around, so this has to come after the comparison above.
  expect((await read({ SortType: '1' })).rows).toEqual(descending.reverse());
});
