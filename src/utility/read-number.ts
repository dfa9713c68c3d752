/** Commas stand between groups of three digits or nowhere. A space may part two figures, so it joins none. */
const figureWith = (unit: string) =>
  new RegExp(String.raw`^([+-]?)\s*([1-9]\d{0,2}(?:,\d{3})+|\d*)(\.\d*)?\s*(?:${unit})?$`, 'i');

/** What people write behind a figure of each kind. */
const FIGURES = {
  '': figureWith(''),
  元: figureWith('元(/吨|/t)?'),
  吨: figureWith('吨|t'),
  件: figureWith('件'),
  支: figureWith('支'),
};
export type Unit = Exclude<keyof typeof FIGURES, ''>;

/** The signs of a Chinese keyboard as plain ones. Its full stop lies on the key of the decimal point. */
export const toPlainText = (text: string): string =>
  text
    .replace(/[！-～]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replaceAll('。', '.')
    .replaceAll('−', '-')
    .trim();

/**
 * The number that somebody has typed or pasted: also "3,850", "３８５０", "38。5" and, with that unit, "3850元". NaN for a
 * text that has none, that can be read in two ways, or that has anything else behind it. A number stays what it is.
 */
export function readNumber(value: unknown, unit: Unit | '' = ''): number {
  if (typeof value === 'number') return value;
  const [, sign = '', whole = '', fraction = ''] = FIGURES[unit].exec(toPlainText(String(value ?? ''))) ?? [];
  return parseFloat(sign + whole.replaceAll(',', '') + fraction);
}
