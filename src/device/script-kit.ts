/** The callbacks that every operation of the script kits takes. */
export interface KitCallbacks<T = object> {
  success?: (reply: T & KitReply) => void;
  fail?: (reply: KitReply) => void;
  cancel?: (reply: KitReply) => void;
}

export interface KitReply {
  errMsg?: string;
  errCode?: number;
}

export interface ChooseImageOptions extends KitCallbacks<{ localIds?: string[] }> {
  count: number;
  sizeType: string[];
  sourceType: string[];
  defaultCameraMode?: string;
  isSaveToAlbum?: 0 | 1;
}

interface ShareData extends KitCallbacks {
  title: string;
  link: string;
  imgUrl: string;
  desc?: string;
}

/**
 * The script kits of WeChat and WeCom, which share one page global. A page has the operations that its surrounding app
 * and its configuration allow.
 */
export interface ScriptKit {
  config(options: object): void;
  ready(done: () => void): void;
  error(failed: (reply: KitReply) => void): void;
  checkJsApi(options: { jsApiList: string[] } & KitCallbacks): void;
  chooseImage(options: ChooseImageOptions): void;
  uploadImage(options: { localId: string; isShowProgressTips: 0 | 1 } & KitCallbacks<{ serverId?: string }>): void;
  getLocalImgData(options: { localId: string } & KitCallbacks<{ localData?: string }>): void;
  previewImage?(options: { current: string; urls: string[] } & KitCallbacks): void;
  previewFile(options: { url: string; size: number; name?: string } & KitCallbacks): void;
  setClipboardData(options: { data: string } & KitCallbacks): void;
  getClipboardData(options: KitCallbacks<{ data?: string }>): void;
  updateTimelineShareData(options: ShareData): void;
  updateAppMessageShareData(options: ShareData): void;
  closeWindow?(): void;
  miniProgram?: { navigateTo?(options: { url: string } & KitCallbacks): void };
}

interface KitGlobals {
  wx?: ScriptKit;
  /** "miniprogram" in the web view of a mini-program. */
  __wxjs_environment?: string;
}

const globals = () => window as unknown as KitGlobals;

export const getScriptKit = (): ScriptKit | undefined => globals().wx;
export const isInMiniProgram = (): boolean => globals().__wxjs_environment === 'miniprogram';
