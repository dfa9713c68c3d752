import { DateUtil } from '../utility/date-util';
import { StringUtil } from '../utility/string-util';
import { RemoteContext } from './remote-context';
import { JsonStorage } from './storage';

const LONGEST_PLAIN_KEY = 50;

/** What the data services of customised builds find on their base beside the calls: keys, a loader and checks of values. */
export abstract class ServiceTools {
  protected cacheKeyPrefix: string | null = null;
  protected readonly apiStorage = new JsonStorage('session', 'API');
  /** The keys of the pages that belong to one listing run, and what sets that run apart. */
  private readonly listings = new Map<string, { salt: string; keys: string[] }>();

  get Storage(): JsonStorage {
    return this.apiStorage;
  }

  /** A key of the current user in the current company. */
  getCacheKey(name?: string | null): string {
    const login = RemoteContext.Instance.getLoginInfo();
    const owner = login?.CurCompanyCode && login.UserUNID ? [login.CurCompanyCode, login.UserUNID] : ['', ''];
    const key = [...owner, name || StringUtil.random()].join('_').replace(/[@#$%^&*(){}:"L<>?[\]]/g, '');
    return key.length > LONGEST_PLAIN_KEY ? StringUtil.compress(key) : key;
  }

  /** A key of this service, whoever is logged in. */
  getCacheKeyByArgs(name: string, ...args: unknown[]): string {
    return [this.cacheKeyPrefix, name, ...args].join('_');
  }

  getCacheKeyByMap(name: string, map?: object | null): string {
    return this.getCacheKeyByArgs(name, this.mapValueToString(map));
  }

  mapValueToString(map?: object | null): string {
    return Object.values(map ?? {})
      .map((value) => value || '')
      .join('_');
  }

  /** The key of one page of a listing run. A reset begins a new run and drops what the last one has stored. */
  getPagingCacheKey(baseKey: string, reset: boolean, pageIndex: number, pageSize: number): string {
    let listing = this.listings.get(baseKey);
    if (!listing || reset === true) {
      listing?.keys.forEach((key) => this.Storage.RemoveData(key));
      this.listings.set(baseKey, (listing = { salt: StringUtil.random(), keys: [] }));
    }
    const key = this.getCacheKey([baseKey, pageIndex, pageSize, listing.salt].join('_'));
    listing.keys.push(key);
    return key;
  }

  /** Asks every time, since screens depend on fresh replies. A loader that throws gives null. */
  async getJSONDataFromCache<T>(
    cacheKey: string,
    _refresh: boolean,
    _lifetime: number,
    loader: () => Promise<T>,
  ): Promise<T | null> {
    try {
      return await loader();
    } catch (error) {
      this.Storage.RemoveData(cacheKey);
      console.log(`从缓存中获取数据发生异常,cacheKey=${cacheKey}`, error);
      return null;
    }
  }

  /** Calls the action with the text of a filter that is set. 0 counts as set only on request. */
  ifNotEmpty(value: unknown, action?: ((text: string) => void) | null, isZeroEmpty = true): void {
    if (!this.getIsEmpty(value, isZeroEmpty)) action?.(String(value).trim());
  }

  getIsEmpty(value: unknown, isZeroEmpty = true): boolean {
    const text = String(value ?? '').trim();
    return text === '' || (text === '0' && isZeroEmpty !== false);
  }

  deepCopy<T>(value: T): T {
    return JSON.parse(JSON.stringify(value)) as T;
  }

  deepClone<T>(value: T): T {
    return this.deepCopy(value);
  }

  /** Midnight in the time zone of the second-generation ERP. */
  toKVRP3ServerDate(date: Date | null | undefined): string {
    return this.toClientDate(date, 'YYYY-MM-DD 00:00:00 +08:00');
  }

  toClientDate(date: Date | null | undefined, format = 'YYYY-MM-DD'): string {
    return date ? DateUtil.toString(date, format) : '';
  }
}
