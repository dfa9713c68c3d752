import { Component, EventEmitter, input, numberAttribute, Output } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { ImageUtil } from '../../core/image-util';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { Visit } from '../../core/visit';
import type { PickerOptions } from '../../device/device-base';
import { WechatHelper } from '../../device/wechat-helper';
import { WeComApi } from '../../device/wecom-api';
import { WechatShell } from '../../device/wechat-shell';
import { Utility } from '../../utility/utility';
import { ProgressBar } from '../progress-bar';
import { ui } from '../ui/ui';

const MOST_IMAGES = 20;
const MOST_IN_WECHAT = 9;
const QUALITY = 80;
const MIME = 'image/jpeg';

/** Chosen pictures that aren't uploaded yet, also those of a screen that was left. */
const underWay = Visit.own(() => 0);
const allEnded = new Subject<void>();

/** The phone has told the user already. */
const REPORTED_CODES = ['notauthusecamera', 'unauthorized'];

export interface ImageUploadEvent {
  /** Number of the image in this run, from 1. */
  index: number;
  length: number;
  imageURI: string;
  mime: string;
  fileBlob: Blob;
  /** The same as a data URL, for a picture that came out of WeChat. */
  fileBase64?: string;
  /** Tells the user what the upload of this image is at. */
  showStep: (text: string) => void;
  /** Called once, when the upload of this image has ended; a reason is told to the user. */
  callback: (ok: boolean, reason?: string) => void;
}

type PictureSource = 'camera' | 'album';

/** Why the phone is asked for the pictures, and what becomes of each. */
interface Purpose {
  actionName: string;
  permissionText: string;
  upload: (image: ImageUploadEvent) => void;
}

/**
 * Lets the user take a picture or choose some, and hands them to its host one after the other. The host does the
 * upload; this shows the progress. What was chosen is uploaded also when the screen is left meanwhile.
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

  /** Asks the host whether the user may choose. An emitter of the older kind knows whether there is one to wait for. */
  @Output() readonly beforeUpload = new EventEmitter<{ callback: (isAllowed: boolean) => void }>();
  /** No picture is under way any more, also none that was chosen at an earlier visit. */
  readonly uploadFinished = outputFromObservable(allEnded);

  /**
   * The texts explain to the user why the phone asks for the camera or the album. `upload` gets each image; it is a
   * function of this run, since an event would end with the screen.
   */
  async uploadImage(actionName: string, permissionText: string, upload: Purpose['upload']): Promise<void> {
    const shell = WechatShell.Instance;
    const isInWeCom = shell.getIsInWeCom();
    if (isInWeCom && !shell.getIsCanUsePlugin()) return ui.toast('无权使用此功能，请联系管理人员');
    if (isInWeCom && !shell.getWeComAuthData()) return ui.toast('授权已失效，请重新打开应用');
    if (!(await this.getIsAllowed())) return;
    // Who misses them on the screen would choose them once more.
    const question = `还有${underWay.value}张图片没有传完，请勿重复添加。您要添加其他图片吗？`;
    if (underWay.value > 0 && !(await Utility.confirm(question))) return;

    const purpose = { actionName, permissionText, upload };
    const isInWechat = !isInWeCom && WechatHelper.Instance.getIsInWechat();
    const pick = (source: PictureSource) => {
      if (isInWeCom) void this.pickInWeCom(purpose, source);
      else if (isInWechat) void this.pickInWechat(purpose, source);
      else if (source === 'camera') this.takePhoto(purpose);
      else void this.pickFromAlbum(purpose);
    };
    // A desk has no camera that takes papers.
    if ((isInWeCom && shell.getIsInPC()) || (isInWechat && WechatHelper.Instance.getIsOnPC())) return pick('album');
    ui.actionSheet([
      [
        { text: '拍照上传', onClick: () => pick('camera') },
        { text: '从相册上传', onClick: () => pick('album') },
      ],
      [{ text: '取消', bg: 'danger' }],
    ]);
  }

  private getIsAllowed(): Promise<boolean> | boolean {
    return !this.beforeUpload.observed || new Promise((callback) => this.beforeUpload.emit({ callback }));
  }

  private takePhoto(purpose: Purpose): void {
    void ports.device()?.camera(
      purpose.actionName,
      purpose.permissionText,
      (uri) => void this.handOver(purpose, [() => readImage(uri)], '开始上传图片'),
      (_message, code = '') => {
        if (!REPORTED_CODES.includes(code)) ui.alert('拍照发生错误');
      },
      { sourceType: 'CAMERA', targetWidth: this.imgWidth(), targetHeight: this.imgHeight(), quality: QUALITY },
    );
  }

  private pickFromAlbum(purpose: Purpose): Promise<void> {
    return this.pick(purpose, {
      selectMode: 100,
      maxSelectCount: this.maxSelectCount(),
      maxSelectSize: this.maxSelectSize(),
    });
  }

  private pickInWeCom(purpose: Purpose, sourceType: PictureSource): Promise<void> {
    return this.pick(purpose, { maxSelectCount: sourceType === 'camera' ? 1 : this.maxSelectCount(), sourceType });
  }

  private async pick(purpose: Purpose, options: PickerOptions): Promise<void> {
    const { actionName, permissionText } = purpose;
    const picked = await ports.device()?.mulImgPicker(actionName, permissionText, options, QUALITY);
    if (picked === 'cancel' || picked === 'error') return;
    const images = Array.isArray(picked) ? picked.slice(0, options.maxSelectCount) : [];
    if (images.length > 0)
      await this.handOver(
        purpose,
        images.map(
          ({ uri }) =>
            () =>
              readImage(uri),
        ),
      );
    else ui.toast((picked && 'message' in picked && picked.message) || '请至少选择一张图片');
  }

  private async pickInWechat(purpose: Purpose, source: PictureSource): Promise<void> {
    const most = Math.min(this.maxSelectCount() ?? MOST_IN_WECHAT, MOST_IN_WECHAT);
    const ids = await WechatHelper.Instance.chooseImages(source === 'camera' ? 1 : most, source);
    if (!ids) ui.alert('未能正确获得图片');
    else if (ids.length === 0) ui.toast('请至少选择一张图片');
    else
      await this.handOver(
        purpose,
        ids.map((id) => () => readInWechat(id)),
      );
  }

  /** The visit lasts until all of them are stored. */
  private handOver(purpose: Purpose, images: (() => Promise<ReadImage | null>)[], title = ''): Promise<void> {
    return Visit.current.during(this.uploadAll(purpose, images, title));
  }

  private async uploadAll(
    { upload }: Purpose,
    images: (() => Promise<ReadImage | null>)[],
    title: string,
  ): Promise<void> {
    const { length } = images;
    const failures: string[] = [];
    const progress =
      this.isShowProcess() === 'false'
        ? null
        : ProgressBar.show({ title: title || `您选择了${length}张图片,开始上传` });
    underWay.value += length;
    for (const [position, read] of images.entries()) {
      const index = position + 1;
      const processPer = Math.floor((90 * index) / length);
      const stepTilte = `第${index}张,`;
      const showStep = (text: string) => progress?.process(processPer, stepTilte + text);
      const failure = await send(read, (image) => upload({ index, length, mime: MIME, ...image }), showStep);
      if (failure) failures.push(stepTilte + failure);
      underWay.value -= 1;
    }
    if (underWay.value === 0) setTimeout(() => allEnded.next());
    progress?.hide();
    // It stays until it is read: a picture that is missing without a word costs more than a tap.
    if (failures.length > 0) ui.alert(failures.join('\n'));
  }
}

type ReadImage = Pick<ImageUploadEvent, 'fileBlob' | 'imageURI' | 'fileBase64'>;

/** Answers why the image was not uploaded, as far as the user has to be told. */
async function send(
  read: () => Promise<ReadImage | null>,
  upload: (image: ReadImage & Pick<ImageUploadEvent, 'showStep' | 'callback'>) => void,
  showStep: ImageUploadEvent['showStep'],
): Promise<string> {
  showStep('开始读取文件');
  const image = await read();
  if (!image) return '读取文件失败无法上传';
  showStep('读取文件成功准备上传');
  return new Promise((resolve) => {
    const callback = (ok: boolean, reason = '') => {
      showStep(ok ? '上传成功' : '上传失败');
      resolve(ok ? '' : reason);
    };
    upload({ showStep, callback, ...image });
  });
}

/** WeCom keeps the pictures on its server; a phone has them itself. */
async function readImage(uri: string | null): Promise<ReadImage | null> {
  try {
    const read = await Visit.current.keep(Promise.resolve(ports.device()?.localFileReader(uri ?? '', MIME, 'buffer')));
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

async function readInWechat(localId: string): Promise<ReadImage | null> {
  const fileBase64 = await WechatHelper.Instance.readImage(localId);
  const fileBlob = ImageUtil.convertBase64ToBlob(fileBase64);
  return fileBase64 && fileBlob ? { fileBlob, fileBase64, imageURI: '' } : null;
}
