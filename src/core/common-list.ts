/*
 * Fetches the lists behind pickers, the users of a company and the options of a system. Plain
 * lists go through askList, getEnumList or query, and their replies come back as they are. User
 * lists come from differently shaped sources and all end as rows of UNID, TrueName and pinyin.
 * System options take another path: the session cache first, then a script from the host,
 * remembered only once it has been read.
 */
import { ApiBase } from './api-base';
import { isRecord, readAssignedRecord } from './data-literal';
import { Condition, type EnumListItem, type EnumListReply, equals, type QueryReply } from './query-envelope';
import { type ErpReply, isSuccess } from './response';
import { SystemConfig } from './system-config';
import { UserSessionCache } from './user-session-cache';

/** The pick lists that the screens of the trade ERP share, and the options set in the ERP itself. */
export class CommonList extends ApiBase {
  /**
   * PARTNERS is declared below the class and has no value yet while this instance is built. That
   * works because it is read only when a list method runs, so a constructor or field here must not
   * use it.
   */
  static readonly Instance = new CommonList();
  protected override cacheKeyPrefix = 'common6yt';

  getSettleUnit(): Promise<QueryReply<SettleUnit>> {
    return this.query('Base.Settlement.Query', {
      view: 'VSettlement',
      props: ['Name', 'Abbreviation', 'Id'],
      orders: [],
      sums: [],
    });
  }

  getCompanyList(): Promise<EnumListReply> {
    return this.askList('Company.Enum.List', PARTNERS);
  }

  getClientList(): Promise<EnumListReply> {
    return this.askList('Customer.Enum.List', PARTNERS);
  }

  getSupplierList(): Promise<EnumListReply> {
    return this.askList('Supplier.Enum.List', PARTNERS);
  }

  getWarehouseList(): Promise<EnumListReply> {
    return this.getEnumList('Warehouse.Enum.List');
  }

  getOriginList(): Promise<EnumListReply> {
    return this.getEnumList('Origin.Enum.List');
  }

  getProductList(): Promise<EnumListReply> {
    return this.getEnumList('ProductName.Enum.List');
  }

  getSpecificationList(): Promise<EnumListReply<DependentItem>> {
    return this.getEnumList('Specification.Enum.List');
  }

  getBusinessGroupList(): Promise<EnumListReply> {
    return this.getEnumList('Team.Enum.List');
  }

  getMaterialList(): Promise<EnumListReply<DependentItem>> {
    return this.getEnumList('Material.Enum.List', { HideDisabled: true });
  }

  getOrderProjectList(): Promise<EnumListReply<ProjectItem>> {
    return this.getEnumList('Project.Enum.List', { HideDisabled: true });
  }

  getAvailableList(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'StockAvailable' });
  }

  getStockClearing(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'stockClearing' });
  }

  getLogisticsUnitList(): Promise<EnumListReply> {
    return this.getEnumList('Logistics.Enum.List', { HideDisabled: true });
  }

  getPickGoodsTypeList(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'Responsibility', HideDisabled: true });
  }

  getIsAuditList(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'commonstatusOther' });
  }

  getProjectModeList(): Promise<EnumListReply> {
    return this.getEnumList('Base.Enum.List', { Category: 'ProjectMode' });
  }

  /**
   * Answers at once, with no request and no status. The values are '1' for no and '2' for yes, not
   * 0 and 1. Each call builds new objects, so setting `checked` in one list leaves the others
   * alone.
   */
  getBoolList(): BoolList {
    return {
      data: [
        { filter: 'f', text: '否', value: '1', checked: false },
        { filter: 's', text: '是', value: '2', checked: false },
      ],
    };
  }

  /** The users of the company, from the ERP that this build works with. */
  async getTenantAllUserPickerDataSource(): Promise<TenantUserReply | null> {
    // The code has to match exactly; with any other one the answer is null and no request is sent.
    if (SystemConfig.appCode === 'caiyitongv3') return this.getTenantAllUserPickerDataSourceByKVRP3();
    if (SystemConfig.appCode === 'caiyitong') return this.getTenantAllUserPickerDataSourceByKVRP();
    return null;
  }

  getTenantAllUserPickerDataSourceByKVRP(): Promise<TenantUserReply> {
    // Asks for users whose RobotAccount is null, ordered by OrderNumber. The three properties are
    // the fields of TenantUser, so this reply needs no conversion, unlike that of an enum list.
    const envelope = {
      BusObjs: [{ BusObjName: 'VTenantUserTop' }],
      Props: [{ LExp: 'UNID' }, { LExp: 'TrueName' }, { LExp: 'pinyin' }],
      Orders: [{ PropName: 'OrderNumber', OrderType: '1' as const }],
      Wheres: { SubSqlWhere: [{ LExp: 'RobotAccount', Condition: `${Condition.IsNull}` as const }] },
      Category: '',
      HideDisabled: false,
      ShowAll: false,
    };
    return this.query('Tenant.User.Query', envelope);
  }

  async getTenantAllUserPickerDataSourceByKVRP3(): Promise<TenantUserReply> {
    return toTenantUsers(await this.getEnumList('TenantUser.Enum.List', { HideDisabled: true }, { host: 'kvrp3' }));
  }

  /** The users known to the document library of a company, which need not be the current one. */
  async getTenantAllUserPickerDataSourceByDocAndCompanyCode(
    useHttps: boolean,
    companyCode: string,
    orderCode: string,
  ): Promise<TenantUserReply> {
    const call = { host: 'doc', companyCode, useHttps, orderCode };
    return toTenantUsers(await this.getEnumList('TenantUser.Enum.List', { HideDisabled: true }, call));
  }

  getTenantAllUserPickerDataSourceByDoc(
    useHttps: boolean,
    companyCode: string,
    orderCode: string,
  ): Promise<TenantUserReply> {
    return this.getTenantAllUserPickerDataSourceByDocAndCompanyCode(useHttps, companyCode, orderCode);
  }

  /** The mobile number of one user; the empty text when there is none. */
  async getCurTenantUserPhone(userId: number | string): Promise<string> {
    const reply = await this.query<{ HandPhone?: string }>('QueryUserInfo', {
      view: 'VTenantUser',
      wheres: [equals('UNID', userId)],
      props: ['HandPhone'],
      orders: [],
      sums: [],
    });
    // Exactly one row counts. No row, several rows, a failed reply and a missing number all give
    // the empty text, so callers can't tell these cases apart.
    return (isSuccess(reply) && reply.data.rows.length === 1 && reply.data.rows[0].HandPhone) || '';
  }

  getKVRPSystemConfig(): Promise<ErpSystemConfig> {
    const cache = UserSessionCache.Instance;
    return this.loadSystemConfig('kvrp', cache.getBizSystemConfig(null), (config) => cache.setBizSystemConfig(config));
  }

  getDocSystemConfig(): Promise<ErpSystemConfig> {
    const cache = UserSessionCache.Instance;
    return this.loadSystemConfig('doc', cache.getDocSystemConfig(null), (config) => cache.setDocSystemConfig(config));
  }

  /** Always answers. When the options can't be read it says `failed`, and the next call asks again. */
  private async loadSystemConfig(
    host: string,
    remembered: unknown,
    remember: (config: ErpSystemConfig) => void,
  ): Promise<ErpSystemConfig> {
    if (remembered) return remembered as ErpSystemConfig;
    // The block covers building the address, the request, the parsing and the remembering, so an
    // error in any of them ends in the `failed` answer and not in a rejected promise.
    try {
      const url = this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost(host), '/pages/common/public/Config.ashx');
      const script = await this.Remote.get<unknown>(url);
      // An empty answer, or one that isn't text, throws nothing: it passes by the catch, logs no
      // warning and reaches the `failed` answer below.
      if (script && typeof script === 'string') {
        const read = readAssignedRecord(script, 'config');
        const options = read['businessOptions'];
        // Options that aren't a record become an empty one, so that callers can look up a key
        // without a check. Such a configuration counts as read and is remembered.
        const config = { ...read, businessOptions: isRecord(options) ? (options as Record<string, string>) : {} };
        remember(config);
        return config;
      }
    } catch (error) {
      console.warn(`The system configuration of ${host} can't be read.`, error);
    }
    return { businessOptions: {}, failed: true };
  }
}

/**
 * One object goes into the company, customer and supplier requests, so changing it for one of them
 * would change all three.
 */
const PARTNERS = { BusObjs: [{ BusObjName: 'gonyings', BusObjParameters: [] }] };

/**
 * A failed reply goes back as it came, as it has no rows to convert. Otherwise the order of the
 * list is kept, and a missing pinyin becomes the empty text.
 */
function toTenantUsers(reply: EnumListReply): TenantUserReply {
  if (!isSuccess(reply)) return reply;
  // The wider type admits null items, which the filter drops because taking fields from null would
  // throw. A list of nulls alone gives no rows, still with status 0.
  const items: (EnumListItem | null)[] = reply.data;
  const rows = items
    .filter((item) => item !== null)
    .map(({ value, text, pinyin }) => ({ UNID: value, TrueName: text, pinyin: pinyin || '' }));
  return { status: 0, data: { rows } };
}

/**
 * The fields are the names that getSettleUnit lists in `props`; a new one has to be added in both
 * places.
 */
export interface SettleUnit {
  Id: string;
  Name: string;
  Abbreviation: string;
}

/** A specification belongs to one product, a material to several. */
export interface DependentItem extends EnumListItem {
  parentvalue: string;
}

export interface ProjectItem extends EnumListItem {
  /** The customer's id. */
  parentvalue: string;
  ContactPerson: string;
  ContactPhone: string;
  Address: string;
  ProjectMode: string;
  Responsible: string;
}

export interface TenantUser {
  UNID: number | string;
  TrueName: string;
  pinyin: string;
}

export type TenantUserReply = ErpReply<{ rows: TenantUser[] }>;

export interface BoolList {
  data: { filter: string; text: string; value: string; checked: boolean }[];
}

/** The options that a company has set in its ERP or document library. */
export interface ErpSystemConfig {
  /** No answer came. That isn't a company without options: what depends on one has to wait. */
  failed?: true;
  businessOptions: Record<string, string>;
}
