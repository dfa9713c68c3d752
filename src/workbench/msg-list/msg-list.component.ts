/*
 * Shows the messages of one kind page by page, and for the followers' kind a greeting made up for
 * each follower. The route parameter sets the kind; onLoadData then picks the source and turns its
 * rows into ShownMessage, the one shape the template knows. Loading unread messages also marks the
 * whole kind as read on the server and then refreshes the summary. A tap hands the row's extras to
 * the push service, which finds the page to open.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PagedRows } from '../../core/paged-rows';
import { isSuccess } from '../../core/response';
import { SystemConfig } from '../../core/system-config';
import { ListPageBase } from '../../framework/list-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { PagedListComponent, PagedRowDirective } from '../../framework/paged-list/paged-list.component';
import type { LoadAnswer } from '../../framework/page-scroll-controller';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import { type FollowUserItem, nameOf, SocialService } from '../../partners/social.service';
import { StringUtil } from '../../utility/string-util';
import { FOLLOWERS, getMsgTypeName } from '../message-types';
import { MessageService, type MsgRecord } from '../message.service';
import { MsgPushService } from '../msg-push.service';

const GREETINGS = ['hi，', '你好，', '嗨，', 'hello，', '很高兴认识你，', '认识一下，'];

interface ShownMessage {
  /** Goes through the sanitiser. */
  html: string;
  time: string;
  /**
   * JSON text that is passed on unchanged at a tap. A blank one makes the row do nothing.
   */
  extras: string;
}

/** The messages of one kind. Whoever opens the kind has read all of them. */
@Component({
  selector: 'app-msg-list',
  imports: [PageHeaderComponent, PagedListComponent, PagedRowDirective, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header [heading]="title()" (back)="onGoBack()" />
      <main class="content pull-to-refresh-content">
        <app-paged-list [list]="pageScroll">
          <article
            *pagedRow="let message of pageScroll"
            class="card"
            tabindex="0"
            touchclick
            (click)="onItemClick(message)"
          >
            <header class="card-header">
              <strong class="card-title">{{ title() }}</strong>
              <time>{{ message.time }}</time>
            </header>
            <p [innerHTML]="message.html"></p>
          </article>
        </app-paged-list>
      </main>
    </div>
  `,
  styles: `
    time {
      color: var(--quiet);
      font-weight: normal;
      font-variant-numeric: tabular-nums;
    }
    p {
      margin: 0.4rem 0 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class MsgListComponent extends ListPageBase<ShownMessage> {
  protected msgTypeId = 0;
  protected readonly title = signal('');
  /**
   * Once a page has brought an unread message this stays true for the later pages too, until the
   * route brings another kind.
   */
  private hasUnread = false;
  private readonly messages = new PagedRows<MsgRecord>(['Id']);
  private readonly followers = new PagedRows<FollowUserItem>(['PersonId']);
  /** By follower: whoever is read again greets as before. */
  private readonly greetings = new Map<number | undefined, string>();
  private readonly push = inject(MsgPushService);
  private readonly homePath = this.push.msgCategoryPath;

  constructor() {
    super('msglist');
    // The same screen is used again for another kind.
    this.route.params.pipe(takeUntilDestroyed()).subscribe(({ type }) => {
      // A missing parameter counts as 0, the system messages. A text that is no number gives NaN,
      // which fails the comparison below, so the title stays as it was.
      this.msgTypeId = parseInt(this.appService.getParamValue(type) || '0', 10);
      this.hasUnread = false;
      if (this.msgTypeId >= 0) this.title.set(getMsgTypeName(this.msgTypeId).title);
      // The route's params emit at once on subscribing, still inside the constructor. A refresh is
      // started only if the list already has its load handler.
      if (this.pageScroll.onLoadDataHandler) void this.loadRefresh(false);
    });
  }

  override async onLoadData(_force: boolean, pageIndex: number, pageSize: number): Promise<LoadAnswer<ShownMessage>> {
    if (this.msgTypeId === FOLLOWERS) return this.loadFollowers(pageIndex, pageSize);
    // Lets through the kinds 0 to 98. Written as a negation so that NaN, for which both
    // comparisons are false, also ends in an empty list and sends no request.
    if (!(this.msgTypeId >= 0 && this.msgTypeId < FOLLOWERS - 1)) return { count: 0 };

    // The route can change msgTypeId during the waits below; the copy makes sure that the kind
    // marked as read is the one that was requested.
    const typeId = this.msgTypeId;
    const readPage = async (...page: [number, number]) => {
      const reply = await MessageService.Instance.searchMsgRecords(typeId, ...page);
      // A failed reply goes on untouched, so that its failure isn't mistaken for an empty page. A
      // good one has Items and Total renamed to the rows and total used by PagedRows.
      if (!isSuccess(reply)) return reply;
      return { ...reply, data: { rows: reply.data?.Items, total: reply.data?.Total } };
    };
    const page = await this.messages.loadData(readPage, pageIndex === 1, pageSize);
    // Anything but true counts as unread, a missing flag included.
    this.hasUnread ||= page.rows.some(({ IsRead }) => IsRead !== true);
    // Whoever has left before they came has read none of them.
    if (!page.failed && this.hasUnread && !this.isLeft) void this.setRead(typeId);
    const data = page.rows.map(({ MsgContent, SendTime, Extras }) => ({
      html: toLines(MsgContent),
      time: toTime(SendTime),
      extras: Extras,
    }));
    return { ...page, count: page.total, data };
  }

  private async setRead(typeId: number): Promise<void> {
    const reply = await MessageService.Instance.setReadMsgRecordByType(typeId);
    // The summary is fetched again only after the server has confirmed, as the old counts would
    // come back otherwise. The mark differs from the one msg-category uses for its own loads.
    if (isSuccess(reply)) void this.appService.freshMsgSummary(true, true, 'setread');
  }

  /** Each follower introduces himself. */
  private async loadFollowers(pageIndex: number, pageSize: number): Promise<LoadAnswer<ShownMessage>> {
    const page = await this.followers.loadData(
      (...page) => SocialService.Instance.getUserFollowMeWithBaseInfoList('', ...page),
      pageIndex === 1,
      pageSize,
    );
    return { ...page, data: page.rows.map((follower) => toGreeting(follower, this.greetingOf(follower))) };
  }

  private greetingOf({ PersonId }: FollowUserItem): string {
    // The random number is below 1, so the index runs from 0 to 5: 0.5 gives 3, 'hello，'. The
    // choice is stored, or the text would change with each reload. Followers without a PersonId
    // share one greeting.
    const greeting = this.greetings.get(PersonId) ?? GREETINGS[Math.floor(Math.random() * GREETINGS.length)];
    this.greetings.set(PersonId, greeting);
    return greeting;
  }

  protected onItemClick({ extras }: ShownMessage): void {
    if (!extras?.trim()) return;
    const isOpened = this.push.goToMsgDetail(
      this.appService,
      extras,
      this.appService.getPageNavigatePath(),
      'msg-list',
    );
    // The hint is for the web variant alone; elsewhere a message that leads nowhere is passed over
    // in silence.
    if (!isOpened && SystemConfig.publishEnv === 'h5') ui.toast('请下载【材驿通(澄枢)】APP使用全功能');
  }

  override onGoBack(manual = true): boolean {
    // Goes to the message kinds rather than to the previous page. When the call isn't manual
    // nothing is navigated here, yet the answer is true as well.
    if (manual) this.goBackTo(this.homePath);
    return true;
  }
}

/**
 * Trimming comes first, so feeds at either end leave no empty lines: '\na\nb\n' becomes 'a<br>b'.
 */
const toLines = (text: string): string => (text ?? '').trim().replace(/\n/g, '<br>');
/** "03-18 09:30" */
const toTime = (sent: string): string => (sent ?? '').trim().slice(5, 16);

/**
 * Name and phone are plain text but end up in innerHTML, so the whole sentence is encoded; a '<'
 * in a name then shows as typed. Without a mobile number the phone clause drops out.
 */
function toGreeting(follower: FollowUserItem, greeting: string): ShownMessage {
  const phone = follower.Mobile ? `我的联系电话是：${follower.Mobile}，` : '';
  const text = `${greeting}我是${nameOf(follower)}，我关注了你，${phone}点击这里查看我的联系方式，也期待你的关注~`;
  // The push service looks for the person under UserUNID, next to a bill of the followers' type;
  // with these it opens the business card.
  const { PersonId: UserUNID, TenantId } = follower;
  return {
    html: StringUtil.htmlEncode(text),
    time: toTime(follower.FollowTime),
    extras: JSON.stringify({ Bill: { Type: FOLLOWERS }, UserUNID, TenantId }),
  };
}
