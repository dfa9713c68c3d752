/*
 * Checks which row doFindUnitWeight picks from a small table, and when it picks none. Each row has
 * a weight of its own, so the weight alone tells which one was found.
 */
import { describe, expect, it } from 'vitest';
import { UnitWeightService, type UnitWeightRow } from './unit-weight.service';

/**
 * Origin is a text and the specification a number here, while the tests pass them the other way
 * round, so the comparison across types is covered too.
 */
const row = (Val: number, MaterialId: unknown, Length: unknown): UnitWeightRow =>
  ({ SpecificationsId: 305, Origin: '12', Val, MaterialId, Length }) as UnitWeightRow;

/**
 * The order matters: for material 7 without a length the exact match takes the first row, 1, but
 * for length 9 the fallback to any length takes the last, 3.
 */
const TABLE = [
  row(9, 4, null),
  row(1, 7, null),
  row(2, null, 9),
  row(3, 7, ''),
  row(4, 0, null),
  row(5, '', ''),
  row(0, 7, 12),
  row(6, 7, '6m'),
];

describe('UnitWeightService', () => {
  it.each([
    ['this material in any length comes before this length, and the last of a kind wins', '7', '9', 3],
    ['without a length the first row of just this material', '7', '', 1],
    ['a row without a weight is none', '7', '12', 3],
    ['just this material and length', ' 7 ', '6m', 6],
    ['a length of another material never counts, that of any does', '8', '9', 2],
    ['another material has the weight of any', '8', '6m', 5],
    ['nothing is said of material or length', '', '', 4],
  ])('finds the weight of a piece: %s', (_, material, length, weight) => {
    const found = UnitWeightService.Instance.doFindUnitWeight(TABLE, 12, ' 305 ', material, length);
    expect(found?.Val).toBe(weight);
  });

  it('finds nothing without an origin or a specification', () => {
    const find = UnitWeightService.Instance.doFindUnitWeight.bind(UnitWeightService.Instance, TABLE);
    expect([find('', 305, 7, ''), find(12, null, 7, ''), find(12, 306, 7, '')]).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
  });
});
