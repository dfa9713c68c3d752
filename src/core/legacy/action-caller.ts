import { Utility } from '../../utility/utility';
import { type CallOptions, Remote } from '../remote';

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

/** Sends actions to the older endpoint of an ERP. */
export class ActionCaller {
  /** The address of the endpoint. */
  Path = '';
  /** Asks for a JSONP reply. */
  Remote = false;
  OrderCode = '';
  private readonly remote: Remote;

  constructor(options?: object) {
    this.remote = new Remote(options);
  }

  ActionPost<T>(act: string, eact?: string | null, data?: unknown, options?: Partial<CallOptions>): Promise<T> {
    return this.Call(
      { ActionCode: act, ExecuteActionCode: eact, Parameter: data, Json: Utility.ToJson(data) },
      { ...options, method: 'POST', crossDomain: true, xhrFields: { withCredentials: true } },
    );
  }

  ActionGet<T>(act: string, eact?: string | null, data?: unknown, options?: Partial<CallOptions>): Promise<T> {
    return this.Call(
      { ActionCode: act, ExecuteActionCode: eact, Parameter: data },
      { ...options, method: 'GET', crossDomain: true, xhrFields: { withCredentials: true } },
    );
  }

  /** Answers the reply as it comes, or the failure record of the HTTP layer. */
  Call<T>(
    params: ActionCallParam | ActionCallParam[],
    options?: Partial<CallOptions>,
    proxy?: ActionProxy,
  ): Promise<T> {
    const actions = [params].flat().map((param) => ({
      act: Utility.Check(param.ActionCode) as string | null,
      eact: Utility.Check(param.ExecuteActionCode) as string | null,
      json: (Utility.Check(param.Json) as string | null) || Utility.ToJson(Utility.Check(param.Parameter)),
    }));
    const { url, fields } = actions.length === 1 ? this.single(actions[0], proxy) : this.several(actions, proxy);
    const order = this.OrderCode ? { HTTP_ORG_CODE_PROXY: this.OrderCode } : {};
    return this.remote.ajax({
      dataType: this.Remote ? 'jsonp' : 'json',
      ...options,
      url,
      data: { remote: '*', ...fields, ...order },
    });
  }

  private single({ json, ...codes }: Codes & { json?: string }, proxy?: ActionProxy) {
    if (!proxy) return { url: toQuery(this.Path, codes), fields: { json } };
    const replaced = behindProxy(codes, proxy);
    return { url: toQuery(this.Path, replaced), fields: { json, proxy: toQuery(proxy.path, replaced) } };
  }

  /** The fields carry the number of their action, and the codes move from the address into the form. */
  private several(actions: (Codes & { json?: string })[], proxy?: ActionProxy) {
    const number = (codes: Codes, index: number) => ({
      ...(codes.act && { [`act${index}`]: codes.act }),
      ...(codes.eact && { [`eact${index}`]: codes.eact }),
    });
    const fields = actions.map((action, index) => ({ ...number(action, index), [`json${index}`]: action.json }));
    const pmap = proxy ? actions.map((action, index) => number(behindProxy(action, proxy), index)) : [];
    return {
      url: this.Path,
      fields: {
        ...Object.assign({}, ...fields),
        proxyparam: JSON.stringify({ pmap: Object.assign({}, ...pmap) }),
        ...(proxy && { proxy: proxy.path }),
      },
    };
  }
}
