/*
 * Checks over HTTP that the summary of waiting bills agrees with the lists behind it, and that the
 * two sides of a bill see each other's entries. One platform serves both tests; it is reset before
 * each, and both users are signed in after that, so edits of one test don't reach the other.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import type { Row } from '../erp/query';
import { createPlatform, type Platform } from '../server';
import { signIn } from '../service';
import { exchangeRows } from '../world/exchange-bills';
import { booksOf } from '../world/table';

let platform: Platform;
beforeAll(async () => {
  platform = await createPlatform({ today: '2026-03-18' });
});
beforeEach(() => {
  platform.reset();
  signIn(platform, 'trader', 10001);
  signIn(platform, 'storekeeper', 10003);
});
afterAll(() => platform.close());

/**
 * Posts one act as the given user in the given company. A refusal comes back as status and message
 * in the reply, so a test can check it without catching an error.
 */
async function run(user: string, company: string, act: string, json: object) {
  const reply = await fetch(`${platform.origin}/kvrp/${company}/PageFunRouter.act?act=${act}`, {
    method: 'POST',
    headers: { cookie: `OrvelIdentity=${user}` },
    body: new URLSearchParams({ sn: '1', json: JSON.stringify(json) }),
  });
  return (await reply.json()) as { status: number; message: string; data: { rows: Row[] } };
}

test('counts as many waiting bills as the lists have', async () => {
  // Thirty-one days that end on the platform's fixed day.
  const days = { BeginDate: '2026-02-16 00:00:00', EndDate: '2026-03-18 23:59:59' };
  const [row] = (
    await run('trader', 'qhgm', 'Exchange.PurchaseBill.Query', {
      BusObjs: [
        {
          BusObjName: 'fn_ExchangeBillStateSummary',
          BusObjParameters: Object.keys(days).map((name) => ({ LExp: name, RExp: `@${name}` })),
        },
      ],
      Params: Object.entries(days).map(([name, RExp]) => ({ LExp: `@${name}`, RExp })),
      Props: [{ LExp: '*' }],
    })
  ).data.rows;
  // The keys begin the names of the count columns, and the values are the views that list the same
  // bills: ReceiveSellBil with NoSign is read from ReceiveSellBilNoSignCount.
  const names = { ReceiveSellBil: 'VReceivePurchaseBillList', SendSellBil: 'VSendSellBillList' };
  const states = { NoSign: 'IsExchangeESignature', NoDeliver: 'IsDeliver', NoInvoice: 'IsInvoice' };
  for (const [name, view] of Object.entries(names)) {
    for (const [state, flag] of Object.entries(states)) {
      const { data } = await run('trader', 'qhgm', 'Exchange.PurchaseBill.Query', {
        BusObjs: [{ BusObjName: view }],
        Wheres: {
          SubSqlWhere: [
            { LExp: 'BilledDate', RExp: days.BeginDate, Condition: 1 },
            { LExp: 'BilledDate', RExp: days.EndDate, Condition: 3 },
            { LExp: flag, RExp: '0' },
          ],
        },
        Props: [{ LExp: 'Id' }],
      });
      // The lists have one row for each goods line, so a bill with three lines must be counted
      // once by its Id.
      const bills = new Set(data.rows.map((one) => one['Id'])).size;
      // Keeps the comparison below from passing on two small or empty results.
      expect(bills).toBeGreaterThan(20);
      // The column's name is compared along with the number, so a failure shows which of the six
      // counts is wrong.
      expect([`${name}${state}Count`, row[`${name}${state}Count`]]).toEqual([`${name}${state}Count`, bills]);
    }
  }
});

test('one side of a bill reads the numbers that the other has entered', async () => {
  // A function, so that the rows are read after the edits.
  const sent = () => exchangeRows(booksOf(platform, 1001), 'sales', 'From');
  // The bill is picked from the receiver's books but must come from firm 21, so that the sender's
  // books hold it too.
  const bill = exchangeRows(booksOf(platform, 1002), 'sales', 'To').find((one) => one.From === 21 && !one.IsDeliver)!;
  const ids = { ExchageBillIds: [bill.Id] };
  // The plates are sent with a full-width comma and expected back with a plain one.
  const numbers = { ...ids, ExchageBillItems: [{ Id: bill.ItemId, VehicleNumber: '样A00001，样A00002' }] };
  await run('trader', 'qhgm', 'Exchange.SellBill.EditInvoicenumber', { ...ids, InvoiceNumber: 'FP-1' });
  await run('storekeeper', 'qhcc', 'Exchange.SellBill.EditVehicleNumber', numbers);
  const [row] = sent().filter((one) => one.ItemId === bill.ItemId);
  expect(row).toMatchObject({ ExchangeInvoiceNumber: 'FP-1', IsInvoice: true });
  expect(row).toMatchObject({ IsDeliver: true, VehicleNumber: '样A00001,样A00002' });

  // The sender may enter an invoice number but no plates, so the numbers that the receiver could
  // send are refused here.
  const foreign = await run('trader', 'qhgm', 'Exchange.SellBill.EditVehicleNumber', numbers);
  expect(foreign.status).toBe(1);
});
