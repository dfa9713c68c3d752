import { tenantUsers } from '../data/members';
import {
  AGENT_SETTLEMENTS,
  APPRAISAL_AREAS,
  BANK_ACCOUNTS,
  BOOK_COMPANIES,
  CATEGORIES,
  CONTRACTORS,
  CUSTOMERS,
  LOGISTICS,
  MATERIALS,
  ORIGINS,
  PRODUCTS,
  PROJECTS,
  SPECIFICATIONS,
  SUPPLIERS,
  TEAMS,
  WAREHOUSES,
} from '../data/steel';
import { type Act, erp, query, refuse } from '../erp/erp';

/** Lists that both generations of the trade ERP offer under the same acts. */
const COMMON: Record<string, Act> = {
  'Company.Enum.List': () => BOOK_COMPANIES,
  'Customer.Enum.List': () => CUSTOMERS,
  'Supplier.Enum.List': () => SUPPLIERS,
  'Warehouse.Enum.List': () => WAREHOUSES,
  'Origin.Enum.List': () => ORIGINS,
  'Specification.Enum.List': () => SPECIFICATIONS,
  'Material.Enum.List': () => MATERIALS,
  'Project.Enum.List': () => PROJECTS,
  'Team.Enum.List': () => TEAMS,
  'Logistics.Enum.List': () => LOGISTICS,
  'Base.Enum.List': ({ json }) => CATEGORIES[json.Category] ?? refuse(`没有此枚举:${json.Category}`),
};

const products: Act = () => PRODUCTS.map(({ value, text, pinyin }) => ({ value, text, pinyin }));
const users: Act = ({ company }) =>
  tenantUsers(company)
    .filter((one) => !one['RobotAccount'])
    .map(({ UNID, TrueName, pinyin }) => ({ value: UNID, text: TrueName, pinyin }));

export default [
  erp('kvrp', {
    acts: {
      ...COMMON,
      'ProductName.Enum.List': products,
      'Settlement.Enum.List': () => [...CUSTOMERS, ...SUPPLIERS.map((one) => ({ ...one, value: one.value + 100 }))],
      'Base.Settlement.Query': query,
      'Tenant.User.Query': query,
      QueryUserInfo: query,
    },
    views: {
      VSettlement: () =>
        [...CUSTOMERS, ...SUPPLIERS].map((one, index) => ({
          Id: index + 1,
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
      'BankAccount.Enum.List': () => BANK_ACCOUNTS,
    },
  }),
  erp('doc', { acts: { 'TenantUser.Enum.List': users } }),
];
