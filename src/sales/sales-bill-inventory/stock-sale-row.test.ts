/*
 * Pins down how a StockSaleRow turns stock, saved items and typed text into figures, and what it
 * sends. The cases run through three stages: the values a row begins with, the effect of entries
 * both accepted and refused, and the objects made for a new or a saved bill. Most build their row
 * from the same small lot and change only the values that matter, so expected numbers can be
 * worked out from its defaults.
 */
import { describe, expect, it } from 'vitest';
import type { AvailableStockRow, SalesBillItem } from '../sales-bill.service';
import { type StockFigure, StockSaleRow } from './stock-sale-row';

/**
 * The defaults agree with each other: 4 pieces of 2.5 tons make the 10 tons available. A case that
 * changes one of them has to reckon with the others.
 */
const lot = (values: Partial<AvailableStockRow>) =>
  ({
    Id: 7001,
    ShowAvailableUnitNumber: 4,
    ShowAvailableQuantity: 10,
    UnitWeight: 2.5,
    ...values,
  }) as AvailableStockRow;

/**
 * The first three are texts as the fields show them, while the amount is a number. That is why
 * '10.000' and 0 stand side by side in the expectations.
 */
const figuresOf = (row: StockSaleRow) => [
  row.getText('Price'),
  row.getText('UnitNumber'),
  row.getText('Quantity'),
  row.figures().Amount,
];

describe('StockSaleRow', () => {
  // Pieces are cut and not rounded, 12.7 to 12, and stock below zero begins at 0. With a guide
  // price, 3385 × 0.043 = 145.555, which is expected as 145.56.
  it.each([
    ['whole pieces of what there is', { ShowAvailableUnitNumber: 12.7 }, false, ['0', '12', '10.000', 0]],
    [
      'nothing of a lot below zero',
      { ShowAvailableUnitNumber: -3, ShowAvailableQuantity: -1.5 },
      false,
      ['0', '0', '0', 0],
    ],
    ['the guide price', { NetPrice: 3385, ShowAvailableQuantity: 0.043 }, true, ['3385.00', '4', '0.043', 145.56]],
  ])('begins with %s', (_, values, isGuided, figures) => {
    expect(figuresOf(StockSaleRow.ofStock(lot(values), isGuided))).toEqual(figures);
  });

  // Entries are applied in order. In the first case 3 pieces × 2.5 give 7.5 tons, and × 340 gives
  // 2550. Without a unit weight the 10 tons stay. The float 五元 is read as 5, so 340 + 5 = 345 and
  // × 10 tons gives 3450.
  it.each<[string, Partial<AvailableStockRow>, boolean, [StockFigure, string][], unknown[]]>([
    [
      'pieces bring their tons',
      {},
      false,
      [
        ['Price', '340'],
        ['UnitNumber', '3'],
      ],
      ['340.00', '3', '7.500', 2550],
    ],
    ['tons stay as typed without a weight', { UnitWeight: 0 }, false, [['UnitNumber', '3']], ['0', '3', '10.000', 0]],
    [
      'typed tons stay',
      {},
      false,
      [
        ['Price', '10'],
        ['Quantity', '1.23456'],
      ],
      ['10.00', '4', '1.235', 12.35],
    ],
    [
      'a guided price follows its float',
      { NetPrice: 340 },
      true,
      [['FloatSellPrict', '５元']],
      ['345.00', '4', '10.000', 3450],
    ],
    ['an empty field counts as nothing', {}, false, [['Quantity', '']], ['0', '4', '0', 0]],
  ])('%s', (_, values, isGuided, entries, figures) => {
    const row = StockSaleRow.ofStock(lot(values), isGuided);
    for (const [name, text] of entries) row.enter(name, text);
    expect(figuresOf(row)).toEqual(figures);
  });

  it.each<[StockFigure, string, string]>([
    ['Quantity', '3 385', '数量“3 385”不是有效数字'],
    ['Quantity', '-1', '数量“-1”不能小于0'],
    ['UnitNumber', '2.5', '件数“2.5”必须是整数'],
    ['FloatSellPrict', '1..5', '浮动价“1..5”不是有效数字'],
    ['FloatSellPrict', '-341', '浮动价“-341”不能小于-340'],
  ])('keeps the %s %s in sight, and sells nothing until it is corrected', (name, text, objection) => {
    const row = StockSaleRow.ofStock(lot({ NetPrice: 340 }), true);
    // Figures from before the refused entry, which must still stand after it. The float may go
    // down to -340 because the guide price is 340, so -341 would bring the price below 0.
    const begun = row.figures();
    row.enter(name, text);
    expect([row.getText(name), row.objection, row.figures()]).toEqual([text, objection, begun]);
    row.enter(name, '3');
    expect([row.objection, row.figures()[name]]).toEqual(['', 3]);
  });

  it('sells below the guide price', () => {
    const row = StockSaleRow.ofStock(lot({ NetPrice: 340 }), true);
    // 340 - 40 = 300, and 300 × 10 tons = 3000.
    row.enter('FloatSellPrict', '-40');
    expect(figuresOf(row)).toEqual(['300.00', '4', '10.000', 3000]);
  });

  it('is sent with numbers, and without what it has not', () => {
    const row = StockSaleRow.ofStock(lot({ NetPrice: 340, UnitCount: 0 }), true);
    // An empty plate text leaves VehicleNumber out altogether, and the float isn't sent even
    // though the row is guided.
    const item = row.toStockItem('');
    expect(item).toMatchObject({ StockId: 7001, Price: 340, Quantity: 10, UnitNumber: 4, Amount: 3400, NetPrice: 340 });
    expect(Object.keys(item)).not.toEqual(expect.arrayContaining(['UnitCount']));
    expect('VehicleNumber' in item || 'FloatSellPrict' in item).toBe(false);
    expect(row.toBillRow()).not.toHaveProperty('Id');
  });

  it('sends a saved row as it was until one of its fields is entered', () => {
    // The saved 7.0368 tons are not 3 × 2.5 = 7.5, and the price has three decimals, so any
    // reckoning or rounding on loading would show.
    const saved = { Price: 3385.125, UnitNumber: 3, Quantity: 7.0368, Amount: 23820.45, UnitWeight: 2.5 };
    const row = StockSaleRow.ofItem({ ...saved, SellBillItemId: 9 } as SalesBillItem, false);
    expect(row.toBillRow()).toMatchObject(saved);
    row.enter('UnitNumber', '4');
    // Entering pieces brings the tons to 4 × 2.5 = 10, but the price keeps its third decimal:
    // 3385.125 × 10 = 33851.25, where 3385.13 would give 33851.30.
    expect(row.toBillRow()).toMatchObject({ UnitNumber: 4, Quantity: 10, Amount: 33851.25 });
    // 340 × 7.5 would be 2550, yet the saved amount stays, which shows that loading alone doesn't
    // recalculate it.
    expect(figuresOf(StockSaleRow.ofItem({ ...saved, Price: 340, Quantity: 7.5 } as SalesBillItem, false))).toEqual([
      '340.00',
      '3',
      '7.500',
      23820.45,
    ]);
  });
});
