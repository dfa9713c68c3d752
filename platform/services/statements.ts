/*
 * Works out the operating reports: what is owed in both directions, the stock, the bank balances
 * and a summary of them in one row. Each report takes the books or the call and returns a function
 * of the values asked, which is registered as a view. Most follow one pattern: fits drops the rows
 * that weren't asked for, groupBy gathers the rest, and each group becomes a row with its sums.
 * The summary draws on the same open items and available stock as the detailed reports, which
 * keeps their totals in step.
 */
import { type ActCall, erp, query } from '../erp/erp';
import type { Row } from '../erp/query';
import { type Direction, isInLedger, type OpenItem, openItems, settlementCentreOf } from '../world/balances';
import { bankAccounts } from '../world/bank-accounts';
import { dayOf } from '../world/day';
import { rounded, sumOf } from '../world/figures';
import { findFirm } from '../world/firms';
import { AGENT_SETTLEMENTS } from '../world/lists';
import { payments } from '../world/payments';
import { profitRows } from '../world/profits';
import { findProject } from '../world/projects';
import { stockRows } from '../world/stock';
import type { Books } from '../world/table';

/** The values of a table function; what isn't set wasn't sent. */
type Asked = Record<string, unknown>;

/**
 * Zero and false count as asked. In fits, both sides are compared as text and whole: "1,3" fits 3,
 * but "13" doesn't.
 */
const isAsked = (value: unknown): boolean => value != null && value !== '';
/** The value is one of those asked for, which come joined with ",", or nothing was asked. */
const fits = (asked: unknown, value: unknown): boolean =>
  !isAsked(asked) || String(asked).split(',').includes(String(value));
/**
 * Cuts "2026-03-18 23:59:59" down to "2026-03-18". Days in this form sort as text in the order of
 * time, so they can be compared directly.
 */
const dayOfText = (value: unknown, fallback: string): string =>
  isAsked(value) ? String(value).slice(0, 10) : fallback;

/**
 * A Map compares arrays and objects by identity, so a key of several parts has to be joined into a
 * text first. Groups keep the order of their first rows and are never empty, which is why callers
 * may use group[0].
 */
function groupBy<T>(rows: readonly T[], keyOf: (row: T) => unknown): T[][] {
  const groups = new Map<unknown, T[]>();
  for (const row of rows) {
    const key = keyOf(row);
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  return [...groups.values()];
}

const balanceOf = (items: readonly OpenItem[]) => sumOf(items, (one) => one.Amount);

/** 1 above zero, 2 zero, 3 below it. */
const stateOf = (balance: number): number => (balance > 0 ? 1 : balance < 0 ? 3 : 2);

/** What is open with each partner, or for each project, at the end of the period. */
function balances(books: Books, direction: Direction, asked: Asked, keyOf: (item: OpenItem) => unknown) {
  // The begin matters only for whether something was paid; what is open is counted up to the end,
  // whenever it arose. Left out, it is the empty text, which sorts before every day.
  const begin = dayOfText(asked['beginDate'], '');
  const end = dayOfText(asked['endDate'], dayOf(books.platform));
  // Payments are keyed by the same function as the open items, so that a group can be looked up
  // here. The filters below don't narrow this set.
  const paidNow = new Set(
    payments(books)
      .filter((one) => one.Kind === direction && one.Day >= begin && one.Day <= end)
      .map((one) => keyOf({ ...one })),
  );
  // Receivables and payables name the same condition differently, such as Seller and buyer; the
  // first that isn't null is used.
  const items = openItems(books, direction, end).filter(
    (one) =>
      fits(asked['CustomerId'] ?? asked['supplierId'], one.SettlementId) &&
      fits(asked['ProjectId'], one.ProjectId) &&
      fits(asked['CompanyId'], one.CompanyId) &&
      fits(asked['IsAudit'] ?? asked['IsAR'], one.IsAR) &&
      fits(asked['teamId'], one.TeamId) &&
      fits(asked['Seller'] ?? asked['buyer'], one.Person) &&
      fits(asked['SettlementCenterId'], settlementCentreOf(one.ProjectId) ?? -1),
  );
  // Both states concern the whole group and so can't be tested on single items: 500 and -500 leave
  // a balance of 0, which is state 2, though neither item is zero. RecPayState 1 asks for groups
  // with a payment in the period, 2 for those without.
  return groupBy(items, keyOf)
    .map((group) => ({
      first: group[0],
      balance: balanceOf(group),
      ledger: balanceOf(group.filter(isInLedger)),
      hasPaid: paidNow.has(keyOf(group[0])),
    }))
    .filter(
      (one) => fits(asked['BalanceState'], stateOf(one.balance)) && fits(asked['RecPayState'], one.hasPaid ? 1 : 2),
    );
}

const BY_PROJECT = '3';

/**
 * Names come from the group's first item. A project with items of several legal bodies therefore
 * shows only the first body, while ye2 covers all of them and cwye2 the part that is in the
 * ledger.
 */
const receivables = (books: Books) => (asked: Asked) => {
  const isByProject = String(asked['GroupType']) === BY_PROJECT;
  return balances(books, 'in', asked, (one) => (isByProject ? one.ProjectId : one.SettlementId)).map(
    ({ first, balance, ledger }) => ({
      CustomerId: first.SettlementId,
      CustomerName: findFirm(first.SettlementId)?.text ?? '',
      ProjectName: isByProject ? (findProject(first.ProjectId)?.text ?? '') : '',
      CompanyName: findFirm(first.CompanyId)?.text ?? '',
      ye2: balance,
      cwye2: ledger,
    }),
  );
};

/**
 * Grouped by partner whatever GroupType says, unlike the receivables.
 */
const payables = (books: Books) => (asked: Asked) =>
  balances(books, 'out', asked, (one) => one.SettlementId).map(({ first, balance, ledger }) => ({
    SupplierName: findFirm(first.SettlementId)?.text ?? '',
    QmBalanceAmount: balance,
    QmFinanceBalanceAmount: ledger,
  }));

// ---- stock ----------------------------------------------------------------------------------------------------------

type StockRow = ReturnType<typeof stockRows>[number];

/**
 * Each key is joined into one text, since groupBy would put every array into a group of its own. 9
 * tells lots apart by goods, length and origin, 8 by lot number and warehouse, 7 by legal body and
 * product.
 */
const STOCK_GROUPS: Record<string, (lot: StockRow) => unknown> = {
  '9': (lot) => [lot.ProductName, lot.MaterialName, lot.SpecificationName, lot.Length, lot.OriginName].join(),
  '8': (lot) => [lot.StockNumber, lot.WarehouseName].join(),
  '7': (lot) => [lot.CompanyName, lot.ProductName].join(),
};

/** What can be sold; frozen lots can't. */
const availableStock = (books: Books) => stockRows(books).filter((lot) => lot.Available === 2);

const stockCount = (books: Books) => (asked: Asked) => {
  const lots = availableStock(books).filter(
    (lot) =>
      fits(asked['WarehouseId'], lot.WarehouseId) &&
      fits(asked['OriginId'], lot.Origin) &&
      fits(asked['Length'], lot.Length) &&
      fits(asked['CompanyId'], lot.CompanyId) &&
      fits(asked['SpecificationsId'], lot.SpecificationsId) &&
      fits(asked['ProductNameId'], lot.ProductNameId),
  );
  // An unknown or missing GroupType groups like 9. Only the two sums speak for the whole group;
  // the other columns are those of its first lot, so under 7 the warehouse shown is just one of
  // possibly several.
  return groupBy(lots, STOCK_GROUPS[String(asked['GroupType'])] ?? STOCK_GROUPS['9']).map((group) => ({
    ...group[0],
    ProductSpecMaterial: [group[0].ProductName, group[0].SpecificationName, group[0].MaterialName].join(' '),
    StockQuantity: sumOf(group, (one) => one.Quantity),
    StockUnitNumber: sumOf(group, (one) => one.UnitNumber),
  }));
};

// ---- money in the bank ----------------------------------------------------------------------------------------------

/** By account and company, by company, by account. */
const ACCOUNT_GROUPS: Record<string, (one: { AccountName: string; CompanyName: string }) => string> = {
  '1': (one) => `${one.AccountName} ${one.CompanyName}`,
  '2': (one) => one.CompanyName,
  '3': (one) => one.AccountName,
};
/**
 * Asks for the accounts that aren't listed, which all appear under the name 其他.
 */
const OTHER_ACCOUNTS = '-1';

/**
 * Takes the whole call and not just the books, because one condition comes in the JSON beside the
 * function's values.
 */
const accountBalances = (call: ActCall) => (asked: Asked) => {
  const end = dayOfText(asked['endDate'], dayOf(call.platform));
  // Accounts are opened and closed, not companies: the condition has to hold before they are put together.
  const conditions: Row[] = call.json.Wheres?.SubSqlWhere ?? [];
  // If the condition isn't there, this is undefined, and fits lets open and closed accounts
  // through.
  const IsEnabled = conditions.find((one) => one['LExp'] === 'IsEnabled')?.['RExp'];
  const rows = bankAccounts(call)
    .filter((one) => fits(IsEnabled, Number(one.IsEnabled)) && fits(asked['CompanyId'], one.CompanyId))
    .filter((one) => fits(asked['BankAccountId'], one.isListed ? one.value : OTHER_ACCOUNTS))
    .map((one) => {
      // A balance needs every payment up to the end, so a begin date plays no part: an opening
      // 1000 with 300 in and 120 out gives 1180.
      const moved = payments(call).filter((payment) => payment.AccountId === one.value && payment.Day <= end);
      return {
        AccountName: one.isListed ? one.text : '其他',
        CompanyName: findFirm(one.CompanyId)?.text ?? '',
        IsEnabled: Number(one.IsEnabled),
        qmAmount: rounded(one.opening + sumOf(moved, ({ Kind, Amount }) => (Kind === 'in' ? Amount : -Amount))),
      };
    });
  // IsEnabled is taken from the first account of a group, so filtering by it after this step would
  // judge the others by that one.
  return groupBy(rows, ACCOUNT_GROUPS[String(asked['CapitalAccount'])] ?? ACCOUNT_GROUPS['3']).map((group) => ({
    ...group[0],
    qmAmount: sumOf(group, (one) => one.qmAmount),
  }));
};

// ---- all of it in one row -------------------------------------------------------------------------------------------

const summary = (books: Books) => (asked: Asked) => {
  // Keys are case-sensitive, and this report is asked with BeginDate and companyId where the
  // others read beginDate and CompanyId.
  const [begin, end] = [dayOfText(asked['BeginDate'], ''), dayOfText(asked['EndDate'], dayOf(books.platform))];
  // The firm is passed in separately because sales keep it as CustomerId and open items as
  // SettlementId.
  const isMeant = (one: { ProjectId: number | null; CompanyId: number }, firm: unknown) =>
    fits(asked['SettlementId'], firm) &&
    fits(asked['projectId'], one.ProjectId) &&
    fits(asked['companyId'], one.CompanyId);
  // The end is compared with the day alone: "2026-03-18 08:00" sorts after "2026-03-18", so a time
  // of day would drop the last day's sales. At the begin a longer text sorts later anyway and
  // needs no cut.
  const sold = profitRows(books).filter(
    (one) => one.BilledDate >= begin && one.BilledDate.slice(0, 10) <= end && isMeant(one, one.CustomerId),
  );
  const profit = sumOf(sold, (one) => one.SellPurchaseProfit);
  // The average profit is per ton and rounded to two digits, so 1000 over 3 tons gives 333.33.
  // Without any tons it is 0, which avoids dividing by zero.
  const tons = sumOf(sold, (one) => one.CostQuantity);
  // As in the detailed reports, the begin doesn't limit what is open.
  const open = (direction: Direction) =>
    openItems(books, direction, end).filter((one) => isMeant(one, one.SettlementId));
  // Stock has no period: whatever dates are asked, these are the lots in the books now, narrowed
  // by company alone.
  const lots = availableStock(books).filter((one) => fits(asked['companyId'], one.CompanyId));
  return [
    {
      SellPurchaseProfit: profit,
      AvgProfit: tons ? Math.round((profit / tons) * 100) / 100 : 0,
      PayOutAmount: balanceOf(open('out')),
      PayOutFinanceAmount: balanceOf(open('out').filter(isInLedger)),
      PayInAmount: balanceOf(open('in')),
      PayInFinanceAmount: balanceOf(open('in').filter(isInLedger)),
      StockQuantity: sumOf(lots, (one) => one.Quantity),
      StockUnitNumber: sumOf(lots, (one) => one.UnitNumber),
    },
  ];
};

/**
 * One right opens all the reports. Its query acts read the views below, while the list of
 * settlement centres is answered directly, with the entry for no agent put first.
 */
export default erp('kvrp', {
  'Mobile.OperationSummary.Query': {
    acts: {
      'Mobile.OperationSummary.Client.Query': query,
      'Reports.StockCountReport.List': query,
      'Reports.PurchaseBillSummaryReport.List': query,
      'Reports.SellBillSummaryReport.List': query,
      'Report.SellPurchaseProfitReport.List': query,
      'Reports.CapitalAccountSummaryReport.List': query,
      'SettlementCenter.Enum.List': () => [{ value: 'ISNULL', text: '无代理', pinyin: 'wdl' }, ...AGENT_SETTLEMENTS],
    },
    views: {
      fn_MobileSummaryData: summary,
      fn_StockCountReport: stockCount,
      fn_PurchaseBillSummaryReport: payables,
      fn_SellBillSummaryReport: receivables,
      VSellPurchaseProfit: profitRows,
      fn_CapitalAccountSummaryReport: accountBalances,
    },
  },
});
