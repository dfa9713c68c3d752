import { type AfterViewInit, Directive, type OnDestroy, type OnInit } from '@angular/core';
import type { Subscription } from 'rxjs';
import type { LoginState } from '../../core/account.types';
import { ports } from '../../core/ports';
import { WechatShell } from '../../device/wechat-shell';
import { PageBase } from '../page-base';

const START_LIMIT_MS = 5000;

/**
 * A screen that starts its work only after the login check, the route, its own `doOnInit` and the view have all come,
 * in whatever order. `doAfterViewInit` then runs once.
 */
@Directive()
export abstract class PageBaseV2 extends PageBase implements OnInit, AfterViewInit, OnDestroy {
  /** Dropped with the screen. */
  protected readonly subScriptions: Subscription[] = [];
  protected readonly initedStep = {
    isNoticeInited: false,
    isGetLoginResult: false,
    isExecInit: false,
    isExecAfterViewInit: false,
    isGetQueryParams: false,
  };
  protected readonly initedData: { loginResult?: LoginState } = {};
  private waiteFinishFn: ReturnType<typeof setTimeout> | undefined;
  private isDestroyed = false;

  /** False for a screen that a guest may see. */
  protected getIsNeedAccess(): boolean {
    return true;
  }

  /** Starts loading what the screen needs; the start waits for it. */
  protected doOnInit(): void | Promise<void> {}

  protected async beforeAfterViewInit(): Promise<void> {}

  /** The screen's real start. `ok` tells that the last step was the login check or the end of `doOnInit`. */
  protected abstract doAfterViewInit(ok: boolean): void | Promise<void>;

  protected override getIsKitReady(): boolean {
    return WechatShell.Instance.getIsInWeCom();
  }

  ngOnInit(): void {
    this.waiteFinishFn = setTimeout(() => console.error('初始化页面已超时'), START_LIMIT_MS);
    try {
      this.checkLogin();
      this.subScriptions.push(this.route.url.subscribe(() => this.finishStep('isGetQueryParams', false)));
      void this.runOnInit();
    } catch (error) {
      console.error('初始化页面数据发生异常', error);
    }
  }

  ngAfterViewInit(): void {
    this.finishStep('isExecAfterViewInit', false);
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    clearTimeout(this.waiteFinishFn);
    this.subScriptions.splice(0).forEach((subscription) => subscription.unsubscribe());
  }

  private checkLogin(): void {
    if (this.getIsNeedAccess()) {
      this.appService.getAccess((state) => this.takeLogin(state));
      return;
    }
    this.takeLogin({ isLogin: this.getIsLocalLogin() === true, isUserChanged: false, isCheckFromService: false });
  }

  private takeLogin(state: LoginState): void {
    this.initedData.loginResult = state;
    this.finishStep('isGetLoginResult', true);
  }

  private async runOnInit(): Promise<void> {
    try {
      await this.doOnInit();
      this.finishStep('isExecInit', true);
    } catch (error) {
      console.error('初始化页面数据发生异常', error);
      ports.ui?.toast('初始化页面数据发生异常');
    }
  }

  private finishStep(step: keyof typeof this.initedStep, ok: boolean): void {
    const steps = this.initedStep;
    steps[step] = true;
    const isReady = steps.isExecInit && steps.isExecAfterViewInit && steps.isGetLoginResult && steps.isGetQueryParams;
    if (steps.isNoticeInited || !isReady || this.isDestroyed) return;
    steps.isNoticeInited = true;
    clearTimeout(this.waiteFinishFn);
    void this.start(ok);
  }

  private async start(ok: boolean): Promise<void> {
    await this.beforeAfterViewInit();
    if (!this.isDestroyed) await this.doAfterViewInit(ok);
  }
}
