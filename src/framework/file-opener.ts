import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import type { InAppBrowser, OpenFileOptions } from '../device/device-base';
import { WechatHelper } from '../device/wechat-helper';
import { WechatShell } from '../device/wechat-shell';
import { WeComApi } from '../device/wecom-api';
import { ui } from './ui/ui';

/** What the outside office viewer can show. */
const VIEWER_SUFFIXES = (
  'doc docx dot dotm dotx odt rtf xps csv dbf dif ods prn xla xlam xls xlsb xlsm xlsx xlt xltx xlw odp pot potm potx ' +
  'ppa ppam pps ppsm ppt pptm pptx tif'
).split(' ');

export interface FileOpenOptions extends OpenFileOptions {
  /** False hands an office document over without asking how to open it. */
  isEnableConfirmOpenMethod?: boolean;
}

/** 100 means that the file is shown, or that the user doesn't want it any more: the caller ends its progress. */
type Progress = (percent: number) => void;
type Fail = (code: unknown, detail?: unknown) => void;

let isAsking = false;

/** Opens a file that lies on a server, each in the way of the phone or browser that the client runs in. */
export const FileOpener = {
  openFile(
    url: string,
    fileName: string,
    options: FileOpenOptions | null = {},
    progress?: Progress | null,
    fail?: Fail | null,
    browser?: InAppBrowser | null,
  ): void {
    const fileNameSuffix = FileOpener.getFileSuffix(fileName);
    const isInWeCom = WechatShell.Instance.getIsInWeCom() && WechatShell.Instance.getIsCanUsePlugin();
    const opensItself = SystemConfig.systemType === 'ios' || WechatHelper.Instance.getIsInWechatMiniPro();
    const open = (address: string, more: OpenFileOptions = {}) =>
      ports
        .device()
        ?.openFile(address, fileName, { ...options, ...more }, progress ?? undefined, fail ?? undefined, browser);
    if (isInWeCom) return open(url, { getFileSize: (done) => void WeComApi.Instance.getFileSize(url).then(done) });
    if (opensItself) return open(url);

    const { isEnableMSOfficeViewer = true, isEnableConfirmOpenMethod = true } = options ?? {};
    const isChoice = isEnableMSOfficeViewer && isEnableConfirmOpenMethod && VIEWER_SUFFIXES.includes(fileNameSuffix);
    if (!isChoice) return open(url, { fileNameSuffix });
    if (isAsking) return progress?.(100);

    isAsking = true;
    const choose = (act: () => void) => () => {
      isAsking = false;
      act();
    };
    const cancel = choose(() => progress?.(100));
    const viewer = `${SystemConfig.officeViewerUrl}?src=${encodeURIComponent(url)}`;
    ui.actionSheet(
      [
        [
          { text: '直接打开', onClick: choose(() => open(viewer, { fileNameSuffix, openByBrowser: true })) },
          { text: '其他应用打开', onClick: choose(() => open(url, { fileNameSuffix })) },
        ],
        [{ text: '取消', bg: 'danger', onClick: cancel }],
      ],
      cancel,
    );
  },

  getFileSuffix: (fileName: string | null | undefined): string =>
    /\.([^.]*)$/.exec(fileName ?? '')?.[1].toLowerCase() ?? '',

  /** What the user reads of a failure. Devices also give reasons that are no sentences. */
  getFailureText(detail: unknown, otherwise: string): string {
    return (detail as { message?: string } | null | undefined)?.message || otherwise;
  },
};
