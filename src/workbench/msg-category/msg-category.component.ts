/*
 * Lists the kinds of messages with their latest text, time and badge, and opens the list of a kind
 * on a tap. The summary comes from the app service through loadRecord; the rows and the heading
 * are computed from that record, so they follow each reload. The page also reloads when the
 * summary changes elsewhere, but ignores changes marked as its own.
 */
import { Component, DestroyRef, computed, inject } from '@angular/core';
import { MOST_SHOWN, type MsgSummaryItem, unreadText } from '../../core/msg-summary-item';
import { SystemConfig } from '../../core/system-config';
import { PullDirective } from '../../framework/detail-frame/pull.directive';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RecordPage } from '../../framework/record-page';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { AppEvents } from '../../navigation/app-events';
import { PageReuseStrategy } from '../../navigation/page-reuse-strategy';
import { DateUtil } from '../../utility/date-util';
import { getMsgTypeName, type MsgTypeInfo } from '../message-types';

/**
 * Goes along with the page's own loads and is compared in the constructor. Without it, a load
 * could announce a change that starts the next load.
 */
const OWN_LOAD = 'msg-category-loaddata';
/** The badge counts what was sent since then. */
const RECENT_DAYS = 30;

interface MsgKind extends MsgTypeInfo {
  id: string;
  text: string;
  time: string;
  /** Nothing for read messages, and for a kind whose latest message is old. */
  badge: string;
}

/** The kinds of messages, those with unread ones first. */
@Component({
  selector: 'app-msg-category',
  imports: [LoadStateComponent, PageHeaderComponent, PullDirective, TouchClickDirective],
  templateUrl: './msg-category.component.html',
  styleUrl: './msg-category.component.css',
})
export class MsgCategoryComponent extends RecordPage<MsgSummaryItem[]> {
  /** The web variant has no tab for the messages. */
  protected readonly isShowGoback = this.getRouteParam('isgoback') === 'y';
  /**
   * Stays undefined until there is a record, which differs from an empty list of kinds.
   */
  protected readonly kinds = computed(() => this.record()?.map((item) => this.toKind(item)));
  protected readonly heading = computed(() => {
    const items = this.record();
    return items ? `消息（${unreadText(items)}）` : '消息';
  });
  protected readonly pull = () => this.reload();

  constructor() {
    super('msgcategory');
    const subscription = AppEvents.Instance.subscribeMsgChange(({ tiggerBy }) => {
      if (tiggerBy !== OWN_LOAD) void this.loader.load(false);
    });
    // AppEvents is a shared instance that outlives the page, so the subscription must end with it.
    inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
  }

  protected override toSubject(): string {
    return '';
  }

  protected override async loadRecord(isRefresh: boolean): Promise<MsgSummaryItem[] | null> {
    // An empty list, not null: the page then counts as loaded, with no kinds.
    if (!SystemConfig.isNeedLoadUserNewMessage) return [];
    return this.appService.freshMsgSummary(isRefresh, true, OWN_LOAD);
  }

  private toKind(item: MsgSummaryItem): MsgKind {
    const { Group, Count, Item } = item;
    const sent = Item?.SendTime?.trim() ?? '';
    // The limit day itself still counts: on 2026-04-17 the limit is 2026-03-18. A missing time is
    // sorted out first, so it never reaches the date functions.
    const isRecent = sent !== '' && DateUtil.toDay(sent) >= DateUtil.toDay(DateUtil.addDay(new Date(), -RECENT_DAYS));
    // The cuts below rely on the form '2026-03-18 09:00:00': a message of today shows '09:00', an
    // older one '03-18'. Line feeds in the text become semicolons, and a Count of null, as for
    // followers who could not be loaded, gives no badge.
    const isToday = sent.startsWith(DateUtil.todayDate());
    return {
      ...getMsgTypeName(Group),
      id: Group,
      text: (Item?.MsgContent ?? '').trim().replace(/\n/g, ';'),
      time: isToday ? sent.slice(11, 16) : sent.slice(5, 10),
      badge: isRecent && Count ? unreadText([item], MOST_SHOWN) : '',
    };
  }

  protected onItemClick({ id }: MsgKind): void {
    // New messages may have come since its last visit.
    PageReuseStrategy.dropKept('/msglist');
    this.openPage('/msglist', id);
  }
}
