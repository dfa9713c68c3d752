import type { HttpBindings } from '@hono/node-server';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import type { Context } from 'hono';
import { getCookie } from 'hono/cookie';
import { parse } from 'hono/utils/cookie';
import type { ServiceApp } from './access';
import type { Account } from './world/accounts';
import type { SampleCompany } from './world/companies';
import type { ErpPart } from './erp/erp';
import type { Platform } from './server';

/**
 * How to add an endpoint: put one file into `platform/services/`. Its default export is a service, or a list of them;
 * the platform finds the file by itself and answers under `http://localhost:8080/<host>/…`.
 *
 *     const invited = state(() => new Map<number, string>());
 *
 *     export default service('portal', (app) => {
 *       app.get('/ashx/PublicInviteCode.ashx', USERS, (c) => c.text(invited(c).get(userOf(c).UserUnid) ?? ''));
 *     });
 *
 * Who may use an address stands beside it, see `access.ts`. Several files may serve one host. How ERP acts and tables are
 * added, `erp/erp.ts` says.
 */
export interface Service {
  /** First part of the address, as in the host templates of the configuration scripts; lower case. */
  host: string;
  routes?: (app: ServiceApp) => void;
  erp?: ErpPart;
}

export interface ServiceEnv {
  /** Some services can be asked under a host name of their own as well. */
  Bindings: HttpBindings & { isNamedHost?: true };
  Variables: {
    platform: Platform;
    /** Who asks, as long as his login lasts; `userOf` wants one. */
    user: Account | null;
    /** The company whose instance is asked: `/kvrp/<order code>/…`; none for hosts that all companies share. */
    company: SampleCompany | null;
  };
}
export type ServiceContext = Context<ServiceEnv>;

export const service = (host: string, routes: Service['routes']): Service => ({ host, routes });

/**
 * Something that a service remembers. Every platform has its own copy, and a reset begins with a fresh one:
 * never keep such things in a variable of the module.
 */
export function state<T>(create: (platform: Platform) => T): (owner: ServiceContext | Platform) => T {
  const copies = new WeakMap<object, T>();
  return (owner) => {
    const platform = 'run' in owner ? owner : owner.get('platform');
    const { run } = platform;
    if (!copies.has(run)) copies.set(run, create(platform));
    return copies.get(run)!;
  };
}

/** A refusal from anywhere below a handler: the caller gets the status and the sentence. */
export class Refusal extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 405 | 413 | 503,
    sentence: string,
  ) {
    super(sentence);
  }
}

// ---- who asks -------------------------------------------------------------------------------------------------------

/** User code (the login's token) → user id. The login services fill it through `signIn`. */
const logins = state((platform) => new Map(platform.options.development ? readLogins() : []));

/** From now on the user code counts as a login. `setLoginCookie` gives it to a browser. */
export function signIn(owner: ServiceContext | Platform, userCode: string, userId: number): void {
  logins(owner).set(userCode, userId);
  keepLogins(owner);
}

export function signOut(c: ServiceContext, userCode = userCodeOf(c)): void {
  logins(c).delete(userCode);
  keepLogins(c);
}

/** Ends every login, of one user or of all. */
export function signOutEverywhere(c: ServiceContext, userId?: number): void {
  for (const [userCode, id] of logins(c)) if (id === (userId ?? id)) logins(c).delete(userCode);
  keepLogins(c);
}

/** The user codes of all logins. */
export const userCodes = (c: ServiceContext): string[] => [...logins(c).keys()];

/** A development server starts again with every saved file; it then takes the logins that it has given out before. */
const KEPT_LOGINS = new URL('../.cache/logins.json', import.meta.url);

function readLogins(): [userCode: string, userId: number][] {
  try {
    return JSON.parse(readFileSync(KEPT_LOGINS, 'utf8'));
  } catch {
    return [];
  }
}

function keepLogins(owner: ServiceContext | Platform): void {
  const { development } = ('run' in owner ? owner : owner.get('platform')).options;
  if (!development) return;
  mkdirSync(new URL('.', KEPT_LOGINS), { recursive: true });
  writeFileSync(KEPT_LOGINS, JSON.stringify([...logins(owner)]), { mode: 0o600 });
}

/** A browser build can't set the services' cookie itself, so the login's answer does. */
export function setLoginCookie(c: ServiceContext, userCode: string): void {
  const life = userCode ? 90 * 24 * 3600 : 0;
  c.header(
    'Set-Cookie',
    `OrvelIdentity=${encodeURIComponent(userCode)}; Path=/; HttpOnly; SameSite=Lax; Max-Age=${life}`,
    {
      append: true,
    },
  );
}

/** The phone stand-in keeps the phone's own cookies and sends them in a header, since a page may not set `Cookie`. */
export function userCodeOf(c: ServiceContext): string {
  const phoneCookies = c.req.header('X-Phone-Cookie');
  const userCode = phoneCookies ? parse(phoneCookies, 'OrvelIdentity')['OrvelIdentity'] : getCookie(c, 'OrvelIdentity');
  return userCode ?? '';
}

/** Id of the user behind a user code, by default that of the cookie; none when the login is unknown or over. */
export const userIdOf = (c: ServiceContext, userCode = userCodeOf(c)): number | null => logins(c).get(userCode) ?? null;

// ---- what is asked --------------------------------------------------------------------------------------------------

/** The form fields and query values of a request in one record; form fields win. Unreadable bodies are refused. */
export async function fields(c: ServiceContext): Promise<Record<string, string>> {
  const values: Record<string, string> = { ...c.req.query() };
  for (const [name, value] of Object.entries(await readBody(c))) if (typeof value === 'string') values[name] = value;
  return values;
}

/** An uploaded file of a multipart form. */
export async function uploadedFile(c: ServiceContext, name = 'file'): Promise<File> {
  const value = (await readBody(c))[name];
  if (!(value instanceof File)) throw new Refusal(400, `没有收到文件 ${name}`);
  return value;
}

async function readBody(c: ServiceContext): Promise<Record<string, string | File>> {
  if (c.req.method === 'GET' || !c.req.header('content-type')) return {};
  try {
    return (await c.req.parseBody()) as Record<string, string | File>;
  } catch {
    throw new Refusal(400, '无法读取请求内容');
  }
}

/** A JSON text that came with a request and holds more than nothing. */
export function readJson<T = unknown>(text: string | undefined, name = 'json'): T {
  let value: T | null = null;
  try {
    value = JSON.parse(text ?? '') as T;
  } catch {
    // Answered like a missing value.
  }
  if (value === null) throw new Refusal(400, `参数 ${name} 不是有效的JSON`);
  return value;
}

// ---- how the services answer ----------------------------------------------------------------------------------------

/** ERP services. */
export const erpData = (c: ServiceContext, data: unknown, message = '') =>
  c.json({ status: 0, message, data } as object);
export const erpRefusal = (c: ServiceContext, message: string, status = 1) =>
  c.json({ status, message, data: null } as object);

/** Mobile API services. */
export const mobileData = (c: ServiceContext, data: unknown, message = '') =>
  c.json({ success: true, data, message } as object);
export const mobileRefusal = (c: ServiceContext, message: string) => c.json({ success: false, data: null, message });

/** An answer for `callback=…`; without a callback the JSON itself. Plain text answers are `c.text(…)`. */
export function jsonp(c: ServiceContext, value: unknown) {
  const callback = c.req.query('callback');
  if (callback === undefined) return c.json(value as object);
  if (!/^[\w$.]+$/.test(callback)) throw new Refusal(400, 'callback 不是有效的函数名');
  return c.body(`${callback}(${JSON.stringify(value ?? null)})`, 200, {
    'Content-Type': 'text/javascript; charset=utf-8',
  });
}
