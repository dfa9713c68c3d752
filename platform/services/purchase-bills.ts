/*
 * Registers the purchase bill reads of the kvrp service: which query acts each right allows and
 * which views it opens. The list, item and head views are handed over as they come, while
 * fn_MGetPurchaseBill filters the summaries itself. There an id switches the period off, but the
 * other conditions still apply.
 */
import { erp, query } from '../erp/erp';
import { logisticsRows } from '../world/logistics-orders';
import { EVERYONE } from '../world/rights';
import { purchaseHeads, purchaseItemRows, purchaseRows, purchaseSummaries } from '../world/purchase-bills';

/** A day counts by its first moment. */
const isWithin = (day: string, start: unknown, end: unknown): boolean =>
  `${day} 00:00:00` >= String(start) && `${day} 00:00:00` < String(end);

/**
 * A period includes its start and not its end: a bill of 2026-03-18 lies within one ending
 * 2026-03-18 23:59:59, but outside one ending 2026-03-18 00:00:00.
 */
export default erp('kvrp', {
  // Who reads what is exchanged asks with the same act.
  [EVERYONE]: { acts: { 'Purchase.PurchaseBill.Query': query } },
  'Mobile.LogisticOrder.Query': {
    acts: { 'Mobile.LogisticOrder.Query': query, 'Exchange.Logistics.Query': query },
    views: { VExchangeLogisticsOrder: logisticsRows },
  },
  'MQPurchaseBill.Query': {
    acts: { 'MQPurchaseBill.Query': query },
    views: {
      VPurchaseBillList: purchaseRows,
      /** One bill by its id, or the bills of a period. */
      fn_MGetPurchaseBill:
        (call) =>
        ({ id, sd, ed, sid, pid, isd, TakeGoodsType }) =>
          purchaseSummaries(call).filter(
            (bill) =>
              (id == null ? isWithin(bill.d, sd, ed) : bill.id === Number(id)) &&
              (sid == null || bill.SupplierId === Number(sid)) &&
              (pid == null || bill.ProjectId === Number(pid)) &&
              (isd == null || Boolean(bill.IsDeliver) === isd) &&
              (TakeGoodsType == null || bill.TakeGoodsType === Number(TakeGoodsType)),
          ),
      VPurchaseBillItem: purchaseItemRows,
      VPurchaseBill: purchaseHeads,
    },
  },
});
