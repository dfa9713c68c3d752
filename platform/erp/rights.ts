import { grantedFunctions, type RoleName, ROLES } from '../world/rights';
import type { AppCode } from '../world/companies';

/** Acts that need a function, by host; `true` is the function of the act's own name. All others are open to every member. */
const GOVERNED_BY_FUNCTION: Partial<Record<AppCode, Record<string, string | true>>> = {
  kvrp: {
    'Mobile.LogisticOrder.Query': true,
    'MQPurchaseBill.Query': true,
    'PurchaseBill.ESignature.GetESignatureList': true,
    'ExchangePurchaseBill.ESignature.GetESignatureList': true,
    'SellBill.ESignature.GetESignatureList': true,
    'ExchangeSellBill.ESignature.GetESignatureList': true,
    'Purchase.PurchasePlan_QBLM.Query': true,
    'Purchase.PurchasePlan_QBLM.Update': true,
    'Purchase.PurchasePlan_QBLM.Delete': true,
    'ReceiveGoods.SendVCode': 'ReceiveGoods',

    'Sell.SellBill.Add': true,
    'Sell.SellBill.Update': true,
    'Sell.SellBill.Delete': 'Sell.SellBill.Update',
    'Sell.SellBillUnSubmit.Delete': 'Sell.SellBill.Update',
    'Sell.SellBillDirect.Insert': 'Sell.SellBillDirect.Update',
    'Sell.SellBillDirect.Update': true,
    'Sell.SellBillDirect.Delete': 'Sell.SellBillDirect.Update',
    'Sell.SellBillDirectUnSubmit.Delete': 'Sell.SellBillDirect.Update',
    'Sell.SellOrder.Query': true,
    'Sell.SellOrder.Insert': 'Sell.SellOrder.Query',
    'Sell.SellOrder.Edit': 'Sell.SellOrder.Query',
    'Sell.SellOrder.Delete': 'Sell.SellOrder.Query',

    'Store.Access.GetStoreEnum': 'Menu.AddResource',
    'Store.Access.GetLastResourceDetail': 'Menu.AddResource',
    'Store.Access.SaveResourceDetail': 'Menu.AddResource',

    'Mobile.OperationSummary.Query': true,
    'Mobile.OperationSummary.Client.Query': 'Mobile.OperationSummary.Query',
    'Reports.StockCountReport.List': 'Mobile.OperationSummary.Query',
    'Reports.PurchaseBillSummaryReport.List': 'Mobile.OperationSummary.Query',
    'Reports.SellBillSummaryReport.List': 'Mobile.OperationSummary.Query',
    'Report.SellPurchaseProfitReport.List': 'Mobile.OperationSummary.Query',
    'Reports.CapitalAccountSummaryReport.List': 'Mobile.OperationSummary.Query',
  },
  analysis: { 'Mobile.CockpitReport.Query': true },
};

/** Acts of the second generation that need the action code of the same name: whatever some role is granted. */
const GOVERNED_BY_ACTION = new Set<string>(Object.values(ROLES).flatMap((role) => role.actions));

/** A submit names the step that it executes, which needs its own right as well. */
export function mayRunAct(roleName: RoleName, host: string, act: string, step = ''): boolean {
  const role = ROLES[roleName];
  return [act, step].filter(Boolean).every((name) => {
    if (host === 'kvrp3' && GOVERNED_BY_ACTION.has(name)) return (role.actions as readonly string[]).includes(name);
    const needed = GOVERNED_BY_FUNCTION[host as AppCode]?.[name];
    const code = needed === true ? name : needed;
    return !code || grantedFunctions(role, host as AppCode, [code]).length > 0;
  });
}
