/*
 * Asks the marketing service about traders and sends it follows and visits. The methods hand their
 * values to `read`, a GET below `Search`, or to `ask`, a POST whose path names the group; both
 * turn a failed reply into null and a success without data into the given empty value. Two calls
 * use `postApi` directly, because they need the reply itself or let guests through. Whatever
 * concerns the user starts from `userId`, and a 0 there ends the call before anything is sent.
 */
import { isLoginRefused } from '../account/login-reply';
import { UserAccess } from '../account/user-access';
import { UserService } from '../account/user.service';
import { ApiBase } from '../core/api-base';
import { PersonalTenantId } from '../core/enumerations';

/** What a visit belongs to: the link id is the shop's or the card owner's. */
export enum FootPrintType {
  Shop = 1,
  Card = 3,
}

export interface SocializeData {
  Popularity?: number;
  IFollowCount?: number;
  FollowMeCount?: number;
}

export interface PersonNames {
  TrueName?: string;
  NickName?: string;
  UserName?: string;
}

/** One of the people whom a user follows, or who follow the user. */
export interface FollowUserItem extends PersonNames {
  /** In the list of those whom the user follows. */
  FollowPersonId?: number;
  /** In the list of those who follow the user. */
  PersonId?: number;
  CompanyName?: string;
  TenantId?: number;
  Mobile?: string;
  FollowTime: string;
}

export interface FootPrintItem {
  UserUNID: number;
  UserName: string;
  /** Above 1: somebody without a card. */
  UserType?: number;
  TenantId?: number;
  TenantName?: string;
  UserPhoto?: string;
  CreateTime: string;
}

export interface FollowMeNewSummary {
  /** How many have followed the user since. */
  count?: number;
  lastData?: PersonNames & { Id: number; FollowTime: string };
}

export interface PersonProfileBaseInfo extends PersonNames {
  FirstTenantId?: number;
  QQ?: string;
  Mobile?: string;
}

export interface CompanyProfileBaseInfo {
  TenantId?: number;
  Name?: string;
  Abbreviation?: string;
  CityName?: string;
  InvoiceDesc?: string;
  BusinessProduct?: string;
  MainOrigin?: string;
  Introduce?: string;
}

export interface SocialTagItem {
  TagId: number;
  Text?: string;
}

export interface TradeCountAvgItem {
  UserUNID?: number;
  TradeCountAvgMon12?: number;
}

export interface YellowPageCityItem {
  Name: string;
  Code: string | number;
  /** The initials. */
  Filter: string;
}

export interface YellowPageItem {
  UserUNID: number;
  ShowName: string;
  CompanyName?: string;
  TenantId?: number;
  CompanyProfileId?: number;
}

export interface YellowPageQuery {
  search: string;
  companyTags: readonly (string | number)[];
  personTags: readonly (string | number)[];
  regionCode: string | number | null;
}

/**
 * Ids may come as numbers or as texts, so code here converts them with `Number` before it compares
 * them.
 */
type Id = number | string;
type Values = Record<string, string | number | boolean>;

/** The first name that somebody has given. */
export const nameOf = ({ TrueName, NickName, UserName }: PersonNames): string => TrueName || NickName || UserName || '';

/**
 * Traders: cards, follows, visits and the directory. A reading operation answers null when the service wasn't heard, so
 * that nobody takes a lost answer for "none".
 */
export class SocialService extends ApiBase {
  static readonly Instance = new SocialService();

  // ---- one person, one company --------------------------------------------------------------------------------------

  async getPersonProfileBaseInfo(persionId: Id, showContact: boolean): Promise<PersonProfileBaseInfo | null> {
    // Null means that the service failed, while an empty object means that it answered without a
    // row. Callers can therefore tell an unknown person from a lost answer.
    return first(await this.read<PersonProfileBaseInfo[]>('GetPersonProfileBaseInfo', { persionId, showContact }, []));
  }

  async getCompanyProfileBaseInfo(
    companyProfileId?: Id | null,
    tenantId?: Id | null,
  ): Promise<CompanyProfileBaseInfo | null> {
    // Either id may identify the company; a missing one is sent as 0.
    const company = { companyProfileId: companyProfileId || 0, tenantId: tenantId || 0 };
    return first(await this.read<CompanyProfileBaseInfo[]>('GetCompanyProfileBaseInfo', company, []));
  }

  /** Above 0: the first person follows the second. */
  getPersonFollowId(persionId: Id, followPersionId: Id): Promise<number | null> {
    // 0 stands for a success without data and null for a failure, so a caller must not treat the
    // two alike.
    return this.read('GetPersonFollowId', { persionId, followPersionId }, 0);
  }

  getPersonTag(persionId: Id): Promise<SocialTagItem[] | null> {
    return this.ask('Search/GetPersonTag', { persionId }, []);
  }

  getCompanyTag(companyProfileId?: Id | null, tenantId?: Id | null): Promise<SocialTagItem[] | null> {
    return this.ask('Search/GetCompanyTag', { companyProfileId: companyProfileId || 0, tenantId: tenantId || 0 }, []);
  }

  getMulUserSocializeData(userIds: Id): Promise<SocializeData[] | null> {
    return this.ask('Search/GetMulUserSocializeData', { userIds }, []);
  }

  /** Counts anew. */
  getUserSocializeDataAndRenew(personProfileId: Id): Promise<SocializeData[] | null> {
    return this.ask('Operate/GetUserSocializeData', { personProfileId, isRenew: true }, []);
  }

  getUserTradeCountAvgMon12(userIds: readonly Id[]): Promise<TradeCountAvgItem[] | null> {
    // The ids travel as one text: [7, 12] becomes '7,12'.
    return this.ask('Search/GetUserTradeCountAvgMon12', { userIds: userIds.join() }, []);
  }

  getTenantTradeCountAvgMon12(tenantIds: readonly Id[]): Promise<TradeCountAvgItem[] | null> {
    return this.ask('Search/GetTenantTradeCountAvgMon12', { tenantIds: tenantIds.join() }, []);
  }

  async getUserGetVisitCount(type: FootPrintType, linkIds: Id): Promise<number | null> {
    const rows = await this.read<{ Count: number }[]>('GetVisitCount', { type, linkIds }, []);
    // An empty list is truthy, so no row gives 0, while the null of a failure passes through.
    return rows && (rows[0]?.Count ?? 0);
  }

  // ---- lists --------------------------------------------------------------------------------------------------------

  getYellowPageCityList(): Promise<YellowPageCityItem[] | null> {
    return this.ask('Search/GetCityList', {}, []);
  }

  /**
   * The tags are joined with commas, so [3, 5] is sent as '3,5' and an empty list as an empty
   * text. `??` keeps a region code of 0 as '0'; only a missing one becomes empty.
   */
  getYellowPageList(query: YellowPageQuery, pageIndex: number, pageSize: number): Promise<YellowPageItem[] | null> {
    const conditions = {
      search: query.search.trim(),
      companyTags: query.companyTags.join().trim(),
      personTags: query.personTags.join().trim(),
      regionCode: String(query.regionCode ?? '').trim(),
      pageIndex,
      pageSize,
    };
    return this.read('GetYellowPageList', conditions, []);
  }

  /** The directory shows them to its users, and everybody else what a guest sees. */
  async getIFollowUserOnlyIdList(myPersionId: Id): Promise<number[] | null> {
    const call = { query: { myPersionId }, silent: true, isForGuests: true };
    // Goes past `ask`, which would reduce a failure to null: the reply is needed to tell a refused
    // login from other failures.
    const reply = await this.postApi<number[]>('marketing', '/api/Search/GetIFollowUserOnlyIdList', null, call);
    if (reply.success) return reply.data ?? [];
    // A refused login counts as following nobody, so the list is empty. Any other failure stays
    // null, as the follows are then unknown.
    return isLoginRefused(reply) ? [] : null;
  }

  /** Whom the user follows. Nobody is asked without a login. */
  getIFollowUserWithBaseInfoList(
    searchKey: string,
    pageIndex: number,
    pageSize: number,
  ): Promise<FollowUserItem[] | null> {
    return this.readFollows('GetIFollowUserWithBaseInfoList', searchKey, pageIndex, pageSize);
  }

  /** Who follows the user. */
  getUserFollowMeWithBaseInfoList(
    searchKey: string,
    pageIndex: number,
    pageSize: number,
  ): Promise<FollowUserItem[] | null> {
    return this.readFollows('GetUserFollowMeWithBaseInfoList', searchKey, pageIndex, pageSize);
  }

  /** Those who have followed the user since the follow with this id. */
  async getFollowMeNew(lastGetId: number): Promise<FollowMeNewSummary | null> {
    const personProfileId = this.userId;
    // A guest has no followers to count, so the answer is an empty summary, not the null of a
    // failure.
    if (!personProfileId) return {};
    return this.ask('Search/GetFollowMeNew', { personProfileId, lastGetId: lastGetId || 0 }, {}, true);
  }

  /** Each visitor once, the latest first. */
  async getFootPrintList(
    type: FootPrintType,
    linkId: Id,
    pageIndex: number,
    pageSize: number,
  ): Promise<FootPrintItem[] | null> {
    const rows = await this.read<FootPrintItem[]>(
      'GetVisitNoRepeatUserList',
      { type, linkId, pageIndex, pageSize },
      [],
    );
    // The photos are fetched side by side, and `Promise.all` keeps the order of the rows. If one
    // of them rejects, the whole list rejects.
    return rows && Promise.all(rows.map(withPhoto));
  }

  // ---- commands -----------------------------------------------------------------------------------------------------

  /** Above 0 when it is done. The screen tells of a failure. */
  addPersonFollow(followPersonProfileId: Id): Promise<number> {
    return this.changeFollow('AddPersonFollow', followPersonProfileId);
  }

  removePersonFollow(followPersonProfileId: Id): Promise<number> {
    return this.changeFollow('RemovePersonFollow', followPersonProfileId);
  }

  /** Whether it was recorded. Nobody hears of a failure. */
  async addLoginUserVisit(type: FootPrintType, linkId: Id): Promise<boolean> {
    const { userId } = this;
    // Visits of guests and those to a negative link id are not sent at all.
    if (!userId || Number(linkId) < 0) return false;
    const company = UserAccess.Instance.CurrentCompanyInfo;
    const visitor = {
      userUNID: userId,
      userName: this.LoginUserName ?? '',
      linkId,
      tenantId: company?.CompanyInfoID ?? 0,
      tenantName: company?.CompanyName ?? '',
    };
    // The visitor goes into the query and the body stays null. `silent` is set because a visit is
    // recorded in passing and isn't something the user asked for.
    const call = { query: { type, ...visitor }, silent: true, isForGuests: true };
    return (await this.postApi('marketing', '/api/Operate/AddVisit', null, call)).success;
  }

  /** A visitor who is known by an account of WeChat or WeCom alone. */
  async addNotSysUserVisit(
    type: FootPrintType,
    linkId: Id,
    visitor: { userName: string; tenantName?: string; thirdPartId: string; userPhoto?: string; info?: object },
  ): Promise<boolean> {
    const { userName, tenantName = '', thirdPartId, userPhoto = '', info } = visitor;
    // Without a name or an outside id the visitor couldn't be told from others, so nothing is
    // sent.
    if (Number(linkId) < 0 || !userName || !thirdPartId) return false;
    const userADDTLInfo = info ? JSON.stringify(info) : '';
    const query = { type, userName, linkId, tenantName, thirdPartId, userPhoto, userADDTLInfo };
    // Success is judged by the reply and not by its data: an empty reply becomes 0, which isn't
    // null and so counts as recorded.
    return (await this.ask('Operate/AddNotSysUserVisit', query, 0, true)) !== null;
  }

  // ---- the two ways to ask ------------------------------------------------------------------------------------------

  private get userId(): number {
    const id = Number(UserAccess.Instance.getLoginUserUNID());
    return id >= 1 ? id : 0;
  }

  /**
   * Without a login the answer is null, the same as after a failure, so the caller can't tell the
   * two apart by it.
   */
  private async readFollows(name: string, searchKey: string, pageIndex: number, pageSize: number) {
    const persionId = this.userId;
    if (!persionId) return null;
    return this.read<FollowUserItem[]>(name, { searchKey: searchKey || '', persionId, pageIndex, pageSize }, []);
  }

  /**
   * Reduces each outcome to one number: a positive reply is passed on, while a missing login, a
   * failure and a reply of 0 or less all give 0. Callers can therefore test for above 0 without
   * checking for null.
   */
  private async changeFollow(name: string, followPersonProfileId: Id): Promise<number> {
    const personProfileId = this.userId;
    if (!personProfileId) return 0;
    const done = await this.ask<number>(`Operate/${name}`, { personProfileId, followPersonProfileId }, 0, true);
    return Number(done) > 0 ? Number(done) : 0;
  }

  /**
   * `??` puts `empty` in place of null or undefined only, so a 0 or an empty text from the service
   * is kept. The result is null only when the reply is a failure.
   */
  private async read<T>(name: string, query: Values, empty: T): Promise<T | null> {
    const reply = await this.getApi<T>('marketing', `/api/Search/${name}`, null, { query });
    return reply.success ? (reply.data ?? empty) : null;
  }

  /**
   * Differs from `read` in three ways: it posts, it takes the path with its group, such as
   * 'Operate/…', and it can be silent. The values still travel in the query.
   */
  private async ask<T>(path: string, query: Values, empty: T, silent = false): Promise<T | null> {
    const reply = await this.postApi<T>('marketing', `/api/${path}`, null, { query, silent });
    return reply.success ? (reply.data ?? empty) : null;
  }
}

/**
 * Null stays null, and an empty list gives an empty object, so every field of the result has to be
 * treated as optional.
 */
const first = <T extends object>(rows: T[] | null): T | null => rows && (rows[0] ?? ({} as T));

/**
 * A row with its own photo is returned unchanged, company name included. Otherwise a copy gets the
 * photo looked up by user id, and the personal tenant is shown as 个人用户 instead of its stored name.
 */
async function withPhoto(row: FootPrintItem): Promise<FootPrintItem> {
  if (row.UserPhoto) return row;
  return {
    ...row,
    TenantName: row.TenantId === PersonalTenantId ? '个人用户' : row.TenantName,
    UserPhoto: await UserService.Instance.getUserPhotoPath(row.UserUNID),
  };
}
