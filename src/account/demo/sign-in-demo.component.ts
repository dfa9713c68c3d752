/*
 * Shows how an action that a guest has begun is carried on after his login. The button either
 * performs the action at once or starts a login that takes along a code and the company. When the
 * screen is built again, its constructor looks for that code and, with a user logged in, runs the
 * same method once more.
 */
import { Component, signal } from '@angular/core';
import { DetailPageBase } from '../../framework/detail-page-base';
import { PageHeaderComponent } from '../../framework/page-header/page-header.component';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { LoginManager } from '../login-manager';

/**
 * Handed to the login and compared on return, so data kept for another action isn't taken for this
 * one.
 */
const FOLLOW = 'demo-follow';

/** A guest wants something that needs a login. It happens when he comes back. */
@Component({
  selector: 'app-sign-in-demo',
  imports: [PageHeaderComponent, TouchClickDirective],
  template: `
    <div class="page">
      <app-page-header heading="登录后继续" (back)="onGoBack()" />
      <main class="content">
        <div class="button-row">
          <button type="button" class="button button-large button-fill" touchclick (click)="onFollow('长桥样例建设')">
            关注
          </button>
        </div>
        <p class="group-title" role="status">{{ tip() }}</p>
      </main>
    </div>
  `,
})
export class SignInDemoComponent extends DetailPageBase {
  protected readonly tip = signal('');

  constructor() {
    super('sign-in-demo');
    const before = this.AuthMangerInstance?.getBeforeLoginData();
    if (!this.getIsLocalLogin() || before?.methodCode !== FOLLOW) return;
    // Cleared before the action runs, so that opening the screen again doesn't repeat it.
    this.AuthMangerInstance?.clearBeforeLoginData();
    this.onFollow(String(before.data?.['company']));
  }

  protected onFollow(company: string): void {
    if (this.getIsLocalLogin()) this.tip.set(`${LoginManager.Instance.getLoginUserName()}已关注${company}`);
    else void this.AuthMangerInstance?.login(FOLLOW, { company }, true);
  }
}
