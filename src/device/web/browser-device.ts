/*
 * Implements the device interface for an ordinary browser, so that screens written for the phone
 * run without plug-ins. Opening windows, copying text, saving images and sending requests do real
 * work through the page. Most other operations answer at once with a fixed value or merely call
 * the handler they were given, and they keep no state, so a value that was set is not found by a
 * later query.
 */
import { ports } from '../../core/ports';
import { Response } from '../../core/response';
import {
  DeviceBase,
  type CopyRequest,
  type CopyResult,
  type DeviceRequest,
  type DeviceType,
  type FaceVerifyInfo,
  type NativeRequestOptions,
  type NativeResponse,
  type OpenFileOptions,
  type PageMessage,
  type PickResult,
  type PushAlias,
  type PushTags,
  type ReadResult,
  type SystemPaths,
  type UploadOptions,
} from '../device-base';
import type { DeviceResult } from '../device-result';
import { isScriptAddress } from '../web-address';
import { sendByPage } from './page-request';
import { saveImage } from './save-image';
import { listenToWindow } from './window-messages';

/**
 * Wraps a fixed value as a successful answer that is already resolved.
 */
const ok = <T>(data: T): Promise<DeviceResult<T>> => Promise.resolve({ success: true, data });

/** A plain browser. What a browser lacks gets a fixed answer, so that the same screens run here. */
export class BrowserDevice extends DeviceBase {
  override get type(): DeviceType {
    return 'browser';
  }

  /**
   * There is no device event to wait for, so the handler runs before this method returns.
   */
  afterDeviceready(handler?: () => void): void {
    handler?.();
  }

  afterOnline(handler?: () => void): void {
    handler?.();
  }

  afterOnPause(handler?: () => void): void {
    handler?.();
  }

  afterResume(handler?: () => void): void {
    handler?.();
  }

  /**
   * Returns null in each case, so a caller cannot get hold of the window and receives messages
   * only through onMessage.
   */
  openInNewBrowser(
    url: string,
    target = '_blank',
    _features?: string | null,
    _extra?: object | null,
    onMessage?: (event: { data: PageMessage }) => void,
  ): null {
    const address = url?.trim();
    // Script addresses are refused because they would run in this page.
    if (!address || isScriptAddress(address)) return null;
    // Only a page that may answer learns which window opened it.
    const opened = window.open(address, target, onMessage ? '' : 'noopener');
    // Needs the window returned above. With 'noopener' window.open returns null, which is why that
    // feature is left out when messages are expected.
    if (onMessage) listenToWindow(opened, onMessage);
    return null;
  }

  dial(): void {}

  /**
   * Null tells the caller that there is no picture.
   */
  camera(success: (fileAddress: string | null) => void): void {
    success(null);
  }

  override get SystemPaths(): SystemPaths {
    return {};
  }

  override get NetWorkState(): string {
    return 'unknown';
  }

  fileUpload(
    _fileName: string,
    _fileAddress: string,
    _serverUrl: string,
    _options?: UploadOptions | null,
    success?: (result: unknown) => void,
  ): void {
    // Nothing is sent; the caller merely sees a finished upload.
    success?.(true);
  }

  afterGoBack(handler?: (event: Event) => void): void {
    // The browser's back button shows up as popstate, which also fires for a forward step in the
    // history.
    if (handler) window.addEventListener('popstate', handler);
  }

  exitApp(): void {
    ports.ui?.alert('调用退出应用');
  }

  openFile(
    url: string,
    _fileName: string,
    _options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
  ): void {
    // Reports 100 after opening and also after a refusal, so a caller waiting for the progress to
    // finish is not left hanging.
    const end = () => progress?.(100);
    const open = () => {
      this.openInNewBrowser(url, '_blank');
      end();
    };
    // Some seconds after the last tap a browser opens no window, and tells nobody.
    if (this.type === 'browser' && navigator.userActivation?.isActive === false && ports.ui) {
      // The tap on the confirmation counts as a new user action, which lets the browser open the
      // window. A browser without userActivation yields undefined instead of false and takes the
      // direct way.
      ports.ui.confirm('文件已准备好，现在打开吗？', open, end);
    } else {
      open();
    }
  }

  localFileReader(_path: string): Promise<ReadResult | null> {
    return Promise.resolve(null);
  }

  updateMinorVersion(): Promise<Response> {
    // This Response is the class imported from core, not the fetch API's global of the same name.
    return Promise.resolve(new Response('更新版本').set('更新成功'));
  }

  getWWWRootHTMLPath(): string {
    return './index.html?t=12321';
  }

  mulImgPicker(): Promise<PickResult> {
    // Three entries without an address, so a screen can lay out a selection although no image
    // exists.
    return Promise.resolve([{ uri: null }, { uri: null }, { uri: null }]);
  }

  isInstalledWeChat(): Promise<DeviceResult<boolean>> {
    return ok(false);
  }

  shareToWeChat(..._share: unknown[]): Promise<DeviceResult> {
    ports.ui?.alert('调用了分享内容到微信');
    return Promise.resolve({ success: true });
  }

  customShareToWeChat(_share: object): Promise<DeviceResult> {
    ports.ui?.alert('调用了自定义分享到微信');
    return Promise.resolve({ success: true });
  }

  saveImgToAlbum(albumName: string, image: string): Promise<DeviceResult<string>> {
    return saveImage(albumName, image);
  }

  msgPushInit(): Promise<DeviceResult> {
    return Promise.resolve({ success: true });
  }

  msgPushGetRegistrationID(): Promise<DeviceResult<string>> {
    return ok('1a0018970a3c0a31570');
  }

  msgPushGetIsNotificationEnabled(): Promise<DeviceResult<boolean>> {
    return ok(true);
  }

  msgPushGoToAppNotificationSettings(): DeviceResult {
    return { success: true };
  }

  msgPushGetAlias(): Promise<DeviceResult<PushAlias>> {
    return ok({ sequence: 1, alias: 'u10175' });
  }

  /**
   * Echoes the alias without storing it; msgPushGetAlias goes on answering with its fixed one.
   */
  msgPushSetAlias(alias: string): Promise<DeviceResult<PushAlias>> {
    return ok({ sequence: 2, alias });
  }

  msgPushDeleteAlias(): Promise<DeviceResult<PushAlias>> {
    return ok({ sequence: 3 });
  }

  msgPushAfterOpenNotification(): undefined {}

  msgPushSetBadgeNumber(): DeviceResult {
    return { success: true };
  }

  msgPushGetAllTags(): Promise<DeviceResult<PushTags>> {
    return ok({ sequence: 2, tags: ['test1', 'test2'] });
  }

  /**
   * The tag calls hand back what they were given, and msgPushGetAllTags does not change.
   */
  msgPushAddTags(tags: string[]): Promise<DeviceResult<PushTags>> {
    return ok({ sequence: 1, tags });
  }

  msgPushSetTags(tags: string[]): Promise<DeviceResult<PushTags>> {
    return ok({ sequence: 3, tags });
  }

  msgPushDeleteTags(tags: string[]): Promise<DeviceResult<PushTags>> {
    return ok({ sequence: 4, tags });
  }

  msgPushCleanTags(): Promise<DeviceResult<PushTags>> {
    return ok({ sequence: 5 });
  }

  /**
   * False although copyText can work here, because it copies through the page and not through a
   * plug-in.
   */
  getIsSupportClipboardPlugIn(): boolean {
    return false;
  }

  copyText(text: string | CopyRequest): CopyResult {
    return copyBySelection(String(text)) ? { success: true } : { success: false, error: 'not support' };
  }

  getClipboardText(): Promise<DeviceResult<string> | undefined> {
    return ok('测试的剪贴板文字');
  }

  /**
   * Reports success without touching the clipboard.
   */
  clearClipboard(): CopyResult {
    return { success: true };
  }

  afterUIModeChange(): void {}

  getUIMode(): Promise<DeviceResult<string>> {
    return ok('light');
  }

  /**
   * The mode is not stored, so getUIMode still answers 'light' afterwards.
   */
  changeUIMode(): Promise<DeviceResult<string>> {
    return ok('ok');
  }

  aliVisionInstall(): Promise<DeviceResult> {
    return ok('ok');
  }

  getAliVisionMetaInfos(): Promise<DeviceResult<string>> {
    return ok(
      JSON.stringify({
        apdidToken: '',
        appName: 'com.caiyitong.app',
        appVersion: '1.0.15',
        bioMetaInfo: '6.3.0:11501568,4',
        deviceModel: 'EML-AL00',
        deviceType: 'android',
        osVersion: '10',
        sdkVersion: '1.4.8',
        zimVer: '1.0.0',
      }),
    );
  }

  /** A browser verifies no face, so the answer must never read as passed. */
  aliVisionVerify(): Promise<DeviceResult<FaceVerifyInfo>> {
    return Promise.resolve({ success: false, error: 'not support' });
  }

  clearCookies(): void {}

  setCookie(): void {}

  sendRequest(
    request: DeviceRequest,
    options: NativeRequestOptions,
    success: (response: NativeResponse) => void,
    fail: (response: NativeResponse) => void,
  ): void {
    // Only status 200 counts as success. Another status, even 204, goes to `fail` with the same
    // response object.
    void sendByPage(request, options).then((response) => (response.status === 200 ? success : fail)(response));
  }

  getCookieString(): string {
    return '';
  }

  /**
   * Nothing is removed, but `done` must still run, or a caller that continues there would stop.
   */
  removeCookies(_url: string, done?: () => void): void {
    done?.();
  }

  getVendor(): Promise<DeviceResult<string>> {
    return ok('browser');
  }

  /**
   * The call succeeds while `data` says 'nonsupport', so a caller has to read `data` and not rely
   * on `success` alone.
   */
  getPermission(): Promise<DeviceResult<string>> {
    return Promise.resolve({ success: true, data: 'nonsupport', error: null });
  }
}

/** The clipboard's own interface answers too late for the caller, and is missing on pages without https. */
function copyBySelection(text: string): boolean {
  // A selection needs an element in the document, so a field is added for the moment of copying
  // and taken out again.
  const field = document.createElement('textarea');
  field.value = text;
  // Read-only text can still be selected, but focusing it does not bring up the on-screen
  // keyboard.
  field.readOnly = true;
  // Transparent instead of display:none, because an element that is not rendered cannot be
  // selected. The fixed position at the top keeps the page from scrolling to it.
  field.style.cssText = 'position:fixed;top:0;opacity:0';
  document.body.append(field);
  field.select();
  // Gives false when the browser refuses to copy, for instance outside a user action, and copyText
  // turns that into 'not support'.
  const isCopied = document.execCommand('copy');
  field.remove();
  return isCopied;
}
