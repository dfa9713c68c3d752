import {
  CameraValue,
  MESSAGE_CHANNEL,
  listen,
  phone,
  type CameraPluginOptions,
  type FileNode,
  type ImageSaver,
  type PickedItem,
  type ShellPlugin,
  type WechatPlugin,
} from '../bridge';
import {
  DeviceBase,
  type CameraOptions,
  type CookieOptions,
  type CopyRequest,
  type CopyResult,
  type DeviceInfo,
  type DeviceRequest,
  type DeviceType,
  type FaceVerifyInfo,
  type HotUpdateItem,
  type InAppBrowser,
  type NativeRequestOptions,
  type NativeResponse,
  type OpenFileOptions,
  type PageMessage,
  type PickResult,
  type PickerOptions,
  type PushAlias,
  type PushEvent,
  type PushTags,
  type ReadResult,
  type ReadResultType,
  type SecureDeviceInfo,
  type SystemPaths,
  type UIModeEvent,
  type UIModeName,
  type UploadOptions,
} from '../device-base';
import type { DeviceResult } from '../device-result';
import { isScriptAddress, isWebAddress } from '../web-address';
import { LocalFile } from './local-file';
import { PhoneResponse } from './phone-response';
import { callPlugin, tryPlugin, type PluginCall } from './plugin-call';
import { Push } from './push';

type Taken = (fileAddress: string | null) => void;
type NotTaken = (message: string, code?: string) => void;

const BROWSER_FEATURES =
  'transitionstyle=fliphorizontal,location=no,toolbar=yes,toolbarposition=bottom,closebuttoncaption=关闭,' +
  'hidenavigationbuttons=no,lefttoright=yes,zoom=yes,enableViewportScale=yes';

const CAMERA_DEFAULTS: Readonly<CameraPluginOptions> = {
  quality: 50,
  destinationType: CameraValue.fileUri,
  sourceType: CameraValue.camera,
  allowEdit: false,
  targetWidth: 800,
  targetHeight: 700,
  encodingType: CameraValue.jpeg,
  mediaType: CameraValue.picture,
  saveToPhotoAlbum: false,
  cameraDirection: CameraValue.backCamera,
};

const PICKER_DEFAULTS: Readonly<PickerOptions> = { selectMode: 100, maxSelectCount: 10, maxSelectSize: 188743680 };
const PICKER_QUALITY = 80;
const CAMERA_ANSWER_DELAY = 100;
const NOT_SUPPORTED = { success: false, error: 'not support' } as const;
const NO_TAGS = { success: false, error: '标签为空' } as const;
const withReason = (reason: unknown) => ({ error: String(reason) });

/** Defines how a page in the in-app browser reaches the app. */
const PAGE_MESSAGE_SCRIPT = `window.sendMessageToExternalContainer = function (method, data) {
  ${MESSAGE_CHANNEL}.postMessage(JSON.stringify({ isExternalMessage: true, method: method, data: data }));
};`;

function callHttp(
  name: 'clearCookies' | 'setCookie' | 'getCookieString' | 'removeCookies',
  ...args: unknown[]
): unknown {
  const http = phone().cordova?.plugin?.http;
  if (http?.[name]) return (http[name] as (...all: unknown[]) => unknown)(...args);
  console.error(`[http]no ${name}`);
  return undefined;
}

/** Every server has to show a certificate that holds for its name. */
function verifyServers(): void {
  const http = phone().cordova?.plugin?.http;
  const fail = (reason?: unknown) => console.error('[http]no setServerTrustMode', reason);
  if (http?.setServerTrustMode) http.setServerTrustMode('default', () => {}, fail);
  else fail();
}

/** The iOS phone shell, and what the Android shell has in common with it. */
export class IOS extends DeviceBase {
  private cameraCallContext: { takingPicture: boolean; successFn?: Taken; failFn?: NotTaken } = {
    takingPicture: false,
  };
  private readonly push = new Push();

  constructor() {
    super();
    listen('deviceready', () => verifyServers());
  }

  override get type(): DeviceType {
    return 'ios';
  }

  afterDeviceready(handler?: () => void): void {
    if (handler) listen('deviceready', handler);
  }

  afterOnline(handler?: () => void): void {
    if (handler) listen('online', handler);
  }

  afterOnPause(handler?: () => void): void {
    listen('pause', ({ pendingResult }) => {
      if (pendingResult && this.cameraCallContext.takingPicture) {
        if (pendingResult.pluginStatus === 'OK') this.cameraSuccessCallback(String(pendingResult.result));
        else this.cameraFailureCallback(pendingResult.result);
      }
      handler?.();
    });
  }

  afterResume(handler?: () => void): void {
    if (handler) listen('resume', handler);
  }

  openInNewBrowser(
    url: string,
    target: string | undefined = '_blank',
    features?: string | null,
    extra?: { isClearCache?: boolean } | null,
    onMessage?: (event: { data: PageMessage }) => void,
  ): InAppBrowser | null {
    return this._openInNewBrowser(url, target, features ?? BROWSER_FEATURES, extra, onMessage);
  }

  protected _openInNewBrowser(
    url: string,
    target: string | undefined,
    features: string,
    extra?: { isClearCache?: boolean } | null,
    onMessage?: (event: { data: PageMessage }) => void,
  ): InAppBrowser | null {
    const address = url?.trim();
    if (!address || isScriptAddress(address)) return null;
    const allFeatures = extra?.isClearCache === true ? `${features},clearcache=yes` : features;
    const browser = phone().cordova?.InAppBrowser?.open(address, target, allFeatures) ?? null;
    if (browser && onMessage) {
      browser.addEventListener('loadstop', () => browser.executeScript({ code: PAGE_MESSAGE_SCRIPT }));
      browser.addEventListener('message', ({ data }) => {
        const message = data as (PageMessage & { isExternalMessage?: boolean }) | undefined;
        if (message?.isExternalMessage && message.method === 'openfile' && message.data) onMessage({ data: message });
      });
    }
    return browser;
  }

  dial(phoneNumber: string, onError?: () => void): void {
    const { CallNumber } = phone().plugins ?? {};
    if (!CallNumber) {
      console.log('no plugins CallNumber');
      onError?.();
      return;
    }
    const fail = (reason: unknown) => {
      console.error('callNumber error', reason);
      onError?.();
    };
    CallNumber.callNumber(() => {}, fail, phoneNumber, true);
  }

  camera(success: Taken, fail?: NotTaken, options: CameraOptions = {}): void {
    const settings = { ...CAMERA_DEFAULTS };
    for (const [key, value] of Object.entries(options) as [keyof CameraPluginOptions, never][]) {
      if (key === 'sourceType') {
        settings.sourceType = value === 'CAMERA' ? CameraValue.camera : CameraValue.album;
      } else if (CAMERA_DEFAULTS[key]) {
        settings[key] = value;
      }
    }
    const plugin = phone().navigator.camera;
    if (!plugin) {
      fail?.('调用过程发生错误', NOT_SUPPORTED.error);
      return;
    }
    this.cameraCallContext = { takingPicture: true, successFn: success, failFn: fail };
    plugin.getPicture(
      (path) => setTimeout(() => this.cameraSuccessCallback(path), CAMERA_ANSWER_DELAY),
      (message) => setTimeout(() => this.cameraFailureCallback(message), CAMERA_ANSWER_DELAY),
      settings,
    );
  }

  private cameraSuccessCallback(path: string): void {
    if (!this.cameraCallContext.takingPicture) return;
    this.cameraCallContext.takingPicture = false;
    this.cameraCallContext.successFn?.(path);
  }

  private cameraFailureCallback(message: unknown): void {
    const reason = String(message);
    console.log('[IOS]cameraFailureCallback oir msg=', reason);
    if (!this.cameraCallContext.takingPicture) return;
    this.cameraCallContext.takingPicture = false;
    const isCancelled = reason.includes('cancelled') || reason === 'No Image Selected';
    if (!isCancelled) {
      this.cameraCallContext.failFn?.('调用过程发生错误', reason === '20' ? 'notauthusecamera' : reason);
    }
  }

  override get SystemPaths(): SystemPaths | null {
    return phone().cordova?.file ?? null;
  }

  override get NetWorkState(): string | null {
    return phone().navigator.connection?.type ?? null;
  }

  fileUpload(
    fileName: string,
    fileAddress: string,
    serverUrl: string,
    options?: UploadOptions | null,
    success?: (result: unknown) => void,
    fail?: (error: unknown) => void,
    progress?: (percent: number) => void,
  ): void {
    new LocalFile().fileUpload(fileName, fileAddress, serverUrl, options, success, fail, progress);
  }

  /** The phone has no back key. */
  afterGoBack(_handler?: (event: Event) => void): void {}

  exitApp(): void {}

  openFile(
    url: string,
    _fileName: string,
    _options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
    fail?: (code: unknown, detail?: unknown) => void,
    browser?: InAppBrowser | null,
  ): void {
    this.showInBrowser(url, progress, fail, browser);
  }

  protected showInBrowser(
    url: string,
    progress?: (percent: number) => void,
    fail?: (code: unknown, detail?: unknown) => void,
    browser?: InAppBrowser | null,
  ): void {
    if (browser && !isWebAddress(url)) {
      fail?.(false, 'not a web address');
      return;
    }
    if (browser) {
      // As JSON the address stays one text, whatever it holds. The last word tells the shell to leave the window open.
      browser.executeScript({ code: `window.location.href=${JSON.stringify(url)};COLSEDISABLED` });
    } else if (!this.openInNewBrowser(url, '_blank')) {
      fail?.(false, 'not opened');
      return;
    }
    progress?.(100);
  }

  async localFileReader(path: string, _mimeType?: string, resultType?: ReadResultType): Promise<ReadResult | null> {
    const files = new LocalFile();
    const entry = await files.GetLocalFileEntryByPath(path);
    return (await files.ReadFile(entry as FileNode, resultType)) ?? null;
  }

  /** Where the hot-updated files live; empty without the file plug-in. */
  protected get updateDirectory(): string {
    return this.SystemPaths?.cacheDirectory ?? '';
  }

  updateMinorVersion(
    items: HotUpdateItem[],
    progress?: (index: number, fileName: string) => void,
  ): Promise<PhoneResponse> {
    return new LocalFile().update(items, progress, this.updateDirectory);
  }

  getWWWRootHTMLPath(): string {
    return `${new LocalFile().getRootIndexHTMLPath(this.updateDirectory)}?t=${Date.now()}`;
  }

  async mulImgPicker(options?: PickerOptions | null, quality = PICKER_QUALITY): Promise<PickResult> {
    const picker = phone().MediaPicker!;
    let picked: PickedItem[];
    try {
      picked = await new Promise((resolve, reject) =>
        picker.getMedias(options ?? PICKER_DEFAULTS, (items) => resolve(items ?? []), reject),
      );
    } catch (error) {
      return new PhoneResponse('多图选择').exception(error, '多图选择发生未知异常');
    }
    const wanted = quality > 0 && quality <= 100 ? quality : PICKER_QUALITY;
    if (wanted === 100) return picked;
    const images: PickedItem[] = [];
    for (const item of picked) images.push(await this.compressImage(item, wanted));
    return images;
  }

  private async compressImage(item: PickedItem, quality: number): Promise<PickedItem> {
    try {
      return await new Promise((resolve, reject) =>
        phone().MediaPicker!.compressImage({ ...item, quality }, resolve, reject),
      );
    } catch (error) {
      // Better a large picture than one that is missing without a word.
      console.error('压缩图片发生异常', error);
      return item;
    }
  }

  override getDeviceInfo(): DeviceInfo {
    const { model, platform, version, manufacturer, isVirtual } = phone().device ?? {};
    return { model, platform, version, manufacturer, isVirtual };
  }

  override async getSecureDeviceInfo(): Promise<DeviceResult<SecureDeviceInfo>> {
    const { device } = phone();
    if (!device?.getSecureInfo) return { success: false, error: 'Device对象不存在' };
    return callPlugin<SecureDeviceInfo>(
      (success, fail) => device.getSecureInfo!(success, fail),
      (exception) => ({ error: '获取设备信息错误', exception }),
      '获取设备信息发生未知异常',
    );
  }

  async isInstalledWeChat(): Promise<DeviceResult<boolean>> {
    const result = await callPlugin<boolean>(
      (success, fail) => phone().Wechat!.isInstalled((answer) => success(answer === 1 || answer === true), fail),
      withReason,
    );
    return { ...result, data: result.data ?? false };
  }

  shareToWeChat(
    title: string,
    description: string,
    thumb: string,
    pageUrl: string,
    scene?: string | null,
  ): Promise<DeviceResult> {
    return this.shareWith(({ Scene, Type }) => ({
      message: { title, description, thumb, media: { type: Type.WEBPAGE, webpageUrl: pageUrl } },
      scene: Scene[(scene || 'SESSION') as keyof typeof Scene],
    }));
  }

  customShareToWeChat(share: object): Promise<DeviceResult> {
    return this.shareWith(() => share);
  }

  private async shareWith(makeShare: (plugin: WechatPlugin) => object): Promise<DeviceResult> {
    const { success, error, exception } = await callPlugin((done, fail) => {
      const plugin = phone().Wechat!;
      plugin.share(makeShare(plugin), done, fail);
    }, withReason);
    return success ? { success } : { success, error, exception };
  }

  saveImgToAlbum(albumName: string, image: string): Promise<DeviceResult<string>> {
    return callPlugin<string>(
      (success, fail) => {
        const saver: ImageSaver = phone().cordova?.plugins?.imageSaver ?? phone().imageSaver!;
        saver.save(image, albumName, success, fail);
      },
      (reason) => ({ error: reason ? String(reason) : '发生未知错误' }),
    );
  }

  msgPushInit(debug?: boolean): Promise<DeviceResult> {
    return this.push.init(debug);
  }

  msgPushGetRegistrationID(): Promise<DeviceResult<string>> {
    return this.push.getRegistrationId();
  }

  msgPushGetIsNotificationEnabled(): Promise<DeviceResult<boolean>> {
    return this.push.getIsNotificationEnabled();
  }

  msgPushGoToAppNotificationSettings(): DeviceResult {
    return this.push.openSettings();
  }

  msgPushGetAlias(): Promise<DeviceResult<PushAlias>> {
    return this.push.call('getAlias');
  }

  msgPushSetAlias(alias: string): Promise<DeviceResult<PushAlias>> {
    return this.push.call('setAlias', { alias });
  }

  msgPushDeleteAlias(): Promise<DeviceResult<PushAlias>> {
    return this.push.call('deleteAlias');
  }

  msgPushAfterOpenNotification(handler?: (event: PushEvent) => void): DeviceResult | undefined {
    return this.push.afterOpenNotification(handler);
  }

  msgPushSetBadgeNumber(count: number): DeviceResult {
    return this.push.setBadgeNumber(count);
  }

  msgPushGetAllTags(): Promise<DeviceResult<PushTags>> {
    return this.push.call('getAllTags');
  }

  async msgPushAddTags(tags: string[]): Promise<DeviceResult<PushTags>> {
    return tags?.length ? this.push.call('addTags', { tags }) : NO_TAGS;
  }

  msgPushSetTags(tags: string[]): Promise<DeviceResult<PushTags>> {
    return this.push.call('setTags', { tags: tags ?? [] });
  }

  async msgPushDeleteTags(tags: string[]): Promise<DeviceResult<PushTags>> {
    return tags?.length ? this.push.call('deleteTags', { tags }) : NO_TAGS;
  }

  msgPushCleanTags(): Promise<DeviceResult<PushTags>> {
    return this.push.call('cleanTags');
  }

  protected get shellPlugin(): ShellPlugin | undefined {
    return phone().cordova?.plugins?.clipboard;
  }

  getIsSupportClipboardPlugIn(): unknown {
    return this.shellPlugin;
  }

  copyText(text: string | CopyRequest): CopyResult {
    const plugin = this.shellPlugin;
    return plugin ? tryPlugin(() => plugin.copy(String(text))) : NOT_SUPPORTED;
  }

  getClipboardText(): Promise<DeviceResult<string>> {
    return this.askShell('paste', []);
  }

  clearClipboard(): CopyResult {
    const plugin = this.shellPlugin;
    return plugin ? tryPlugin(() => plugin.clear()) : NOT_SUPPORTED;
  }

  afterUIModeChange(handler?: (event: UIModeEvent) => void): void {
    if (handler) listen('traitchange', handler);
  }

  getUIMode(): Promise<DeviceResult<string>> {
    return this.askShell('getUIMode', []);
  }

  changeUIMode(mode: UIModeName, statusBarColor: string): Promise<DeviceResult<string>> {
    return this.askShell('changeUIMode', [mode, statusBarColor]);
  }

  aliVisionInstall(): Promise<DeviceResult> {
    return this.askShell('aliVisionInstall', [], '视觉智能初始化发生未知异常');
  }

  getAliVisionMetaInfos(): Promise<DeviceResult<string>> {
    return this.askShell('getAliVisionMetaInfos', [], '获取设备信息发生未知异常');
  }

  async aliVisionVerify(certifyId: string, flag: boolean): Promise<DeviceResult<FaceVerifyInfo>> {
    const result = await this.askShell<FaceVerifyInfo>('aliVisionVerify', [certifyId, flag], '检测发生未知异常');
    if (!result.success || !result.data) return { ...result, success: false };
    const success = result.data.success === true || result.data.success === 'true';
    return { data: { ...result.data, success }, success };
  }

  /** Calls the shell's own plug-in, whose calls all end with the two callbacks. Its failure carries the reason as data. */
  protected async askShell<T>(name: keyof ShellPlugin, args: unknown[], thrown?: string): Promise<DeviceResult<T>> {
    const plugin = this.shellPlugin;
    if (!plugin?.[name]) return NOT_SUPPORTED;
    const call: PluginCall<T> = (success, fail) =>
      (plugin[name] as (...all: unknown[]) => void)(...args, success, fail);
    return callPlugin<T>(call, (reason) => ({ data: reason as T }), thrown);
  }

  clearCookies(): void {
    callHttp('clearCookies');
  }

  setCookie(url: string, cookie: string, options?: CookieOptions): void {
    callHttp('setCookie', url, cookie, options);
  }

  sendRequest(
    request: DeviceRequest,
    options: NativeRequestOptions,
    success: (response: NativeResponse) => void,
    fail: (response: NativeResponse) => void,
  ): void {
    console.log('[IOS]call sendRequest begin', request.url.replace(/[?#].*/s, ''));
    const http = phone().cordova?.plugin?.http;
    if (http?.sendRequest) {
      http.sendRequest(request.url, options, success, fail);
    } else {
      console.error('[http]no sendRequest');
      fail({ status: 0, error: 'no native http' });
    }
  }

  getCookieString(url: string): string | undefined {
    return callHttp('getCookieString', url) as string | undefined;
  }

  removeCookies(url: string, done?: () => void): void {
    callHttp('removeCookies', url, done);
  }

  getVendor(): Promise<DeviceResult<string>> {
    return Promise.resolve({ data: 'ios', success: true });
  }

  getPermission(..._request: Parameters<DeviceBase['getPermission']>): Promise<DeviceResult<string>> {
    return Promise.resolve({ data: 'nonsupport', success: true, error: null });
  }
}
