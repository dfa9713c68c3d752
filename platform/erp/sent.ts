import { MATERIALS, SPECIFICATIONS } from '../world/goods';
import type { Books } from '../world/table';
import { QueryError, type Row } from './query';

/**
 * What a request has brought, read by the name that its user knows. A value that can't be meant ends the act here, before
 * anything has changed.
 */

/** No company weighs or earns more at once. */
const MOST = 1e9;

function refuse(message: string): never {
  throw new QueryError(message);
}
const isMissing = (value: unknown): boolean => value === undefined || value === null || value === '';

export function readText(value: unknown, name = '内容'): string {
  if (typeof value === 'object' && value !== null) refuse(`${name}的格式不正确`);
  return String(value ?? '').trim();
}

/** Pieces, tons or money. A form sends nothing for 0. */
export function readFigure(value: unknown, name: string): number {
  const figure = isMissing(value) ? 0 : Number(readText(value, name) || NaN);
  return figure >= 0 && figure <= MOST ? figure : refuse(`${name}应为不小于0的数字`);
}

export function readPieces(value: unknown, name = '件数'): number {
  const pieces = readFigure(value, name);
  return Number.isInteger(pieces) ? pieces : refuse(`${name}应为整数`);
}

export function readDay(value: unknown, name: string): string {
  const day = readText(value, name).slice(0, 10);
  return /^\d{4}-\d\d-\d\d$/.test(day) && Date.parse(day) ? day : refuse(`请填写${name}`);
}

/** What a record has several of. */
export function readRows(value: unknown): Row[] {
  if (isMissing(value)) return [];
  const isList = Array.isArray(value) && value.every((one) => typeof one === 'object' && one !== null);
  return isList ? value : refuse('明细的格式不正确');
}

/** The lines of a bill: there is none without. */
export function needRows(value: unknown): Row[] {
  const rows = readRows(value);
  return rows.length > 0 ? rows : refuse('请填写明细');
}

type Choice = { value: number | string };

/** An entry of a pick list, or none. */
export function readChoice(value: unknown, name: string, choices: readonly Choice[]): number | null {
  if (isMissing(value)) return null;
  const text = readText(value, name);
  const chosen = choices.find((one) => String(one.value) === text) ?? refuse(`${name}不存在`);
  return Number(chosen.value);
}

const needChoice = (value: unknown, name: string, choices: readonly Choice[]): number =>
  readChoice(value, name, choices) ?? refuse(`${name}不能为空`);

/** Its size (规格) says which product it is. */
export function readSteel(item: Row) {
  const SpecificationsId = needChoice(item['SpecificationsId'], '规格', SPECIFICATIONS);
  const { parentvalue, unitWeight } = SPECIFICATIONS.find((one) => one.value === SpecificationsId)!;
  return {
    ProductNameId: parentvalue,
    SpecificationsId,
    MaterialId: needChoice(item['MaterialId'], '材质', MATERIALS),
    Length: readText(item['Length'], '长度'),
    UnitWeight: unitWeight,
  };
}

/** Numbers of records, which may come as texts. */
export const readIds = (value: unknown): number[] => (Array.isArray(value) ? value.map(Number) : []);

// ---- the head of a bill ---------------------------------------------------------------------------------------------

type Reader = (value: unknown, name: string, books: Books) => unknown;

/** The members that a request may set, with their names. */
export type Head = Record<string, [name: string, read: Reader]>;

type Choices = (books: Books) => readonly Choice[];

export const oneOf =
  (choices: Choices): Reader =>
  (value, name, books) =>
    value === undefined ? undefined : readChoice(value, name, choices(books));
export const neededOneOf =
  (choices: Choices): Reader =>
  (value, name, books) =>
    needChoice(value, name, choices(books));
export const text: Reader = (value, name) => (value === undefined ? undefined : readText(value, name));
export const day: Reader = readDay;
export const flag: Reader = (value) => (value === undefined ? undefined : Number(Boolean(Number(value))));

/** What isn't sent stays as it is, and what no user can set doesn't get in. */
export function readHead<T extends object>(books: Books, head: Head, sent: unknown): T {
  const record = (typeof sent === 'object' && sent) || refuse('缺少单据内容');
  const values = Object.entries(head).map(([member, [name, read]]) => [
    member,
    read((record as Row)[member], name, books),
  ]);
  return Object.fromEntries(values.filter(([, value]) => value !== undefined)) as T;
}
