import { ApiBase } from './api-base';

/** Settings of each company, for as long as the app runs. */
export class UserSessionCache extends ApiBase {
  static readonly Instance = new UserSessionCache();
  protected override cacheKeyPrefix = 'uscyb6tT0';

  /** Company codes to values, by the value's name. */
  private readonly values = new Map<string, Map<string, unknown>>();

  /** Keeps the value for the current company. Without one there is nobody to keep it for. */
  setValue(name: string, value: unknown): void {
    const company = this.LoginUserCompanyCode;
    if (!company) return;
    const byCompany = this.values.get(name) ?? new Map<string, unknown>();
    this.values.set(name, byCompany.set(company, value));
  }

  /** The fallback counts only as long as no company has the value. */
  getValue<T>(name: string, fallback: T | null = null): T | null | undefined {
    const company = this.LoginUserCompanyCode;
    const byCompany = this.values.get(name);
    return company && byCompany ? (byCompany.get(company) as T | undefined) : fallback;
  }

  setBizSystemConfig(config: unknown): void {
    this.setValue('BizSystemConfig', config);
  }

  getBizSystemConfig<T>(fallback: T | null = null): T | null | undefined {
    return this.getValue('BizSystemConfig', fallback);
  }

  setDocSystemConfig(config: unknown): void {
    this.setValue('DocSystemConfig', config);
  }

  getDocSystemConfig<T>(fallback: T | null = null): T | null | undefined {
    return this.getValue('DocSystemConfig', fallback);
  }

  clear(): void {
    this.values.clear();
  }
}
