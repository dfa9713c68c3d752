type Numeric = number | string;

const POWERS_OF_TEN = Array.from({ length: 23 }, (_, exponent) => Number(`1e${exponent}`));

const powerOfTen = (places: number) => POWERS_OF_TEN[places] ?? 10 ** places;

/** The value rounded to the places, halves away from zero. */
export function round(value: number, places: number): number {
  const scale = powerOfTen(places);
  const scaled = value * scale;
  return (scaled < 0 ? -Math.round(-scaled) : Math.round(scaled)) / scale;
}

/** The shortest decimal text of a number, also where the language would write an exponent. */
export function numberText(value: number): string {
  const text = String(value);
  const exponentAt = text.indexOf('e');
  if (exponentAt < 0) return text;

  const [, sign, whole, fraction = ''] = /^(-?)(\d+)\.?(\d*)/.exec(text)!;
  const exponent = Number(text.slice(exponentAt + 1));
  return exponent < 0
    ? `${sign}0.${'0'.repeat(-exponent - 1)}${whole}${fraction}`
    : sign + whole + fraction.padEnd(exponent, '0');
}

/**
 * The number rounded to the places, in its shortest text: 1.5 to two places is "1.5".
 * Numbers keep the language's own `toFixed`, on which other libraries rely.
 */
export function toFixed(value: number, places: Numeric = 0): string {
  return numberText(round(value, Number(places) || 0));
}

/** Arithmetic over any number of values, from left to right. Number texts count as their numbers. */
export const DecimalMath = {
  toFixed,

  add: (...values: Numeric[]): number => values.reduce<number>((sum, value) => sum + Number(value), 0),

  mul: (...values: Numeric[]): number => values.reduce<number>((product, value) => product * Number(value), 1),

  sub: (first: Numeric, ...others: Numeric[]): number =>
    others.reduce<number>((rest, value) => rest - Number(value), Number(first)),

  div: (first: Numeric, ...others: Numeric[]): number =>
    others.reduce<number>((rest, value) => rest / Number(value), Number(first)),

  /** Rounds halves towards positive infinity, unlike `toFixed`. */
  roundEx(value: number, places: Numeric = 0): number {
    if (!value) return value;
    const scale = powerOfTen(Number(places) || 0);
    return Math.round(value * scale) / scale;
  },
};
