import { CommonList } from '../../core/common-list';
import type { EnumListItem } from '../../core/query-envelope';
import { isSuccess } from '../../core/response';
import { DateUtil } from '../../utility/date-util';
import { type PickerRow, type PickerSource, SEARCH_TITLE } from '../picker-source';

/** A text, or what gives it anew each time: a day that follows the calendar. The empty text stands for no choice. */
export type FieldValue = string | (() => string);

/** One line of a table from which a filter panel or a form is made. */
export interface Field<Name extends string = string> {
  name: Name;
  label: string;
  kind: 'text' | 'lines' | 'day' | 'choice';
  /** What the field holds until somebody changes it. */
  initial: FieldValue;
  placeholder?: string;
  /** The keys that a phone offers for a text. */
  inputMode?: 'tel' | 'decimal' | 'numeric';
  maxLength?: number;
  /** Writes what was typed as the field shows it once it is left. Its text is selected at a tap. */
  format?: (text: string) => string;
  /** Its `format` leaves a text that is no number as it was typed. Nothing may be taken from the form then. */
  isFigure?: boolean;
  /** A day may be taken out again unless this is false. */
  isClearable?: boolean;
  /** A day goes into a query together with this time. */
  time?: string;
  /** What a choice offers. */
  source?: PickerSource;
  /** The field whose choice narrows this list, by the rows' `parentvalue`. */
  parent?: string;
  /** Several entries may be chosen; their values are joined with ",". */
  isSeveral?: boolean;
  /** The first entry, which stands for no choice; null for a list without one. */
  allText: string | null;
  title?: string;
  /** The list has a search box. */
  isCanFilter?: boolean;
  isItemNarrow?: boolean;
  isMustFill?: boolean;
}

type Options = Partial<Omit<Field, 'name' | 'label' | 'kind' | 'source'>>;

/**
 * The values of a table of fields, by their names. The table of a list also says whose filters it has, for a field that no
 * query asks would filter nothing:
 *
 *     const FIELDS = [...] satisfies readonly Field<keyof SalesBillFilter>[];
 *     type Filter = ValuesOf<typeof FIELDS>;
 */
export type ValuesOf<Fields extends readonly Field[]> = Record<Fields[number]['name'], string>;

const START_OF_DAY = '00:00:00';
const END_OF_DAY = '23:59:59';

export const YES_NO: readonly EnumListItem[] = [
  { value: '1', text: '是' },
  { value: '0', text: '否' },
];

export const today = (): string => DateUtil.todayDate();
export const firstOfMonth = (): string => `${DateUtil.todayDate().slice(0, 7)}-01`;
export const daysAgo = (days: number) => (): string => DateUtil.toDay(DateUtil.add(null, { days: -days }));

export function textField<Name extends string>(
  name: Name,
  label: string,
  placeholder = '',
  options: Options = {},
): Field<Name> {
  return { name, label, kind: 'text', initial: '', allText: null, placeholder, ...options };
}

/** A text of several lines. */
export function linesField<Name extends string>(
  name: Name,
  label: string,
  placeholder = '',
  options: Options = {},
): Field<Name> {
  return { ...textField(name, label, placeholder, options), kind: 'lines' };
}

/** A day, "YYYY-MM-DD". A query gets its beginning, or with `time` another moment of it. */
export function dayField<Name extends string>(
  name: Name,
  label: string,
  initial: FieldValue = '',
  options: Options = {},
): Field<Name> {
  return { name, label, kind: 'day', initial, allText: null, time: START_OF_DAY, ...options };
}

/** 开始时间 and 结束时间: from the given day up to the end of today. */
export function periodFields<Start extends string = 'StartDate', End extends string = 'EndDate'>(
  start: FieldValue,
  startName = 'StartDate' as Start,
  endName = 'EndDate' as End,
): [Field<Start>, Field<End>] {
  return [dayField(startName, '开始时间', start), dayField(endName, '结束时间', today, { time: END_OF_DAY })];
}

/** One of a few fixed entries. */
export function choiceField<Name extends string>(
  name: Name,
  label: string,
  source: readonly EnumListItem[],
  options: Options = {},
): Field<Name> {
  return { name, label, kind: 'choice', initial: '', allText: '全部', title: label, source, ...options };
}

/** An entry, or with `isSeveral` several ones, of a list that a service loads. */
export function listField<Name extends string>(
  name: Name,
  label: string,
  source: PickerSource,
  options: Options = {},
): Field<Name> {
  const isCanFilter = true;
  return {
    name,
    label,
    kind: 'choice',
    initial: '',
    allText: '全部',
    title: SEARCH_TITLE,
    isCanFilter,
    source,
    ...options,
  };
}

/** One of the company's users. */
export function userField<Name extends string>(name: Name, label: string, options: Options = {}): Field<Name> {
  return listField(name, label, loadUsers, options);
}

async function loadUsers(): Promise<PickerRow[] | null> {
  const reply = await CommonList.Instance.getTenantAllUserPickerDataSource();
  if (!isSuccess(reply)) return null;
  return reply.data.rows.map(({ UNID, TrueName, pinyin }) => ({ value: UNID, text: TrueName, pinyin }));
}
