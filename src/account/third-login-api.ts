import { ApiBase } from '../core/api-base';
import type { ActionRemote } from '../core/remote';
import { ALWAYS } from '../core/visit';
import { LoginApi } from './login-api';
import type { PortalApiThirdPartType } from './third-part-auth/third-part-auth-data';

/** Whether an outside account is bound to a login, and the end of that. */
export class ThirdLoginApi extends ApiBase {
  static readonly Instance = new ThirdLoginApi();
  protected override cacheKeyPrefix = 'thirdlogin98y';

  /** A logout ends the binding after it has ended the visit. */
  override get Remote(): ActionRemote {
    return super.Remote.within(ALWAYS);
  }

  async autoLogin(
    type: PortalApiThirdPartType | null | undefined,
    secretThirdPartId: string,
    remember = true,
  ): Promise<boolean> {
    const login = await LoginApi.Instance.thirdPartLogin(type, secretThirdPartId, remember);
    return login !== null && (login.success === true || Boolean(login.UserCode) || !login.ErrMsg);
  }

  async unbind(bindType: PortalApiThirdPartType, bindId: string): Promise<boolean> {
    const host = this.UrlCreator.GetRemoteHost('portal');
    const query = `bind_type=${bindType}&bind_id=${encodeURIComponent(bindId)}`;
    return (await this.Remote.get(`${host}/ashx/PublicUnbindThirdPart.ashx?${query}`)) === 'ok';
  }
}
