/*
 * Adapts the browser device to pages shown by WeChat, either directly or in a mini-program. The
 * static environment checks compare the one shell type that `WechatShell` found, so at most one of
 * the two classes matches a page. Window and file actions go through `WechatHelper`, whose boolean
 * answers decide whether a file still has to be opened in the ordinary way.
 */
import { Utility } from '../../utility/utility';
import type { DeviceType, OpenFileOptions } from '../device-base';
import type { DeviceResult } from '../device-result';
import { isScriptAddress } from '../web-address';
import { WechatHelper } from '../wechat-helper';
import { WechatShell, WechatShellType } from '../wechat-shell';
import { BrowserDevice } from './browser-device';

/** The browser inside WeChat. It has one window, so other pages take the place of this one. */
export class WechatWebDevice extends BrowserDevice {
  static getIsCorrectEnvironment(): boolean {
    return WechatShell.Instance.getWechatShellType() === WechatShellType.InWeChatWeb;
  }

  override get type(): DeviceType {
    return 'wechat';
  }

  override exitApp(): void {
    WechatHelper.Instance.closeWindow();
  }

  /**
   * Null because there is no new window to hand back. Blank and script addresses are ignored.
   */
  override openInNewBrowser(url: string): null {
    const address = url?.trim();
    if (address && !isScriptAddress(address)) location.assign(address);
    return null;
  }

  override getVendor(): Promise<DeviceResult<string>> {
    return Promise.resolve({ success: true, data: 'wechat' });
  }
}

/** The web view of a WeChat mini-program, whose own pages show files. */
export class WechatMiniProDevice extends WechatWebDevice {
  static override getIsCorrectEnvironment(): boolean {
    return WechatShell.Instance.getWechatShellType() === WechatShellType.InWeChatMiniPro;
  }

  override get type(): DeviceType {
    return 'wechatminipro';
  }

  override openFile(
    url: string,
    fileName: string,
    _options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
  ): boolean {
    // The ordinary window is the fallback when the mini-program can't take the file, for example
    // when its address has no suffix.
    if (!this.showInMiniProgram(url, fileName) && !isScriptAddress(url)) window.open(url, '_blank', 'noopener');
    progress?.(100);
    return true;
  }

  private showInMiniProgram(url: string, fileName: string): boolean {
    const helper = WechatHelper.Instance;
    const { suffix } = Utility.getFileNameAndSuffixByUrl(url);
    if (!suffix || !helper.getIsInWechatMiniPro()) return false;
    // Images have left by the first branch, hence the fixed `false` for `isImage` in the second.
    return Utility.getIsImageFile(suffix)
      ? helper.previewImage(url)
      : helper.openFileByMiniPro(url, fileName, suffix, false);
  }
}
