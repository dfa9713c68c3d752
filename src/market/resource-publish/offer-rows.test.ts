/*
 * Checks the arithmetic of offer rows as plain functions, without a page: what a batch change does
 * to ticked rows, and what the panel's values make of a new or an edited row.
 */
import { expect, test } from 'vitest';
import { changeTicked, makeRow, type ResourceEditRow } from './offer-rows';

/**
 * The figures fit together, 380 + 20 = 400, so each expected result below can be worked out from
 * them.
 */
const row = (changes: Partial<ResourceEditRow> = {}): ResourceEditRow => ({
  key: 1,
  ProductText: '螺纹钢',
  MaterialText: 'HRB400E',
  SpecificationText: 'Φ16',
  LengthText: '9m',
  OriginText: '北岭样钢',
  WarehouseText: '',
  BasicsPrice: 380,
  Range: 20,
  PriceText: 400,
  isLook: true,
  checked: true,
  ...changes,
});

// Way 0 sets the price and lets the difference follow: 390 - 380 = 10. Ways 1 and 2 change one
// part and add up the price anew. Full-width signs and digits count like plain ones.
test.each([
  ['1', '+50', { BasicsPrice: 430, Range: 20, PriceText: 450 }],
  ['1', '-50', { BasicsPrice: 330, Range: 20, PriceText: 350 }],
  ['1', '＋５０', { BasicsPrice: 430, Range: 20, PriceText: 450 }],
  ['1', '－50元', { BasicsPrice: 330, Range: 20, PriceText: 350 }],
  ['1', '390', { BasicsPrice: 390, Range: 20, PriceText: 410 }],
  ['0', '390', { BasicsPrice: 380, Range: 10, PriceText: 390 }],
  ['2', '+0.1', { BasicsPrice: 380, Range: 20.1, PriceText: 400.1 }],
  ['3', '+', { isLook: true, PriceText: 400 }],
  ['4', '+', { isLook: false, PriceText: 400 }],
])('batch %s with %s', (way, amount, figures) => {
  const unticked = row({ checked: false });
  const rows = changeTicked([row(), unticked], way, amount)!;
  expect(rows[0]).toMatchObject(figures);
  // The very same object, not an equal copy.
  expect(rows[1]).toBe(unticked);
});

test('an amount without a number changes nothing, and only ticked rows are deleted', () => {
  // '3 385' is refused as a whole rather than read as 3.
  for (const amount of ['+', '-', '', 'abc', '3 385', '+1.2万']) expect(changeTicked([row()], '1', amount)).toBeNull();
  expect(changeTicked([row(), row({ checked: false, LengthText: '12m' })], '5', '')).toMatchObject([
    { LengthText: '12m' },
  ]);
});

test('an edited row keeps its base price and stays hidden', () => {
  const values = {
    productName: '螺纹钢',
    materialName: 'HRB400E',
    specification: 'Φ16',
    origin: '北岭样钢',
    warehouse: '',
    Length: '12m',
    price: '400',
  };
  const hidden = row({ isLook: false });
  expect(makeRow(values, hidden)).toEqual({ ...hidden, LengthText: '12m' });
  // A new price moves the difference, not the base: 450 - 380 = 70.
  expect(makeRow({ ...values, price: '450' }, hidden)).toMatchObject({ BasicsPrice: 380, Range: 70, PriceText: 450 });
  expect(makeRow({ ...values, price: '3,850元' })).toMatchObject({ PriceText: 3850 });
  expect(makeRow({ ...values, price: '' })).toMatchObject({ BasicsPrice: 0, Range: 0, PriceText: 0, isLook: true });
});
