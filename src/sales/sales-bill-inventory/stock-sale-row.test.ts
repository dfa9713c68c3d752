import { describe, expect, it } from 'vitest';
import type { AvailableStockRow, SalesBillItem } from '../sales-bill.service';
import { type StockFigure, StockSaleRow } from './stock-sale-row';

const lot = (values: Partial<AvailableStockRow>) =>
  ({
    Id: 7001,
    ShowAvailableUnitNumber: 4,
    ShowAvailableQuantity: 10,
    UnitWeight: 2.5,
    ...values,
  }) as AvailableStockRow;

const figuresOf = (row: StockSaleRow) => [row.Price(), row.UnitNumber(), row.Quantity(), row.Amount()];

describe('StockSaleRow', () => {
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
      'a guided price follows its float alone',
      { NetPrice: 340 },
      true,
      [
        ['FloatSellPrict', '5'],
        ['Price', '350'],
      ],
      ['345.00', '4', '10.000', 3450],
    ],
    [
      'no price without a readable float',
      { NetPrice: 340 },
      true,
      [['FloatSellPrict', '1..5']],
      ['0', '4', '10.000', 0],
    ],
    ['a text counts as nothing', {}, false, [['Quantity', '']], ['0', '4', '0', 0]],
  ])('%s', (_, values, isGuided, entries, figures) => {
    const row = StockSaleRow.ofStock(lot(values), isGuided);
    for (const [name, text] of entries) row.enter(name, text);
    expect(figuresOf(row)).toEqual(figures);
  });

  it('takes no figure below zero, nor a float that leads there', () => {
    const row = StockSaleRow.ofStock(lot({ NetPrice: 340 }), true);
    const begun = figuresOf(row);
    for (const [name, text] of [
      ['Price', '-100'],
      ['UnitNumber', '-3'],
      ['Quantity', '-1'],
      ['FloatSellPrict', '-341'],
    ] as const) {
      expect(row.enter(name, text), name).toBe(false);
    }
    expect(figuresOf(row)).toEqual(begun);
    expect([row.takeRefusal(), row.takeRefusal()], 'holds one save back').toEqual([true, false]);
    expect(row.enter('FloatSellPrict', '-40')).toBe(true);
    expect(row.Price()).toBe('300.00');
  });

  it('is sent with numbers, and without what it has not', () => {
    const row = StockSaleRow.ofStock(lot({ NetPrice: 340, UnitCount: 0 }), true);
    const item = row.toStockItem('');
    expect(item).toMatchObject({ StockId: 7001, Price: 340, Quantity: 10, UnitNumber: 4, Amount: 3400, NetPrice: 340 });
    expect(Object.keys(item)).not.toEqual(expect.arrayContaining(['UnitCount']));
    expect('VehicleNumber' in item || 'FloatSellPrict' in item).toBe(false);
    expect(row.toBillRow()).not.toHaveProperty('Id');
  });

  it('sends a saved row as it was until one of its fields is entered', () => {
    const saved = { Price: 3385.125, UnitNumber: 3, Quantity: 7.0368, Amount: 23820.45, UnitWeight: 2.5 };
    const row = StockSaleRow.ofItem({ ...saved, SellBillItemId: 9 } as SalesBillItem, false);
    expect(row.toBillRow()).toMatchObject(saved);
    row.enter('UnitNumber', '4');
    expect(row.toBillRow()).toMatchObject({ UnitNumber: 4, Quantity: 10, Amount: 33851.25 });
    expect(figuresOf(StockSaleRow.ofItem({ ...saved, Price: 340, Quantity: 7.5 } as SalesBillItem, false))).toEqual([
      '340.00',
      '3',
      '7.500',
      23820.45,
    ]);
  });
});
