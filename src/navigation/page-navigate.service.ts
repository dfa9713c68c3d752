import { Location } from '@angular/common';
import { ApplicationRef, Injectable, inject, signal } from '@angular/core';
import { type ActivatedRoute, Router } from '@angular/router';
import { GlobalPrompt } from '../core/global-prompt';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { OneAtATime } from '../utility/one-at-a-time';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import { type BackRule, isBackRuleKey, readBackRules } from './back-rules';
import { BackPress } from './back-press';
import { type HistoryState, LOGIN_URLS, NavigationTaskQueue } from './navigation-task-queue';
import { PageReuseStrategy } from './page-reuse-strategy';
import { type GobackData, LOGIN_SCREENS, Road } from './road';

const HOME = '/loginsuc';
const PATH_CHECK_INTERVAL = 100;
const LONGEST_PATH_CHECK = 30_000;
const LONGEST_LEAVING = 500;
/** An answer that comes within this time needs no words. */
const SHORT_WAIT = 300;
/** Marks a step back that a screen takes by itself, to an address of its own. */
export const WAY_BACK = 'back';
const STILL_SENDING = '还有内容正在提交，请稍候。\n如果不再等待，请稍后核对它是否已经生效。';

/** Decides where the back key leads from each screen. */
@Injectable({ providedIn: 'root' })
export class PageNavigateService {
  /** One for the screens of a visit. None between two visits: nobody can touch an old screen then. */
  readonly screens = signal<readonly object[]>([{}]);
  private readonly application = inject(ApplicationRef);
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly id = 'pageB785';
  private readonly rules = readBackRules(this.router.config);
  private readonly leaving = new OneAtATime();
  private isCheckingPath = false;
  /** Where the user is, or will be as soon as the next screen has come. The login screens are no place of his. */
  private place = '';
  private homePath = '';
  private isPressedAgain = false;

  /** The screen shown was reached by a step back, and not opened. */
  get isBackStep(): boolean {
    return Road.current.isBackStep;
  }

  /** A back press has been taken, and the next screen isn't there yet. */
  get isLeaving(): boolean {
    return Road.current.isLeaving;
  }

  /**
   * Asks before something that ends all screens: a logout, another company, the end of the app. Without a question of its
   * own it asks only when something would be lost. What is being sent comes to its end first, and who reads that it was
   * refused stays.
   */
  async mayEndScreens(question: string, isAlwaysAsked = true): Promise<boolean> {
    const loss = Road.current.isAnythingBegun ? '\n正在填写的内容将不会保留。' : '';
    const isWanted = !(isAlwaysAsked || loss) || (await ask(question + loss, '取消', '确定'));
    return isWanted && this.waitForWorks();
  }

  private async waitForWorks(): Promise<boolean> {
    const visit = Visit.current;
    if (!visit.isBusy) return true;
    const ended = visit.settled().then(() => 'ended' as const);
    const isShort = await Promise.race([ended, Utility.sleep(SHORT_WAIT)]);
    const end = isShort || (await ask(STILL_SENDING, '取消', '不再等待', ended));
    if (end === 'ended') return !visit.isOver && ports.ui?.openModals().length === 0;
    return end;
  }

  /**
   * The visit is over, and with it all its screens: the one that is shown or on its way, what lies over it, the kept ones,
   * the way back. Their user goes on at the address, or where he is.
   */
  endScreens(nextUrl = this.place): void {
    ports.ui?.closeAll();
    GlobalPrompt.Instance.close();
    this.screens.set([]);
    this.router.getCurrentNavigation()?.abort();
    this.application.tick();
    PageReuseStrategy.deleteRouteSnapshotALL();
    Road.current.wayBack = [];
    this.place = nextUrl;
  }

  /** The address of the screen that is shown. */
  get url(): string {
    return this.router.url;
  }

  beginScreens(): void {
    if (this.place === this.router.url) this.showScreens();
    else NavigationTaskQueue.Instance.navigateByUrl(this.place);
  }

  private showScreens(): void {
    if (this.screens().length === 0) this.screens.set([{}]);
  }

  /** Called before any screen exists: the queue has to ask this service first. */
  init(): void {
    NavigationTaskQueue.Instance.addHistoryStateChangedHandler({
      id: this.id,
      handler: (_id, cmd, state) => this.onHistoryStateChanged(cmd, state),
      error: () => this.onHistoryStateChangedError(),
    });
    Road.findRule = (url) => this.rules.find(([address]) => address.test(url))?.[1];
    // In pickers and panels, too, which lie outside the screen's own element.
    const touch = () => Road.current.formAt(this.router.url)?.touch();
    for (const type of ['pointerdown', 'keydown', 'focusin']) document.addEventListener(type, touch, true);
  }

  /** After a reload the way back is what it was before. */
  restore(wayBack: unknown[]): void {
    Road.current.wayBack = wayBack as GobackData[];
  }

  /** The back key, once no dialog is open. While another screen loads it gives that up; the next press goes back. */
  onBackPress(): void {
    if (this.screens().length === 0) return;
    if (this.isLeaving) this.isPressedAgain = true;
    else if (!this.giveUpNext()) NavigationTaskQueue.Instance.onBackPress();
  }

  /**
   * The screen that is still loading isn't wanted any more, nor a login that is under way. False when there is none, and for
   * a login behind which lies a screen.
   */
  giveUpNext(): boolean {
    // Before the first screen there is nothing to stay at.
    if (!this.router.navigated) return true;
    const isLoginGivenUp = ports.login?.giveUpLogin() === true;
    const navigation = this.isLeaving ? null : this.router.getCurrentNavigation();
    // Whoever presses back twice wants the same twice.
    if (navigation?.extras.info === WAY_BACK) return true;
    navigation?.abort();
    return navigation !== null || (isLoginGivenUp && Road.current.wayBack.length === 0);
  }

  onNavigationStart(url: string): void {
    Road.current.setOut(url);
    if (!LOGIN_SCREENS.test(url)) this.place = url;
    else if (Visit.current.isInterrupted) Road.current.interrupt(this.place);
  }

  /** `newUrl` is the URL shown, after redirects. */
  onNavigationEnd(previousUrl: string, newUrl: string, route: ActivatedRoute): void {
    this.showScreens();
    if (!LOGIN_SCREENS.test(newUrl)) this.place = newUrl;
    const url = newUrl.includes('/') ? newUrl.trim() : '/' + newUrl.trim();
    const rule = this.findRule(url);
    const { trigger, extras } = this.router.getCurrentNavigation() ?? {};
    Road.current.arrive(url, previousUrl, rule, trigger === 'imperative' && extras?.replaceUrl === true);
    if (url !== previousUrl) {
      const snapshotKey = PageReuseStrategy.getSnapshotKeyByRoute(route);
      const state: Partial<HistoryState> = { snapshotKey, goBackUrl: rule.goBackUrl };
      NavigationTaskQueue.Instance.pushHistory(rule.key, this.id, 'pagejump', state);
      BackPress.Instance.onScreenShown(Road.current.wayBack);
    }
    this.pressAgain();
  }

  /** The screen that a back press was to leave is still there, so the next one has to find everything as it was. */
  onNavigationFailed(): void {
    const wasLeaving = Road.current.stay();
    if (this.screens().length === 0) return;
    if (!LOGIN_SCREENS.test(this.router.url)) this.place = this.router.url;
    if (!wasLeaving) return;
    Road.current.keepNot(null);
    this.pressAgain();
  }

  /** Screens call this just before they open another one. */
  addGobackUrl(url: string, key?: string): GobackData | null {
    return Road.current.remember(url, key);
  }

  getLastGobackData(): GobackData | null {
    const last = Road.current.wayBack.at(-1);
    return last?.url ? last : null;
  }

  removeGobackData(key: string): void {
    Road.current.forget(key);
  }

  clearAllGobackUrl(): void {
    Road.current.wayBack = [];
  }

  goBack(): void {
    NavigationTaskQueue.Instance.goBack();
  }

  setHomePagePath(path: string): void {
    this.homePath = path.trim();
  }

  /** A link has named a page that this variant lacks. */
  forgetHomePage(path: string): void {
    if (this.homePath === path) this.homePath = '';
  }

  getHomePagePath(): string {
    return this.homePath || HOME;
  }

  async askExitApp(): Promise<void> {
    if (SystemConfig.systemType === 'ios') return;
    if (await this.leaving.run(() => this.mayEndScreens('您想要退出应用吗?'))) this.leaveApp();
  }

  /**
   * True once the page is on the given path again, false after 30 s, nothing while another check runs. Takes the
   * whole path of the address as well as the router's path, which leaves out the folder of the application page.
   */
  async checkIsOnSelfPath(path: string): Promise<boolean | undefined> {
    if (this.isCheckingPath) return undefined;
    this.isCheckingPath = true;
    const end = Date.now() + LONGEST_PATH_CHECK;
    try {
      while (location.pathname !== path && this.location.path() !== path) {
        if (Date.now() >= end) return false;
        await new Promise((resolve) => setTimeout(resolve, PATH_CHECK_INTERVAL));
      }
      return true;
    } finally {
      this.isCheckingPath = false;
    }
  }

  /** A browser tab has no app to leave: it goes back to the page before. Where there is none, the device answers. */
  private leaveApp(): void {
    if (ports.device()?.type !== 'browser') {
      ports.device()?.exitApp();
      return;
    }
    const timer = setTimeout(() => ports.device()?.exitApp(), LONGEST_LEAVING);
    addEventListener('pagehide', () => clearTimeout(timer), { once: true });
    BackPress.Instance.leavePage();
  }

  private findRule(url: string): BackRule {
    const isLogin = this.router.getCurrentNavigation()?.extras.state?.['root'] === true;
    if (isLogin) return { key: 'root' };
    const rule = Road.findRule(url);
    if (!rule) console.warn(`当前页面=${StringUtil.withoutQuery(url)}，未配置返回路径`);
    return rule ?? { key: 'goback' };
  }

  private pressAgain(): void {
    const { isPressedAgain } = this;
    this.isPressedAgain = false;
    if (isPressedAgain) NavigationTaskQueue.Instance.onBackPress();
  }

  private onHistoryStateChanged(cmd: string, state: HistoryState): void {
    const key = cmd.trim();
    if (!isBackRuleKey(key)) return;
    Road.current.clearAhead(this.location.path());
    const isFormWaiting = Road.current.isFormWaiting(Road.current.wayBack.at(-1)?.url ?? '');
    if (key === 'root' && !isFormWaiting) return void this.askExitApp();
    this.gobackPage(state, key === 'goback-removesnaps');
  }

  private gobackPage(state: HistoryState, isSnapshotDropped: boolean): void {
    const here = this.location.path();
    const { goBackUrl } = state;
    const next = Road.current.wayBack.at(-1)?.url;
    const url = [next, goBackUrl].map((one) => one?.trim()).find((one) => one && one !== here);
    // The home page would ask a guest to log in, which is what he has just turned down.
    if (!url && LOGIN_URLS.includes(here)) return void this.askExitApp();
    const home = this.getHomePagePath();
    Road.current.stepBack();
    const snapshotKey = state.snapshotKey?.trim();
    if (isSnapshotDropped && snapshotKey) PageReuseStrategy.deleteCurRouteSnapshotByKey(snapshotKey);
    NavigationTaskQueue.Instance.navigateByUrl(url ?? (home === here ? HOME : home), { replaceUrl: true });
  }

  private onHistoryStateChangedError(): void {
    NavigationTaskQueue.Instance.navigateByUrl(this.getHomePagePath());
  }
}

/**
 * A question about everything that is open makes sense over every screen. What makes it needless answers it, also once it
 * has gone with the screens.
 */
function ask<Other = never>(
  text: string,
  no: string,
  yes: string,
  needless?: Promise<Other>,
): Promise<boolean | Other> {
  return new Promise((resolve) => {
    const answer = (isWanted: boolean) => () => resolve(isWanted);
    const buttons = [
      { text: no, onClick: answer(false) },
      { text: yes, bold: true, onClick: answer(true) },
    ];
    const onDismiss = answer(false);
    const onScreenLeft = needless ? () => {} : onDismiss;
    const question = ports.ui?.modal({ text, buttons, onDismiss, onScreenLeft, isLasting: true });
    void needless?.then((other) => {
      resolve(other);
      if (question) ports.ui?.closeModal(question);
    });
  });
}
