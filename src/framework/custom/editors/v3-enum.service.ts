import { ApiBase } from '../../../core/api-base';
import type { EnumListQuery, EnumListReply } from '../../../core/query-envelope';
import { isSuccess } from '../../../core/response';
import type { PickerRow } from '../../picker-source';

/** A row of a pick list, with the members by which one choice fills or narrows others. */
export interface V3EnumItem extends PickerRow {
  /** Products of a specification or material. */
  parentvalue?: string | number | (string | number)[];
  /** Companions of a project. */
  customer?: number;
  company?: number;
  agentsettlement?: number;
  team?: number;
}

export type V3EnumReply = EnumListReply<V3EnumItem>;
type ListGetter = (refresh?: boolean) => Promise<V3EnumReply | null>;
export type V3ListGetter = Extract<keyof V3EnumService, `get${string}List`>;

/** The pick lists of the second-generation trade ERP. Each is loaded once and kept until the next cache clear. */
export class V3EnumService extends ApiBase {
  static readonly Instance = new V3EnumService();
  protected override cacheKeyPrefix = 'V3Enum';

  readonly getCustomerList = this.entity('Customer');
  readonly getSupplierList = this.entity('Supplier');
  readonly getProjectList = this.entity('Project');
  readonly getCompanyList = this.entity('Company');
  readonly getAgentSettlementList = this.entity('AgentSettlement');
  readonly getTeamList = this.entity('Team');
  readonly getAppraisalAreaList = this.entity('AppraisalArea');
  readonly getTenantUserList = this.entity('TenantUser');
  readonly getContractorList = this.entity('Contractor');
  readonly getLogisticsList = this.entity('Logistics', { HideDisabled: true });
  readonly getWarehouseList = this.entity('Warehouse');
  readonly getProductList = this.entity('Product');
  readonly getOriginList = this.entity('Origin');
  readonly getSpecificationList = this.entity('Specification');
  readonly getMaterialList = this.entity('Material');
  readonly getBankAccountList = this.entity('BankAccount');

  readonly getProjectCategoryList = this.category('ProjectCategory');
  readonly getApproveList = this.category('Approve');
  readonly getBillStatusList = this.category('BillStatus');
  readonly getBitTextList = this.category('bittext');
  readonly getUnitList = this.category('Unit');
  readonly getAvailableStatusList = this.category('AvailableStatus');
  readonly getExchangeBillStateList = this.category('ExchangeBillState');
  readonly getTransferStateList = this.category('TransferState');
  readonly getPerformanceStateList = this.category('PerformanceState');
  readonly getPurchaseBillTypeList = this.category('PurchaseBillType');
  readonly getSellBillTypeList = this.category('SellBillType');

  /** The value of the unit 吨; null when the ERP has none. */
  async getUnitTonId(): Promise<V3EnumItem['value'] | null> {
    const reply = await this.getUnitList();
    return (isSuccess(reply) && reply.data.find(({ text }) => text === '吨')?.value) || null;
  }

  /** The two ways in which the stock report sums up. */
  async getStockSummaryReportGroupBy(): Promise<V3EnumReply> {
    const rows = { ckpmcdcz: '仓库+品名+产地+材质', ckpmggczcdcd: '仓库+品名+规格+材质+产地+长度' };
    return { status: 0, data: Object.entries(rows).map(([value, text]) => ({ pinyin: value, value, text })) };
  }

  /** An entity with a list of its own. */
  private entity(name: string, query?: Partial<EnumListQuery>): ListGetter {
    return this.list(name, `${name}.Enum.List`, query);
  }

  private category(Category: string): ListGetter {
    return this.list(Category, 'Base.Enum.List', { Category });
  }

  private list(name: string, act: string, query?: Partial<EnumListQuery>): ListGetter {
    const load = () => this.getEnumList<V3EnumItem>(act, query, { host: 'kvrp3' });
    return (refresh = false) => this.getJSONDataFromCacheNew(this.getCacheKeyByArgs(name), refresh, 60, load);
  }
}
