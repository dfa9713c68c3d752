import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { isWebAddress } from '../../device/web-address';
import { WechatHelper } from '../../device/wechat-helper';
import { toOwnPage } from '../page-address';
import { ThirdPartAuthBase } from './third-part-auth-base';
import type { PortalApiThirdPartType, ThirdPartAccount, ThirdPartAuthData } from './third-part-auth-data';

/** The callback page outside the client leaves the account here, or "nocode". */
const ACCOUNT_KEY = 'wechataccount';
/** The page to return to, also left by the callback page. */
const RETURN_PAGE_KEY = 'wechatauthbackEBDAA0';

/** Signs in through WeChat or WeCom, in whose browser the client runs. */
export class WechatThirdPartAuth extends ThirdPartAuthBase {
  protected readonly type = 'wechat';

  static getIsEnable(): boolean {
    return WechatHelper.Instance.getIsInWechat();
  }

  getIsSupportThirdPartBind(): boolean {
    return true;
  }

  getSSOApiThirdPartType(): PortalApiThirdPartType {
    return SystemConfig.isWeComApp ? 'WECOM' : 'WX';
  }

  getThirdPartName(): string {
    return SystemConfig.isWeComApp ? '企业微信' : '微信';
  }

  getIsInitError(): boolean {
    return WechatHelper.Instance.getIsWechatInitError();
  }

  override async auth(
    beforeAuthPath: string | null,
    isGotoLoginIfNotBind: boolean,
    extra?: Partial<ThirdPartAuthData>,
  ): Promise<ThirdPartAuthData | null> {
    let record = await super.auth(beforeAuthPath, isGotoLoginIfNotBind, extra);
    const stored = this.getIsGetThirdPartAccountInfo() ? null : sessionStorage.getItem(ACCOUNT_KEY);
    if (stored) {
      const account = this.readAccount(stored);
      record = account && (await this.afterGetThirdPartAccountInfo(account));
      if (!record) return null;
    }
    if (record && this.getIsGetThirdPartAccountInfo()) {
      const isLogin = await this.tryAutoLoginCaiYiTong(record);
      if (isLogin === false && isGotoLoginIfNotBind) this.gotoLoginPage();
      return record;
    }
    const address = await WechatHelper.Instance.getAuthPath(
      `${SystemConfig.webRoot}/wechatauthcallback`,
      record?.RequestKey ?? '',
    );
    if (!address || !isWebAddress(address)) {
      ports.ui?.alert('获取微信授权地址错误');
      return null;
    }
    location.href = address;
    return record;
  }

  private readAccount(stored: string): ThirdPartAccount | null {
    if (stored === 'nocode') {
      ports.ui?.alert('未能正确获得微信授权');
      return null;
    }
    try {
      const account: unknown = JSON.parse(stored);
      if (account && typeof account === 'object') return account;
    } catch {
      // Said below, with the texts that are JSON but no record.
    }
    ports.ui?.alert('微信授权信息错误');
    return null;
  }

  async afterGetThirdPartAccountInfo(account: ThirdPartAccount): Promise<ThirdPartAuthData | null> {
    let record = this.getThirdPartAuthInfo();
    if (!record) {
      if (!account.openid) return null;
      console.log('[三方登录]已正确获得三方登录信息，但没有ThirdPartAuthInfo');
      record = { ThirdPartType: this.type, PortalApiThirdPartType: this.getSSOApiThirdPartType() };
    }
    if (!account.SecretThirdPartId) {
      record = {
        ...record,
        ThirdPartName: account.openid,
        SecretThirdPartId: account.secretunionid,
        AccessToken: account.secretaccess_token,
        OirAuthData: account,
        NickName: account.nickname,
        UserPhoto: account.headimgurl || '',
      };
    }
    if (account.BeforeAuthPath) record = { ...record, BeforeAuthPath: account.BeforeAuthPath };
    this.setThirdPartAuthInfo(record);
    console.log('[三方登录]已正确获得三方登录信息，开始登录');
    return record;
  }

  /**
   * Back to where the sign-in was begun, or on to what a link has come for. The callback page's note serves who has begun
   * elsewhere; it may also be left from a sign-in that was given up long ago.
   */
  override goBackBeforeAuthPath(): boolean {
    const begun = this.getThirdPartAuthInfo()?.BeforeAuthPath;
    const isCalled =
      this.appService.getTempShareData('afterlogingoto') || this.appService.MsgPush.getNoticeMsgData(this.appService);
    const page = toOwnPage(begun || (isCalled ? null : localStorage.getItem(RETURN_PAGE_KEY)));
    localStorage.removeItem(RETURN_PAGE_KEY);
    if (page && !this.getIsFromLoginPage(page)) location.replace(page);
    else this.gotoDefaultPage();
    return true;
  }
}
