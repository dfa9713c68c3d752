// Entry of the device library: a script of its own that the application page loads before the application.
import type { DeviceBase } from '../device-base';
import { Android } from './android';
import { IOS } from './ios';

/** The phone's devices, each made when it is first asked for. */
export class Device {
  private static iosInstance: IOS | null = null;
  private static androidInstance: Android | null = null;

  static getDevice(systemType: string): DeviceBase | null {
    if (systemType === 'ios') return (this.iosInstance ??= new IOS());
    if (systemType === 'android') return (this.androidInstance ??= new Android());
    return null;
  }
}

declare global {
  interface Window {
    CSWLLib_Device?: Pick<typeof Device, 'getDevice'>;
  }
}

window.CSWLLib_Device = Device;
