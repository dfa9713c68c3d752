/*
 * Tests the purchase bill service against the world data behind the platform. Filters go through
 * the service, while the expected rows are worked out directly from purchaseRows, so both ways
 * must agree on counts and sums. One platform serves all tests; the last one ships goods and
 * thereby changes the data for any test placed after it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { isSuccess } from '../../src/core/response';
import { type PurchaseBillFilter, PurchaseBillService } from '../../src/purchase/purchase-bill.service';
import { askPlatform } from '../asked';
import { createPlatform, type Platform } from '../server';
import { ship } from '../world/deals';
import { sumOf } from '../world/figures';
import { purchaseBills, purchaseRows, residues } from '../world/purchase-bills';
import { booksOf } from '../world/table';

let platform: Platform;
beforeAll(async () => {
  // The day is fixed because the date ranges below end on it. The service constant is declared
  // further down, which works since this callback runs after the module has loaded.
  platform = await createPlatform({ today: '2026-03-18' });
  askPlatform(service, platform);
});
afterAll(() => platform.close());

const service = new PurchaseBillService();

/**
 * Empty text means no restriction, so a test spreads this and sets just the fields it is about.
 */
const ALL: PurchaseBillFilter = {
  SearchText: '',
  BusinessGroup: '',
  Buyer: '',
  TakeGoodsType: '',
  SupplierId: '',
  ProjectId: '',
  CompanyId: '',
  OriginId: '',
  PurchaseType: '',
  StartDate: '',
  EndDate: '',
  IsApprove: '',
  IsSendCar: '',
  IsOutWarehouseBill: '',
  IsSign: '',
  IsSignBill: '',
  IsOutWarranty: '',
};

type Row = ReturnType<typeof purchaseRows>[number];
/**
 * Rows of company 1001 without returns. A bill can have several rows, which is why the older list
 * has to merge them.
 */
const rowsOf = (isMeant: (row: Row) => boolean) =>
  purchaseRows(booksOf(platform, 1001)).filter((row) => !row.IsReturn && isMeant(row));
/** A value that some bills have and others don't. */
const valueOf = (column: keyof Row) =>
  String(purchaseRows(booksOf(platform, 1001)).find((row) => row[column])![column]);

/** Some bills fit and others don't, and the client gets those that fit, with their sums. */
async function expectRows(filter: Partial<PurchaseBillFilter>, isMeant: (row: Row) => boolean): Promise<void> {
  const wanted = rowsOf(isMeant);
  expect(wanted.length).toBeGreaterThan(0);
  // The match must be a real part of the whole. If 12 of 40 rows are wanted, a platform that
  // ignores the filter reports 40 and fails; if all 40 were wanted, it would pass unnoticed.
  expect(wanted.length).toBeLessThan(rowsOf(() => true).length);
  // The page holds 10 rows, so the comparison uses total and footer, which cover all pages. The
  // filter is spread last and can replace the end date.
  const reply = await service.getPurchaseBillListData({ ...ALL, EndDate: '2026-03-18 23:59:59', ...filter }, 1, 10);
  if (!isSuccess(reply)) throw new Error(reply.message);
  expect(reply.data.total).toBe(wanted.length);
  expect(reply.data.footer).toEqual([
    {
      UnitNumber: sumOf(wanted, (row) => row.UnitNumber),
      Quantity: sumOf(wanted, (row) => row.Quantity),
      Amount: sumOf(wanted, (row) => row.Amount),
    },
  ]);
}

// The third entry lists the codes to try. Without it valueOf takes the first truthy value in the
// data, so 0 and empty text are never picked.
test.each<[name: keyof PurchaseBillFilter, column: keyof Row, values?: string[]]>([
  ['BusinessGroup', 'TeamId'],
  ['Buyer', 'Buyer'],
  ['TakeGoodsType', 'TakeGoodsType'],
  ['SupplierId', 'SupplierId'],
  ['ProjectId', 'ProjectId'],
  ['CompanyId', 'CompanyId'],
  ['OriginId', 'Origin'],
  ['PurchaseType', 'Type', ['1', '2']],
  ['IsSendCar', 'IsDeliver', ['1', '0']],
  ['IsOutWarehouseBill', 'IsTransfered', ['1', '0']],
  ['IsSign', 'ReceiptQuantityStare', ['1', '2', '3']],
  ['IsSignBill', 'IsReceipt', ['1', '0']],
  ['IsOutWarranty', 'IsWarranty', ['1', '0']],
])('%s narrows the rows and the totals alike', async (name, column, values = [valueOf(column)]) => {
  // Filters are text while columns may hold numbers, so 1 has to be compared as '1'.
  for (const value of values) await expectRows({ [name]: value }, (row) => String(row[column]) === value);
});

test('a reaudited bill is neither audited nor unaudited, and an order is found by its number', async () => {
  // IsReaudit outweighs IsAudit: a bill with both set is found under 2 and not under 1.
  await expectRows({ IsApprove: '2' }, (row) => row.IsReaudit === 1);
  await expectRows({ IsApprove: '1' }, (row) => row.IsReaudit === 0 && row.IsAudit === 1);
  await expectRows({ IsApprove: '0' }, (row) => row.IsReaudit === 0 && row.IsAudit === 0);
  const SearchText = valueOf('SellOrderNumber');
  await expectRows({ SearchText }, (row) => row.SellOrderNumber === SearchText);
});

test('the older list has the same bills, one row each', async () => {
  const [StartDate, EndDate] = ['2026-03-01 00:00:00', '2026-03-18 23:59:59'];
  const SupplierId = valueOf('SupplierId');
  // Dates are compared as text, which works because year, month and day stand in this order:
  // '2026-03-01 08:00' sorts after '2026-03-01'.
  const wanted = rowsOf((row) => row.BilledDate >= '2026-03-01' && String(row.SupplierId) === SupplierId);
  const filter = { ...ALL, StartDate, EndDate, SupplierId, IsSent: '' };
  const reply = await service.getPurchaseBillListOLD(filter, 1, 1000);
  if (!isSuccess(reply)) throw new Error(reply.message);
  // The Set merges the rows of one bill, and the highest id comes first: rows of bills 5, 7, 7
  // give 7, 5.
  expect(reply.data.rows.map((row) => row['id'])).toEqual(
    [...new Set(wanted.map((row) => row.Id))].sort((a, b) => b - a),
  );
  // Quantity is summed over all rows and not per bill; toMatchObject lets the footer hold further
  // fields.
  expect(reply.data.footer).toMatchObject([{ aq: sumOf(wanted, (row) => row.Quantity) }]);
  const unsent = await service.getPurchaseBillListOLD({ ...filter, SupplierId: '', IsSent: '0' }, 1, 1000);
  if (!isSuccess(unsent)) throw new Error(unsent.message);
  // Comparing sets also fails on an empty list, so at least one unsent bill must come back.
  expect(new Set(unsent.data.rows.map((row) => row['IsDeliver']))).toEqual(new Set([0]));
});

test('nothing is left of pieces that were all shipped, whatever they have weighed', () => {
  const books = booksOf(platform, 1001);
  const bill = purchaseBills(books).at(-1)!;
  const [{ PurchaseBillItemId: BillItemId, UnitNumber, Quantity }] = bill.items;
  // Makes sure that nothing of this item was shipped before, so the zeros below come from this
  // shipment alone.
  expect(residues(books, bill).get(BillItemId)).toEqual({ UnitNumber, Quantity });
  // Ships every piece but 0.2 more weight than was bought. Plain subtraction would leave a
  // quantity of -0.2, yet with no pieces left the rest must be 0.
  ship(books, { BillId: bill.Id, items: [{ BillItemId, UnitNumber, Quantity: Quantity + 0.2 }] });
  expect(residues(books, bill).get(BillItemId)).toEqual({ UnitNumber: 0, Quantity: 0 });
});
