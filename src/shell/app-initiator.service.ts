import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Subject, firstValueFrom } from 'rxjs';
import { Theme } from '../account/theme.service';
import { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { TranslateService } from '../core/translate.service';
import { VersionService } from '../core/version.service';
import { DeviceFactory } from '../device/device-factory';
import type { DeviceShell } from '../device/device-shell';
import { AppService } from '../navigation/app.service';
import { SCREEN_ID } from '../navigation/page-reuse-strategy';
import { Utility } from '../utility/utility';

const DEVICE_START_DELAY = 100;
const PUSH_START_DELAY = 1000;
const OPENED_NOTICE_DELAY = 10;
/** After a return to the app the network needs a moment; its failures stay without a prompt. */
const SILENCE_AFTER_RESUME = 30_000;
const DEFAULT_WAIT = 500;

/** Sets the client up: the HTTP layer at once, the device only after the user has accepted the agreement. */
@Injectable({ providedIn: 'root' })
export class AppInitiatorService {
  isInit = false;
  /** The one-time set-up has started. */
  isInitAppDevice = false;
  /** The device set-up has finished. */
  isReadyInitDevice = false;
  /** The device has been told that it is ready. */
  isDeviceReady = false;
  readonly deviceReadySubject = new Subject<boolean>();

  private readonly router = inject(Router);
  private readonly appService = inject(AppService);
  private readonly theme = inject(Theme);
  private readonly translate = inject(TranslateService);

  init(): void {
    checkConfiguration();
    this.getDevice();
    RemoteContext.Instance.init(new ActionRemote({ evn: SystemConfig.systemType }));
    void this.theme.setDefaultTheme();
    this.isInit = true;
  }

  /** True once the device is ready, false when that takes too long or somebody else has begun. */
  async initAppAfterAgreeUserAgreement(): Promise<boolean> {
    if (DeviceFactory.getIsDeviceInited()) return true;
    if (this.isInitAppDevice) return false;
    this.isInitAppDevice = true;
    try {
      DeviceFactory.setIsAgreedUserAgreement(true);
      const ready = firstValueFrom(this.deviceReadySubject).then((isReady) => {
        DeviceFactory.setDeviceInited();
        return (this.isDeviceReady = isReady);
      });
      this.initAppDevice();
      const all = Promise.all([ready, this.getVendorConfig()]).then(([isReady]) => isReady);
      const limit = wait(SystemConfig.waitAppInitedTime || DEFAULT_WAIT).then(() => this.isDeviceReady);
      return await Promise.race([all, limit]);
    } catch (error) {
      console.error('initAppAfterAgreeUserAgreement发生异常', error);
      return false;
    }
  }

  private initAppDevice(): void {
    this.getDevice().afterResume(() => this.afterResume());
    setTimeout(() => {
      this.initDevice().catch((error) => console.error('initAppAfterAgreeUserAgreement发生异常', error));
    }, DEVICE_START_DELAY);
  }

  private afterResume(): void {
    const remote = RemoteContext.Instance.Action;
    remote?.setIsSlient(true);
    setTimeout(() => remote?.setIsSlient(false), SILENCE_AFTER_RESUME);
  }

  private async initDevice(): Promise<void> {
    const device = this.getDevice();
    this.theme.listenerUIModeChanged();
    void this.theme.setDefaultTheme();

    if (SystemConfig.isEnablePushNotification) void this.initMsgPush(device);
    else console.log('[DeviceReady]not enable MsgPush');

    if (SystemConfig.getIsEnableFaceLogin()) await device.aliVisionInstall();
    else console.log('[DeviceReady]not enable FaceLogin');

    await this.translate.init();
    this.isReadyInitDevice = true;
    this.deviceReadySubject.next(true);
    console.log('[DeviceReady]afterDeviceReady finished');
  }

  private async initMsgPush(device: DeviceShell): Promise<void> {
    const push = this.appService.MsgPush;
    if (!push.getIsEnablePush()) {
      console.log('[InitPush]not enable');
      return;
    }
    await wait(PUSH_START_DELAY);
    await device.msgPushInit(SystemConfig.isEnableTest);
    push.clearBadgeNumber();
    push.setTage();
    device.msgPushAfterOpenNotification(async (event) => {
      console.warn(event);
      await wait(OPENED_NOTICE_DELAY);
      push.clearBadgeNumber();
      push.setNoticeMsgDataFromNoticeEvent(this.appService, event);
      // The login goes on to a page of its own, so it opens the messages itself once it is done.
      if (!this.isAtLogin()) push.gotoMsgDetailByMsgData(this.appService, false);
    });
  }

  private isAtLogin(): boolean {
    const screen = this.router.routerState.snapshot.root.firstChild?.data[SCREEN_ID];
    return String(screen).startsWith('app-login');
  }

  /** Some makers' phones are shown less. Without an answer the client goes on as configured. */
  private async getVendorConfig(): Promise<void> {
    try {
      const vendor = await this.getDevice().getVendor();
      const reply = await VersionService.Instance.getVendorConfig(vendor);
      const isShown = Utility.FromJson<{ isShowPassedContent?: unknown }>(reply)?.isShowPassedContent;
      if (isShown != null && isShown !== '') SystemConfig.isShowPassedContent = isShown === true;
    } catch (error) {
      console.error('getVendorConfig发生异常', error);
    }
  }

  private getDevice(): DeviceShell {
    return DeviceFactory.getDevice(SystemConfig.systemSubType, SystemConfig.systemSubTypeConfig);
  }
}

function wait(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}

/** A configuration script that is missing or broken leaves the defaults in force, which lead to no server. */
function checkConfiguration(): void {
  const page = globalThis as Record<string, unknown>;
  const missing = ['CompanyAppConfig', 'ExternalConfig', 'ExternalHost'].filter((name) => !page[name]);
  if (missing.length > 0) console.error(`配置脚本缺失或有错误，使用默认配置。没有定义：${missing.join('、')}`);
}
