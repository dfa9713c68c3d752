/*
 * Builds the home tab bar from three access flags and an unread text, all held in signals, so the
 * tabs follow by themselves when one changes. The flags are read from the user services at once
 * and again after each sign that rights have arrived. The unread text comes from a first request
 * and from later announcements, which share one method. A chosen tab is turned into router
 * commands only after the login check is through.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import type { Subscription } from 'rxjs';
import { LoginManager } from '../../account/login-manager';
import { UserAccess } from '../../account/user-access';
import { UserService } from '../../account/user.service';
import { PersonalTenantId } from '../../core/enumerations';
import { MOST_SHOWN, type MsgSummaryItem, unreadText } from '../../core/msg-summary-item';
import { SystemConfig } from '../../core/system-config';
import { ui } from '../../framework/ui/ui';
import { AppEvents } from '../../navigation/app-events';
import { DateUtil } from '../../utility/date-util';
import { FooterBase } from '../tab-bar/footer-base';
import { type Tab, TabBarComponent } from '../tab-bar/tab-bar.component';

const TABS: Tab[] = [
  { name: 'msg-category', label: '消息', icon: 'iconicon_message', activeIcon: 'iconicon_message_active' },
  { name: 'trade', label: '交易', icon: 'iconicon_deal', activeIcon: 'iconicon_deal_active' },
  { name: 'stock', label: '进销存', icon: 'iconicon_repertory', activeIcon: 'iconicon_repertory_active' },
  { name: 'logistics', label: '物流', icon: 'iconicon_logistics', activeIcon: 'iconicon_logistics_active' },
  { name: 'approve', label: '认证', icon: 'iconicon_rz_default', activeIcon: 'iconicon_rz_h' },
  { name: 'my', label: '我的', icon: 'iconicon_my', activeIcon: 'iconicon_my_active' },
];
/** Unread messages older than this don't count. */
const RECENT_DAYS = 30;

/** The app's tab bar: the tabs that the user's rights allow, and the number of recent unread messages. */
@Component({
  selector: 'app-footer',
  imports: [TabBarComponent],
  template: '<app-tab-bar [tabs]="tabs()" [activeName]="active()" (choose)="onGotoNewPage($event)" />',
})
export class FooterComponent extends FooterBase {
  /** "dispatch" is a home page without a tab. */
  protected readonly namesInUrl = ['msg-category', 'trade', 'stock', 'logistics', 'approve', 'dispatch', 'my'];

  /**
   * All three start as false, so a tab that depends on rights appears late rather than showing and
   * vanishing again.
   */
  private readonly isCanAccessTrade = signal(false);
  private readonly isCanAccessLogistics = signal(false);
  private readonly isShowApprove = signal(false);
  /** "-" when the server wasn't heard. */
  private readonly unread = signal('');

  protected readonly tabs = computed(() => {
    const shown: Record<string, boolean> = {
      trade: this.isCanAccessTrade(),
      logistics: this.isCanAccessLogistics(),
      approve: this.isShowApprove(),
    };
    const badge = this.unread();
    // A name missing from the record counts as shown; only trade, logistics and approve can be
    // hidden.
    const tabs = TABS.filter(({ name }) => shown[name] ?? true);
    // The message tab is copied to take the badge, because the entries of TABS are shared by all
    // footers.
    return tabs.map((tab) => (tab.name === 'msg-category' ? { ...tab, badge } : tab));
  });

  constructor() {
    super();
    // Rights that are already known show without waiting for the answer below.
    this.getFunctionAuth();
    // The tabs open once the server has confirmed the login; the rights may come with that answer, or later still.
    void LoginManager.Instance.getIsLoginByBeforeLoadNeedAuthData(() => this.getFunctionAuth());
    const subscription = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.getFunctionAuth());
    // Added to the first subscription, so that one unsubscribe ends both when the footer is
    // destroyed.
    subscription.add(this.getMsgSummary());
    inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  }

  protected openPage(name: string): boolean {
    // Asks the servers only for what hasn't come yet.
    void LoginManager.Instance.getIsLoginByBeforeLoadNeedAuthData(() => this.getFunctionAuth());
    // Until the check is through the user gets a hint and false is returned, with no navigation
    // begun.
    if (!UserAccess.Instance.getIsCheckLoginFromService()) {
      ui.toast('正在检测用户授权，请稍候');
      return false;
    }
    const commands = this.findPage(name);
    // Null means that there is no page to open for this name.
    if (commands) this.appService.navigate(commands);
    return true;
  }

  private findPage(name: string): unknown[] | null {
    // Each outlet has a path of the same name: 'shop' under '/home/tradeshopv2' gives
    // `/home/tradeshopv2/(shop:shop)`.
    const inOutlet = (path: string, outlet: string) => [path, { outlets: { [outlet]: [outlet] } }];
    const user = UserService.Instance;
    if (name === 'trade') {
      const type = user.getUserShopBillType();
      return type === 'shop' || type === 'resource' ? inOutlet('/home/tradeshopv2', type) : null;
    }
    if (name === 'logistics') {
      // Order access takes precedence for a user who has both rights; the carriage list is for
      // everybody else who gets here.
      return inOutlet('/home/logistics', user.getUserAccessLogisticsOrder() ? 'order' : 'carriage');
    }
    return this.namesInUrl.includes(name) ? [`/home/${name}`] : null;
  }

  private getFunctionAuth(): void {
    const user = UserService.Instance;
    this.isCanAccessTrade.set(user.getUserAccessKVRP());
    this.isCanAccessLogistics.set(user.getUserAccessLogisticsOrder() || user.getUserAccessTransportOrder());
    // The approve tab depends on the current company and not on a right: it shows only under the
    // personal tenant.
    this.isShowApprove.set(UserAccess.Instance.CurrentCompanyId === PersonalTenantId);
  }

  private getMsgSummary(): Subscription {
    // The first summary may have come before this frame was there to hear of it.
    if (SystemConfig.isNeedLoadUserNewMessage) {
      void this.appService.freshMsgSummary(false, false, 'footer').then((summary) => this.showUnread(summary));
    }
    // Subscribed whether or not a first request was made, so later changes reach the badge in
    // either case.
    return AppEvents.Instance.subscribeMsgChange(({ data }) => this.showUnread(data));
  }

  private showUnread(summary: MsgSummaryItem[] | null): void {
    // Null stands for a failed summary and is kept apart from an empty one, which leaves the badge
    // blank.
    if (!summary) return this.unread.set('-');
    // Both sides are cut to whole days, so the hour of a message doesn't decide whether it counts.
    const firstDay = DateUtil.toDay(DateUtil.addDay(new Date(), -RECENT_DAYS));
    // A null count passes whatever its date, so that the text can show the sum as incomplete: 2
    // and a null give "2+". A message without a time is compared as an empty string and drops out.
    const recent = summary.filter(
      ({ Count, Item }) =>
        Count === null || this.appService.compareTime(DateUtil.toDay(Item?.SendTime ?? ''), firstDay),
    );
    const text = unreadText(recent, MOST_SHOWN);
    // Zero becomes blank so that no badge is drawn.
    this.unread.set(text === '0' ? '' : text);
  }
}
