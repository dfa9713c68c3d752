import { ApiBase } from '../core/api-base';
import { Visit } from '../core/visit';

export interface MediaData {
  success: boolean;
  blobData: Blob | null;
  contentType: string | null;
}

export class WeComApi extends ApiBase {
  static readonly Instance = new WeComApi();
  protected override cacheKeyPrefix = 'l_wecom';

  /** The page that signs in with WeCom and comes back to the given one. */
  getWeComAuthPath(suiteId: string, redirectUrl: string): string {
    return this.getPath('GotoAuthPath', { suiteId, redirectUrl });
  }

  /** A picture that was uploaded through WeCom. Asked for bytes, so it goes past the HTTP layer. */
  async getMediaData(corpId: string, suiteId: string, mediaId: string): Promise<MediaData> {
    try {
      const path = this.getPath('GetMediaData', { corpId, suiteId, mediaId });
      const reply = await Visit.current.keep(fetch(path, { method: 'POST', credentials: 'include' }));
      if (!reply.ok) throw new Error(String(reply.status));
      const blobData = await reply.blob();
      return { success: blobData.type !== '', blobData, contentType: blobData.type };
    } catch (error) {
      console.error('getMediaData error', error);
      return { success: false, blobData: null, contentType: null };
    }
  }

  /** In bytes; 0 when unknown. */
  async getFileSize(fileUrl: string): Promise<number> {
    const query = `fileUrl=${encodeURIComponent(fileUrl)}`;
    const { data } = await this.postApi<number>('mobile', '/api/WeCom/GetFileSize', { pretreat: 'true' }, { query });
    return Number(data) || 0;
  }

  private getPath(name: string, query: Record<string, string>): string {
    const pairs = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
    return this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost('mobile'), `/api/WeCom/${name}`, pairs.join('&'));
  }
}
