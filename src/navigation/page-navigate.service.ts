import { Location } from '@angular/common';
import { ApplicationRef, Injectable, inject, signal } from '@angular/core';
import { type ActivatedRoute, Router } from '@angular/router';
import { GlobalPrompt } from '../core/global-prompt';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import { type BackRule, isBackRuleKey, readBackRules } from './back-rules';
import { BackPress } from './back-press';
import { type HistoryState, LOGIN_URLS, NavigationTaskQueue } from './navigation-task-queue';
import { PageReuseStrategy } from './page-reuse-strategy';

/** A screen that asked to be returned to. */
export interface GobackData {
  key: string;
  url: string;
}

const HOME = '/loginsuc';
const PATH_CHECK_INTERVAL = 100;
const LONGEST_PATH_CHECK = 30_000;
const LONGEST_LEAVING = 500;
/** An answer that comes within this time needs no words. */
const SHORT_WAIT = 300;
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
  private backStack: GobackData[] = [];
  private isAskingExitApp = false;
  private isCheckingPath = false;
  private homePath = '';
  /** What a back press has taken, until the next screen shows. */
  private leaving: { target?: GobackData } | null = null;
  /** Where the user was when his login ended, and his way back from there. */
  private interrupted: { url: string; wayBack: GobackData[] } | null = null;
  private isPressedAgain = false;
  /** The shown screen has said where the next one leads back to. */
  private isRemembered = false;
  /** A screen that goes back by itself takes the entry out and opens its address. */
  private removedUrl: string | null = null;

  /** The screen shown was reached by a step back, and not opened. */
  isBackStep = false;

  /** A back press has been taken, and the next screen isn't there yet. */
  get isLeaving(): boolean {
    return this.leaving !== null;
  }

  /**
   * Asks before something that ends all screens: a logout, another company, the end of the app. Without a question of its
   * own it asks only when something would be lost. What is being sent comes to its end first, and who reads that it was
   * refused stays.
   */
  async mayEndScreens(question: string, isAlwaysAsked = true): Promise<boolean> {
    const loss = PageReuseStrategy.isAnythingBegun ? '\n正在填写的内容将不会保留。' : '';
    const isWanted = !(isAlwaysAsked || loss) || (await ask(question + loss, '取消', '确定'));
    return isWanted && this.waitForWorks();
  }

  private async waitForWorks(): Promise<boolean> {
    if (!Visit.current.isBusy) return true;
    const ended = Visit.current.settled().then(() => true);
    if (!(await Promise.race([ended, Utility.sleep(SHORT_WAIT)]))) {
      const isGivenUp = ask(STILL_SENDING, '取消', '不再等待', ended);
      const end = await Promise.race([ended.then(() => null), isGivenUp]);
      if (end !== null) return end;
    }
    return ports.ui?.openModals().length === 0;
  }

  /** The visit is over, and with it all its screens: the one that is shown, what lies over it, the kept ones, the way back. */
  endScreens(): void {
    ports.ui?.closeAll();
    GlobalPrompt.Instance.close();
    this.screens.set([]);
    this.application.tick();
    PageReuseStrategy.deleteRouteSnapshotALL();
    this.backStack = [];
    this.leaving = null;
  }

  /** The first screen of the next visit; without an address the one of the last, made anew. */
  beginScreens(url = this.router.url): void {
    if (url === this.router.url) this.showScreens();
    else NavigationTaskQueue.Instance.navigateByUrl(url);
  }

  private showScreens(): void {
    if (this.screens().length === 0) this.screens.set([{}]);
  }

  /** The login screens come in between: what is kept and the way back wait until `endInterruption`. */
  interrupt(): void {
    this.interrupted = { url: this.router.url, wayBack: this.backStack };
  }

  /** Answers where the user was, if he wants to go on there. */
  endInterruption(isResumed: boolean): string | null {
    const { interrupted } = this;
    if (interrupted) this.backStack = isResumed ? interrupted.wayBack : [];
    if (!isResumed) this.interrupted = null;
    return interrupted?.url ?? null;
  }

  /** Called before any screen exists: the queue has to ask this service first. */
  init(): void {
    NavigationTaskQueue.Instance.addHistoryStateChangedHandler({
      id: this.id,
      handler: (_id, cmd, state) => this.onHistoryStateChanged(cmd, state),
      error: () => this.onHistoryStateChangedError(),
    });
    // In pickers and panels, too, which lie outside the screen's own element.
    const note = () => {
      const { url } = this.router;
      if (this.getRule(url)?.isForm) PageReuseStrategy.markBegun(url);
    };
    for (const type of ['pointerup', 'keydown', 'input']) document.addEventListener(type, note, true);
  }

  /** After a reload the way back is what it was before. */
  restore(wayBack: unknown[]): void {
    this.backStack = wayBack as GobackData[];
  }

  /** The back key, once no dialog is open. While another screen loads it gives that up; the next press goes back. */
  onBackPress(): void {
    if (this.screens().length === 0) return;
    const navigation = this.router.getCurrentNavigation();
    if (this.leaving) this.isPressedAgain = true;
    else if (!navigation) NavigationTaskQueue.Instance.onBackPress();
    else if (this.router.navigated) navigation.abort();
  }

  /** Details and empty forms open fresh, also when they were left by another way than back. */
  onNavigationStart(url: string): void {
    const isOnWayBack =
      this.leaving || url === this.interrupted?.url || this.backStack.some((entry) => entry.url === url);
    if (!isOnWayBack && this.opensFresh(url)) PageReuseStrategy.dropKept(url);
  }

  /** `newUrl` is the URL shown, after redirects. */
  onNavigationEnd(previousUrl: string, newUrl: string, route: ActivatedRoute): void {
    // Opening the screen that back would lead to is a step back.
    const isBack = this.leaving !== null || newUrl === this.removedUrl;
    this.isBackStep = isBack || (!this.isRemembered && this.backStack.at(-1)?.url === newUrl);
    const { isRemembered } = this;
    this.showScreens();
    this.leaving = null;
    this.removedUrl = null;
    this.isRemembered = false;
    if (newUrl === this.interrupted?.url) this.interrupted = null;
    if (newUrl && newUrl !== previousUrl) {
      const url = newUrl.includes('/') ? newUrl.trim() : '/' + newUrl.trim();
      const rule = this.findRule(url);
      if (rule.key === 'root') this.leaveNothingBehind(previousUrl, url, isBack);
      else if (!isBack && !isRemembered) this.rememberOpener(previousUrl, url, rule.goBackUrl);
      const snapshotKey = PageReuseStrategy.getSnapshotKeyByRoute(route);
      const state: Partial<HistoryState> = { snapshotKey, goBackUrl: rule.goBackUrl };
      NavigationTaskQueue.Instance.pushHistory(rule.key, this.id, 'pagejump', state);
      BackPress.Instance.onScreenShown(this.backStack);
    }
    this.pressAgain();
  }

  /** The screen that a back press was to leave is still there, so the next one has to find everything as it was. */
  onNavigationFailed(): void {
    if (!this.leaving) return;
    const { target } = this.leaving;
    this.leaving = null;
    if (target) this.backStack.push(target);
    PageReuseStrategy.keepCurRouteSnapshot();
    this.pressAgain();
  }

  /** Screens call this just before they open another one. */
  addGobackUrl(url: string, key = StringUtil.random()): GobackData | null {
    this.isRemembered = true;
    if (this.backStack.at(-1)?.url === url) return null;
    const entry = { key, url };
    this.backStack.push(entry);
    return entry;
  }

  getLastGobackData(): GobackData | null {
    const last = this.backStack.at(-1);
    return last?.url ? last : null;
  }

  removeGobackData(key: string): void {
    const index = this.backStack.map((entry) => entry.key).lastIndexOf(key);
    if (index >= 0) this.removedUrl = this.backStack.splice(index, 1)[0].url;
  }

  /** No step back leads to this screen any more. */
  forgetWayTo(url: string): void {
    this.backStack = this.backStack.filter((entry) => entry.url !== url);
  }

  clearAllGobackUrl(): void {
    this.backStack = [];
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
    if (SystemConfig.systemType === 'ios' || this.isAskingExitApp) return;
    this.isAskingExitApp = true;
    const mayEnd = await this.mayEndScreens('您想要退出应用吗?');
    this.isAskingExitApp = false;
    if (mayEnd) this.leaveApp();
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

  private getRule(url: string): BackRule | undefined {
    return this.rules.find(([address]) => address.test(url))?.[1];
  }

  private findRule(url: string): BackRule {
    const isLogin = this.router.getCurrentNavigation()?.extras.state?.['root'] === true;
    if (isLogin) return { key: 'root' };
    const rule = this.getRule(url);
    if (!rule) console.warn(`当前页面=${StringUtil.withoutQuery(url)}，未配置返回路径`);
    return rule ?? { key: 'goback' };
  }

  /**
   * From a root screen there is no way back to the details before it, but to the form from which a notification has led
   * the user away.
   */
  private leaveNothingBehind(previousUrl: string, url: string, isBack: boolean): void {
    const road = [...this.backStack];
    const isStepBack = isBack || road.at(-1)?.url === url;
    if (!isStepBack) road.push({ key: StringUtil.random(), url: previousUrl });
    else if (!isBack) road.pop();
    const isFromTab = !isStepBack && this.getRule(previousUrl)?.key === 'root';
    const begun = road.map((entry) => PageReuseStrategy.isBegun(entry.url));
    this.backStack = this.interrupted || isFromTab ? [] : road.slice(0, begun.lastIndexOf(true) + 1);
    if (!this.interrupted) PageReuseStrategy.dropKept((kept) => this.opensFresh(kept));
  }

  private opensFresh(url: string): boolean {
    return this.getRule(url)?.key === 'goback-removesnaps' && !PageReuseStrategy.isBegun(url);
  }

  /** A step back leads to a form that has been begun. */
  private isFormWaiting(): boolean {
    return PageReuseStrategy.isBegun(this.backStack.at(-1)?.url ?? '');
  }

  /** For screens that were opened without a word about the way back. */
  private rememberOpener(previousUrl: string, url: string, fixedUrl?: string): void {
    // Opening a screen that back would lead to is a way back, as after a bill that was changed.
    const index = this.backStack.map((entry) => entry.url).lastIndexOf(url);
    if (index >= 0) {
      this.backStack = this.backStack.slice(0, index);
      return;
    }
    const { trigger, extras } = this.router.getCurrentNavigation() ?? {};
    const isReplaced = trigger === 'imperative' && extras?.replaceUrl;
    // A screen that isn't kept has been finished with.
    const opener = fixedUrl ?? (PageReuseStrategy.isKept(previousUrl) ? previousUrl : null);
    if (previousUrl && !isReplaced && opener) this.backStack.push({ key: StringUtil.random(), url: opener });
  }

  private pressAgain(): void {
    const { isPressedAgain } = this;
    this.isPressedAgain = false;
    if (isPressedAgain) NavigationTaskQueue.Instance.onBackPress();
  }

  private onHistoryStateChanged(cmd: string, state: HistoryState): void {
    const key = cmd.trim();
    if (!isBackRuleKey(key)) return;
    // What this screen has opened was never shown.
    while (this.backStack.at(-1)?.url === this.location.path()) this.backStack.pop();
    if (key === 'root' && !this.isFormWaiting()) {
      void this.askExitApp();
      return;
    }
    this.gobackPage(state, key === 'goback-removesnaps');
  }

  private gobackPage(state: HistoryState, isSnapshotDropped: boolean): void {
    const here = this.location.path();
    const target = this.backStack.pop();
    const url = [target?.url, state.goBackUrl].map((one) => one?.trim()).find((one) => one && one !== here);
    // The home page would ask a guest to log in, which is what he has just turned down.
    if (!url && LOGIN_URLS.includes(here)) return void this.askExitApp();
    const home = this.getHomePagePath();
    this.leaving = { target };
    const snapshotKey = state.snapshotKey?.trim();
    if (isSnapshotDropped && snapshotKey) PageReuseStrategy.deleteCurRouteSnapshotByKey(snapshotKey);
    NavigationTaskQueue.Instance.navigateByUrl(url ?? (home === here ? HOME : home), { replaceUrl: true });
  }

  private onHistoryStateChangedError(): void {
    NavigationTaskQueue.Instance.navigateByUrl(this.getHomePagePath());
  }
}

/** A question about everything that is open makes sense over every screen. It goes by itself when it has become needless. */
function ask(text: string, no: string, yes: string, needless?: Promise<unknown>): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (isWanted: boolean) => () => resolve(isWanted);
    const buttons = [
      { text: no, onClick: answer(false) },
      { text: yes, bold: true, onClick: answer(true) },
    ];
    const question = ports.ui?.modal({ text, buttons, onDismiss: answer(false), isLasting: true });
    void needless?.then(() => question && ports.ui?.closeModal(question));
  });
}
