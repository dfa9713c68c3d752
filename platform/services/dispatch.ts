import { accounts } from '../account/account-book';
import { type ActCall, erp, query, refuse } from '../erp/erp';
import { dispatchBills, dispatchRows } from '../world/dispatch-bills';

interface Condition {
  LExp: string;
  RExp?: unknown;
}

/** One host serves all companies, so the query itself names the one that is meant. It has to be one of the user's. */
function ownRows(call: ActCall) {
  const wheres = (call.json.Wheres?.SubSqlWhere ?? []) as Condition[];
  const tenant = Number(wheres.find((one) => one.LExp === 'TenantId')?.RExp);
  const member = call.userId === null ? undefined : accounts(call.c).find(call.userId);
  if (!member?.companies.some((one) => one.id === tenant)) refuse('未授权访问该公司的单据');
  return dispatchRows(dispatchBills(call.platform));
}

export default erp('dispatch', {
  acts: { 'Free.Logistics.ConsignorDispatchBill.Query': query },
  views: { 'biz.VConsignorDispatchBillPage': ownRows },
});
