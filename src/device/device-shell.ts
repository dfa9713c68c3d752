import { ports } from '../core/ports';
import { Visit } from '../core/visit';
import type { CameraOptions, DeviceBase, PickerOptions, SecureDeviceInfo } from './device-base';
import type { DeviceRefusal, DeviceResult } from './device-result';

const FORWARDED = [
  'afterDeviceready',
  'afterOnline',
  'afterOnPause',
  'afterResume',
  'openInNewBrowser',
  'dial',
  'fileUpload',
  'afterGoBack',
  'exitApp',
  'localFileReader',
  'getDeviceInfo',
  'isInstalledWeChat',
  'shareToWeChat',
  'customShareToWeChat',
  'getIsSupportClipboardPlugIn',
  'copyText',
  'getClipboardText',
  'clearClipboard',
  'afterUIModeChange',
  'getUIMode',
  'changeUIMode',
  'clearCookies',
  'setCookie',
  'sendRequest',
  'getCookieString',
  'removeCookies',
] as const satisfies OperationName[];

/** These reach the device, and answer anything at all, only once the user has accepted the agreement. */
const AFTER_AGREEMENT = [
  'getWWWRootHTMLPath',
  'msgPushGoToAppNotificationSettings',
  'msgPushAfterOpenNotification',
  'msgPushSetBadgeNumber',
] as const satisfies OperationName[];

const AFTER_AGREEMENT_ASYNC = [
  'updateMinorVersion',
  'msgPushInit',
  'msgPushGetRegistrationID',
  'msgPushGetIsNotificationEnabled',
  'msgPushGetAlias',
  'msgPushSetAlias',
  'msgPushDeleteAlias',
  'msgPushGetAllTags',
  'msgPushAddTags',
  'msgPushSetTags',
  'msgPushDeleteTags',
  'msgPushCleanTags',
  'aliVisionInstall',
  'getAliVisionMetaInfos',
] as const satisfies OperationName[];

type Operation = (...args: never[]) => unknown;
type OperationName = { [K in keyof DeviceBase]: DeviceBase[K] extends Operation ? K : never }[keyof DeviceBase];

type Forwarded = Pick<DeviceBase, (typeof FORWARDED)[number]>;
type AfterAgreement = {
  [K in (typeof AFTER_AGREEMENT)[number]]: (
    ...args: Parameters<DeviceBase[K]>
  ) => ReturnType<DeviceBase[K]> | undefined;
};
type AfterAgreementAsync = {
  [K in (typeof AFTER_AGREEMENT_ASYNC)[number]]: (
    ...args: Parameters<DeviceBase[K]>
  ) => Promise<Awaited<ReturnType<DeviceBase[K]>> | undefined>;
};

/** The operations that need no code of their own, made from the tables above. */
const DeviceOperations = class {
  isAgreedUserAgreement = false;

  constructor(readonly deviceInstance: DeviceBase) {}
} as new (
  device: DeviceBase,
) => { isAgreedUserAgreement: boolean; readonly deviceInstance: DeviceBase } & Forwarded &
  AfterAgreement &
  AfterAgreementAsync;

function define(names: readonly OperationName[], beforeAgreement?: () => unknown) {
  for (const name of names) {
    DeviceOperations.prototype[name] = function (this: DeviceShell, ...args: never[]) {
      if (beforeAgreement && !this.isAgreedUserAgreement) return beforeAgreement();
      return (this.deviceInstance[name] as Operation)(...args);
    };
  }
}
define(FORWARDED);
define(AFTER_AGREEMENT, () => undefined);
define(AFTER_AGREEMENT_ASYNC, () => Promise.resolve(undefined));

const NETWORK_STATE_KEPT_MS = 20_000;
const REFUSAL: Readonly<DeviceRefusal> = { success: false, error: 'unauthorized', length: 0 };

/**
 * The one device object of the client. It keeps what touches the user's privacy from the device until the user has
 * accepted the agreement, and asks for the runtime permission before camera, album and face verification.
 */
export class DeviceShell extends DeviceOperations {
  isDeviceInited = false;
  private netWorkState: string | null = 'default';
  private lastGetNetWorkStateTime = 0;
  private secureDeviceInfo: SecureDeviceInfo | null = null;
  private vendor: string | null = null;

  get type() {
    return this.deviceInstance.type;
  }

  get SystemPaths() {
    return this.deviceInstance.SystemPaths;
  }

  setIsAgreedUserAgreement(isAgreed: unknown): void {
    this.isAgreedUserAgreement = isAgreed === true;
  }

  getIsAgreedUserAgreement(): boolean {
    return this.isAgreedUserAgreement;
  }

  setDeviceInited(): void {
    this.isDeviceInited = true;
  }

  getIsDeviceInited(): boolean {
    return this.isDeviceInited;
  }

  get NetWorkState(): string | null {
    return this.getNetWorkState();
  }

  get IsNetWorkOnline(): boolean {
    return this.getNetWorkState() !== 'none';
  }

  getNetWorkState(force = false): string | null {
    const now = Date.now();
    if (force || now - this.lastGetNetWorkStateTime > NETWORK_STATE_KEPT_MS) {
      this.netWorkState = this.deviceInstance.NetWorkState;
      this.lastGetNetWorkStateTime = now;
    }
    return this.netWorkState;
  }

  async getSecureDeviceInfo(): Promise<SecureDeviceInfo | null> {
    if (!this.secureDeviceInfo && this.isAgreedUserAgreement) {
      const result = await this.deviceInstance.getSecureDeviceInfo();
      if (result.success) this.secureDeviceInfo = result.data ?? null;
    }
    return this.secureDeviceInfo;
  }

  async getVendor(): Promise<string> {
    if (!this.vendor) {
      const result = await this.deviceInstance.getVendor();
      // A failed answer carries its reason in `data`.
      if (result.success && result.data) this.vendor ??= result.data;
    }
    return this.vendor ?? 'unknow';
  }

  async getPermission(
    permission: string,
    actionName: string,
    flag: boolean,
    confirmText: string,
  ): Promise<DeviceResult<string>> {
    const vendor = await this.getVendor();
    const text = vendor === 'huawei' ? confirmText : '';
    console.log(`[getPermission]vendor=${vendor},confirmRequestPermissionsMsg=${text}`);
    return this.deviceInstance.getPermission(permission, actionName, flag, text);
  }

  /** A large file takes its time, and the next user must not hear what has become of it. */
  openFile(...[url, fileName, options, progress, fail, browser]: Parameters<DeviceBase['openFile']>): void {
    const { door } = Visit.current;
    const [onProgress, onFailure] = [progress && door.bind(progress), fail && door.bind(fail)];
    this.deviceInstance.openFile(url, fileName, options, onProgress, onFailure, browser);
  }

  saveImgToAlbum(albumName: string, image: string): Promise<DeviceResult<string>> {
    return Visit.current.door.keep(this.deviceInstance.saveImgToAlbum(albumName, image));
  }

  async camera(
    actionName: string,
    confirmText: string,
    success: (fileAddress: string | null) => void,
    fail?: (message: string, code?: string) => void,
    options?: CameraOptions,
  ): Promise<void> {
    if (!this.isAgreedUserAgreement) return;
    if (await this.isPermitted('TAKEPHOTO', actionName, confirmText)) {
      const { door } = Visit.current;
      this.deviceInstance.camera(door.bind(success), fail && door.bind(fail), options);
    } else {
      ports.ui?.toast('您未授权使用该功能');
      fail?.('未授权', 'unauthorized');
    }
  }

  async mulImgPicker(actionName: string, confirmText: string, options?: PickerOptions | null, quality = 100) {
    const isPermitted = this.isAgreedUserAgreement && (await this.isPermitted('PHOTOLIBRARY', actionName, confirmText));
    return isPermitted ? Visit.current.door.keep(this.deviceInstance.mulImgPicker(options, quality)) : { ...REFUSAL };
  }

  async aliVisionVerify(actionName: string, confirmText: string, certifyId: string, flag: boolean) {
    const isPermitted = this.isAgreedUserAgreement && (await this.isPermitted('CAMERA', actionName, confirmText));
    return isPermitted ? Visit.current.door.keep(this.deviceInstance.aliVisionVerify(certifyId, flag)) : { ...REFUSAL };
  }

  private async isPermitted(permission: string, actionName: string, confirmText: string): Promise<boolean> {
    const { data } = await this.getPermission(permission, actionName, true, confirmText);
    return data === 'authorized' || data === 'nonsupport';
  }
}
