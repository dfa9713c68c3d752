import type { Response } from '../core/response';
import type { DeviceInfo, FaceVerifyInfo, InAppBrowser, NativeResponse, SecureDeviceInfo, SystemPaths } from './bridge';
import type { DeviceResult } from './device-result';

export type { DeviceInfo, FaceVerifyInfo, InAppBrowser, NativeResponse, SecureDeviceInfo, SystemPaths };

export type DeviceType =
  'base' | 'ios' | 'android' | 'browser' | 'browsertest' | 'wechat' | 'wecom' | 'wechatminipro' | 'wecomminipro';

export interface CameraOptions {
  quality?: number;
  /** "CAMERA" takes a new picture, any other value opens the album. */
  sourceType?: string;
  targetWidth?: number;
  targetHeight?: number;
  destinationType?: number;
}

export interface PickerOptions {
  selectMode?: number;
  maxSelectCount?: number;
  maxSelectSize?: number;
  /** Where WeCom takes the pictures from. */
  sourceType?: 'album' | 'camera';
}

export interface PickedImage {
  /** A local file address on the phone, a server id in WeCom. */
  uri: string | null;
  quality?: number;
}

/** The picked images; "cancel" and "error" come from WeCom, a failed `Response` from the phone's picker. */
export type PickResult = PickedImage[] | 'cancel' | 'error' | Response;

export interface UploadOptions {
  mimeType?: string;
  params?: Record<string, string>;
}

export interface OpenFileOptions {
  openByBrowser?: boolean;
  fileNameSuffix?: string;
  contentType?: string;
  ifExistsThenDel?: boolean;
  openWithDefault?: boolean;
  isEnableMSOfficeViewer?: boolean;
  /** WeCom previews a file only when it is told its size. */
  getFileSize?: (done: (size: number) => void) => void;
}

export type ReadResultType = 'base64' | 'buffer' | 'binary' | 'text' | 'blob';

export interface ReadResult {
  type?: ReadResultType;
  file?: string | ArrayBuffer | Blob | null;
  size?: number;
  /** WeCom only: the picture lies on its server under this id. */
  serverId?: string;
}

/** One file of a hot update. */
export interface HotUpdateItem {
  name: string;
  /** Directory under the hot-update root, without slashes at its ends. */
  localpath: string;
  loadpath: string;
  isremove?: boolean;
  sha256?: string;
}

/** What a page in the in-app browser posts to the client. */
export interface PageMessage {
  method: string;
  data: unknown;
}

export interface PushAlias {
  sequence: number;
  alias?: string;
}

export interface PushTags {
  sequence: number;
  tags?: string[];
}

export interface PushEvent {
  extras?: Record<string, unknown>;
}

export type UIModeName = 'light' | 'dark';

export interface UIModeEvent {
  style: UIModeName;
}

/** WeCom copies later and answers through the callbacks. */
export interface CopyRequest {
  text: string;
  success?: (result: DeviceResult) => void;
  error?: (result: DeviceResult) => void;
}

export interface CopyResult {
  /** null: the outcome comes through the callbacks of the request. */
  success: boolean | null;
  error?: string;
  exception?: unknown;
}

export interface CookieOptions {
  http?: boolean;
  secure?: boolean;
  now?: Date;
  ignoreError?: boolean;
}

/** What the HTTP layer asked for. */
export interface DeviceRequest {
  url: string;
  /** A browser then sends its cookies to other hosts as well. */
  xhrFields?: { withCredentials?: boolean };
  /** A browser then lets the request go. A phone's native facility can't. */
  signal?: AbortSignal;
}

/** The same request as the native HTTP facility takes it. */
export interface NativeRequestOptions {
  method: 'get' | 'post';
  /** The body of a post, which always has one: a text that is sent as it is, or a multipart form. */
  data?: string | FormData;
  headers?: Record<string, string>;
  serializer?: 'utf8' | 'multipart';
  responseType?: 'text';
  /** In seconds. */
  timeout?: number;
}

const DEVICE_INFO: Readonly<DeviceInfo> = {
  model: 'Chrome',
  platform: 'browser',
  version: '3.2',
  manufacturer: 'manufacturer',
  isVirtual: 'isVirtual',
};

/**
 * Everything the client asks of the environment it runs in. The phone devices live in a script bundle of their own,
 * the browser devices in the application; both are built on this class.
 */
export abstract class DeviceBase {
  get type(): DeviceType {
    return 'base';
  }

  abstract afterDeviceready(handler?: () => void): void;
  /** Each time the network comes back. */
  abstract afterOnline(handler?: () => void): void;
  /** Each time the app goes to the background. */
  abstract afterOnPause(handler?: () => void): void;
  abstract afterResume(handler?: () => void): void;

  /**
   * Opens the address in a browser of its own. `onMessage` gets what the opened page posts with the method "openfile".
   * The handle is there on the phone only.
   */
  abstract openInNewBrowser(
    url: string,
    target?: string,
    features?: string | null,
    extra?: { isClearCache?: boolean } | null,
    onMessage?: (event: { data: PageMessage }) => void,
  ): InAppBrowser | null;

  abstract dial(phoneNumber: string, onError?: () => void): void;

  /** One picture. A cancelled one calls neither callback; the code "notauthusecamera" means a denied camera. */
  abstract camera(
    success: (fileAddress: string | null) => void,
    fail?: (message: string, code?: string) => void,
    options?: CameraOptions,
  ): void;

  get SystemPaths(): SystemPaths | null {
    return null;
  }

  /** The network type; "none" means offline. */
  get NetWorkState(): string | null {
    return null;
  }

  abstract fileUpload(
    fileName: string,
    fileAddress: string,
    serverUrl: string,
    options?: UploadOptions | null,
    success?: (result: unknown) => void,
    fail?: (error: unknown) => void,
    progress?: (percent: number) => void,
  ): void;

  abstract afterGoBack(handler?: (event: Event) => void): void;
  abstract exitApp(): void;

  /** Shows a file; progress 100 means shown. With a browser handle the file is loaded into that browser. */
  abstract openFile(
    url: string,
    fileName: string,
    options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
    fail?: (code: unknown, detail?: unknown) => void,
    browser?: InAppBrowser | null,
  ): void;

  /** Rejects with {`type`, `e`} when a phone cannot read the file. */
  abstract localFileReader(path: string, mimeType?: string, resultType?: ReadResultType): Promise<ReadResult | null>;

  abstract updateMinorVersion(
    items: HotUpdateItem[],
    progress?: (index: number, fileName: string) => void,
  ): Promise<Response>;

  /** The start page of the hot-updated files. */
  abstract getWWWRootHTMLPath(): string | null;

  /** Quality from 1 to 100; 100 leaves the images as they are. */
  abstract mulImgPicker(options?: PickerOptions | null, quality?: number): Promise<PickResult>;

  getDeviceInfo(): DeviceInfo {
    return { ...DEVICE_INFO };
  }

  getSecureDeviceInfo(): Promise<DeviceResult<SecureDeviceInfo>> {
    return Promise.resolve({ success: true, data: { ...DEVICE_INFO, uuid: 'uuid' } });
  }

  abstract isInstalledWeChat(): Promise<DeviceResult<boolean>>;
  abstract shareToWeChat(
    title: string,
    description: string,
    thumb: string,
    pageUrl: string,
    scene?: string | null,
  ): Promise<DeviceResult>;
  abstract customShareToWeChat(share: object): Promise<DeviceResult>;
  /** The image is an address or a data URL; `data` is where it was saved. */
  abstract saveImgToAlbum(albumName: string, image: string): Promise<DeviceResult<string>>;

  abstract msgPushInit(debug?: boolean): Promise<DeviceResult>;
  abstract msgPushGetRegistrationID(): Promise<DeviceResult<string>>;
  abstract msgPushGetIsNotificationEnabled(): Promise<DeviceResult<boolean>>;
  abstract msgPushGoToAppNotificationSettings(): DeviceResult;
  abstract msgPushGetAlias(): Promise<DeviceResult<PushAlias>>;
  abstract msgPushSetAlias(alias: string): Promise<DeviceResult<PushAlias>>;
  abstract msgPushDeleteAlias(): Promise<DeviceResult<PushAlias>>;
  /** Each time the user opens a notification. */
  abstract msgPushAfterOpenNotification(handler?: (event: PushEvent) => void): DeviceResult | undefined;
  abstract msgPushSetBadgeNumber(count: number): DeviceResult;
  abstract msgPushGetAllTags(): Promise<DeviceResult<PushTags>>;
  abstract msgPushAddTags(tags: string[]): Promise<DeviceResult<PushTags>>;
  /** Replaces all tags. */
  abstract msgPushSetTags(tags: string[]): Promise<DeviceResult<PushTags>>;
  abstract msgPushDeleteTags(tags: string[]): Promise<DeviceResult<PushTags>>;
  abstract msgPushCleanTags(): Promise<DeviceResult<PushTags>>;

  /** Truthy when there is a clipboard. */
  abstract getIsSupportClipboardPlugIn(): unknown;
  abstract copyText(text: string | CopyRequest): CopyResult;
  abstract getClipboardText(): Promise<DeviceResult<string> | undefined>;
  abstract clearClipboard(): CopyResult;

  /** Each time the system switches between light and dark. */
  abstract afterUIModeChange(handler?: (event: UIModeEvent) => void): void;
  abstract getUIMode(): Promise<DeviceResult<string>>;
  abstract changeUIMode(mode: UIModeName, statusBarColor: string): Promise<DeviceResult<string>>;

  abstract aliVisionInstall(): Promise<DeviceResult>;
  /** `data` is JSON text for the mobile API. */
  abstract getAliVisionMetaInfos(): Promise<DeviceResult<string>>;
  /** `success` is the verdict of the face verification. */
  abstract aliVisionVerify(certifyId: string, flag: boolean): Promise<DeviceResult<FaceVerifyInfo>>;

  abstract clearCookies(): void;
  abstract setCookie(url: string, cookie: string, options?: CookieOptions): void;
  abstract sendRequest(
    request: DeviceRequest,
    options: NativeRequestOptions,
    success: (response: NativeResponse) => void,
    fail: (response: NativeResponse) => void,
  ): void;
  abstract getCookieString(url: string): string | undefined;
  abstract removeCookies(url: string, done?: () => void): void;

  /** The phone's maker, or the kind of browser. */
  abstract getVendor(): Promise<DeviceResult<string>>;
  /** `data` "authorized" or "nonsupport" lets the caller go on, anything else is a refusal. */
  abstract getPermission(
    permission: string,
    actionName: string,
    flag: boolean,
    confirmText: string,
  ): Promise<DeviceResult<string>>;
}
