/** One row of a table: whatever the view's columns hold. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Row = Record<string, any>;

/** What a query may read, by name: a view, or a table function with its parameters. */
export type View = readonly Row[] | ((parameters: Record<string, unknown>) => readonly Row[]);

interface Expression {
  LExp: string;
  RExp?: unknown;
  ItemType?: number | string;
  Condition?: number | string;
  AndOr?: string;
  Aliases?: string;
}

/** The query as it comes over the wire. Every member may be missing or null. */
export interface Envelope {
  BusObjs?: { BusObjName: string; BusObjParameters?: Expression[] | null }[] | null;
  Wheres?: { SubSqlWhere?: Expression[] | null; OtherSqlWhere?: unknown[] | null } | null;
  Params?: Expression[] | null;
  Props?: Expression[] | null;
  Orders?: { PropName: string; OrderType?: number | string }[] | null;
  TotalAggregation?: { Prop: string }[] | null;
  pidx?: number;
  psize?: number;
}

export interface QueryResult {
  rows: Row[];
  total: number;
  footer?: Row[];
}

/** A query that can't be answered; the text goes to the caller as the service's message. */
export class QueryError extends Error {}

/** Evaluates a query over the views it may name. */
export function runQuery(envelope: Envelope, findView: (name: string) => View | undefined): QueryResult {
  checkForm(envelope);
  const parameters = readParameters(envelope.Params);
  const table = openView(envelope, findView, parameters);
  const columns = new Set(Object.keys(table[0] ?? {}));
  // Some names come with a blank at their end.
  const knownColumn = (text: string): string => {
    const name = text.trim();
    if (table.length > 0 && !columns.has(name)) throw new QueryError(`列名 '${name}' 无效。`);
    return name;
  };

  if (envelope.Wheres?.OtherSqlWhere?.length) throw new QueryError('不支持 OtherSqlWhere。');
  const tests = (envelope.Wheres?.SubSqlWhere ?? []).map((item) => {
    const column = knownColumn(item.LExp);
    const test = compileCondition(item, parameters);
    return (row: Row) => test(row[column]);
  });
  const found = tests.length === 0 ? table : table.filter((row) => tests.every((test) => test(row)));

  const size = positive(envelope.psize) ?? found.length;
  const end = (positive(envelope.pidx) ?? 1) * size;
  const orders = (envelope.Orders ?? []).map((order) => ({
    column: knownColumn(order.PropName),
    sign: /^(1|desc)$/i.test(String(order.OrderType ?? '')) ? -1 : 1,
  }));
  const sorted = orders.length === 0 ? found : firstRows(found, compareBy(orders), end);
  const result: QueryResult = {
    rows: sorted.slice(end - size, end).map(compileColumns(envelope.Props, columns, knownColumn)),
    total: found.length,
  };
  const sums = envelope.TotalAggregation ?? [];
  if (sums.length > 0) {
    result.footer = [Object.fromEntries(sums.map(({ Prop }) => [Prop.trim(), sum(found, knownColumn(Prop))]))];
  }
  return result;
}

/** Each list with the member that its items can't do without. */
function checkForm({ BusObjs, Params, Props, Orders, TotalAggregation, Wheres }: Envelope): void {
  const lists: [name: string, list: unknown, member: string][] = [
    ['BusObjs', BusObjs, 'BusObjName'],
    ['BusObjParameters', BusObjs?.[0]?.BusObjParameters, 'LExp'],
    ['Params', Params, 'LExp'],
    ['Props', Props, 'LExp'],
    ['Orders', Orders, 'PropName'],
    ['TotalAggregation', TotalAggregation, 'Prop'],
    ['SubSqlWhere', Wheres?.SubSqlWhere, 'LExp'],
  ];
  for (const [name, list, member] of lists) {
    if (list == null) continue;
    const isFine = Array.isArray(list) && list.every((item) => typeof item?.[member] === 'string');
    if (!isFine) throw new QueryError(`${name} 的格式不正确。`);
  }
}

function openView(
  { BusObjs }: Envelope,
  findView: (name: string) => View | undefined,
  parameters: Map<string, unknown>,
): readonly Row[] {
  const asked = BusObjs?.[0];
  if (!asked?.BusObjName) throw new QueryError('没有指定查询对象。');
  const view = findView(asked.BusObjName.replace(/[[\]]/g, ''));
  if (!view) throw new QueryError(`对象名 '${asked.BusObjName}' 无效。`);
  if (typeof view !== 'function') return view;
  const values = (asked.BusObjParameters ?? []).map((item) => [
    bareName(item.LExp),
    resolveParameter(item.RExp, parameters),
  ]);
  return view(Object.fromEntries(values));
}

// ---- parameters -----------------------------------------------------------------------------------------------------

const bareName = (name: string): string => name.replace(/^@/, '');

const readParameters = (items: Envelope['Params']): Map<string, unknown> =>
  new Map((items ?? []).map((item) => [bareName(item.LExp), item.RExp]));

/** The value itself, or what `Params` holds under the name when the value is "@" and a name. */
function resolveParameter(value: unknown, parameters: Map<string, unknown>): unknown {
  if (typeof value !== 'string' || !/^@\w+$/.test(value)) return value;
  if (!parameters.has(bareName(value))) throw new QueryError(`必须声明标量变量 "${value}"。`);
  return parameters.get(bareName(value));
}

// ---- conditions -----------------------------------------------------------------------------------------------------

type Test = (value: unknown) => boolean;

/** The comparisons in the order of their codes. Rows without a value fail all of them but IsNull, as in SQL. */
const CONDITIONS: readonly [name: string, create: (expected: unknown) => Test][] = [
  ['Bigger', (expected) => ordered(expected, (order) => order > 0)],
  ['BiggerOrEqual', (expected) => ordered(expected, (order) => order >= 0)],
  ['Equal', (expected) => ordered(expected, (order) => order === 0)],
  ['Smaller', (expected) => ordered(expected, (order) => order < 0)],
  ['SmallerOrEqual', (expected) => ordered(expected, (order) => order <= 0)],
  ['NotEqual', (expected) => ordered(expected, (order) => order !== 0)],
  ['Like', like],
  ['IsNull', () => (value) => value == null],
  ['IsNotNull', () => (value) => value != null],
  ['In', among],
  ['NotIn', (expected) => unless(among(expected))],
  ['NotLike', (expected) => unless(like(expected))],
];
const PARAMETER_CODE = '12';

/** The code comes as a number, as its decimal text, or as its name; none means equality. */
function compileCondition(item: Expression, parameters: Map<string, unknown>): Test {
  if (item.AndOr && item.AndOr.toUpperCase() !== 'AND') throw new QueryError(`不支持条件连接 ${item.AndOr}。`);
  const code = String(item.Condition ?? 'Equal');
  const isParameter = item.ItemType === 'Param' || code === PARAMETER_CODE || code === 'Param';
  const expected = isParameter ? resolveParameter(item.RExp, parameters) : item.RExp;
  const condition =
    code === PARAMETER_CODE || code === 'Param'
      ? CONDITIONS[2]
      : (CONDITIONS[/^\d+$/.test(code) ? Number(code) : -1] ?? CONDITIONS.find(([name]) => name === code));
  if (!condition) throw new QueryError(`未知的查询条件 ${code}。`);
  return condition[1](expected);
}

const unless =
  (test: Test): Test =>
  (value) =>
    value != null && !test(value);

function ordered(expected: unknown, accept: (order: number) => boolean): Test {
  if (expected == null) return () => false;
  const text = comparableText(expected);
  const number = typeof expected === 'boolean' ? Number(expected) : Number(text.trim() === '' ? NaN : text);
  const test = (value: unknown): boolean => {
    if (typeof value === 'number' || typeof value === 'boolean') {
      return !Number.isNaN(number) && accept(Number(value) - number);
    }
    const own = comparableText(value);
    return accept(own < text ? -1 : own > text ? 1 : 0);
  };
  // Neighbours often share a value: the rows of a bill, the bills of a day.
  let last: unknown;
  let result = false;
  return (value) => {
    if (value == null) return false;
    if (value !== last) result = test((last = value));
    return result;
  };
}

/** Days and times compare by their texts once both have the same form; other texts regardless of case. */
function comparableText(value: unknown): string {
  const text = String(value);
  if (!/^\d{4}-\d\d-\d\d/.test(text)) return text.toLowerCase();
  if (text.length === 10) return `${text} 00:00:00`;
  return text.slice(0, 19).replace('T', ' ');
}

function like(expected: unknown): Test {
  const pattern = String(expected ?? '')
    .replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
    .replace(/%/g, '[^]*')
    .replace(/_/g, '[^]');
  const expression = new RegExp(`^${pattern}$`, 'i');
  return (value) => value != null && expression.test(String(value));
}

/** The values come as one text, joined by commas. */
function among(expected: unknown): Test {
  const list = Array.isArray(expected) ? expected : String(expected ?? '').split(',');
  const values = new Set(list.map((value) => comparableText(value).trim()));
  return (value) => value != null && values.has(comparableText(typeof value === 'boolean' ? Number(value) : value));
}

// ---- order, columns, sums -------------------------------------------------------------------------------------------

type Compare = (one: Row, other: Row) => number;

const compareBy =
  (orders: { column: string; sign: number }[]): Compare =>
  (one, other) => {
    for (const { column, sign } of orders) {
      const a = one[column];
      const b = other[column];
      if (a === b) continue;
      if (a == null) return -sign;
      if (b == null) return sign;
      return a < b ? -sign : sign;
    }
    return 0;
  };

/** The first rows of the sorted table. Only they are kept in order, which spares sorting a big table for one page. */
function firstRows(rows: readonly Row[], compare: Compare, count: number): Row[] {
  if (count * 4 >= rows.length) return [...rows].sort(compare);
  // Tables grow at their end and lists ask for the newest: begin where the first rows are likely to stand. Equal rows
  // keep the table's order either way.
  const isBackwards = compare(rows[rows.length - 1], rows[0]) < 0;
  const isBefore = (row: Row, other: Row) => compare(row, other) < (isBackwards ? 1 : 0);
  const kept: Row[] = [];
  for (let index = 0; index < rows.length; index++) {
    const row = rows[isBackwards ? rows.length - 1 - index : index];
    if (kept.length === count && !isBefore(row, kept[count - 1])) continue;
    let place = kept.length;
    for (let low = 0; low < place;) {
      const middle = (low + place) >> 1;
      if (isBefore(row, kept[middle])) place = middle;
      else low = middle + 1;
    }
    kept.splice(place, 0, row);
    if (kept.length > count) kept.pop();
  }
  return kept;
}

function compileColumns(props: Envelope['Props'], columns: Set<string>, known: (name: string) => string) {
  const wanted = (props ?? [])
    .filter((prop) => prop.LExp !== '*')
    .map((prop) => [prop.Aliases || prop.LExp.trim(), prop.LExp.trim()]);
  const all = !props?.length || wanted.length < props.length;
  if (columns.size > 0) wanted.forEach(([, column]) => known(column));
  return (row: Row): Row => {
    const result: Row = all ? { ...row } : {};
    for (const [name, column] of wanted) result[name] = row[column] ?? null;
    return result;
  };
}

/** Amounts have two places and weights three; rounding takes away what binary fractions add. */
function sum(rows: readonly Row[], column: string): number {
  let total = 0;
  for (const row of rows) total += Number(row[column]) || 0;
  return Math.round(total * 1e4) / 1e4;
}

const positive = (value: unknown): number | null => (Number(value) >= 1 ? Math.floor(Number(value)) : null);
