/*
 * Starts a conversation with two fixed lines and appends whatever is typed below them, all within
 * one signal of lines. Enter in the field and the send button both lead to onSendInfo, which
 * extends the list, empties the field and scrolls the conversation to its end once the new line
 * has been drawn. The partner's name and the shop's facts are constants, so the screen reads
 * nothing before it shows.
 */
import { afterNextRender, Component, type ElementRef, signal, viewChild } from '@angular/core';
import { DEFAULT_SHARE_PICTURE } from '../../framework/default-share-picture';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { DateUtil } from '../../utility/date-util';

interface Line {
  head: string;
  text: string;
  /**
   * Left out means false: the line then stays at the start side, without the "own" class.
   */
  isOwn?: boolean;
}

const PARTNER = '联系人甲';

/** A draft of the chat with a shop. Its lines are neither sent nor kept. */
@Component({
  selector: 'app-trade-shop-chat',
  imports: [PageHeaderComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="联系人甲 样例钢贸" (back)="onGoBack()">
        <i class="icon icon-user"></i><b class="quiet">QQ</b>
      </app-page-header>
      <section class="bar firm" aria-label="商铺">
        <img alt="" width="36" height="36" [src]="logo" />
        <span>月均成交 20 笔</span>
        <span>★</span>
      </section>
      <main #chat class="content">
        @for (line of lines(); track $index) {
          <div class="line" [class.own]="line.isOwn">
            <p class="quiet">{{ line.head }}</p>
            <p class="text">{{ line.text }}</p>
          </div>
        }
      </main>
      <footer class="toolbar">
        <i class="icon icon-camera"></i>
        <input #words type="text" aria-label="消息" (keydown.enter)="onSendInfo(words)" />
        <button type="button" class="button button-fill" touchclick (click)="onSendInfo(words)">发送</button>
      </footer>
    </div>
  `,
  styles: `
    .firm {
      display: flex;
      align-items: center;
      gap: 0.5rem;
      padding-block: 0.4rem;
    }
    .line {
      margin: 0.6rem var(--gutter-end) 0.6rem var(--gutter-start);
    }
    .line p {
      margin: 0.1rem 0;
    }
    .own {
      text-align: end;
    }
    .text {
      display: inline-block;
      max-width: 80%;
      padding: 0.4rem 0.6rem;
      border-radius: 8px;
      text-align: start;
      overflow-wrap: anywhere;
      background: var(--PanelBackgroundColor);
    }
    .toolbar {
      align-items: center;
    }
    input {
      flex: 1;
      min-width: 0;
      min-height: 44px;
      padding-inline: 0.5rem;
      border-radius: 8px;
      background: var(--SplitBackgroundColor);
    }
    .toolbar > .button {
      flex: none;
      width: auto;
    }
  `,
})
export class TradeShopChatComponent extends DetailPageBase {
  protected readonly logo = DEFAULT_SHARE_PICTURE;
  /**
   * The array is replaced and never changed in place, because a signal compares by reference and
   * would not notice a push. Lines are only added at the end, so the template can track them by
   * index.
   */
  protected readonly lines = signal<readonly Line[]>([
    { head: `${PARTNER} 2026-01-05 10:30  说:`, text: '螺纹钢还有现货吗？' },
    { head: '我 2026-01-05 10:31  说:', text: '有，今天可以提货。', isOwn: true },
  ]);
  /**
   * Required, so reading it before the view exists throws. It is read only while sending, when the
   * page has been drawn.
   */
  private readonly chat = viewChild.required<ElementRef<HTMLElement>>('chat');

  constructor() {
    super('shope-chat');
  }

  /**
   * Blank input adds nothing and stays in the field as it is; "  ok " is added as "ok".
   */
  protected onSendInfo(input: HTMLInputElement): void {
    const text = input.value.trim();
    if (!text) return;
    const head = `${PARTNER} ${DateUtil.toString(new Date(), 'YYYY-MM-DD HH:mm')}  说:`;
    this.lines.update((lines) => [...lines, { head, text }]);
    input.value = '';
    const area = this.chat().nativeElement;
    // The new line is not in the page until Angular has rendered, so the height is read inside the
    // callback; read earlier, it would stop one line short. An event handler runs outside an
    // injection context, hence the explicit injector.
    afterNextRender(() => area.scrollTo(0, area.scrollHeight), { injector: this.injector });
  }
}
