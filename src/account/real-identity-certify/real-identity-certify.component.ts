import { Component, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { ports } from '../../core/ports';
import { DetailPageBase } from '../../framework/detail-page-base';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RecordLoader } from '../../framework/record-loader';
import { whenOpenedAgain } from '../../framework/shown-again';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { OneAtATime } from '../../utility/one-at-a-time';
import { Utility } from '../../utility/utility';
import { messageOf } from '../login-reply';
import { VisionService } from '../vision.service';

/** The face that the camera sees isn't the one on the identity card. */
const FACE_MISMATCH = '2006';

/** The user proves with the phone's camera to be a real person, and may then log in with the face. */
@Component({
  selector: 'app-realidentitycertify',
  imports: [LoadStateComponent, PageHeaderComponent, ReactiveFormsModule, TouchClickDirective],
  templateUrl: './real-identity-certify.component.html',
  styleUrl: './real-identity-certify.component.css',
})
export class RealIdentityCertifyComponent extends DetailPageBase {
  /** null until the server has answered. */
  protected readonly isPassed = signal<boolean | null>(null);
  protected readonly IsEnableThirdPartLogin = new FormControl(false, { nonNullable: true });
  /** What the server knows; the switch goes back to it when a change fails. */
  private isEnableThirdPartLogin = false;
  private readonly requests = new OneAtATime();
  protected readonly identity = new RecordLoader(async () => {
    const identity = await VisionService.Instance.getRealIdentityResult(true);
    if (identity) {
      this.setSwitch(identity.IsEnableThirdPartLogin);
      this.isPassed.set(identity.IsPassed);
    }
    return identity;
  });

  constructor() {
    super('realidentitycertify');
    this.IsEnableThirdPartLogin.valueChanges.pipe(takeUntilDestroyed()).subscribe((isWanted) => {
      void this.run(() => this.doEnableOrDisableThridPartAccount(isWanted));
    });
    void this.identity.load();
    // The question of an ended login names that login, and is refused also after the next one.
    whenOpenedAgain(() => void this.identity.load());
  }

  protected async startCertify(): Promise<void> {
    await this.run(async () => {
      const problem = await this.certify();
      if (problem) ui.toast(problem);
      else this.isPassed.set(true);
    });
    // Whoever has gone on meanwhile finds the switch when he comes back.
    if (this.isPassed() && !this.isLeft && (await Utility.confirm('实人认证已成功，是否启用扫脸登录？'))) {
      await this.run(() => this.doEnableOrDisableThridPartAccount(true));
    }
  }

  /** Runs the check on the phone and has the server store it. Answers what went wrong. */
  private async certify(): Promise<string | null> {
    const device = ports.device();
    if (!device?.getIsDeviceInited()) return '设备尚未初始化';
    const uuid = (await device.getSecureDeviceInfo())?.uuid;
    if (!uuid) return '获取设备识别码发生错误';
    const meta = await device.getAliVisionMetaInfos();
    if (!meta?.success || !meta.data) return '获取设备信息发生异常';

    const ticket = await VisionService.Instance.getRealPeopleCertifyId(meta.data);
    if (!ticket || !ticket.success || !ticket.data) {
      return messageOf(ticket) || '获取实人认证识别码发生错误';
    }
    const { CertifyId, OuterOrderNo } = ticket.data;
    const check = await device.aliVisionVerify('实人认证', '实人认证，需要摄像头访问权限', CertifyId, true);
    const code = String(('data' in check && check.data?.code) || 0);
    console.log(`[aliVisionVerify]success=${check.success},code=${code}`);
    if (!check.success) {
      return code === FACE_MISMATCH ? '身份证与面部识别信息不符，请重新认证' : `本地认证失败(${code})`;
    }
    const result = await VisionService.Instance.afterClientRealIdentity(CertifyId, OuterOrderNo, uuid);
    return result && result.success && result.data ? null : messageOf(result) || '设置实人认证结果发生异常';
  }

  private async doEnableOrDisableThridPartAccount(isWanted: boolean): Promise<void> {
    if (!(await this.bindThirdPart())) return;
    const { success, data } = await VisionService.Instance.setEnableFaceIdLogin(isWanted);
    const isDone = success && Boolean(data);
    this.setSwitch(isDone ? isWanted : this.isEnableThirdPartLogin);
    ui.toast(`${isWanted ? '启用' : '禁用'}扫脸登录${isDone ? '成功' : '失败'}`);
  }

  /** Makes sure that the face belongs to the login account. */
  private async bindThirdPart(): Promise<boolean> {
    const refuse = (message: string, isEnabled = this.isEnableThirdPartLogin) => {
      this.setSwitch(isEnabled);
      ui.toast(message);
      return false;
    };
    const path = await VisionService.Instance.getBindThirdPartPath();
    if (!path.success || !path.data) return refuse(messageOf(path) || '获取绑定登录账户地址发生错误');
    if (path.data === 'bound') return true;

    const reply = await VisionService.Instance.callBindThirdPartPath(path.data.Path);
    const isBound = reply === 'ok';
    const stored = await VisionService.Instance.setBindThirdPartAccountResult(isBound, path.data.ThirdPartId, isBound);
    if (!isBound) return refuse(messageOf(reply) || '人脸识别信息绑定登录账户失败', false);
    return stored.success && stored.data ? true : refuse(messageOf(stored) || '设置绑定登录账户结果发生错误');
  }

  /** Moves the switch without starting what a tap on it starts. */
  private setSwitch(isEnabled: boolean): void {
    this.isEnableThirdPartLogin = isEnabled;
    this.IsEnableThirdPartLogin.setValue(isEnabled, { emitEvent: false });
  }

  /** One request chain at a time, under the busy indicator. */
  private async run(task: () => Promise<void>): Promise<void> {
    await this.requests.run(() => ui.busy(task()));
  }
}
