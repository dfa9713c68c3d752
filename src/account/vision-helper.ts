import { ports } from '../core/ports';
import type { AppService } from '../navigation/app.service';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { Utility } from '../utility/utility';
import { messageOf } from './login-reply';
import { VisionService } from './vision.service';

const NOT_INITED = '设备尚未初始化';

/** The user is shown that he waits, but not while he is asked. */
const busy = <T>(work: Promise<T>): Promise<T> => ports.ui?.busy(work) ?? work;

/** Runs whole face checks: before a sensitive action, and in place of a password. */
export class VisionHelper {
  constructor(private readonly appService: AppService) {}

  // ---- a logged-in user ---------------------------------------------------------------------------------------------

  /**
   * Makes sure that it is the user who acts. "valid": an earlier check still counts. "notcertify": there is no face to
   * compare with, and the certification screen is open. Nobody is asked or led anywhere once the screen is left.
   */
  async checkBioassayIsValid(
    actionName: string,
    screen: { readonly isLeft: boolean },
  ): Promise<'valid' | 'notcertify' | boolean> {
    const device = ports.device();
    if (!device?.getIsDeviceInited()) return refuse(NOT_INITED);
    const uuid = (await busy(device.getSecureDeviceInfo()))?.uuid;
    if (!uuid) return refuse('获取设备识别码发生错误');

    const earlier = await busy(VisionService.Instance.checkBioassayIsValid(uuid));
    if (earlier.success && earlier.data === 'valid') return 'valid';
    if (screen.isLeft) return false;
    if (!(await Utility.confirm(`验证您的身份后才能${actionName}，是否开始核实身份？`))) return false;

    const identity = await busy(VisionService.Instance.getRealIdentityResult(true));
    if (screen.isLeft) return false;
    if (!identity) return refuse('获取实人认证状态发生错误，请稍候再试');
    if (!identity.IsPassed) {
      this.gotoRealidentitycertify();
      return 'notcertify';
    }
    return busy(this.startBioassay(actionName, `${actionName}，需要摄像头访问权限`, uuid));
  }

  async startBioassay(actionName: string, permissionText: string, deviceUUID: string): Promise<boolean> {
    const device = ports.device();
    const meta = await device?.getAliVisionMetaInfos();
    if (!meta?.success || !meta.data) return refuse('获取设备信息发生异常');

    const ticket = await VisionService.Instance.getBioassayCertifyIdByLogin(deviceUUID, meta.data);
    if (!ticket || !ticket.success || !ticket.data) {
      return refuse(messageOf(ticket) || '获取检测识别码发生错误');
    }
    const { CertifyId, OuterOrderNo } = ticket.data;
    const check = await device?.aliVisionVerify(actionName, permissionText, CertifyId, true);
    if (!check?.success) return refuse('检测失败');

    const result = await VisionService.Instance.afterBioassayCertify(CertifyId, OuterOrderNo, deviceUUID, meta.data);
    if (!result || !result.success || !result.data) {
      return refuse(messageOf(result) || '获取检测识别码结果发生异常');
    }
    return result.data > 0;
  }

  gotoRealidentitycertify(): void {
    this.appService.addCurPagePathToBackUrl();
    NavigationTaskQueue.Instance.navigate(['/realidentitycertify']);
  }

  // ---- nobody logged in yet -----------------------------------------------------------------------------------------

  async getBindAndEnableThirdPartRealIdentityId(loginCode: string): Promise<number | null> {
    const id = await VisionService.Instance.GetBindAndEnableThirdPartRealIdentityId(loginCode);
    if (id === -9) console.error(`${loginCode}有多个账户，无法使用人脸识别登录`);
    return id;
  }

  /** The address that logs the user in, or false. */
  async checkBioassayIsValidWhenUnLogin(loginCode: string, faceLoginId?: number | null): Promise<string | false> {
    const id = faceLoginId || (await this.getBindAndEnableThirdPartRealIdentityId(loginCode));
    if (!id || id < 1) return false;
    return this.startBioassayWhenUnLogin('人脸识别登录', '人脸识别登录，需要摄像头访问权限', id);
  }

  /** Apart from a device that isn't ready, the login screen says what went wrong. */
  async startBioassayWhenUnLogin(title: string, permissionText: string, faceLoginId: number): Promise<string | false> {
    const device = ports.device();
    if (!device?.getIsDeviceInited()) return refuse(NOT_INITED);
    const uuid = (await device.getSecureDeviceInfo())?.uuid ?? '';
    const meta = (await device.getAliVisionMetaInfos())?.data ?? '';

    const ticket = await VisionService.Instance.GetBioassayCertifyIdById(faceLoginId, uuid, meta);
    if (!ticket || !ticket.success || !ticket.data) return false;
    const { Id, CertifyId, OuterOrderNo } = ticket.data;
    const check = await device.aliVisionVerify(title, permissionText, CertifyId, true);
    if (!check?.success) return false;

    const login = await VisionService.Instance.afterBioassayCertifyById(Id, CertifyId, OuterOrderNo, uuid, meta);
    return (login && login.success && login.data) || false;
  }
}

function refuse(message: string): false {
  ports.ui?.toast(message);
  return false;
}
