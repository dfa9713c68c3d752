import { UserAccess } from '../account/user-access';
import { UserService } from '../account/user.service';
import { ApiBase } from '../core/api-base';
import type { MsgSummaryItem } from '../core/msg-summary-item';
import { type ErpReply, isSuccess } from '../core/response';
import { nameOf, SocialService } from '../partners/social.service';
import { DateUtil } from '../utility/date-util';
import { Formatter } from '../utility/formatter';
import { StringUtil } from '../utility/string-util';
import { FOLLOWERS } from './message-types';

/** How many days back a list of messages goes. */
const LISTED_DAYS = -30;
const MOST_NEW_FOLLOWERS = 20;

export interface MsgRecord {
  Id: number;
  /** May hold line feeds. */
  MsgContent: string;
  SendTime: string;
  IsRead: boolean;
  /** JSON text: the bill or screen that the message leads to. */
  Extras: string;
}

interface FollowerItem extends MsgSummaryItem {
  newestId?: number;
}

/** The user's messages. */
export class MessageService extends ApiBase {
  static readonly Instance = new MessageService();

  /**
   * One row for each type of message, those with unread ones first. None without a login, or when nobody answers. Each
   * forced summary reports the new followers once.
   */
  async searchMsgRecordSummary(force = false): Promise<MsgSummaryItem[] | null> {
    if (!UserAccess.Instance.getIsLocalLogin()) return null;
    const [reply, followers] = await Promise.all([
      // The poll runs while the user does something else. Who asks for messages himself hears of a failure there.
      this.ask<{ Items?: MsgSummaryItem[] }>('SearchMsgRecordSummary', { MsgType: null }, true),
      this.searchMsgRecordSummaryByFriend(),
    ]);
    if (!isSuccess(reply)) return null;
    if (force && followers?.newestId) UserService.Instance.setUserLastFriendOnMeMaxId(followers.newestId);
    const items = reply.data?.Items ?? [];
    return this.orderMsgRecordSummaryItems(followers ? [...items, followers] : items);
  }

  /** The followers who are new since the last report. */
  async searchMsgRecordSummaryByFriend(): Promise<FollowerItem | null> {
    const news = await SocialService.Instance.getFollowMeNew(UserService.Instance.getUserLastFriendOnMeMaxId());
    // Nobody shall think that there are no new followers.
    if (!news) return { Group: String(FOLLOWERS), Count: null, Item: { MsgContent: '未能正确获取数据', SendTime: '' } };
    const { count = 0, lastData } = news;
    if (!lastData) return null;
    const SendTime = Formatter.DateToString(lastData.FollowTime, 'yyyy-MM-dd HH:mm:ss');
    return {
      Group: String(FOLLOWERS),
      Count: Math.min(count, MOST_NEW_FOLLOWERS),
      Item: { MsgContent: `${nameOf(lastData)}添加您为好友`, SendTime },
      newestId: lastData.Id,
    };
  }

  orderMsgRecordSummaryItems(items: MsgSummaryItem[]): MsgSummaryItem[] {
    const now = Date.now();
    for (const item of items) {
      const sent = DateUtil.parse(item.Item?.SendTime)?.getTime() ?? 0;
      item.OrderBy = Number(item.Count) > 0 ? sent : sent - now;
    }
    return items.sort((one, other) => Number(other.OrderBy) - Number(one.OrderBy));
  }

  /** A page of the messages of one type. */
  searchMsgRecords(MsgType: number | string, PageIndex: number, PageSize: number) {
    return this.ask<{ Total: number; Items: MsgRecord[] }>('SearchMsgRecords', {
      MsgType: String(MsgType),
      PageIndex: String(PageIndex),
      PageSize: String(PageSize),
      StartDays: LISTED_DAYS,
    });
  }

  setReadMsgRecordByType(Type: number) {
    return this.ask<boolean>('SetReadMsgRecordByType', { Type }, true);
  }

  setReadMsgRecord(ids: readonly number[]) {
    return this.ask<boolean>('SetReadMsgRecord', { Ids: JSON.stringify(ids) });
  }

  getMsgRecord(id: number | string) {
    return this.ask<MsgRecord>('GetMsgRecord', { Id: String(id) });
  }

  /** News of the platform. */
  async getDynamicList<T>(search: object): Promise<T | null> {
    const form = { sn: StringUtil.random(), json: JSON.stringify(search) };
    const reply = await this.postApi<T>('marketing', '/api/Search/SearchDynamicList', form);
    return reply.success ? reply.data : null;
  }

  async addDynamic(
    target: string,
    tempKey: string,
    userName: string,
    messageType: number | string,
    billType: number | string,
  ): Promise<unknown> {
    const query = { target, tempKey, userName, messageType, billType };
    const reply = await this.postApi('marketing', '/api/Operate/SendDynamic', null, { query });
    return reply.success ? reply.data : null;
  }

  /** The service answers with JSON text inside the reply; "null" stands for no result. */
  private async ask<T>(method: string, args: object, silent = false): Promise<ErpReply<T | null>> {
    const reply = await this.Remote.jsonPost<ErpReply<string>>(
      this.UrlCreator.getUrl(this.UrlCreator.GetHost('mobile'), '/api/LoginV2/GetUserMsgDataAsync'),
      {
        MobileAPIEncryptUserInfo: UserAccess.Instance.getMobileAPIEncryptUserInfo(),
        TenantId: UserAccess.Instance.CurrentCompanyId,
        Method: method,
        Args: JSON.stringify(args),
      },
      false,
      silent,
    );
    if (!isSuccess(reply)) return reply;
    try {
      return { ...reply, data: JSON.parse(reply.data || 'null') as T | null };
    } catch (error) {
      console.log('获取新消息结果发生异常', error);
      return { status: -1, message: '未能正确获取数据' };
    }
  }
}
