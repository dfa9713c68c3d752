import type { Hono } from 'hono';
import { admit, askByLogin, members, needCompany, needRight, userOf } from '../access';
import { findCompany, type SampleCompany } from '../world/companies';
import type { Right } from '../world/rights';
import type { Books } from '../world/table';
import {
  erpData,
  erpRefusal,
  fields,
  readJson,
  Refusal,
  type Service,
  type ServiceContext,
  type ServiceEnv,
  state,
} from '../service';
import { type Envelope, QueryError, runQuery, type View } from './query';

/**
 * How to add ERP acts and tables: one file in `platform/services/` whose default export (or one of a list) names them
 * under the right that opens them.
 *
 *     export default erp('kvrp', {
 *       [EVERYONE]: { acts: { 'Base.Driver.Query': query } },
 *       'SellBill.EditVehicleNumber': {
 *         acts: { 'Base.Driver.Delete': (call) => { … return what the reply's `data` holds } },
 *         views: { VDriver: (call) => driverRecords(call) },
 *       },
 *     });
 *
 * Act names are those of the requests. Each step of a submit is an act of its own, 'Sell.SellBill.Submit&eact=…'. A query
 * needs the right of its act and that of the view it reads. A view may also be a function of its parameters. `refuse` ends
 * an act with the service's message. The tables lie in `platform/world/`; what changes several of them stands in
 * `world/deals.ts`.
 */
export type ErpPart = Partial<Record<Right, Opened>>;

interface Opened {
  acts?: Record<string, Act>;
  views?: Record<string, (call: ActCall) => View>;
}

export interface ActCall extends Books {
  c: ServiceContext;
  /** The record in the form field `json`, an empty one when the act has none. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  json: any;
  /** Who asks; `company` says for which company. */
  userId: number;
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

export interface DeclaredAct {
  host: string;
  name: string;
  right: Right;
  kind: 'act' | 'query' | 'view';
}

/** All acts of one host behind its function router. */
export function addFunctionRouter(app: Hono<ServiceEnv>, host: string, parts: ErpPart[]): DeclaredAct[] {
  const acts = merge(host, parts, ({ acts }) => acts);
  const views = merge(host, parts, ({ views }) => views);

  app.on(['GET', 'POST'], PATHS, async (c) => {
    const form = await fields(c);
    const name = [form['act'], form['eact']].filter(Boolean).join('&eact=');
    const json = form['json'] && form['json'] !== 'null' ? readJson<object>(form['json']) : {};
    const noteRefusal = (message: string): string => {
      refusedCalls(c).unshift({ host, act: name, message, json: form['json'] ?? '' });
      refusedCalls(c).splice(SHOWN_REFUSALS);
      return message;
    };

    try {
      const act = acts[name];
      const ask = () => ({ ...askByLogin(c), company: c.get('company') ?? findNamedCompany(json) });
      await admit(c, host, members(act?.right, { ask }));
      if (!act) {
        unknownActs(c).set(`${host} ${name}`, { host, act: name, json: form['json'] ?? '' });
        return erpRefusal(c, `未找到功能:${name}`, 404);
      }
      const call: ActCall = {
        c,
        platform: c.get('platform'),
        company: needCompany(c),
        userId: userOf(c).UserUnid,
        json,
      };
      const openView = (asked: string): View | undefined => {
        const view = views[asked];
        if (view) needRight(c, host, view.right);
        return view?.open(call);
      };
      return erpData(c, act.open === query ? runQuery(json, openView) : ((await act.open(call)) ?? null));
    } catch (error) {
      if (error instanceof QueryError) return erpRefusal(c, noteRefusal(error.message));
      // The ERP says so with the sentence alone.
      if (error instanceof Refusal && [401, 403].includes(error.status)) return c.text(noteRefusal(error.message));
      throw error;
    }
  });

  const declare = (entries: Merged<unknown>, kindOf: (open: unknown) => DeclaredAct['kind']) =>
    Object.entries(entries).map(([name, { right, open }]) => ({ host, name, right, kind: kindOf(open) }));
  return [...declare(acts, (open) => (open === query ? 'query' : 'act')), ...declare(views, () => 'view')];
}

/** A host that all companies share is told in the query which one is meant. */
function findNamedCompany({ Wheres }: Envelope): SampleCompany | null {
  const conditions = Wheres?.SubSqlWhere;
  const named = Array.isArray(conditions) && conditions.find((one) => one?.LExp === 'TenantId');
  return (named && findCompany(Number(named.RExp))) || null;
}

type Merged<Entry> = Record<string, { right: Right; open: Entry }>;

function merge<Entry>(
  host: string,
  parts: ErpPart[],
  read: (opened: Opened) => Record<string, Entry> | undefined,
): Merged<Entry> {
  const merged: Merged<Entry> = Object.create(null);
  for (const [right, opened] of parts.flatMap((part) => Object.entries(part) as [Right, Opened][])) {
    for (const [name, open] of Object.entries(read(opened) ?? {})) {
      if (name in merged) throw new Error(`${host} ${name} is declared twice`);
      merged[name] = { right, open };
    }
  }
  return merged;
}
