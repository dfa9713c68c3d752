import { type Act, erp, query, refuse } from '../erp/erp';
import { bankAccounts } from '../world/bank-accounts';
import { bodiesOf, CARRIERS, customersOf, settlementUnitsOf, suppliersOf } from '../world/firms';
import { MATERIALS, ORIGINS, PRODUCTS, SPECIFICATIONS } from '../world/goods';
import { AGENT_SETTLEMENTS, APPRAISAL_AREAS, CATEGORIES, CONTRACTORS, TEAMS, WAREHOUSES } from '../world/lists';
import { tenantUsers } from '../world/members';
import { projectsOf } from '../world/projects';

/** Lists that both generations of the trade ERP offer under the same acts. */
const COMMON: Record<string, Act> = {
  'Company.Enum.List': ({ company }) => bodiesOf(company),
  'Customer.Enum.List': ({ company }) => customersOf(company),
  'Supplier.Enum.List': ({ company }) => suppliersOf(company),
  'Warehouse.Enum.List': () => WAREHOUSES,
  'Origin.Enum.List': () => ORIGINS,
  'Specification.Enum.List': () => SPECIFICATIONS,
  'Material.Enum.List': () => MATERIALS,
  'Project.Enum.List': ({ company, json }) =>
    projectsOf(company).filter((one) => !(json.HideDisabled && one.IsDisabled)),
  'Team.Enum.List': () => TEAMS,
  'Logistics.Enum.List': () => CARRIERS,
  'Base.Enum.List': ({ json }) => CATEGORIES[json.Category] ?? refuse(`没有此枚举:${json.Category}`),
};

const products: Act = () => PRODUCTS.map(({ value, text, pinyin }) => ({ value, text, pinyin }));
const accounts: Act = (call) =>
  bankAccounts(call)
    .filter((one) => one.isListed)
    .map(({ value, text, pinyin, CompanyId }) => ({ value, text, pinyin, CompanyIds: String(CompanyId) }));
const users: Act = ({ company }) =>
  tenantUsers(company)
    .filter((one) => !one['RobotAccount'])
    .map(({ UNID, TrueName, pinyin }) => ({ value: UNID, text: TrueName, pinyin }));

export default [
  erp('kvrp', {
    acts: {
      ...COMMON,
      'ProductName.Enum.List': products,
      'Settlement.Enum.List': ({ company }) => settlementUnitsOf(company),
      'BankAccount.Enum.List': accounts,
      'Base.Settlement.Query': query,
      'Tenant.User.Query': query,
      QueryUserInfo: query,
    },
    views: {
      VSettlement: ({ company }) =>
        settlementUnitsOf(company).map((one) => ({
          Id: one.value,
          Name: one.fullName,
          Abbreviation: one.text,
        })),
      VTenantUserTop: ({ company }) => tenantUsers(company),
      VTenantUser: ({ company }) => tenantUsers(company),
    },
  }),
  erp('kvrp3', {
    acts: {
      ...COMMON,
      'Product.Enum.List': products,
      'TenantUser.Enum.List': users,
      'AgentSettlement.Enum.List': () => AGENT_SETTLEMENTS,
      'AppraisalArea.Enum.List': () => APPRAISAL_AREAS,
      'Contractor.Enum.List': () => CONTRACTORS,
      'BankAccount.Enum.List': accounts,
    },
  }),
  erp('doc', { acts: { 'TenantUser.Enum.List': users } }),
  erp('fvnt', { acts: { 'Base.Enum.List': COMMON['Base.Enum.List'] } }),
];
