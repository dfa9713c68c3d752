import type {
  FaceVerifyInfo,
  FileOpener,
  ImageSaver,
  MediaPicker,
  PhoneEvents,
  PhoneGlobals,
  PushCall,
  PushPlugin,
  ShellPlugin,
  WechatPlugin,
} from '../../src/device/bridge';
import { SAMPLE_PICTURE } from '../../src/device/web/sample-picture';
import { createTransfer, PhoneFiles, settle, type FileStore } from './file-system';
import { openInAppBrowser } from './in-app-browser';
import { PhoneHttp } from './native-http';

export interface PluginCallRecord {
  plugin: string;
  call: string;
  /** Without the callbacks. */
  args: unknown[];
}

/** What the phone and the person who holds it answer. A test changes it before it acts. */
const ANSWERS = {
  /** The fourth is what the phone says when it may not use its camera. */
  camera: 'taken' as 'taken' | 'cancelled' | 'broken' | '20',
  pickedImages: 2,
  permission: 'authorized' as 'authorized' | 'denied',
  vendor: 'standin',
  /** 2006: the face does not match the identity card. */
  face: 'passed' as 'passed' | 'failed' | 2006,
  isNotificationEnabled: true,
  isWeChatInstalled: true,
  /** The user cancels in WeChat, or WeChat takes nothing. */
  isShareRefused: false,
  canCall: true,
};

/**
 * Plays the phone in a browser: its plug-ins, its events and its user. The page finds it under `__phone`; a plug-in that
 * a test deletes from the page's globals is one that the shell lacks.
 */
export class PhoneStandIn {
  readonly calls: PluginCallRecord[] = [];
  readonly answers = { ...ANSWERS };
  readonly http = new PhoneHttp();
  readonly files: PhoneFiles;
  private isReady = false;
  private catchesBack = false;
  private networkType = 'wifi';
  private uiMode: 'light' | 'dark';
  private clipboard = '';
  private savedCount = 0;

  constructor(
    readonly system: 'ios' | 'android',
    store: FileStore,
    private readonly fileRoot: string,
  ) {
    this.files = new PhoneFiles(store, fileRoot);
    const dark = window.matchMedia?.('(prefers-color-scheme: dark)');
    this.uiMode = dark?.matches ? 'dark' : 'light';
    dark?.addEventListener('change', () => this.setUIMode(dark.matches ? 'dark' : 'light'));
    this.watchListeners();
    this.install();
  }

  /** Ends the shell's start: from now on the app may use the plug-ins. */
  ready(): void {
    this.isReady = true;
    this.fire('deviceready');
  }

  pause(pendingResult?: PhoneEvents['pause']['pendingResult']): void {
    this.fire('pause', { pendingResult });
  }

  resume(): void {
    this.fire('resume');
  }

  /** The back key: closes the window over the app, else goes to the app, else back in the history. */
  back(): void {
    const windowOverApp = document.querySelector('[data-phone=in-app-browser]');
    if (windowOverApp) windowOverApp.remove();
    else if (this.catchesBack) this.fire('backbutton');
    else history.back();
  }

  /** "none" takes the phone offline. */
  setNetwork(type: string): void {
    const wasOffline = this.networkType === 'none';
    this.networkType = type;
    if (wasOffline && type !== 'none') this.fire('online');
  }

  setUIMode(style: 'light' | 'dark'): void {
    this.uiMode = style;
    this.fire(this.system === 'ios' ? 'traitchange' : 'mysysuimodechanged', { style });
  }

  /** The user opens a notification that carries these extras. */
  openNotification(extras: Record<string, unknown>): void {
    this.fire('msgpush.openNotification', { extras });
  }

  private fire(type: keyof PhoneEvents, details: object = {}): void {
    document.dispatchEvent(Object.assign(new Event(type), details));
  }

  /** Who listens for "deviceready" too late still hears it, as in a shell. */
  private watchListeners(): void {
    const add = document.addEventListener.bind(document);
    document.addEventListener = (type: string, listener: EventListener, options?: AddEventListenerOptions) => {
      if (type === 'deviceready' && this.isReady) queueMicrotask(() => listener(new Event(type)));
      if (type === 'backbutton') this.catchesBack = true;
      add(type, listener, options);
    };
  }

  private record<T extends object>(plugin: string, api: T): T {
    return new Proxy(api, {
      get: (target, call) => {
        const value = Reflect.get(target, call);
        if (typeof value !== 'function' || typeof call !== 'string') return value;
        return (...args: unknown[]) => {
          this.calls.push({ plugin, call, args: args.filter((arg) => typeof arg !== 'function') });
          return value.apply(target, args);
        };
      },
    });
  }

  private install(): void {
    const globals = window as unknown as PhoneGlobals;
    const directory = (name: string) => this.files.urlOf(name);
    const imageSaver = this.record('imageSaver', this.imageSaver());

    globals.cordova = {
      file: {
        applicationDirectory: directory('app/'),
        applicationStorageDirectory: directory('storage/'),
        dataDirectory: directory('data/'),
        cacheDirectory: directory('cache/'),
        documentsDirectory: directory('documents/'),
      },
      InAppBrowser: this.record('InAppBrowser', {
        open: (url: string, target?: string) => (target === '_system' ? null : openInAppBrowser(url)),
      }),
      plugin: { http: this.record('http', this.http) },
      plugins: {
        clipboard: this.record('shell', this.shellPlugin()),
        fileOpener: this.record<FileOpener>('fileOpener', {
          open: (url, _name, _mimeType, _replace, _withDefault, success, fail) =>
            settle(
              this.http.fetch(url).then((reply) => (reply.ok ? openInAppBrowser(url) : Promise.reject(reply.status))),
              success,
              fail,
            ),
          showOpenWithDialog: (path) => void openInAppBrowser(path),
        }),
        imageSaver,
      },
    };
    const owns = (target: object, name: string, value: unknown) =>
      Object.defineProperty(target, name, { value, configurable: true, writable: true });
    owns(navigator, 'app', this.record('app', { exitApp: () => this.showClosed() }));
    owns(navigator, 'camera', this.record('camera', { getPicture: this.getPicture }));
    const networkType = () => this.networkType;
    owns(navigator, 'connection', {
      get type() {
        return networkType();
      },
    });
    globals.plugins = {
      CallNumber: this.record<Required<PhoneGlobals>['plugins']['CallNumber'] & object>('CallNumber', {
        callNumber: (success, fail) => (this.answers.canCall ? success('ok') : fail('NoFeatureCallSupported')),
      }),
    };
    globals.device = this.record('device', this.deviceInformation());
    globals.resolveLocalFileSystemURL = (url, success, fail) => settle(this.files.resolve(url), success, fail);
    globals.requestFileSystem = (_type, _size, success, fail) =>
      settle(
        this.files.resolve(this.fileRoot).then((root) => ({ root }) as Parameters<typeof success>[0]),
        success,
        fail,
      );
    const Transfer = createTransfer(this.files, this.http.fetch);
    const recordTransfer = (transfer: InstanceType<typeof Transfer>) => this.record('FileTransfer', transfer);
    globals.FileTransfer = class {
      constructor() {
        return recordTransfer(new Transfer());
      }
    } as unknown as typeof Transfer;
    globals.MediaPicker = this.record('MediaPicker', this.mediaPicker());
    globals.MsgPush = this.record('MsgPush', this.pushPlugin());
    globals.Wechat = this.record('Wechat', this.wechat());
    globals.imageSaver = imageSaver;
  }

  private async takePicture(): Promise<string> {
    const content = await (await fetch(SAMPLE_PICTURE)).blob();
    return this.saveNew('cache/picture', content);
  }

  private async saveNew(name: string, content: Blob): Promise<string> {
    const url = this.files.urlOf(`${name}-${Date.now()}-${++this.savedCount}.jpg`);
    await this.files.save(url, content);
    return url;
  }

  private readonly getPicture = (success: (path: string) => void, fail: (reason: unknown) => void): void => {
    const { camera } = this.answers;
    if (camera === 'taken') settle(this.takePicture(), success, fail);
    else fail(camera === 'cancelled' ? 'Selection cancelled.' : camera);
  };

  private mediaPicker(): MediaPicker {
    return {
      getMedias: (_options, success, fail) =>
        settle(
          Promise.all(
            Array.from({ length: this.answers.pickedImages }, async () => ({ uri: await this.takePicture() })),
          ),
          success,
          fail,
        ),
      compressImage: (item, success) => success(item),
    };
  }

  private imageSaver(): ImageSaver {
    return {
      save: (image, albumName, success, fail) =>
        settle(
          this.http.fetch(image).then(async (reply) => this.saveNew(`documents/${albumName}`, await reply.blob())),
          success,
          fail,
        ),
    };
  }

  private deviceInformation() {
    const [platform, version] = this.system === 'ios' ? ['iOS', '17.5'] : ['Android', '13'];
    const information = { model: 'Stand-in', platform, version, manufacturer: 'standin', isVirtual: true };
    return {
      ...information,
      getSecureInfo: (success: (info: typeof information & { uuid: string }) => void) =>
        success({ ...information, uuid: `stand-in-${this.system}` }),
    };
  }

  private wechat(): WechatPlugin {
    return {
      Scene: { SESSION: 0, TIMELINE: 1 },
      Type: { WEBPAGE: 7, IMAGE: 4 },
      isInstalled: (success) => success(this.answers.isWeChatInstalled ? 1 : 0),
      share: (_share, success, fail) => {
        if (!this.answers.isWeChatInstalled) fail('未安装微信');
        else if (this.answers.isShareRefused) fail('用户取消');
        else success('ok');
      },
    };
  }

  private pushPlugin(): PushPlugin {
    const registrationId = `stand-in-${this.system}`;
    let alias = '';
    let tags: string[] = [];
    type Answer = (call: PushCall, success: (answer: PushCall) => void) => void;
    const answerAlias: Answer = ({ sequence }, success) => success({ sequence, alias });
    const answerTags: Answer = ({ sequence }, success) => success({ sequence, tags });
    const after =
      (change: (call: Required<PushCall>) => void, answer: Answer): Answer =>
      (call, success) => {
        change({ alias: '', tags: [], ...call });
        answer(call, success);
      };
    return {
      init: () => queueMicrotask(() => this.fire('msgpush.registrationId', { registrationId })),
      setDebugMode: () => {},
      getRegistrationID: (success) => success(registrationId),
      getUserNotificationSettings: (success) => success(this.answers.isNotificationEnabled ? 1 : 0),
      goToAppNotificationSettings: () => (this.answers.isNotificationEnabled = true),
      setBadgeNumber: () => {},
      getAlias: answerAlias,
      setAlias: after((call) => (alias = call.alias), answerAlias),
      deleteAlias: after(() => (alias = ''), answerAlias),
      getAllTags: answerTags,
      addTags: after((call) => (tags = [...new Set([...tags, ...call.tags])]), answerTags),
      setTags: after((call) => (tags = call.tags), answerTags),
      deleteTags: after((call) => (tags = tags.filter((tag) => !call.tags.includes(tag))), answerTags),
      cleanTags: after(() => (tags = []), answerTags),
    };
  }

  private shellPlugin(): ShellPlugin {
    const common: ShellPlugin = {
      copy: (text, success) => {
        this.clipboard = text;
        success?.(text);
      },
      paste: (success) => success(this.clipboard),
      clear: (success) => {
        this.clipboard = '';
        success?.('');
      },
      getUIMode: (success) => success(this.uiMode),
      changeUIMode: (_mode, _colour, success) => success('ok'),
      aliVisionInstall: (success) => success('ok'),
      getAliVisionMetaInfos: (success) => success(JSON.stringify({ deviceType: this.system, sdkVersion: '1.4.8' })),
      aliVisionVerify: (_certifyId, _flag, success, fail) => {
        const { face } = this.answers;
        if (face === 'passed') success({ success: 'true' });
        else fail({ success: false, code: face === 2006 ? 2006 : 1001 } satisfies FaceVerifyInfo);
      },
    };
    if (this.system === 'ios') return common;
    return {
      ...common,
      getVendor: (success) => success(this.answers.vendor),
      getPermission: (_kind, _actionName, _flag, _confirmText, success) => success(this.answers.permission),
    };
  }

  private showClosed(): void {
    const closed = document.createElement('button');
    closed.textContent = '应用已退出，点按重新打开';
    closed.style.cssText =
      'position:fixed;inset:0;z-index:40000;border:0;background:#000;color:#fff;font:16px system-ui';
    closed.onclick = () => location.assign('/app/');
    document.body.append(closed);
  }
}
