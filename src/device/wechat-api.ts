/*
 * Asks the server for what the page needs from WeChat: the signed kit configuration, the sign-in
 * address and the signed-in account. Each public method names an operation and its values, and
 * `ask` turns them into an encoded query and posts it. Sign-in replies then pass through `dataOf`,
 * which reduces them to data or null, while the configuration is handed on as it came.
 */
import { ApiBase } from '../core/api-base';
import type { ActionRemote } from '../core/remote';
import type { ApiReply } from '../core/response';
import { ALWAYS } from '../core/visit';

export const USER_INFO_SCOPE = 'snsapi_userinfo';

/** What WeChat tells of the account that signed in. */
export interface WechatAccount {
  openid: string;
  secretunionid: string;
  secretaccess_token: string;
  nickname: string;
  headimgurl: string;
}

/** The kit's configuration with the signature of one page address. */
export interface KitConfig {
  signature?: string;
  appId?: string;
  timestamp?: number;
  nonceStr?: string;
}

export class WechatApi extends ApiBase {
  static readonly Instance = new WechatApi();
  protected override cacheKeyPrefix = 'l_wechat';

  /** The kit serves the page, whoever is logged in. */
  override get Remote(): ActionRemote {
    return super.Remote.within(ALWAYS);
  }

  async getConfig(pageUrl: string, _refresh: boolean): Promise<KitConfig> {
    // The reply itself is read as the configuration, so a refusal arrives here too; `startKit`
    // tests `signature` before using it.
    return (await this.ask('GetWXJSSDKConfig', { url: pageUrl })) as KitConfig;
  }

  /** The address at which the user signs in with WeChat. */
  async getAuthPath(
    callbackUrl: string,
    state: string | null | undefined,
    scope: string,
    saveData: string | null = null,
  ): Promise<string | null> {
    // A null `saveData` is sent as the text `null`, a missing `state` as an empty one.
    const query = { authScope: scope, state: state ?? '', callBackUrl: callbackUrl, saveData: String(saveData) };
    return dataOf<string>(await this.ask('WXGetAuthPath', query));
  }

  async getLoginUserInfo(
    sessionId: string,
    code: string,
    scope = USER_INFO_SCOPE,
    state = '',
  ): Promise<WechatAccount | null> {
    return dataOf<WechatAccount>(await this.ask('WXGetLoginUserInfo', { authScope: scope, code, sessionId, state }));
  }

  private ask(name: string, query: Record<string, string>): Promise<ApiReply | KitConfig> {
    // Values are encoded, names are not, so names must be plain: `a&b` as a value becomes `a%26b`.
    const pairs = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    return this.postApi('mobile', `/api/ThirdPart/${name}`, { pretreat: 'true' }, { query: pairs.join('&') });
  }
}

/**
 * Empty data counts as none, so callers can't tell a refusal from a success without data.
 */
function dataOf<T>(reply: ApiReply | KitConfig): T | null {
  const { success, data } = reply as ApiReply<T>;
  return success && data ? data : null;
}
