import { listen, phone } from '../bridge';
import type {
  DeviceBase,
  DeviceType,
  InAppBrowser,
  OpenFileOptions,
  PageMessage,
  PickResult,
  PickerOptions,
  UIModeEvent,
} from '../device-base';
import type { DeviceResult } from '../device-result';
import { IOS } from './ios';
import { LocalFile } from './local-file';

const BROWSER_FEATURES = 'toolbar=yes,hideurlbar=yes,closebuttoncaption=关闭,hidenavigationbuttons=no';
const SHOWN_BY_BROWSER = ['bmp', 'jpg', 'jpeg', 'png', 'gif', 'html', 'htm', 'txt', 'mp4'];

/** The Android phone shell: where it differs from the iOS one. */
export class Android extends IOS {
  override get type(): DeviceType {
    return 'android';
  }

  override openInNewBrowser(
    url: string,
    target?: string,
    features?: string | null,
    extra?: { isClearCache?: boolean } | null,
    onMessage?: (event: { data: PageMessage }) => void,
  ): InAppBrowser | null {
    return this._openInNewBrowser(url, target, features ?? BROWSER_FEATURES, extra, onMessage);
  }

  /** The system opens the number, and doesn't tell how that went. */
  override dial(phoneNumber: string, onError?: () => void): void {
    if (phoneNumber && phone().cordova?.InAppBrowser) this.openInNewBrowser(`tel:${phoneNumber}`, '_system');
    else onError?.();
  }

  override afterGoBack(handler?: (event: Event) => void): void {
    if (handler) listen('backbutton', handler);
  }

  override exitApp(): void {
    phone().navigator.app?.exitApp();
  }

  override openFile(
    url: string,
    fileName: string,
    options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
    fail?: (code: unknown, detail?: unknown) => void,
    browser?: InAppBrowser | null,
  ): void {
    const suffix = options?.fileNameSuffix || getFileSuffix(fileName);
    if (options?.openByBrowser === true || SHOWN_BY_BROWSER.includes(suffix)) {
      this.showInBrowser(url, progress, fail, browser);
      return;
    }
    const opener = phone().cordova?.plugins?.fileOpener;
    if (!opener) {
      console.error('openFile error: no plugins fileOpener');
      fail?.(false, 'no plugins fileOpener');
      return;
    }
    opener.open(
      url,
      fileName,
      options?.contentType || LocalFile.getMIME(fileName),
      options?.ifExistsThenDel === true,
      options?.openWithDefault === true,
      () => {
        console.log('openFile finished');
        progress?.(100);
      },
      (reason) => {
        console.error('openFile error', reason);
        fail?.(false, 'error');
      },
    );
  }

  protected override get updateDirectory(): string {
    return this.SystemPaths?.dataDirectory ?? '';
  }

  override mulImgPicker(options?: PickerOptions | null): Promise<PickResult> {
    return super.mulImgPicker(options);
  }

  override shareToWeChat(title: string, description: string, thumb: string, pageUrl: string): Promise<DeviceResult> {
    return super.shareToWeChat(title, description, thumb, pageUrl);
  }

  override afterUIModeChange(handler?: (event: UIModeEvent) => void): void {
    if (handler) listen('mysysuimodechanged', handler);
  }

  override async getVendor(): Promise<DeviceResult<string>> {
    const result = await this.askShell<string>('getVendor', [], '获取厂商发生未知异常');
    if (result.success) console.log(`[getVendor]success,info=${JSON.stringify(result)}`);
    return result;
  }

  override async getPermission(...request: Parameters<DeviceBase['getPermission']>): Promise<DeviceResult<string>> {
    const result = await this.askShell<string>('getPermission', request, '获取权限发生未知异常');
    if (result.success) console.log(`[getPermission]success,info=${JSON.stringify(result)}`);
    return result;
  }
}

const getFileSuffix = (fileName: string) =>
  fileName?.includes('.') ? fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase() : '';
