/*
 * Registers the router's address with a gap for the host when a page is made, and fills the gap at
 * each call. A page that outlives a change of company therefore posts to the new company's host.
 */
import type { CallOptions } from '../remote';
import { SystemConfig } from '../system-config';
import { ActionCaller } from './action-caller';
import { HostRegistry } from './host-registry';
import type { Page } from './page';
import { PageContext } from './page-context';

/** The base of the older screens' services: it sends actions to the ERP of the current company. */
export class ActionPage extends PageContext {
  constructor(
    page: Page,
    readonly AppCode = 'kvrp',
  ) {
    super(page);
    const protocol = SystemConfig.isUseHttps ? 'https:' : 'http:';
    // The placeholder `{0}` must survive here; `GetPath` replaces it with the host.
    HostRegistry.RegisterPath(AppCode, 'action', `${protocol}//{0}/pages/PageFunRouter.act`);
  }

  ActionPost<T>(act: string, eact?: string | null, data?: unknown, options?: Partial<CallOptions>): Promise<T> {
    const caller = new ActionCaller();
    caller.Path = HostRegistry.GetPath(this.AppCode, 'action', this.CurrentCompanyCode) ?? '';
    return caller.ActionPost<T>(act, eact, data, options);
  }
}
