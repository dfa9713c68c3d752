import { ApiBase } from '../core/api-base';
import { AppFunctionAuthConfig, Kvrp3ActionWhitelist } from '../core/enumerations';
import { CookieManager } from '../core/cookie-manager';
import { ports } from '../core/ports';
import { type ActionRemote, WITH_COOKIES } from '../core/remote';
import { isFailedReply, type Response } from '../core/response';
import { SystemConfig } from '../core/system-config';
import { ALWAYS, Span, Visit } from '../core/visit';
import { StringUtil } from '../utility/string-util';
import type { LoginInfo, OrderInfo, UserContextEx } from '../core/account.types';
import { type Reply, recordOf, type TextReply } from './login-reply';
import { toLoginUrl } from './page-address';
import type { PortalApiThirdPartType, ThirdPartAuthData } from './third-part-auth/third-part-auth-data';

/** Where a text message is asked for, and how the host calls the number, by the purpose of its code. */
const SMS_REQUESTS: Record<number, { host: string; field: string } | undefined> = {
  1: { host: 'portal', field: 'userName' },
  3: { host: 'registe', field: 'mobile' },
  4: { host: 'portal', field: 'mobile' },
};

/** Everything the client asks the platform about accounts and logins. */
export class LoginApi extends ApiBase {
  static readonly Instance = new LoginApi();
  /** Also after its end. One that was given up is cut off: its answer would change the browser's cookie. */
  lastAttempt = new Span();

  private get attempting(): ActionRemote {
    return this.Remote.within(this.lastAttempt);
  }

  /** What a login screen asks is answered without a login. */
  private get door(): ActionRemote {
    return this.Remote.within(Visit.current.door);
  }

  // ---- captcha and text messages ------------------------------------------------------------------------------------

  /** A new captcha picture. */
  async getValidCodeImgPath(category: ValidCodeCategory = 'Login'): Promise<ValidCodeImage | null> {
    const url = this.url('validcode', '/ValidCode/GetPath', `cat=${category}`);
    const silent = SystemConfig.publishEnv === 'h5';
    const path = await this.door.jsonGet<string | Response>(url, null, true, null, false, silent);
    if (typeof path !== 'string') return null;
    const values = StringUtil.getQueryStringParameters(path);
    return values['m'] ? { ...values, path } : null;
  }

  /** Sends a code: 1 for a login, 3 for a registration, 4 for a new password. */
  async sendSMS(points: string, key: string, nameOrMobile: string, type: number): Promise<TextReply> {
    const request = SMS_REQUESTS[type];
    if (!request) {
      ports.ui?.alert('不存在的操作类型');
      return '';
    }
    // The key is part of an address already and goes back as it came.
    const query = `m=${key}&${toQuery({ ps: points, [request.field]: nameOrMobile, tp: type })}`;
    return this.door.get(`${this.host(request.host)}/ashx/SendSmsCode.ashx?${query}`, null, 'text', false, true);
  }

  // ---- the account --------------------------------------------------------------------------------------------------

  async register(
    loginName: string,
    trueName: string,
    password: string,
    invitationCode: string,
    userInviteCode: string,
    handPhone: string,
    smsCode: string,
  ): Promise<'ok' | Reply<RegisterReply>> {
    const form = {
      LoginName: loginName,
      TrueName: trueName,
      Password: password,
      InvitationCode: invitationCode,
      HandPhone: handPhone,
      userInviteCode,
      SmsValidCode: smsCode,
    };
    const url = `${this.host('registe')}/ashx/PublicRegister.ashx`;
    const reply = await this.attempting.jsonPost<Reply<RegisterReply>>(url, form, false, true);
    const registered = recordOf(reply);
    return registered?.State === 1 && registered.UserCode ? 'ok' : reply;
  }

  /** When the platform can't be asked, the account counts as existing: nobody is sent to register twice. */
  async checkUserAccount(name: string, value: string): Promise<boolean> {
    const url = `${this.host('portal')}/ashx/PublicCheckUser.ashx?${toQuery({ name, value })}`;
    const reply = await this.door.jsonGet<Reply<{ result?: boolean; value?: string }>>(url);
    const answer = isFailedReply(reply) ? null : recordOf(reply);
    return !answer || (answer.result === true && String(answer.value) === value);
  }

  /** The empty text for a user without a code, null when the service wasn't heard. */
  async getLoginUserInviteCode(): Promise<string | null> {
    const url = `${this.host('portal')}/ashx/PublicInviteCode.ashx`;
    const reply = await this.Remote.jsonGet<Reply<{ UserInviteCode?: string }>>(url);
    const answer = isFailedReply(reply) ? null : recordOf(reply);
    return answer && (answer.UserInviteCode ?? '');
  }

  changPWDByOld(oldPassword: string, newPassword: string): Promise<TextReply> {
    return this.modifyPassword({ sourcepwd: oldPassword, pwd: newPassword });
  }

  changPWDByMobile(handPhone: string, smsCode: string, newPassword: string): Promise<TextReply> {
    return this.modifyPassword({ SmsValidCode: smsCode, HandPhone: handPhone, pwd: newPassword });
  }

  private modifyPassword(form: object): Promise<TextReply> {
    return this.Remote.post<TextReply>(`${this.host('portal')}/ashx/PublicModifyPwd.ashx`, form, 'text', false, true);
  }

  unregister(): Promise<TextReply> {
    return this.Remote.get(`${this.host('portal')}/ashx/PublicUnregister.ashx?c=1`, null, 'text', false, true);
  }

  // ---- logging in ---------------------------------------------------------------------------------------------------

  /** The login behind a token; without a user when the token is over. Whoever asks tells the user what it means. */
  checkLoginByToken(token: string): Promise<Reply<LoginInfo>> {
    return this.Remote.within(ALWAYS).ajax({
      ...WITH_COOKIES,
      method: 'POST',
      url: `${this.host('portal')}/ashx/PublicCheckLogin.ashx`,
      data: { v: '2.0', tk: token },
      dataType: 'json',
      silent: true,
      isLoginCheck: true,
    });
  }

  /** The first step of every login: by a token alone, by an outside account ("auto"), or by a name and its secret. */
  async login(
    token: string | null | undefined,
    loginName: string,
    password: string,
    smsCode: string,
    remember: boolean,
    loginType: LoginType,
    thirdPartAuthData?: ThirdPartAuthData | null,
  ): Promise<LoginInfo | null> {
    if (token) return recordOf(await this.checkLoginByToken(token));
    const { PortalApiThirdPartType, SecretThirdPartId = '' } = thirdPartAuthData ?? {};
    if (thirdPartAuthData && loginType === 'auto') {
      return this.thirdPartLogin(PortalApiThirdPartType, SecretThirdPartId);
    }
    const path = await this.getLoginPath(loginName, password, remember, smsCode, loginType, SecretThirdPartId);
    if (!path) return null;
    const bindInfo = this.getAttachThirdPartBindInfo(thirdPartAuthData);
    return this.loginBySSOPath(bindInfo ? `${path}&${bindInfo}` : path);
  }

  /** Where the user logs in; null when the platform names no way. */
  async getLoginPath(
    loginName: string,
    password: string,
    remember: boolean,
    smsCode: string,
    loginType: LoginType,
    secretThirdPartId: string,
  ): Promise<string | null> {
    const reply: { success: boolean; Content?: string } = await this.postApi(
      'mobile',
      '/Api/login/propare',
      {
        LoginName: loginName,
        Password: password,
        RemeberMe: remember,
        SmsValidCode: smsCode,
        LoginType: loginType,
        SecretThirdPartId: secretThirdPartId,
      },
      { span: this.lastAttempt },
    );
    return (reply.success && reply.Content) || null;
  }

  /** The login that an outside account is bound to; null without one. */
  async thirdPartLogin(
    portalApiThirdPartType: PortalApiThirdPartType | null | undefined,
    secretThirdPartId: string,
    remember = true,
  ): Promise<(LoginInfo & { success?: boolean }) | null> {
    const path = SystemConfig.isWeComApp ? '/api/WeCom/GetAutoLogin' : '/api/ThirdPart/GetAutoLogin';
    const account = `type=${portalApiThirdPartType ?? ''}&secretThirdPartId=${encodeURIComponent(secretThirdPartId)}`;
    const query = `${account}&remember=${remember}`;
    const { success, data } = await this.postApi<string>(
      'mobile',
      path,
      { pretreat: 'false' },
      { query, span: this.lastAttempt },
    );
    if (!success || !data) return null;
    return recordOf(await this.attempting.jsonPost<Reply<LoginInfo>>(toLoginUrl(data), {}, false, true));
  }

  /** Logs in with an address that a server handed out. */
  async loginBySSOPath(url: string): Promise<LoginInfo | null> {
    return recordOf(await this.attempting.jsonGet<Reply<LoginInfo>>(toLoginUrl(url), null, true));
  }

  /** Makes the login bind the outside account as well. */
  getAttachThirdPartBindInfo(record: ThirdPartAuthData | null | undefined): string | null {
    const { ThirdPartType, PortalApiThirdPartType, ThirdPartId, SecretThirdPartId } = record ?? {};
    if (!ThirdPartType || !PortalApiThirdPartType || !(ThirdPartId || SecretThirdPartId)) return null;
    return toQuery({
      bind_type: PortalApiThirdPartType,
      bind_name: record?.ThirdPartName,
      bind_id: ThirdPartId,
      bind_nickname: record?.NickName,
    });
  }

  /** The second step: the mobile API takes the login over and answers the user's ticket. */
  async loginToMobileWeb(login: LoginInfo): Promise<LoginResultReply | null> {
    const url = `${this.host('mobile')}/api/LoginV2/result`;
    return recordOf(await this.attempting.jsonPost<Reply<LoginResultReply>>(url, login));
  }

  /** The third step: the companies of the user. */
  async getUserContext(): Promise<UserContextEx | null> {
    const url = `${this.host('portal')}/ashx/PublicGetUserContext.ashx?messagetype=1`;
    return recordOf(await this.attempting.jsonGet<Reply<UserContextEx>>(url, null, true));
  }

  /**
   * Ends the login of the given cookie, which the client itself may have forgotten by now. Always true: whoever wants to
   * leave leaves, whatever the servers say.
   */
  async loginout(authCookie: string | null = CookieManager.Instance.getAuthCookie()): Promise<true> {
    const options = { ...WITH_COOKIES, authCookie, silent: true };
    const url = this.url('mobile', '/Api/LoginV2/SignOut');
    const remote = this.Remote.within(ALWAYS);
    const reply = await remote.ajax<Reply<{ data?: string }>>({ ...options, url, dataType: 'json' });
    // A browser sends the cookie that it has by then. After a slow answer that is the next user's.
    const isNextIn = SystemConfig.publishEnv === 'h5' && CookieManager.Instance.getAuthCookie() !== null;
    if (recordOf(reply)?.data === 'ok' && !isNextIn) {
      await remote.ajax({ ...options, url: this.url('portal', '/ashx/signout.ashx'), dataType: 'jsonp' });
    }
    return true;
  }

  // ---- rights: they stay with the company that they were asked for, wherever the user has gone on -------------------

  /** What the company has ordered and which functions the user holds there; null when nobody answered. */
  async getLoginUserOrderAndFunction(
    ticket: string,
    companyCode: string,
    withFunctions: boolean,
  ): Promise<OrderInfo[] | null> {
    const query = JSON.stringify({
      AuthGetConfig: withFunctions ? AppFunctionAuthConfig : AppFunctionAuthConfig.map(({ AppCode }) => ({ AppCode })),
      MobileAPIEncryptUserInfo: ticket,
      CompanyShortCode: companyCode,
    });
    const url = this.url('portal', '/ashx/PublicGetUserOrder.ashx');
    const reply = await this.Remote.within(ALWAYS).post<TextReply>(url, { query }, 'text', false, true);
    if (typeof reply !== 'string') return null;
    try {
      const answer = JSON.parse(reply);
      const orders = answer?.success === true ? answer.data : answer;
      return Array.isArray(orders) ? orders : null;
    } catch {
      return null;
    }
  }

  /** The user's actions in the second-generation ERP, as far as the client knows them. */
  async getKVRP3AccessActions(companyCode: string): Promise<string[] | null> {
    const host = this.UrlCreator.GetRemoteHost('kvrp3', companyCode);
    const url = this.UrlCreator.getUrl(host, '/PageFunRouter.act', 'act=sys.CurrentUserAuthData.List');
    const reply = recordOf(
      await this.Remote.within(ALWAYS).jsonPost<Reply<{ data?: { ActionCodes?: string[] } }>>(url, {}, false, true),
    );
    return reply?.data?.ActionCodes?.filter((code) => Kvrp3ActionWhitelist.Kvrp3.includes(code)) ?? null;
  }

  private host(hostKey: string): string {
    return this.UrlCreator.GetRemoteHost(hostKey);
  }

  private url(hostKey: string, path: string, query?: string): string {
    return this.UrlCreator.getUrl(this.host(hostKey), path, query);
  }
}

/** The query text of the values that are there. */
function toQuery(values: Record<string, string | number | null | undefined>): string {
  return Object.entries(values)
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`)
    .join('&');
}

export type ValidCodeCategory = 'Login' | 'Register' | 'Password';

/** The picture's address and the values of its query, names in lower case. */
export interface ValidCodeImage {
  path: string;
  /** The captcha's key. */
  m?: string;
}

export interface RegisterReply {
  /** 1 when the account was made. */
  State: number;
  UserCode?: string;
  ErrMsg?: string;
}

export type LoginType = 'pwd' | 'mobile' | 'auto';

export interface LoginResultReply {
  success: boolean;
  data?: string;
  ErrMsg?: string;
}
