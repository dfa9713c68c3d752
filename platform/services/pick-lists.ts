/*
 * Answers the pick lists of four ERP services from the world's tables. Each erp call groups its
 * acts under EVERYONE or under a named right. COMMON is spread into both trade ERPs, and each adds
 * the lists that the other lacks or knows by another name, such as ProductName.Enum.List and
 * Product.Enum.List. The functions shared between services are defined once, so the same act gives
 * the same rows in each.
 */
import { type Act, erp, query, refuse } from '../erp/erp';
import { bankAccounts } from '../world/bank-accounts';
import { bodiesOf, CARRIERS, customersOf, settlementUnitsOf, suppliersOf } from '../world/firms';
import { MATERIALS, ORIGINS, PRODUCTS, SPECIFICATIONS } from '../world/goods';
import { AGENT_SETTLEMENTS, APPRAISAL_AREAS, CATEGORIES, CONTRACTORS, TEAMS, WAREHOUSES } from '../world/lists';
import { staffOf, tenantUsers } from '../world/members';
import { projectsOf } from '../world/projects';
import { EVERYONE } from '../world/rights';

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

/**
 * Picks three fields, so whatever else a product holds stays out of the answer.
 */
const products: Act = () => PRODUCTS.map(({ value, text, pinyin }) => ({ value, text, pinyin }));
/**
 * Accounts that are not listed are left out. The company goes out as text under a plural name:
 * CompanyId 1001 becomes CompanyIds '1001'.
 */
const accounts: Act = (call) =>
  bankAccounts(call)
    .filter((one) => one.isListed)
    .map(({ value, text, pinyin, CompanyId }) => ({ value, text, pinyin, CompanyIds: String(CompanyId) }));
/**
 * Open to everyone in doc, but tied to a right of its own in kvrp3.
 */
const users: Act = ({ company }) => staffOf(company);

export default [
  erp('kvrp', {
    [EVERYONE]: {
      acts: {
        ...COMMON,
        'ProductName.Enum.List': products,
        'Settlement.Enum.List': ({ company }) => settlementUnitsOf(company),
        'Base.Settlement.Query': query,
        'Tenant.User.Query': query,
        QueryUserInfo: query,
      },
      views: {
        // The same units as in Settlement.Enum.List under other field names, so an Id from here
        // matches a value from there.
        VSettlement: ({ company }) =>
          settlementUnitsOf(company).map((one) => ({
            Id: one.value,
            Name: one.fullName,
            Abbreviation: one.text,
          })),
        // Gives the same rows as VTenantUser; the list isn't shortened here.
        VTenantUserTop: ({ company }) => tenantUsers(company),
        VTenantUser: ({ company }) => tenantUsers(company),
      },
    },
    'Mobile.OperationSummary.Query': { acts: { 'BankAccount.Enum.List': accounts } },
  }),
  erp('kvrp3', {
    [EVERYONE]: {
      acts: {
        ...COMMON,
        'Product.Enum.List': products,
        'AgentSettlement.Enum.List': () => AGENT_SETTLEMENTS,
        'AppraisalArea.Enum.List': () => APPRAISAL_AREAS,
        'Contractor.Enum.List': () => CONTRACTORS,
        'BankAccount.Enum.List': accounts,
      },
    },
    'TenantUser.Enum.List': { acts: { 'TenantUser.Enum.List': users } },
  }),
  erp('doc', { [EVERYONE]: { acts: { 'TenantUser.Enum.List': users } } }),
  erp('fvnt', { [EVERYONE]: { acts: { 'Base.Enum.List': COMMON['Base.Enum.List'] } } }),
];
