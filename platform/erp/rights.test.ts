/*
 * Checks mayRunAct against a table of role, host, act, step and expected answer.
 */
import { expect, test } from 'vitest';
import { mayRunAct } from './rights';

// Sell.SellBill.Submit needs no function itself, so its two rows turn on the step: the seller may
// Add, the storekeeper may not.
test.each([
  ['manager', 'kvrp', 'Reports.StockCountReport.List', '', true],
  ['seller', 'kvrp', 'Reports.StockCountReport.List', '', false],
  ['seller', 'analysis', 'Mobile.CockpitReport.Query', '', false],
  ['seller', 'kvrp', 'Sell.SellBill.Submit', 'Sell.SellBill.Add', true],
  ['storekeeper', 'kvrp', 'Sell.SellBill.Submit', 'Sell.SellBill.Add', false],
  ['storekeeper', 'kvrp', 'Sell.SellBill.Delete', '', false],
  ['storekeeper', 'kvrp', 'Customer.Enum.List', '', true],
] as const)('a %s at %s %s %s: %s', (role, host, act, step, isAllowed) => {
  expect(mayRunAct(role, host, act, step)).toBe(isAllowed);
});
