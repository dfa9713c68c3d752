import type { AppService } from '../navigation/app.service';
import { LoginManager } from './login-manager';
import { AppThirdPartAuth } from './third-part-auth/app-third-part-auth';
import { BrowserThirdPartAuth } from './third-part-auth/browser-third-part-auth';
import type { ThirdPartAuthBase } from './third-part-auth/third-part-auth-base';
import type { BeforeLoginData, ThirdPartAccount, ThirdPartAuthData } from './third-part-auth/third-part-auth-data';
import { WechatThirdPartAuth } from './third-part-auth/wechat-third-part-auth';

/** The one door to the sign-in with outside accounts, whatever shell the client runs in. */
export class AuthManager {
  private static instance: AuthManager | null = null;

  private constructor(private readonly auths: ThirdPartAuthBase) {}

  /** Chooses the strategy on the first call. The start-up makes it, later calls get the same one. */
  static create(appService: AppService): AuthManager {
    if (!this.instance) {
      const Auth = [AppThirdPartAuth, WechatThirdPartAuth, BrowserThirdPartAuth].find((one) => one.getIsEnable())!;
      this.instance = new AuthManager(new Auth(appService));
      LoginManager.Instance.setAuthManager(this.instance);
    }
    return this.instance;
  }

  static get Instance(): AuthManager | null {
    return this.instance;
  }

  getAuthInstance(): ThirdPartAuthBase {
    return this.auths;
  }

  getThirdPartName(): string {
    return this.auths.getThirdPartName();
  }

  getIsSupportThirdPartBind(): boolean {
    return this.auths.getIsSupportThirdPartBind();
  }

  getThirdPartAuthInfo(): ThirdPartAuthData | null {
    return this.auths.getThirdPartAuthInfo();
  }

  getIsGetThirdPartAccountInfo(): boolean {
    return this.auths.getIsGetThirdPartAccountInfo();
  }

  afterGetThirdPartAccountInfo(account: ThirdPartAccount): Promise<ThirdPartAuthData | null> {
    return this.auths.afterGetThirdPartAccountInfo(account);
  }

  /** The action that a guest began. Whoever resumes it clears it. */
  getBeforeLoginData(): { methodCode: string | null; data: BeforeLoginData | null } {
    return this.auths.getBeforeLoginData();
  }

  clearBeforeLoginData(): void {
    this.auths.clearBeforeLoginData();
  }

  auth(
    beforeAuthPath: string | null,
    isGotoLoginIfNotBind: boolean,
    extra?: Partial<ThirdPartAuthData>,
  ): Promise<ThirdPartAuthData | null> {
    return this.auths.auth(beforeAuthPath, isGotoLoginIfNotBind, extra);
  }

  /** Lets a guest log in and keeps what he was about to do, for the screen that he comes back to. */
  login(
    methodCode: string,
    data: BeforeLoginData | null,
    isGotoLoginIfNotBind: boolean,
    beforeAuthPath: string | null = null,
  ): Promise<ThirdPartAuthData | null> {
    return this.auth(beforeAuthPath?.trim() || location.href, isGotoLoginIfNotBind, {
      BeforeLoginData: { ...data, methodCode },
    });
  }

  gotoLoginPage(authback?: string | null): void {
    this.auths.gotoLoginPage(authback);
  }

  goBackBeforeAuthPath(returnFlag = false, useStored = false): boolean {
    return this.auths.goBackBeforeAuthPath(returnFlag, useStored);
  }

  unbind(): Promise<boolean> {
    return this.auths.unbind();
  }
}
