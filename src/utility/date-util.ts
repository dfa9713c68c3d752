import dayjs, { type ManipulateType } from 'dayjs';

export interface Duration {
  years?: number;
  months?: number;
  weeks?: number;
  days?: number;
  hours?: number;
  minutes?: number;
  seconds?: number;
  ms?: number;
}

export type DateValue = Date | number | string | null | undefined;

const DAY_MS = 86_400_000;
const DATE_FORMAT = 'YYYY-MM-DD';
const TIME_FORMAT = 'YYYY-MM-DD HH:mm:ss';

/** Callers write "yyyy-MM-dd" as well as "YYYY-MM-DD". */
const normalize = (format: string) => format.replaceAll('y', 'Y').replaceAll('d', 'D');

interface TextReader {
  fields: string[];
  pattern: RegExp;
}

const readers = new Map<string, TextReader>();

/** Finds the numbers of a text in the order of the format's fields, whatever stands between them. */
function readerOf(format: string): TextReader {
  let reader = readers.get(format);
  if (!reader) {
    const fields = normalize(format).match(/YYYY|YY|MM|DD|HH|hh|mm|ss/g) ?? [];
    const source = fields.reduceRight((rest, field) => `\\D*(\\d{1,${field.length}})(?:${rest})?`, '');
    reader = { fields, pattern: new RegExp(`^${source}`) };
    readers.set(format, reader);
  }
  return reader;
}

function readText(text: string, format: string): Date | null {
  // The way older services write a time in JSON.
  const milliseconds = /^\/Date\((-?\d+)/.exec(text)?.[1];
  if (milliseconds) return new Date(Number(milliseconds));
  if (format === 'auto') return validDate(dayjs(text).toDate());

  const { fields, pattern } = readerOf(format);
  const numbers = pattern.exec(text)?.slice(1);
  if (!numbers?.length) return null;

  const part = (field: string) => {
    const found = numbers[fields.indexOf(field)];
    return found === undefined ? undefined : Number(found);
  };
  const year = part('YYYY') ?? 2000 + (part('YY') ?? 0);
  const month = (part('MM') ?? 1) - 1;
  const day = part('DD') ?? 1;
  const hour = part('HH') ?? part('hh') ?? 0;
  const minute = part('mm') ?? 0;
  const second = part('ss') ?? 0;

  const date = new Date(2000, 0, 1, hour, minute, second);
  date.setFullYear(year, month, day);
  const isReal = date.getMonth() === month && date.getDate() === day && hour < 24 && minute < 60 && second < 60;
  return isReal ? date : null;
}

const validDate = (date: Date) => (Number.isNaN(date.getTime()) ? null : date);

function read(value: DateValue, format: string): Date | null {
  if (value == null) return null;
  return typeof value === 'string' ? readText(value, format) : validDate(new Date(value));
}

/** Dates in the phone's local time. Texts that can't be read give null, or the empty text. */
export const DateUtil = {
  todayDate: (): string => dayjs().format(DATE_FORMAT),

  getTimeStamp: (): number => Date.now(),

  addDay: (date: Date, days: number): Date => new Date(date.getTime() + days * DAY_MS),

  /** The first day of the month that lies so many months away. */
  addMonth: (date: Date, months: number): Date => new Date(date.getFullYear(), date.getMonth() + months, 1),

  /** 1 January of the year that lies so many years away. */
  addYear: (date: Date, years: number): Date => new Date(date.getFullYear() + years, 0, 1),

  /** Without a date, counts from now. */
  add(date: DateValue, duration: Duration | null | undefined, inputFormat = DATE_FORMAT): Date | null {
    if (!duration) return null;
    const start = date ? read(date, inputFormat) : new Date();
    if (!start) return null;
    return Object.entries(duration)
      .reduce((sum, [unit, amount]) => sum.add(amount, unit as ManipulateType), dayjs(start))
      .toDate();
  },

  getNums(date: Date) {
    return {
      y: date.getFullYear(),
      M: date.getMonth() + 1,
      d: date.getDate(),
      h: date.getHours(),
      m: date.getMinutes(),
      s: date.getSeconds(),
    };
  },

  /** A text value is read with the input format; "auto" takes any ISO 8601 text. */
  toString(value: DateValue, format = TIME_FORMAT, inputFormat = TIME_FORMAT): string {
    const date = value ? read(value, inputFormat) : null;
    return date ? dayjs(date).format(normalize(format)) : '';
  },

  /** The day of a date, or of any ISO 8601 text. */
  toDay: (value: DateValue): string => DateUtil.toString(value, DATE_FORMAT, 'auto'),

  parse: (value: DateValue, inputFormat = TIME_FORMAT): Date | null => read(value, inputFormat),

  isBefore(value: DateValue, other: Date | number, inputFormat = TIME_FORMAT): boolean {
    const date = read(value, inputFormat);
    return date !== null && date.getTime() < new Date(other).getTime();
  },

  /** The Monday of the date's week. */
  getFirstDayOfWeek(date: Date): Date {
    const daysSinceMonday = (date.getDay() + 6) % 7;
    return new Date(date.getFullYear(), date.getMonth(), date.getDate() - daysSinceMonday);
  },

  /** For the first day of a month, its last day. */
  getMonthEndDateByFirstDate(date: DateValue, inputFormat = DATE_FORMAT): Date | null {
    return DateUtil.add(DateUtil.add(date, { months: 1 }, inputFormat), { days: -1 }, inputFormat);
  },
};
