import { signal } from '@angular/core';
import { type ItemTotals, sumItems } from '../framework/item-table/item-line';
import type { NumberValue } from '../utility/formatter';

/** The audited figures of a bill's item, as the ERP sends them. */
export interface AuditedItem {
  AuditUnitNumber: NumberValue;
  AuditQuantity: NumberValue;
  AuditAmount: NumberValue;
}

/** What the details of bills share beside their frame. Each makes its own. */
export class PageDetailPublic {
  private readonly total = signal<ItemTotals | undefined>(undefined);
  private readonly isOpen = signal(false);
  /** The audited sums for the item table of a bill that shows fewer rows than were audited; none before they are counted. */
  readonly auditTotal = this.total.asReadonly();
  /** All contracts are listed, and not their first line alone. */
  readonly isAllContract = this.isOpen.asReadonly();

  /** Adds up the rows, whose audited figures are numbers afterwards: whole pieces, and 0 for a missing one. */
  countAuditTotal(rows: readonly AuditedItem[]): void {
    const figures = rows.map((row) => {
      const own = sumItems([{ UnitNumber: row.AuditUnitNumber, Quantity: row.AuditQuantity, Amount: row.AuditAmount }]);
      Object.assign(row, { AuditUnitNumber: own.UnitNumber, AuditQuantity: own.Quantity, AuditAmount: own.Amount });
      return own;
    });
    this.total.set(sumItems(figures));
  }

  openAllContract(): void {
    this.isOpen.update((isOpen) => !isOpen);
  }
}
