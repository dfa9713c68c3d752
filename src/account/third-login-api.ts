import { ApiBase } from '../core/api-base';
import { SystemConfig } from '../core/system-config';
import type { LoginInfo } from './account.types';
import { type Reply, recordOf } from './login-reply';
import { toLoginUrl } from './page-address';
import type { PortalApiThirdPartType } from './third-part-auth/third-part-auth-data';

/** Logins by an outside account. */
export class ThirdLoginApi extends ApiBase {
  static readonly Instance = new ThirdLoginApi();
  protected override cacheKeyPrefix = 'thirdlogin98y';

  /** The login that the account is bound to; none without one. */
  async login(
    type: PortalApiThirdPartType | null | undefined,
    secretThirdPartId: string,
    remember = true,
  ): Promise<(LoginInfo & { success?: boolean }) | null> {
    const path = SystemConfig.isWeComApp ? '/api/WeCom/GetAutoLogin' : '/api/ThirdPart/GetAutoLogin';
    const query = `type=${type ?? ''}&secretThirdPartId=${encodeURIComponent(secretThirdPartId)}&remember=${remember}`;
    const { success, data } = await this.postApi<string>('mobile', path, { pretreat: 'false' }, { query });
    if (!success || !data) return null;
    return recordOf(await this.Remote.jsonPost<Reply<LoginInfo>>(toLoginUrl(data), {}, false, true));
  }

  /** Is the account bound to a login? */
  async autoLogin(
    type: PortalApiThirdPartType | null | undefined,
    secretThirdPartId: string,
    remember = true,
  ): Promise<boolean> {
    const login = await this.login(type, secretThirdPartId, remember);
    return login !== null && (login.success === true || Boolean(login.UserCode) || !login.ErrMsg);
  }

  async unbind(bindType: PortalApiThirdPartType, bindId: string): Promise<boolean> {
    const host = this.UrlCreator.GetRemoteHost('portal');
    const query = `bind_type=${bindType}&bind_id=${encodeURIComponent(bindId)}`;
    return (await this.Remote.get(`${host}/ashx/PublicUnbindThirdPart.ashx?${query}`)) === 'ok';
  }
}
