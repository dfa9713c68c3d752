import { Formatter } from '../../utility/formatter';
import { ports } from '../ports';
import { SystemConfig } from '../system-config';

/** {0} stands for the company code; the platform's domain follows. */
const HOST_TEMPLATES: Record<string, string> = {
  oa: '{0}kvoa-oa',
  kvrp: '{0}kvrp-kvrp',
  fvnt: '{0}fvnt-fvnt',
};

/** Where the older services stand: each company has host names of its own. */
export class HostRegistry {
  /** App code and path name to the path's template. */
  private static readonly paths = new Map<string, string>();

  static GetHost(appCode: string, companyCode?: string): string {
    const company = companyCode || ports.login?.CurrentCompanyCode || '';
    return Formatter.Format(HostRegistry.template(appCode, company), company);
  }

  static RegisterPath(appCode: string, pathName: string, template: string): void {
    HostRegistry.paths.set(`${appCode}/${pathName}`, template);
  }

  /** The registered path on the company's host; none when nobody registered it. */
  static GetPath(appCode: string, pathName: string, companyCode?: string): string | null {
    const template = HostRegistry.paths.get(`${appCode}/${pathName}`);
    return template ? Formatter.Format(template, HostRegistry.GetHost(appCode, companyCode)) : null;
  }

  private static template(appCode: string, company: string): string {
    // Companies whose trade ERP runs on a domain of their own stand in the configuration scripts.
    const { ExternalDomain } = globalThis as { ExternalDomain?: Record<string, string> };
    const ownDomain = appCode === 'kvrp' && ExternalDomain?.[company.toLowerCase()];
    return ownDomain ? `{0}kvrp.kvrp.${ownDomain}` : `${HOST_TEMPLATES[appCode] ?? '{0}'}.${SystemConfig.bizBaseHost}`;
  }
}
