import { type Hono, type Handler } from 'hono';
import { accounts } from './account/account-book';
import { Refusal, type ServiceContext, type ServiceEnv, userIdOf } from './service';
import type { Account } from './world/accounts';
import type { SampleCompany } from './world/companies';
import { EVERYONE, hasRight, type Right, type Role, ROLES } from './world/rights';

/** Who may use an address or an act. None can be declared without it. */
export interface Access {
  /** Nobody is turned away. */
  isOpen?: true;
  /** Without a right every user may. With one he has to have it in the company that is asked. */
  right?: Right;
  /** How the request says who asks, and for which company: by the login's cookie and the address unless given. */
  ask?: (c: ServiceContext) => Asker | Promise<Asker>;
  /** What a page shows to whom it turns away. */
  refuse?: (c: ServiceContext, refusal: Refusal) => Response | Promise<Response>;
}

export interface Asker {
  user: Account | null;
  company: SampleCompany | null;
}

/** The market, cards and the directory, shared pages, and what comes before a login: public on purpose. */
export const EVERYBODY: Access = { isOpen: true };
/** The address carries a key, given out for this one thing and for some minutes. The handler looks it up. */
export const KEY_HOLDERS: Access = { isOpen: true };
export const USERS: Access = {};
export const members = (right: Right = EVERYONE, more?: Pick<Access, 'ask' | 'refuse'>): Access => ({ right, ...more });

const LOGIN_IS_OVER = '登录已超时请重新登录';
export const NO_RIGHT = '未授权访问';

export const askByLogin = (c: ServiceContext): Asker => ({
  user: accounts(c).find(userIdOf(c)),
  company: c.get('company'),
});

/** The three questions that everything here asks: who is it, for which company, and with which right? */
export async function admit(c: ServiceContext, host: string, { isOpen, right, ask }: Access): Promise<void> {
  const { user, company } = await (ask ?? askByLogin)(c);
  c.set('user', user);
  c.set('company', company);
  if (isOpen) return;
  if (!user) throw new Refusal(401, LOGIN_IS_OVER);
  if (right) needRight(c, host, right);
}

/** The last question alone, for whoever was let in. */
export function needRight(c: ServiceContext, host: string, right: Right): void {
  if (!hasRight(roleOf(c), host, right)) throw new Refusal(403, NO_RIGHT);
}

/** What the user is in the company that is asked. */
export function roleOf(c: ServiceContext): Role {
  const company = needCompany(c);
  const membership = userOf(c).companies.find((one) => one.id === company.CompanyInfoID);
  if (!membership) throw new Refusal(403, NO_RIGHT);
  return ROLES[membership.role];
}

/** Who asks. An address that is open to everybody may want to know it as well. */
export function userOf(c: ServiceContext): Account {
  const user = c.get('user');
  if (!user) throw new Refusal(401, LOGIN_IS_OVER);
  return user;
}

/** The company that is asked. */
export function needCompany(c: ServiceContext): SampleCompany {
  const company = c.get('company');
  if (!company) throw new Refusal(404, '没有这个公司的服务');
  return company;
}

// ---- addresses ------------------------------------------------------------------------------------------------------

type Method = 'get' | 'post' | 'put' | 'delete';

/** What a service declares its addresses with: `app.get('/path', USERS, (c) => …)`. */
export type ServiceApp = Record<
  Method,
  <Path extends string>(path: Path, access: Access, handler: Handler<ServiceEnv, Path>) => void
>;

export interface Address {
  host: string;
  method: Method;
  path: string;
  access: Access;
}

export function addressesOf(app: Hono<ServiceEnv>, host: string, declared: Address[]): ServiceApp {
  const declare =
    (method: Method): ServiceApp[Method] =>
    (path, access, handler) => {
      declared.push({ host, method, path, access });
      app[method](path, async (c, next) => {
        try {
          await admit(c, host, access);
        } catch (error) {
          if (access.refuse && error instanceof Refusal) return access.refuse(c, error);
          throw error;
        }
        return handler(c as Parameters<typeof handler>[0], next);
      });
    };
  return { get: declare('get'), post: declare('post'), put: declare('put'), delete: declare('delete') };
}
