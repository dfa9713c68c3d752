import { DecimalMath, numberText } from './decimal-math';
import { Formatter } from './formatter';
import { readNumber, type Unit } from './read-number';

/** Figures as they stand in the fields of a form: plain texts that can be typed on, never with commas or 万. */

/** A figure that is about to be used: what can't be read, or is missing, counts as 0. */
export const numberOf = (value: unknown): number => readNumber(value) || 0;

export const piecesOf = (value: unknown): number => Math.trunc(numberOf(value));

/** Typed, but no number, as "1..5": nobody means 0 by it. */
export const isUnreadable = (text: string): boolean => text.trim() !== '' && Number.isNaN(readNumber(text));

/** Why a bill can't have what stands in a field, by the field's name; the empty text when it can. */
export function objectionToFigure(label: string, value: unknown, unit: Unit, least = 0): string {
  const text = String(value ?? '').trim();
  const figure = text === '' ? least : readNumber(text, unit);
  if (Number.isNaN(figure)) return `${label}“${text}”不是有效数字`;
  if (figure < least) return `${label}“${text}”不能小于${least}`;
  return unit === '件' && !Number.isInteger(figure) ? `${label}“${text}”必须是整数` : '';
}

/** Writes a text as its field shows it once it is left. What can't be read stays in sight. */
const written =
  (unit: Unit, write: (figure: number) => string, empty = write(0)) =>
  (text: string): string => {
    const figure = readNumber(text, unit);
    if (Number.isNaN(figure)) return text.trim() === '' ? empty : text;
    return write(figure);
  };

const notBelowZero = (write: (figure: number) => string) => (figure: number) => write(Math.max(figure, 0));

export const asPieces = written(
  '件',
  notBelowZero((figure) => numberText(Math.trunc(figure))),
);
export const asTons = written(
  '吨',
  notBelowZero((figure) => Formatter.QuantityToString(figure, 'tostring') || '0'),
);
/** Of one piece, with all its digits. */
export const asWeight = written('吨', notBelowZero(numberText));
export const asCount = written('支', notBelowZero(numberText));
/** A minus stays in sight: whoever takes the price refuses it. */
export const asPrice = written('元', (figure) => Formatter.AmountToString(figure, 'tostring') || '0');
/** With the digits that were typed, and without any when there are none. */
export const asTyped = (unit: Unit) => written(unit, numberText, '');

/** A saved figure as its field shows it. All its digits stay until somebody changes it, and so does a minus. */
const asSaved =
  (format: (text: string) => string) =>
  (value: unknown): string => {
    const figure = numberOf(value);
    const text = format(numberText(figure));
    return numberOf(text) === figure ? text : numberText(figure);
  };

export const savedPrice = asSaved(asPrice);
export const savedTons = asSaved(asTons);

/** Exact to the cent. */
export const amountOf = (price: unknown, tons: unknown): number =>
  DecimalMath.round(DecimalMath.mul(numberOf(price), numberOf(tons)), 2);
