import type { SalesOrderContent, SalesOrderHeader, SalesOrderInsertedRow } from './sales-order.service';

/** The state of an order for which nothing is sold any more. */
export const CLOSED = 5;

/** The ids of an item's origins as texts. */
export const originsOf = (joined: string | null | undefined): string[] => (joined ? joined.split(',') : []);

/** An order as the ERP takes it: its items without origins, with them, and the origins alone. */
export function toOrderContent(rows: readonly SalesOrderInsertedRow[], header: SalesOrderHeader): SalesOrderContent {
  return {
    OrderItems: rows.map(({ SpecificationsId, MaterialId, Length, UnitNumber, Quantity, Price, Amount }) => ({
      SpecificationsId,
      MaterialId,
      Length,
      UnitNumber: UnitNumber || 0,
      Quantity: Quantity || 0,
      Price: Price || 0,
      Amount: Amount || 0,
    })),
    insertedrows: rows.map(({ SpecificationsId, MaterialId, Origin, Length, UnitNumber, Quantity, Price, Amount }) => ({
      SpecificationsId,
      MaterialId,
      Origin,
      Length,
      UnitNumber,
      Quantity,
      Price,
      Amount,
    })),
    OrderItemOrigins: rows.map(({ Origin: Origins }, OrId) => ({ OrId, Id: 0, Origins })),
    header,
  };
}
