import type { EnumListItem } from '../core/query-envelope';
import type { ErpReply } from '../core/response';
import { belongsToParent } from '../utility/parent-value';
import type { PickerItem } from './my-picker';

export interface PickerRow extends EnumListItem {
  /** What the search looks through, unless it is the pinyin and the text. */
  filter?: string;
  shortText?: string;
}

/** Stands in the search box of a list whose rows have their pinyin. */
export const SEARCH_TITLE = '请输入名称或拼音缩写';

/** A fixed list, or what loads one: its rows, or a reply that has them. */
export type PickerSource<Row extends PickerRow = PickerRow> =
  readonly Row[] | (() => Promise<readonly Row[] | ErpReply<readonly Row[]> | { data?: readonly Row[] } | null>);

/** A failed request has a record without rows, which gives an empty list. */
export async function loadRows<Row extends PickerRow>(source: PickerSource<Row>): Promise<readonly Row[]> {
  const answer = typeof source === 'function' ? await source() : source;
  const rows = answer && 'data' in answer ? answer.data : answer;
  return Array.isArray(rows) ? rows : [];
}

/** The rows as a picker's items, below one that stands for no choice. Each keeps its row as `data`. */
export function toPickerItems(rows: readonly PickerRow[], allText: string | null = '全部'): PickerItem[] {
  const items: PickerItem[] = rows.map((row) => ({
    value: row.value,
    text: row.text,
    shortText: row.shortText,
    filter: row.filter || `${row.pinyin ?? ''}${row.text}`,
    data: row,
  }));
  return allText === null ? items : [{ value: '', text: allText, isAll: true }, ...items];
}

/** For `filter` of a picker: leaves the rows that belong to the chosen product, or all when none is chosen. */
export function isOfParent(parent: string | number | null): (item: PickerItem) => boolean {
  return ({ isAll, data }) =>
    isAll === true || belongsToParent((data as { parentvalue?: unknown }).parentvalue, parent);
}

/** The values of a text that joins several with ",". */
export function toArrayValue<T>(value: T): (T | string)[] {
  if (value == null || value === '') return [];
  return typeof value === 'string' ? value.split(',') : [value];
}
