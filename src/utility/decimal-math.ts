type Numeric = number | string;

const POWERS_OF_TEN = Array.from({ length: 23 }, (_, exponent) => Number(`1e${exponent}`));

const powerOfTen = (places: number) => POWERS_OF_TEN[places] ?? 10 ** places;

/** Moves the decimal point in the number's text. A product of binary fractions may end just below the true one. */
function shiftPoint(value: number, places: number): number {
  const [digits, exponent = '0'] = String(value).split('e');
  return Number(`${digits}e${Number(exponent) + places}`);
}

/** How many units of the last place an amount (not below 0) has, halves rounded up: 1.005 to two places has 101. */
export function toUnits(amount: number, places: number): number {
  const units = amount * powerOfTen(places);
  // Every row of a list comes by here, and only beside a half can the product be rounded to the wrong side.
  const isBesideHalf = Math.abs((units % 1) - 0.5) <= units * 1e-15;
  return Math.round(isBesideHalf && units < Infinity ? shiftPoint(amount, places) : units);
}

/** The value rounded to the places, halves away from zero. */
export function round(value: number, places: number): number {
  const amount = toUnits(Math.abs(value), places) / powerOfTen(places);
  return value < 0 ? -amount : amount;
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

/** A number as whole units of a decimal place. */
interface Exact {
  units: bigint;
  places: number;
}

const ONE: Exact = { units: 1n, places: 0 };

function toExact(value: number): Exact {
  const [digits, exponent = '0'] = String(value).split('e');
  const [whole, fraction = ''] = digits.split('.');
  const units = BigInt(whole + fraction);
  const places = fraction.length - Number(exponent);
  return places < 0 ? { units: units * 10n ** BigInt(-places), places: 0 } : { units, places };
}

const toNumber = ({ units, places }: Exact): number => Number(`${units}e-${places}`);

const unitsAt = ({ units, places }: Exact, wanted: number): bigint => units * 10n ** BigInt(wanted - places);

const MICRO = 1e6;

/** The whole millionths of a number; none when it has further digits or too many. */
function toMicros(value: number): number {
  const micros = Math.round(value * MICRO);
  return micros / MICRO === value && Math.abs(micros) < Number.MAX_SAFE_INTEGER / 2 ? micros : NaN;
}

/** Amounts and tons have few digits, and a list adds thousands of them: they get along without their texts. */
export function plus(one: number, other: number): number {
  const sum = toMicros(one) + toMicros(other);
  if (!Number.isNaN(sum)) return sum / MICRO;
  if (!Number.isFinite(one) || !Number.isFinite(other)) return NaN;
  const [a, b] = [toExact(one), toExact(other)];
  const places = Math.max(a.places, b.places);
  return toNumber({ units: unitsAt(a, places) + unitsAt(b, places), places });
}

const times = (one: Exact, other: Exact): Exact => ({
  units: one.units * other.units,
  places: one.places + other.places,
});

/** What a value of a reply adds to a sum: "2.5" and "2.5 t" count as 2.5, and what is no number as 0. */
export function toAddend(value: unknown): number {
  const number = typeof value === 'number' ? value : parseFloat(String(value));
  return Number.isFinite(number) ? number : 0;
}

/**
 * The one way to reckon with money and tons: exact to the last decimal digit, where plain operators are a cent off at
 * one amount in a hundred. Number texts count as their numbers.
 *
 *     const amount = DecimalMath.round(DecimalMath.mul(row.Quantity, row.Price), 2);
 *     const total = DecimalMath.sum(rows.map((row) => row.Amount));
 */
export const DecimalMath = {
  toFixed,

  /** The number rounded to the places, halves away from zero. */
  round: (value: Numeric, places = 0): number => round(Number(value), places),

  /** The sum of a column as it came: a missing value counts as 0. */
  sum: (values: readonly unknown[]): number => values.reduce<number>((sum, value) => plus(sum, toAddend(value)), 0),

  add: (...values: Numeric[]): number => values.reduce<number>((sum, value) => plus(sum, Number(value)), 0),

  sub: (first: Numeric, ...others: Numeric[]): number =>
    others.reduce<number>((rest, value) => plus(rest, -Number(value)), Number(first)),

  mul(...values: Numeric[]): number {
    const factors = values.map(Number);
    return factors.every(Number.isFinite) ? toNumber(factors.map(toExact).reduce(times, ONE)) : NaN;
  },

  /** The nearest number to the quotient, as 0.3 / 0.1 is 3. */
  div: (first: Numeric, ...others: Numeric[]): number =>
    others.reduce<number>((rest, value) => {
      const divisor = Number(value);
      if (!Number.isFinite(rest) || !Number.isFinite(divisor)) return rest / divisor;
      const [one, other] = [toExact(rest), toExact(divisor)];
      const places = Math.max(one.places, other.places);
      return Number(unitsAt(one, places)) / Number(unitsAt(other, places));
    }, Number(first)),

  /** Rounds halves towards positive infinity, unlike `round`. */
  roundEx(value: number, places: Numeric = 0): number {
    if (!value) return value;
    const count = Number(places) || 0;
    return Math.round(shiftPoint(value, count)) / powerOfTen(count);
  },
};
