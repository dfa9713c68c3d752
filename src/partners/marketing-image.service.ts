import { ApiBase } from '../core/api-base';

/** Pictures that the marketing service draws. Whoever shows one first looks whether it is: `isPicture`. */
export class MarketingImageService extends ApiBase {
  static readonly Instance = new MarketingImageService();

  /** The address of a link's QR code; nothing is sent. */
  getQRImgPath(link: string, version = 6, pixel = 5): string {
    return this.getPath('/api/Operate/CreateQRImgToBase64', { url: link, version, pixel });
  }

  /** The QR code of a link as a data URL, or a failure record. */
  getQRImgBase64(link: string, version = 6, pixel = 5): Promise<unknown> {
    return this.getText('/api/Tools/CreateQRImgToBase64', { url: link, version, pixel });
  }

  /** A picture from elsewhere, shrunk, as a data URL, or a failure record. */
  getImgToBase64ByServer(imgUrl: string, width: number, height: number): Promise<unknown> {
    return this.getText('/api/Tools/SmallImgToBase64', { imgUrl, width, height });
  }

  private getText(path: string, query: Record<string, string | number>): Promise<unknown> {
    return this.Remote.get<unknown>(this.getPath(path, query), null, 'text', false, false, true);
  }

  private getPath(path: string, query: Record<string, string | number>): string {
    const values = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
    return this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost('marketing'), path, values.join('&'));
  }
}

export const isPicture = (reply: unknown): reply is string =>
  typeof reply === 'string' && reply.startsWith('data:image');
