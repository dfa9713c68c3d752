/*
 * Calculates the sales, receipts, receivables and warning lamps of the dashboards from a company's
 * books. Each view calls readBooks and gets back the sales and a function, figures, that sums up
 * whatever partners and period it is asked for. Open items are passed in separately, because they
 * depend on the day at which the balance is cut. The summary builds on the project list, so its
 * counts of projects and red lamps agree with that list.
 */
import { erp, query } from '../erp/erp';
import { type OpenItem, openItems } from '../world/balances';
import { dayOf, daysAfter } from '../world/day';
import { rounded, sumOf } from '../world/figures';
import { findFirm } from '../world/firms';
import { payments } from '../world/payments';
import { profitRows } from '../world/profits';
import { findProject } from '../world/projects';
import type { Books } from '../world/table';

type Asked = Record<string, unknown>;
type Party = { SettlementId: number; ProjectId: number | null };

const RED = 3;
const YELLOW = 2;
const GREEN = 1;
/**
 * A higher value is worse, and a limit belongs to the worse colour: with limits 2 and 3, 2.5 is
 * yellow and 3 is red.
 */
const lamp = (value: number, yellowFrom: number, redFrom: number): number =>
  value >= redFrom ? RED : value >= yellowFrom ? YELLOW : GREEN;

/**
 * Rounded to two decimals, and 0 when there is nothing to divide by.
 */
const share = (part: number, whole: number): number => (whole ? Math.round((part / whole) * 100) / 100 : 0);

/** A bill is in grace as long as its project's credit months run. What was paid beyond all bills isn't overdue either. */
function isInGrace({ Day, ProjectId }: OpenItem, today: string): boolean {
  const months = findProject(ProjectId)?.CreditMonths ?? 0;
  // A month counts as 30 days and the last day still belongs to the grace: with 2 months, a bill
  // of 2026-01-10 is in grace up to 2026-03-11.
  return !Day || daysAfter(Day, months * 30) >= today;
}

/** Everything that the dashboards need of a company's books, read once for a reply. */
function readBooks(books: Books) {
  // Sales get the field names of payments and open items, so that one filter fits all three.
  const sold = profitRows(books).map((one) => ({
    ...one,
    SettlementId: one.CustomerId,
    Day: one.BilledDate.slice(0, 10),
  }));
  const received = payments(books).filter((one) => one.Kind === 'in');

  /** The figures of some partners: sales and receipts from the first to the last day, receivables as of the last. */
  const figures = (isMeant: (one: Party) => boolean, from: string, until: string, open: readonly OpenItem[]) => {
    // Days are compared as text, so an empty first day lies before all others and means from the
    // beginning.
    const isWithin = (one: Party & { Day: string }) => one.Day >= from && one.Day <= until && isMeant(one);
    const sales = sold.filter(isWithin);
    // Open items aren't cut by day here: the caller has to pass those as of the last day.
    const owed = open.filter(isMeant);
    const SellQuantity = sumOf(sales, (one) => one.CostQuantity);
    const SellAmount = sumOf(sales, (one) => one.SellAmount);
    // Credit months weighted by amount: 100 at 3 months and 300 at 1 month make 600 / 400 = 1.5.
    const credit = sumOf(sales, (one) => one.SellAmount * (findProject(one.ProjectId)?.CreditMonths ?? 0));
    const CurrentReceivable = sumOf(owed, (one) => one.Amount);
    const InGraceReceivable = sumOf(
      owed.filter((one) => isInGrace(one, until)),
      (one) => one.Amount,
    );
    return {
      SellQuantity,
      SellAmount,
      PaymentAmount: sumOf(received.filter(isWithin), (one) => one.Amount),
      GrossProfit: share(
        sumOf(sales, (one) => one.SellPurchaseProfit),
        SellQuantity,
      ),
      SellCreditMonth: share(credit, SellAmount),
      CurrentReceivable,
      InGraceReceivable,
      OutGraceReceivable: rounded(CurrentReceivable - InGraceReceivable),
    };
  };
  return { sold, figures };
}

const isOf =
  ({ customerId, projectId }: Asked) =>
  (one: Party): boolean =>
    (!customerId || one.SettlementId === Number(customerId)) && (!projectId || one.ProjectId === Number(projectId));

function projectList(books: Books, asked: Asked) {
  const today = dayOf(books.platform);
  const { sold, figures } = readBooks(books);
  const open = openItems(books, 'in', today);
  // Sales decide which projects are listed; one with payments but no sale doesn't appear.
  const ids = new Set(sold.filter(isOf(asked)).map((one) => one.ProjectId));
  // What is sold without a project belongs to none.
  const projects = [...ids].flatMap((id) => findProject(id) ?? []);
  return projects.map((project) => {
    const ProjectId = project.value;
    const own = figures((one) => one.ProjectId === ProjectId, '', today, open);
    // A low profit is the bad one, so value and limits are negated: 50 per ton is green, 40
    // yellow, 30 red. The overdue share is rounded first, so 0.4 % becomes 0 and stays green.
    return {
      ProjectId,
      ProjectName: project.text,
      CustomerName: findFirm(project.customer)?.text ?? '',
      AreaName: project.AreaName,
      ...own,
      GrossProfitWarning: lamp(-own.GrossProfit, -45, -30),
      ClearingWarning: lamp(share(own.OutGraceReceivable, own.CurrentReceivable), 0.01, 0.3),
      CreditMonthWarning: lamp(own.SellCreditMonth, 2, 3),
    };
  });
}

const customerList = (books: Books) => () => {
  const today = dayOf(books.platform);
  const { sold, figures } = readBooks(books);
  const open = openItems(books, 'in', today);
  return [...new Set(sold.map((one) => one.CustomerId))].map((CustomerId) => ({
    CustomerId,
    CustomerName: findFirm(CustomerId)?.text ?? '',
    ...figures((one) => one.SettlementId === CustomerId, '', today, open),
  }));
};

const summary = (books: Books) => (asked: Asked) => {
  const today = dayOf(books.platform);
  const { sold, figures } = readBooks(books);
  const projects = projectList(books, asked);
  return [
    {
      ...figures(isOf(asked), '', today, openItems(books, 'in', today)),
      ProjectCount: projects.length,
      CustomerCount: new Set(sold.filter(isOf(asked)).map((one) => one.CustomerId)).size,
      GrossProfitWarning3Count: projects.filter((one) => one.GrossProfitWarning === RED).length,
    },
  ];
};

/** One row for each month that the period touches, also for one without sales. */
const months = (books: Books) => (asked: Asked) => {
  const { sold, figures } = readBooks(books);
  // Without a given start the first sale row sets it. With no sales either it stays empty, and the
  // loop doesn't run.
  const begin = String(asked['begin'] || sold[0]?.Day || '').slice(0, 10);
  const end = String(asked['end'] || dayOf(books.platform)).slice(0, 10);
  const rows = [];
  for (let first = `${begin.slice(0, 7)}-01`; begin && first <= end;) {
    // 31 days after the first of a month always fall into the next month, whose first day is then
    // taken.
    const next = `${daysAfter(first, 31).slice(0, 7)}-01`;
    const last = daysAfter(next, -1);
    // The outer months are cut to the period: 2026-01-15 to 2026-03-10 gives 15 to 31 January, all
    // of February and 1 to 10 March.
    const until = last < end ? last : end;
    const from = first < begin ? begin : first;
    // Receivables and their grace are those at the end of this month, not today's.
    rows.push({ BilledMonth: first, ...figures(isOf(asked), from, until, openItems(books, 'in', until)) });
    first = next;
  }
  return rows;
};

export default erp('analysis', {
  'Mobile.CockpitReport.Query': {
    acts: { 'Mobile.CockpitReport.Query': query },
    views: {
      fn_TenantProjectSummaryCockpit: summary,
      fn_TenantProjectMonthlySummaryCockpit: months,
      fn_TenantProjectListCockpit: (call) => (asked) => projectList(call, asked),
      fn_TenantCustomerListCockpit: customerList,
    },
  },
});
