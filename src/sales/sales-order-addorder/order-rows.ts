import { amountOf, asPieces, asPrice, asTons, piecesOf, savedPrice, savedTons } from '../../utility/figures';
import { originsOf } from '../order-content';
import type { SalesOrderInsertedRow, SalesOrderItem } from '../sales-order.service';

type Id = number | string;

/** One item of an order as it stands in the editor. Its figures are plain texts, empty where nothing was typed. */
export interface SalesOrderEditorRow {
  ProductText: string;
  ProductVal: Id;
  SpecificationText: string;
  SpecificationVal: Id;
  MaterialText: string;
  MaterialVal: Id;
  /** The names of all origins, joined by commas. */
  OriginText: string;
  OriginVal: readonly string[];
  PriceText: string;
  UnitsNumberText: string;
  QuantityText: string;
  LengthText: string;
  Amount: number;
}

export const toOrderRow = (item: SalesOrderItem): SalesOrderEditorRow => ({
  ProductText: item.ProductName,
  ProductVal: item.ProductNameId,
  SpecificationText: item.SpecificationName,
  SpecificationVal: item.SpecificationsId,
  MaterialText: item.MaterialName,
  MaterialVal: item.MaterialId,
  OriginText: item.OriginName,
  OriginVal: originsOf(item.Origin),
  PriceText: savedPrice(item.Price),
  UnitsNumberText: String(piecesOf(item.UnitNumber)),
  QuantityText: savedTons(item.Quantity),
  LengthText: item.Length ?? '',
  Amount: item.Amount,
});

const filled = (text: string): string => (text === '0' ? '' : text);

/** The figures as the list shows them, and the amount that follows from them. */
export function completeOrderRow(row: SalesOrderEditorRow): SalesOrderEditorRow {
  const PriceText = filled(asPrice(row.PriceText));
  const QuantityText = filled(asTons(row.QuantityText));
  const UnitsNumberText = filled(asPieces(row.UnitsNumberText));
  return { ...row, PriceText, QuantityText, UnitsNumberText, Amount: amountOf(PriceText, QuantityText) };
}

export const toInsertedRow = (row: SalesOrderEditorRow): SalesOrderInsertedRow => ({
  SpecificationsId: row.SpecificationVal,
  MaterialId: row.MaterialVal,
  Origin: row.OriginVal,
  Length: row.LengthText,
  UnitNumber: row.UnitsNumberText,
  Quantity: row.QuantityText,
  Price: row.PriceText,
  Amount: row.Amount,
});
