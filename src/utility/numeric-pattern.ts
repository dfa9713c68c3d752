import { toFixed, toUnits } from './decimal-math';

/** One item of a pattern: a place for a digit ("0" always filled, "#" only when needed), the exponent, or a text. */
interface Item {
  kind: '0' | '#' | 'exponent' | 'text';
  text: string;
  /** Stood behind a backslash. */
  isEscaped: boolean;
}

interface Exponent {
  letter: string;
  hasPlus: boolean;
  zeros: string;
}

interface NumericPattern {
  prefix: string;
  whole: Item[];
  fraction: Item[];
  places: number;
  isGrouped: boolean;
  multiplier: number;
  divisor: number;
  exponent: Exponent | null;
  firstZero: number;
  leastDigits: number;
  /** Where the whole part ends once the digits have run out. */
  stopAt: number;
  lastFractionZero: number;
  /** Places only, with the optional ones at both ends: nearly every pattern, and written without a walk over its items. */
  isPlain: boolean;
}

/** The custom patterns behind the letters of the standard formats, with their usual number of places. */
const STANDARD_FORMATS: Record<string, { places: number; pattern: (zeros: string, letter: string) => string }> = {
  C: { places: 2, pattern: (zeros) => `￥,#.${zeros}` },
  D: { places: 1, pattern: (zeros) => zeros },
  P: { places: 2, pattern: (zeros) => `#.${zeros}%` },
  F: { places: 2, pattern: (zeros) => `#.${zeros}` },
  N: { places: 2, pattern: (zeros) => `,#.${zeros}` },
  E: { places: 6, pattern: (zeros, letter) => `#.${zeros}${letter}000` },
};

/** Up to here a number's text has all the digits of the number, so that both ways of writing agree. */
const LARGEST_PLAIN = 1e15;

/** Writes a number. With `signFirst` false, the minus stands behind the escaped texts in front of the digits. */
export type NumberWriter = (value: number, signFirst?: boolean) => string;

const writers = new Map<string, NumberWriter>();

/** The pattern that a format such as "N2" stands for; any other format is a pattern itself. */
function patternSource(format: string): string {
  const letter = format.charAt(0);
  const standard = STANDARD_FORMATS[letter.toUpperCase()];
  if (!standard) return format;
  const places = /^.\d+$/.test(format) ? Number(format.slice(1)) : standard.places;
  return standard.pattern('0'.repeat(places), letter);
}

/** Puts a comma between every three digits of a whole number's text. */
function groupDigits(digits: string): string {
  return digits.length <= 3 ? digits : `${groupDigits(digits.slice(0, -3))},${digits.slice(-3)}`;
}

function parsePattern(source: string): NumericPattern {
  const whole: Item[] = [];
  const fraction: Item[] = [];
  let items = whole;
  let prefix = '';
  let isPrefix = true;
  let multiplier = 1;
  let divisor = 1;
  let isGrouped = false;
  let openCommas = 0;
  let exponent: Exponent | null = null;

  const add = (kind: Item['kind'], text: string, isEscaped = false) => items.push({ kind, text, isEscaped });

  for (let index = 0; index < source.length; index++) {
    const char = source[index];
    const exponentParts: RegExpExecArray | null = exponent ? null : /^([Ee])([+-]?)(0+)/.exec(source.slice(index));
    if (isPrefix && !exponentParts && !'0#,.%‰!@'.includes(char)) {
      prefix += char === '\\' ? (source[++index] ?? '') : char;
      continue;
    }
    isPrefix = false;

    if (exponentParts) {
      exponent = { letter: exponentParts[1], hasPlus: exponentParts[2] === '+', zeros: exponentParts[3] };
      add('exponent', '');
      index += exponentParts[0].length - 1;
    } else if (char === '0' || char === '#') {
      add(char, char);
      if (items === whole) {
        isGrouped ||= openCommas > 0;
        openCommas = 0;
      }
    } else if (char === '.' && items === whole) {
      items = fraction;
    } else if (char === ',') {
      if (items === whole) openCommas++;
    } else if (char === '!') {
      divisor *= 10;
    } else if (char === '@') {
      multiplier *= 10;
    } else if (char === '\\') {
      add('text', source[++index] ?? '', true);
    } else {
      if (char === '%') multiplier *= 100;
      if (char === '‰') multiplier *= 1000;
      add('text', char);
    }
  }

  const wholeKinds = whole.map((item) => item.kind);
  const fractionKinds = fraction.map((item) => item.kind);
  const firstZero = wholeKinds.indexOf('0');
  const lastHash = (firstZero < 0 ? wholeKinds : wholeKinds.slice(0, firstZero)).lastIndexOf('#');
  return {
    prefix,
    whole,
    fraction,
    places: fractionKinds.filter((kind) => kind === '0' || kind === '#').length,
    isGrouped,
    multiplier,
    divisor: divisor * 1000 ** openCommas,
    exponent,
    firstZero,
    leastDigits: firstZero < 0 ? 0 : whole.length - firstZero,
    stopAt: lastHash < 0 ? firstZero : lastHash,
    lastFractionZero: fractionKinds.lastIndexOf('0'),
    isPlain: /^#*0*$/.test(wholeKinds.join('')) && /^0*#*$/.test(fractionKinds.join('')),
  };
}

/** Fills the whole part from the right; digits without a place of their own are written too. */
function writeWhole(pattern: NumericPattern, digits: string, exponentText: string): string {
  let left = digits.length;
  let written = 0;
  let isCommaDue = false;
  let result = '';
  const write = (text: string, isDigit = true) => {
    result = text + (isCommaDue ? ',' : '') + result;
    if (isDigit) written++;
    isCommaDue = isDigit && pattern.isGrouped && written % 3 === 0;
  };

  for (let index = pattern.whole.length - 1; index >= 0; index--) {
    if (left === 0 && index < pattern.stopAt) break;
    const { kind, text } = pattern.whole[index];
    if (kind === 'text') write(text, false);
    else if (kind === 'exponent') write(exponentText, false);
    else if (left > 0) write(digits[--left]);
    else if (kind === '0' || (pattern.firstZero >= 0 && index > pattern.firstZero)) write('0');
  }
  while (left > 0) write(digits[--left]);
  return result;
}

function writeFraction(pattern: NumericPattern, digits: string, exponentText: string): string {
  let used = 0;
  let hasDigit = false;
  let result = '';
  pattern.fraction.forEach(({ kind, text }, index) => {
    if (kind === 'exponent') {
      result += exponentText;
      return;
    }
    let written = text;
    if (kind !== 'text') {
      const padding = kind === '0' || index < pattern.lastFractionZero ? '0' : '';
      written = digits[used++] ?? padding;
    }
    hasDigit ||= /\d/.test(written);
    result += written;
  });
  return hasDigit ? `.${result}` : result;
}

/** Whole-number arithmetic on a plain pattern: every row of a list holds several such numbers. */
function writePlain(pattern: NumericPattern, units: number, scale: number): string {
  const whole = Math.floor(units / scale);
  let text = String(whole);
  if (text.length < pattern.leastDigits) text = text.padStart(pattern.leastDigits, '0');
  if (pattern.isGrouped && text.length > 3) text = groupDigits(text);

  let fraction = units - whole * scale;
  let places = pattern.places;
  while (places > pattern.lastFractionZero + 1 && fraction % 10 === 0) {
    fraction /= 10;
    places--;
  }
  return places === 0 ? text : `${text}.${String(fraction).padStart(places, '0')}`;
}

function writeItems(pattern: NumericPattern, value: number, signFirst: boolean): string {
  let scaled = value;
  let exponentText = '';
  if (pattern.exponent) {
    const { letter, hasPlus, zeros } = pattern.exponent;
    const exponent = scaled ? Math.floor(Math.log10(Math.abs(scaled))) : 0;
    exponentText = letter + (hasPlus && exponent >= 0 ? '+' : '') + numberWriter(zeros)(exponent);
    scaled /= 10 ** exponent;
  }

  const [, sign, wholeDigits, fractionDigits] = /^(-?)([^.]*)\.?(.*)$/.exec(toFixed(scaled, pattern.places))!;
  // Escaped texts in front of the first "0" stand once more before the number.
  const lead = pattern.whole
    .slice(0, Math.max(pattern.firstZero, 0))
    .map((item) => (item.isEscaped ? item.text : ''))
    .join('');
  const whole = writeWhole(pattern, wholeDigits, exponentText);
  const signed = signFirst ? sign + lead + whole : lead + sign + whole;
  return pattern.prefix + signed + writeFraction(pattern, fractionDigits, exponentText);
}

/**
 * The writer of a standard format such as "N2" or of a pattern such as "#,##0.00". In a pattern "%" and "‰" scale the
 * value up, "!" divides it by ten, "@" multiplies it by ten, and a comma behind the last digit divides it by 1000.
 */
export function numberWriter(format: string): NumberWriter {
  const known = writers.get(format);
  if (known) return known;

  const pattern = parsePattern(patternSource(format));
  const { places } = pattern;
  const scale = 10 ** places;
  const writer: NumberWriter = (value, signFirst = true) => {
    const scaled = ((value || 0) * pattern.multiplier) / pattern.divisor;
    const units = toUnits(Math.abs(scaled), places);
    if (!pattern.isPlain || units >= LARGEST_PLAIN) return writeItems(pattern, scaled, signFirst);
    const sign = scaled < 0 && units > 0 ? '-' : '';
    return pattern.prefix + sign + writePlain(pattern, units, scale);
  };
  writers.set(format, writer);
  return writer;
}
