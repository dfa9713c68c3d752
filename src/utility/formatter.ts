import { DateUtil, type DateValue } from './date-util';
import { numberText, toFixed } from './decimal-math';
import { formatPattern, groupDigits } from './numeric-pattern';

/** How the business texts write a number. Empty stands for "thousandseparatorandunitchange". */
export type NumberMode =
  '' | 'thousandseparatorandunitchange' | 'thousandseparator' | 'thousandseparatorfixdigit' | 'tostring';

export type NumberValue = number | string | null | undefined;

export interface NumberWithUnit {
  num: string;
  unit: string;
}

export interface SplitNumber {
  interger: string;
  digit?: string;
  unit: string;
}

/** A literal text, or a placeholder for an argument. */
type Segment = string | { key: string; format: string };

/** Doubled braces, a placeholder (a doubled "}" belongs to it), or one that is never closed. */
const TEMPLATE_TOKEN = /\{\{|\}\}|\{((?:[^}]|\}\})*)\}(?!\})|\{([^]*)$/g;

const templates = new Map<string, Segment[]>();

function parseTemplate(template: string): Segment[] {
  const segments: Segment[] = [];
  let text = '';
  let end = 0;
  for (const match of template.matchAll(TEMPLATE_TOKEN)) {
    const [token, placeholder, unclosed] = match;
    text += template.slice(end, match.index);
    end = match.index + token.length;
    if (placeholder !== undefined) {
      const [key, ...format] = placeholder.replaceAll('}}', '}').split(':');
      segments.push(text, { key, format: format.join(':') });
      text = '';
    } else {
      text += unclosed === undefined ? token[0] : `{${unclosed.replaceAll('}}', '}')}`;
    }
  }
  segments.push(text + template.slice(end));
  return segments;
}

function toNumber(value: unknown): number {
  if (typeof value === 'number') return value;
  return typeof value === 'string' ? parseFloat(value) : NaN;
}

/** The unit of a number's magnitude, and the number divided by it. */
function scaleToUnit(value: number): { scaled: number; unit: string } {
  if (value >= 1e12) return { scaled: value / 1e12, unit: '兆' };
  if (value >= 1e8) return { scaled: value / 1e8, unit: '亿' };
  if (value >= 1e4) return { scaled: value / 1e4, unit: '万' };
  return { scaled: value, unit: '' };
}

function splitAtPoint(text: string): [whole: string, fraction: string | undefined] {
  const point = text.indexOf('.');
  return point < 0 ? [text, undefined] : [text.slice(0, point), text.slice(point + 1)];
}

/** At most two decimals, with commas in the whole part. */
function groupNumber(value: number): string {
  const text = toFixed(value, 2);
  if (!Number.isFinite(value) || Math.abs(value) < 999.995) return text;
  const sign = value < 0 ? '-' : '';
  const [whole, fraction] = splitAtPoint(text.slice(sign.length));
  return sign + groupDigits(whole) + (fraction === undefined ? '' : `.${fraction}`);
}

function businessNumber(value: number, patternBelow: string, patternScaled: string, mode?: NumberMode): NumberWithUnit {
  if (!value) return { num: '', unit: '' };
  const sign = value < 0 ? '-' : '';
  const amount = Math.abs(value);

  switch (mode || 'thousandseparatorandunitchange') {
    case 'thousandseparatorandunitchange':
      if (amount >= 1e4) {
        const { scaled, unit } = scaleToUnit(amount);
        return { num: sign + groupNumber(parseFloat(Formatter.NumberToString(scaled, patternScaled))), unit };
      }
      return businessNumber(value, patternBelow, patternScaled, 'thousandseparatorfixdigit');
    case 'thousandseparatorfixdigit': {
      const [whole, fraction] = splitAtPoint(Formatter.NumberToString(amount, patternBelow, false));
      return { num: sign + groupDigits(whole) + (fraction ? `.${fraction}` : ''), unit: '' };
    }
    case 'thousandseparator':
      return { num: sign + groupNumber(amount), unit: '' };
    case 'tostring':
      return { num: sign + Formatter.NumberToString(amount, patternBelow, false), unit: '' };
    default:
      return { num: '', unit: '' };
  }
}

interface BusinessText {
  (value: NumberValue, mode?: NumberMode, split?: false): string;
  (value: NumberValue, mode: NumberMode | undefined, split: true): NumberWithUnit;
}

/** One kind of business text, by its patterns for numbers below 10 000 and for scaled ones. */
function businessText(patternBelow: string, patternScaled: string): BusinessText {
  return ((value: NumberValue, mode?: NumberMode, split?: boolean) => {
    const result = businessNumber(toNumber(value), patternBelow, patternScaled, mode);
    return split ? result : result.num + result.unit;
  }) as BusinessText;
}

/** Turns numbers, amounts, quantities and dates into the texts that the screens show. */
export class Formatter {
  /** Fills "{0}", "{1:N2}" and so on with the arguments, each in its format. */
  static Format(template: string | null | undefined, ...args: unknown[]): string {
    if (!template) return '';
    let segments = templates.get(template);
    if (!segments) {
      segments = parseTemplate(template);
      templates.set(template, segments);
    }
    return segments
      .map((segment) => {
        if (typeof segment === 'string') return segment;
        return /^(0|[1-9]\d*)$/.test(segment.key)
          ? Formatter.AnyToString(args[Number(segment.key)], segment.format)
          : '';
      })
      .join('');
  }

  static AnyToString(value: unknown, format = ''): string {
    if (value == null || value === '' || value === false || Number.isNaN(value)) return '';
    if (typeof value === 'number') return Formatter.NumberToString(value, format);
    if (value instanceof Date) return Formatter.DateToString(value, format || undefined);
    const text = String(value);
    if (Formatter.IsNumberString(text)) return Formatter.NumberToString(text, format);
    return Formatter.IsDateString(text) ? Formatter.DateToString(text, format || undefined) : text;
  }

  /** Takes a standard format (C, D, P, F, N or E with its places) or a custom pattern such as "#,##0.00". */
  static NumberToString(value: NumberValue, format = '', signFirst = true): string {
    if (format) return formatPattern(toNumber(value), format, signFirst);
    if (typeof value === 'number') return Number.isNaN(value) ? '' : numberText(value);
    return value ?? '';
  }

  /** From 10 000 on, the number in 万, 亿 or 兆. */
  static NumberToUnit(value: NumberValue, pattern?: string, split?: false): string;
  static NumberToUnit(value: NumberValue, pattern: string | undefined, split: true): SplitNumber;
  static NumberToUnit(value: NumberValue, pattern = '', split = false): string | SplitNumber {
    const number = toNumber(value);
    const { scaled, unit } = scaleToUnit(number);
    const text = Number.isNaN(number) ? String(value ?? '') : Formatter.NumberToString(scaled, pattern);
    if (!split) return text + unit;
    const [interger, digit] = splitAtPoint(text);
    return { interger, digit, unit };
  }

  static NumberToThousandSeparator(value: NumberValue): string {
    return value ? groupNumber(toNumber(value)) : '';
  }

  /** The text of a business number. Zero, none and whatever is no number give the empty text. */
  static bizNumberToString(value: NumberValue, patternBelow = '.00', patternScaled = '.00', mode?: NumberMode): string {
    const { num, unit } = businessNumber(toNumber(value), patternBelow, patternScaled, mode);
    return num + unit;
  }

  static readonly AmountToString = businessText('.00', '.00');
  static readonly QuantityToString = businessText('.000', '.000');
  static readonly UnitToString = businessText('0', '.00');

  static VisitCountToString(count: NumberValue): string {
    return toNumber(count) >= 1e4
      ? Formatter.bizNumberToString(count).replaceAll(',', '')
      : Formatter.bizNumberToString(count, '0', '.0', 'tostring');
  }

  static DateToString(value: DateValue, format?: string, inputFormat?: string): string {
    return DateUtil.toString(value, format, inputFormat);
  }

  static AddDays(days: number, date: DateValue, format = 'YYYY-MM-DD'): string {
    const start = DateUtil.parse(date, 'auto');
    return start ? DateUtil.toString(DateUtil.addDay(start, days), format) : '';
  }

  static IsDateString(text: string): boolean {
    return /^\/Date\(-?\d+.*\)\/$/.test(text) || !Number.isNaN(Date.parse(text));
  }

  /** True as soon as the text begins like a number, so for "2020-01-05" too. */
  static IsNumberString(text: string | null | undefined): boolean {
    return !!text && !Number.isNaN(parseFloat(text));
  }

  static isEmputy(value: unknown): value is null | undefined {
    return value == null;
  }

  /** The value, or the fallback for a missing one, zero, false, an empty text and the text "null". */
  static getValue<T, F = string>(value: T, fallback?: F): NonNullable<T> | F {
    return value && value !== 'null' ? value : (fallback ?? ('' as F));
  }
}
