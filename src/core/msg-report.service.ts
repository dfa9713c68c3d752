/*
 * Gathers an error text, the login, the configuration and a description of the device into one
 * record, and posts it as JSON text in the form field `msg`. The device is asked before anything
 * is sent, and its failure becomes a text in the record, so that it doesn't stop the report.
 */
import { StringUtil } from '../utility/string-util';
import { ApiBase } from './api-base';
import { MsgReportType } from './enumerations';
import { ports } from './ports';
import type { ActionRemote } from './remote';
import { RemoteContext } from './remote-context';
import type { ApiReply } from './response';
import { SystemConfig } from './system-config';
import { ALWAYS } from './visit';

/** Sends error reports to the mobile API. */
export class MsgReportService extends ApiBase {
  static readonly Instance = new MsgReportService();
  protected override cacheKeyPrefix = 'reportv5';

  /** A report outlives the login under which it has become due. */
  override get Remote(): ActionRemote {
    return super.Remote.within(ALWAYS);
  }

  /** Answers whether the report was accepted. Its own failure is neither shown nor reported. */
  async save(type: MsgReportType, tip: string, message: string): Promise<boolean> {
    if (!RemoteContext.Instance.IsInit) return false;
    // The two fields set to undefined must follow the spread to override it; `JSON.stringify` then
    // leaves them out. The login is read before the wait for the device, so a change during that
    // wait doesn't alter the record.
    const record = {
      type: MsgReportType[type],
      tenantcode: this.LoginUserCompanyCode,
      userid: this.LoginUserID,
      sysconfig: JSON.stringify({ ...SystemConfig, loginToken: undefined, testLoginPassword: undefined }),
      tip: StringUtil.htmlEncode(tip),
      msg: StringUtil.htmlEncode(message),
      device: await describeDevice(),
      appcode: SystemConfig.appCode,
      systype: SystemConfig.systemType,
      version: `${SystemConfig.version}.${SystemConfig.versionMinor}`,
      company: SystemConfig.companyCode,
      env: SystemConfig.environment,
    };
    const reply = await this.Remote.ajax<ApiReply>({
      method: 'POST',
      url: this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost('mobilefixed'), '/api/MsgReport/Report'),
      data: { msg: JSON.stringify(record) },
      dataType: 'json',
      noReport: true,
    });
    return reply.success === true;
  }
}

async function describeDevice(): Promise<string> {
  // Without the user's consent the device isn't asked at all.
  if (!ports.isAgreedUserAgreement()) return '用户尚未同意隐私政策';
  try {
    const device = ports.device();
    // With no device chosen the spread adds nothing and the undefined network is dropped, which
    // gives "{}".
    return JSON.stringify({ ...(await device?.getSecureDeviceInfo()), network: device?.NetWorkState });
  } catch (error) {
    const { name, message } = error as Error;
    return `获取设备信息发生异常:name=${name};message=${message}`;
  }
}
