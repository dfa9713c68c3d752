/*
 * Serves dispatch bills from a host without a company in its path, so the view itself keeps the
 * bills whose TenantId is the calling company's.
 */
import { erp, query } from '../erp/erp';
import { dispatchBills, dispatchRows } from '../world/dispatch-bills';
import { EVERYONE } from '../world/rights';

export default erp('dispatch', {
  [EVERYONE]: {
    acts: { 'Free.Logistics.ConsignorDispatchBill.Query': query },
    views: {
      'biz.VConsignorDispatchBillPage': ({ platform, company }) =>
        dispatchRows(dispatchBills(platform).filter((one) => one.TenantId === company.CompanyInfoID)),
    },
  },
});
