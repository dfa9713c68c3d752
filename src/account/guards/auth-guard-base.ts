import { Injectable, inject } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  type GuardResult,
  RedirectCommand,
  Router,
  type RouterStateSnapshot,
} from '@angular/router';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { isWebAddress } from '../../device/web-address';
import { WechatHelper } from '../../device/wechat-helper';
import { WechatShell } from '../../device/wechat-shell';
import { AppService } from '../../navigation/app.service';
import { NavigationTaskQueue } from '../../navigation/navigation-task-queue';
import { AuthManager } from '../auth-manager';
import { LoginManager } from '../login-manager';
import { isPlatformLogin } from '../page-address';

/** What has to hold before a screen opens. */
export interface GuardOptions {
  /** The login of the web variant, made on a page outside the client. */
  isNeedH5Login?: boolean;
  /** Inside WeChat or WeCom: their script kit is set up. */
  isInitThirdPartPlugin?: boolean;
  isLoginSystem?: boolean;
}

/** Opens a screen, or sends the user where he has to go first. */
@Injectable()
export abstract class AuthGuardBase {
  private readonly router = inject(Router);
  private readonly appService = inject(AppService);

  protected async doCanActivate(
    route: ActivatedRouteSnapshot,
    state: RouterStateSnapshot,
    { isNeedH5Login, isInitThirdPartPlugin, isLoginSystem }: GuardOptions = {},
  ): Promise<GuardResult> {
    try {
      this.keepEntryData(state.url);
      const webLogin = !isNeedH5Login || (await this.checkWebLogin(route, state.url));
      if (webLogin !== true) return webLogin;
      if (isInitThirdPartPlugin && !(await this.checkPlugin(state.url))) return false;
      if (isLoginSystem && !(await this.checkSystemLogin(state.url))) return false;
      if (SystemConfig.systemType === 'browser') await ports.initAppAfterAgreeUserAgreement();
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Links from outside say what the user came for: a notification, or a page to open after the login. */
  private keepEntryData(url: string): void {
    const readQuery = (address: string) => new URL(address, location.origin).searchParams;
    // The web login comes back with the link that the guest had opened.
    const asked = readQuery(url).get('authroute');
    const query = readQuery(asked && /^\/(?!\/)/.test(asked) ? asked : url);
    const read = (name: string) => query.get(name)?.trim() ?? '';
    const fromObject = read('from_obj');
    if (!fromObject) return;
    this.appService.setTempShareData({ fromObject, enterPath: location.href });

    const [messageId, userId, companyCode] = ['msgid', 'userunid', 'companycode'].map(read);
    if (['h5msg', 'wechatmsg'].includes(fromObject) && messageId && userId && companyCode) {
      this.appService.MsgPush.setNoticeMsgDataFromPage(this.appService, messageId, userId, companyCode);
    }
    const target = read('target');
    if (target && !isWebAddress(target)) this.appService.PageNavigate.setHomePagePath(target);
    const afterLogin = target || read('goto');
    if (afterLogin) this.appService.setTempShareData(afterLogin, 'afterlogingoto');
  }

  private async checkSystemLogin(url: string): Promise<boolean> {
    if (await LoginManager.Instance.getIsLoginByPageRouter(false)) return true;
    const authback = encodeURIComponent(url);
    if (WechatShell.Instance.getIsInWeCom() && (await WechatShell.Instance.getIsWechatInit())) {
      NavigationTaskQueue.Instance.navigateByUrl(`autologin?suc=${authback}`);
    } else {
      AuthManager.Instance?.gotoLoginPage(authback);
    }
    return false;
  }

  private async checkWebLogin(route: ActivatedRouteSnapshot, url: string): Promise<GuardResult> {
    const isLoggedIn = () => LoginManager.Instance.getIsLoginByPageRouter(false);
    // The return address of the web login has a query already, so the login may come there as well.
    const sso = route.paramMap.get('sso') ?? route.queryParamMap.get('sso');
    if (sso && isPlatformLogin(sso)) {
      // Who has just logged in takes the place of the last user. A link, which anybody may write, replaces nobody.
      const isFromLogin = isPlatformLogin(document.referrer);
      const isWanted = isFromLogin || !(await isLoggedIn());
      const isIn = isWanted && (await LoginManager.Instance.enter(() => LoginManager.Instance.loginByPath(sso, true)));
      if (isIn) return this.withoutLogin(url);
      // Its user has gone on to another screen.
      if (isIn === null) return false;
    }
    if (await isLoggedIn()) return true;
    const unloginRoute = route.data['unloginroute'];
    if (unloginRoute) {
      NavigationTaskQueue.Instance.navigateByUrl(unloginRoute);
    } else {
      const authback = `${SystemConfig.webRoot}/autologin?authroute=${encodeURIComponent(url)}`;
      location.replace(`${SystemConfig.loginH5Url}?authback=${encodeURIComponent(authback)}`);
    }
    return false;
  }

  /** An address that logs somebody in must not stay in the history. */
  private withoutLogin(url: string): GuardResult {
    const tree = this.router.parseUrl(url);
    if (!('sso' in tree.queryParams)) return true;
    delete tree.queryParams['sso'];
    return new RedirectCommand(tree, { replaceUrl: true });
  }

  /** Leaves for the set-up page of the script kit, which comes back to the address. */
  private async checkPlugin(url: string): Promise<boolean> {
    if (!url) return true;
    const { webRoot, version, isWeComApp } = SystemConfig;
    const getSetupPage = (name: string) => `${webRoot}/${name}/${version}?goback=${encodeURIComponent(url)}`;

    if (isWeComApp && WechatShell.Instance.getIsInWeCom()) {
      if (WechatShell.Instance.getIsInitedWithOutSuccess()) return true;
      const page = getSetupPage('wecomplugininit');
      const isKnown = Boolean(WechatShell.Instance.getWeComAuthData()?.corpid);
      location.replace(isKnown ? page : WechatShell.Instance.getWeComAuthPath(page));
      return false;
    }
    const wechat = WechatHelper.Instance;
    if (!wechat.getIsInWechat() || (await wechat.getIsWechatInit()) || wechat.getIsWechatInitError()) return true;
    location.replace(getSetupPage('plugininit'));
    return false;
  }
}
