import { DecimalMath } from '../../utility/decimal-math';
import type { NumberValue } from '../../utility/formatter';

/** An item of a bill as the item table shows it. A screen makes it of its own row. */
export interface ItemLine {
  name: string;
  /** Origin, warehouse. */
  place?: string | null;
  price: NumberValue;
  pieces: NumberValue;
  tons: NumberValue;
  amount: NumberValue;
}

export interface ItemTotals {
  pieces: number;
  tons: number;
  amount: number;
}

type Text = string | null | undefined;

/** 螺纹钢/Φ12*9/HRB400E */
export function productText(product: Text, specification: Text, length?: Text, material?: Text): string {
  const size = [specification, length].filter(Boolean).join('*');
  return [product, size, material].filter(Boolean).join('/');
}

/** Exact sums, in which pieces are whole and a missing value counts as 0. */
export function sumItems(lines: readonly Pick<ItemLine, keyof ItemTotals>[]): ItemTotals {
  return {
    pieces: DecimalMath.sum(lines.map(({ pieces }) => parseInt(String(pieces), 10))),
    tons: DecimalMath.sum(lines.map(({ tons }) => tons)),
    amount: DecimalMath.sum(lines.map(({ amount }) => amount)),
  };
}
