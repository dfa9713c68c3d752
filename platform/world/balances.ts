import { payments } from './payments';
import { findProject } from './projects';
import { purchaseBills } from './purchase-bills';
import { salesBills } from './sales-bills';
import { rounded, sumOf } from './figures';
import type { Books } from './table';

/** Money that comes in from customers, or goes out to suppliers. */
export type Direction = 'in' | 'out';

/**
 * What is still owed for one bill. A payment that names no bill settles the oldest ones of a partner's project first; what
 * was paid beyond all of them is an item of its own, below zero and without the members that only a bill has.
 */
export interface OpenItem {
  /** The customer or supplier. */
  SettlementId: number;
  ProjectId: number | null;
  CompanyId: number;
  Amount: number;
  Day?: string;
  IsAR?: number;
  TeamId?: number;
  /** Who has sold or bought. */
  Person?: number;
}

/** 2 audited twice, 1 once, 0 not yet. */
export const auditLevel = (bill: { IsAudit: number; IsReaudit: number }): number =>
  bill.IsReaudit ? 2 : bill.IsAudit ? 1 : 0;

/** Who settles accounts for a project; nobody for those that are supplied directly. */
export function settlementCentreOf(projectId: number | null): number | null {
  const project = findProject(projectId);
  return project?.ProjectMode === 2 ? project.agentsettlement : null;
}

function billsOf(books: Books, direction: Direction) {
  return direction === 'in'
    ? salesBills(books).map((bill) => ({ ...bill, SettlementId: bill.CustomerId, Person: bill.Seller }))
    : purchaseBills(books).map((bill) => ({ ...bill, SettlementId: bill.SupplierId, Person: bill.Buyer }));
}

/** Everything that is open at the end of a day. The sum is what was sold less what has come in, or bought less paid. */
export function openItems(books: Books, direction: Direction, until: string): OpenItem[] {
  const accountOf = (one: OpenItem) => [one.SettlementId, one.ProjectId ?? '', one.CompanyId].join();
  const paid = new Map<string, OpenItem>();
  const bills = billsOf(books, direction).filter((bill) => bill.BilledDate.slice(0, 10) <= until);
  const known = new Set(bills.map((one) => one.Id));
  const settledBills = new Set<number>();
  for (const payment of payments(books)) {
    if (payment.Kind !== direction || payment.Day > until) continue;
    if (payment.BillId !== null && known.has(payment.BillId)) {
      settledBills.add(payment.BillId);
      continue;
    }
    const { SettlementId, ProjectId, CompanyId } = payment;
    const account = accountOf(payment);
    const before = paid.get(account)?.Amount ?? 0;
    paid.set(account, { SettlementId, ProjectId, CompanyId, Amount: rounded(before + payment.Amount) });
  }

  const items: OpenItem[] = [];
  for (const bill of bills.sort((one, other) => (one.BilledDate < other.BilledDate ? -1 : 1))) {
    const { SettlementId, ProjectId, CompanyId, TeamId, Person } = bill;
    const amount = sumOf<{ Amount: number }>(bill.items, (one) => one.Amount);
    const rest = paid.get(accountOf({ SettlementId, ProjectId, CompanyId, Amount: 0 }));
    const isPaid = settledBills.has(bill.Id);
    const settled = isPaid ? amount : Math.min(Math.max(rest?.Amount ?? 0, 0), amount);
    if (rest && !isPaid) rest.Amount = rounded(rest.Amount - settled);
    const Amount = rounded(amount - settled);
    const Day = bill.BilledDate.slice(0, 10);
    items.push({ SettlementId, ProjectId, CompanyId, Amount, Day, IsAR: auditLevel(bill), TeamId, Person });
  }
  const beyond = [...paid.values()].filter((one) => one.Amount !== 0);
  return [...items, ...beyond.map((one) => ({ ...one, Amount: -one.Amount }))];
}

/** In the ledger, a bill counts once it is audited. */
export const isInLedger = ({ IsAR }: OpenItem): boolean => IsAR !== 0;
