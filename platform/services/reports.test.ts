/*
 * Checks that the statements and the cockpit agree when they report on the same books. figures()
 * gathers what the reports say about one subject under one heading, read() calls their views
 * directly without a request, and the tests demand that all values under a heading are equal. A
 * sale then has to move each listed heading by exactly its own amount or quantity.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { Row } from '../erp/query';
import { Platform } from '../server';
import { sell } from '../world/deals';
import { sumOf } from '../world/figures';
import { bodiesOf } from '../world/firms';
import { DIRECT_SALE, salesRows, STOCK_SALE } from '../world/sales-bills';
import { stock } from '../world/stock';
import { type Books, booksOf } from '../world/table';
import cockpit from './cockpit';
import statements from './statements';

/**
 * The day is fixed because both periods below end on it, and the statements fall back on it when
 * no end is asked.
 */
const platform = new Platform({ today: '2026-03-18' });
// The tests sell on one shared platform; without the reset, a later one would start from an
// earlier one's sales.
beforeEach(() => platform.reset());

const PERIOD = { beginDate: '2026-03-11 00:00:00', endDate: '2026-03-18 23:59:59' };
/**
 * The monthly sales of this span are compared with all sales there are, so it has to reach back to
 * the first bill.
 */
const HALF_A_YEAR = { begin: '2025-09-19 00:00:00', end: '2026-03-18 23:59:59' };

function read(books: Books, name: string, asked: Record<string, unknown> = {}): readonly Row[] {
  const views = {
    ...statements.erp?.['Mobile.OperationSummary.Query']?.views,
    ...cockpit.erp?.['Mobile.CockpitReport.Query']?.views,
  };
  // A view gives either rows or a function of the values asked. The json has to be an object, even
  // an empty one, because the account report looks for conditions in it.
  const view = views[name]({ ...books, json: {} } as Parameters<(typeof views)[string]>[0]);
  return typeof view === 'function' ? view(asked) : view;
}
const total = (rows: readonly Row[], column: string) => sumOf(rows, (one) => one[column]);

/** What each report says about the same thing. */
function figures(books: Books) {
  const [summary] = read(books, 'fn_TenantProjectSummaryCockpit');
  const [overview] = read(books, 'fn_MobileSummaryData', { BeginDate: PERIOD.beginDate, EndDate: PERIOD.endDate });
  const projects = read(books, 'fn_TenantProjectListCockpit');
  const customers = read(books, 'fn_TenantCustomerListCockpit');
  // Sales are added up over the months, but a receivable is a balance, so below only the last
  // month's counts.
  const months = read(books, 'fn_TenantProjectMonthlySummaryCockpit', HALF_A_YEAR);
  // 3 groups by project and 2 by customer. Both cut up the same open items, so the sums have to
  // match.
  const income = (GroupType: number) => total(read(books, 'fn_SellBillSummaryReport', { ...PERIOD, GroupType }), 'ye2');
  const stockBy = (GroupType: string) => total(read(books, 'fn_StockCountReport', { GroupType }), 'StockQuantity');
  const bankBy = (CapitalAccount: string) =>
    total(read(books, 'fn_CapitalAccountSummaryReport', { ...PERIOD, CapitalAccount }), 'qmAmount');
  /** As who chooses one legal body after the other reads it. */
  const byBodies = (name: string, column: string) =>
    sumOf(bodiesOf(books.company), ({ value }) => total(read(books, name, { ...PERIOD, CompanyId: value }), column));
  return {
    sold: [
      summary['SellAmount'],
      total(salesRows(books), 'Amount'),
      ...[projects, customers, months].map((rows) => total(rows, 'SellAmount')),
    ],
    owed: [
      summary['CurrentReceivable'],
      sumOf([summary], (one) => one['InGraceReceivable'] + one['OutGraceReceivable']),
      months.at(-1)!['CurrentReceivable'],
      ...[projects, customers].map((rows) => total(rows, 'CurrentReceivable')),
      ...[2, 3].map(income),
      overview['PayInAmount'],
      byBodies('fn_SellBillSummaryReport', 'ye2'),
    ],
    owing: [
      total(read(books, 'fn_PurchaseBillSummaryReport', PERIOD), 'QmBalanceAmount'),
      overview['PayOutAmount'],
      byBodies('fn_PurchaseBillSummaryReport', 'QmBalanceAmount'),
    ],
    stock: [
      ...['9', '8', '7'].map(stockBy),
      overview['StockQuantity'],
      byBodies('fn_StockCountReport', 'StockQuantity'),
    ],
    bank: ['1', '2', '3'].map(bankBy),
    projects: [summary['ProjectCount'], projects.length],
    warnings: [summary['GrossProfitWarning3Count'], projects.filter((one) => one['GrossProfitWarning'] === 3).length],
  };
}

// Each company has books of its own, so agreement in one says nothing about the other.
describe.each([1001, 1002])('the reports of company %i', (id) => {
  test('say the same, before and after a sale out of the stock', () => {
    const books = booksOf(platform, id);
    const before = figures(books);
    for (const [name, values] of Object.entries(before)) {
      // The set of all values must equal the set of the first one, which holds only if no source
      // differs, not even by a rounding remainder.
      expect(new Set(values), name).toEqual(new Set([values[0]]));
      // Reports that all say zero would agree as well and prove nothing.
      expect(values[0], name).not.toBe(0);
    }

    // More than five pieces, so that the lot outlasts the sale of three, and Available 2, because
    // frozen lots can't be sold.
    const lot = stock(books).find((one) => one.UnitNumber > 5 && one.Available === 2)!;
    const { items } = sell(books, {
      BilledDate: '2026-03-18',
      CustomerId: 105,
      ProjectId: 5,
      CompanyId: lot.CompanyId,
      Seller: 10001,
      SubType: STOCK_SALE,
      items: [{ StockId: lot.Id, UnitNumber: 3, Price: 4000 }],
    });
    // Goods leave the stock and the customer owes their price, while nothing changes in what the
    // company owes its suppliers.
    const after = figures(books);
    for (const [name, change] of [
      ['sold', items[0].Amount],
      ['owed', items[0].Amount],
      ['stock', -items[0].Quantity],
      ['owing', 0],
    ] as const) {
      expect(new Set(after[name]), name).toEqual(new Set([after[name][0]]));
      // Differences of sums may carry a tiny binary remainder; two digits tolerate less than
      // 0.005.
      expect(after[name][0] - before[name][0], name).toBeCloseTo(change, 2);
    }
  });
});

test('a sale without a project is no project', () => {
  const books = booksOf(platform, 1001);
  const before = figures(books);
  // Any lot will do: it only describes the goods, and with StockId null the sale names no lot to
  // take them from.
  const [goods] = stock(books);
  sell(books, {
    ...{ BilledDate: '2026-03-18', CustomerId: 105, ProjectId: 0, CompanyId: 1, Seller: 10001, SubType: DIRECT_SALE },
    items: [{ ...goods, StockId: null, UnitNumber: 1, Price: 4000 }],
  });
  // ProjectId 0 must add neither to the count in the summary nor to the rows of the project list.
  expect(figures(books).projects).toEqual(before.projects);
});
