/*
 * Carries out device calls through the WeCom script kit, in the WeCom browser and in its
 * mini-programs. Public methods that use the kit first pass `needKit`, which checks the permission
 * and tells the user when it is missing. `ask` then turns the kit's callbacks into one awaited
 * answer, from which the methods build their results. Picking pictures chains several such
 * answers: permission check, choice, then one upload for each picture, whose server id is what the
 * caller receives.
 */
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { Utility } from '../../utility/utility';
import type {
  CopyRequest,
  CopyResult,
  DeviceType,
  OpenFileOptions,
  PickResult,
  PickerOptions,
  ReadResult,
} from '../device-base';
import type { DeviceResult } from '../device-result';
import { getScriptKit, type KitCallbacks, type KitReply, type ScriptKit } from '../script-kit';
import { isScriptAddress } from '../web-address';
import { WechatShell, WechatShellType } from '../wechat-shell';
import { BrowserDevice } from './browser-device';

const NOT_ALLOWED = '无权使用此功能，请联系管理人员';
const COPY_FAILED = '复制发生错误';

/**
 * `reply` is partial because a failed or cancelled operation need not carry the fields of a
 * successful one.
 */
type Answer<T> = { outcome: 'success' | 'fail' | 'cancel'; reply: Partial<T> & KitReply };

/** Runs an operation of the script kit and tells which of its callbacks it called. */
function ask<T = object>(operation: (kit: ScriptKit, callbacks: KitCallbacks<T>) => void): Promise<Answer<T>> {
  // The first callback settles the promise and later ones have no effect. If the operation itself
  // throws, the promise rejects instead of giving an outcome.
  return new Promise((resolve) => {
    const end = (outcome: Answer<T>['outcome']) => (reply?: KitReply) =>
      resolve({ outcome, reply: (reply ?? {}) as Answer<T>['reply'] });
    // The `!` relies on the caller having passed `needKit` before.
    operation(getScriptKit()!, { success: end('success'), fail: end('fail'), cancel: end('cancel') });
  });
}

/** The WeCom script kit as far as the administrator allows it; without it, says so and gives null. */
function needKit(): ScriptKit | null {
  // An allowed kit has `previewImage` and both of the shell's init flags set.
  if (WechatShell.Instance.getIsCanUsePlugin()) return getScriptKit() ?? null;
  ports.ui?.toast(NOT_ALLOWED);
  return null;
}

/** The browser inside WeCom. Pictures go to WeCom's server and are known by their id there. */
export class WeComWebDevice extends BrowserDevice {
  static getIsCorrectEnvironment(): boolean {
    return WechatShell.Instance.getWechatShellType() === WechatShellType.InWeComWeb;
  }

  override get type(): DeviceType {
    return 'wecom';
  }

  override getVendor(): Promise<DeviceResult<string>> {
    return Promise.resolve({ success: true, data: 'wecom' });
  }

  override exitApp(): void {
    needKit()?.closeWindow?.();
  }

  override openInNewBrowser(url: string): null {
    const address = url?.trim();
    // Tested after trimming, so leading blanks can't hide what kind of address it is.
    if (!address || isScriptAddress(address)) return null;
    console.log('[openInNewBrowser]start');
    if (WechatShell.Instance.getIsInIOS()) {
      location.assign(address);
    } else if (WechatShell.Instance.getIsInPC()) {
      console.log('[openInNewBrowser]not use PreviewPage');
      window.open(address, '_blank', 'noopener');
    } else {
      console.log('[openInNewBrowser]used PreviewPage');
      const page = `${SystemConfig.isUseHttps ? 'https' : 'http'}://${SystemConfig.apiHost}/WeCom/PreviewPage.html`;
      // Encoding keeps the whole address inside the one `url` parameter: `a?b=1&c=2` travels as
      // `a%3Fb%3D1%26c%3D2`, so its `&` does not start a parameter of the preview page.
      window.open(`${page}?url=${encodeURIComponent(address)}`, '_blank', 'noopener');
    }
    return null;
  }

  /**
   * `success` is never called here: the call ends in `fail`, with a message that names
   * `mulImgPicker` as the way to get pictures.
   */
  override camera(_success: unknown, fail?: (message: string) => void): void {
    const message = '不支持camera方法，请调用mulImgPicker';
    console.error(message);
    fail?.(message);
  }

  override async mulImgPicker(options?: PickerOptions | null): Promise<PickResult> {
    if (!needKit()) return 'error';
    const { success, data, error } = await this.chooseImage(options ?? {});
    // Each `uri` is a server id, the kind of value `localFileReader` takes, and not an address
    // that can be loaded.
    if (success) return data!.map((uri) => ({ uri }));
    // A cancelled choice is passed on quietly; other failures are shown to the user first.
    if (error === 'cancel') return 'cancel';
    ports.ui?.alert(error || '选择图片发生未知错误');
    return 'error';
  }

  /** `data` holds the server ids in the order of choice. */
  private async chooseImage({ maxSelectCount, sourceType }: PickerOptions): Promise<DeviceResult<string[]>> {
    const check = await ask((kit, callbacks) =>
      kit.checkJsApi({ jsApiList: ['chooseImage', 'uploadImage'], ...callbacks }),
    );
    if (check.outcome !== 'success') return { success: false, error: '您没有使用此功能的权限' };

    const { outcome, reply } = await ask<{ localIds?: string[] }>((kit, callbacks) =>
      kit.chooseImage({
        count: maxSelectCount || 1,
        sizeType: ['compressed'],
        sourceType: [sourceType ?? 'album'],
        defaultCameraMode: 'normal',
        isSaveToAlbum: 1,
        ...callbacks,
      }),
    );
    if (outcome === 'cancel') return { success: false, error: 'cancel' };
    if (outcome === 'fail') return { success: false, error: '选择图片发生错误(fail)' };
    // The success callback alone is not enough: a nonzero `errCode` or missing `localIds` still
    // counts as a failure.
    if (reply.errCode || !reply.localIds) return { success: false, error: `选择图片发生错误(${reply.errMsg})` };

    const serverIds: string[] = [];
    for (const localId of reply.localIds) {
      // Uploads run one after another, which keeps the ids in the order of choice. The first
      // failure ends the loop and the whole pick fails: if the second of three uploads fails, the
      // third is not tried and the first id is not returned.
      const upload = await this.uploadImg(localId);
      if (!upload.success) return { success: false, error: upload.error };
      serverIds.push(upload.data!);
    }
    return { success: true, data: serverIds };
  }

  private async uploadImg(localId: string): Promise<DeviceResult<string>> {
    const { outcome, reply } = await ask<{ serverId?: string }>((kit, callbacks) =>
      kit.uploadImage({ localId, isShowProgressTips: 1, ...callbacks }),
    );
    if (outcome !== 'success') return { success: false, error: '选择图片发生错误(uploadImg fail)' };
    if (reply.serverId && !reply.errCode) return { success: true, data: reply.serverId };
    return { success: false, error: `选择图片发生错误(uploadImg fail ${reply.errMsg})` };
  }

  /** The caller fetches the picture from the mobile API. */
  override async localFileReader(serverId: string): Promise<ReadResult> {
    console.log('call localFileReader');
    return { serverId };
  }

  override openFile(
    url: string,
    _fileName: string,
    options?: OpenFileOptions | null,
    progress?: (percent: number) => void,
    fail?: (code: unknown, detail?: unknown) => void,
  ): void {
    const kit = needKit();
    // Reports 100 although nothing opens, so that a progress display of the caller can finish;
    // `needKit` has informed the user or found no kit.
    if (!kit) return progress?.(100);
    console.log('[openFile]start');
    // Required for images and on the desktop too, although only the last branch below asks for the
    // size.
    if (!options?.getFileSize) {
      console.error('必须传递getFileSize');
      fail?.('', { message: '必须传递getFileSize' });
      return;
    }
    const { fileName: name, suffix } = Utility.getFileNameAndSuffixByUrl(url);
    if (Utility.getIsImageFile(suffix)) {
      kit.previewImage?.({ current: url, urls: [url] });
      progress?.(100);
    } else if (WechatShell.Instance.getIsInPC()) {
      this.openInNewBrowser(url);
      progress?.(100);
    } else {
      options.getFileSize((size) => {
        // Written as a negation so that NaN and undefined are refused along with 0 and negative
        // sizes.
        if (!(size > 0)) {
          fail?.('', { message: '打开文件失败(no file size)' });
          return;
        }
        // An empty name adds no `name` field at all, since spreading an empty string adds nothing.
        kit.previewFile({ url, size, ...(name && { name }) });
        progress?.(100);
      });
    }
  }

  override copyText(request: string | CopyRequest): CopyResult {
    console.log('called copyText');
    if (!needKit()) return { success: false };
    const { text = '', success, error }: Partial<CopyRequest> = typeof request === 'string' ? {} : request;
    // Turns the literal `</br>` into a line break: `a</br>b` is copied as two lines. A text of
    // blanks only ends up empty and is refused below.
    const data = text.trim().replaceAll('</br>', '\n');
    if (!data) return { success: false };
    void ask((kit, callbacks) => kit.setClipboardData({ data, ...callbacks })).then((answer) => {
      if (answer.outcome === 'success') success?.({ success: true });
      else error?.(toFailure(answer));
    });
    // Null means not known yet: the kit answers later, through the request's `success` or `error`.
    return { success: null };
  }

  override async getClipboardText(): Promise<DeviceResult<string> | undefined> {
    console.log('called getClipboardText');
    if (!needKit()) return undefined;
    const answer = await ask<{ data?: string }>((kit, callbacks) => kit.getClipboardData(callbacks));
    return answer.outcome === 'success' ? { success: true, data: answer.reply.data } : toFailure(answer);
  }
}

/**
 * A cancel gives the fixed word 'cancel', whatever message came with it; a failure without a
 * message gets the general text.
 */
function toFailure({ outcome, reply }: Answer<unknown>): DeviceResult<never> {
  return { success: false, error: outcome === 'cancel' ? 'cancel' : reply.errMsg || COPY_FAILED };
}

/** The web view of a WeCom mini-program: the same kit. */
export class WeComMiniProDevice extends WeComWebDevice {
  static override getIsCorrectEnvironment(): boolean {
    return WechatShell.Instance.getWechatShellType() === WechatShellType.InWeComMiniPro;
  }

  override get type(): DeviceType {
    return 'wecomminipro';
  }
}
