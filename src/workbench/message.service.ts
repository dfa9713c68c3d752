import { UserAccess } from '../account/user-access';
import { ApiBase } from '../core/api-base';
import type { MsgSummaryItem } from '../core/msg-summary-item';
import type { MessagePort } from '../core/ports';
import { DateUtil } from '../utility/date-util';

/** The user's messages. */
export class MessageService extends ApiBase implements MessagePort {
  static readonly Instance = new MessageService();

  get isReady(): boolean {
    return Boolean(this.LoginUserID && this.LoginUserCompanyCode);
  }

  /** One row for each type of message, those with unread ones first. None without a login, or when nobody answers. */
  async searchMsgRecordSummary(): Promise<MsgSummaryItem[] | null> {
    if (!UserAccess.Instance.getIsLocalLogin()) return null;
    const summary = await this.ask<{ Items?: MsgSummaryItem[] }>('SearchMsgRecordSummary', { MsgType: null });
    return summary && this.orderMsgRecordSummaryItems(summary.Items ?? []);
  }

  orderMsgRecordSummaryItems(items: MsgSummaryItem[]): MsgSummaryItem[] {
    const now = Date.now();
    for (const item of items) {
      const sent = DateUtil.parse(item.Item?.SendTime)?.getTime() ?? 0;
      item.OrderBy = item.Count > 0 ? sent : sent - now;
    }
    return items.sort((one, other) => Number(other.OrderBy) - Number(one.OrderBy));
  }

  /** The service answers with JSON text inside the reply; "null" stands for no result. */
  private async ask<T>(method: string, args: object): Promise<T | null> {
    const reply = await this.Remote.jsonPost<{ status: number; data?: string }>(
      this.UrlCreator.getUrl(this.UrlCreator.GetHost('mobile'), '/api/LoginV2/GetUserMsgDataAsync'),
      {
        MobileAPIEncryptUserInfo: UserAccess.Instance.getMobileAPIEncryptUserInfo(),
        TenantId: UserAccess.Instance.CurrentCompanyId,
        Method: method,
        Args: JSON.stringify(args),
      },
      false,
      // The poll runs while the user does something else. Who asks for messages himself hears of a failure there.
      true,
    );
    if (reply.status !== 0 || !reply.data) return null;
    try {
      return JSON.parse(reply.data) as T | null;
    } catch (error) {
      console.log('获取新消息结果发生异常', error);
      return null;
    }
  }
}
