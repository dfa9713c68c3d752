import { StringUtil } from '../utility/string-util';
import { toPage } from './page-reply';
import {
  type EnumListItem,
  type EnumListQuery,
  type EnumListReply,
  type Query,
  type QueryData,
  type QueryEnvelope,
  type QueryReply,
  toEnvelope,
} from './query-envelope';
import type { ActionRemote } from './remote';
import { RemoteContext } from './remote-context';
import { RemoteErrorCode } from './remote-error-code';
import { type ApiReply, type ErpReply, isFailedReply, isSuccess, LOGIN_OVER, NO_REPLY, Response } from './response';
import { ServiceTools } from './service-tools';
import { SystemConfig } from './system-config';
import type { UrlCreator } from './url-creator';
import type { Span } from './visit';
import { WebStore } from './web-store';

const LONGEST_STORED_KEY = 40;
const JSON_MARK = 'json_';

/** Which instance of an ERP service a call goes to, and how. */
export interface ErpCall {
  /** Host key, "kvrp" unless given. */
  host?: string;
  /** In place of a key, the host that a setting names. While the setting is empty, the call fails and says so. */
  address?: string;
  companyCode?: string;
  orderCode?: string;
  useHttps?: boolean;
  /** The executed step of a write action. */
  eact?: string;
  /** No prompt when the call fails. */
  silent?: boolean;
}

/** For the services with an API path of their own. */
export interface ApiCall {
  /** Query of the URL: ready text, or values to encode. */
  query?: string | Record<string, string | number | boolean>;
  silent?: boolean;
  /** Whose request it is, unless it is one of the present visit. */
  span?: Span;
  /** See `Remote.forGuests`. */
  isForGuests?: boolean;
}

/**
 * The base of every data service: one static `Instance`, and one short method for each thing the server can do, made
 * of `query`, `callErp`, `getEnumList`, `getApi` and `postApi`. Each takes a row type named after the call.
 *
 *     export class SalesBillService extends ApiBase {
 *       static readonly Instance = new SalesBillService();
 *
 *       getBillDetail(id: number) {
 *         return this.query<SalesBillTopInfo>('Sell.SellBill.Query', {
 *           view: 'VSellBillPageList',
 *           wheres: [equals('Id', id)],
 *           pidx: 1,
 *           psize: 1,
 *           props: ['Id', 'SellBillNumber', { Customer: 'CustomerShortName' }],
 *         });
 *       }
 *     }
 *
 * Conditions come from `equals`, `where`, `between`, `isIn` and `like`; `ifSet` and `ifAnswered` drop those whose filter
 * isn't set. Every call resolves, and `isSuccess` opens its reply. The pages of a list are joined by `PagedRows`, those of
 * bills with several rows each by a `DataGroup`. Only a list that never changes is kept, with `getJSONDataFromCacheNew`
 * and a `cacheKeyPrefix`.
 */
export class ApiBase extends ServiceTools {
  get protocol(): string {
    return SystemConfig.isUseHttps ? 'https:' : 'http:';
  }

  /** The app's HTTP layer. The start-up makes it before the first screen. */
  get Remote(): ActionRemote {
    return RemoteContext.Instance.Action as ActionRemote;
  }

  get UrlCreator(): UrlCreator {
    return RemoteContext.Instance.UrlCreator as UrlCreator;
  }

  get LoginUserID(): number {
    return RemoteContext.Instance.getLoginInfo()?.UserUNID || 0;
  }

  get LoginUserName(): string | null {
    return RemoteContext.Instance.getLoginInfo()?.UserName ?? null;
  }

  get LoginUserCompanyCode(): string | null {
    return RemoteContext.Instance.getLoginCompanyCode() || null;
  }

  /** Asks an ERP service for rows. */
  protected async query<Row = Record<string, unknown>, Sums = Partial<Row>>(
    act: string,
    query: Query<NoInfer<Row>, NoInfer<Sums>> | QueryEnvelope,
    call?: ErpCall,
  ): Promise<QueryReply<Row, Sums>> {
    const envelope = 'view' in query ? toEnvelope(query) : query;
    const reply = await this.callErp<Partial<QueryData<Row, Sums>> | null>(act, envelope, call);
    const { pidx = 1, psize = 0 } = envelope;
    return isSuccess(reply) ? toPage<Row, Sums>(reply, (pidx - 1) * psize) : reply;
  }

  /** Asks an ERP service for a pick list: one of the acts whose names end in ".Enum.List". */
  protected getEnumList<Item extends EnumListItem>(
    act: string,
    { Category = '', HideDisabled = false, ShowAll = false }: Partial<EnumListQuery> = {},
    call?: ErpCall,
  ): Promise<EnumListReply<Item>> {
    return this.askList(act, { Category, HideDisabled, ShowAll }, call);
  }

  /** Asks an ERP service for a list that stands alone in the reply. An empty one may be left out. */
  protected async askList<Item>(act: string, record: object, call?: ErpCall): Promise<ErpReply<Item[]>> {
    const reply = await this.callErp<Item[] | null>(act, record, call);
    if (!isSuccess(reply)) return reply;
    return { ...reply, data: Array.isArray(reply.data) ? reply.data : [] };
  }

  /** Runs an action of an ERP service with its own record; a few take none. */
  protected async callErp<T>(act: string, record: object | null, call: ErpCall = {}): Promise<ErpReply<T>> {
    const { host = 'kvrp', address, companyCode, orderCode, useHttps, eact, silent } = call;
    if (address === '') return new Response<T>(act).error('尚未设置该服务的地址');
    // A screen may go on asking after its login has ended. The service of which company would answer?
    const isKnown = address || companyCode || orderCode || RemoteContext.Instance.getLoginInfo();
    if (!isKnown) return new Response<T>(act).error(LOGIN_OVER);
    const url = this.UrlCreator.getUrl(
      address ?? this.UrlCreator.GetRemoteHost(host, companyCode, useHttps, orderCode),
      '/PageFunRouter.act',
      eact ? `act=${act}&eact=${eact}` : `act=${act}`,
    );
    const fields = { sn: StringUtil.random(), ...(record && { json: JSON.stringify(record) }) };
    const reply = toRecord(await this.Remote.jsonPost<ErpReply<T>>(url, fields, false, silent));
    if (isSuccess(reply)) return reply;
    // Screens show the reason as plain text, and not every one has a place for it.
    if (typeof reply.message === 'string') reply.message = StringUtil.withoutTags(reply.message);
    console.warn(`[erp]${eact ?? act} refused`, reply.status, reply.message);
    return reply;
  }

  protected async getApi<T>(
    host: string,
    path: string,
    data?: object | null,
    call: ApiCall = {},
  ): Promise<ApiReply<T>> {
    const url = this.apiUrl(host, path, call);
    return toRecord(await this.within(call).jsonGet<ApiReply<T>>(url, data, false, null, false, call.silent));
  }

  protected async postApi<T>(
    host: string,
    path: string,
    data?: object | null,
    call: ApiCall = {},
  ): Promise<ApiReply<T>> {
    const url = this.apiUrl(host, path, call);
    return toRecord(await this.within(call).jsonPost<ApiReply<T>>(url, data, false, call.silent));
  }

  private within({ span, isForGuests }: ApiCall): ActionRemote {
    if (isForGuests) return this.Remote.forGuests();
    return span ? this.Remote.within(span) : this.Remote;
  }

  private apiUrl(host: string, path: string, { query }: ApiCall): string {
    const text = typeof query === 'object' ? toQueryText(query) : query;
    return this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost(host), path, text);
  }

  /** Loads once and keeps the value for this user and company until the next cache clear. Failures are only handed on. */
  async getJSONDataFromCacheNew<T>(
    cacheKey: string | null | undefined,
    refresh: boolean,
    _lifetime: number,
    loader: () => Promise<T>,
  ): Promise<T | null> {
    const isStored = cacheKey && cacheKey.length <= LONGEST_STORED_KEY;
    const storageKey = isStored ? `${RemoteContext.Instance.loginMark}_${cacheKey}_sj` : null;
    if (storageKey && refresh !== true) {
      const held = this.getCacheJsonData<T>(storageKey);
      if (held !== undefined) return held;
    }
    try {
      const value = await loader();
      if (storageKey && !isFailedReply(value)) this.saveJsonDataToCache(storageKey, value);
      return value || null;
    } catch (error) {
      console.log(`[exception]getSimpleKeyJSONDataFromCache key=${cacheKey}`, error);
      return null;
    }
  }

  /** The held value, null for an empty one, undefined when nothing is held. */
  getCacheJsonData<T>(storageKey: string): T | null | undefined {
    const text = WebStore.local.get(storageKey);
    if (!text?.startsWith(JSON_MARK)) return undefined;
    try {
      const { jsonData } = JSON.parse(text.slice(JSON_MARK.length));
      console.log(`从缓存获取数据,key=${storageKey}`);
      return jsonData || null;
    } catch (error) {
      console.log(`[exception]getCacheJsonData key=${storageKey}`, error);
      WebStore.local.remove(storageKey);
      return undefined;
    }
  }

  saveJsonDataToCache(storageKey: string, value: unknown): void {
    try {
      const isStored = WebStore.local.set(storageKey, JSON_MARK + JSON.stringify({ jsonData: value }));
      if (!isStored) WebStore.local.remove(storageKey);
    } catch (error) {
      console.log(`[exception]saveJsonDataToCache key=${storageKey}`, error);
    }
  }
}

const toQueryText = (values: Record<string, string | number | boolean>): string =>
  Object.entries(values)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');

/** An answer that was cut off, or a web page in its place, arrives as its text. Callers then see a failed call. */
function toRecord<T extends object>(reply: T): T {
  if (typeof reply === 'object') return reply;
  const failed = Object.assign(new Response<object>().set({}, NO_REPLY, false), { code: RemoteErrorCode.Error });
  return failed as object as T;
}
