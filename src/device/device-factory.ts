import { ports } from '../core/ports';
import type { DeviceBase, DeviceType } from './device-base';
import { DeviceShell } from './device-shell';
import { BrowserDevice } from './web/browser-device';
import { BrowserTestDevice } from './web/browser-test-device';
import { WechatMiniProDevice, WechatWebDevice } from './web/wechat-devices';
import { WeComMiniProDevice, WeComWebDevice } from './web/wecom-devices';

declare global {
  interface Window {
    /** The chosen device itself, for a look from the console. */
    CSWL_DEVICEINSTANCE?: DeviceBase | null;
  }
}

const NOT_IN_WECOM = '【运行环境】警告！！！当前未处于企业微信小程序中';
const NOT_IN_WECHAT = '【运行环境】警告！！！当前未处于个人微信小程序中';
const NOT_IN_EITHER = '【运行环境】警告！！！当前未处于企业微信小程序中或个人微信小程序中';

/** The device of each run environment; none when the page runs somewhere else than its configuration says. */
const CHOICES: Record<string, () => DeviceBase | null | undefined> = {
  ios: () => window.CSWLLib_Device?.getDevice('ios'),
  android: () => window.CSWLLib_Device?.getDevice('android'),
  browsertest: () => new BrowserTestDevice(),
  browser: () => {
    if (WeComWebDevice.getIsCorrectEnvironment()) return new WeComWebDevice();
    return WechatWebDevice.getIsCorrectEnvironment() ? new WechatWebDevice() : new BrowserDevice();
  },
  wecomminipro: () => {
    if (WeComMiniProDevice.getIsCorrectEnvironment()) return new WeComMiniProDevice();
    console.error(NOT_IN_WECOM);
    return null;
  },
  wechatminipro: () => {
    if (!WechatMiniProDevice.getIsCorrectEnvironment()) console.error(NOT_IN_WECHAT);
    return new WechatMiniProDevice();
  },
  wechatpro: () => {
    if (WeComMiniProDevice.getIsCorrectEnvironment()) return new WeComMiniProDevice();
    if (WechatMiniProDevice.getIsCorrectEnvironment()) return new WechatMiniProDevice();
    console.error(NOT_IN_EITHER);
    return new BrowserDevice();
  },
};

/** Chooses the device that serves the page, once, and hands the same shell over it to every caller. */
export class DeviceFactory {
  static deviceInstance: DeviceBase | null = null;
  static shellInstance: DeviceShell | null = null;
  static systemSubType: string | null = null;
  static deviceType: DeviceType | null = null;

  static getDevice(systemSubType: string, _config?: object): DeviceShell {
    if (!this.shellInstance) {
      this.systemSubType = systemSubType;
      const device = this.getDeviceBySysType(systemSubType);
      window.CSWL_DEVICEINSTANCE = device;
      this.deviceType = device.type;
      this.shellInstance = new DeviceShell(device);
      ports.device = () => this.shellInstance;
      ports.isAgreedUserAgreement = () => this.getIsAgreedUserAgreement();
    }
    return this.shellInstance;
  }

  static getDeviceBySysType(systemSubType: string): DeviceBase {
    if (!this.deviceInstance) {
      const chosen = CHOICES[systemSubType]?.();
      if (chosen) console.warn(`【运行环境】device.type=${chosen.type}`);
      else console.error('【运行环境】device.type=null');
      // The client needs some device to show anything at all.
      this.deviceInstance = chosen ?? new BrowserDevice();
    }
    return this.deviceInstance;
  }

  static setIsAgreedUserAgreement(isAgreed: boolean): void {
    this.shellInstance?.setIsAgreedUserAgreement(isAgreed);
  }

  static getIsAgreedUserAgreement(): boolean {
    return this.shellInstance?.getIsAgreedUserAgreement() ?? false;
  }

  static setDeviceInited(): void {
    this.shellInstance?.setDeviceInited();
  }

  static getIsDeviceInited(): boolean {
    return this.shellInstance?.getIsDeviceInited() ?? false;
  }
}
