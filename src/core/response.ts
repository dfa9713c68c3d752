import { RemoteErrorCode } from './remote-error-code';

/** What users read when nothing, or nothing readable, came back. */
export const NO_REPLY = '网络无响应，请检查网络后重试';
export const LOGIN_OVER = '登录已失效，请重新登录';

/** The reply of the mobile API and of the services that share its form. Look at `success` before the data. */
export type ApiReply<T = unknown> =
  { success: true; data: T; message?: string } | { success: false; data?: unknown; message?: string };

/** The result of a call, a failed call included: a call never rejects, so look at `success` before the data. */
export class Response<T = unknown> {
  readonly standard = true;
  data: T | null = null;
  success = false;
  status = -1;
  message = '';
  /** Why there is no reply. */
  code?: RemoteErrorCode;
  /** The reply as it came. */
  oirResponse?: unknown;

  constructor(readonly callerName = '未知调用者') {}

  set(data: T | null, message: string | null = null, success = true, status = -1): this {
    this.data = data;
    this.success = success;
    this.status = status;
    this.message = message || (success ? '' : '发生未知错误');
    if (!success) console.error(`${this.callerName}:${this.message}`);
    return this;
  }

  error(message: string | null, status = -1): this {
    return this.set(null, message, false, status);
  }

  setOirResponse(reply: unknown): this {
    this.oirResponse = reply;
    return this;
  }
}

/**
 * A reply of the ERP services. What it holds can be read behind `isSuccess` alone, so that a refusal or a lost answer
 * is never taken for an empty list:
 *
 *     if (!isSuccess(reply)) return showFailure(reply.message);
 *     this.rows.set(reply.data.rows);
 */
export type ErpReply<T = unknown> = ErpSuccess<T> | ErpFailure;

export interface ErpSuccess<T> {
  status: 0;
  message?: string;
  data: T;
}

export interface ErpFailure {
  /** Any other than 0: -1 when no answer came, else what the service says. */
  status: number;
  /** The reason, for the user. */
  message?: string;
  data?: unknown;
}

/** None, a failed call, or a refusal of an ERP. Any other value counts as an answer. */
export function isFailedReply(reply: unknown): boolean {
  if (reply == null) return true;
  const { success, status } = reply as { success?: unknown; status?: unknown };
  return success === false || (status != null && Number(status) !== 0);
}

export function isSuccess<T>(reply: ErpReply<T> | null | undefined): reply is ErpSuccess<T> {
  // An answer that was cut off is its text.
  return typeof reply === 'object' && !isFailedReply(reply);
}

const { Code0, Timeout, NoNet, Abort, Code503, Error: Unknown, RetryOut } = RemoteErrorCode;
const LOST: unknown[] = [Code0, Timeout, NoNet, Abort, Code503, Unknown, RetryOut];

/** The request may have arrived although its answer didn't: whatever it was to change may be changed. */
export function isLostReply(reply: unknown): boolean {
  return reply == null || typeof reply === 'string' || (reply instanceof Response && LOST.includes(reply.code));
}
