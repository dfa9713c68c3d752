import { ports } from './ports';
import { WebStore } from './web-store';

const STORE_KEY = 'RemoteAuthCookie';

/** Keeps the cookie that carries the login with every request, across restarts. Its value never reaches a log. */
export class CookieManager {
  static readonly Instance = new CookieManager();

  private cookie: string | null = null;

  getAuthCookie(): string | null {
    if (!this.cookie) {
      this.cookie = WebStore.local.get(STORE_KEY);
      if (this.cookie) console.log('[CookieManager]获得RemoteAuthCookie值');
    }
    return this.cookie;
  }

  /** Cookies that servers set under the last login go as well. */
  setAuthCookie(cookie: string | null): void {
    if (!cookie) {
      this.clearAuthCookie();
      return;
    }
    ports.device()?.clearCookies();
    WebStore.local.set(STORE_KEY, cookie);
    this.cookie = cookie;
    console.log('[CookieManager]设置Cookie');
  }

  clearAuthCookie(): void {
    ports.device()?.clearCookies();
    WebStore.local.remove(STORE_KEY);
    this.cookie = null;
    console.log('[CookieManager]清空Cookie');
  }

  setOrvelAuthCookie(userCode: string | null | undefined): void {
    this.setAuthCookie(userCode ? `OrvelIdentity=${userCode}` : null);
  }
}
