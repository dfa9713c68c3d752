import { ports } from '../../core/ports';
import { isWebAddress } from '../../device/web-address';
import { SystemConfig } from '../../core/system-config';
import type { AppService } from '../../navigation/app.service';
import { NavigationTaskQueue } from '../../navigation/navigation-task-queue';
import { StringUtil } from '../../utility/string-util';
import { LoginManager } from '../login-manager';
import { decodeAddress, toOwnPage } from '../page-address';
import { ThirdLoginApi } from '../third-login-api';
import { UserAccess } from '../user-access';
import type {
  BeforeLoginData,
  PortalApiThirdPartType,
  ThirdPartAccount,
  ThirdPartAuthData,
} from './third-part-auth-data';

const HOME = '/loginsuc';

/** One way to sign in with an outside account. Which one serves is decided once, by the shell the client runs in. */
export abstract class ThirdPartAuthBase {
  protected abstract readonly type: NonNullable<ThirdPartAuthData['ThirdPartType']>;

  /** What every login ends with: polling, push and the way out of the login screens. */
  afterLogin: () => Promise<unknown> = async () => {};

  constructor(protected readonly appService: AppService) {}

  abstract getIsSupportThirdPartBind(): boolean;
  abstract getSSOApiThirdPartType(): PortalApiThirdPartType | null;
  abstract getThirdPartName(): string;
  abstract getIsInitError(): boolean;
  /** Takes the account that came back from the outside sign-in. */
  abstract afterGetThirdPartAccountInfo(account: ThirdPartAccount): Promise<ThirdPartAuthData | null>;

  getThirdPartType() {
    return this.type;
  }

  // ---- the record of the sign-in ------------------------------------------------------------------------------------

  getThirdPartAuthInfo(): ThirdPartAuthData | null {
    return this.appService.thirdPartAuthData;
  }

  setThirdPartAuthInfo(record: ThirdPartAuthData | null): void {
    this.appService.thirdPartAuthData = record;
  }

  getIsGetThirdPartAccountInfo(): boolean {
    const record = this.getThirdPartAuthInfo();
    return Boolean(record?.ThirdPartId?.trim() || record?.SecretThirdPartId?.trim());
  }

  getBeforeLoginData(): { methodCode: string | null; data: BeforeLoginData | null } {
    const data = this.getThirdPartAuthInfo()?.BeforeLoginData ?? null;
    return { methodCode: data?.methodCode ?? null, data };
  }

  clearBeforeLoginData(): void {
    const record = this.getThirdPartAuthInfo();
    if (record) this.setThirdPartAuthInfo({ ...record, BeforeLoginData: null, BeforeAuthPath: null });
  }

  // ---- signing in ---------------------------------------------------------------------------------------------------

  /** Starts a sign-in that leads back to the given address. */
  async auth(
    beforeAuthPath: string | null,
    isGotoLoginIfNotBind: boolean,
    extra: Partial<ThirdPartAuthData> = {},
  ): Promise<ThirdPartAuthData | null> {
    const record: ThirdPartAuthData = {
      ...this.getThirdPartAuthInfo(),
      ...extra,
      ThirdPartType: this.type,
      PortalApiThirdPartType: this.getSSOApiThirdPartType(),
      IsGotoLoginIfNotBind: isGotoLoginIfNotBind,
      BeforeAuthPath: beforeAuthPath,
      RequestKey: `${this.appService.getSessionId()}_${StringUtil.random()}`,
    };
    this.setThirdPartAuthInfo(record);
    return record;
  }

  /** Does the outside account belong to a login? Leaves the present login alone. */
  tryLoginCaiYiTong(record: ThirdPartAuthData): Promise<boolean> {
    this.setThirdPartAuthInfo(record);
    console.log('[三方登录]从服务端获取是否绑定材驿通账户');
    return ThirdLoginApi.Instance.autoLogin(record.PortalApiThirdPartType ?? null, record.SecretThirdPartId ?? '');
  }

  /** Logs in with the outside account and leaves the sign-in. False when the account belongs to no login, null when he gives up. */
  async tryAutoLoginCaiYiTong(record: ThirdPartAuthData): Promise<boolean | null> {
    const isLogin = await LoginManager.Instance.enter(async () => {
      if (!(await LoginManager.Instance.login(null, '', '', '', true, 'auto', record, true))) return false;
      await this.afterLogin();
      return true;
    });
    if (isLogin === false) ports.ui?.toast(`未能用${this.getThirdPartName()}自动登录，请先登录`);
    return isLogin;
  }

  gotoLoginPage(authback?: string | null): void {
    NavigationTaskQueue.Instance.navigate(['/loginmobile'], {
      queryParams: { yu60ver: SystemConfig.version, authback: authback ?? '' },
    });
  }

  /** True when the account is no longer bound. Only then the record goes. */
  async unbind(): Promise<boolean> {
    const record = this.getThirdPartAuthInfo();
    if (!record?.PortalApiThirdPartType || !record.ThirdPartId) {
      console.warn('未获得三方登录授权信息');
      return false;
    }
    const isUnbound = await ThirdLoginApi.Instance.unbind(record.PortalApiThirdPartType, record.ThirdPartId);
    // The next user may have signed in meanwhile.
    if (isUnbound && this.getThirdPartAuthInfo()?.ThirdPartId === record.ThirdPartId) this.setThirdPartAuthInfo(null);
    return isUnbound;
  }

  // ---- the way on after a login -------------------------------------------------------------------------------------

  goBackBeforeAuthPath(returnFlag = false, useStored = false): boolean {
    if (!useStored) return false;
    const path = this.getThirdPartAuthInfo()?.BeforeAuthPath ?? '';
    if (!this.getIsFromLoginPage(path)) return this.gotoBeforAuthPage(returnFlag, path);
    this.gotoDefaultPage();
    return true;
  }

  getIsFromLoginPage(path: string): boolean {
    return this.getBeforeLoginData().methodCode === 'login' || path.includes('login');
  }

  gotoBeforAuthPage(returnFlag: boolean, path: string): boolean {
    if (returnFlag && !path) return false;
    const address = decodeAddress(path);
    if (address) this.gotoPage(address, (page) => location.assign(page));
    else this.gotoDefaultPage();
    return true;
  }

  /** Opens what waits for the user: the page asked for before the login, a notification, or the home page. */
  gotoDefaultPage(): void {
    const isUser = UserAccess.Instance.getIsLocalLogin();
    setTimeout(async () => {
      if (UserAccess.Instance.getIsLocalLogin()) {
        const target = this.takeAfterLoginTarget();
        if (target) return this.gotoPage(target);
        if (await this.appService.MsgPush.gotoMsgDetailByMsgData(this.appService)) return;
      } else if (isUser) {
        // He has pressed back, and stays at the login.
        return;
      }
      this.gotoPage(this.appService.PageNavigate.getHomePagePath());
    }, 100);
  }

  /** A page of others leads home: a link may have named it. */
  gotoPage(address: string, open = (page: string) => location.replace(page)): void {
    const page = isWebAddress(address) && toOwnPage(address);
    if (page) open(page);
    else NavigationTaskQueue.Instance.navigateByUrl(page === null ? HOME : address);
  }

  /** The page that a guest had asked for. It is asked for once. */
  takeAfterLoginTarget(): string {
    const stored = this.appService.getTempShareData('afterlogingoto') ?? '';
    if (!stored) return '';
    this.appService.setTempShareData(null, 'afterlogingoto');
    const target = isWebAddress(stored) ? stored : decodeAddress(stored);
    if (target !== 'p2bizcard') return target;
    const { CurrentCompanyId } = UserAccess.Instance;
    return `/p2bizcard/${UserAccess.Instance.getLoginUserUNID()}/${CurrentCompanyId ?? 0}/n`;
  }
}
