import { AppEvents } from '../core/app-events';
import { CookieManager } from '../core/cookie-manager';
import { RemoteContext } from '../core/remote-context';
import { isFailedReply } from '../core/response';
import { SystemConfig } from '../core/system-config';
import type { CompanyInfo, LoginInfo, LoginState, UserContext, UserContextEx } from './account.types';
import { LoginApi } from './login-api';
import { isLoginRefused, recordOf } from './login-reply';
import { UserCacheManager } from './user-cache-manager';

/** A server's word on the login counts for three hours. */
const CHECK_VALID_MS = 10_800_000;

const NO_COMPANY: Readonly<CompanyInfo> = {
  CompanyInfoID: 0,
  CompanyLogoID: 0,
  CompanyName: '',
  ShortCode: '',
  ShortName: '',
  orderInfo: null,
  appActions: null,
};

/** Who is logged in, for which company, and what the user may do there. */
export class UserAccess {
  static readonly Instance = new UserAccess();

  private readonly cache = new UserCacheManager();
  private loginInfo: LoginInfo | null = null;
  private userContextEx: UserContextEx | null = null;
  private companyInfo: CompanyInfo | null = null;
  private isCheckedInThisRun = false;

  // ---- who ----------------------------------------------------------------------------------------------------------

  getIsLocalLogin(): boolean {
    return Number(this.loginInfo?.UserContext?.UserUnid) > 0;
  }

  getLoginInfo(): LoginInfo | null {
    return this.loginInfo;
  }

  getLoginUser(): UserContext | null {
    return this.loginInfo?.UserContext ?? null;
  }

  getLoginUserUNID(): number | null {
    return Number(this.getLoginUser()?.UserUnid) || null;
  }

  getLoginUserId(): number | null {
    return this.getLoginUserUNID();
  }

  getLoginUserName(): string | null {
    const user = this.getLoginUser();
    return user && (user.TrueName || user.UserName || null);
  }

  /** The login token. */
  getLocalUserToken(): string | null {
    return this.loginInfo?.UserCode ?? null;
  }

  getMobileAPIEncryptUserInfo(): string | null {
    const ticket = this.loginInfo?.MobileAPIEncryptUserInfo;
    if (!ticket) console.warn('登录信息中没有MobileAPIEncryptUserInfo');
    return ticket || null;
  }

  get CurrentCompanyInfo(): CompanyInfo | null {
    return this.getIsLocalLogin() ? this.companyInfo : null;
  }

  get CurrentCompanyId(): number | null {
    return this.CurrentCompanyInfo?.CompanyInfoID ?? null;
  }

  get CurrentCompanyCode(): string {
    return this.CurrentCompanyInfo?.ShortCode ?? '';
  }

  get UserContextEx(): UserContextEx | null {
    return this.userContextEx;
  }

  getUserAllCompany(): CompanyInfo[] {
    return this.userContextEx?.ContextJosn ?? [];
  }

  // ---- taking and dropping a login ----------------------------------------------------------------------------------

  setLoginInfo(login: LoginInfo, stamp = true): void {
    const user = login?.UserContext;
    if (!login?.UserCode || !(Number(user?.UserUnid) >= 1)) return;
    CookieManager.Instance.setOrvelAuthCookie(login.UserCode);
    this.loginInfo = stamp ? { ...login, LoginInfoCreateTime: Date.now() } : login;
    this.cache.setLoginInfo(this.loginInfo);
    RemoteContext.Instance.setLoginInfo({
      UserUNID: Number(user.UserUnid),
      UserName: user.TrueName || user.UserName || '',
      OrderAppInfo: null,
      CurCompanyCode: null,
    });
  }

  setUserInfoEx(context: UserContextEx | null): void {
    this.userContextEx = context;
    this.cache.setUserContextEx(context);
  }

  setCompanyInfo(company: CompanyInfo | null): void {
    this.companyInfo = company;
    this.cache.setCompanyInfo(company);
    RemoteContext.Instance.setLoginCompanyCode(this.CurrentCompanyCode);
    // Also when nothing is known yet: the order codes of the last company would lead to its hosts.
    RemoteContext.Instance.setOrderAppInfo(company?.orderInfo?.OrderInfo ?? null);
  }

  /** Brings back the login of an earlier run. Asks no server. */
  restoreLoginInfoFromCache(): void {
    if (this.getIsLocalLogin()) return;
    const login = this.cache.getLoginInfo();
    if (login?.UserContext) this.setLoginInfo(login, false);
    this.userContextEx = this.cache.getUserContextEx();
    const company = this.cache.getCompanyInfo();
    if (company) this.setCompanyInfo(company);
  }

  clearLoginInfo(): void {
    CookieManager.Instance.clearAuthCookie();
    this.loginInfo = null;
    RemoteContext.Instance.setLoginInfo(null);
    this.cache.setLoginInfo(null);
    this.cache.setCheckTime(null);
    this.setUserInfoEx(null);
    this.setCompanyInfo(null);
    this.isCheckedInThisRun = false;
  }

  // ---- does the login still hold? -----------------------------------------------------------------------------------

  checkIsLocalLoginTimeout(): boolean {
    const created = this.getIsLocalLogin() && this.loginInfo?.LoginInfoCreateTime;
    if (!created) return true;
    const end = new Date(created);
    end.setDate(end.getDate() + SystemConfig.loginTimoutDays);
    const isTimeout = end.getTime() < Date.now();
    if (isTimeout) console.log('本地登录信息已超时');
    return isTimeout;
  }

  getIsNeedCheckLoginFromService(): boolean {
    return !this.isCheckedInThisRun || Date.now() - (this.cache.getCheckTime() ?? 0) >= CHECK_VALID_MS;
  }

  getIsCheckLoginFromService(): boolean {
    return this.isCheckedInThisRun;
  }

  setCheckLoginFromService(): void {
    this.cache.setCheckTime(Date.now());
    this.isCheckedInThisRun = true;
  }

  clearCheckLoginFromService(): void {
    this.cache.setCheckTime(null);
    this.isCheckedInThisRun = false;
  }

  /** Asks the server at most every three hours, or when forced. Only a word of the server ends a login. */
  async getIsLogin(force = false): Promise<LoginState> {
    const login = this.loginInfo;
    if (!login || !this.getIsLocalLogin()) return { isLogin: false, isCheckFromService: false };
    if (!force && !this.getIsNeedCheckLoginFromService()) return { isLogin: true, isCheckFromService: false };

    const reply = await LoginApi.Instance.checkLoginByToken(login.UserCode);
    // Somebody logged in or out while the server was thinking; its answer is about a login that is gone.
    if (this.loginInfo !== login) return { isLogin: this.getIsLocalLogin(), isCheckFromService: false };
    const answer = isFailedReply(reply) ? null : recordOf(reply);
    if (!answer && !isLoginRefused(reply) && !this.checkIsLocalLoginTimeout()) {
      return { isLogin: true, isCheckFromService: false };
    }
    const serverUserId = Number(answer?.UserContext?.UserUnid);
    const isLogin = serverUserId > 0 && serverUserId === this.getLoginUserUNID();
    if (isLogin) this.setCheckLoginFromService();
    else this.clearLoginInfo();
    return { isLogin, isCheckFromService: true };
  }

  // ---- companies and their rights -----------------------------------------------------------------------------------

  async changeCompany(companyId: number, onLogin = false): Promise<void> {
    if (!companyId || companyId === this.CurrentCompanyId) return;
    const company = this.getUserAllCompany().find(({ CompanyInfoID }) => CompanyInfoID === companyId);
    this.setCompanyInfo(company ?? { ...NO_COMPANY });
    await this.loadUserAccessOnLogin(onLogin);
  }

  /** Opens the company that the portal names for this user. */
  async changeCompanyByUserInfoEx(): Promise<void> {
    const companyId = parseInt(String(this.userContextEx?.exContextJosn ?? ''), 10);
    if (companyId) await this.changeCompany(companyId, true);
  }

  /**
   * Loads the rights of the current company: what is missing, or everything when forced. True when it had to ask.
   * The rights stay with the company they were asked for, even when the user has moved on meanwhile.
   */
  async loadUserAccess(force: boolean, isV3: boolean, withFunctions = true): Promise<boolean> {
    const login = this.loginInfo;
    const company = this.CurrentCompanyInfo;
    if (!login?.MobileAPIEncryptUserInfo || !company?.ShortCode) return false;
    const isCurrent = () => this.loginInfo === login && this.CurrentCompanyId === company.CompanyInfoID;
    let isLoaded = false;

    if (force || !company.orderInfo?.IsWithFunction) {
      isLoaded = true;
      const orders = await LoginApi.Instance.getLoginUserOrderAndFunction(
        login.MobileAPIEncryptUserInfo,
        company.ShortCode,
        withFunctions,
      );
      this.keepRights(login, company.CompanyInfoID, ({ orderInfo }) => ({
        // Without an answer the company keeps its rights, and the next check asks again.
        orderInfo: { IsWithFunction: orders !== null, OrderInfo: orders ?? orderInfo?.OrderInfo ?? [] },
      }));
    }
    // The host of the action codes comes from the orders of the current company.
    if (isV3 && withFunctions && (force || !company.appActions?.['kvrp3']) && isCurrent()) {
      isLoaded = true;
      const kvrp3 = await LoginApi.Instance.getKVRP3AccessActions(company.ShortCode);
      if (kvrp3) {
        this.keepRights(login, company.CompanyInfoID, ({ appActions }) => ({ appActions: { ...appActions, kvrp3 } }));
      }
    }
    return isLoaded;
  }

  private async loadUserAccessOnLogin(onLogin: boolean): Promise<void> {
    const isV3 = SystemConfig.appCode === 'caiyitongv3';
    const withFunctions = SystemConfig.isNeedLoadFunctionORACOnLogin;
    const login = this.loginInfo;
    const companyId = this.CurrentCompanyId;
    const announce = () => {
      if (this.loginInfo !== login || this.CurrentCompanyId !== companyId) return;
      AppEvents.Instance.announceLoadAppFunctionFinished({ commond: 'LoadAppFunctionFinished', data: 'finished' });
    };

    const isLoaded = await this.loadUserAccess(onLogin, isV3, withFunctions);
    if (withFunctions) {
      if (onLogin) announce();
    } else if (isLoaded) {
      // The user need not wait for the functions: the home frames read their rights again when these have come.
      void this.loadUserAccess(true, isV3).then(announce);
    }
  }

  private keepRights(
    login: LoginInfo,
    companyId: number,
    getRights: (company: CompanyInfo) => Pick<CompanyInfo, 'orderInfo' | 'appActions'>,
  ): void {
    if (this.loginInfo !== login) return;
    const renew = (company: CompanyInfo) =>
      company.CompanyInfoID === companyId ? { ...company, ...getRights(company) } : company;
    if (this.userContextEx) {
      this.setUserInfoEx({ ...this.userContextEx, ContextJosn: this.getUserAllCompany().map(renew) });
    }
    if (this.companyInfo?.CompanyInfoID === companyId) this.setCompanyInfo(renew(this.companyInfo));
  }

  /**
   * Has the company ordered the application and, with a function code, does the user hold that function?
   * The portal sends its codes in lower case; they are compared as they came.
   */
  checkUserFunctionAuth(appCode: string, functionCode?: string | null, negate = false): boolean {
    const orders = this.CurrentCompanyInfo?.orderInfo?.OrderInfo;
    if (!appCode || !orders?.length) return false;
    const app = appCode.trim().toLowerCase();
    const code = functionCode?.trim().toLowerCase();
    const isGranted = orders.some(
      ({ AppCode, Functions }) => AppCode === app && (!code || Boolean(Functions?.includes(code))),
    );
    return isGranted !== negate;
  }

  /** Unlike function codes, action codes keep their letter case. */
  checkUserActionAuth(appCode: string, actionCode: string): boolean {
    if (!appCode || !actionCode) return false;
    const actions = this.CurrentCompanyInfo?.appActions?.[appCode.trim().toLowerCase()];
    return Boolean(actions?.includes(actionCode));
  }
}
