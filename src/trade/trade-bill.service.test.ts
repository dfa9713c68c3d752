/*
 * Drives TradeBillService with callErp replaced by a mock, so that its filters become real query
 * envelopes and no server is asked. Each step queues one reply, calls the service, then looks at
 * the last envelope's conditions or the returned counts.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { QueryEnvelope, QueryReply } from '../core/query-envelope';
import { type ReceivedBillFilter, TradeBillService } from './trade-bill.service';

type Call = [act: string, envelope: QueryEnvelope, call?: object];

const service = TradeBillService.Instance;
const ask = vi.fn<(...call: Call) => Promise<QueryReply>>();
const answer = (reply: QueryReply) => ask.mockResolvedValueOnce(reply);
const rowsOf = (...rows: Record<string, unknown>[]): QueryReply => ({ status: 0, data: { rows, total: rows.length } });
/**
 * Joins column, value and operator; the trim drops the blank of a missing Condition, as in
 * 'IsCreateBill 0'.
 */
const wheres = () =>
  ask.mock.lastCall![1].Wheres!.SubSqlWhere.map(({ LExp, RExp, Condition }) =>
    [LExp, RExp, Condition].join(' ').trim(),
  );
beforeEach(() => {
  vi.spyOn(service as unknown as { callErp: typeof ask }, 'callErp').mockImplementation(ask);
  ask.mockReset();
});

const DAYS = { StartDate: '2026-03-01 00:00:00', EndDate: '2026-03-18 23:59:59' };

it('asks for what the bills wait for and, beside it, for what the user has chosen', async () => {
  answer(rowsOf());
  const filter: ReceivedBillFilter = {
    ...DAYS,
    billState: '3',
    IsPayment: '1',
    SearchText: ' 26 ',
    ExchangeBillId: '0',
  };
  await service.getReceivePurchaseList(filter, 2, 50);
  // State '3' adds IsPaymentOut 0, and the user's own '1' stands beside it instead of replacing
  // it.
  expect(wheres()).toEqual([
    `DFBilledDate ${DAYS.StartDate} 1`,
    `DFBilledDate ${DAYS.EndDate} 4`,
    'SearchText %26% 6',
    'IsCreateBill 0',
    'IsPaymentOut 0',
    'IsPaymentOut 1',
  ]);
  expect(ask.mock.lastCall![1].TotalAggregation).toEqual([]);

  answer(rowsOf());
  await service.getReceivePurchaseList({ ...DAYS, EndDate: '', billState: '0' }, 1, 50);
  expect(wheres()).toEqual([`DFBilledDate ${DAYS.StartDate} 1`]);

  answer(rowsOf());
  await service.getSentBillListData({ ...DAYS, billState: '', IsPayment: '1', SupplierId: '101' }, 1, 50);
  // The sales list passes CustomerValue as its party column, so SupplierId ends up there.
  expect(wheres()).toEqual([`BilledDate ${DAYS.StartDate} 1`, `BilledDate ${DAYS.EndDate} 3`, 'CustomerValue 101']);
});

it('counts what waits on one side, and knows nothing when nobody answers', async () => {
  answer(rowsOf({ ReceiveSellBilNoPayCount: 7 }));
  const count = () => service.getTadeBillCountByType(DAYS.StartDate, DAYS.EndDate, 'Purchase', '3');
  // A count that the row lacks becomes 0; null is left for a failed reply.
  expect(await count()).toEqual({ ReceiveSellBilNoPayCount: 7, SendPurchaseBillNoPayCount: 0 });
  answer({ status: -1 });
  expect(await count()).toBeNull();

  answer(rowsOf());
  const all = await service.getTadeBillCountByType(DAYS.StartDate, DAYS.EndDate, 'Sell', '1,2,3,4,5,6');
  // Five states on two lists make ten names, sorted by state, so '1,2' comes first.
  expect(Object.keys(all!)).toHaveLength(10);
  expect(Object.keys(all!)[0]).toBe('ReceivePurchaseNoSignCount');
});
