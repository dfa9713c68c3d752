import type { ErpReply } from './response';

export enum Condition {
  Bigger = 0,
  BiggerOrEqual = 1,
  Equal = 2,
  Smaller = 3,
  SmallerOrEqual = 4,
  NotEqual = 5,
  Like = 6,
  IsNull = 7,
  IsNotNull = 8,
  In = 9,
  NotIn = 10,
  NotLike = 11,
  Param = 12,
}

/** A condition, a parameter or a column. Without `Condition` it compares for equality. */
export interface QueryExpression {
  LExp: string;
  RExp?: unknown;
  ItemType?: 0 | 'Param';
  /** The code, its decimal text or its name. */
  Condition?: Condition | `${number}` | keyof typeof Condition;
  AndOr?: 'AND';
  /** The name under which a column comes back. */
  Aliases?: string;
}

export interface QueryOrder {
  PropName: string;
  OrderType?: 1 | '1' | 'DESC' | 'ASC';
}

/** What the ERP reads: the member order is that of its own clients. */
export interface QueryEnvelope {
  BusObjName?: string;
  QueryReadonly?: boolean;
  ExportReadonly?: boolean;
  IncorrectObjectRetry?: boolean;
  Timeout?: number;
  ShowAll?: boolean;
  BusObjs?: { BusObjName: string; BusObjParameters?: QueryExpression[] }[];
  Wheres?: { SubSqlWhere: QueryExpression[]; OtherSqlWhere?: [] } | null;
  Params?: QueryExpression[];
  Recompile?: boolean;
  pidx?: number;
  psize?: number;
  ExcludeCount?: boolean;
  Props?: QueryExpression[] | null;
  Orders?: QueryOrder[];
  GroupProps?: [];
  TotalAggregation?: { Prop: string; Type?: string }[];
}

type ColumnOf<Row> = keyof Row & string;

/** A wanted column; "*" stands for all of them, `{ Material: 'MaterialName' }` for columns that come back renamed. */
export type QueryProp<Row> = ColumnOf<Row> | '*' | { [Name in ColumnOf<Row>]?: string };

/** The short form of an envelope. What is left out isn't sent. */
export interface Query<Row = Record<string, unknown>, Sums = Partial<Row>> {
  /** A view, table function or named query. */
  view: string;
  /** Arguments of a table function or named query. */
  args?: Record<string, unknown>;
  /** Conditions that all hold, over any column of the view; none stands for a filter that isn't set. */
  wheres?: (QueryExpression | null)[];
  /** Values of the named parameters ("@name") in conditions and arguments. */
  params?: Record<string, unknown>;
  pidx?: number;
  psize?: number;
  /** The members of the reply's rows. */
  props?: QueryProp<Row>[];
  /** Any columns of the view, the first one first. */
  orders?: (string | QueryOrder)[];
  /** Columns to add up in the footer. It comes with the first page; the following ones don't ask again. */
  sums?: ColumnOf<Sums>[];
  /** True unless given. */
  readonly?: boolean;
  showAll?: boolean;
  recompile?: boolean;
  excludeCount?: boolean;
  /** In seconds, for the server. */
  timeout?: number;
}

export interface EnumListQuery {
  /** Empty for an entity's own list. */
  Category: string;
  HideDisabled: boolean;
  ShowAll: boolean;
}

export interface QueryData<Row, Sums = Partial<Row>> {
  rows: Row[];
  /** Rows of the whole result; 0 where the service doesn't count them. */
  total: number;
  /** One row with the sums that were asked for. */
  footer?: Sums[];
}

export type QueryReply<Row = Record<string, unknown>, Sums = Partial<Row>> = ErpReply<QueryData<Row, Sums>>;

/** An entry of a pick list. */
export interface EnumListItem {
  value: number | string;
  text: string;
  /** Filter text of a picker, beside `text`. */
  pinyin?: string;
}

export type EnumListReply<Item extends EnumListItem = EnumListItem> = ErpReply<Item[]>;

type FilterValue = string | number | boolean | readonly (string | number)[] | null | undefined;

export function toEnvelope<Row = Record<string, unknown>, Sums = Partial<Row>>(
  query: Query<NoInfer<Row>, NoInfer<Sums>>,
): QueryEnvelope {
  const sums = (query.pidx ?? 1) > 1 ? [] : query.sums;
  return {
    BusObjName: '',
    QueryReadonly: query.readonly ?? true,
    ExportReadonly: true,
    IncorrectObjectRetry: false,
    Timeout: query.timeout,
    ShowAll: query.showAll,
    BusObjs: [{ BusObjName: query.view, BusObjParameters: toValues(query.args ?? {}, 0) }],
    Wheres: query.wheres && { SubSqlWhere: query.wheres.filter((item) => item !== null), OtherSqlWhere: [] },
    Params: query.params && toValues(query.params),
    Recompile: query.recompile,
    pidx: query.pidx,
    psize: query.psize,
    ExcludeCount: query.excludeCount,
    Props: query.props?.flatMap(toProps),
    Orders: query.orders?.map((order) => (typeof order === 'string' ? { PropName: order } : order)),
    GroupProps: query.sums && [],
    TotalAggregation: query.sums && sums?.map((Prop) => ({ Prop })),
  };
}

function toProps(prop: string | Record<string, string | undefined>): QueryExpression[] {
  if (typeof prop === 'string') return [{ LExp: prop, ItemType: 0 }];
  return Object.entries(prop).map(([Aliases, LExp = Aliases]) => ({ LExp, ItemType: 0, Aliases }));
}

function toValues(record: Record<string, unknown>, ItemType?: 0): QueryExpression[] {
  return Object.entries(record).map(([LExp, RExp]) => ({ LExp, RExp, ItemType }));
}

/** A condition that is always sent. The values of a list are joined, as `In` and `NotIn` want them. */
export function where(column: string, condition: Condition, value?: FilterValue): QueryExpression {
  return { ...equals(column, value), Condition: condition };
}

/** Equality, in the form without a condition code. */
export function equals(column: string, value: FilterValue): QueryExpression {
  return { LExp: column, RExp: Array.isArray(value) ? value.join(',') : value, ItemType: 0 };
}

/** One of several values: a list, or a text that joins them with ",". */
export const isIn = (column: string, values: FilterValue): QueryExpression => where(column, Condition.In, values);

/**
 * From the first value up to, but not including, the second: `...between('BilledDate', start, end)`. Without a second one
 * there is no end: nothing is smaller than an empty text.
 */
export const between = (column: string, from: FilterValue, until: FilterValue): QueryExpression[] => [
  where(column, Condition.BiggerOrEqual, from),
  ...(textOf(until) ? [where(column, Condition.Smaller, until)] : []),
];

/** The condition of a search text; none when the user has typed nothing. */
export function like(column: string, text: string | null | undefined): QueryExpression | null {
  const condition = ifSet(where(column, Condition.Like, text));
  return condition && { ...condition, RExp: `%${condition.RExp}%` };
}

/** The condition of a filter whose empty text and 0 stand for all: customers, kinds, persons. */
export function ifSet(condition: QueryExpression): QueryExpression | null {
  const text = textOf(condition.RExp);
  return text && text !== '0' ? { ...condition, RExp: text } : null;
}

/** The condition of a yes/no filter, in which 0 is the answer no. */
export function ifAnswered(condition: QueryExpression): QueryExpression | null {
  const text = textOf(condition.RExp);
  return text ? { ...condition, RExp: text } : null;
}

/** The newest or largest first. */
export const descending = (column: string): QueryOrder => ({ PropName: column, OrderType: 1 });

const textOf = (value: unknown): string => (value == null ? '' : String(value).trim());
