import { DecimalMath } from '../../utility/decimal-math';
import { numberOf } from '../../utility/figures';
import { readNumber, toPlainText } from '../../utility/read-number';

/** One line of a shop's offers, as the store service keeps it. */
export interface ResourceDetail {
  OriginName: string;
  ProductName: string;
  SpecificationName: string;
  MaterialName: string;
  WarehouseName: string;
  Price: number | string;
  Length: string;
  IsVisible: boolean;
  BasePrice: number | string;
  DiffPrice: number | string;
  IsTax?: boolean;
}

export interface ResourceEditRow {
  /** The same as long as the row is the same to its user, whatever he changes in it. */
  key: number;
  ProductText: string;
  MaterialText: string;
  SpecificationText: string;
  LengthText: string;
  OriginText: string;
  WarehouseText: string;
  BasicsPrice: number;
  /** What this size costs more than the basic one. */
  Range: number;
  PriceText: number;
  /** Buyers see it. */
  isLook: boolean;
  checked: boolean;
}

/** What the panel has for one row. */
export interface ResourceItemValues {
  productName: string;
  materialName: string;
  specification: string;
  origin: string;
  warehouse: string;
  Length: string;
  price: string;
}

let lastKey = 0;

export const newKey = (): number => ++lastKey;

export const toRow = (detail: ResourceDetail): ResourceEditRow => ({
  key: newKey(),
  ProductText: detail.ProductName,
  MaterialText: detail.MaterialName,
  SpecificationText: detail.SpecificationName,
  LengthText: detail.Length,
  OriginText: detail.OriginName,
  WarehouseText: detail.WarehouseName,
  BasicsPrice: numberOf(detail.BasePrice),
  Range: numberOf(detail.DiffPrice),
  PriceText: numberOf(detail.Price),
  isLook: detail.IsVisible,
  checked: true,
});

export const toDetail = (row: ResourceEditRow): ResourceDetail => ({
  OriginName: row.OriginText,
  ProductName: row.ProductText,
  SpecificationName: row.SpecificationText,
  MaterialName: row.MaterialText,
  WarehouseName: row.WarehouseText,
  Price: row.PriceText,
  Length: row.LengthText,
  IsVisible: row.isLook,
  BasePrice: row.BasicsPrice,
  DiffPrice: row.Range,
  IsTax: true,
});

/** Whether two lists say the same to the buyers, however the service writes a figure or an empty text. */
export function isSameList(some: readonly ResourceDetail[], others: readonly ResourceDetail[]): boolean {
  const write = (details: readonly ResourceDetail[]) =>
    JSON.stringify(details.map((one) => Object.values(toDetail(toRow(one))).map((value) => String(value ?? ''))));
  return write(some) === write(others);
}

/** Why the panel's values make no row; the empty text when they do. */
export function objectionTo(values: ResourceItemValues): string {
  const { productName, materialName, specification, origin } = values;
  return productName && materialName && specification && origin ? '' : '品名、材质、规格、产地不能为空！';
}

/** A row as the panel says; one that was there before keeps its base price, and stays hidden if it was. */
export function makeRow(values: ResourceItemValues, old?: ResourceEditRow): ResourceEditRow {
  const PriceText = readNumber(values.price, '元') || 0;
  const BasicsPrice = old?.BasicsPrice ?? 0;
  const isPriceNew = old !== undefined && PriceText !== old.PriceText;
  return {
    key: old?.key ?? newKey(),
    ProductText: values.productName,
    MaterialText: values.materialName,
    SpecificationText: values.specification,
    LengthText: values.Length,
    OriginText: values.origin,
    WarehouseText: values.warehouse,
    BasicsPrice,
    Range: isPriceNew ? DecimalMath.sub(PriceText, BasicsPrice) : (old?.Range ?? 0),
    PriceText,
    isLook: old?.isLook ?? true,
    checked: true,
  };
}

/** What can be done with all ticked rows at once. */
export const BATCH_WAYS = [
  { value: '0', text: '价格' },
  { value: '1', text: '基价' },
  { value: '2', text: '级差' },
  { value: '3', text: '资源可见' },
  { value: '4', text: '隐藏资源' },
  { value: '5', text: '删除行' },
];

export const needsAmount = (way: string): boolean => Number(way) < 3;

/** "+50" adds, "-50" takes off, "50" replaces. None for a text without a number. */
export function readAmount(text: string): ((value: number) => number) | null {
  const amount = readNumber(text, '元');
  if (Number.isNaN(amount)) return null;
  return (value) => (/^[+-]/.test(toPlainText(text)) ? DecimalMath.add(value, amount) : amount);
}

function changeFigure(row: ResourceEditRow, way: string, change: (value: number) => number): ResourceEditRow {
  const { BasicsPrice, Range, PriceText } = row;
  if (way === '0') {
    const price = change(PriceText);
    return { ...row, PriceText: price, Range: DecimalMath.sub(price, BasicsPrice) };
  }
  const base = way === '1' ? change(BasicsPrice) : BasicsPrice;
  const range = way === '2' ? change(Range) : Range;
  return { ...row, BasicsPrice: base, Range: range, PriceText: DecimalMath.add(base, range) };
}

/** None when the amount is no number: then nothing changes. */
export function changeTicked(rows: readonly ResourceEditRow[], way: string, amount: string): ResourceEditRow[] | null {
  if (way === '5') return rows.filter((row) => !row.checked);
  const change = needsAmount(way) ? readAmount(amount) : (value: number) => value;
  if (!change) return null;
  return rows.map((row) => {
    if (!row.checked) return row;
    return needsAmount(way) ? changeFigure(row, way, change) : { ...row, isLook: way === '3' };
  });
}
