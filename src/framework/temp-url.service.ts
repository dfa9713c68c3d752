import { ApiBase } from '../core/api-base';
import { Formatter } from '../utility/formatter';

/** Short addresses under which people without a login may see a shared bill. */
export class TempUrlService extends ApiBase {
  static readonly Instance = new TempUrlService();
  protected override cacheKeyPrefix = 'turln87';

  /** The short address; none when the service can't be reached or refuses. */
  async create(
    TempUrlType: string,
    pageUrl: string,
    limitConfig: object | null | undefined,
    ShareData: object | null | undefined,
    extra: { IsPermanent: boolean },
  ): Promise<string | null> {
    const limit = { ...limitConfig, ShareTime: Formatter.DateToString(new Date(), 'yyyy-MM-dd HH:mm') };
    const config: TempUrlConfig = {
      ...extra,
      SharedUserUNID: this.LoginUserID,
      TempUrlType,
      TempFullUrl: `${pageUrl}/${this.LoginUserCompanyCode?.trim() || 'null'}`,
      LimitConfig: JSON.stringify(ShareData ? { ...limit, ShareData } : limit),
    };
    // The service decodes the field once more after reading the form.
    const strTempUrlConfig = encodeURIComponent(JSON.stringify(config));
    const reply = await this.postApi<{ TempFullUrl?: string }>('mobilefixed', '/api/TempUrl/CreatePost', {
      strTempUrlConfig,
    });
    return reply?.success && reply.data ? (reply.data.TempFullUrl ?? '') : null;
  }
}

interface TempUrlConfig {
  IsPermanent: boolean;
  SharedUserUNID: number;
  TempUrlType: string;
  TempFullUrl: string;
  /** JSON text. */
  LimitConfig: string;
}
