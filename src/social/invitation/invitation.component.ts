/*
 * Shows a logged-in user his invitation code with a button for the poster, and everybody the terms
 * of the campaign. The constructor starts the request, and the template follows the loader: a code
 * gives the field and the button, an empty text hides the block, and anything else leaves the load
 * state in its place. A tap hands the code and a greeting to the poster share, which does the
 * drawing and the sending.
 */
import { Component } from '@angular/core';
import { LoginApi } from '../../account/login-api';
import { UserAccess } from '../../account/user-access';
import { DetailPageBase } from '../../framework/detail-page-base';
import { LoadStateComponent } from '../../framework/load-state/load-state.component';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { RecordLoader } from '../../framework/record-loader';
import { whenOpenedAgain } from '../../framework/shown-again';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { InvitationPosterShare } from './invitation-poster-share';

/** The user's invitation code, a poster with it, and what there is to win. */
@Component({
  selector: 'app-invitation',
  imports: [LoadStateComponent, PageHeaderComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="邀请有礼" (back)="onGoBack()" />
      <main class="content scrollcontent">
        @if (isLogin && invitation.record() !== '') {
          <section class="block code">
            @if (invitation.record(); as code) {
              <label for="invitation-code">您的专属邀请码</label>
              <input id="invitation-code" readonly [value]="code" />
              <button type="button" class="button button-fill" touchclick (click)="onCreatePoster(code)">
                生成专属邀请海报
              </button>
            } @else {
              <app-load-state [loader]="invitation" />
            }
          </section>
        }
        <section class="block">
          <h2>活动说明</h2>
          <ol>
            <li>好友注册材驿通时填写您的邀请码，注册成功后即计为一次有效邀请。</li>
            <li>邀请的好友越多，越有机会登上人气榜，并享受以下权益。</li>
          </ol>
          <dl>
            @for (benefit of benefits; track $index) {
              <dt>{{ benefit[0] }}</dt>
              <dd>{{ benefit[1] }}</dd>
            }
          </dl>
          <p class="slogan">邀好友，结商友<br />钢贸生意一起做</p>
          <p class="quiet">本活动最终解释权归材驿通平台所有</p>
        </section>
      </main>
    </div>
  `,
  styles: `
    .code {
      min-height: 9rem;
      text-align: center;
    }
    .code > .button {
      width: 100%;
    }
    input {
      width: 100%;
      height: 3rem;
      margin: 0.2rem 0 0.6rem;
      border: 0;
      border-radius: 8px;
      font-size: 1.4rem;
      font-weight: 600;
      letter-spacing: 0.1em;
      text-align: center;
      color: var(--PrimaryFontColor);
      background: var(--SplitBackgroundColor);
    }
    h2 {
      display: flex;
      align-items: center;
      gap: 0.6rem;
      font-size: 0.8rem;
      font-weight: 600;
    }
    h2::before,
    h2::after {
      content: '';
      flex: 1;
      height: 1px;
      background: var(--hairline);
    }
    ol {
      margin: 0.5rem 0;
      padding-inline-start: 1.2em;
    }
    dt {
      padding-top: 0.5rem;
      font-weight: 600;
    }
    dl,
    dd,
    p {
      margin: 0;
    }
    dd {
      white-space: pre-line;
    }
    .slogan {
      padding: 1.2rem 0 0.8rem;
      font-size: 0.9rem;
      font-weight: 600;
      text-align: center;
      color: var(--accent);
    }
    .quiet {
      text-align: center;
    }
  `,
})
export class InvitationComponent extends DetailPageBase {
  /**
   * Pairs of heading and explanation, read by position as `benefit[0]` and `benefit[1]`. The line
   * breaks in the last one show only because `dd` is styled with `white-space: pre-line`.
   */
  protected readonly benefits = [
    ['人气标签', '名片上展示“人气明星”标签。'],
    ['优先展示', '在商友名录中更容易被找到。'],
    ['行情速递', '优先收到平台的行情消息。'],
    ['专属客服', '遇到问题，有专人为您解答。'],
    ['榜单礼遇', '登上人气榜的用户，\n可获得平台准备的礼品，\n以平台当期公布为准。'],
  ];
  /**
   * Read once, when the screen is made, and used both by the template and by the constructor.
   * Field initialisers run right after `super()`, so it is set before the constructor's next line
   * needs it.
   */
  protected readonly isLogin = this.getIsLocalLogin();
  /**
   * The request is handed over as a function, so making the loader asks nothing yet; each `load()`
   * starts it.
   */
  protected readonly invitation = new RecordLoader(() => LoginApi.Instance.getLoginUserInviteCode());
  /**
   * One for the life of the screen, so that a second tap with the same code finds the finished
   * poster.
   */
  private readonly share = new InvitationPosterShare();

  constructor() {
    super('invitation');
    // Nobody waits for the promise: the template shows the outcome. A guest has no code to ask
    // for, and his block is hidden.
    if (this.isLogin) void this.invitation.load();
    // The code stays the same for ever: asked for again is only what was refused for an ended login.
    whenOpenedAgain(() => this.invitation.failure() && void this.invitation.load());
  }

  /**
   * The button stands inside the branch that has a code, so `code` is not empty here.
   */
  protected onCreatePoster(code: string): void {
    // This becomes the first line on the poster, where a long user name makes the writing smaller
    // rather than running over the band.
    void this.share.sharePoster(`${UserAccess.Instance.getLoginUserName()} 邀请您加入材驿通`, code);
  }
}
