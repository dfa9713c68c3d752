import type { RoleName } from '../world/rights';
import { grantedFunctions, ROLES } from '../world/rights';

/** Acts of the trade ERP that a function code of the same name opens. All others are open to every member. */
const GOVERNED_BY_FUNCTION = new Set([
  'Mobile.LogisticOrder.Query',
  'Mobile.OperationSummary.Query',
  'MQPurchaseBill.Query',
  'Sell.SellBill.Update',
  'Sell.SellBillDirect.Update',
  'Sell.SellOrder.Query',
  'Purchase.PurchasePlan_QBLM.Query',
  'Purchase.PurchasePlan_QBLM.Update',
  'Purchase.PurchasePlan_QBLM.Delete',
  'PurchaseBill.ESignature.GetESignatureList',
  'ExchangePurchaseBill.ESignature.GetESignatureList',
  'SellBill.ESignature.GetESignatureList',
  'ExchangeSellBill.ESignature.GetESignatureList',
]);

/** Acts of the second generation that need the action code of the same name: whatever some role is granted. */
const GOVERNED_BY_ACTION = new Set<string>(Object.values(ROLES).flatMap((role) => role.actions));

export function mayRunAct(roleName: RoleName, host: string, act: string): boolean {
  const role = ROLES[roleName];
  if (host === 'kvrp' && GOVERNED_BY_FUNCTION.has(act)) return grantedFunctions(role, 'kvrp', [act]).length > 0;
  if (host === 'kvrp3' && GOVERNED_BY_ACTION.has(act)) return (role.actions as readonly string[]).includes(act);
  return true;
}
