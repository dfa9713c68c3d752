import { erp, query } from '../erp/erp';
import { exchangeRows } from '../world/exchange-bills';

/** The names are crossed: received sales bills are read as purchases, and received purchase bills as sales. */
export default erp('kvrp', {
  acts: {
    'Purchase.SendPurchaseBill.Query': query,
    'Exchange.PurchaseBill.Query': query,
    'Exchange.SellBill.Query': query,
  },
  views: {
    VSendSellBillList: (call) => exchangeRows(call, 'sales', 'From'),
    VSendPurchaseBillList: (call) => exchangeRows(call, 'purchase', 'From'),
    VReceivePurchaseBillList: (call) => exchangeRows(call, 'sales', 'To'),
    VReceiveSellBillList: (call) => exchangeRows(call, 'purchase', 'To'),
  },
});
