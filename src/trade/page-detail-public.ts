import { type ItemTotals, sumItems } from '../framework/item-table/item-line';
import type { NumberValue } from '../utility/formatter';

/** The audited figures of a bill's item, as the ERP sends them. */
export interface AuditedItem {
  AuditUnitNumber: NumberValue;
  AuditQuantity: NumberValue;
  AuditAmount: NumberValue;
}

/** What the details of bills share beside their frame. */
export const PageDetailPublic = {
  /**
   * The audited sums of all rows, for a bill that merges some of them before it shows them:
   * `<app-item-table isAudited [totals]="bill.auditTotal" …>`. The rows' audited figures are numbers afterwards: whole
   * pieces, and 0 for a missing one.
   */
  countAuditTotal(rows: readonly AuditedItem[]): ItemTotals {
    const figures = rows.map((row) => {
      const own = sumItems([{ UnitNumber: row.AuditUnitNumber, Quantity: row.AuditQuantity, Amount: row.AuditAmount }]);
      Object.assign(row, { AuditUnitNumber: own.UnitNumber, AuditQuantity: own.Quantity, AuditAmount: own.Amount });
      return own;
    });
    return sumItems(figures);
  },
};
