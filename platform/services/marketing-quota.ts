/*
 * Answers with one fixed quota range for the company named in the query, and with an empty list
 * for the company of personal users.
 */
import { askByLogin, members, needCompany } from '../access';
import { mobileData, service } from '../service';
import { findCompany, PERSONAL_COMPANY_ID } from '../world/companies';
import { EVERYONE } from '../world/rights';

const OF_TENANT = members(EVERYONE, {
  // The company comes from tenantId, not from the login, and an unknown id gives null.
  ask: (c) => ({ ...askByLogin(c), company: findCompany(Number(c.req.query('tenantId'))) ?? null }),
});

export default service('marketing', (app) => {
  app.get('/api/search/GetMulCompanyQuota', OF_TENANT, (c) => {
    const { CompanyName: Name, CompanyInfoID: TenantId } = needCompany(c);
    const quota = { Name, TenantId, MinQuota: 500_000, MaxQuota: 3_000_000 };
    return mobileData(c, TenantId === PERSONAL_COMPANY_ID ? [] : [quota]);
  });
});
