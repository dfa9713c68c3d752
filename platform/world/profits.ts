/*
 * Joins three tables to show what sales have earned, one row for each item sold. An item leads to
 * its stock lot, the lot to the purchase it came from, and that purchase names the supplier and
 * the buying project; without one, the sale's own values stand in. Rows are worked out anew on
 * every call.
 */
import { auditLevel, settlementCentreOf } from './balances';
import { amountOf, rounded } from './figures';
import { findFirm } from './firms';
import { findProject } from './projects';
import { purchaseBills } from './purchase-bills';
import { salesBills } from './sales-bills';
import { stock } from './stock';
import type { Books } from './table';

/** What each item of each sale has earned: its tons at the selling price less the same tons at their cost. */
export function profitRows(books: Books) {
  const purchases = new Map(purchaseBills(books).map((bill) => [bill.Id, bill]));
  // A lot whose purchase is not found maps to undefined, which later reads the same as an unknown
  // lot.
  const lots = new Map(stock(books).map((lot) => [lot.Id, purchases.get(lot.PurchaseBillId)]));
  return salesBills(books).flatMap((bill) =>
    bill.items.map((item) => {
      const source = lots.get(item.StockId ?? 0);
      // Subtracting decimals can leave a tiny floating-point tail, so the difference itself is
      // rounded.
      const profit = rounded(amountOf(item.Quantity, item.Price) - amountOf(item.Quantity, item.CostPrice));
      return {
        Id: bill.Id,
        SellBillNumber: bill.SellBillNumber,
        BilledDate: bill.BilledDate,
        CustomerId: bill.CustomerId,
        CustomerName: findFirm(bill.CustomerId)?.text ?? '',
        ProjectId: bill.ProjectId,
        ProjectName: findProject(bill.ProjectId)?.text ?? '',
        CompanyId: bill.CompanyId,
        CompanyName: findFirm(bill.CompanyId)?.text ?? '',
        TeamId: bill.TeamId,
        Seller: bill.Seller,
        SupplierId: source?.SupplierId ?? bill.SupplierId,
        IsAR: auditLevel(bill),
        // A filter asks for the items without a centre by this word.
        SettlementCenterId: settlementCentreOf(bill.ProjectId) ?? 'ISNULL',
        PurchaseSettlementCenterId: settlementCentreOf(source ? source.ProjectId : bill.ProjectId) ?? 'ISNULL',
        SellPurchaseProfit: profit,
        GrossProfit: profit,
        CostQuantity: item.Quantity,
        SellBillQuantity: item.Quantity,
        SellAmount: item.Amount,
      };
    }),
  );
}
