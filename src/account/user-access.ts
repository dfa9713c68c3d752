import type { CompanyInfo, LoginInfo, LoginState, UserContext, UserContextEx } from '../core/account.types';
import { CookieManager } from '../core/cookie-manager';
import { ports } from '../core/ports';
import { RemoteContext } from '../core/remote-context';
import { isFailedReply } from '../core/response';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { AppEvents } from '../navigation/app-events';
import { LoginApi } from './login-api';
import { isLoginRefused, recordOf } from './login-reply';
import { UserCacheManager } from './user-cache-manager';

/** A server's word on the login counts for three hours. */
const CHECK_VALID_MS = 10_800_000;
/** Rights that didn't come are asked for again after this time, then after twice as long each time. */
const FIRST_RETRY_MS = 5_000;
const LONGEST_RETRY_MS = 80_000;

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
  private rightsRetry: { companyId: number; delay: number; timer: ReturnType<typeof setTimeout> } | null = null;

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

  /** The same by its other name. */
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
    this.cache.setStoredLogin(this.loginInfo);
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
    const login = this.cache.getStoredLogin();
    if (login?.UserContext) this.setLoginInfo(login, false);
    this.userContextEx = this.cache.getUserContextEx();
    const company = this.cache.getCompanyInfo();
    if (company) this.setCompanyInfo(company);
  }

  /**
   * What another tab of the browser has made of the login that this tab knows. "renewed": the same user in the same
   * company has logged in again. "none": somebody has logged out, or is just logging in.
   */
  getSharedLogin(): 'same' | 'renewed' | 'other' | 'none' {
    // A phone has no other tabs, and its system may empty the store while the app runs.
    const shared = SystemConfig.publishEnv === 'h5' && this.getIsLocalLogin() && this.cache.readShared();
    if (!shared) return 'same';
    const userId = Number(shared.login?.UserContext?.UserUnid);
    const companyId = shared.company?.CompanyInfoID ?? null;
    if (userId !== this.getLoginUserUNID() || companyId !== this.CurrentCompanyId) {
      return shared.company ? 'other' : 'none';
    }
    return shared.login?.UserCode === this.loginInfo?.UserCode ? 'same' : 'renewed';
  }

  /** Stores nothing: the other tab may be about to open another company. */
  takeRenewedLogin(): void {
    this.loginInfo = this.cache.readShared()?.login ?? this.loginInfo;
    this.cache.forget();
  }

  /** Forgets the login of this tab for the one that is stored, if any. */
  restoreSharedLogin(): void {
    this.endRightsRetry();
    this.cache.forget();
    this.loginInfo = null;
    this.companyInfo = null;
    this.isCheckedInThisRun = false;
    RemoteContext.Instance.setLoginInfo(null);
    this.restoreLoginInfoFromCache();
  }

  clearLoginInfo(): void {
    this.endRightsRetry();
    CookieManager.Instance.clearAuthCookie();
    this.loginInfo = null;
    this.companyInfo = null;
    this.cache.setStoredLogin(null);
    this.cache.setCheckTime(null);
    this.cache.setCompanyInfo(null);
    this.setUserInfoEx(null);
    this.isCheckedInThisRun = false;
    // The screens of an interrupted visit still belong to its user and company.
    if (!Visit.current.isInterrupted) RemoteContext.Instance.setLoginInfo(null);
  }

  /** This tab gives its login up. One that another tab has stored since stays. */
  dropLogin(): void {
    if (this.getSharedLogin() !== 'same') this.restoreSharedLogin();
    else if (this.getIsLocalLogin()) this.clearLoginInfo();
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
   * "LoadAppFunctionFinished" tells when they have come; when they haven't, they are asked for again after some seconds.
   * The rights stay with the company they were asked for, even when the user has moved on meanwhile.
   */
  async loadUserAccess(force: boolean, isV3: boolean, withFunctions = true): Promise<boolean> {
    const login = this.loginInfo;
    const company = this.CurrentCompanyInfo;
    if (!login?.MobileAPIEncryptUserInfo || !company?.ShortCode) return false;
    const isCurrent = () => this.loginInfo === login && this.CurrentCompanyId === company.CompanyInfoID;
    let isLoaded = false;
    let isComplete = true;

    if (force || !company.orderInfo?.IsWithFunction) {
      isLoaded = true;
      const orders = await LoginApi.Instance.getLoginUserOrderAndFunction(
        login.MobileAPIEncryptUserInfo,
        company.ShortCode,
        withFunctions,
      );
      isComplete = orders !== null;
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
      } else {
        isComplete = false;
      }
    }
    if (!withFunctions || !isCurrent()) return isLoaded;
    if (isComplete) {
      this.endRightsRetry();
      if (isLoaded) this.announceRights();
    } else {
      this.retryRights(company.CompanyInfoID, isV3);
    }
    return isLoaded;
  }

  /** Some rights of the company couldn't be read, and are asked for again. */
  get isMissingRights(): boolean {
    return this.rightsRetry !== null;
  }

  private announceRights(): void {
    AppEvents.Instance.announceLoadAppFunctionFinished({ commond: 'LoadAppFunctionFinished', data: 'finished' });
  }

  /** Says once that rights are missing: tabs and entries without them don't show. */
  private retryRights(companyId: number, isV3: boolean): void {
    const last = this.rightsRetry?.companyId === companyId ? this.rightsRetry : null;
    this.endRightsRetry();
    if (!last) ports.ui?.toast('未能获取您的权限，部分功能暂不显示，稍后将自动重试');
    const delay = last ? Math.min(last.delay * 2, LONGEST_RETRY_MS) : FIRST_RETRY_MS;
    const timer = setTimeout(() => void this.loadUserAccess(false, isV3), delay);
    this.rightsRetry = { companyId, delay, timer };
  }

  private endRightsRetry(): void {
    clearTimeout(this.rightsRetry?.timer);
    this.rightsRetry = null;
  }

  private async loadUserAccessOnLogin(onLogin: boolean): Promise<void> {
    const isV3 = SystemConfig.appCode === 'caiyitongv3';
    const withFunctions = SystemConfig.isNeedLoadFunctionORACOnLogin;
    const companyId = this.CurrentCompanyId;
    const isLoaded = await this.loadUserAccess(onLogin, isV3, withFunctions);
    // The user need not wait for the functions: the home frames read their rights again when these have come.
    if (isLoaded && !withFunctions) void this.loadUserAccess(true, isV3);
    // Without new rights the screens still have to follow those that the company has had before.
    else if ((!isLoaded || this.rightsRetry) && this.CurrentCompanyId === companyId) this.announceRights();
  }

  private keepRights(
    login: LoginInfo,
    companyId: number,
    getRights: (company: CompanyInfo) => Pick<CompanyInfo, 'orderInfo' | 'appActions'>,
  ): void {
    // What is stored may be the login of another tab by now.
    if (this.loginInfo !== login || ['other', 'none'].includes(this.getSharedLogin())) return;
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
