import { erp, query } from '../erp/erp';
import { logisticsRows } from '../world/logistics-orders';
import { purchaseHeads, purchaseItemRows, purchaseRows } from '../world/purchase-bills';

export default erp('kvrp', {
  acts: {
    'Purchase.PurchaseBill.Query': query,
    'MQPurchaseBill.Query': query,
    'Mobile.LogisticOrder.Query': query,
    'Exchange.Logistics.Query': query,
  },
  views: {
    VPurchaseBillList: purchaseRows,
    /** One row for the bill. */
    fn_MGetPurchaseBill:
      (call) =>
      ({ id }) =>
        purchaseRows(call)
          .filter((row) => row.Id === Number(id))
          .slice(0, 1),
    VPurchaseBillItem: purchaseItemRows,
    VPurchaseBill: purchaseHeads,
    VExchangeLogisticsOrder: logisticsRows,
  },
});
