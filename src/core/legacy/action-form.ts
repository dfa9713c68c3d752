import { Utility } from '../../utility/utility';

type Lazy<T> = T | (() => Lazy<T>);

/** One action of a call. Every member may be a function that yields it. */
export interface ActionCallParam {
  ActionCode?: Lazy<string | null | undefined>;
  /** The executed step of a write action. */
  ExecuteActionCode?: Lazy<string | null | undefined>;
  /** The record as JSON text; without it, `Parameter` is written as JSON. */
  Json?: Lazy<string | null | undefined>;
  Parameter?: unknown;
}

/** A server in between that knows some actions under other codes. */
export interface ActionProxy {
  path: string;
  acmap?: Record<string, string>;
  eacmap?: Record<string, string>;
}

interface Codes {
  act?: string | null;
  eact?: string | null;
}

function toQuery(path: string, { act, eact }: Codes): string {
  const parts = [act && `act=${act}`, eact && `eact=${eact}`].filter(Boolean);
  return parts.length > 0 ? `${path}?${parts.join('&')}` : path;
}

function behindProxy({ act, eact }: Codes, { acmap = {}, eacmap = {} }: ActionProxy): Codes {
  return { act: act && (acmap[act] ?? act), eact: eact && (eacmap[eact] ?? eact) };
}

type Action = Codes & { json?: string };

/** The address and the form fields of a call with one action or several. */
export function toActionForm(
  path: string,
  params: ActionCallParam | ActionCallParam[],
  proxy?: ActionProxy,
): { url: string; fields: object } {
  const actions = [params].flat().map((param) => ({
    act: Utility.Check(param.ActionCode) as string | null,
    eact: Utility.Check(param.ExecuteActionCode) as string | null,
    json: (Utility.Check(param.Json) as string | null) || Utility.ToJson(Utility.Check(param.Parameter)),
  }));
  return actions.length === 1 ? single(path, actions[0], proxy) : several(path, actions, proxy);
}

function single(path: string, { json, ...codes }: Action, proxy?: ActionProxy) {
  if (!proxy) return { url: toQuery(path, codes), fields: { json } };
  const replaced = behindProxy(codes, proxy);
  return { url: toQuery(path, replaced), fields: { json, proxy: toQuery(proxy.path, replaced) } };
}

/** The fields carry the number of their action, and the codes move from the address into the form. */
function several(path: string, actions: Action[], proxy?: ActionProxy) {
  const number = (codes: Codes, index: number) => ({
    ...(codes.act && { [`act${index}`]: codes.act }),
    ...(codes.eact && { [`eact${index}`]: codes.eact }),
  });
  const fields = actions.map((action, index) => ({ ...number(action, index), [`json${index}`]: action.json }));
  const pmap = proxy ? actions.map((action, index) => number(behindProxy(action, proxy), index)) : [];
  return {
    url: path,
    fields: {
      ...Object.assign({}, ...fields),
      proxyparam: JSON.stringify({ pmap: Object.assign({}, ...pmap) }),
      ...(proxy && { proxy: proxy.path }),
    },
  };
}
