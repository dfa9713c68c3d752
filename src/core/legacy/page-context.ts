import type { CompanyInfo, UserContext, UserContextEx } from '../account.types';
import type { CachePolicy } from '../cache-policy';
import { ports } from '../ports';
import { Remote } from '../remote';
import { isFailedReply } from '../response';
import { JsonStorage } from '../storage';
import type { Page } from './page';
import { UtilityBase } from './utility-base';

/** What an older screen knows: the login, the page address, and a store of its user's own. */
export class PageContext extends UtilityBase {
  readonly Remote = new Remote();
  private readonly storage = new JsonStorage('auto');

  constructor(public Page: Page) {
    super();
  }

  get CurrentUser(): UserContext | null {
    return ports.login?.getLoginInfo()?.UserContext ?? null;
  }

  get CurrentCompanyCode(): string {
    return ports.login?.CurrentCompanyCode ?? '';
  }

  get CurrentCompanyInfo(): CompanyInfo | null {
    return ports.login?.CurrentCompanyInfo ?? null;
  }

  get UserContextEx(): UserContextEx | null {
    return ports.login?.UserContextEx ?? null;
  }

  SetData<T>(key: string, value: T, policy?: CachePolicy): T {
    return this.storage.SetData(this.userKey(key), value, policy);
  }

  GetData<T>(key: string): T | null {
    return this.storage.GetData<T>(this.userKey(key));
  }

  GetAndRemoveData<T>(key: string): T | null {
    return this.storage.GetAndRemoveData<T>(this.userKey(key));
  }

  RemoveData(key: string): void {
    this.storage.RemoveData(this.userKey(key));
  }

  TrySetData<T>(key: string, load: () => T, refresh = false, policy?: CachePolicy): T | null {
    return this.storage.TrySetData(this.userKey(key), load, refresh, policy);
  }

  /** A failed reply is handed on, but must not answer the next try too. */
  async TrySetDataAsync<T>(
    key: string,
    load: () => Promise<T>,
    refresh = false,
    policy?: CachePolicy,
  ): Promise<T | null> {
    const userKey = this.userKey(key);
    const value = await this.storage.TrySetDataAsync(userKey, load, refresh, policy);
    if (isFailedReply(value)) this.storage.RemoveData(userKey);
    return value;
  }

  /** A parameter of the page address as it stands there, percent signs included; its name in any case. */
  GetQueryString(name: string): string {
    const start = `${name.toLowerCase()}=`;
    const pieces = window.location.search.slice(1).split('&');
    const value = pieces.find((piece) => piece.toLowerCase().startsWith(start))?.slice(start.length);
    return !value || value === 'undefined' ? '' : value;
  }

  private userKey(key: string): string {
    return [this.CurrentCompanyCode, this.CurrentUser?.UserUnid ?? '', key].join('_');
  }
}
