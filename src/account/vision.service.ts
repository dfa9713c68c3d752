import { ApiBase } from '../core/api-base';
import type { ApiReply } from '../core/response';
import { type Span, Visit } from '../core/visit';
import { LoginApi } from './login-api';
import type { TextReply } from './login-reply';
import { UserAccess } from './user-access';

/** Face checks and real-person certification on the mobile API. A call whose arguments are missing answers false. */
export class VisionService extends ApiBase {
  static readonly Instance = new VisionService();
  protected override cacheKeyPrefix = 'visionv5t';

  // ---- certification ------------------------------------------------------------------------------------------------

  async getRealPeopleCertifyId(deviceMetaInfo: string): Promise<ApiReply<CertifyTicket> | false> {
    return Boolean(deviceMetaInfo) && this.askAsUser('GetRealPeopleCertifyId', { deviceMetaInfo });
  }

  async afterClientRealIdentity(
    certifyId: string,
    outerOrderNo: string,
    deviceUUID: string,
  ): Promise<ApiReply<boolean> | false> {
    if (!certifyId || !outerOrderNo) return false;
    return this.askAsUser('AfterClientRealIdentity', { certifyId, outerOrderNo, deviceUUID });
  }

  /** What the user has passed; null when the server didn't say. */
  async getRealIdentityResult(_force = false): Promise<RealIdentityResult | null> {
    const { success, data } = await this.askAsUser<RealIdentityResult>(
      'GetRealIdentityResult',
      {},
      { body: {}, silent: true },
    );
    if (!success) return null;
    return {
      IsPassed: data?.IsPassed === true,
      IsBindThirdPartLogin: data?.IsBindThirdPartLogin === true,
      IsEnableThirdPartLogin: data?.IsEnableThirdPartLogin === true,
    };
  }

  // ---- face login of the account ------------------------------------------------------------------------------------

  /** "bound", or where the face is bound to the account. */
  getBindThirdPartPath(): Promise<ApiReply<'bound' | BindPath>> {
    return this.askAsUser('GetBindThirdPartPath', {});
  }

  /** Binds the face; "ok" when that is done. */
  callBindThirdPartPath(path: string): Promise<TextReply> {
    return this.Remote.get(path);
  }

  setBindThirdPartAccountResult(
    isSuccess: boolean,
    thirdPartId: string | number,
    isEnable: boolean,
  ): Promise<ApiReply<boolean>> {
    return this.askAsUser('SetBindThirdPartAccountResult', { isSuccss: isSuccess, thirdPartId, isEnable });
  }

  setEnableFaceIdLogin(isEnable: boolean): Promise<ApiReply<boolean>> {
    return this.askAsUser('SetEnableFaceIdLogin', { isEnable });
  }

  // ---- face checks of a logged-in user ------------------------------------------------------------------------------

  /** "valid" when an earlier check on this device still counts. */
  checkBioassayIsValid(deviceUUID: string): Promise<ApiReply<string>> {
    return this.askAsUser('CheckBioassayIsValid', { deviceUUID }, { silent: true });
  }

  async getBioassayCertifyIdByLogin(
    deviceUUID: string,
    deviceMetaInfo: string,
  ): Promise<ApiReply<CertifyTicket> | false> {
    if (!deviceUUID || !deviceMetaInfo) return false;
    return this.askAsUser('GetBioassayCertifyIdByLogin', { deviceUUID, deviceMetaInfo });
  }

  /** Above 0 when the check passed. */
  async afterBioassayCertify(
    certifyId: string,
    outerOrderNo: string,
    deviceUUID: string,
    deviceMetaInfo: string,
  ): Promise<ApiReply<number> | false> {
    if (!certifyId || !outerOrderNo) return false;
    return this.askAsUser('AfterBioassayCertify', { certifyId, outerOrderNo, deviceUUID, deviceMetaInfo });
  }

  // ---- face checks before a login -----------------------------------------------------------------------------------

  /** The id of the account's face login, 0 without one; -9 when several accounts share the code; null without an answer. */
  async GetBindAndEnableThirdPartRealIdentityId(userCode: string): Promise<number | null> {
    const options = { body: {}, silent: true, span: Visit.current.door };
    const reply = await this.ask<number>('GetBindAndEnableThirdPartRealIdentityId', { userCode }, options);
    return reply.success ? reply.data || 0 : null;
  }

  async GetBioassayCertifyIdById(
    id: number,
    deviceUUID: string,
    deviceMetaInfo: string,
  ): Promise<ApiReply<FaceCertifyTicket> | false> {
    if (!deviceUUID || !deviceMetaInfo) return false;
    return this.ask(
      'GetBioassayCertifyIdById',
      { id, deviceUUID, deviceMetaInfo },
      { span: LoginApi.Instance.lastAttempt },
    );
  }

  /** The address that logs the user in. */
  async afterBioassayCertifyById(
    id: number,
    certifyId: string,
    outerOrderNo: string,
    deviceUUID: string,
    deviceMetaInfo: string,
  ): Promise<ApiReply<string> | false> {
    if (id < 1 || !certifyId || !outerOrderNo) return false;
    const values = { id, certifyId, outerOrderNo, deviceUUID, deviceMetaInfo };
    return this.ask('AfterBioassayCertify', values, { span: LoginApi.Instance.lastAttempt });
  }

  // -------------------------------------------------------------------------------------------------------------------

  private askAsUser<T>(action: string, values: VisionValues, options?: VisionOptions): Promise<ApiReply<T>> {
    const encryptUserInfo = UserAccess.Instance.getMobileAPIEncryptUserInfo() ?? '';
    return this.ask(action, { encryptUserInfo, ...values }, options);
  }

  private ask<T>(
    action: string,
    values: VisionValues,
    { body = { pretreat: 'true' }, silent, span }: VisionOptions = {},
  ): Promise<ApiReply<T>> {
    const query = Object.entries(values)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
      .join('&');
    return this.postApi(`mobile`, `/api/Vision/${action}`, body, { query, silent, span });
  }
}

type VisionValues = Record<string, string | number | boolean>;

interface VisionOptions {
  body?: object;
  silent?: boolean;
  span?: Span;
}

export interface RealIdentityResult {
  /** The user has passed the real-person certification. */
  IsPassed: boolean;
  /** The face is bound to the account. */
  IsBindThirdPartLogin: boolean;
  /** The user may log in with the face. */
  IsEnableThirdPartLogin: boolean;
}

export interface CertifyTicket {
  /** For the face-verification plug-in. */
  CertifyId: string;
  OuterOrderNo: string;
}

export interface FaceCertifyTicket extends CertifyTicket {
  Id: number;
}

export interface BindPath {
  ThirdPartId: string | number;
  Path: string;
}
