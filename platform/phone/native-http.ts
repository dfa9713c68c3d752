import type { NativeHttp } from '../../src/device/bridge';
import type { NativeRequestOptions } from '../../src/device/device-base';
import { sendByPage } from '../../src/device/web/page-request';

/** The platform reads this header like the cookies of a request, which a page may not set itself. */
const COOKIE_HEADER = 'X-Phone-Cookie';

/** The phone's own requests. They share no cookie with the web view. */
export class PhoneHttp implements NativeHttp {
  private readonly cookies = new Map<string, Map<string, string>>();

  private cookiesOf(url: string): Map<string, string> {
    const { host } = new URL(url, location.href);
    if (!this.cookies.has(host)) this.cookies.set(host, new Map());
    return this.cookies.get(host)!;
  }

  setServerTrustMode(_mode: string, success: (value: unknown) => void): void {
    success(undefined);
  }

  sendRequest(...[url, options, success, fail]: Parameters<Required<NativeHttp>['sendRequest']>): void {
    const { headers, ...rest } = options as NativeRequestOptions;
    const sent = { ...rest, headers: { ...headers, ...this.cookieHeader(url) } };
    void sendByPage(url, sent, 'omit').then((reply) => {
      const isFine = reply.status >= 200 && reply.status < 300;
      (isFine ? success : fail)(isFine ? { status: reply.status, data: reply.data } : { ...reply, data: undefined });
    });
  }

  /** For file transfers, which carry the same cookies. */
  fetch = (url: string, init: RequestInit = {}): Promise<Response> =>
    fetch(url, { ...init, credentials: 'omit', headers: this.cookieHeader(url) });

  setCookie(url: string, cookie: string): void {
    const [name, ...value] = cookie.split(';')[0].split('=');
    this.cookiesOf(url).set(name.trim(), value.join('='));
  }

  getCookieString(url: string): string {
    return Array.from(this.cookiesOf(url), (cookie) => cookie.join('=')).join('; ');
  }

  clearCookies(): void {
    this.cookies.clear();
  }

  removeCookies(url: string, done?: () => void): void {
    this.cookiesOf(url).clear();
    done?.();
  }

  private cookieHeader(url: string): Record<string, string> {
    const cookies = this.getCookieString(url);
    return cookies ? { [COOKIE_HEADER]: cookies } : {};
  }
}
