import { Component, EventEmitter, input, numberAttribute, Output } from '@angular/core';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import type { PickedImage, PickerOptions } from '../../device/device-base';
import { WeComApi } from '../../device/wecom-api';
import { WechatShell } from '../../device/wechat-shell';
import { ProgressBar } from '../progress-bar';
import { ui } from '../ui/ui';

const MOST_IMAGES = 20;
const QUALITY = 80;
const MIME = 'image/jpeg';
/** The phone has told the user already. */
const REPORTED_CODES = ['notauthusecamera', 'unauthorized'];

export interface ImageUploadEvent {
  /** Number of the image in this run, from 1. */
  index: number;
  length: number;
  imageURI: string;
  mime: string;
  fileBlob: Blob;
  processPer: number;
  stepTilte: string;
  /** The host calls it once, when its upload of this image has ended. */
  callback: (ok: boolean) => void;
}

/** Who asks the phone for the pictures, and why. */
interface Purpose {
  actionName: string;
  permissionText: string;
}

/**
 * Lets the user take a picture or choose some, and hands them to its host one after the other. The host does the
 * upload; this shows the progress.
 */
@Component({ selector: 'app-uploadimg', template: '' })
export class UploadImgComponent {
  readonly isShowProcess = input('true');
  readonly maxSelectCount = input(undefined, {
    transform: (count: string | number) => Math.min(Math.max(Number(count) || 1, 1), MOST_IMAGES),
  });
  /** In bytes. */
  readonly maxSelectSize = input(10_485_760, { transform: numberAttribute });
  /** What the camera scales to; 0 keeps the size. */
  readonly imgWidth = input(0, { transform: numberAttribute });
  readonly imgHeight = input(0, { transform: numberAttribute });

  // Emitters of the older kind know whether anybody listens, and only a host that listens is waited for.
  /** Asks the host whether the user may choose. */
  @Output() readonly beforeUpload = new EventEmitter<{ callback: (isAllowed: boolean) => void }>();
  @Output() readonly upload = new EventEmitter<ImageUploadEvent>();
  @Output() readonly uploadFinished = new EventEmitter<{ callback: () => void }>();

  /** The texts explain to the user why the phone asks for the camera or the album. */
  async uploadImage(actionName: string, permissionText: string): Promise<void> {
    const shell = WechatShell.Instance;
    const isInWeCom = shell.getIsInWeCom();
    if (isInWeCom && !shell.getIsCanUsePlugin()) return ui.toast('无权使用此功能，请联系管理人员');
    if (isInWeCom && !shell.getWeComAuthData()) return ui.toast('授权已失效，请重新打开应用');
    if (!(await this.getIsAllowed())) return;

    const purpose = { actionName, permissionText };
    const maxSelectCount = this.maxSelectCount();
    const maxSelectSize = this.maxSelectSize();
    const pickInWeCom = (sourceType: 'camera' | 'album') => void this.pick(purpose, { maxSelectCount, sourceType });
    if (isInWeCom && shell.getIsInPC()) return pickInWeCom('album');
    const onCamera = () => (isInWeCom ? pickInWeCom('camera') : this.takePhoto(purpose));
    const onAlbum = () =>
      isInWeCom ? pickInWeCom('album') : void this.pick(purpose, { selectMode: 100, maxSelectCount, maxSelectSize });
    ui.actionSheet([
      [
        { text: '拍照上传', onClick: onCamera },
        { text: '从相册上传', onClick: onAlbum },
      ],
      [{ text: '取消', bg: 'danger' }],
    ]);
  }

  private getIsAllowed(): Promise<boolean> | boolean {
    return !this.beforeUpload.observed || new Promise((callback) => this.beforeUpload.emit({ callback }));
  }

  private takePhoto({ actionName, permissionText }: Purpose): void {
    void ports.device()?.camera(
      actionName,
      permissionText,
      (uri) => void this.handOver([{ uri }], '开始上传图片'),
      (_message, code = '') => {
        if (!REPORTED_CODES.includes(code)) ui.alert('拍照发生错误');
      },
      { sourceType: 'CAMERA', targetWidth: this.imgWidth(), targetHeight: this.imgHeight(), quality: QUALITY },
    );
  }

  private async pick({ actionName, permissionText }: Purpose, options: PickerOptions): Promise<void> {
    const picked = await ports.device()?.mulImgPicker(actionName, permissionText, options, QUALITY);
    if (picked === 'cancel' || picked === 'error') return;
    const images = Array.isArray(picked) ? picked.slice(0, options.maxSelectCount) : [];
    if (images.length > 0) await this.handOver(images, `您选择了${images.length}张图片,开始上传`);
    else ui.toast((picked && 'message' in picked && picked.message) || '请至少选择一张图片');
  }

  private async handOver(images: PickedImage[], title: string): Promise<void> {
    const progress = this.isShowProcess() === 'false' ? null : ProgressBar;
    const { length } = images;
    progress?.show({ title });
    for (const [position, { uri }] of images.entries()) {
      const index = position + 1;
      const processPer = Math.floor((90 * index) / length);
      const stepTilte = `第${index}张,`;
      const showStep = (text: string) => progress?.process(processPer, stepTilte + text);

      showStep('开始读取文件');
      const image = await readImage(uri);
      if (!image) {
        ui.toast(`${stepTilte}读取文件失败无法上传`);
        continue;
      }
      showStep('读取文件成功准备上传');
      const isUploaded = await new Promise<boolean>((callback) =>
        this.upload.emit({ index, length, mime: MIME, processPer, stepTilte, callback, ...image }),
      );
      showStep(isUploaded ? '上传成功' : '上传失败');
    }
    if (this.uploadFinished.observed) setTimeout(() => this.uploadFinished.emit({ callback: () => {} }));
    progress?.hide();
  }
}

type ReadImage = Pick<ImageUploadEvent, 'fileBlob' | 'imageURI'>;

/** WeCom keeps the pictures on its server; a phone has them itself. */
async function readImage(uri: string | null): Promise<ReadImage | null> {
  try {
    const read = await ports.device()?.localFileReader(uri ?? '', MIME, 'buffer');
    if (read?.serverId) return await loadFromWeCom(read.serverId);
    if (!read?.file) return null;
    return { fileBlob: new Blob([read.file], { type: MIME }), imageURI: uri ?? '' };
  } catch (error) {
    console.error('读取图片发生异常', error);
    return null;
  }
}

async function loadFromWeCom(mediaId: string): Promise<ReadImage | null> {
  const auth = WechatShell.Instance.getWeComAuthData();
  const media = auth && (await WeComApi.Instance.getMediaData(auth.corpid, SystemConfig.wecomSuiteId, mediaId));
  if (media?.success && media.blobData) {
    return { fileBlob: media.blobData, imageURI: URL.createObjectURL(media.blobData) };
  }
  console.error('上传图片发生未知错误(media data is null)');
  return null;
}
