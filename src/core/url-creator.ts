import { StringUtil } from '../utility/string-util';
import type { SimpleLoginInfo } from './remote-context';
import { SystemConfig } from './system-config';

/** One template for everybody, or one per company code beside "default". */
export type HostMap = Record<string, string | Record<string, string>>;

/** Finds the host of a service for the current company and builds the request URLs. */
export class UrlCreator {
  constructor(
    private readonly getLoginInfo: () => SimpleLoginInfo | null,
    private readonly hosts: HostMap = (globalThis as { ExternalHost?: HostMap }).ExternalHost ?? {},
  ) {}

  get CurrentCompanyCode(): string {
    const login = this.getLoginInfo();
    return login?.CurTempCompanyCode || login?.CurCompanyCode || 'nonecompanyid';
  }

  /** The host as the host map writes it, with its own scheme; "unknow" when the map has none. */
  GetHost(hostKey: string, companyCode?: string | null, orderCode?: string | null): string {
    const key = (hostKey ?? '').toLowerCase();
    const company = (companyCode || this.CurrentCompanyCode).trim().toLowerCase();
    const entry = this.hosts[key];
    const template = typeof entry === 'object' ? (entry[company] ?? entry['default']) : entry;
    if (!template) {
      console.error(`GetHost unknow category=${key} companyCode=${company}`);
      return 'unknow';
    }
    // Only the first placeholder that occurs is filled.
    const values: [string, () => string][] = [
      ['{companycode}', () => company],
      ['{ordercode}', () => orderCode || this.findOrderCode(key)],
      ['{baseapihost}', () => SystemConfig.baseApiHost],
      ['{apihost}', () => SystemConfig.apiHost],
      ['{tenant}', () => ''],
    ];
    const found = values.find(([placeholder]) => template.includes(placeholder));
    return found ? StringUtil.replaceAll(template, found[0], found[1]()) : template;
  }

  GetRemoteHost(
    hostKey: string,
    companyCode?: string | null,
    useHttps?: boolean | null,
    orderCode?: string | null,
  ): string {
    return this.getHostWithScheme(this.GetHost(hostKey, companyCode, orderCode), useHttps);
  }

  /** A host that names its scheme keeps it. */
  getHostWithScheme(host: string, useHttps?: boolean | null): string {
    if (!host) return host;
    const lower = host.toLowerCase();
    const scheme = (useHttps ?? SystemConfig.isUseHttps) ? 'https' : 'http';
    return /^(http|\/\/)/.test(lower) ? lower : `${scheme}://${lower}`;
  }

  getUrl(host: string, path: string, query?: string | null, addTimeStamp = true, useHttps?: boolean | null): string {
    let url = `${this.getHostWithScheme(host, useHttps)}${path}?rt=fromApp`;
    if (query?.trim()) url += `&${query.trim()}`;
    if (addTimeStamp) url += `&tsmp=${Date.now()}`;
    return `${url}&remote=${SystemConfig.webRoot}`;
  }

  private findOrderCode(key: string): string {
    const orders = this.getLoginInfo()?.OrderAppInfo ?? [];
    return orders.find((order) => order.AppCode?.trim().toLowerCase() === key)?.OrderCode ?? '';
  }
}
