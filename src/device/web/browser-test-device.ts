/*
 * Stands in for a phone during development: device calls become console lines, alerts, timers and
 * fixed answers. Several methods log first and then hand over to `BrowserDevice`, so their result
 * is that of the plain browser. Reading a file uses real data: `localFileReader` takes a data URL
 * from `chooseFile`, or a sample picture on a mobile, and converts it to the form the caller asked
 * for. The hidden file input is created once and found again by its id.
 */
import { ports } from '../../core/ports';
import { ImageUtil } from '../../core/image-util';
import { Response } from '../../core/response';
import { Utility } from '../../utility/utility';
import type {
  CopyResult,
  DeviceType,
  HotUpdateItem,
  OpenFileOptions,
  ReadResult,
  ReadResultType,
} from '../device-base';
import type { DeviceResult } from '../device-result';
import { BrowserDevice } from './browser-device';

const FILE_INPUT_ID = 'filebadsa65trf';
const RESUME_DELAY = 30_000;

/** For development: says what a phone would do, and reads real files of the computer. */
export class BrowserTestDevice extends BrowserDevice {
  override get type(): DeviceType {
    return 'browsertest';
  }

  override afterResume(handler?: () => void): void {
    // Plays the return to the app: the handler runs once, 30 seconds after this call.
    if (handler) setTimeout(handler, RESUME_DELAY);
  }

  override dial(phoneNumber?: string): void {
    ports.ui?.alert(`你拨打了电话:${phoneNumber}`);
  }

  override camera(success: (fileAddress: string | null) => void): void {
    console.log('调用了摄像头或者相册');
    success(null);
  }

  override get NetWorkState(): string {
    return 'wifi';
  }

  override openFile(
    url: string,
    _fileName: string,
    _options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
  ): void {
    if (!progress) {
      this.openInNewBrowser(url);
      return;
    }
    let percent = 0;
    // One tick a second: five ticks report 20, 40, 60, 80 and 100, and the sixth stops the timer
    // and opens the address, about 6 seconds after the call.
    const timer = setInterval(() => {
      percent += 20;
      if (percent <= 100) {
        progress(percent);
      } else {
        clearInterval(timer);
        this.openInNewBrowser(url);
      }
    }, 1000);
  }

  override async localFileReader(
    _path: string,
    _mimeType?: string,
    resultType?: ReadResultType,
  ): Promise<ReadResult | null> {
    const dataUrl = Utility.getIsMobile() ? (await import('./sample-picture')).SAMPLE_PICTURE : await chooseFile();
    if (!dataUrl) return null;
    // Any `resultType` but 'base64', a missing one included, yields a Blob.
    return { file: resultType === 'base64' ? dataUrl : ImageUtil.convertBase64ToBlob(dataUrl) };
  }

  override async updateMinorVersion(
    items: HotUpdateItem[] = [],
    progress?: (index: number, fileName: string) => void,
  ): Promise<Response> {
    // Waits 300 ms before each item and once more at the end, so 3 items take about 1200 ms and
    // report the indexes 0, 1 and 2.
    for (const index of items.keys()) {
      await Utility.sleep(300);
      progress?.(index, `文件_${index}.txt`);
    }
    await Utility.sleep(300);
    return new Response('更新版本').set('更新成功');
  }

  override shareToWeChat(...share: unknown[]): Promise<DeviceResult> {
    console.log(`分享内容=${JSON.stringify(share)}`);
    return super.shareToWeChat();
  }

  override customShareToWeChat(share: object): Promise<DeviceResult> {
    console.log(`自定义分享到微信=${JSON.stringify(share)}`);
    return super.customShareToWeChat(share);
  }

  override async saveImgToAlbum(albumName: string, image: string): Promise<DeviceResult<string>> {
    this.openInNewBrowser(image, 'blank');
    ports.ui?.alert(`调用了保存图片到相册：${albumName}`);
    return { success: true, data: '一个保存的地址' };
  }

  override msgPushInit(): Promise<DeviceResult> {
    console.log('call message push init');
    return super.msgPushInit();
  }

  override msgPushGoToAppNotificationSettings(): DeviceResult {
    console.log('跳转到消息推送设置界面');
    return super.msgPushGoToAppNotificationSettings();
  }

  override msgPushSetBadgeNumber(count?: number): DeviceResult {
    console.log(`调用设置图标角标数字=${count}`);
    return super.msgPushSetBadgeNumber();
  }

  override getIsSupportClipboardPlugIn(): boolean {
    return true;
  }

  override copyText(text: string): CopyResult {
    console.log('called copyText');
    return super.copyText(text);
  }

  override clearCookies(): void {
    console.log('调用清理全部Cookies');
  }

  override setCookie(url?: string): void {
    // Query and fragment are cut off before logging: `a/b?x=1#c` is printed as `a/b`.
    console.log(`设置单个Cookie,url=${url?.replace(/[?#].*/s, '')}`);
  }
}

/** The data URL of a file that the user chooses, or null. */
function chooseFile(): Promise<string | null> {
  let input = document.getElementById(FILE_INPUT_ID) as HTMLInputElement | null;
  if (!input) {
    input = document.createElement('input');
    input.id = FILE_INPUT_ID;
    input.type = 'file';
    input.hidden = true;
    document.body.append(input);
  }
  const chosen = input;
  // Without this reset, choosing the same file again would not fire `change`.
  chosen.value = '';
  return new Promise((resolve) => {
    // Closing the dialog must settle the promise too, or the waiting read would hang. As
    // properties, these handlers replace those of the call before.
    chosen.oncancel = () => resolve(null);
    chosen.onchange = () => {
      const file = chosen.files?.[0];
      if (!file) return resolve(null);
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result as string);
      reader.onerror = () => resolve(null);
      reader.readAsDataURL(file);
    };
    chosen.click();
  });
}
