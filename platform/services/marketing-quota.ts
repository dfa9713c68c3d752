import { COMPANIES, PERSONAL_COMPANY_ID } from '../world/companies';
import { mobileData, service } from '../service';

export default service('marketing', (app) => {
  app.get('/api/search/GetMulCompanyQuota', (c) => {
    const tenantId = Number(c.req.query('tenantId'));
    const company = COMPANIES.find((one) => one.CompanyInfoID === tenantId && tenantId !== PERSONAL_COMPANY_ID);
    const row = company && { Name: company.CompanyName, TenantId: tenantId, MinQuota: 500_000, MaxQuota: 3_000_000 };
    return mobileData(c, row ? [row] : []);
  });
});
