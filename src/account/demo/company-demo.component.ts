/*
 * Lists the user's companies and shows, for the current one, the service host, the unread count
 * and the rights that are granted. Host and rights are a snapshot in a signal, taken afresh when a
 * company is chosen and when the event for loaded functions arrives. The unread count comes from a
 * request on opening and from later message events. Both subscriptions end with the component.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { AppEvents } from '../../core/app-events';
import type { MsgSummaryItem } from '../../core/msg-summary-item';
import { RemoteContext } from '../../core/remote-context';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { ui } from '../../framework/ui/ui';
import type { CompanyInfo } from '../account.types';
import { LoginManager } from '../login-manager';
import { ACTION_RIGHTS, FUNCTION_RIGHTS, type RightChecks } from '../rights';
import { UserAccess } from '../user-access';
import { UserService } from '../user.service';

/**
 * Names found in both tables are merged into one entry. `Object.keys` gives plain strings, so the
 * cast is needed to call each name as a method of `UserService` in `readState`.
 */
const CHECKS = Object.keys({ ...FUNCTION_RIGHTS, ...ACTION_RIGHTS }) as (keyof RightChecks)[];

/** Shows what follows the company: the rights, the hosts and the unread messages. */
@Component({
  selector: 'app-company-demo',
  imports: [PageHeaderComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="切换公司" (back)="onGoBack()">
        <button type="button" class="active" touchclick (click)="onLogout()">退出</button>
      </app-page-header>
      <main class="content">
        <div class="list">
          <ul>
            @for (company of companies; track company.CompanyInfoID) {
              <li>
                <label class="form-row">
                  {{ company.CompanyName }}
                  <input
                    type="radio"
                    name="company"
                    [checked]="company.CompanyInfoID === state().companyId"
                    (change)="onChoose(company)"
                  />
                </label>
              </li>
            }
          </ul>
        </div>
        <dl aria-label="当前公司">
          <dt>接口地址</dt>
          <dd>{{ state().host }}</dd>
          <dt>未读消息</dt>
          <dd>{{ unread() }}</dd>
          <dt>权限</dt>
          @for (right of state().rights; track right) {
            <dd>{{ right }}</dd>
          }
        </dl>
      </main>
    </div>
  `,
  styles: `
    input {
      margin-inline-start: auto;
    }

    dl {
      margin: 0.8rem;
      overflow-wrap: anywhere;
    }

    dt {
      margin-top: 0.6rem;
      color: var(--quiet);
    }

    dd {
      margin: 0;
    }
  `,
})
export class CompanyDemoComponent extends DetailPageBase {
  protected readonly companies = UserAccess.Instance.getUserAllCompany();
  protected readonly state = signal(readState());
  protected readonly unread = signal(0);

  constructor() {
    super('company-demo');
    const subscription = AppEvents.Instance.subscribeMsgChange(({ data }) => this.showUnread(data));
    // Added to the first subscription, so that the single `unsubscribe` below ends both.
    subscription.add(AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.state.set(readState())));
    inject(DestroyRef).onDestroy(() => subscription.unsubscribe());
    // Fills the count on opening, without waiting for a message event to come by.
    void this.appService.freshMsgSummary(false, false, 'company-demo').then((data) => this.showUnread(data));
  }

  /**
   * Replaces the old count instead of adding to it: items with counts 2 and 3 give 5, and null
   * gives 0 like an empty list.
   */
  private showUnread(summary: MsgSummaryItem[] | null): void {
    this.unread.set((summary ?? []).reduce((sum, { Count }) => sum + Count, 0));
  }

  protected onChoose(company: CompanyInfo): void {
    void LoginManager.Instance.changeCompany(company, true);
    // The switch isn't awaited, so this shows what has changed by now. The event for loaded
    // functions reads the state again later.
    this.state.set(readState());
  }

  protected async onLogout(): Promise<void> {
    // Read before the logout begins, since the account goes along as an argument. Without a user
    // the missing value itself is passed on.
    const user = LoginManager.Instance.getLoginUser();
    const account = user && { userUNID: user.UserUnid, userCode: user.LoginName, mobile: user.HandPhone };
    ui.showIndicator();
    await LoginManager.Instance.execLoginOut(true, account, false, true);
  }
}

/**
 * Builds a new object on every call, so setting it in the signal counts as a change and the
 * template is refreshed. Without a `UrlCreator` the host is an empty text.
 */
function readState() {
  return {
    companyId: UserAccess.Instance.CurrentCompanyId,
    host: RemoteContext.Instance.UrlCreator?.GetRemoteHost('kvrp') ?? '',
    rights: CHECKS.filter((name) => UserService.Instance[name]()),
  };
}
