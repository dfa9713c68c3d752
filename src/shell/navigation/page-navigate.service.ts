import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import type { ActivatedRoute } from '@angular/router';
import { ports } from '../../core/ports';
import { SystemConfig } from '../../core/system-config';
import { StringUtil } from '../../utility/string-util';
import { findBackRule, isBackRuleKey } from './back-rules';
import { type HistoryState, NavigationTaskQueue } from './navigation-task-queue';
import { PageReuseStrategy } from './page-reuse-strategy';

/** A screen that asked to be returned to. */
export interface GobackData {
  key: string;
  url: string;
}

const PATH_CHECK_INTERVAL = 100;
const LONGEST_PATH_CHECK = 30_000;

/** Decides where the back key leads from each screen. */
@Injectable({ providedIn: 'root' })
export class PageNavigateService {
  private readonly location = inject(Location);
  private readonly id = 'pageB785';
  private backStack: GobackData[] = [];
  private isAskingExitApp = false;
  private isCheckingPath = false;
  private homePath = '';
  /** What a back press has taken, until the next screen shows. */
  private leaving: { state: HistoryState; target: GobackData | null } | null = null;

  /** A back press has been taken, and the next screen isn't there yet. */
  get isLeaving(): boolean {
    return this.leaving !== null;
  }

  /** Called before any screen exists: the queue has to ask this service first. */
  init(): void {
    NavigationTaskQueue.Instance.addHistoryStateChangedHandler({
      id: this.id,
      handler: (_id, cmd, state) => this.onHistoryStateChanged(cmd, state),
      error: () => this.onHistoryStateChangedError(),
    });
  }

  /** `newUrl` is the URL asked for: after a login the market tab gets no entry of its own. */
  onNavigationEnd(previousUrl: string, newUrl: string, route: ActivatedRoute): void {
    this.leaving = null;
    if (!newUrl || newUrl === previousUrl) return;
    const url = newUrl.includes('/') ? newUrl.trim() : '/' + newUrl.trim();
    const rule = findBackRule(url);
    if (!rule) {
      console.warn(`当前页面=${StringUtil.withoutQuery(url)}，未配置返回路径`);
      return;
    }
    const state: Partial<HistoryState> = { snapshotKey: PageReuseStrategy.getSnapshotKeyByRoute(route) };
    if (rule.key === 'root') this.clearAllGobackUrl();
    else state.goBackUrl = rule.goBackUrl;
    NavigationTaskQueue.Instance.pushHistory(rule.key, this.id, 'pagejump', state);
  }

  /** The screen that a back press was to leave is still there, so the next one has to find everything as it was. */
  onNavigationFailed(): void {
    if (!this.leaving) return;
    const { state, target } = this.leaving;
    this.leaving = null;
    if (target) this.backStack.push(target);
    PageReuseStrategy.keepCurRouteSnapshot();
    NavigationTaskQueue.Instance.pushHistory(state.cmd, this.id, 'pagejump', state);
  }

  /** Screens call this just before they open another one. */
  addGobackUrl(url: string, key = StringUtil.random()): GobackData | null {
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
    if (index >= 0) this.backStack.splice(index, 1);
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

  getHomePagePath(): string {
    return this.homePath || '/loginsuc';
  }

  askExitApp(): void {
    if (SystemConfig.systemType === 'ios' || this.isAskingExitApp) return;
    this.isAskingExitApp = true;
    ports.ui?.confirm(
      '您想要退出应用吗?',
      () => {
        this.isAskingExitApp = false;
        ports.device()?.exitApp();
      },
      () => (this.isAskingExitApp = false),
    );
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

  private onHistoryStateChanged(cmd: string, state: HistoryState): void {
    const key = cmd.trim();
    if (!isBackRuleKey(key)) return;
    if (key === 'root') {
      this.isAskingExitApp = false;
      this.askExitApp();
      NavigationTaskQueue.Instance.pushHistory('root', this.id, 'pagejump');
      return;
    }
    this.gobackPage(state, key === 'goback-removesnaps');
  }

  private gobackPage(state: HistoryState, isSnapshotDropped: boolean): void {
    // What this screen has opened was never shown, or was left without a rule of ours.
    if (this.getLastGobackData()?.url === this.location.path()) this.backStack.pop();
    const target = this.getLastGobackData();
    if (target) this.removeGobackData(target.key);
    this.leaving = { state, target };
    const snapshotKey = state.snapshotKey?.trim();
    if (isSnapshotDropped && snapshotKey) PageReuseStrategy.deleteCurRouteSnapshotByKey(snapshotKey);
    const url = (target?.url ?? state.goBackUrl)?.trim() || this.getHomePagePath();
    NavigationTaskQueue.Instance.navigateByUrl(url, { replaceUrl: true });
  }

  private onHistoryStateChangedError(): void {
    NavigationTaskQueue.Instance.navigateByUrl(this.getHomePagePath());
  }
}
