/*
 * Checks over HTTP that a company gets its own dispatch bills from the shared host, and that a
 * delivery shows the goods of its sale. Both tests only read, so they share one platform and one
 * signed-in user without a reset.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Row } from '../erp/query';
import { createPlatform, type Platform } from '../server';
import { signIn } from '../service';
import { salesBills } from '../world/sales-bills';
import { booksOf } from '../world/table';

let platform: Platform;
beforeAll(async () => {
  platform = await createPlatform({ today: '2026-03-18' });
  signIn(platform, 'manager', 10001);
});
afterAll(() => platform.close());

/**
 * The path is a host alone, as in dispatch, or a host with a company, as in kvrp3/qhgm, so one
 * helper serves both tests.
 */
async function read(user: string, path: string, act: string, view: string, wheres: object[]) {
  const json = { BusObjs: [{ BusObjName: view }], Wheres: { SubSqlWhere: wheres }, Props: [{ LExp: '*' }] };
  const reply = await fetch(`${platform.origin}/${path}/PageFunRouter.act?act=${act}`, {
    method: 'POST',
    headers: { cookie: `OrvelIdentity=${user}` },
    body: new URLSearchParams({ sn: '1', json: JSON.stringify(json) }),
  });
  return (await reply.json()) as { status: number; message: string; data: { rows: Row[] } };
}

test('a company reads its own dispatch bills from the host that all share', async () => {
  // The view is asked for with brackets around its parts, though it is registered without them.
  const dispatch = (RExp: number) =>
    read('manager', 'dispatch', 'Free.Logistics.ConsignorDispatchBill.Query', '[biz].[VConsignorDispatchBillPage]', [
      { LExp: 'TenantId', RExp },
    ]);
  for (const id of [1001, 1002]) {
    const { rows } = (await dispatch(id)).data;
    // The check below would pass on an empty list, so the rows are counted first.
    expect(rows.length).toBeGreaterThan(30);
    expect(rows.every((row) => row['TenantId'] === id)).toBe(true);
  }
});

test('a delivery has the goods of its sale', async () => {
  const bill = salesBills(booksOf(platform, 1001)).at(-1)!;
  const view = 'biz.fn_SellLogisticsDeliveryPage';
  const { data } = await read('manager', 'kvrp3/qhgm', 'Sell.LogisticsDelivery.Query', view, [
    { LExp: 'Id', RExp: bill.Id, Condition: 2 },
  ]);
  // Compares the piece numbers in order, so a missing, doubled or misplaced goods line fails.
  expect(data.rows.map((row) => row['Number'])).toEqual(bill.items.map((item) => item.UnitNumber));
});
