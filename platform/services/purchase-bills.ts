import { erp, query } from '../erp/erp';
import { logisticsRows } from '../world/logistics-orders';
import { purchaseHeads, purchaseItemRows, purchaseRows } from '../world/purchase-bills';

export default erp('kvrp', {
  acts: {
    'Purchase.PurchaseBill.Query': query,
    'Mobile.LogisticOrder.Query': query,
    'Exchange.Logistics.Query': query,
  },
  views: {
    VPurchaseBillList: purchaseRows,
    VPurchaseBillItem: purchaseItemRows,
    VPurchaseBill: purchaseHeads,
    VExchangeLogisticsOrder: logisticsRows,
  },
});
