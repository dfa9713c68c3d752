/*
 * Asks the marketing services for shops, stock offers, quote sheets, staff and tags, and keeps the
 * last chosen city in storage. The two paged searches turn their query into a JSON record and go
 * through `search`, which hands back the whole reply, so their caller has to look at its success.
 * The lookups by id go through `read` or `readRows`, which unwrap the reply and turn a failure
 * into null, so that a failed call and an empty result stay apart. The city involves no request.
 */
import { ApiBase } from '../core/api-base';
import { toPage } from '../core/page-reply';
import { type ApiReply, isSuccess } from '../core/response';
import { StringUtil } from '../utility/string-util';

/** An empty id means all cities. */
export interface PickedCity {
  cityId: string;
  cityName: string;
}

/**
 * `getUserLastSetCity` hands out this very object when nothing is stored, so changing it in place
 * would change the default for everyone.
 */
export const ALL_CITIES: PickedCity = { cityId: '', cityName: '全国' };

interface MarketQuery {
  isShowAll: boolean;
  pageIndex: number;
  pageSize: number;
  queryKey?: string | null;
  cityCode?: string | null;
  /**
   * Spelled like the key `SortFiled` of the request. An empty text leaves out the direction as
   * well.
   */
  sortFiled: string;
  sortType: 'ASC' | 'DESC' | null;
}

export interface StoreQuery extends MarketQuery {
  companyTag: readonly number[];
}

export interface ResourceQuery extends MarketQuery {
  /** So many lines of one sheet at most. */
  everyCommodityCount: number;
  /**
   * Null is still sent as `StartTime`, unlike a null `timeSpanType`, whose key is left out.
   */
  startTime: string | null;
  endTime: string | null;
  timeSpanType: string | null;
  /**
   * Only true is sent. False leaves the key out, so it means "don't care" and not "without tax".
   */
  isTax: boolean;
  isBasePrice: boolean;
}

export interface StoreListItem {
  StoreId: number;
  StoreName: string;
  IsVIP?: boolean;
  /** JSON text of a list of `CompanyTagEntry`. */
  CompanyTag?: string | null;
  InvoiceDesc?: string | null;
  CityName?: string;
  MainOrigin?: string;
  BusinessProduct?: string;
  LastPublishWarehouseName?: string;
  VisitCount?: number;
  CompanyTradeCountAvgMon12?: number;
  LastPublishCommodityId?: number;
}

export interface ResourceOfferItem {
  StoreId: number;
  StoreName: string;
  StoreSName: string;
  CommodityId?: number;
  TenantId?: number;
  PublishBy?: number;
  PublishByName?: string;
  PublishDate?: string;
  ProductName: string;
  MaterialName: string;
  SpecificationName: string;
  Length: string;
  OriginName?: string;
  WarehouseName?: string;
  /** None or 0 is a price to ask for. */
  Price?: number;
  PriceRiseOrFall?: number | null;
  InvoiceDesc?: string;
  PublishUserTradeCountAvgMon12?: number;
}

export interface StoreInfo {
  TenantId: number;
  CompanyProfileName?: string;
  CompanyTag?: string | null;
  InvoiceDesc?: string;
  CityName?: string;
  MainOrigin?: string;
  BusinessProduct?: string;
  CompanyTradeCountAvgMon12?: number;
  Introduction?: string;
}

/** One line of a quote sheet. */
export interface QuoteLine {
  ProductName: string;
  MaterialName: string;
  SpecificationName: string;
  Length: string;
  Price?: number;
  OriginName?: string;
  WarehouseName?: string;
  IsRustySteel?: boolean;
  IsSpecialPrice?: boolean;
  IsTax?: boolean;
  PublishDate: string;
}

export interface StoreStaffItem {
  UserUNID: number;
  UserName?: string;
  Name?: string;
  TenantId: number;
  P2MonthTradeCount?: number;
}

export interface CompanyTagEntry {
  Name: string;
  IconPath?: string;
  /** Digits of the places where it shows: 1 type of a shop, 2 badge of a shop, 3 row of a shop. */
  DisplayPlace: string;
}

/** A tag that people (type 1) or companies (type 2) can have. */
export interface PlatformTag {
  Id: number;
  Code: string;
  Text: string;
  IconPath?: string;
  DisplayPlace?: string;
}

type Id = number | string;
type Rows<Row> = { rows: Row[] };

/**
 * The shops and stock offers of the platform, its tags, and the city that the user has chosen last. Reading operations
 * answer null when the service wasn't heard; 0 is "no sheet".
 */
export class TradeShopService extends ApiBase {
  static readonly Instance = new TradeShopService();
  /**
   * Part of the key under which the city is stored; with another prefix, a city stored before is
   * no longer found.
   */
  protected override cacheKeyPrefix = 'storek90';

  getStoreListNew(query: StoreQuery): Promise<ApiReply<Rows<StoreListItem>>> {
    const { companyTag: CompanyTag } = query;
    // An empty list of tags is sent as it is, since `search` drops only empty values of its own
    // four fields.
    return this.search('GetStoreList', { ...pageOf(query), CompanyTag }, query);
  }

  getResourceListNew(query: ResourceQuery): Promise<ApiReply<Rows<ResourceOfferItem>>> {
    const { everyCommodityCount: EveryCommodityCount, startTime: StartTime, endTime: EndTime } = query;
    // The last argument holds the keys that are sent only when they restrict something; spreading
    // false or null adds no key.
    return this.search('GetResourceList', { ...pageOf(query), EveryCommodityCount, StartTime, EndTime }, query, {
      ...(query.isTax && { IsTax: true }),
      ...(query.isBasePrice && { IsBasePrice: true }),
      ...(query.timeSpanType && { TimeSpanType: query.timeSpanType }),
    });
  }

  getShopeDetail(storeId: Id): Promise<Rows<StoreInfo> | null> {
    return this.readRows('GetStoreInfoById', { storeId });
  }

  /** The newest sheet of a shop, or of one who publishes there. */
  getCommodityId(storeId: Id, publishBy?: Id | null): Promise<number | null> {
    // A publisher that is null, undefined or empty is sent as 0. The last argument is the answer
    // for a successful reply without data, which keeps null for failures.
    return this.read('GetCommodityIdByStoreId', { storeId, publishBy: publishBy || 0 }, 0);
  }

  getCommodityIdByTenantId(tenantId: Id, publishBy?: Id | null): Promise<number | null> {
    return this.read('GetCommodityIdByTenantId', { tenantId, publishBy: publishBy || 0 }, 0);
  }

  getResourceDataList(commodityId: Id): Promise<Rows<QuoteLine> | null> {
    return this.readRows('GetResorceDetailByCommodityId', { commodityId });
  }

  getShopeDetailAllP2s(tenantId: Id): Promise<StoreStaffItem[] | null> {
    return this.read('GetTenantStoreP2s', { tenantId }, []);
  }

  async getTagsByType(type: Id): Promise<PlatformTag[] | null> {
    // Goes to another service and through `getApi`, so `read` can't be used; the reply is
    // unwrapped by the same rule.
    const reply = await this.getApi<PlatformTag[]>('marketing', '/api/Search/GetTagList', null, { query: { type } });
    return reply.success ? (reply.data ?? []) : null;
  }

  // ---- the last city ------------------------------------------------------------------------------------------------

  getUserLastSetCity(): PickedCity {
    return this.Storage.GetData<PickedCity>(this.cityKey) ?? ALL_CITIES;
  }

  setUserLastSetCity(cityId: string, cityName: string): void {
    this.Storage.SetData<PickedCity>(this.cityKey, { cityId, cityName });
  }

  /**
   * Reading and writing share this key, so both have to go through it to meet.
   */
  private get cityKey(): string {
    return `${this.cacheKeyPrefix}UserSetCity`;
  }

  // ---- the two ways to ask ------------------------------------------------------------------------------------------

  /** What restricts nothing isn't sent. */
  private search<Row>(
    name: string,
    record: object,
    { queryKey, cityCode, sortFiled, sortType }: MarketQuery,
    more: object = {},
  ): Promise<ApiReply<Rows<Row>>> {
    // Spreading an empty text, null or undefined adds nothing: with `queryKey` 'abc' and both
    // `cityCode` and `sortFiled` empty, only `QueryKey` joins the record. Later spreads win, so
    // `more` could override what stands before it.
    const json = {
      ...record,
      ...(queryKey && { QueryKey: queryKey }),
      ...(cityCode && { CityCode: cityCode }),
      ...(sortFiled && { SortFiled: sortFiled, SortType: sortType }),
      ...more,
    };
    return this.postApi('marketingstore', `/api/Search/${name}`, { sn: StringUtil.random(), json });
  }

  private async read<T>(name: string, query: Record<string, Id>, empty: T): Promise<T | null> {
    const reply = await this.post<T>(name, query);
    // With `??`, a 0 or an empty text in the data survives; only null and undefined give way to
    // `empty`.
    return reply.success ? (reply.data ?? empty) : null;
  }

  private async readRows<Row>(name: string, query: Record<string, Id>): Promise<Rows<Row> | null> {
    // `toPage` comes first, so `isSuccess` judges the reshaped reply and not the raw one.
    const reply = toPage<Row, never>(await this.post(name, query));
    return isSuccess(reply) ? reply.data : null;
  }

  private post<T>(name: string, query: Record<string, Id>): Promise<ApiReply<T>> {
    // The ids travel as query parameters, and the body is null.
    return this.postApi('marketingstore', `/api/Search/${name}`, null, { query });
  }
}

/**
 * Renames the paging fields to the keys of the request. As a constant below the class it isn't
 * ready while `Instance` is being built, so the constructor and the field initializers must not
 * use it.
 */
const pageOf = ({ isShowAll: IsShowAll, pageIndex: PageIndex, pageSize: PageSize }: MarketQuery) => ({
  IsGetCount: false,
  IsShowAll,
  PageIndex,
  PageSize,
});
