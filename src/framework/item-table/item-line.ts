import { DecimalMath } from '../../utility/decimal-math';
import type { NumberValue } from '../../utility/formatter';

/** The sums of a bill's items; also the figures of one item, under the names that the ERP gives them. */
export interface ItemTotals {
  /** Pieces. */
  UnitNumber: number;
  /** Tons. */
  Quantity: number;
  Amount: number;
}

/** An item of a bill as the item table shows it. A screen makes it of its own row. */
export interface ItemLine extends Record<keyof ItemTotals, NumberValue> {
  name: string;
  /** Origin, warehouse. */
  place?: string | null;
  Price: NumberValue;
}

type Text = string | null | undefined;

/** 螺纹钢/Φ12*9/HRB400E */
export function productText(product: Text, specification: Text, length?: Text, material?: Text): string {
  const size = [specification, length].filter(Boolean).join('*');
  return [product, size, material].filter(Boolean).join('/');
}

/** Exact sums, in which pieces are whole and a missing value counts as 0. */
export function sumItems(items: readonly Record<keyof ItemTotals, NumberValue>[]): ItemTotals {
  return {
    UnitNumber: DecimalMath.sum(items.map(({ UnitNumber }) => parseInt(String(UnitNumber), 10))),
    Quantity: DecimalMath.sum(items.map(({ Quantity }) => Quantity)),
    Amount: DecimalMath.sum(items.map(({ Amount }) => Amount)),
  };
}
