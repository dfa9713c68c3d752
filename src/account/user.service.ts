/*
 * Answers what the logged-in user may do, serves and uploads photos, and keeps small settings in
 * local storage. The rights methods don't stand in the class body: two loops put a function for
 * each table entry on the prototype of a base class, and UserService inherits them. Settings pass
 * through one getter and one setter that add the key prefix; objects take a further step through
 * getRecord and setRecord, which turn them into JSON and back.
 */
import { ApiBase } from '../core/api-base';
import { OrderAppCode } from '../core/enumerations';
import type { ApiReply } from '../core/response';
import { Storage } from '../core/storage';
import { SystemConfig } from '../core/system-config';
import { WebStore } from '../core/web-store';
import type { TextReply } from './login-reply';
import { ACTION_RIGHTS, FUNCTION_RIGHTS, type FunctionRight, type RightChecks } from './rights';
import { UserAccess } from './user-access';

/** Keys that begin like this survive the logout. */
const PREFERENCE_PREFIX = 'USEDATA';
/**
 * Doesn't begin with PREFERENCE_PREFIX and goes straight to WebStore, so it isn't one of the keys
 * kept at logout.
 */
const NOTICE_ASKED_KEY = 'userc57"IsCanSetNoticeSetting"';

/** The methods that the rights tables name. */
const UserRights = class extends ApiBase {} as new () => ApiBase & RightChecks;
const access = UserAccess.Instance;
const checks = UserRights.prototype as RightChecks;
// Runs while the module loads, before the class below creates its Instance. The table's key
// becomes the method name, and each call asks UserAccess anew, so no result is kept here.
for (const [name, { app, code, negate }] of Object.entries<FunctionRight>(FUNCTION_RIGHTS)) {
  checks[name as keyof RightChecks] = () => access.checkUserFunctionAuth(app, code, negate);
}
for (const [name, codes] of Object.entries<readonly string[]>(ACTION_RIGHTS)) {
  // All the listed codes must be granted; one refusal makes the answer false. An empty list would
  // answer true.
  checks[name as keyof RightChecks] = () => codes.every((code) => access.checkUserActionAuth(OrderAppCode.Kvrp3, code));
}

/** The logged-in user: photo, rights, and the preferences of whoever uses this device. */
export class UserService extends UserRights {
  static readonly Instance = new UserService();
  protected override cacheKeyPrefix = 'userc57';
  private readonly preferences = new Storage('local');
  private readonly startTime = Date.now();
  /** When photos were changed here, by user. */
  private readonly photoTimes = new Map<string, number>();

  // ---- user and company ---------------------------------------------------------------------------------------------

  /** The same address as long as the photo is the same: what others have changed shows after the next start. */
  async getUserPhotoPath(userId: number | string, _force = false): Promise<string> {
    // The time in the address changes only when a photo is uploaded here, so the browser can reuse
    // its copy until then. Keys are strings, so 7 and '7' find the same entry.
    const time = this.photoTimes.get(String(userId)) ?? this.startTime;
    return `${this.UrlCreator.GetRemoteHost('portal')}/Account/GetUserLogo.ashx?ID=${userId}&t=${time}`;
  }

  async uploadUserPhoto(picture: Blob): Promise<{ success: boolean; error: TextReply }> {
    const form = new FormData();
    form.append('file', picture, `u${Date.now()}.jpg`);
    const url = this.UrlCreator.getUrl(this.UrlCreator.GetRemoteHost('portal'), '/ashx/UploadUserPhoto.ashx');
    const reply = await this.Remote.formDataPost<TextReply>(url, form, false, true);
    // It may have been stored although the answer was lost.
    this.photoTimes.set(String(this.LoginUserID), Date.now());
    // Only the exact reply 'ok' counts as success. The reply is handed on in `error` either way,
    // so callers have to look at `success` first.
    return { success: reply === 'ok', error: reply };
  }

  /** The loans that the company could take. */
  getCompanyAmount(tenantId: number | string, _refresh = false): Promise<ApiReply<CompanyQuota[]>> {
    return this.getApi('marketing', '/api/search/GetMulCompanyQuota', null, { query: `tenantId=${tenantId}` });
  }

  // ---- preferences --------------------------------------------------------------------------------------------------

  getUserLocalDataCaheKeyPrefix(): string {
    return PREFERENCE_PREFIX;
  }

  getUserLocalDataCache(key: string): string | null;
  getUserLocalDataCache(key: string, defaultValue: string): string;
  getUserLocalDataCache(key: string, defaultValue: string | null = null): string | null {
    // Only a missing value gives way to the default; a stored empty string is returned as it is.
    return this.preferences.Get(`${PREFERENCE_PREFIX}_${key}`) ?? defaultValue;
  }

  setUserLocalDataCache(key: string, value: string): void {
    this.preferences.Set(`${PREFERENCE_PREFIX}_${key}`, value);
  }

  getUserHomeBillType(): string {
    return this.getUserLocalDataCache('HomeBillType', 'Purchase');
  }

  setUserHomeBillType(type: string): void {
    this.setUserLocalDataCache('HomeBillType', type);
  }

  /** "shop" or "resource". */
  getUserShopBillType(): string {
    return this.getUserLocalDataCache('ShopBillType', 'resource');
  }

  setUserShopBillType(type: string): void {
    this.setUserLocalDataCache('ShopBillType', type);
  }

  getUserMyPurchaseType(): string {
    return this.getUserLocalDataCache('MyPurchaseType', 'gather_sales');
  }

  setUserMyPurchaseType(list: string): void {
    this.setUserLocalDataCache('MyPurchaseType', list);
  }

  getUserMySalesType(): string {
    return this.getUserLocalDataCache('MySales', 'sell_sales');
  }

  setUserMySalesType(list: string): void {
    this.setUserLocalDataCache('MySales', list);
  }

  getH5UserTransactionBillType(): string {
    return this.getUserLocalDataCache('H5TransactionBillType', 'sell_purchase');
  }

  setH5UserTransactionBillType(list: string): void {
    this.setUserLocalDataCache('H5TransactionBillType', list);
  }

  getUserTheme(): string | null {
    return this.getUserLocalDataCache('MyTheme');
  }

  setUserTheme(theme: string): void {
    this.setUserLocalDataCache('MyTheme', theme);
  }

  getVisitUserCardDate(): string | null {
    return this.getUserLocalDataCache('visitUserCardDate');
  }

  setVisitUserCardDate(date: string): void {
    this.setUserLocalDataCache('visitUserCardDate', date);
  }

  /** Up to which follower the user has read the news. */
  getUserLastFriendOnMeMaxId(): number {
    const userId = this.LoginUserID;
    // The user's id is part of the key, so people sharing a device keep separate marks. A stored
    // '42' gives 42; with nothing stored, parseInt('') is NaN and becomes 0, as does the case of
    // no user.
    return userId ? parseInt(this.getUserLocalDataCache(`LastFriendOnMeMaxId${userId}`, ''), 10) || 0 : 0;
  }

  setUserLastFriendOnMeMaxId(id: number): void {
    if (this.LoginUserID) this.setUserLocalDataCache(`LastFriendOnMeMaxId${this.LoginUserID}`, String(id));
  }

  getUserNewOAQueryFilter(): Record<string, unknown> {
    return this.getRecord('NewOAQueryFilter') ?? {};
  }

  setUserNewOAQueryFilter(filter: object | null | undefined): void {
    this.setRecord('NewOAQueryFilter', filter);
  }

  getOldCityList<City = unknown>(): City[] {
    return this.getRecord<City[]>('OldCityList') ?? [];
  }

  setOldCityList(cities: readonly unknown[] | null | undefined): void {
    this.setRecord('OldCityList', cities);
  }

  getIsAgreedUserAgreement(): boolean {
    // Where no agreement is needed, reading also writes 'yes', and that stays stored. Otherwise
    // anything but 'yes', a missing value included, means not agreed.
    if (!SystemConfig.isNeedAgreedUserAgreement) this.setIsAgreedUserAgreement(true);
    return this.getUserLocalDataCache('IsOpenUserProtocolWindow') === 'yes';
  }

  setIsAgreedUserAgreement(isAgreed: boolean): void {
    this.setUserLocalDataCache('IsOpenUserProtocolWindow', isAgreed ? 'yes' : 'no');
  }

  /** Who logged in on this device, the latest first. */
  getLocalHistoryLoginAccount(): LocalHistoryLoginAccount[] | null {
    return this.getRecord<{ data?: LocalHistoryLoginAccount[] }>('LocalHistoryLoginAccount')?.data ?? null;
  }

  setLocalHistoryLoginAccount(userUNID: number | string, userCode: string, mobile: string): void {
    // Drops rows without an id and the earlier row of the same user, so each login moves to the
    // front instead of appearing twice: with 3, 7 stored, a login of 7 gives 7, 3. Ids are
    // compared as strings because they may be numbers or text.
    const others = (this.getLocalHistoryLoginAccount() ?? []).filter(
      (row) => row?.UserUNID && String(row.UserUNID) !== String(userUNID),
    );
    const data = [{ UserUNID: userUNID, UserCode: userCode, Mobile: mobile }, ...others];
    this.setRecord('LocalHistoryLoginAccount', { data });
  }

  /** "no" once the user was asked to allow notifications. Goes with every cache clear. */
  getIsCanNotSetNoticeSetting(): string | null {
    return WebStore.local.get(NOTICE_ASKED_KEY);
  }

  setIsCanNotSetNoticeSetting(): void {
    WebStore.local.set(NOTICE_ASKED_KEY, 'no');
  }

  private getRecord<T extends object>(key: string): T | null {
    try {
      // The default is the text 'null', which parses to null, so a missing record and an
      // unreadable one look the same to callers.
      return JSON.parse(this.getUserLocalDataCache(key, 'null'));
    } catch {
      return null;
    }
  }

  private setRecord(key: string, record: object | null | undefined): void {
    // Null or undefined writes nothing and leaves the earlier record in place. An empty array or
    // object is stored, and so replaces it.
    if (record) this.setUserLocalDataCache(key, JSON.stringify(record));
  }
}

/**
 * Rows are kept as JSON, so an id comes back as the number or string it was saved as.
 */
export interface LocalHistoryLoginAccount {
  UserUNID: number | string;
  /** The login name. */
  UserCode: string;
  Mobile: string;
}

export interface CompanyQuota {
  Name: string;
  TenantId: number;
  MinQuota: number;
  MaxQuota: number;
}
