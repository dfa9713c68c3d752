import type { CompanyInfo, LoginInfo, LoginState, UserContext } from '../core/account.types';
import { CookieManager } from '../core/cookie-manager';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { UserSessionCache } from '../core/user-session-cache';
import { ui } from '../framework/ui/ui';
import type { AppService } from '../navigation/app.service';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { PageReuseStrategy, toUrlKey } from '../navigation/page-reuse-strategy';
import { Utility } from '../utility/utility';
import type { AuthManager } from './auth-manager';
import { LoginApi, type LoginType } from './login-api';
import type { ThirdPartAuthData } from './third-part-auth/third-part-auth-data';
import { UserAccess } from './user-access';
import { UserService } from './user.service';

/** Storage keys that begin like this survive every clear but the full one. */
const KEPT_KEYS = [
  'USEDATA',
  'tempbzyh_ThirdPartAuth',
  'tempbzyh_SESSIONID',
  'wechataccount',
  'L0_',
  'tempbzyh_WeComLoginAuth',
];
/** The last one is the page to return to: the sign-in of WeChat leaves it just before the client starts. */
const KEPT_WHILE_LOGGED_IN = [...KEPT_KEYS, 'LoginInfo', 'CompanyInfoList', 'wechatauthback'];

const LONGEST_LEAVING = 5000;
const MOST_DIALOGS = 10;
/** Here nobody has begun anything that he would want to go on with. */
export const LOGIN_SCREENS = /^\/?(?:$|\?|entry|autologin|login|register)/;

/** An account as the login history keeps it. */
export interface HistoryAccount {
  userUNID?: number | string | null;
  userCode?: string | null;
  mobile?: string | null;
}

/** Logs in and out, switches the company and says whether the login still holds. */
export class LoginManager {
  static readonly Instance = new LoginManager();

  private appService!: AppService;
  private auth: AuthManager | null = null;
  /** The check that runs. Who asks meanwhile shares its answer, unless he wants all rights anew and it doesn't. */
  private accessCheck: { isForced: boolean; state: Promise<LoginState> } | null = null;
  private isAlertOpen = false;
  private refusalCheck: Promise<boolean> | null = null;
  /** The servers are still hearing of the last logout. */
  private leaving: Promise<unknown> = Promise.resolve();
  /** Whose visit an ended login has interrupted. The screens stay as he left them until somebody has logged in. */
  private interrupted: WhoIsIn | null = null;

  init(appService: AppService): void {
    this.appService = appService;
  }

  /** The outside account is let go at logout. */
  setAuthManager(auth: AuthManager): void {
    this.auth = auth;
  }

  getLoginUser(): UserContext | null {
    return UserAccess.Instance.getLoginUser();
  }

  getLoginUserId(): number | null {
    return UserAccess.Instance.getLoginUserId();
  }

  getLoginUserName(): string | null {
    return UserAccess.Instance.getLoginUserName();
  }

  getIsLocalLogin(): boolean {
    return UserAccess.Instance.getIsLocalLogin();
  }

  getIsLogin(force = false): Promise<LoginState> {
    return UserAccess.Instance.getIsLogin(force);
  }

  /** User and company. The login record itself is that of `UserAccess`. */
  getLoginInfo(): { UserInfo: UserContext | null; TenantInfo: CompanyInfo | null } {
    return { UserInfo: UserAccess.Instance.getLoginUser(), TenantInfo: UserAccess.Instance.CurrentCompanyInfo };
  }

  // ---- login --------------------------------------------------------------------------------------------------------

  login(
    token: string | null | undefined,
    loginName: string,
    password: string,
    smsCode: string,
    remember: boolean,
    loginType: LoginType = 'pwd',
    thirdPartAuthData: ThirdPartAuthData | null = null,
    silent = false,
  ): Promise<boolean> {
    const getLogin = () =>
      LoginApi.Instance.login(token, loginName, password, smsCode, remember, loginType, thirdPartAuthData);
    return this.doLogin(getLogin, silent);
  }

  /** With an address that a server handed out: after a face check or by the web login. */
  loginByPath(url: string, silent = false): Promise<boolean> {
    return this.doLogin(() => LoginApi.Instance.loginBySSOPath(url), silent);
  }

  private async doLogin(getLogin: () => Promise<LoginInfo | null>, silent: boolean): Promise<boolean> {
    const refuse = (message: string) => {
      if (!silent) ports.ui?.toast(message);
      return false;
    };
    UserAccess.Instance.clearLoginInfo();
    // A late answer to the logout takes the cookie away, also that of the next user.
    await Promise.race([this.leaving, Utility.sleep(LONGEST_LEAVING)]);

    const login = await getLogin();
    if (!login?.UserCode || Number(login.State) === 0) return refuse(login?.ErrMsg || '登录发生错误');

    const result = await LoginApi.Instance.loginToMobileWeb(login);
    if (result?.success !== true) return refuse(result?.ErrMsg || '设置登录结果发生错误');
    UserAccess.Instance.setLoginInfo(result.data ? { ...login, MobileAPIEncryptUserInfo: result.data } : login);

    const context = await LoginApi.Instance.getUserContext();
    if (!context || context.State === 0) {
      UserAccess.Instance.clearLoginInfo();
      return refuse(context?.ErrMsg || '获取登录扩展发生错误');
    }
    UserAccess.Instance.setUserInfoEx(context);
    await this.openCompany();
    UserAccess.Instance.setCheckLoginFromService();
    return true;
  }

  /** What an ended login has interrupted goes on in its own company. */
  private async openCompany(): Promise<void> {
    const access = UserAccess.Instance;
    const { userId, companyId } = this.interrupted ?? {};
    const isMember = access.getUserAllCompany().some(({ CompanyInfoID }) => CompanyInfoID === companyId);
    if (companyId && isMember && userId === access.getLoginUserUNID()) await access.changeCompany(companyId, true);
    else await access.changeCompanyByUserInfoEx();
  }

  /** After a login: where the user goes on. None for another user, who finds nothing of the last one. */
  resumeVisit(): string | null {
    const { interrupted } = this;
    if (!interrupted) return null;
    this.interrupted = null;
    const { userId, companyId } = getWhoIsIn();
    const isSame = interrupted.userId === userId && interrupted.companyId === companyId;
    if (!isSame) this.appService.removeSubscribeOnLoginOut();
    const url = this.appService.PageNavigate.endInterruption(isSame);
    return isSame && url && !LOGIN_SCREENS.test(url) ? url : null;
  }

  // ---- logout -------------------------------------------------------------------------------------------------------

  /** Leaves at once, and tells the servers afterwards. The account is what the login screen offers next time. */
  async execLoginOut(
    gotoLogin: boolean,
    account: HistoryAccount | null,
    clearAll: boolean,
    hideIndicator: boolean,
  ): Promise<true> {
    this.leaving = this.tellServers(CookieManager.Instance.getAuthCookie());
    this.interrupted = null;
    PageReuseStrategy.deleteRouteSnapshotALL();
    this.appService.removeSubscribeOnLoginOut();
    this.forgetUser(account, clearAll);
    if (hideIndicator) ports.ui?.hideIndicator();
    if (gotoLogin) this.gotoLogin();
    return true;
  }

  private async tellServers(authCookie: string | null): Promise<void> {
    await this.auth?.unbind();
    await LoginApi.Instance.loginout(authCookie);
  }

  private forgetUser(account: HistoryAccount | null, clearAll: boolean): void {
    this.clearCache(true, clearAll);
    if (account) this.setLocalHistoryLoginAccount(account);
    this.appService.stopTimeoutGetMsgSummary();
    UserAccess.Instance.clearLoginInfo();
    void this.appService.MsgPush?.removeWhenLoginout();
  }

  private gotoLogin(): void {
    NavigationTaskQueue.Instance.navigateByUrl(SystemConfig.isShowLoginByPhone ? '/loginmobile' : '/login');
  }

  setLocalHistoryLoginAccount({ userUNID, userCode, mobile }: HistoryAccount): void {
    if (userUNID && userCode) UserService.Instance.setLocalHistoryLoginAccount(userUNID, userCode, mobile ?? '');
  }

  /** Removes what was stored for a user or a company; with `clearAll` everything. */
  clearCache(atLogout: boolean, clearAll: boolean): void {
    try {
      if (atLogout) UserSessionCache.Instance.clear();
      if (clearAll) {
        sessionStorage.clear();
        localStorage.clear();
        return;
      }
      const kept = atLogout ? KEPT_KEYS : KEPT_WHILE_LOGGED_IN;
      for (const store of [localStorage, sessionStorage]) {
        for (const key of Object.keys(store)) {
          if (!kept.some((prefix) => key.startsWith(prefix))) store.removeItem(key);
        }
      }
    } catch (error) {
      console.error('清理缓存发生异常', error);
    }
  }

  // ---- company and rights -------------------------------------------------------------------------------------------

  /** Answers before the switch is done; the mission "companychanged" tells when it is. */
  async changeCompany(company: CompanyInfo, onLogin: boolean): Promise<true> {
    void this.openOtherCompany(company, onLogin);
    return true;
  }

  /** For a switch on any screen: also what is shown belongs to the old company. Ends with the switch. */
  leaveForCompany(company: CompanyInfo): Promise<void> {
    const isDone = this.openOtherCompany(company, true);
    PageReuseStrategy.deleteCurRouteSnapshotByKey(toUrlKey(this.appService.getPageNavigatePath()));
    return isDone;
  }

  private async openOtherCompany(company: CompanyInfo, onLogin: boolean): Promise<void> {
    this.forgetScreens();
    await UserAccess.Instance.changeCompany(company.CompanyInfoID, onLogin);
    if (UserAccess.Instance.CurrentCompanyId !== company.CompanyInfoID) return;
    void this.appService.freshMsgSummary(true, true, 'selectedcompany');
    this.appService.announceMission({ commond: 'companychanged', data: company });
  }

  afterRefreshAccess(): void {
    this.forgetScreens();
    void this.appService.freshMsgSummary(true, true, 'selectedcompany');
  }

  /** What the screens show and keep belongs to the old company or the old rights. */
  private forgetScreens(): void {
    PageReuseStrategy.deleteRouteSnapshotALL();
    this.clearCache(false, false);
    this.appService.removeSubscribeOnChangeCompany();
  }

  // ---- does the login still hold? -----------------------------------------------------------------------------------

  getIsLoginByEntryApp(): boolean {
    UserAccess.Instance.restoreLoginInfoFromCache();
    return UserAccess.Instance.getIsLocalLogin();
  }

  /** Asks the server only about a login that has grown too old. */
  async getIsLoginByPageRouter(alertOnFail: boolean): Promise<boolean> {
    UserAccess.Instance.restoreLoginInfoFromCache();
    if (!UserAccess.Instance.checkIsLocalLoginTimeout()) return true;
    const { isLogin } = await new Promise<LoginState>((resolve) =>
      this.getIsLoginByBeforeLoadNeedAuthData(resolve, true, alertOnFail),
    );
    if (!isLogin) {
      console.log('本地登录已超时，且服务端登录也已超时，清理登录信息');
      UserAccess.Instance.clearLoginInfo();
    }
    return isLogin;
  }

  /**
   * Checks the login and loads the rights that are missing, all of them when forced. A login that is gone leads to
   * the login screen, unless the caller wants to hear of it.
   */
  async getIsLoginByBeforeLoadNeedAuthData(
    callback: (state: LoginState) => void,
    force = false,
    alertOnFail = true,
  ): Promise<void> {
    const last = getWhoIsIn();
    const state = await this.shareCheck(force);
    if (state.isLogin || !alertOnFail) callback(state);
    else this.alertLoginOver(last);
  }

  /** All who are refused at the same time share one question. */
  checkAfterRefusal(): Promise<boolean> {
    return (this.refusalCheck ??= this.askAfterRefusal().finally(() => (this.refusalCheck = null)));
  }

  private async askAfterRefusal(): Promise<boolean> {
    const last = getWhoIsIn();
    const { isLogin, isCheckFromService } = await UserAccess.Instance.getIsLogin(true);
    if (!isLogin && last.userId) this.alertLoginOver(last);
    return isLogin && isCheckFromService;
  }

  /** Another tab of the browser has logged out. */
  onLoginGone(): void {
    this.alertLoginOver(getWhoIsIn());
  }

  private shareCheck(isForced: boolean): Promise<LoginState> {
    const running = this.accessCheck;
    if (running && (running.isForced || !isForced)) return running.state;
    const ask = () => this.checkAccess(isForced);
    const check = { isForced, state: running ? running.state.then(ask, ask) : ask() };
    this.accessCheck = check;
    const end = () => this.accessCheck === check && (this.accessCheck = null);
    void check.state.then(end, end);
    return check.state;
  }

  private async checkAccess(force: boolean): Promise<LoginState> {
    const state = await UserAccess.Instance.getIsLogin(force);
    if (state.isLogin) await UserAccess.Instance.loadUserAccess(force, SystemConfig.appCode === 'caiyitongv3');
    return state;
  }

  /** Nothing of the visit is dropped: the user goes on with it after the login. */
  private alertLoginOver(last: WhoIsIn): void {
    if (this.isAlertOpen) return;
    this.isAlertOpen = true;
    ports.ui?.alert('登录已失效,请重新登录', () => {
      this.isAlertOpen = false;
      // What the screen has said about its refused requests meanwhile is said already.
      for (let count = 0; count < MOST_DIALOGS && ui.dismissModal(); count++);
      // Somebody may have logged in again in another tab of the browser.
      UserAccess.Instance.restoreSharedLogin();
      if (this.getIsLocalLogin()) {
        if (getWhoIsIn().userId !== last.userId) location.replace(new URL('loginsuc', document.baseURI));
        return;
      }
      if (last.userId) {
        this.interrupted = last;
        this.appService.PageNavigate.interrupt();
      }
      this.forgetUser(last.account, false);
      this.gotoLogin();
    });
  }
}

interface WhoIsIn {
  userId: number | null;
  companyId: number | null;
  account: HistoryAccount | null;
}

function getWhoIsIn(): WhoIsIn {
  const user = UserAccess.Instance.getLoginUser();
  return {
    userId: UserAccess.Instance.getLoginUserUNID(),
    companyId: UserAccess.Instance.CurrentCompanyId,
    account: user && { userUNID: user.UserUnid, userCode: user.LoginName, mobile: user.HandPhone },
  };
}
