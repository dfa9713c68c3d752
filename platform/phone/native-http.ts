import type { NativeHttp } from '../../src/device/bridge';
import type { NativeRequestOptions } from '../../src/device/device-base';
import { sendByPage } from '../../src/device/web/page-request';

/** The platform reads this header like the cookies of a request, which a page may not set itself. */
const COOKIE_HEADER = 'X-Phone-Cookie';

const FORM_TYPE = 'application/x-www-form-urlencoded';

interface NativeOptions extends Omit<NativeRequestOptions, 'data' | 'serializer'> {
  data?: unknown;
  serializer?: string;
}

/**
 * The phone's own requests. They share no cookie with the web view, and they are stricter than those of a page: what
 * the native layer refuses is refused here too, by an exception.
 */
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
    const { headers, data, serializer, ...rest } = options as NativeOptions;
    const isPost = rest.method === 'post';
    const sent = {
      ...rest,
      ...(isPost && { data: toBody(data, serializer) }),
      headers: {
        ...(isPost && serializer === 'urlencoded' && { 'Content-Type': FORM_TYPE }),
        ...headers,
        ...this.cookieHeader(url),
      },
    };
    void sendByPage({ url }, sent, 'omit').then((reply) => {
      const isFine = reply.status >= 200 && reply.status < 300;
      (isFine ? success : fail)(isFine ? { status: reply.status, data: reply.data } : { ...reply, data: undefined });
    });
  }

  /** For file transfers, which carry the same cookies. */
  fetch = (url: string, init: RequestInit = {}): Promise<Response> =>
    fetch(url, { ...init, credentials: 'omit', headers: this.cookieHeader(url) });

  setCookie(url: string, cookie: string, { now = new Date() }: { now?: Date } = {}): void {
    // The layer keeps its cookies as JSON, with the time at which each was made.
    now.toISOString();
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

/** The body as the native layer makes it. */
function toBody(data: unknown, serializer = 'urlencoded'): string | FormData {
  if (serializer === 'multipart' && data instanceof FormData) return data;
  if (serializer === 'utf8' && typeof data === 'string') return data;
  if (serializer !== 'urlencoded' || typeof data !== 'object' || data === null || data instanceof FormData) {
    throw new TypeError(`The native HTTP layer takes no ${typeof data} as the data of a ${serializer} request.`);
  }
  // Its own idea of a list: a second pair of brackets behind names that have theirs.
  const text = new URLSearchParams();
  for (const [name, value] of Object.entries(data)) {
    if (Array.isArray(value)) value.forEach((single) => text.append(`${name}[]`, String(single)));
    else text.append(name, String(value));
  }
  return text.toString();
}
