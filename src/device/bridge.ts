// The phone shell and its plug-ins as page globals: the least that the client needs of them. A shell may lack any of
// these; the phone devices then answer "not support". A deployment serves its shell's own bridge script, the local
// platform a stand-in with the same contract.

type Done<T = unknown> = (value: T) => void;
type Fail = (reason: unknown) => void;

export interface PhoneGlobals {
  cordova?: {
    file?: SystemPaths;
    InAppBrowser?: { open(url: string, target?: string, features?: string): InAppBrowser | null };
    plugin?: { http?: NativeHttp };
    plugins?: {
      /** The shell's own plug-in. It began as the clipboard and kept that name. */
      clipboard?: ShellPlugin;
      fileOpener?: FileOpener;
      imageSaver?: ImageSaver;
    };
  };
  navigator: {
    app?: { exitApp(): void };
    camera?: { getPicture(success: Done<string>, fail: Fail, options: CameraPluginOptions): void };
    connection?: { type?: string };
  };
  plugins?: { CallNumber?: { callNumber(success: Done, fail: Fail, number: string, bypassAppChooser: boolean): void } };
  device?: DevicePlugin;
  resolveLocalFileSystemURL?(url: string, success: Done<FileSystemNode>, fail: Fail): void;
  requestFileSystem?(type: number, size: number, success: Done<{ root: DirectoryNode }>, fail: Fail): void;
  FileTransfer?: new () => FileTransfer;
  MediaPicker?: MediaPicker;
  MsgPush?: PushPlugin;
  Wechat?: WechatPlugin;
  imageSaver?: ImageSaver;
}

/** The globals of the page, which no type of the browser knows. */
export const phone = () => window as unknown as PhoneGlobals;

/**
 * Events on the page's document. "deviceready" also reaches those who listen after it.
 * "traitchange" (iOS) and "mysysuimodechanged" (Android) tell the system's light or dark mode.
 */
export interface PhoneEvents {
  deviceready: Event;
  online: Event;
  pause: Event & { pendingResult?: { pluginStatus: string; result: unknown } };
  resume: Event;
  backbutton: Event;
  traitchange: Event & { style: 'light' | 'dark' };
  mysysuimodechanged: Event & { style: 'light' | 'dark' };
  'msgpush.registrationId': Event & { registrationId: string };
  'msgpush.openNotification': Event & { extras: Record<string, unknown> };
}

export function listen<K extends keyof PhoneEvents>(type: K, handler: (event: PhoneEvents[K]) => void): void {
  document.addEventListener(type, handler as EventListener, false);
}

/** The roots of the phone's file system, each with a trailing slash. */
export interface SystemPaths {
  applicationDirectory?: string | null;
  applicationStorageDirectory?: string | null;
  dataDirectory?: string | null;
  cacheDirectory?: string | null;
  documentsDirectory?: string | null;
}

export interface FileSystemNode {
  isFile: boolean;
  isDirectory: boolean;
  name: string;
  toURL(): string;
  remove(success: Done, fail: Fail): void;
  moveTo(parent: DirectoryNode, newName: string, success: Done<FileSystemNode>, fail: Fail): void;
}

export interface DirectoryNode extends FileSystemNode {
  getFile(path: string, options: NodeOptions, success: Done<FileNode>, fail: Fail): void;
  getDirectory(path: string, options: NodeOptions, success: Done<DirectoryNode>, fail: Fail): void;
}

export interface FileNode extends FileSystemNode {
  file(success: Done<File>, fail: Fail): void;
  createWriter(success: Done<FileWriter>, fail: Fail): void;
}

export interface NodeOptions {
  create?: boolean;
  exclusive?: boolean;
}

export interface FileWriter {
  readonly length: number;
  readonly error?: unknown;
  onwriteend: (() => void) | null;
  onerror: Fail | null;
  seek(position: number): void;
  write(data: Blob | string): void;
}

export interface TransferProgress {
  lengthComputable: boolean;
  loaded: number;
  total: number;
}

export interface FileTransfer {
  onprogress: ((event: TransferProgress) => void) | null;
  download(source: string, target: string, success: Done<FileSystemNode>, fail: Fail): void;
  upload(fileUrl: string, server: string, success: Done, fail: Fail, options: TransferUploadOptions): void;
}

export interface TransferUploadOptions {
  fileKey: string;
  fileName: string;
  mimeType: string;
  params: Record<string, string>;
}

export interface FileOpener {
  /** Downloads a remote file first; `ifExistsThenDel` replaces an earlier copy of it. */
  open(
    url: string,
    fileName: string,
    mimeType: string | null,
    ifExistsThenDel: boolean,
    openWithDefault: boolean,
    success: Done,
    fail: Fail,
  ): void;
  /** Lets the user choose the app. */
  showOpenWithDialog(path: string, mimeType: string | null, success?: Done, fail?: Fail): void;
}

/** A browser window that the phone shell opens over the app. */
export interface InAppBrowser {
  /**
   * "loadstop" after each page load, "message" when a page posts to the channel `MESSAGE_CHANNEL`, "exit" once the
   * browser is closed.
   */
  addEventListener(
    type: 'loadstop' | 'message' | 'exit',
    listener: (event: { data?: unknown; url?: string }) => void,
  ): void;
  executeScript(details: { code: string }, done?: Done<unknown[]>): void;
  close(): void;
}

/** Where a page in the in-app browser posts JSON text to the app. */
export const MESSAGE_CHANNEL = 'webkit.messageHandlers.cordova_iab';

export interface NativeHttp {
  /** "default" verifies certificate chain and host name of every server. */
  setServerTrustMode?(mode: 'default', success: Done, fail: Fail): void;
  sendRequest?(url: string, options: object, success: Done<NativeResponse>, fail: Done<NativeResponse>): void;
  clearCookies?(): void;
  setCookie?(url: string, cookie: string, options?: object): void;
  getCookieString?(url: string): string;
  removeCookies?(url: string, done?: () => void): void;
}

export interface NativeResponse {
  /** 0 when there was no answer. */
  status: number;
  /** The reply as text. */
  data?: string;
  /** The reply or the reason of the failure, when the status is not 200. */
  error?: string;
}

export interface CameraPluginOptions {
  quality: number;
  destinationType: number;
  sourceType: number;
  allowEdit: boolean;
  targetWidth: number;
  targetHeight: number;
  encodingType: number;
  mediaType: number;
  saveToPhotoAlbum: boolean;
  cameraDirection: number;
}

/** What the numbers in the camera options mean. */
export const CameraValue = {
  fileUri: 1,
  album: 0,
  camera: 1,
  jpeg: 0,
  picture: 0,
  backCamera: 0,
} as const;

export interface PickedItem {
  uri: string;
  quality?: number;
}

export interface MediaPicker {
  getMedias(options: object, success: Done<PickedItem[] | null>, fail: Fail): void;
  compressImage(item: PickedItem, success: Done<PickedItem>, fail: Fail): void;
}

export interface DeviceInfo {
  model?: string;
  platform?: string;
  version?: string;
  manufacturer?: string;
  isVirtual?: boolean | string;
}

export interface SecureDeviceInfo extends DeviceInfo {
  uuid: string;
}

export interface DevicePlugin extends DeviceInfo {
  /** With the device's `uuid`, so only for users who agreed to it. */
  getSecureInfo?(success: Done<SecureDeviceInfo>, fail: Fail): void;
}

export interface WechatPlugin {
  Scene: { SESSION: number; TIMELINE: number };
  Type: { WEBPAGE: number; IMAGE: number };
  isInstalled(success: Done<number | boolean>, fail: Fail): void;
  share(share: object, success: Done, fail: Fail): void;
}

export interface ImageSaver {
  save(image: string, albumName: string, success: Done<string>, fail: Fail): void;
}

export interface PushCall {
  sequence: number;
  alias?: string;
  tags?: string[];
}

export interface PushPlugin {
  init(): void;
  setDebugMode(debug: boolean): void;
  getRegistrationID(success: Done<string>): void;
  /** 1 when the user allows notifications. The second is the older name. */
  getUserNotificationSettings?(success: Done<number>): void;
  isNotificationEnabled?(success: Done<number>): void;
  goToAppNotificationSettings?(): void;
  setBadgeNumber(count: number): void;
  getAlias(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  setAlias(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  deleteAlias(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  getAllTags(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  addTags(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  setTags(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  deleteTags(call: PushCall, success: Done<PushCall>, fail: Fail): void;
  cleanTags(call: PushCall, success: Done<PushCall>, fail: Fail): void;
}

export interface ShellPlugin {
  copy(text: string, success?: Done, fail?: Fail): void;
  paste(success: Done<string>, fail: Fail): void;
  clear(success?: Done, fail?: Fail): void;
  getUIMode?(success: Done<string>, fail: Fail): void;
  changeUIMode?(mode: string, statusBarColor: string, success: Done<string>, fail: Fail): void;
  aliVisionInstall?(success: Done, fail: Fail): void;
  getAliVisionMetaInfos?(success: Done<string>, fail: Fail): void;
  aliVisionVerify?(certifyId: string, flag: boolean, success: Done<FaceVerifyInfo>, fail: Done<FaceVerifyInfo>): void;
  /** Android only, as the next. */
  getVendor?(success: Done<string>, fail: Fail): void;
  /** Answers "authorized" when the user grants it. */
  getPermission?(
    kind: string,
    actionName: string,
    flag: boolean,
    confirmText: string,
    success: Done<string>,
    fail: Fail,
  ): void;
}

export interface FaceVerifyInfo {
  success?: boolean | string;
  /** 2006: the face does not match the identity card. */
  code?: number | string;
  [detail: string]: unknown;
}
