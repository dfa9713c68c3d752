import { DataGroup } from '../../core/data-group';
import { equals, ifAnswered, isIn, type Query, type QueryExpression } from '../../core/query-envelope';

/** Pieces, tons and money. */
export interface OwnBillTotals {
  UnitNumber: number;
  Quantity: number;
  Amount: number;
}

/** What the lists of the company's own sales and purchases have in common. */
export interface OwnBillRow extends OwnBillTotals {
  Id: number;
  BilledDate: string;
  ProjectShortName: string;
  /** The out-warehouse bill has been uploaded. */
  IsTransfered: number;
  IsDeliver: number;
  /** 1 not signed, 2 in part, 3 signed. */
  ReceiptQuantityStare: number;
  IsWarranty: number;
  IsAudit: number;
  AuditUnitNumber: number;
  AuditQuantity: number;
  AuditAmount: number;
}

type StateFilter = Record<
  'IsApprove' | 'IsSendCar' | 'IsOutWarehouseBill' | 'IsSign' | 'IsSignBill' | 'IsOutWarranty',
  string
>;

/** The pages of one list: several rows of the server are one bill. */
export const createOwnBillGroup = <Row extends OwnBillRow>(): DataGroup<Row, OwnBillTotals> =>
  new DataGroup(['Id'], ['UnitNumber', 'Quantity', 'Amount', 'AuditAmount', 'AuditQuantity', 'AuditUnitNumber']);

/** Asks for the sums of all bills that fit: the first row of the footer. */
export const totalsOf = (view: string, wheres: QueryExpression[]): Query<{ Id: number }, OwnBillTotals> => ({
  view,
  wheres,
  pidx: 1,
  psize: 1,
  props: ['Id'],
  sums: ['UnitNumber', 'Quantity', 'Amount'],
});

/** What has been done with the bills. The column of the signed receipt has two names, and lorries two conditions. */
export function stateConditions(
  filter: StateFilter,
  receipt: 'IsReceipt' | 'IsAttachmentReceipt',
  isDeliver = isIn('IsDeliver', filter.IsSendCar),
): (QueryExpression | null)[] {
  return [
    ...auditedAs(filter.IsApprove),
    ifAnswered(isDeliver),
    ifAnswered(isIn('IsTransfered', filter.IsOutWarehouseBill)),
    ifAnswered(isIn('ReceiptQuantityStare', filter.IsSign)),
    ifAnswered(isIn(receipt, filter.IsSignBill)),
    ifAnswered(isIn('IsWarranty', filter.IsOutWarranty)),
  ];
}

/** 已复核 is a choice beside 是 and 否, which then look at the other bills alone. */
function auditedAs(choice: string): QueryExpression[] {
  if (choice === '2') return [equals('IsReaudit', 1)];
  return choice ? [equals('IsReaudit', 0), equals('IsAudit', choice)] : [];
}
