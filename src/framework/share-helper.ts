import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { phone } from '../device/bridge';
import { DeviceFactory } from '../device/device-factory';
import type { DeviceShell } from '../device/device-shell';
import { WechatHelper } from '../device/wechat-helper';
import { ComponentGoBackListener } from '../navigation/component-go-back-listener';
import { DEFAULT_SHARE_PICTURE } from './default-share-picture';
import { type Progress, ProgressBar } from './progress-bar';
import { TempUrlService } from './temp-url.service';
import { ui } from './ui/ui';

export interface ShareInfo {
  /** The kind of page, which becomes the type of its short address. */
  sharePageType: string;
  title: string;
  description: string;
  /** The whole address with `isNotNeedTempShareLinkUrl`, otherwise the page's path in the app. */
  shareLinkUrl: string;
  shareImg?: string | null;
  /** What the receiver sees of the shared record. */
  shareData?: object | null;
  isPermanent: boolean;
  limitConfig?: object | null;
  /** A chat unless "TIMELINE". */
  shareScene?: string | null;
  isNotNeedTempShareLinkUrl?: boolean;
}

/** The share that the user has begun. Until it ends, or is cancelled, a second tap shares nothing. */
const running = Visit.own<object | null>(() => null);

/** Shares a page the way the shell around it allows. */
export class ShareHelper {
  private readonly input: HTMLInputElement | HTMLTextAreaElement | null;
  private readonly goBackListener: ComponentGoBackListener | null;
  private shareLinkUrl = '';

  /** The box offers the link for copying on a phone without WeChat; its buttons call `copyShareUrl` and `close`. */
  constructor(private readonly copyBox: HTMLElement | null = null) {
    this.input = copyBox?.querySelector<HTMLTextAreaElement>('.copytext') ?? null;
    this.goBackListener = copyBox && new ComponentGoBackListener('myshare', () => ui.closePopup(copyBox));
    // Another screen closes the box without a step back.
    copyBox?.addEventListener('closed', () => this.goBackListener?.destroy());
  }

  static getIsNeedPreSetShareInfo(): boolean {
    return WechatHelper.Instance.getIsInWechat();
  }

  /** Shares at the user's wish: something shows at once, and one share ends before the next begins. */
  async open(info: ShareInfo | null): Promise<void> {
    if (running.value || !info?.shareLinkUrl) return;
    const own = {};
    running.value = own;
    const end = () => {
      if (running.value === own) running.value = null;
    };
    const progress =
      SystemConfig.publishEnv === 'app' ? ProgressBar.show({ title: '开始获取分享地址', onCancel: end }) : undefined;
    const shared = this.share(info, progress, () => running.value === own);
    try {
      await (progress ? shared : ui.busy(shared));
    } finally {
      progress?.hide();
      end();
    }
  }

  /** Sets what WeChat's own share button shares of the page. */
  async setShareInfo(info: ShareInfo): Promise<void> {
    if (await WechatHelper.Instance.getIsWechatInit()) await this.share(info);
  }

  /** Shows nothing before the address is there, for what a screen prepares by itself. */
  async share(info: ShareInfo | null, progress?: Progress, getIsWanted = () => true): Promise<void> {
    if (!info?.shareLinkUrl) return;
    const device = DeviceFactory.getDevice(SystemConfig.systemSubType, SystemConfig.systemSubTypeConfig);
    console.log(`device.type=${device.type}`);
    const link = await getLink(info);
    if (!getIsWanted()) return;
    if (!link) {
      progress?.hide();
      ui.alert('未能正确获得分享地址');
      return;
    }
    this.shareLinkUrl = link;
    const { title, description, shareScene } = info;
    const picture = info.shareImg || getDefaultPicture();
    if (device.type === 'wechat') await this.shareOnWechat(title, description, picture);
    else if (device.type === 'ios' || device.type === 'android') {
      await this.shareOnApp(device, title, description, picture, shareScene, progress);
    }
  }

  shareOnWechat(title: string, description: string, picture: string): Promise<void> {
    return WechatHelper.Instance.setReShare(picture, title, description, this.shareLinkUrl);
  }

  /** Opens WeChat with the link that was shared last, or offers it for copying. */
  async shareOnApp(
    device: DeviceShell,
    title: string,
    description: string,
    picture: string,
    scene?: string | null,
    progress = ProgressBar.show({ title: '开始获取分享地址' }),
  ): Promise<void> {
    const link = this.shareLinkUrl;
    progress.process(10, '已获得分享地址，检测是否安装微信');
    const installed = await device.isInstalledWeChat();
    if (installed?.data !== true) {
      progress.hide();
      this.offerLink();
      return;
    }
    progress.process(80, '正在打开微信，请稍候。');
    // WeChat answers only when the user comes back from it.
    setTimeout(() => progress.hide(), 1000);
    console.log(`shareLinkUrl=${link},shareType=${scene}`);
    await this.onShareToWeixinFriends(title, description, picture, link, scene === 'TIMELINE' ? 1 : 0);
  }

  async onShareToWeixinFriends(
    title: string,
    description: string,
    picture: string,
    link: string,
    scene: number,
  ): Promise<void> {
    const device = DeviceFactory.getDevice(SystemConfig.systemSubType, SystemConfig.systemSubTypeConfig);
    const media = { type: phone().Wechat?.Type.WEBPAGE, webpageUrl: link };
    await device.customShareToWeChat({ message: { title, description, thumb: picture, media }, scene });
  }

  copyShareUrl(): boolean {
    if (!this.shareLinkUrl) return true;
    const device = DeviceFactory.getDevice(SystemConfig.systemSubType, SystemConfig.systemSubTypeConfig);
    const isCopied = device.copyText(this.shareLinkUrl)?.success === true;
    ui.toast(isCopied ? '已复制分享地址' : '发生错误,请选中分享地址复制文字');
    return isCopied;
  }

  close(): void {
    this.goBackListener?.goBack();
  }

  /** Together with the screen whose box it is. */
  destroy(): void {
    this.goBackListener?.destroy();
    this.copyBox?.remove();
  }

  private offerLink(): void {
    if (!this.copyBox || !this.input) {
      ui.alert('您没有安装微信，无法分享');
      return;
    }
    if (this.copyBox.parentElement !== document.body) document.body.append(this.copyBox);
    this.input.value = this.shareLinkUrl;
    ui.openPopup(this.copyBox, () => this.close());
    this.input.select();
    this.goBackListener?.addGoBackListener();
  }
}

function getLink(info: ShareInfo): Promise<string | null> {
  if (info.isNotNeedTempShareLinkUrl) return Promise.resolve(info.shareLinkUrl);
  const limitConfig = info.limitConfig ?? { MaxFileUploadCount: 20 };
  const extra = { IsPermanent: info.isPermanent };
  return TempUrlService.Instance.create(info.sharePageType, info.shareLinkUrl, limitConfig, info.shareData, extra);
}

const getDefaultPicture = () =>
  SystemConfig.publishEnv === 'h5' ? SystemConfig.shareDefaultIcon : DEFAULT_SHARE_PICTURE;
