import { ports } from '../core/ports';
import type { DeviceBase, DeviceType } from './device-base';
import { DeviceShell } from './device-shell';
import { BrowserDevice } from './web/browser-device';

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
      this.deviceType = device.type;
      this.shellInstance = new DeviceShell(device);
      ports.device = () => this.shellInstance;
      ports.isAgreedUserAgreement = () => this.getIsAgreedUserAgreement();
    }
    return this.shellInstance;
  }

  static getDeviceBySysType(systemSubType: string): DeviceBase {
    this.deviceInstance ??= window.CSWLLib_Device?.getDevice(systemSubType) ?? new BrowserDevice();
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
