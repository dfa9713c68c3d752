/*
 * Connects the page to WeChat's script kit and offers the operations built on it. `initWeChatJSDK`
 * comes first: it loads the script, fetches a configuration signed for the page address, applies
 * it, and records the outcome in flags that later calls read. The other methods look the kit up at
 * the time of the call and answer null or false, or do nothing, when the operation they need is
 * missing. Sign-in goes through `WechatApi` and does not need the kit.
 */
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { getScriptKit, isInMiniProgram, type ScriptKit } from './script-kit';
import { type KitConfig, USER_INFO_SCOPE, WechatApi, type WechatAccount } from './wechat-api';

/**
 * Sent as `jsApiList` in `configureKit`: the operations the page asks WeChat to permit.
 */
const KIT_OPERATIONS = [
  'checkJsApi',
  'chooseImage',
  'previewImage',
  'uploadImage',
  'downloadImage',
  'getNetworkType',
  'openLocation',
  'getLocation',
  'updateAppMessageShareData',
  'updateTimelineShareData',
];

/** WeChat around the page: its script kit, the shared link, and the sign-in with a WeChat account. */
export class WechatHelper {
  static readonly Instance = new WechatHelper();

  private isInit = false;
  private isInitSuccess = false;
  /**
   * Holds the running or finished start, shared by all calls of `initWeChatJSDK`.
   */
  private start: Promise<boolean> | null = null;

  /** Loads and configures the kit, once. The callback always comes, with whether the kit is ready. */
  async initWeChatJSDK(
    callback?: ((isReady: boolean) => void) | null,
    scope?: unknown,
    pageUrl = location.href,
  ): Promise<void> {
    console.log('[DeviceReady]initWeChatJSDK');
    if (this.getIsInWechat()) {
      // Calls that overlap wait for the same start. A failed start is kept as well, so later calls
      // get false without another try, and only the first call's `pageUrl` is used.
      this.start ??= startKit(pageUrl);
      this.isInitSuccess = await this.start;
    }
    // Set outside WeChat too, where `isInitSuccess` stays false; `getIsWechatInitError` then gives
    // true.
    this.isInit = true;
    if (callback && scope) callback.call(scope, this.isInitSuccess);
  }

  getIsInWechat(): boolean {
    return /micromessenger/i.test(navigator.userAgent) || isInMiniProgram();
  }

  getIsInWechatMiniPro(): boolean {
    return isInMiniProgram();
  }

  getIsOnPC(): boolean {
    return /win|mac/i.test(navigator.platform);
  }

  /**
   * Tells the state at this moment and does not wait for a start still running.
   */
  async getIsWechatInit(): Promise<boolean> {
    return this.isInitSuccess;
  }

  getIsWechatInitError(): boolean {
    return this.isInit && !this.isInitSuccess;
  }

  getAuthPath(callbackUrl: string, state: string | null, scope = USER_INFO_SCOPE): Promise<string | null> {
    return WechatApi.Instance.getAuthPath(callbackUrl, state, scope);
  }

  getAuthInfo(sessionId: string, code: string, state: string): Promise<WechatAccount | null> {
    return WechatApi.Instance.getLoginUserInfo(sessionId, code, USER_INFO_SCOPE, state);
  }

  closeWindow(): void {
    getScriptKit()?.closeWindow?.();
  }

  /** What WeChat shows of the page when the user shares it. */
  async setReShare(imgUrl: string, title: string, desc: string, link: string): Promise<void> {
    const kit = getScriptKit();
    // Sharing set before `initWeChatJSDK` has finished is dropped with a log line, not kept for
    // later.
    if (!kit || !(await this.getIsWechatInit())) {
      console.log('微信插件没有初始化，无法设置分享信息');
      return;
    }
    kit.ready(() => {
      kit.updateTimelineShareData({ title, link, imgUrl });
      kit.updateAppMessageShareData({
        title,
        desc,
        link,
        imgUrl,
        success: (reply) => console.log(`设置分享内容已成功,res=${JSON.stringify(reply)}`),
        fail: (reply) => console.error(`设置分享内容失败,res=${JSON.stringify(reply)}`),
      });
    });
  }

  /**
   * True means the kit was asked to show the image; on false the caller has to open it in another
   * way.
   */
  previewImage(imageUrl: string): boolean {
    const kit = getScriptKit();
    if (!this.getIsInWechat() || !kit?.previewImage) return false;
    kit.previewImage({ current: imageUrl, urls: [imageUrl] });
    return true;
  }

  /** The chosen pictures by their id inside WeChat; null when WeChat refuses. A cancelled choice is an empty one. */
  chooseImages(count: number, sourceType: 'album' | 'camera'): Promise<string[] | null> {
    const kit = getScriptKit();
    const chosen = new Promise<string[] | null>((resolve) => {
      if (!kit?.chooseImage) return resolve(null);
      kit.chooseImage({
        count,
        sizeType: ['compressed'],
        sourceType: [sourceType],
        success: ({ localIds }) => resolve(localIds ?? []),
        // The empty list keeps a cancel apart from the null of a refusal.
        cancel: () => resolve([]),
        fail: () => resolve(null),
      });
    });
    return Visit.current.keep(chosen);
  }

  /** A chosen picture as a data URL. */
  readImage(localId: string): Promise<string | null> {
    const kit = getScriptKit();
    return new Promise((resolve) => {
      if (!kit?.getLocalImgData) return resolve(null);
      kit.getLocalImgData({
        localId,
        success: ({ localData }) => resolve(localData ? toDataUrl(localData) : null),
        fail: () => resolve(null),
      });
    });
  }

  /** Opens the file on a page of the mini-program around this one. */
  openFileByMiniPro(fileUrl: string, fileName: string, fileType: string, isImage: boolean): boolean {
    const program = getScriptKit()?.miniProgram;
    if (!fileUrl || !fileType || !program?.navigateTo) return false;
    const type = isImage ? 'image' : fileType;
    // Address and name are encoded because a `&` or `=` in them would break up the query of the
    // mini-program's page. For a PDF with `isImage` false the middle part reads `filetype=pdf`.
    const file = `path=${encodeURIComponent(fileUrl)}&filetype=${type}&filename=${encodeURIComponent(fileName)}`;
    program.navigateTo({ url: `/pages/fileopen/fileopen?${file}&opentype=show` });
    return true;
  }
}

/** Phones differ: some leave out the head, some misspell it, and some break the lines. */
function toDataUrl(localData: string): string {
  // Line breaks go first, so that the head is found even when it is broken across lines.
  const data = localData.replace(/[\r\n]/g, '');
  // `QUJD` without a head becomes `data:image/jpg;base64,QUJD`; a head with `jgp` is corrected to
  // `jpeg`, and other heads stay as they are.
  return data.includes('data:image')
    ? data.replace('data:image/jgp', 'data:image/jpeg')
    : `data:image/jpg;base64,${data}`;
}

async function startKit(pageUrl: string): Promise<boolean> {
  console.log('[DeviceReady]loadWeChatJs');
  // Must come before the configuration, because `getScriptKit()!` below counts on the loaded
  // script.
  if (!(await loadKit())) return false;
  try {
    const config = await WechatApi.Instance.getConfig(pageUrl, false);
    // The `await` matters: without it, a rejection from `configureKit` would bypass the `catch`
    // and reach the caller of `initWeChatJSDK`.
    if (config?.signature) return await configureKit(getScriptKit()!, config);
    ports.ui?.toast('微信SDK初始化获取配置信息发生错误');
  } catch (error) {
    console.error('微信SDK初始化发生异常', error);
    ports.ui?.toast('微信SDK初始化发生异常');
  }
  return false;
}

function loadKit(): Promise<boolean> {
  // A kit already on the page is used as it is, and no second script is added.
  if (getScriptKit()) return Promise.resolve(true);
  return new Promise((resolve) => {
    const script = document.createElement('script');
    script.src = SystemConfig.wechatScriptUrl;
    script.onload = () => resolve(true);
    script.onerror = () => {
      // Takes the failed element out of the page; a failed load gives false, not a rejection.
      script.remove();
      resolve(false);
    };
    document.head.append(script);
  });
}

function configureKit(kit: ScriptKit, config: KitConfig): Promise<boolean> {
  return new Promise((resolve) => {
    // The fixed fields stand after the spread, so they win over fields of the same name in the
    // server's reply.
    kit.config({ ...config, debug: false, jsApiList: KIT_OPERATIONS });
    kit.ready(() => resolve(true));
    // Whichever of `ready` and `error` comes first decides the result. The error is logged in any
    // case, but shown on screen only when `isEnableTest` is set.
    kit.error((reply) => {
      console.error('wx error', reply);
      if (SystemConfig.isEnableTest) {
        ports.ui?.toast('微信SDK初始化发生错误');
        ports.ui?.alert('微信SDK初始化发生错误');
      }
      resolve(false);
    });
  });
}
