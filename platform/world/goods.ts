import { type ListItem, list } from './list-item';

export interface Product extends ListItem {
  /** Yuan per ton. */
  price: number;
  /** Specification, tons per piece, length. */
  sizes: readonly [specification: string, unitWeight: number, length: string][];
  materials: readonly string[];
}

const RIBBED = ['HRB400E', 'HRB500E'];
const PLATES = ['Q235B', 'Q355B'];

/** Value, name, pinyin, price, materials, and the sizes: specification, tons per piece, length. */
const PRODUCT_LINES: readonly [number, string, string, number, readonly string[], string][] = [
  [1, '螺纹钢', 'lwg', 3380, RIBBED, 'Φ12 2.664 9m, Φ14 2.613 9m, Φ16 2.559 9m, Φ20 2.57 12m, Φ25 2.634 12m'],
  [2, '盘螺', 'pl', 3520, ['HRB400'], 'Φ8 2.135, Φ10 2.18'],
  [3, '高线', 'gx', 3490, ['HPB300'], 'Φ6.5 2.05, Φ8 2.112'],
  [4, '热轧卷板', 'rzjb', 3560, PLATES, '3.0*1500 24.36 C, 5.75*1500 27.18 C, 9.5*1800 28.42 C'],
  [5, '中厚板', 'zhb', 3640, PLATES, '14*2200 2.902 12m, 20*2200 4.145 12m, 30*2500 7.065 12m'],
  [6, 'H型钢', 'hxg', 3470, PLATES, '200*200 0.599 12m, 300*300 1.116 12m, 400*200 0.785 12m'],
  [7, '角钢', 'jg', 3590, PLATES, '50*5 0.023 6m, 75*7 0.048 6m'],
  [8, '槽钢', 'cg', 3570, PLATES, '10# 0.06 6m, 16# 0.118 6m'],
  [9, '无缝管', 'wfg', 4360, ['20#', '45#'], '108*4.5 0.138 12m, 219*8 0.5 12m'],
  [12, '抗震螺纹钢', 'kzlwg', 3450, ['HRB400E', 'HRB600E'], 'Φ18 2.592 12m, Φ22 2.575 12m'],
];

function readSizes(text: string): Product['sizes'] {
  return text.split(', ').map((size) => {
    const [specification, unitWeight, length = ''] = size.split(' ');
    return [specification, Number(unitWeight), length];
  });
}

/** What steel traders sell by the piece. The ids 1 and 12 are there to be told apart. */
export const PRODUCTS: readonly Product[] = PRODUCT_LINES.map(([value, text, pinyin, price, materials, sizes]) => ({
  value,
  text,
  pinyin,
  price,
  materials,
  sizes: readSizes(sizes),
}));

const materialNames = [...new Set(PRODUCTS.flatMap((one) => one.materials))];

/** A material names the products that it belongs to. */
export const MATERIALS = materialNames.map((text, index) => ({
  value: index + 1,
  text,
  pinyin: text.toLowerCase(),
  parentvalue: PRODUCTS.filter((one) => one.materials.includes(text))
    .map((one) => one.value)
    .join(','),
}));

/** Every product has its own specifications, so equal texts occur more than once. */
export const SPECIFICATIONS = PRODUCTS.flatMap((one) =>
  one.sizes.map(([text, unitWeight, length]) => ({ text, unitWeight, length, parentvalue: one.value })),
).map((size, index) => ({ value: index + 1, pinyin: size.text.toLowerCase(), ...size }));

export const ORIGINS = list(
  ['北岭样钢', 'blyg'],
  ['临溪样钢', 'lxyg'],
  ['东屿样轧', 'dyyz'],
  ['南坪样钢', 'npyg'],
  ['云港样轧', 'ygyz'],
);

/** What names one kind of steel on a bill, in the stock or in an order. */
export interface Goods {
  ProductNameId: number;
  SpecificationsId: number;
  MaterialId: number;
  Origin: number;
  Length: string;
  /** Tons per piece. */
  UnitWeight: number;
}

const textsOf = (items: readonly ListItem[]) => new Map(items.map((one) => [one.value, one.text]));
const TEXTS = {
  product: textsOf(PRODUCTS),
  specification: textsOf(SPECIFICATIONS),
  material: textsOf(MATERIALS),
  origin: textsOf(ORIGINS),
};

/** The names behind the ids, as views show them. */
export const goodsNames = (goods: Goods) => ({
  ProductName: TEXTS.product.get(goods.ProductNameId) ?? '',
  SpecificationName: TEXTS.specification.get(goods.SpecificationsId) ?? '',
  MaterialName: TEXTS.material.get(goods.MaterialId) ?? '',
  OriginName: TEXTS.origin.get(goods.Origin) ?? '',
});

/** What names the goods of a row that may hold more, and texts for numbers. */
export const goodsOf = (item: Partial<Goods>): Goods => ({
  ProductNameId: Number(item.ProductNameId ?? 0),
  SpecificationsId: Number(item.SpecificationsId ?? 0),
  MaterialId: Number(item.MaterialId ?? 0),
  Origin: Number(item.Origin ?? 0),
  Length: item.Length ?? '',
  UnitWeight: Number(item.UnitWeight ?? 0),
});
