import { StringUtil } from '../utility/string-util';
import { MsgReportType } from './enumerations';
import { GlobalPrompt } from './global-prompt';
import { type ActionCallParam, type ActionProxy, toActionForm } from './legacy/action-form';
import {
  type FailureReply,
  MobileRemoteComponent,
  type RequestOptions,
  type SendRequest,
  type TextStatus,
} from './mobile-remote-component';
import { MsgReportService } from './msg-report.service';
import { ports } from './ports';
import { RemoteErrorCode } from './remote-error-code';
import { NO_REPLY, Response } from './response';
import { strikeSentValues } from './sent-values';
import { SystemConfig } from './system-config';
import { type Span, Visit } from './visit';

const TIMEOUT_MS = 30000;
/** A photo of 3 MB takes half a minute on a slow line. */
const UPLOAD_TIMEOUT_MS = 120_000;
/** Once more with the renewed login: what is refused again would be refused for ever. */
const LAST_ATTEMPT = 1;
const REPORT_PROMPT_MS = 10000;
const PLAIN_PROMPT_MS = 3000;
/** For requests that also carry the browser's own cookies. */
export const WITH_COOKIES = { crossDomain: true, xhrFields: { withCredentials: true } };

export interface CallOptions extends RequestOptions {
  /** No prompt for this call. */
  silent?: boolean;
  /** Answer a `Response` made of the reply's `status`, `message` and `data`. */
  pretreat?: boolean;
  /** The operation's name in messages. */
  title?: string;
  /** Neither prompt nor report: the error report's own failure must not cause the next one. */
  noReport?: boolean;
  /** For the question whether the login holds, which must not ask itself. */
  isLoginCheck?: boolean;
}

interface Failure {
  code: RemoteErrorCode;
  message: string;
  /** Offer the user to report it; otherwise the prompt goes by itself. */
  canReport?: boolean;
  reportData?: unknown;
  /** Overrides what the call asked for. */
  silent?: boolean;
}

/**
 * The HTTP layer under every backend call. Every call resolves: with the reply, or with a failed `Response`. Only a call
 * whose visit is over doesn't: see `Visit`.
 */
export class Remote {
  private readonly component: MobileRemoteComponent;
  private isSilent = false;
  /** Whose requests these are; those of the present visit when none is named. */
  private readonly span?: Span;
  private readonly isForGuests: boolean = false;

  constructor(options: object = {}) {
    this.component = new MobileRemoteComponent(options);
  }

  /**
   * The same layer for requests of another span. They neither wait for an interrupted login nor end with the visit, but are
   * cut off at the end of their own.
   */
  within(span: Span): this {
    return Object.create(this, { span: { value: span } });
  }

  /**
   * The same layer for a page that every guest may read, too: what it does there for a user isn't worth a login. One that has
   * ended is refused without a word.
   */
  forGuests(): this {
    return Object.create(this, { isForGuests: { value: true } });
  }

  /** While set, no failure opens a prompt. */
  setIsSlient(flag: boolean): void {
    this.isSilent = flag;
  }

  get<T = string>(
    url: string,
    data?: object | null,
    dataType: RequestOptions['dataType'] = 'text',
    pretreat = false,
    silent = false,
    cache = false,
  ): Promise<T> {
    return this.send({ method: 'GET', url, data, dataType, pretreat, silent, cache });
  }

  post<T = string>(
    url: string,
    data?: object | null,
    dataType: RequestOptions['dataType'] = 'text',
    pretreat = false,
    silent = false,
  ): Promise<T> {
    return this.send({ method: 'POST', url, data, dataType, pretreat, silent });
  }

  /** `noReport` is for addresses that open a document to everybody: a report would show them. */
  formDataPost<T = string>(
    url: string,
    form: FormData,
    pretreat = false,
    silent = false,
    noReport = false,
  ): Promise<T> {
    return this.ajax({
      method: 'POST',
      url,
      data: form,
      contentType: false,
      processData: false,
      cache: false,
      timeout: UPLOAD_TIMEOUT_MS,
      pretreat,
      silent,
      noReport,
    });
  }

  jsonGet<T>(
    url: string,
    data?: object | null,
    jsonp = false,
    _callbackName?: string | null,
    pretreat = false,
    silent = false,
  ): Promise<T> {
    return this.send({ method: 'GET', url, data, dataType: jsonp ? 'jsonp' : 'json', pretreat, silent });
  }

  jsonPost<T>(url: string, data?: object | null, pretreat = false, silent = false): Promise<T> {
    return this.send({ method: 'POST', url, data, dataType: 'json', pretreat, silent });
  }

  async ajax<T>(options: CallOptions, attempt = 0): Promise<T> {
    const span = this.span ?? Visit.current;
    if (!this.span) ports.login?.followOtherTabs();
    if (span.isInterrupted || span.isOver) await span.keep(Promise.resolve());
    if (attempt > LAST_ATTEMPT) {
      const message = '远程调用多次尝试未能成功，请稍候再试';
      const reportData = shownUrl(options.url);
      return this.fail(options, { code: RemoteErrorCode.RetryOut, message, canReport: true, reportData }) as T;
    }
    const canAsk = Boolean(ports.login?.getLoginInfo()) && !options.isLoginCheck;
    const { reply, failure } = await span.keep(this.request(options));
    if (!failure) return (options.pretreat ? this.afterCallRemote(options.silent, options.title, reply) : reply) as T;
    // A service that refuses again although the login holds misses a right.
    const isRefused = failure.code === RemoteErrorCode.Code401 && attempt === 0;
    const mayRenew = canAsk && (isRefused || failure.code === RemoteErrorCode.LoginOut);
    const isRenewed = mayRenew && (await span.keep(new Promise<boolean>((done) => this.autoLogin(done))));
    return isRenewed ? this.ajax<T>(options, attempt + 1) : (this.fail(options, failure) as T);
  }

  private request(options: CallOptions): Promise<{ reply?: unknown; failure?: Failure }> {
    return new Promise((resolve) => {
      const request: SendRequest = {
        timeout: TIMEOUT_MS,
        ...options,
        signal: this.span?.signal,
        success: (reply) => resolve({ reply }),
        error: (reply, textStatus) => resolve({ failure: describeFailure(options, reply, textStatus) }),
      };
      try {
        this.component.request(request);
      } catch (error) {
        console.error('远程调用捕捉到异常', shownUrl(options.url), error);
        resolve({
          failure: {
            code: RemoteErrorCode.Error,
            message: '远程调用捕捉到异常',
            canReport: true,
            reportData: failureRecord(options, 0, String(error)),
            silent: false,
          },
        });
      }
    });
  }

  /** Reads a reply of the form {`status`, `message`, `data`}, where a `status` of 0 is success. */
  afterCallRemote<T>(silent: boolean | undefined, title = '调用接口', reply: unknown): Response<T> {
    const answer = (typeof reply === 'object' && reply ? reply : {}) as {
      status?: unknown;
      message?: string;
      data?: T;
    };
    const message = answer.message ?? '';
    const status = answer.status === null ? -1 : Number(answer.status ?? 0);
    const isFailed = status !== 0;
    if (isFailed && message && !silent && !this.isSilent) {
      GlobalPrompt.Instance.open({
        simple: `执行【${title}】发生错误`,
        detail: message,
        timeout: PLAIN_PROMPT_MS,
      });
    }
    const data = ('data' in answer ? answer.data : reply === '' ? {} : (reply ?? {})) as T;
    return new Response<T>(title).setOirResponse(reply).set(data, message, !isFailed, status);
  }

  /**
   * The login itself is asked whether it holds, which also renews a lost cookie. One that is over interrupts the visit: the
   * answer comes when the same user is back.
   */
  protected autoLogin(done: (isRenewed: boolean) => void): void {
    void ports.login?.checkAfterRefusal(this.isForGuests).then(done, () => done(false));
  }

  private send<T>(options: CallOptions): Promise<T> {
    return this.ajax({ ...options, ...WITH_COOKIES });
  }

  private fail(options: CallOptions, failure: Failure): Response<object> {
    const silent = this.isSilent || (failure.silent ?? options.silent === true);
    if (!options.noReport) {
      console.log(`[remote]call tipError isSilent=${silent}`);
      if (silent) report(failure);
      else showPrompt(failure);
    }
    return Object.assign(new Response<object>().set({}, failure.message, false), { code: failure.code });
  }
}

/** The HTTP layer that the whole app shares. It also knows the form of the older action endpoint. */
export class ActionRemote extends Remote {
  /** The address of the older endpoint. */
  Path = '';
  /** Asks it for JSONP replies. */
  Remote = false;
  OrderCode = '';

  ActionPost<T>(act: string, eact?: string | null, data?: unknown, options?: Partial<CallOptions>): Promise<T> {
    const action = { ActionCode: act, ExecuteActionCode: eact, Parameter: data };
    return this.call(action, { ...options, ...WITH_COOKIES, method: 'POST' });
  }

  ActionGet<T>(act: string, eact?: string | null, data?: unknown, options?: Partial<CallOptions>): Promise<T> {
    const action = { ActionCode: act, ExecuteActionCode: eact, Parameter: data };
    return this.call(action, { ...options, ...WITH_COOKIES, method: 'GET' });
  }

  /** Answers the reply as it comes, or the failure record. */
  call<T>(
    params: ActionCallParam | ActionCallParam[],
    options?: Partial<CallOptions>,
    proxy?: ActionProxy,
  ): Promise<T> {
    const { url, fields } = toActionForm(this.Path, params, proxy);
    const order = this.OrderCode ? { HTTP_ORG_CODE_PROXY: this.OrderCode } : {};
    return this.ajax({
      dataType: this.Remote ? 'jsonp' : 'json',
      ...options,
      url,
      data: { remote: '*', ...fields, ...order },
    });
  }
}

function showPrompt({ code, message, canReport = false, reportData }: Failure): void {
  GlobalPrompt.Instance.open({
    code,
    simple: message,
    isReport: canReport,
    reportData,
    timeout: canReport ? REPORT_PROMPT_MS : PLAIN_PROMPT_MS,
  });
}

function report({ message, reportData }: Failure): void {
  if (!reportData) return;
  const text = typeof reportData === 'string' ? reportData : JSON.stringify(reportData);
  MsgReportService.Instance.save(MsgReportType.Bug, StringUtil.htmlEncode(message), StringUtil.htmlEncode(text)).catch(
    (error) => console.error('上报错误发生异常', error),
  );
}

/** The first line that fits names the failure. */
function describeFailure(options: CallOptions, reply: FailureReply, textStatus: TextStatus): Failure {
  const status = Math.max(reply.status ?? 0, 0);
  const text = textStatus === 'parsererror' ? (reply.responseText ?? '') : '';
  const reportData = failureRecord(options, status, reply.responseText);

  if (ports.device()?.IsNetWorkOnline === false) {
    return { code: RemoteErrorCode.NoNet, message: '当前未连接网络，请联网后再次尝试' };
  }
  if (textStatus === 'timeout') {
    return { code: RemoteErrorCode.Timeout, message: '访问超时，请稍候重试', canReport: true, reportData };
  }
  if (text.includes('未授权访问')) return { code: RemoteErrorCode.NoAuth, message: '您未授权访问该应用' };
  if (text.includes('登录已超时请') && !SystemConfig.isEnableTest) {
    return { code: RemoteErrorCode.LoginOut, message: '登录已超时，请重新登录' };
  }
  switch (status) {
    case 0:
      return { code: RemoteErrorCode.Code0, message: NO_REPLY, reportData, silent: true };
    case 404: {
      const url = shownUrl(options.url);
      return { code: RemoteErrorCode.Code404, message: `远程调用地址不存在(${url})`, canReport: true, reportData: url };
    }
    case 503:
      return { code: RemoteErrorCode.Code503, message: '服务器发生异常，请稍后再试', canReport: true, reportData };
    case 401:
      return { code: RemoteErrorCode.Code401, message: `您未授权访问:${actionPart(options.url)}` };
    case 403:
      return { code: RemoteErrorCode.Code403, message: `您未授权访问接口:${actionPart(options.url)}` };
  }
  if (textStatus === 'abort') {
    return { code: RemoteErrorCode.Abort, message: '远程调用发生错误,请检查您的网络状态' };
  }
  const reason = textStatus === 'error' ? status : textStatus;
  return { code: RemoteErrorCode.Error, message: `远程调用发生未知异常(${reason})`, canReport: true, reportData };
}

function failureRecord(options: CallOptions, status: number, responseText?: string) {
  const settings = { ...options, url: shownUrl(options.url), data: undefined, authCookie: undefined };
  return { status, responseText: responseText ? strikeSentValues(responseText, options) : '无返回值', settings };
}

const findAction = (url: string) => /[?&](act=[^&#]*)/.exec(url)?.[1];

const actionPart = (url: string) => findAction(url) ?? shownUrl(url);

/** Queries may hold access texts and tokens, so only the action stays. */
function shownUrl(url: string): string {
  const action = findAction(url);
  return url.replace(/[?#].*$/s, '') + (action ? `?${action}` : '');
}
