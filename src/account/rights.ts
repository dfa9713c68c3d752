/*
 * Ties the names of permission checks to the codes that grant them. Nothing is evaluated here: one
 * table asks for a function of an ordered application, the other for a list of actions, and the
 * keys of both together make up `RightChecks`, so a new row in either adds a name to that type.
 * `satisfies` checks the shape of the rows without widening the keys, which `keyof` relies on. A
 * name must not stand in both tables, as the two rows would melt into one key.
 */
import { OrderAppCode } from '../core/enumerations';

/**
 * How to read a row: `getUserAccessSellBill` is held when "gp.MQSell" is among the functions
 * granted for KVRP, while `getUserAccessUseStore` is held until "Store.StoreList.Disabled" is
 * granted. A negated right still needs the company to have ordered something; with no orders at
 * all it is refused. Capitals in a code don't matter on this side, since the granted functions are
 * matched in lower case. `negate` can't be written as false: a row that takes nothing away leaves
 * it out.
 */
export interface FunctionRight {
  app: OrderAppCode;
  /** Without a code it is enough that the company has ordered the application. */
  code?: string;
  /** The code takes something away: who doesn't hold it has the right. */
  negate?: true;
}

/**
 * A row for a further application needs its member added here. A new function code must also be in
 * `AppFunctionAuthConfig` under the same application, and a new action in `Kvrp3ActionWhitelist`,
 * or the test of these tables fails. The same text may stand in both tables and still mean two
 * grants: "Sell.SellBill.Add" is a KVRP function for `getUserAccessAddSellBill`, but an action for
 * `getUserAccessKVRP3SellBillAdd`. The first is looked up in the company's orders, the second in
 * its app actions, and holding one doesn't give the other.
 */
const { OA, CommonBiz, KVRP, FVNT, Analysis } = OrderAppCode;

/** Rights by function codes. Each row is a check of `UserService`. */
export const FUNCTION_RIGHTS = {
  getUserAccessLogisticsOrder: { app: KVRP, code: 'Mobile.LogisticOrder.Query' },
  getUserAccessTransportOrder: { app: FVNT, code: 'Menu.Delivery.Orders' },
  getUserAccessReport: { app: KVRP, code: 'Mobile.OperationSummary.Query' },
  getUserAccessOA: { app: OA },
  getUserAccessNewOA: { app: CommonBiz },
  getUserAccessSellBill: { app: KVRP, code: 'gp.MQSell' },
  getUserAccessPurchaseBill: { app: KVRP, code: 'MQPurchaseBill.Query' },
  getUserAccessESignature: { app: KVRP, code: 'ExchangePurchaseBill.ESignature.SendESignature' },
  getUserAccessKVRP: { app: KVRP, code: 'everyone' },
  getUserAccessUpdateSellBill: { app: KVRP, code: 'Sell.SellBill.Update' },
  getUserAccessPurchaseESignatureList: { app: KVRP, code: 'PurchaseBill.ESignature.GetESignatureList' },
  getUserAccessExchangePurchaseESignatureList: { app: KVRP, code: 'ExchangePurchaseBill.ESignature.GetESignatureList' },
  getUserAccessSellBillESignatureList: { app: KVRP, code: 'SellBill.ESignature.GetESignatureList' },
  getUserAccessExchangeSellBillESignatureList: { app: KVRP, code: 'ExchangeSellBill.ESignature.GetESignatureList' },
  getUserAccessBaseExchangeDocumentList: { app: KVRP, code: 'Base.ExchangeDocument.ListDocument' },
  getUserAccessSellOrderList: { app: KVRP, code: 'Sell.SellOrder.Query' },
  getUserAccessUpdateSellBillDirect: { app: KVRP, code: 'Sell.SellBillDirect.Update' },
  getUserAccessAddSellBill: { app: KVRP, code: 'Sell.SellBill.Add' },
  getUserAccessReceiveGoods: { app: KVRP, code: 'ReceiveGoods' },
  getUserAccessAddResource: { app: KVRP, code: 'Menu.AddResource' },
  getUserAccessUseYellowPage: { app: KVRP, code: 'YellowPageList.Disabled', negate: true },
  getUserAccessUseStore: { app: KVRP, code: 'Store.StoreList.Disabled', negate: true },
  getUserAccessUseResource: { app: KVRP, code: 'Store.ResourceList.Disabled', negate: true },
  getUserAccessAnalysisCockpit: { app: Analysis, code: 'Mobile.CockpitReport.Query' },
  getUserAccessKVRPPurchasePlanQBLMList: { app: KVRP, code: 'Purchase.PurchasePlan_QBLM.Query' },
  getUserAccessKVRPPurchasePlanQBLMUpdate: { app: KVRP, code: 'Purchase.PurchasePlan_QBLM.Update' },
  getUserAccessKVRPPurchasePlanQBLMDelete: { app: KVRP, code: 'Purchase.PurchasePlan_QBLM.Delete' },
  getUserAccessKVRPPurchasePlanQBLMLogistics: { app: KVRP, code: 'Purchase.PurchasePlan_QBLM.Logistics' },
  getUserAccessKVRPPurchasePlanQBLMPurchaseBillId: { app: KVRP, code: 'Purchase.PurchasePlan_QBLM.PurchaseBillId' },
} as const satisfies Record<string, FunctionRight>;

/** Rights by actions of the second-generation ERP, all of which must be granted. */
export const ACTION_RIGHTS = {
  getUserAccessKVRP3TenantUser: ['TenantUser.Enum.List'],
  getUserAccessKVRP3SellBill: ['Sell.SellBill.Query'],
  getUserAccessKVRP3PurchaseBill: ['Purchase.PurchaseBill.Query'],
  getUserAccessKVRP3SellPurchaseProfit: ['Report.SellPurchaseProfitReport.Query'],
  getUserAccessKVRP3PurchaseBillSummary: ['Report.PurchaseBillSummaryList.Query'],
  getUserAccessKVRP3LogisticsSummary: ['Report.LogisticsSummaryList.Query'],
  getUserAccessKVRP3SellBilllSummary: ['Report.SellBilllSummaryList.Query'],
  getUserAccessKVRP3StockItemDetail: ['Report.StockItemDetailReport.Query'],
  getUserAccessKVRP3BankAccountSummary: ['Report.BankAccountSummary.Query'],
  getUserAccessKVRP3SellOrder: ['Base.SellOrderList.Query'],
  getUserAccessKVRP3SendPurchaseBill: ['SendPurchaseBill.Exchange.Query'],
  getUserAccessKVRP3SendSellBill: ['SendSellBill.Exchange.Query'],
  getUserAccessKVRP3AddSellOrderBill: ['SellOrder.SellOrderBill.Add'],
  getUserAccessKVRP3AddAndSubmitSellOrderBill: ['SellOrder.SellOrderBill.Submit'],
  getUserAccessKVRP3UpdateSellOrderBill: ['SellOrder.SellOrderBill.Process', 'SellOrder.SellOrderBill.EditItem'],
  getUserAccessKVRP3SubmitSellOrderBill: ['SellOrder.SellOrderBill.Submit.Only'],
  getUserAccessKVRP3DelSellOrderBill: ['SellOrder.SellOrderBill.Del'],
  getUserAccessKVRP3CancelSellOrderBill: ['SellOrder.SellOrderBill.Reset'],
  getUserAccessKVRP3SellBillSign: ['Sell.SellBillSign.Query'],
  getUserAccessKVRP3LogisticsDelivery: ['Sell.LogisticsDelivery.Query'],
  getUserAccessKVRP3Electronicreceipt: ['Sell.Receipt.Query'],
  getUserAccessKVRP3Sign: ['Sell.SellBill.Sign'],
  getUserAccessKVRP3CancelSign: ['Sell.SellBill.CancelSign'],
  getUserAccessKVRP3ConfirmSign: ['Sell.SellBill.ConfirmSign'],
  getUserAccessKVRP3CancelConfirmSign: ['Sell.SellBill.CancelConfirmSign'],
  getUserAccessKVRP3SellBillAdd: ['Sell.SellBill.Add'],
  getUserAccessKVRP3SellBillAddAndSubmit: ['Sell.SellBill.Submit'],
  getUserAccessKVRP3SellBillReset: ['Sell.SellBill.Reset'],
  getUserAccessKVRP3SellBillSubmit: ['Sell.SellBill.Submit.Only'],
  getUserAccessKVRP3SellBillDel: ['Sell.SellBill.Delete'],
  getUserAccessKVRP3SellPurcsDel: ['Sell.SellBillDirect.Delete'],
  getUserAccessKVRP3SellPurcsAdd: ['Sell.SellBillDirect.Add'],
  getUserAccessKVRP3SellPurcsAddAndSubmit: ['Sell.SellBillDirect.Submit'],
  getUserAccessKVRP3Cockpit: ['Mobile.Cockpit.Query'],
} as const satisfies Record<string, readonly string[]>;

/** One check without arguments per row of the two tables, answered from the rights that are loaded. */
export type RightChecks = Record<keyof typeof FUNCTION_RIGHTS | keyof typeof ACTION_RIGHTS, () => boolean>;
