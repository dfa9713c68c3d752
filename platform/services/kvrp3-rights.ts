import { accounts } from '../account/account-book';
import { ROLES } from '../world/rights';
import { erp } from '../erp/erp';

export default erp('kvrp3', {
  acts: {
    'sys.CurrentUserAuthData.List': ({ c, userId, company }) => {
      const membership = accounts(c)
        .find(userId)
        ?.companies.find((one) => one.id === company.CompanyInfoID);
      return { ActionCodes: membership ? ROLES[membership.role].actions : [] };
    },
  },
});
