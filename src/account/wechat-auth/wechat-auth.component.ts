import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SystemConfig } from '../../core/system-config';
import { WechatHelper } from '../../device/wechat-helper';
import { DetailPageBase } from '../../framework/detail-page-base';
import { ui } from '../../framework/ui/ui';
import { AuthManager } from '../auth-manager';

/** Where WeChat's sign-in comes back to. */
@Component({
  selector: 'app-wechatauth',
  template: `
    <p role="status">{{ tip() }}</p>
    @if (isLoading()) {
      <p>{{ versionName }}</p>
    }
  `,
  styleUrl: '../login-parts/waiting-page.css',
})
export class WechatAuthComponent extends DetailPageBase {
  protected readonly tip = signal('正在获取微信授权，请稍候...');
  protected readonly isLoading = signal(true);
  protected readonly versionName = SystemConfig.versionName;
  private readonly location = inject(Location);

  constructor() {
    super('wechatauth');
    this.route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((params) => {
      void this.takeAccount(params.get('code') ?? '', params.get('state') ?? '');
    });
  }

  private async takeAccount(code: string, state: string): Promise<void> {
    // The code has served with the request below, and must not stay in the history.
    this.location.replaceState(this.location.path().replace(/\?.*/s, ''), '', this.location.getState());
    const auth = AuthManager.Instance;
    const { RequestKey } = auth?.getThirdPartAuthInfo() ?? {};
    const isOurs = !RequestKey || RequestKey === state;
    const sessionId = this.appService.getSessionId() ?? '';
    const account = isOurs ? await WechatHelper.Instance.getAuthInfo(sessionId, code, state) : null;
    if (this.isLeft) return;
    if (!auth || !account) {
      // Going back may load another page, which would take the message away.
      ui.alert('未能正确获得微信授权，请重试', () => auth?.goBackBeforeAuthPath());
      return;
    }
    this.isLoading.set(false);
    this.tip.set('获取微信授权成功');
    const record = await auth.afterGetThirdPartAccountInfo(account);
    const isLogin = record !== null && (await auth.getAuthInstance().tryAutoLoginCaiYiTong(record));
    // There the user logs in once more, which binds the account.
    if (isLogin === false) auth.gotoLoginPage();
    // Here is nothing to stay at.
    else if (isLogin === null) auth.goBackBeforeAuthPath();
  }
}
