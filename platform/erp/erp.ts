import { accounts } from '../account/account-book';
import type { SampleCompany } from '../world/companies';
import {
  erpData,
  erpRefusal,
  fields,
  needCompany,
  readJson,
  type Service,
  type ServiceApp,
  type ServiceContext,
  state,
  userIdOf,
} from '../service';
import { type Envelope, QueryError, runQuery, type View } from './query';
import { mayRunAct } from './rights';
import type { Books } from '../world/table';

/**
 * How to add ERP acts and tables: one file in `platform/services/` whose default export (or one of a list) is
 *
 *     export default erp('kvrp', {
 *       views: { VDriver: (call) => driverRecords(call) },
 *       acts: {
 *         'Base.Driver.Query': query,
 *         'Base.Driver.Delete': (call) => { … return what the reply's `data` holds },
 *       },
 *     });
 *
 * Act names are those of the requests. A view may also be a function of its parameters. `refuse` ends an act with the
 * service's message. The tables lie in `platform/world/`; what changes several of them stands in `world/deals.ts`.
 */
export interface ErpPart {
  acts?: Record<string, Act>;
  views?: Record<string, (call: ActCall) => View>;
}

export interface ActCall extends Books {
  c: ServiceContext;
  /** The record in the form field `json`, an empty one when the act has none. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  json: any;
  /** The executed step of a submit, the query parameter `eact`. */
  step: string;
  /** Whose instance of the service is asked. Refuses the call on a host that all companies share. */
  company: SampleCompany;
  userId: number | null;
}

export type Act = (call: ActCall) => unknown;

/** Any act that reads views with a query envelope. */
export const query: Act = () => {
  throw new Error('The router answers queries itself.');
};

/** Ends an act: status 1 and the message that the user reads. */
export function refuse(message: string): never {
  throw new QueryError(message);
}

export const erp = (host: string, part: ErpPart): Service => ({ host, erp: part });

export interface UnknownAct {
  host: string;
  act: string;
  json: string;
}

/** What was asked for and nobody has written yet, for the platform's page. */
export const unknownActs = state(() => new Map<string, UnknownAct>());

export interface RefusedCall extends UnknownAct {
  message: string;
}

const SHOWN_REFUSALS = 20;

/** The last refusals, the newest first: not every screen has a place for the reason. */
export const refusedCalls = state((): RefusedCall[] => []);

/** Legacy pages use the second path. */
const PATHS = ['/PageFunRouter.act', '/pages/PageFunRouter.act'];
/** Hosts whose acts are open to everybody. */
const OPEN_HOSTS = ['publickvrp'];

/** All acts of one host behind its function router. */
export function addFunctionRouter(app: ServiceApp, host: string, parts: ErpPart[]): void {
  const acts = mergeParts(host, parts, 'acts');
  const views = mergeParts(host, parts, 'views');

  app.on(['GET', 'POST'], PATHS, async (c) => {
    const form = await fields(c);
    const name = form['act'] ?? '';
    const userId = userIdOf(c);
    if (userId === null && !c.env.isLegacyHost && !OPEN_HOSTS.includes(host)) return c.text('登录已超时请重新登录');

    const noteRefusal = (message: string): string => {
      refusedCalls(c).unshift({ host, act: name, message, json: form['json'] ?? '' });
      refusedCalls(c).splice(SHOWN_REFUSALS);
      return message;
    };

    const act = acts[name];
    if (!act) {
      unknownActs(c).set(`${host} ${name}`, { host, act: name, json: form['json'] ?? '' });
      return erpRefusal(c, `未找到功能:${name}`, 404);
    }
    if (userId !== null && !mayRun(c, host, form, userId)) return c.text(noteRefusal('未授权访问'));

    const json = form['json'] && form['json'] !== 'null' ? readJson<object>(form['json']) : {};
    const call: ActCall = {
      c,
      platform: c.get('platform'),
      json,
      step: form['eact'] ?? '',
      userId,
      get company() {
        return needCompany(c);
      },
    };
    try {
      if (act === query)
        return erpData(
          c,
          runQuery(json as Envelope, (view) => views[view]?.(call)),
        );
      return erpData(c, (await act(call)) ?? null);
    } catch (error) {
      if (error instanceof QueryError) return erpRefusal(c, noteRefusal(error.message));
      throw error;
    }
  });
}

/** Acts that are governed by a right need it in the company asked; the others are open to every member. */
function mayRun(c: ServiceContext, host: string, { act, eact }: Record<string, string>, userId: number): boolean {
  const company = c.get('company');
  if (!company) return true;
  const membership = accounts(c)
    .find(userId)
    ?.companies.find((one) => one.id === company.CompanyInfoID);
  return membership !== undefined && mayRunAct(membership.role, host, act, eact);
}

function mergeParts<K extends keyof ErpPart>(host: string, parts: ErpPart[], kind: K): NonNullable<ErpPart[K]> {
  const merged: Record<string, unknown> = Object.create(null);
  for (const part of parts) {
    for (const [name, value] of Object.entries(part[kind] ?? {})) {
      if (name in merged) throw new Error(`Two files answer ${host} ${name}`);
      merged[name] = value;
    }
  }
  return merged as NonNullable<ErpPart[K]>;
}
