import type { CompanyInfo, LoginInfo, LoginState, UserContext } from '../core/account.types';
import { CookieManager } from '../core/cookie-manager';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import type { ModalHandle } from '../core/ui-kit';
import { UserSessionCache } from '../core/user-session-cache';
import { Span, Visit } from '../core/visit';
import type { AppService } from '../navigation/app.service';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { PageReuseStrategy } from '../navigation/page-reuse-strategy';
import { LOGIN_SCREENS, Road } from '../navigation/road';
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
/** What the screen was opened with that a reload of the page brings back. */
const HANDED_OVER = /^tempbzyh_|_oaversion$/;

const LONGEST_LEAVING = 5000;
const LOGIN_PAGE = SystemConfig.isShowLoginByPhone ? '/loginmobile' : '/login';

/** A login that is under way. Its end is that it was given up. */
class LoginAttempt extends Span {
  /** The user is in, and the next screen is on its way. */
  isIn = false;
}

/** An account as the login history keeps it. */
export interface HistoryAccount {
  userUNID?: number | string | null;
  userCode?: string | null;
  mobile?: string | null;
}

/**
 * Logs in and out, switches the company and says whether the login still holds. With each of these a visit begins, is
 * interrupted, goes on or ends: see `Visit`.
 */
export class LoginManager {
  static readonly Instance = new LoginManager();

  private appService!: AppService;
  private auth: AuthManager | null = null;
  /** The check that runs. Who asks meanwhile shares its answer, unless he wants all rights anew and it doesn't. */
  private readonly accessCheck = Visit.own<{ isForced: boolean; state: Promise<LoginState> } | null>(() => null);
  private refusalCheck: Promise<boolean> | null = null;
  /** It says that the login is over. */
  private readonly alert = Visit.own<ModalHandle | null>(() => null);
  private attempt: LoginAttempt | null = null;
  /** The servers are still hearing of the last logout. */
  private leaving: Promise<unknown> = Promise.resolve();
  /** Whose visit an ended login has interrupted. His screens stay as he left them until somebody has logged in. */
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

  /** Only a word of the server ends a login. Nothing of the visit is dropped by that: it waits for its user. */
  async getIsLogin(force = false): Promise<LoginState> {
    const state = await UserAccess.Instance.getIsLogin(force);
    if (state.isCheckFromService && !state.isLogin) {
      this.interrupt();
      UserAccess.Instance.clearLoginInfo();
    }
    return state;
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

  /**
   * One login, from the tap until the next screen is there. What is pressed meanwhile does nothing. Back gives it up, as does
   * every other way to leave the screen: then the answer is null, and what the login still waits for never comes.
   */
  async enter<T>(act: (attempt: Span) => Promise<T>): Promise<T | null> {
    if (this.attempt) return null;
    const attempt = (this.attempt = LoginApi.Instance.lastAttempt = new LoginAttempt());
    try {
      return await attempt.outlive(act(attempt));
    } finally {
      if (this.attempt === attempt) this.attempt = null;
    }
  }

  /** False when none is under way. */
  giveUpLogin(): boolean {
    const { attempt } = this;
    this.attempt = null;
    attempt?.end();
    return attempt !== null;
  }

  /** The login itself leads to another screen, too, once the user is in. */
  onLeave(url: string): void {
    if (!this.attempt?.isIn || LOGIN_SCREENS.test(url)) this.giveUpLogin();
  }

  /** Within the login that a screen has begun, or as one by itself. */
  private async doLogin(getLogin: () => Promise<LoginInfo | null>, silent: boolean): Promise<boolean> {
    const { attempt } = this;
    if (!attempt) return (await this.enter(() => this.doLogin(getLogin, silent))) === true;
    UserAccess.Instance.clearLoginInfo();
    attempt.signal.addEventListener('abort', () => {
      this.appService.stopTimeoutGetMsgSummary();
      UserAccess.Instance.dropLogin();
    });
    // A late answer to the logout takes the cookie away, also that of the next user.
    await attempt.keep(Promise.race([this.leaving, Utility.sleep(LONGEST_LEAVING)]));
    const failure = await attempt.keep(this.tryLogin(getLogin));
    if (failure) {
      if (!silent) ports.ui?.toast(failure);
      return false;
    }
    if (!this.isBack) this.beginVisit();
    attempt.isIn = true;
    return true;
  }

  /** The empty text for a user who is in. */
  private async tryLogin(getLogin: () => Promise<LoginInfo | null>): Promise<string> {
    const login = await getLogin();
    if (!login?.UserCode || Number(login.State) === 0) return login?.ErrMsg || '登录发生错误';

    const result = await LoginApi.Instance.loginToMobileWeb(login);
    if (result?.success !== true) return result?.ErrMsg || '设置登录结果发生错误';
    UserAccess.Instance.setLoginInfo(result.data ? { ...login, MobileAPIEncryptUserInfo: result.data } : login);

    const context = await LoginApi.Instance.getUserContext();
    if (!context || context.State === 0) {
      UserAccess.Instance.clearLoginInfo();
      return context?.ErrMsg || '获取登录扩展发生错误';
    }
    UserAccess.Instance.setUserInfoEx(context);
    await LoginApi.Instance.lastAttempt.keep(this.openCompany());
    UserAccess.Instance.setCheckLoginFromService();
    return '';
  }

  /** What an ended login has interrupted goes on in its own company. */
  private async openCompany(): Promise<void> {
    const access = UserAccess.Instance;
    const { userId, companyId } = this.interrupted ?? {};
    const isMember = access.getUserAllCompany().some(({ CompanyInfoID }) => CompanyInfoID === companyId);
    if (companyId && isMember && userId === access.getLoginUserUNID()) await access.changeCompany(companyId, true);
    else await access.changeCompanyByUserInfoEx();
  }

  // ---- visits -------------------------------------------------------------------------------------------------------

  /** Nothing of the visit is dropped: the user goes on with it after the login. */
  private interrupt(): void {
    this.interrupted ??= getWhoIsIn();
    Visit.current.interrupt();
  }

  /** The user whom an ended login has interrupted is there again, in the same company. */
  private get isBack(): boolean {
    const { userId, companyId } = getWhoIsIn();
    return this.interrupted?.userId === userId && this.interrupted?.companyId === companyId;
  }

  /** Where he goes on; null for everybody else. What was waiting for him does so once `goOn` is called. */
  getWayBack(): string | null {
    if (!this.interrupted) return null;
    const url = this.isBack ? Road.current.interruptedAt : null;
    if (url && !LOGIN_SCREENS.test(url)) return url;
    this.beginVisit();
    return null;
  }

  goOn(): void {
    this.interrupted = null;
    // He may have logged in again in another tab of the browser.
    if (this.alert.value) ports.ui?.closeModal(this.alert.value);
    this.alert.value = null;
    Visit.current.resume();
  }

  /** Another user or another company, who finds nothing of the last one. */
  private beginVisit(): void {
    this.interrupted = null;
    this.appService.removeSubscribeOnLoginOut();
    PageReuseStrategy.deleteRouteSnapshotALL();
    Visit.begin();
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
    // First the screens: what they do at their end still belongs to the old visit.
    this.appService.PageNavigate.endScreens(gotoLogin ? LOGIN_PAGE : undefined);
    this.beginVisit();
    this.forgetUser(account, clearAll);
    if (hideIndicator) ports.ui?.hideIndicator();
    this.appService.PageNavigate.beginScreens();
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

  setLocalHistoryLoginAccount({ userUNID, userCode, mobile }: HistoryAccount): void {
    if (userUNID && userCode) UserService.Instance.setLocalHistoryLoginAccount(userUNID, userCode, mobile ?? '');
  }

  /** What the last run has cached may be older than what the servers know now. */
  clearOldCache(): void {
    this.clearCache(false, false, HANDED_OVER);
  }

  /** Removes what was stored for a user or a company; with `clearAll` everything. */
  clearCache(atLogout: boolean, clearAll: boolean, alsoKept?: RegExp): void {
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
          if (!kept.some((prefix) => key.startsWith(prefix)) && !alsoKept?.test(key)) store.removeItem(key);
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

  /** The address is where the user goes on in the other company. Without one he stays where he is. */
  async openOtherCompany(
    company: CompanyInfo,
    onLogin: boolean,
    url = this.appService.PageNavigate.url,
  ): Promise<void> {
    const access = UserAccess.Instance;
    // The login may have ended while its user was asked. He comes back to where he was.
    if (Visit.current.isInterrupted) return;
    this.forgetScreens(url);
    Visit.begin();
    const isDone = access.changeCompany(company.CompanyInfoID, onLogin);
    // Its services have no addresses before the orders of the company are known.
    if (!access.CurrentCompanyInfo?.orderInfo?.OrderInfo.length) await isDone;
    if (access.CurrentCompanyId !== company.CompanyInfoID) return;
    this.appService.PageNavigate.beginScreens();
    await isDone;
    if (access.CurrentCompanyId !== company.CompanyInfoID) return;
    void this.appService.freshMsgSummary(true, true, 'selectedcompany');
    this.appService.announceMission({ commond: 'companychanged', data: company });
  }

  /** What the screens show and keep belongs to the old rights. */
  afterRefreshAccess(): void {
    this.forgetScreens();
    this.appService.PageNavigate.beginScreens();
    void this.appService.freshMsgSummary(true, true, 'selectedcompany');
  }

  /** What the screens show and keep belongs to the old company or the old rights. */
  private forgetScreens(nextUrl?: string): void {
    this.appService.PageNavigate.endScreens(nextUrl);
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
    const { current: visit } = Visit;
    const state = await this.shareCheck(force);
    if (!alertOnFail) callback(state);
    else if (state.isLogin) visit.bind(callback)(state);
    else if (!visit.isOver) this.alertLoginOver();
  }

  /** All who are refused at the same time share one question. True when they may ask again, which nobody does before the login. */
  async checkAfterRefusal(isForGuests = false): Promise<boolean> {
    if (!isForGuests) return (this.refusalCheck ??= this.askAfterRefusal().finally(() => (this.refusalCheck = null)));
    // He hears of an ended login when he needs one.
    const { isLogin, isCheckFromService } = await UserAccess.Instance.getIsLogin(true);
    return isLogin && isCheckFromService;
  }

  private async askAfterRefusal(): Promise<boolean> {
    const { current: visit } = Visit;
    const { isLogin, isCheckFromService } = await this.getIsLogin(true);
    if (!isLogin && !visit.isOver) this.alertLoginOver();
    return isCheckFromService;
  }

  /** Another tab of the browser has logged out, or is about to log in. */
  onLoginGone(): void {
    this.interrupt();
  }

  private shareCheck(isForced: boolean): Promise<LoginState> {
    const { accessCheck } = this;
    const running = accessCheck.value;
    if (running && (running.isForced || !isForced)) return running.state;
    const ask = () => this.checkAccess(isForced);
    const check = { isForced, state: running ? running.state.then(ask, ask) : ask() };
    accessCheck.value = check;
    const end = () => accessCheck.value === check && (accessCheck.value = null);
    void check.state.then(end, end);
    return check.state;
  }

  private async checkAccess(force: boolean): Promise<LoginState> {
    const state = await this.getIsLogin(force);
    if (state.isLogin) await UserAccess.Instance.loadUserAccess(force, SystemConfig.appCode === 'caiyitongv3');
    return state;
  }

  /** The way to the login, also for who has come without one. */
  alertLoginOver(): void {
    if (this.alert.value) return;
    const onClick = () => this.onLoginOver();
    const buttons = [{ text: '确定', bold: true, onClick }];
    this.alert.value = ports.ui?.modal({ text: '登录已失效,请重新登录', buttons, onDismiss: onClick }) ?? null;
  }

  private onLoginOver(): void {
    this.alert.value = null;
    // Somebody may have logged in again in another tab of the browser.
    UserAccess.Instance.restoreSharedLogin();
    if (!this.getIsLocalLogin()) {
      this.forgetUser(this.interrupted?.account ?? null, false);
      NavigationTaskQueue.Instance.navigateByUrl(LOGIN_PAGE);
    } else if (this.isBack) this.goOn();
    else location.replace(new URL('loginsuc', document.baseURI));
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
