import { Injectable } from '@angular/core';
import type { CompanyInfo } from '../core/account.types';
import { type BillTable, BillType, MsgType } from '../core/enumerations';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import type { PushEvent } from '../device/device-base';
import { DeviceFactory } from '../device/device-factory';
import type { AppService } from '../navigation/app.service';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { useApprovalVersion } from '../oa/approval-version';

/** What a notification says about its message. */
export interface NoticeMsgData {
  MsgRecordId: string;
  UserUNID: string;
  TenantShortCode: string;
}

/** The JSON text `Extras` of a message. */
export interface MessageExtras {
  Bill?: { Id?: number | string; Type?: number | string };
  Type?: number | string;
  /** Of a friend request. */
  UserUNID?: number | string;
  TenantId?: number | string;
}

const NOTICE_KEY = 'NoticeMsgData';
const COMMON_TAG = 'alluser';
const LAST_ATTEMPT = 3;
const RETRY_DELAY = 20_000;

const DETAIL_PATHS: BillTable<'screen', string> = {
  [BillType.SalesBill]: '/sales-bill/detail/',
  [BillType.SendSalesBill]: '/trade-sell/sales/',
  [BillType.ReceiveSalesBill]: '/trade-gather/sales/',
  [BillType.SendPurchaseBill]: '/trade-sell/purchase/',
  [BillType.ReceivePurchaseBill]: '/trade-gather/purchase/',
  [BillType.LogisticsOrderBill]: '/logistics-order/detail/',
  [BillType.PurchaseBill]: '/purchase-bill/detail/',
  [BillType.FVNTFleetOrder]: '/logistics-carriage/detail/',
  [BillType.OldOA]: '/oa/detail/',
  [BillType.PublicOA]: '/oa/detailv2/',
};

/** Messages that open their bill; the others lead to the list of their kind. */
const OPENED_IN_APP = [BillType.OldOA, BillType.PublicOA, BillType.FriendAddLoginUser];
const OPENED_IN_H5 = [BillType.ReceiveSalesBill, BillType.ReceivePurchaseBill, BillType.FriendAddLoginUser];

/** Push notifications: who this phone is registered for, and where a tapped message leads. */
@Injectable({ providedIn: 'root' })
export class MsgPushService {
  readonly msgCategoryPath = SystemConfig.publishEnv === 'h5' ? '/msg-category/y' : '/home/msg-category';

  getIsEnablePush(): boolean {
    if (!SystemConfig.isEnablePushNotification) console.warn('[Push]未启用消息推送通知');
    return SystemConfig.isEnablePushNotification;
  }

  // ---- the notification that the user has opened --------------------------------------------------------------------

  setNoticeMsgDataFromNoticeEvent(appService: AppService, event: PushEvent): void {
    this.setNoticeMsgData(appService, this.getNoticeDataFromEvent(event));
  }

  setNoticeMsgDataFromPage(
    appService: AppService,
    MsgRecordId: string | null,
    UserUNID: string | null,
    TenantShortCode: string | null,
  ): void {
    this.setNoticeMsgData(appService, toNoticeData({ MsgRecordId, UserUNID, TenantShortCode }));
  }

  setNoticeMsgData(appService: AppService, data: NoticeMsgData | null): void {
    appService.setTempShareData(data, NOTICE_KEY);
  }

  getNoticeMsgData(appService: AppService): NoticeMsgData | null {
    return appService.getTempShareData(NOTICE_KEY);
  }

  clearNoticeMsgData(appService: AppService): void {
    this.setNoticeMsgData(appService, null);
  }

  getNoticeDataFromEvent(event: PushEvent): NoticeMsgData | null {
    try {
      const { extras = {} } = event;
      // Some makers' own push channels wrap the fields into a JSON text.
      const fields = extras['vendor_bz7yh'] === 'true' ? JSON.parse(String(extras['extras'])) : extras;
      const data = toNoticeData(fields);
      console.log(`[Push]接收到的推送消息=${JSON.stringify(data)}`);
      return data;
    } catch (error) {
      console.error('[Push]打开推送获得信息异常', error);
      return null;
    }
  }

  /**
   * After an opened notification or an outside sign-in: on to the messages when one is waiting to be read. One of another
   * company is there only after a switch, which the user is asked for; one that isn't his is nowhere.
   */
  gotoMsgDetailByMsgData(appService: AppService, _flag = false): boolean {
    const isLoggedIn = Number(ports.login?.getLoginUserUNID()) > 0;
    const notice = this.getNoticeMsgData(appService);
    if (!this.getIsEnablePush() || !isLoggedIn || !notice) return false;
    this.clearNoticeMsgData(appService);
    const { CurrentCompanyCode, UserContextEx } = ports.login!;
    if (notice.TenantShortCode !== CurrentCompanyCode) {
      const company = UserContextEx?.ContextJosn?.find(({ ShortCode }) => ShortCode === notice.TenantShortCode);
      // It lay on the phone before this user took it over: a switch would cost him his forms for nothing.
      const isOwn = Number(notice.UserUNID) === ports.login!.getLoginUserUNID();
      if (!isOwn) ports.ui?.alert('这条消息属于其他账号，无法查看');
      else if (company) void this.offerCompany(appService, company);
      else ports.ui?.alert('这条消息属于您未加入的公司，无法查看');
      return false;
    }
    // The message came after the last count of the unread ones.
    void appService.freshMsgSummary(true, true, 'notification');
    this.navigateByUrl(this.msgCategoryPath);
    return true;
  }

  private async offerCompany(appService: AppService, company: CompanyInfo): Promise<void> {
    const question = `这条消息属于【${company.CompanyName}】，是否切换到该公司查看？`;
    if (await appService.PageNavigate.mayEndScreens(question)) {
      await ports.login?.switchCompany(company, this.msgCategoryPath);
    }
  }

  // ---- where a message leads ----------------------------------------------------------------------------------------

  /** True when it navigated. The message list stays as it is for a message that has no screen of its own. */
  goToMsgDetail(
    appService: AppService,
    strExtras: string | null,
    backUrl: string | null,
    origin: 'msgpush' | 'msg-list' = 'msgpush',
    msgTypeId: number | string = -1,
  ): boolean {
    try {
      const backPath = backUrl || this.msgCategoryPath;
      const extras: MessageExtras = strExtras ? JSON.parse(strExtras) : {};
      const type = extras.Type == null ? Number(msgTypeId) : toInteger(extras.Type);
      const path = this.getMessagePath(appService, type, extras);
      if (path) {
        appService.addPagePathToBackUrl(backPath);
        this.navigateByUrl(path);
        return true;
      }
      if (origin === 'msg-list') return false;
      if (type > 0) {
        console.log(`go to msglist msgTypeId=${type}`);
        appService.addPagePathToBackUrl(backPath);
        this.navigateByUrl(`/msglist/${type}`);
      } else {
        this.gotoMsgCategory(appService);
      }
      return true;
    } catch (error) {
      console.error('根据详情设置跳转发生异常', error);
      return false;
    }
  }

  private getMessagePath(appService: AppService, type: number, extras: MessageExtras): string | null {
    const isH5 = SystemConfig.publishEnv === 'h5';
    if (isH5 && type === MsgType.TradeStart) return '/home/transaction/(sell_purchase:sell_purchase)';
    const billType = toInteger(extras.Bill?.Type);
    const isOpened = (isH5 ? OPENED_IN_H5 : OPENED_IN_APP).includes(billType);
    return isOpened ? this.getDetailPagePath(appService, billType, toInteger(extras.Bill?.Id), extras) : null;
  }

  getDetailPagePath(
    appService: AppService,
    billType: BillType,
    billId: number,
    extras?: MessageExtras | null,
  ): string | null {
    if (billType === BillType.FriendAddLoginUser) {
      appService.addCurPagePathToBackUrl();
      const [user, tenant] = [extras?.UserUNID, extras?.TenantId].map((value) => appService.setParamValue(value));
      return `/p2bizcard/${user}/${tenant}/n`;
    }
    if (billType === BillType.OldOA) useApprovalVersion('1.0');
    if (billType === BillType.PublicOA) useApprovalVersion('2.0');
    const path = DETAIL_PATHS[billType];
    return path ? path + billId : null;
  }

  /** Lets the home frame switch to its message tab. */
  gotoMsgCategory(appService: AppService): void {
    appService.announceMission({ commond: 'footerchanged', data: 'msg-category' });
  }

  navigateByUrl(url: string): void {
    NavigationTaskQueue.Instance.navigateByUrl(url);
  }

  // ---- registration of this phone -----------------------------------------------------------------------------------

  /** The phone gets the notifications of the user whose alias it has. True means that no attempt follows now. */
  async setDevicePushMsgAlias(appService: AppService, attempt = 0): Promise<boolean | undefined> {
    if (!this.getIsEnablePush()) return true;
    if (attempt > LAST_ATTEMPT) return false;
    const userId = ports.login?.getLoginUserUNID();
    if (!userId) return undefined;

    const alias = `u${userId}`;
    const retry = (step: string) => this.retySetDevicePushMsgAlias(step, appService, attempt);
    try {
      const present = await this.device.msgPushGetAlias();
      if (!present?.success || !present.data) return retry('获取别名');
      if (present.data.alias === alias) {
        console.log('[Push]设置设备推送别名-6，已经设置别名且和登录别名一致，退出设置');
        return undefined;
      }
      if (present.data.alias && !(await this.device.msgPushDeleteAlias())?.success) return retry('删除别名');
      const made = await this.device.msgPushSetAlias(alias);
      if (!made?.success || made.data?.alias !== alias) return retry('创建别名');
    } catch (error) {
      console.error(`[Push]设置设备推送别名异常,第${attempt}次`, error);
    }
    return undefined;
  }

  retySetDevicePushMsgAlias(step: string, appService: AppService, attempt: number): boolean {
    setTimeout(() => {
      console.log(`[Push]${step}，失败，重试创建别名:${attempt}`);
      void this.setDevicePushMsgAlias(appService, attempt + 1);
    }, RETRY_DELAY);
    return true;
  }

  /** Every phone hears the notices to all users. */
  async setTage(): Promise<void> {
    if (!this.getIsEnablePush()) return;
    try {
      const present = await this.device.msgPushGetAllTags();
      if (present!.data?.tags?.includes(COMMON_TAG)) return;
      console.log('[Push][setTage]', await this.device.msgPushSetTags([COMMON_TAG]));
    } catch (error) {
      console.error('[Push][setTage]设置本机tag异常', error);
    }
  }

  async removeWhenLoginout(): Promise<void> {
    if (this.getIsEnablePush()) await this.device.msgPushDeleteAlias();
  }

  async getRegistrationId(appService: AppService): Promise<void> {
    const registration = await this.device.msgPushGetRegistrationID();
    console.log(`[Push]registrationData=${JSON.stringify(registration)}`);
    if (registration?.data) appService.setPushRegistrationId(registration.data);
  }

  clearBadgeNumber(): void {
    try {
      this.device.msgPushSetBadgeNumber(0);
    } catch (error) {
      console.error('清空角标数字异常', error);
    }
  }

  /** Asks once whether the user wants to allow notifications. */
  async checkMobileNotificationEnabled(): Promise<void> {
    if (ports.login?.getIsCanNotSetNoticeSetting() === 'no') return;
    const isEnabled = await this.device.msgPushGetIsNotificationEnabled();
    if (!isEnabled?.success || isEnabled.data !== false) return;
    ports.login?.setIsCanNotSetNoticeSetting();
    if (await this.confirm('您未允许接收交易/审批等通知,是否前往设置？')) {
      this.device.msgPushGoToAppNotificationSettings();
    } else {
      ports.ui?.toast('您可以在手机设置中允许接收通知');
    }
  }

  /** The app may still be on its way to its first screen, which must not take the question away. */
  confirm(text: string): Promise<boolean> {
    const asked = new Promise<boolean>((resolve) => {
      const answer = (isWanted: boolean) => () => resolve(isWanted);
      const buttons = [
        { text: '取消', onClick: answer(false) },
        { text: '确定', bold: true, onClick: answer(true) },
      ];
      ports.ui?.modal({ text, buttons, onDismiss: answer(false), isLasting: true });
    });
    return Visit.current.door.keep(asked);
  }

  private get device() {
    return DeviceFactory.getDevice(SystemConfig.systemSubType, SystemConfig.systemSubTypeConfig);
  }
}

function toNoticeData(fields: { [K in keyof NoticeMsgData]?: unknown }): NoticeMsgData | null {
  const [MsgRecordId, UserUNID, TenantShortCode] = [fields.MsgRecordId, fields.UserUNID, fields.TenantShortCode].map(
    (value) => String(value ?? '').trim(),
  );
  return MsgRecordId && UserUNID && TenantShortCode ? { MsgRecordId, UserUNID, TenantShortCode } : null;
}

/** -1 for none and 0 for what is not a number. */
const toInteger = (value: number | string | undefined): number =>
  value == null ? -1 : Number.parseInt(String(value), 10) || 0;
