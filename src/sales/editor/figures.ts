import { Formatter } from '../../utility/formatter';
import { DecimalMath } from '../../utility/decimal-math';
import { readNumber } from '../../utility/read-number';

/** Figures as they stand in the fields of an editor: plain texts that can be typed on, never with commas or 万. */

const toNumber = (value: unknown): number => readNumber(value) || 0;

/** Typed, but no number, as "1..5": nobody means 0 by it. */
export const isUnreadable = (text: string): boolean => text.trim() !== '' && Number.isNaN(readNumber(text));

/** A figure of a row that is about to be used: what can't be read, or is missing, counts as 0. */
export const numberOf = toNumber;

export const piecesOf = (value: unknown): number => Math.trunc(toNumber(value));

const notBelowZero = (text: string): number => Math.max(toNumber(text), 0);

export const asPlainNumber = (text: string): string => String(notBelowZero(text));
export const asPieces = (text: string): string => String(Math.trunc(notBelowZero(text)));
export const asTons = (text: string): string => Formatter.QuantityToString(notBelowZero(text), 'tostring') || '0';
/** A minus stays in sight: whoever takes the price refuses it. */
export const asPrice = (text: string): string => Formatter.AmountToString(toNumber(text), 'tostring') || '0';

/** A saved figure as its field shows it. All its digits stay until somebody changes it, and so does a minus. */
const asSaved =
  (format: (text: string) => string) =>
  (value: unknown): string => {
    const figure = toNumber(value);
    const text = format(String(figure));
    return toNumber(text) === figure ? text : String(figure);
  };

export const savedPrice = asSaved(asPrice);
export const savedTons = asSaved(asTons);

/** Exact to the cent. */
export const amountOf = (price: unknown, tons: unknown): number =>
  DecimalMath.round(DecimalMath.mul(toNumber(price), toNumber(tons)), 2);
