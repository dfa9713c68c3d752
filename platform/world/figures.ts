/** Figures as the ERP keeps them: amounts with two places, tons with three, worked out in whole cents and kilograms. */

export const amountOf = (tons: number, price: number): number =>
  Math.round((Math.round(tons * 1000) * Math.round(price * 100)) / 1000) / 100;

export const tonsOf = (pieces: number, unitWeight: number): number =>
  Math.round((Math.round(pieces * 1000) * Math.round(unitWeight * 1000)) / 1000) / 1000;

export const rounded = (value: number): number => Math.round(value * 1000) / 1000;

/** Sums of amounts, tons and pieces, without what binary fractions add. */
export function sumOf<T>(rows: readonly T[], figure: (row: T) => number): number {
  return rounded(rows.reduce((total, row) => total + figure(row), 0));
}
