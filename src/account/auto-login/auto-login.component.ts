import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ParamMap } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { DetailPageBase } from '../../framework/detail-page-base';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { PageReuseStrategy } from '../../navigation/page-reuse-strategy';
import { Utility } from '../../utility/utility';
import { AuthManager } from '../auth-manager';
import { LoginPageHelper } from '../login-page-helper';

const DEFAULT_WAIT = 300;

/** The first screen: sets the device up, logs in by itself where it can, and otherwise shows a login screen. */
@Component({
  selector: 'app-login-autologin',
  imports: [TouchClickDirective],
  templateUrl: './auto-login.component.html',
  styleUrl: './auto-login.component.css',
})
export class AutoLoginComponent extends DetailPageBase {
  protected readonly tip = signal('');
  protected readonly isFailed = signal(false);
  private readonly loginPageHelper = inject(LoginPageHelper);

  constructor() {
    super('auto-login');
    this.route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((params) => void this.start(params));
  }

  private async start(params: ParamMap): Promise<void> {
    // The web login comes back here with the page that the user had asked for.
    const target = params.get('authroute');
    // Whoever comes for a page has given up what he was about to do as a guest on another one.
    if (target || params.has('from_obj')) AuthManager.Instance?.clearBeforeLoginData();
    // A link to this very page has said what it leads to: see the guard.
    if (target && !/^\/?autologin\b/.test(target)) this.appService.setTempShareData(target, 'afterlogingoto');
    if (SystemConfig.isH5LoginWeb && this.isSignInDone(params)) return;
    await Utility.delayDo(() => this.appInitAndTryAutoLogin(), SystemConfig.waitDeviceReadyTime || DEFAULT_WAIT);
  }

  /** The outside sign-in opened this page only to hand its result over. */
  private isSignInDone(params: ParamMap): boolean {
    const authback = params.get('authback') ?? this.appService.getTempShareData('h5authback');
    if (params.has('authback')) this.appService.setTempShareData(authback, 'h5authback');
    if (authback) this.appService.setTempShareData(authback, 'afterlogingoto');

    const hasCode = params.has('code') && params.has('state');
    if (!hasCode && !AuthManager.Instance?.getThirdPartAuthInfo()) return false;
    const done = hasCode ? '授权成功,code && state，authback=' : '授权成功，authback=';
    this.tip.update((tip) => tip + done + (authback ?? ''));
    return true;
  }

  private async appInitAndTryAutoLogin(): Promise<void> {
    try {
      if (!this.loginPageHelper.getIsAgreed()) return await this.gotoLogin();
      this.tip.set('正在初始化');
      await ports.initAppAfterAgreeUserAgreement();
      this.tip.set('初始化设备完毕');
      await this.autoLogin();
    } catch (error) {
      console.error('初始化发生异常', error);
      this.isFailed.set(true);
    } finally {
      this.appService.hideAppLoading();
    }
  }

  private async autoLogin(): Promise<void> {
    this.tip.set('正在检测登录状态');
    const helper = this.loginPageHelper;
    helper.init(null, AuthManager.Instance);
    const outcome = firstValueFrom(helper.getAfterTryAutoLoginObservable());
    const isStarted = helper.isInit;
    helper.ngAfterViewInit(true, SystemConfig.publishEnv === 'h5');
    // The start step runs once per run, but the back key and unknown addresses lead here again.
    if (isStarted) void helper.autoLogin();
    if (!(await outcome)) return this.gotoLogin();
    this.tip.set('正在加载');
    // Also who has pressed back may go on.
    this.isFailed.set(!(await helper.afterLoginSuccss(true)));
  }

  private async gotoLogin(): Promise<void> {
    PageReuseStrategy.deleteCurRouteSnapshot(this.route);
    await this.router.navigateByUrl(SystemConfig.isShowLoginByPhone ? '/loginmobile' : '/login', {
      state: { root: true },
    });
  }

  protected onClickRetry(): void {
    this.isFailed.set(false);
    this.tip.set('正在重新加载..');
    void this.appInitAndTryAutoLogin();
  }
}
