import { ports } from './ports';
import { Response } from './response';

/** What the canvas is asked to write. */
export type ImageType = 'jpeg' | 'png';

/** Holds the limits one after the other, the width first. No limit, or 0, leaves a side free; a canvas needs a pixel. */
export function fitSize(width: number, height: number, maxWidth = 0, maxHeight = 0): [width: number, height: number] {
  if (maxWidth > 0 && width > maxWidth) [width, height] = [maxWidth, (height * maxWidth) / width];
  if (maxHeight > 0 && height > maxHeight) [width, height] = [(width * maxHeight) / height, maxHeight];
  return [Math.max(1, Math.floor(width)), Math.max(1, Math.floor(height))];
}

export const ImageUtil = {
  convertBase64ToBlob(dataUrl: string | null | undefined): Blob | null {
    if (!dataUrl) return null;
    try {
      const [head, content] = dataUrl.split(',');
      const type = /:([^;]*);/.exec(head)![1];
      return new Blob([Uint8Array.from(atob(content), (char) => char.charCodeAt(0))], { type });
    } catch (error) {
      console.error('base64转为blob发生异常', error);
      return null;
    }
  },

  /** How many canvas pixels one pixel of the page takes. Old web views scale the canvas themselves. */
  getPixelRatio(context: CanvasRenderingContext2D): number {
    const { backingStorePixelRatio = 1 } = context as { backingStorePixelRatio?: number };
    return (window.devicePixelRatio || 1) / backingStorePixelRatio;
  },

  /** Draws a loaded image within the limits and encodes it. Without a ratio, that of the screen counts. */
  imgToDataURL(
    image: HTMLImageElement,
    canvas: HTMLCanvasElement | null,
    ratio: number | null,
    maxWidth?: number,
    maxHeight?: number,
    quality?: number,
    type: ImageType = 'jpeg',
  ): Response<string> {
    const response = new Response<string>('imgToDataURLByContext');
    if (!(image instanceof HTMLImageElement)) return response.error('必须是 HTMLImageElement类型');
    if (!image.complete || image.naturalWidth === 0) return response.error('图片未加载完成，无法转换');

    const target = canvas ?? document.createElement('canvas');
    const context = target.getContext('2d')!;
    const scale = (ratio ?? ImageUtil.getPixelRatio(context)) || 1;
    [target.width, target.height] = fitSize(image.width * scale, image.height * scale, maxWidth, maxHeight);
    if (type === 'jpeg') {
      // JPEG knows no transparency: without a ground, clear parts turn black.
      context.fillStyle = '#fff';
      context.fillRect(0, 0, target.width, target.height);
    }
    context.drawImage(image, 0, 0, target.width, target.height);
    try {
      return response.set(target.toDataURL(`image/${type}`, quality));
    } catch (error) {
      // The web view gives no pixels of an image from a foreign host.
      return response.error(String(error));
    }
  },

  async svgToImgDataURL(
    canvas: HTMLCanvasElement | null,
    svgDataUrl: string | null,
    maxWidth?: number,
    maxHeight?: number,
    quality?: number,
    type?: ImageType,
  ): Promise<Response<string>> {
    const response = new Response<string>('svgToImgDataURL');
    if (!canvas) return response.error('没有传递canvas');
    if (!svgDataUrl) return response.error('没有传递svgDataUrl');

    const image = new Image();
    try {
      await new Promise((resolve, reject) => {
        image.onload = resolve;
        image.onerror = reject;
        image.src = svgDataUrl;
      });
    } catch (error) {
      ports.ui?.alert('[SVG]加载失败');
      console.error('[SVG]加载失败', `[SVG]svgDataUrl=${svgDataUrl}`, error);
      return response.error('svg加载失败');
    }
    console.log('[SVG]加载成功');
    return ImageUtil.imgToDataURL(image, canvas, null, maxWidth, maxHeight, quality, type);
  },
};
