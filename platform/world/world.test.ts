/*
 * Checks the generated sample world and the deals done on it, against one platform shared by the
 * whole run. A reset before each test puts the first day back, so a test may sell, pay or move the
 * clock without cleaning up. The first group runs for each of two companies, and a later test
 * compares what they see of each other. The deal tests read the figures, act, and read them again.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Platform } from '../server';
import { dayOf, daysAfter, timeText } from './day';
import { buy, cancelSale, changeSale, pay, sell, ship } from './deals';
import { exchangeRows } from './exchange-bills';
import { sumOf } from './figures';
import { fullBills } from './full-bills';
import { payments } from './payments';
import { purchaseBills, purchaseItemRows, purchaseRows } from './purchase-bills';
import { DIRECT_SALE, salesBills, salesRows, STOCK_SALE } from './sales-bills';
import { salesOrderRows } from './sales-orders';
import { stock } from './stock';
import { booksOf } from './table';

const TODAY = '2026-03-01';
const platform = new Platform({ today: TODAY });
/**
 * Made once and used after every reset, so they must read the platform's present tables and hold
 * no copy of their own.
 */
const trader = booksOf(platform, 1001);
const store = booksOf(platform, 1002);
beforeEach(() => platform.reset());

/**
 * Counts different ids, since a bill with several items repeats its own in several rows.
 */
const idsOf = (rows: { Id: number }[]) => new Set(rows.map((one) => one.Id)).size;
const stockTons = () => sumOf(stock(trader), (one) => one.Quantity);

describe.each([trader, store])('the sample world of $company.ShortName', (books) => {
  test('has enough for every list, on the first of a month too', () => {
    const sales = salesRows(books);
    const purchases = purchaseRows(books);
    expect(idsOf(sales.filter((one) => one.BilledDate === TODAY))).toBeGreaterThanOrEqual(25);
    expect(idsOf(purchases.filter((one) => one.BilledDate === TODAY))).toBeGreaterThanOrEqual(25);
    for (const column of ['CustomerId', 'ProjectId'] as const) {
      expect(new Set(sales.map((one) => one[column])).size).toBeGreaterThanOrEqual(25);
    }
    expect(new Set(purchases.map((one) => one.SupplierId)).size).toBeGreaterThanOrEqual(25);
    expect(stock(books).filter((one) => one.Warehouse === 1 && one.UnitNumber > 0).length).toBeGreaterThan(200);
    expect(sales.some((one) => one.Price % 10 !== 0)).toBe(true);
    expect(salesOrderRows(books).some((one) => one.IsComplianced)).toBe(true);
  });

  test('names the own bill behind every exchanged one, under another id', () => {
    const waiting = { unsigned: 'IsExchangeESignature', unpaid: 'IsPaymentOut', unsent: 'IsDeliver' } as const;
    for (const kind of ['sales', 'purchase'] as const) {
      for (const side of ['From', 'To'] as const) {
        const rows = exchangeRows(books, kind, side);
        // The sender of a sales exchange and the receiver of a purchase exchange both hold a sale;
        // the other two sides hold a purchase. For purchase and To, both comparisons are false,
        // which makes them equal and the result true.
        const isSale = (kind === 'sales') === (side === 'From');
        const own = new Set<number>((isSale ? salesBills(books) : purchaseBills(books)).map((one) => one.Id));
        const ids = rows.flatMap((one) => (side === 'From' ? one.SenderBillId : (one.ReceiverBillId ?? [])));
        expect(ids.every((id) => own.has(id))).toBe(true);
        for (const flag of Object.values(waiting)) expect(idsOf(rows.filter((one) => !one[flag]))).toBeGreaterThan(20);
      }
    }
  });

  test('sells a lot only from one warehouse, and never more than was bought', () => {
    expect(stock(books).every((one) => one.UnitNumber >= 0 && one.Quantity >= 0)).toBe(true);
    const warehouses = salesBills(books).map((one) => new Set(one.items.map((item) => item.PickWarehouseId)).size);
    expect(Math.max(...warehouses)).toBe(1);
  });
});

test.each(['2026-03-01', '2026-03-18', '2026-06-30', '2026-12-31'])(
  'has a bill of each kind with all papers on %s',
  (day) => {
    platform.reset(day);
    expect(fullBills(trader)).toHaveLength(12);
  },
);

test('what one company sends, the other receives, with the same goods and lorries', () => {
  const sent = exchangeRows(trader, 'sales', 'From').filter((one) => one.To === 22);
  const received = exchangeRows(store, 'sales', 'To').filter((one) => one.From === 21);
  const shown = (rows: typeof sent) => rows.map((one) => [one.Id, one.ItemId, one.DFAmount, one.VehicleNumber]);
  // Two empty lists would be equal as well, so the comparison below needs this one first.
  expect(sent.length).toBeGreaterThan(10);
  expect(shown(sent)).toEqual(shown(received));
});

describe('a stock sale', () => {
  const sale = (StockId: number, UnitNumber: number) => ({
    ...({
      BilledDate: TODAY,
      CustomerId: 101,
      ProjectId: 1,
      CompanyId: 1,
      Seller: 10001,
      SubType: STOCK_SALE,
    } as const),
    items: [{ StockId, UnitNumber, Price: 3385 }],
  });

  test('takes its goods out of the stock, until it is cancelled', () => {
    const lot = stock(trader).find((one) => one.UnitNumber > 5)!;
    const before = stockTons();
    const bill = sell(trader, sale(lot.Id, 2));
    expect(stockTons()).toBeCloseTo(before - bill.items[0].Quantity, 3);
    // The bill's own 2 pieces count as free again here. Of a lot of 6 only 4 are left after the
    // sale, yet a change to 5 must pass, and the stock is then down by 5, not by 7.
    changeSale(trader, bill.Id, sale(lot.Id, 5));
    expect(stockTons()).toBeCloseTo(before - 5 * lot.UnitWeight, 3);
    cancelSale(trader, bill.Id);
    // Compared exactly, unlike the two sums above: a cancelled sale may leave no rounding
    // remainder behind.
    expect(stockTons()).toBe(before);
    expect(salesBills(trader).some((one) => one.Id === bill.Id)).toBe(false);
  });

  test('of more than there is changes nothing', () => {
    const lot = stock(trader).find((one) => one.UnitNumber > 5)!;
    const bill = sell(trader, sale(lot.Id, 2));
    const before = [stockTons(), salesBills(trader).length];
    expect(() => sell(trader, sale(lot.Id, lot.UnitNumber + 1))).toThrow('库存不足');
    // The refusal must come before the bill's old 2 pieces are given back, or be undone in full,
    // else the tons below would differ.
    expect(() => changeSale(trader, bill.Id, sale(lot.Id, 10_000))).toThrow('库存不足');
    expect([stockTons(), salesBills(trader).length]).toEqual(before);
    expect(salesBills(trader).at(-1)).toEqual(bill);
  });
});

test('an amount is right to the cent', () => {
  const goods = { ProductNameId: 7, SpecificationsId: 19, MaterialId: 6, Origin: 1, Length: '6m', UnitWeight: 0.043 };
  const head = { BilledDate: TODAY, CustomerId: 101, ProjectId: 1, CompanyId: 1, Seller: 10001 };
  const bill = sell(trader, { ...head, SubType: DIRECT_SALE, items: [{ ...goods, UnitNumber: 1, Price: 3385 }] });
  // 0.043 × 3385 is 145.555, a half cent that binary floating point cannot hold exactly, so plain
  // rounding of the product could end at 145.55.
  expect(bill.items[0].Amount).toBe(145.56);
});

test('a logistics order takes its pieces off the purchase, and no more than are left', () => {
  const goods = { ProductNameId: 1, SpecificationsId: 1, MaterialId: 1, Origin: 1, Length: '9m', UnitWeight: 2.5 };
  const head = { BilledDate: TODAY, SupplierId: 201, CompanyId: 1, Buyer: 10001, Type: 1 as const };
  const bill = buy(trader, { ...head, items: [{ ...goods, UnitNumber: 10, Price: 3300 }] });
  const BillItemId = bill.items[0].PurchaseBillItemId;
  const order = (UnitNumber: number) => ship(trader, { BillId: bill.Id, items: [{ BillItemId, UnitNumber }] });
  order(4);
  // Of 10 pieces 4 are taken. The 6 left weigh 6 × 2.5 = 15 tons, and the next order asks for one
  // piece too many.
  expect(purchaseItemRows(trader).at(-1)).toMatchObject({ ResidueUnitNumber: 6, ResidueQuantity: 15 });
  expect(() => order(7)).toThrow('剩余件数不足');
});

test.each(['UTC', 'America/New_York', 'Asia/Tokyo'])('days begin in Shanghai, also on a machine in %s', (zone) => {
  vi.stubEnv('TZ', zone);
  const times = ['2026-02-28T15:59:59Z', '2026-02-28T16:00:00Z'].map((time) => {
    // Shanghai is eight hours ahead of UTC, so the two instants are 23:59:59 on 28 February and
    // midnight on 1 March. The first leaves the running clock one second before its day ends.
    platform.clockShift = Date.parse(time) - Date.now();
    return [dayOf(platform), dayOf(platform, 1), daysAfter(dayOf(platform), 1)];
  });
  platform.reset();
  // Read while the foreign zone is still set, whereas the expectations wait until it is removed,
  // so that a failed one cannot leave it to later tests.
  const start = timeText(platform.now());
  vi.unstubAllEnvs();
  expect(times).toEqual([
    ['2026-02-28', '2026-02-27', '2026-03-01'],
    ['2026-03-01', '2026-02-28', '2026-03-02'],
  ]);
  expect(start).toBe(`${TODAY} 10:00:00`);
});

test('a reset brings the first day back, also on another one', () => {
  const before = payments(trader).length;
  pay(trader, { Kind: 'in', CompanyId: 1, SettlementId: 101, Amount: 5 });
  platform.reset();
  expect(payments(trader)).toHaveLength(before);
  platform.reset('2026-06-30');
  // The last sale has to be one of the day that the reset was given, not of the usual one.
  expect(salesBills(trader).at(-1)!.BilledDate).toBe('2026-06-30');
});
