/*
 * Answers the ERP's sales and purchase bill lists from the call's trade tables. The two VSend
 * views map each bill first, while the others return the rows as they stand.
 */
import { asSentPurchaseBill, asSentSalesBill } from '../data/bills';
import { erp, query } from '../erp/erp';
import { tradeTables } from '../erp/trade';

export default erp('kvrp', {
  acts: { 'Sell.SellBill.Query': query, 'Purchase.PurchaseBill.Query': query },
  views: {
    VSellBillPageList: (call) => tradeTables(call).sales,
    VSellBillList: (call) => tradeTables(call).sales,
    VSendSellBillList: (call) => tradeTables(call).sales.map(asSentSalesBill),
    VPurchaseBillList: (call) => tradeTables(call).purchases,
    VSendPurchaseBillList: (call) => tradeTables(call).purchases.map(asSentPurchaseBill),
  },
});
