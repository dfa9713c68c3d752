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

/** The short form of an envelope. What is left out isn't sent. */
export interface Query {
  /** A view, table function or named query. */
  view: string;
  /** Arguments of a table function or named query. */
  args?: Record<string, unknown>;
  /** Conditions that all hold; none stands for a filter that isn't set. */
  wheres?: (QueryExpression | null)[];
  /** Values of the named parameters ("@name") in conditions and arguments. */
  params?: Record<string, unknown>;
  pidx?: number;
  psize?: number;
  /** The wanted columns. */
  props?: (string | QueryExpression)[];
  orders?: (string | QueryOrder)[];
  /** Columns to add up in the footer; lists ask for them with their first page. */
  sums?: string[];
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

/** A reply of the ERP services. A `status` other than 0 is a failure, and `message` its reason. */
export interface ErpReply<T = unknown> {
  status: number;
  message?: string;
  data?: T;
}

export interface QueryData<Row, Sums = Partial<Row>> {
  rows?: Row[];
  /** Rows of the whole result. */
  total?: number;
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

export function toEnvelope(query: Query): QueryEnvelope {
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
    Props: query.props?.map((prop) => (typeof prop === 'string' ? { LExp: prop, ItemType: 0 } : prop)),
    Orders: query.orders?.map((order) => (typeof order === 'string' ? { PropName: order } : order)),
    GroupProps: query.sums && [],
    TotalAggregation: query.sums?.map((Prop) => ({ Prop })),
  };
}

function toValues(record: Record<string, unknown>, ItemType?: 0): QueryExpression[] {
  return Object.entries(record).map(([LExp, RExp]) => ({ LExp, RExp, ItemType }));
}

/** A condition that always holds. The values of a list are joined, as `In` and `NotIn` want them. */
export function where(column: string, condition: Condition, value?: FilterValue): QueryExpression {
  return { ...equals(column, value), Condition: condition };
}

/** Equality, in the form without a condition code. */
export function equals(column: string, value: FilterValue): QueryExpression {
  return { LExp: column, RExp: Array.isArray(value) ? value.join(',') : value, ItemType: 0 };
}

/** The condition of a search text; none when the user has typed nothing. */
export function like(column: string, text: string | null | undefined): QueryExpression | null {
  return text?.trim() ? where(column, Condition.Like, `%${text.trim()}%`) : null;
}

/** Drops a condition whose filter isn't set. For a yes/no filter "0" is a choice: pass `zeroIsEmpty` false. */
export function ifSet(condition: QueryExpression, zeroIsEmpty = true): QueryExpression | null {
  const text = filterText(condition.RExp, zeroIsEmpty);
  return text ? { ...condition, RExp: text } : null;
}

/** The newest or largest first. */
export const descending = (column: string): QueryOrder => ({ PropName: column, OrderType: 1 });

/** The trimmed text of a filter value; the empty text when it isn't set. */
export function filterText(value: unknown, zeroIsEmpty = true): string {
  const text = value == null ? '' : String(value).trim();
  return text === '0' && zeroIsEmpty ? '' : text;
}
