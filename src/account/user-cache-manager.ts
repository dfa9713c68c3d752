import type { CompanyInfo, LoginInfo, UserContextEx } from '../core/account.types';
import { UserCacheKeys } from '../core/enumerations';
import { WebStore } from '../core/web-store';

/** The login in local storage, so that it survives a restart. Reads come from memory once a value is known. */
export class UserCacheManager {
  private readonly held = new Map<string, unknown>();
  /** The last user seen. It outlives a logout, which has to find the company keys of that user. */
  private userId = '0';
  private isStoring = true;

  getStoredLogin(): LoginInfo | null {
    const login = this.read<LoginInfo>(UserCacheKeys.UserInfo);
    this.rememberUser(login);
    return login;
  }

  setStoredLogin(login: LoginInfo | null): void {
    this.rememberUser(login);
    this.write(UserCacheKeys.UserInfo, login);
  }

  /** What the store says now: the other tabs of the browser write there too. None where nothing can be stored. */
  readShared(): { login: LoginInfo | null; company: CompanyInfo | null } | null {
    if (!this.isStoring) return null;
    const login = parse<LoginInfo>(WebStore.local.get(UserCacheKeys.UserInfo));
    const companyKey = `${UserCacheKeys.UserLastCompanyInfo}_${login?.UserContext?.UserUnid}`;
    return { login, company: login && parse<CompanyInfo>(WebStore.local.get(companyKey)) };
  }

  /** The next reads come from the store. */
  forget(): void {
    this.held.clear();
  }

  getUserContextEx(): UserContextEx | null {
    return this.read(this.userKey(UserCacheKeys.UserInfoEX));
  }

  setUserContextEx(context: UserContextEx | null): void {
    this.write(this.userKey(UserCacheKeys.UserInfoEX), context);
  }

  getCompanyInfo(): CompanyInfo | null {
    return this.read(this.userKey(UserCacheKeys.UserLastCompanyInfo));
  }

  setCompanyInfo(company: CompanyInfo | null): void {
    this.write(this.userKey(UserCacheKeys.UserLastCompanyInfo), company);
  }

  /** When the server was last asked about the login, in milliseconds. */
  getCheckTime(): number | null {
    return this.read(UserCacheKeys.LastGetLoginUserAccessTime);
  }

  setCheckTime(time: number | null): void {
    this.write(UserCacheKeys.LastGetLoginUserAccessTime, time);
  }

  private userKey(key: string): string {
    return `${key}_${this.userId}`;
  }

  private rememberUser(login: LoginInfo | null): void {
    const id = login?.UserContext?.UserUnid;
    if (Number(id) > 0) this.userId = String(id);
  }

  private read<T>(key: string): T | null {
    if (!this.held.has(key)) {
      const value = parse<T>(WebStore.local.get(key));
      if (value === null) return null;
      this.held.set(key, value);
    }
    return this.held.get(key) as T;
  }

  private write(key: string, value: unknown): void {
    if (value == null) {
      this.held.delete(key);
      WebStore.local.remove(key);
    } else {
      this.held.set(key, value);
      this.isStoring = WebStore.local.set(key, JSON.stringify(value));
    }
  }
}

function parse<T>(text: string | null): T | null {
  if (!text) return null;
  try {
    return JSON.parse(text);
  } catch {
    console.error('无法读取本地登录信息');
    return null;
  }
}
