/*
 * Asks how the poster is to be shared, then saves it or sends it that way. The picture is made on
 * a canvas: the SVG template first, the two text lines over it, then the whole as a JPEG data URL.
 * Both ways get it through `getImage`, which turns a failed reply into an alert and null, and the
 * last finished picture is kept for the next request with its code.
 */
import { SystemConfig } from '../../core/system-config';
import { ui } from '../../framework/ui/ui';
import { OneAtATime } from '../../utility/one-at-a-time';
import { drawCode } from '../draw-code';
import { savePoster, selectShareType, sendPoster } from '../poster-share';
import { getPosterTemplate, POSTER_HEIGHT, POSTER_WIDTH } from './poster-template';

type PosterReply = { success: true; data: string } | { success: false; error: string; exception?: unknown };

const FONT = 'microsoft yahei, sans-serif';
/** Text lines keep clear of the band's edges. */
const LINE_WIDTH = 480;

/** Draws the poster with the user's invitation code, and hands it to WeChat or to the album. */
export class InvitationPosterShare {
  private curUserPosterData: { key: string; data: string } | null = null;
  private readonly choosing = new OneAtATime();

  async sharePoster(firstLine: string, code: string): Promise<void> {
    // With CANCEL or no answer neither branch below runs, and nothing is drawn.
    const way = await this.choosing.run(() => selectShareType(SystemConfig.isCanShare));
    if (way === 'SAVE') {
      const image = await this.getImage(firstLine, code);
      // Null means that `getImage` has told the user already.
      if (image) await savePoster(image, 1);
    } else if (way && way !== 'CANCEL') {
      const title = `邀请您加入${SystemConfig.appName}`;
      await sendPoster(() => this.getImage(firstLine, code), way, title, '已分享');
    }
  }

  async createPoster(firstLine: string, code: string): Promise<PosterReply> {
    if (this.curUserPosterData?.key === code) return { success: true, data: this.curUserPosterData.data };
    const canvas = document.createElement('canvas');
    const context = canvas.getContext('2d');
    if (!context) return { success: false, error: '设备不支持此功能' };
    try {
      const template = new Image(POSTER_WIDTH, POSTER_HEIGHT);
      const download = await drawCode(SystemConfig.dowloadAppPath4WX);
      // Encoding keeps the `#` of the colours from starting a fragment. The QR code is itself a
      // data URL, because an SVG used as an image loads nothing from outside.
      template.src = `data:image/svg+xml,${encodeURIComponent(getPosterTemplate(SystemConfig.appName, download))}`;
      // Drawing has to wait for this; a picture that can't be decoded ends in the catch below.
      await template.decode();
      // Setting the size wipes the canvas and resets its context, so it comes before the drawing
      // and the text settings.
      [canvas.width, canvas.height] = [POSTER_WIDTH, POSTER_HEIGHT];
      context.drawImage(template, 0, 0, POSTER_WIDTH, POSTER_HEIGHT);
      context.fillStyle = '#FFFFFF';
      context.textAlign = 'center';
      writeLine(context, firstLine, 25, 650);
      writeLine(context, code, 50, 720);
      const data = canvas.toDataURL('image/jpeg', 0.8);
      // Set only on success, so a failed try is drawn afresh next time.
      this.curUserPosterData = { key: code, data };
      return { success: true, data };
    } catch (exception) {
      console.error('生成海报发生异常', exception);
      return { success: false, error: '发生未知异常', exception };
    }
  }

  private async getImage(firstLine: string, code: string): Promise<string | null> {
    const poster = await this.createPoster(firstLine, code);
    if (poster.success) return poster.data;
    ui.alert('生成海报失败');
    return null;
  }
}

/** A long name is written smaller, so that it stays in the picture. */
function writeLine(context: CanvasRenderingContext2D, text: string, size: number, y: number): void {
  context.font = `${size}px ${FONT}`;
  const { width } = context.measureText(text);
  if (width > LINE_WIDTH) context.font = `${(size * LINE_WIDTH) / width}px ${FONT}`;
  context.fillText(text, context.canvas.width / 2, y);
}
