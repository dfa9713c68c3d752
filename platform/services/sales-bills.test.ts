/*
 * Runs the client's SalesBillService against a platform and checks that each filter narrows the
 * bill list and its totals. The expected rows come straight from salesRows through a plain
 * predicate, so they don't depend on the query under test. The platform and its rows are set up
 * once and shared, which works because the tests only read.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { isSuccess } from '../../src/core/response';
import { type SalesBillFilter, SalesBillService } from '../../src/sales/sales-bill.service';
import { askPlatform } from '../asked';
import { createPlatform, type Platform } from '../server';
import { sumOf } from '../world/figures';
import { salesRows } from '../world/sales-bills';
import { booksOf } from '../world/table';

const service = new SalesBillService();
let platform: Platform;
let all: ReturnType<typeof salesRows>;
beforeAll(async () => {
  platform = await createPlatform({ today: '2026-03-18' });
  askPlatform(service, platform);
  // START is declared further down, but hooks run after the whole module, so it is set by then.
  // Rows before it are dropped because the client's filter starts there too.
  all = salesRows(booksOf(platform, 1001)).filter((row) => row.BilledDate >= START);
});
afterAll(() => platform.close());

const START = '2026-03-01';
/**
 * Sets nothing but the period; each case lays its own fields over it. A different period here
 * would no longer match the rows in `all`.
 */
const NONE: SalesBillFilter = {
  SearchText: '',
  PickWarehouse: '',
  Origin: '',
  BusinessGroup: '',
  Seller: '',
  TakeGoodsType: '',
  CustomerId: '',
  ProjectId: '',
  CompanyId: '',
  SubType: '',
  BilledDateStart: `${START} 00:00:00`,
  BilledDateEnd: '2026-03-18 23:59:59',
  IsApprove: '',
  IsSendCar: '',
  IsOutWarehouseBill: '',
  IsSign: '',
  IsSignBill: '',
  IsOutWarranty: '',
  ProductNameId: '',
  IsHasStock: '',
};

type Row = (typeof all)[number];

/** Some rows fit and others don't, and the client gets those that fit, with their sums. */
async function expectRows(filter: Partial<SalesBillFilter>, isMeant: (row: Row) => boolean): Promise<void> {
  const wanted = all.filter(isMeant);
  // With no wanted rows, a filter that finds nothing would pass; with all of them wanted, a filter
  // that is ignored would.
  expect(wanted.length).toBeGreaterThan(0);
  expect(wanted.length).toBeLessThan(all.length);
  // Only ten rows are asked for, yet total and footer have to cover every match: 25 fitting bills
  // mean a total of 25.
  const reply = await service.getSellBillListData({ ...NONE, ...filter }, 1, 10);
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

// The client's name for a filter often differs from the column it works on, so each case gives
// both, then the values to try.
test.each<[name: keyof SalesBillFilter, column: keyof Row, ...values: string[]]>([
  ['CustomerId', 'CustomerId', '101'],
  ['ProjectId', 'ProjectId', '1'],
  ['CompanyId', 'CompanyId', '1'],
  ['ProductNameId', 'ProductNameId', '1'],
  ['Origin', 'Origin', '1'],
  ['SubType', 'SubType', '1', '2'],
  ['IsHasStock', 'IsHasStock', '1', '0'],
  ['BusinessGroup', 'TeamId', '1'],
  ['Seller', 'Seller', '10001'],
  ['PickWarehouse', 'PickWarehouseId', '2'],
  ['TakeGoodsType', 'Responsibility', '2'],
  ['IsSendCar', 'IsDeliver', '1', '0'],
  ['IsOutWarehouseBill', 'IsTransfered', '1', '0'],
  ['IsSign', 'ReceiptQuantityStare', '1', '2', '3'],
  ['IsSignBill', 'IsAttachmentReceipt', '1', '0'],
  ['IsOutWarranty', 'IsWarranty', '1', '0'],
])('%s narrows the rows and the totals alike', async (name, column, ...values) => {
  // Filters are texts and the columns may hold numbers, hence the comparison as text.
  for (const value of values) await expectRows({ [name]: value }, (row) => String(row[column]) === value);
});

// IsReaudit outranks IsAudit: a bill with both at 1 is found under 2 and not under 1.
test('a reaudited bill is neither audited nor unaudited; texts and days narrow as well', async () => {
  await expectRows({ IsApprove: '2' }, (row) => row.IsReaudit === 1);
  await expectRows({ IsApprove: '1' }, (row) => row.IsReaudit === 0 && row.IsAudit === 1);
  await expectRows({ IsApprove: '0' }, (row) => row.IsReaudit === 0 && row.IsAudit === 0);
  await expectRows({ SearchText: '长桥' }, (row) => row.CustomerName.includes('长桥'));
  // This case and the next part the rows at the same midnight, the 18th here and the days before
  // it there.
  await expectRows({ BilledDateStart: '2026-03-18 00:00:00' }, (row) => row.BilledDate >= '2026-03-18');
  await expectRows({ BilledDateEnd: '2026-03-17 23:59:59' }, (row) => row.BilledDate < '2026-03-18');
});
