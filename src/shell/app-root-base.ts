import { Location } from '@angular/common';
import { Directive, inject, Injector, signal } from '@angular/core';
import {
  ActivatedRoute,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  NavigationStart,
  Router,
} from '@angular/router';
import { fromEvent } from 'rxjs';
import { connectAccount } from '../account/connect-account';
import { GlobalPrompt } from '../core/global-prompt';
import { type MessagePort, ports } from '../core/ports';
import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { finishTaps } from '../framework/touch-click.directive';
import { registerUi, ui } from '../framework/ui/ui';
import { AppService } from '../navigation/app.service';
import { BackPress } from '../navigation/back-press';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { SCREEN_ID } from '../navigation/page-reuse-strategy';
import { LOGIN_SCREENS, Road, toUrlKey } from '../navigation/road';
import { Utility } from '../utility/utility';
import { AppInitiatorService } from './app-initiator.service';
import { compareRelease } from './release';
import { ScreenFocus } from './screen-focus';
import { ScrollMemory } from './scroll-memory';

/** The loading overlay goes after this time, whatever has loaded. */
const LONGEST_OVERLAY = 5000;
const HOME = '/loginsuc';
const SET_UP_DELAY = 300;
/** No other navigation follows then. */
const REFUSALS: (NavigationCancellationCode | undefined)[] = [
  NavigationCancellationCode.GuardRejected,
  NavigationCancellationCode.Aborted,
];
/** The router's number for an address without a route. */
const NO_SUCH_ROUTE = 4002;

/** The first screen doesn't wait for the service, which nobody asks before a login. */
const messages: MessagePort = {
  get isReady() {
    const { Instance } = RemoteContext;
    return Boolean(Instance.getLoginInfo()?.UserUNID && Instance.getLoginCompanyCode());
  },
  async searchMsgRecordSummary(force) {
    const loaded = await import('../workbench/message.service').catch(() => null);
    return loaded?.MessageService.Instance.searchMsgRecordSummary(force) ?? null;
  },
};

/** Starts the client before the first screen, and stays for the back key and the scroll positions. */
@Directive({ host: { '(window:resize)': 'resetPageSize()' } })
export abstract class AppRootBase {
  /** Listens before there is a router, which must not hear of a back press. */
  protected readonly pops = fromEvent<PopStateEvent>(window, 'popstate').subscribe((event) => this.onPopState(event));
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly location = inject(Location);
  private readonly appService = inject(AppService);
  private readonly scrollMemory = new ScrollMemory(inject(Injector));
  private readonly screenFocus = new ScreenFocus();
  private curPageUrl = '';
  protected readonly screens = this.appService.PageNavigate.screens;
  /** The first screen, whose script could not be loaded. */
  protected readonly failedUrl = signal('');

  constructor() {
    this.setStyle();
    registerUi();
    ports.messages = messages;
    const appInitiator = inject(AppInitiatorService);
    const setUp = () => appInitiator.initAppAfterAgreeUserAgreement();
    // The web variant's screens need nothing of the set-up, so none of them is kept waiting for it.
    const setUpLater = async () => {
      setTimeout(setUp, SET_UP_DELAY);
      return false;
    };
    ports.initAppAfterAgreeUserAgreement = SystemConfig.publishEnv === 'h5' ? setUpLater : setUp;
    appInitiator.init();
    this.appService.createNewSessionId();
    connectAccount();
    NavigationTaskQueue.Instance.init(this.route, this.router);
    this.appService.PageNavigate.init();
    this.appService.PageNavigate.restore(BackPress.Instance.init(() => this.onBackPress()));
    this.initRouter();
    setTimeout(() => this.appService.hideAppLoading(), LONGEST_OVERLAY);
  }

  /** For the roots of customised builds. */
  protected onNavigationEnd(_event: NavigationEnd, _previousUrl: string, _url: string): void {}

  /** The router only hears of addresses that somebody else has written. */
  protected onPopState(event: PopStateEvent): void {
    if (BackPress.Instance.onPop(event.state)) event.stopImmediatePropagation();
  }

  /** A back press closes a failure's prompt or answers an open dialog first, then closes the popup opened last, then leaves the screen. */
  protected onBackPress(): void {
    // The screen that was tapped open is on its way with the next task, and is what the press gives up.
    if (finishTaps()) setTimeout(() => this.goBack());
    else this.goBack();
  }

  private goBack(): void {
    if (this.router.url !== this.location.path(true)) this.location.replaceState(this.router.url);
    if (!GlobalPrompt.Instance.close() && !ui.dismissModal()) this.appService.PageNavigate.onBackPress();
  }

  /**
   * An Android shell tells of its key by itself. As steps in the history, two presses in a row could become one: the
   * browser drops a step back while the page climbs up again.
   */
  private hearBackKey(): void {
    const device = ports.device();
    if (device?.type === 'android') device.afterGoBack(() => this.onBackPress());
  }

  /** Some phones leave the page scrolled up when the keyboard goes. */
  protected resetPageSize(): void {
    document.body.style.height = `${innerHeight}px`;
    document.body.style.top = '0';
  }

  private initRouter(): void {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.beforeNavigation(event);
      if (event instanceof NavigationEnd) this.afterNavigation(event);
      if (event instanceof NavigationError) void this.afterFailedNavigation(event);
      const isRefused = event instanceof NavigationCancel && REFUSALS.includes(event.code);
      const isOver = isRefused || event instanceof NavigationError || event instanceof NavigationSkipped;
      if (isOver) this.appService.PageNavigate.onNavigationFailed();
    });
  }

  private beforeNavigation({ url }: NavigationStart): void {
    this.scrollMemory.navigationStartScrollRecord();
    this.screenFocus.note(this.curPageUrl);
    this.appService.PageNavigate.onNavigationStart(url);
  }

  private afterNavigation(event: NavigationEnd): void {
    const previousUrl = this.curPageUrl;
    const url = event.urlAfterRedirects;
    this.scrollMemory.navigationEndScrollRecord(toUrlKey(previousUrl), toUrlKey(url));
    this.onNavigationEnd(event, previousUrl, url);
    this.appService.PageNavigate.onNavigationEnd(previousUrl, url, this.route);
    this.screenFocus.show(url, !previousUrl, this.appService.PageNavigate.isBackStep);
    if (!previousUrl) this.hearBackKey();
    this.curPageUrl = url;
    this.failedUrl.set('');
    // The entry screen logs in behind the overlay; every other one has something to show.
    const screen = this.route.firstChild?.snapshot.data[SCREEN_ID];
    if (screen !== 'app-login-autologin') this.appService.hideAppLoading();
  }

  /** The screen's script could not be loaded, or the address leads nowhere. A first address may not end in a blank page. */
  private async afterFailedNavigation({ url, error }: NavigationError): Promise<void> {
    console.error(error);
    const isFirst = !this.curPageUrl || this.screens().length === 0;
    if ((error as { code?: number } | null)?.code === NO_SUCH_ROUTE) {
      this.appService.PageNavigate.forgetHomePage(url);
      // After a login, too, there is nothing to stay for.
      if (isFirst || LOGIN_SCREENS.test(this.curPageUrl)) this.appService.navigateByUrl(HOME);
      else ui.toast('页面未能打开，请稍候再试');
      return;
    }
    const release = await compareRelease();
    if (release === 'newer' && (isFirst || !(isSomethingTyped() || Road.current.isAnythingBegun))) {
      this.openAnew(url);
    } else if (isFirst) {
      this.failedUrl.set(url);
      this.appService.hideAppLoading();
    } else if (release === 'unreachable') {
      ui.toast('页面未能打开，请稍候再试');
    } else {
      const text = release === 'newer' ? '应用已更新，重新加载后才能打开此页面' : '页面未能打开，请重新加载';
      const onClick = () => this.openAnew(url);
      ui.modal({ text, buttons: [{ text: '取消' }, { text: '重新加载', bold: true, onClick }] });
    }
  }

  /** Loads the whole page again, since a browser may remember that a script has failed. A phone begins at its first page. */
  protected openAnew(url: string): void {
    location.assign(SystemConfig.publishEnv === 'h5' ? this.location.prepareExternalUrl(url) : document.baseURI);
  }

  /** On a desk the texts grow with the window; a phone has its own text size. */
  private setStyle(): void {
    const { systemType, systemSubType } = SystemConfig;
    if (systemType !== 'browser' || systemSubType !== 'browser' || !Utility.getIsPC()) return;
    const { classList, style, clientWidth } = document.documentElement;
    classList.add('cls-pcside');
    style.setProperty('font-size', `${getBaseSize(clientWidth)}px`, 'important');
  }
}

function isSomethingTyped(): boolean {
  const fields = document.querySelectorAll<HTMLInputElement>('input:not([type=checkbox], [type=radio]), textarea');
  return [...fields].some(({ value, defaultValue }) => value !== defaultValue);
}

function getBaseSize(width: number): number {
  if (width < 1000) return 20;
  return width < 1920 ? 22 : 25;
}
