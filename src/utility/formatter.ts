import { DateUtil, type DateValue } from './date-util';
import { numberText, round } from './decimal-math';
import { numberWriter, type NumberWriter } from './numeric-pattern';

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

/** The way older services write a time in JSON. */
const JSON_DATE = /^\/Date\(-?\d+.*\)\/$/;

/** At most two decimals, and commas in the whole part. */
const writeShort = numberWriter(',#.##');

interface Unit {
  level: number;
  text: string;
}

const NO_UNIT: Unit = { level: 1, text: '' };
const UNITS: Unit[] = [
  { level: 1e12, text: '兆' },
  { level: 1e8, text: '亿' },
  { level: 1e4, text: '万' },
];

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

/** The step by which a number is scaled, with its unit. Negative numbers have none. */
function unitOf(value: number): Unit {
  for (const unit of UNITS) if (value >= unit.level) return unit;
  return NO_UNIT;
}

interface BusinessText {
  (value: NumberValue, mode?: NumberMode, split?: false): string;
  (value: NumberValue, mode: NumberMode | undefined, split: true): NumberWithUnit;
}

/** One kind of business text: its pattern below 10 000, and the places it is rounded to when scaled. */
function businessText(patternBelow: string, scaledPlaces: number): BusinessText {
  const writeFixed = numberWriter(`,#${patternBelow}`);
  const writers: Partial<Record<NumberMode, NumberWriter>> = {
    thousandseparatorandunitchange: writeFixed,
    thousandseparatorfixdigit: writeFixed,
    thousandseparator: writeShort,
    tostring: numberWriter(patternBelow),
  };

  return ((value: NumberValue, mode?: NumberMode, split = false) => {
    const number = toNumber(value);
    const amount = Math.abs(number);
    const style = mode || 'thousandseparatorandunitchange';
    const unit = style === 'thousandseparatorandunitchange' ? unitOf(amount) : NO_UNIT;
    const text = unit.text ? writeShort(round(amount / unit.level, scaledPlaces)) : (writers[style]?.(amount) ?? '');
    const num = number && text ? (number < 0 ? '-' : '') + text : '';
    return split ? { num, unit: unit.text } : num + unit.text;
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
    // Not `IsDateString`: browsers find a date in "erp.example:8080", as in most texts that end with a number.
    return JSON_DATE.test(text) ? Formatter.DateToString(text, format || undefined) : text;
  }

  /** Takes a standard format (C, D, P, F, N or E with its places) or a custom pattern such as "#,##0.00". */
  static NumberToString(value: NumberValue, format = '', signFirst = true): string {
    if (format) return numberWriter(format)(toNumber(value), signFirst);
    if (typeof value === 'number') return Number.isNaN(value) ? '' : numberText(value);
    return value ?? '';
  }

  /** From 10 000 on, the number in 万, 亿 or 兆. */
  static NumberToUnit(value: NumberValue, pattern?: string, split?: false): string;
  static NumberToUnit(value: NumberValue, pattern: string | undefined, split: true): SplitNumber;
  static NumberToUnit(value: NumberValue, pattern = '', split = false): string | SplitNumber {
    const number = toNumber(value);
    const unit = unitOf(number);
    const text = Number.isNaN(number) ? String(value ?? '') : Formatter.NumberToString(number / unit.level, pattern);
    if (!split) return text + unit.text;
    const [interger, digit] = text.split('.');
    return { interger, digit, unit: unit.text };
  }

  static NumberToThousandSeparator(value: NumberValue): string {
    if (!value) return '';
    const number = toNumber(value);
    return Number.isNaN(number) ? 'NaN' : writeShort(number);
  }

  /** The text of a business number. Zero, none and whatever is no number give the empty text. */
  static bizNumberToString(
    value: NumberValue,
    patternBelow?: string,
    patternScaled?: string,
    mode?: NumberMode,
    split?: false,
  ): string;
  static bizNumberToString(
    value: NumberValue,
    patternBelow: string | undefined,
    patternScaled: string | undefined,
    mode: NumberMode | undefined,
    split: true,
  ): NumberWithUnit;
  static bizNumberToString(
    value: NumberValue,
    patternBelow = '.00',
    patternScaled = '.00',
    mode?: NumberMode,
    split = false,
  ): string | NumberWithUnit {
    const [, decimals = ''] = patternScaled.split('.');
    const toText = businessText(patternBelow, decimals.length);
    return split ? toText(value, mode, true) : toText(value, mode);
  }

  static readonly AmountToString = businessText('.00', 2);
  static readonly QuantityToString = businessText('.000', 3);
  static readonly UnitToString = businessText('0', 2);

  static VisitCountToString(count: NumberValue): string {
    return toNumber(count) >= 1e4
      ? Formatter.bizNumberToString(count).replaceAll(',', '')
      : Formatter.bizNumberToString(count, '0', '.0', 'tostring');
  }

  static DateToString(value: DateValue, format?: string, inputFormat?: string): string {
    return DateUtil.toString(value, format, inputFormat);
  }

  /** None without a date. */
  static AddDays(days: number, date: DateValue, format = 'YYYY-MM-DD'): string | null {
    if (date == null) return null;
    const start = DateUtil.parse(date, 'auto');
    return start ? DateUtil.toString(DateUtil.addDay(start, days), format) : '';
  }

  static IsDateString(text: string): boolean {
    return JSON_DATE.test(text) || !Number.isNaN(Date.parse(text));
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
