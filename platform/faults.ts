import type { Context, Next } from 'hono';
import { fields, jsonp, type ServiceEnv, signOutEverywhere, state } from './service';

/**
 * A failure that a test asks for, in the same process with `platform.fail({…})` or with a POST of the record to
 * `/platform/faults`. It strikes the requests that fit, by default the next one only.
 */
export interface Fault {
  /** What the address holds, for example "/mobile/" or "PublicGetUserOrder". */
  path?: string;
  /** An ERP act. */
  act?: string;
  kind: FaultKind;
  /** For `status`. */
  status?: number;
  /** For `refusal`: what the user reads. */
  message?: string;
  /** For `late`, in ms; the true answer follows. */
  delay?: number;
  /** How many requests that fit go on before it strikes. */
  after?: number;
  /** How many requests fail; 0 for all until the next reset. */
  times?: number;
}

export const FAULT_KINDS = [
  'status',
  'refusal',
  'login',
  'right',
  'broken',
  'late',
  'silence',
  'cut',
  /** Every login ends just before the request. */
  'logout',
  /** The request does its work, and then the line is cut. */
  'lost',
] as const;
export type FaultKind = (typeof FAULT_KINDS)[number];

/** Handlers that answer "ok" or the sentence itself. */
const TEXT_ANSWERS = /(SendSmsCode|PublicModifyPwd|PublicUnregister|PublicUnbindThirdPart|UploadUserPhoto)\.ashx$/;

export const faults = state(() => [] as Fault[]);

/** Lets the fault strike that is meant for this request; without one the request goes on. */
export async function strike(c: Context<ServiceEnv>, next: Next): Promise<Response | void> {
  const waiting = faults(c);
  if (waiting.length === 0) return next();
  const act = waiting.some((fault) => fault.act) ? (await fields(c).catch(() => null))?.['act'] : undefined;
  const fault = waiting.find((one) => c.req.path.includes(one.path ?? '') && (!one.act || one.act === act));
  if (!fault || (fault.after && fault.after--)) return next();
  if (fault.times !== 0 && (fault.times = (fault.times ?? 1) - 1) === 0) waiting.splice(waiting.indexOf(fault), 1);

  const message = fault.message ?? '服务暂时不可用，请稍候再试';
  switch (fault.kind) {
    case 'status':
      return new Response('', { status: fault.status ?? 503 });
    case 'refusal':
      if (TEXT_ANSWERS.test(c.req.path)) return c.text(message);
      if (c.req.path.startsWith('/storage/')) return c.json({ ErrorCode: 'Refused', ErrorMessage: message });
      // Each of the old OA's handlers has a form of its own for it.
      if (c.req.path.startsWith('/kvoa/')) return c.json({ status: 0, info: message, result: 0, title: message });
      return c.req.path.endsWith('/PageFunRouter.act')
        ? c.json({ status: 1, message, data: null })
        : jsonp(c, { success: false, data: null, message, State: 0, ErrMsg: message });
    case 'login':
      return c.text('登录已超时请重新登录');
    case 'right':
      return c.text('未授权访问');
    case 'broken':
      return c.body('{"status":0,"data":{"rows":[{"Id":', 200, { 'Content-Type': 'application/json' });
    case 'late': {
      const { run } = c.get('platform');
      await new Promise((resolve) => setTimeout(resolve, fault.delay ?? 2000));
      // What was asked before a reset changes nothing after it.
      return run === c.get('platform').run ? next() : new Promise(() => {});
    }
    case 'logout':
      signOutEverywhere(c);
      return next();
    case 'silence':
      return new Promise(() => {});
    case 'lost': {
      await next();
      // A browser sends a request once more when a kept connection breaks before the answer has begun.
      const { outgoing } = c.env;
      outgoing.writeHead(200, { 'Content-Type': 'application/json', 'Content-Length': 2 });
      outgoing.write('{', () => outgoing.destroy());
      return new Promise(() => {});
    }
    case 'cut':
      c.env.outgoing.destroy();
      return new Promise(() => {});
  }
}
