import { companyTable } from './table';

/** Money that has come in from a customer or gone out to a supplier. */
export interface Payment {
  Id: number;
  Day: string;
  Kind: 'in' | 'out';
  /** See `bank-accounts.ts`. */
  AccountId: number;
  /** The legal body that was paid, or has paid. */
  CompanyId: number;
  /** The customer or supplier. */
  SettlementId: number;
  ProjectId: number | null;
  /** The company's own bill that was paid with it; none for an advance and the like. */
  BillId: number | null;
  Amount: number;
}

export const payments = companyTable<Payment>();
