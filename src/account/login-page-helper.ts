import { Injectable, inject } from '@angular/core';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';
import { Subject } from 'rxjs';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { isWebAddress } from '../device/web-address';
import { AppService } from '../navigation/app.service';
import { PageReuseStrategy } from '../navigation/page-reuse-strategy';
import { LOGIN_SCREENS } from '../navigation/road';
import { Utility } from '../utility/utility';
import type { AuthManager } from './auth-manager';
import { LoginManager } from './login-manager';
import { UserService } from './user.service';

const PUSH_ALIAS_DELAY = 2000;
const LEAVE_DELAY = 200;
const NAVIGATION_ENDS = [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped];

/** The consent popup, which only the SMS login carries. */
export interface ConsentPopup {
  /** False when the user has agreed already or needn't be asked. */
  openProtocol(): boolean;
}

/** What the login screens share: the start step, the automatic login, and the way on after a login. */
@Injectable({ providedIn: 'root' })
export class LoginPageHelper {
  private readonly router = inject(Router);
  private readonly appService = inject(AppService);

  private readonly afterTryAutoLoginSubject = new Subject<boolean>();
  private protocolPopComponent: ConsentPopup | null = null;
  private authManger: AuthManager | null = ports.auth;
  private isNeedAutoLogin = true;
  private isNeedServerLogin = true;
  /** The start step runs once per run of the application, whichever screen comes first. */
  isInit = false;

  init(consentPopup: ConsentPopup | null, authManager: AuthManager | null): void {
    this.protocolPopComponent = consentPopup;
    this.authManger = authManager;
  }

  /** Outcomes of the automatic login. Subscribe before `ngAfterViewInit`: some come inside that call. */
  getAfterTryAutoLoginObservable() {
    return this.afterTryAutoLoginSubject.asObservable();
  }

  /** The login screens call this from their hook of the same name. */
  // eslint-disable-next-line @angular-eslint/contextual-lifecycle, @angular-eslint/use-lifecycle-interface
  ngAfterViewInit(isNeedAutoLogin: boolean, isNeedServerLogin: boolean): void {
    this.isNeedAutoLogin = isNeedAutoLogin;
    this.isNeedServerLogin = isNeedServerLogin;
    if (this.isInit) return;
    this.isInit = true;
    if (!this.protocolPopComponent?.openProtocol()) void this.autoLogin();
  }

  /** The web variant asks for no consent of its own: it touches nothing of the phone. */
  getIsAgreed(): boolean {
    return SystemConfig.publishEnv === 'h5' || UserService.Instance.getIsAgreedUserAgreement();
  }

  /** Tries to log in without the user and emits one outcome. */
  async autoLogin(): Promise<void> {
    let isLogin = false;
    if (this.getIsAgreed() && this.isNeedAutoLogin) {
      try {
        isLogin = this.isNeedServerLogin
          ? (await LoginManager.Instance.getIsLogin(true)).isLogin
          : LoginManager.Instance.getIsLoginByEntryApp();
      } catch (error) {
        console.error('自动登录发生异常', error);
      }
    }
    this.afterTryAutoLoginSubject.next(isLogin);
  }

  /** Every login ends here, the user's and the client's own alike. True once the next screen is there. */
  async afterLoginSuccss(_isAuto: boolean, target = ''): Promise<boolean> {
    if (!LoginManager.Instance.getIsLocalLogin()) {
      ports.ui?.toast('登录失败，请稍候再试');
      return false;
    }
    const wayBack = LoginManager.Instance.getWayBack();
    this.appService.startTimeoutGetMsgSummary();
    this.setNotice();
    return this.leaveLoginPage(target, wayBack);
  }

  private setNotice(): void {
    const { MsgPush } = this.appService;
    if (!MsgPush.getIsEnablePush()) return;
    setTimeout(() => void MsgPush.setDevicePushMsgAlias(this.appService), PUSH_ALIAS_DELAY);
    void MsgPush.getRegistrationId(this.appService);
    void MsgPush.checkMobileNotificationEnabled();
  }

  private async leaveLoginPage(target: string, wayBack: string | null): Promise<boolean> {
    // The login screens must not come back with what was typed into them; the shown one is left next.
    PageReuseStrategy.dropKept((url) => LOGIN_SCREENS.test(url));
    PageReuseStrategy.deleteCurRouteSnapshot(this.router.routerState.root);
    const isThere = this.waitForNextScreen();
    if (!wayBack && !target && SystemConfig.systemType === 'browser') {
      this.authManger?.goBackBeforeAuthPath(false, true);
      return isThere;
    }
    const auth = this.authManger?.getAuthInstance();
    const page = wayBack || target || auth?.takeAfterLoginTarget();
    if (!page) await Utility.sleep(LEAVE_DELAY);
    if (page && isWebAddress(page)) auth?.gotoPage(page);
    else if (LoginManager.Instance.getIsLocalLogin()) {
      void this.router.navigateByUrl(page || '/loginsuc', { replaceUrl: Boolean(page) });
    }
    if (!(await isThere)) return false;
    if (wayBack) LoginManager.Instance.goOn();
    // The notification that started the app was opened before there was a login.
    this.appService.MsgPush.gotoMsgDetailByMsgData(this.appService);
    return true;
  }

  /** False when it doesn't come: the user has pressed back, its script could not be loaded, or he comes back to the page. */
  private waitForNextScreen(): Promise<boolean> {
    return new Promise((resolve) => {
      const end = () => {
        // An address that leads nowhere, or that lets nobody in, leads on to another one.
        if (this.router.getCurrentNavigation()) return;
        ends.unsubscribe();
        removeEventListener('pageshow', end);
        resolve(!LOGIN_SCREENS.test(this.router.url));
      };
      const ends = this.router.events.subscribe((event) => {
        if (NAVIGATION_ENDS.some((End) => event instanceof End)) setTimeout(end);
      });
      addEventListener('pageshow', end);
    });
  }

  // ---- face login ---------------------------------------------------------------------------------------------------

  async loginByBioassay(loginCode: string, faceLoginId?: number): Promise<boolean> {
    Utility.trace('[LoginByBioassay]Start');
    const code = this.getFaceLoginCode(loginCode);
    const url = code && (await (await this.loadVisionHelper())?.checkBioassayIsValidWhenUnLogin(code, faceLoginId));
    return url ? LoginManager.Instance.loginByPath(url) : false;
  }

  /** The face login of the account: its id, or false or less than 1 when there is none. null when nobody answers. */
  async getBindAndEnableThirdPartRealIdentityId(loginCode: string): Promise<number | null | false> {
    const code = this.getFaceLoginCode(loginCode);
    if (!code) return false;
    const helper = await this.loadVisionHelper();
    return helper && helper.getBindAndEnableThirdPartRealIdentityId(code);
  }

  /** Only phones have a face login, and their scripts are at hand: no browser waits for this one. */
  private async loadVisionHelper() {
    const script = await import('./vision-helper').catch(() => null);
    return script && new script.VisionHelper(this.appService);
  }

  /** Empty where the build has no face login. */
  private getFaceLoginCode(loginCode: string): string {
    const isOffered = SystemConfig.getIsEnableFaceLogin() && SystemConfig.publishEnv === 'app';
    return isOffered ? loginCode.trim() : '';
  }
}
