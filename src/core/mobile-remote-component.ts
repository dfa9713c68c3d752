import type { NativeRequestOptions, NativeResponse } from '../device/device-base';
import { CookieManager } from './cookie-manager';
import { toFormText } from './form-fields';
import { ports } from './ports';

const DEFAULT_TIMEOUT_S = 30;
const FORM_TYPE = 'application/x-www-form-urlencoded; charset=UTF-8';

const REFUSAL = /登录已超时|未授权访问/;
const OWN_REFUSAL = /^您?(登录已超时|未授权访问)/;
/** Where the services say what is wrong. */
const MESSAGES = ['message', 'info', 'ErrMsg'] as const;

export interface RequestOptions {
  url: string;
  method?: 'GET' | 'POST';
  /** Form fields; deeper records and lists are flattened. A multipart form goes out as it is. */
  data?: object | FormData | null;
  /** How the reply is read. */
  dataType?: 'text' | 'json' | 'jsonp';
  /** Both false for a multipart body. */
  contentType?: false;
  processData?: false;
  cache?: boolean;
  crossDomain?: boolean;
  xhrFields?: { withCredentials?: boolean };
  /** In ms. */
  timeout?: number;
  /** For the requests that end a login which the client has forgotten already. */
  authCookie?: string | null;
  /** Cuts the request off, where the device can. */
  signal?: AbortSignal;
}

export interface FailureReply {
  status?: number;
  responseText?: string;
}

/** What the device says about a reply: its own error, or a text that means a refused or ended login. */
export type TextStatus = 'error' | 'parsererror' | 'timeout' | 'abort';

export interface SendRequest extends RequestOptions {
  success: (reply: unknown) => void;
  error: (reply: FailureReply, textStatus: TextStatus) => void;
}

/** Sends one request through the device, with the login's cookie, and checks the reply. */
export class MobileRemoteComponent {
  constructor(readonly options: object = {}) {}

  request(request: SendRequest): void {
    const device = ports.device();
    if (!device) throw new Error('The device is not chosen yet.');

    const sent = { ...request, url: toUrl(request) };
    const cookie = request.authCookie ?? CookieManager.Instance.getAuthCookie();
    try {
      if (cookie)
        device.setCookie(sent.url, cookie, { http: true, secure: false, now: new Date(), ignoreError: false });
    } catch (error) {
      // The service then asks for a login, and says so.
      console.error('[http]no cookie', error);
    }
    const answer = (response: NativeResponse) => checkReply(sent, response);
    device.sendRequest(sent, toNativeOptions(sent), answer, answer);
  }
}

function toNativeOptions({ method, data, timeout }: SendRequest): NativeRequestOptions {
  const options: NativeRequestOptions = {
    method: method === 'POST' ? 'post' : 'get',
    headers: {},
    serializer: 'utf8',
    responseType: 'text',
    timeout: timeout ? timeout / 1000 : DEFAULT_TIMEOUT_S,
  };
  if (options.method === 'get') return options;
  if (data instanceof FormData) return { ...options, data, serializer: 'multipart' };
  return { ...options, data: toFormText(data ?? {}), headers: { 'Content-Type': FORM_TYPE } };
}

function checkReply(request: SendRequest, response: NativeResponse): void {
  if (response.status !== 200) {
    request.error({ ...response, responseText: response.error ?? '' }, 'error');
    return;
  }
  const text = response.data ?? '';
  const refusal = findRefusal(text);
  if (refusal) request.error({ ...response, responseText: refusal }, 'parsererror');
  else request.success(readReply(text, request.dataType));
}

/**
 * Why the service wants a login or a right, if it does. What a record holds is data and may have the same words; only its
 * own message counts, and that begins with them: later on it may quote a title.
 */
function findRefusal(text: string): string | null {
  if (!REFUSAL.test(text)) return null;
  const bare = withoutPadding(text).trim();
  if (!/^[{[]/.test(bare)) return text;
  const record = readJson(bare) as Record<(typeof MESSAGES)[number], unknown>;
  const messages = MESSAGES.map((name) => String(record[name] ?? '').trim());
  return messages.find((message) => OWN_REFUSAL.test(message)) ?? null;
}

function readReply(text: string, dataType: RequestOptions['dataType']): unknown {
  if (dataType === 'json') return readJson(text);
  return dataType === 'jsonp' ? readJson(withoutPadding(text)) : text;
}

/** The padding is cut off and the rest read as data: a reply is never run. */
const withoutPadding = (text: string) => text.replace(/^\s*[\w$.]+\(([^]*)\)\s*;?\s*$/, '$1');

function readJson(text: string): unknown {
  const json = text.trim();
  if (!json) return json;
  try {
    // Callers look into every reply, so a bare "null" counts as an empty one.
    return JSON.parse(json) ?? '';
  } catch {
    // The error would quote the reply, which may hold a login.
    console.error('反序列化返回值异常');
    return text;
  }
}

/** A GET carries its fields in the address, and the name of a callback for a padded reply. */
function toUrl({ url, method, data, dataType }: SendRequest): string {
  const callback = dataType === 'jsonp' ? `callback=APPJSONP${Date.now()}` : '';
  const fields = data && method !== 'POST' ? toFormText(data) : '';
  return [callback, fields].filter(Boolean).reduce((all, part) => all + (all.includes('?') ? '&' : '?') + part, url);
}
