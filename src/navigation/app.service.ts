import { Location } from '@angular/common';
import { inject, Injectable, InjectionToken, Injector } from '@angular/core';
import { first, Subject, Subscription } from 'rxjs';
import type { LoginState } from '../core/account.types';
import { DEFAULT_USER_PHOTO } from '../core/default-user-photo';
import type { MsgSummaryItem } from '../core/msg-summary-item';
import { ports } from '../core/ports';
import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { TranslateService } from '../core/translate.service';
import { Visit } from '../core/visit';
import { StringUtil } from '../utility/string-util';
import { Utility } from '../utility/utility';
import type { MsgPushService } from '../workbench/msg-push.service';
import { AppEvents } from './app-events';
import type { Mission } from './missions';
import { NavigationTaskQueue } from './navigation-task-queue';
import { PageNavigateService } from './page-navigate.service';
import type { GobackData } from './road';
import { TempShare } from './temp-share';

/** It knows where each message leads, and so stands above. The shell provides it. */
export const MSG_PUSH = new InjectionToken<MsgPushService>('MsgPushService');

const SUMMARY_INTERVAL_MS = 300000;
const SUMMARY_LIFETIME_S = 180;

/** The unread messages of a visit. */
interface SummaryState {
  held: MsgSummaryItem[] | null;
  request: Promise<MsgSummaryItem[] | null> | null;
  lastRun: number;
  /** The run that brought what is held. */
  heldRun: number;
}

/** The frame of the app hears these whatever company is open. */
const KEPT_ON_COMPANY_CHANGE = ['companychanged', 'footerchanged', 'themechanged'];

export type OaListType = 'pending' | 'completed' | 'all';

/** What every screen holds: notices, records for the next screen, the way back, and the unread messages. */
@Injectable({ providedIn: 'root' })
export class AppService extends TempShare {
  /** The last chosen tab of the trade screens. */
  tradeTabName = '';

  readonly PageNavigate = inject(PageNavigateService);
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  private readonly translate = inject(TranslateService);

  private readonly missions = new Subject<Mission>();
  private readonly subscribeMissionList = new Map<string, Subscription[]>();
  private readonly access = new Subject<{ state: LoginState; isForced: boolean }>();
  private accessWaiting = new Subscription();
  private readonly summary = Visit.own<SummaryState>(() => ({ held: null, request: null, lastRun: 0, heldRun: 0 }));
  private summaryTimer: ReturnType<typeof setInterval> | null = null;
  private readonly oaListSearchKey: Record<OaListType, string> = { pending: '', completed: '', all: '' };
  private pushRegistrationId: string | null = null;
  private reportCarBillDetailData: unknown = null;

  get MsgPush(): MsgPushService {
    return this.injector.get(MSG_PUSH);
  }

  /** Reaches the present subscribers at once, in the order of their subscription; later ones never hear of it. */
  announceMission(mission: Mission): void {
    this.missions.next(mission);
  }

  subscribeMission(
    handler: (mission: Mission) => void,
    key: string = StringUtil.random(),
    replace = false,
  ): { key: string; subscribe: Subscription } {
    if (replace) this.removeSubscribeByKey(key);
    const subscribe = this.missions.subscribe(handler);
    // Some screens end their subscription themselves; the frame's keys would gather such ones for ever.
    const alive = (this.subscribeMissionList.get(key) ?? []).filter((one) => !one.closed);
    this.subscribeMissionList.set(key, [...alive, subscribe]);
    return { key, subscribe };
  }

  removeSubscribeByKey(key: string): void {
    try {
      this.subscribeMissionList.get(key)?.forEach((subscription) => subscription.unsubscribe());
      this.subscribeMissionList.delete(key);
    } catch (error) {
      console.error('移除任务订阅发生异常', error);
    }
  }

  removeSubscribeOnChangeCompany(): void {
    for (const key of [...this.subscribeMissionList.keys()]) {
      if (!KEPT_ON_COMPANY_CHANGE.includes(key)) this.removeSubscribeByKey(key);
    }
  }

  /** The next user must not set off what the screens of the last one were waiting for. */
  removeSubscribeOnLoginOut(): void {
    for (const key of [...this.subscribeMissionList.keys()]) this.removeSubscribeByKey(key);
    this.accessWaiting.unsubscribe();
    this.accessWaiting = new Subscription();
  }

  /** For customised builds, which name their own notices: it is announced as a mission. */
  sendMessage(message: unknown, subjectName = 'default'): void {
    this.missions.next({ commond: subjectName, data: message } as Mission);
  }

  navigate(commands: unknown[], extras?: object): void {
    NavigationTaskQueue.Instance.navigate(commands, extras);
  }

  navigateByUrl(url: string, extras?: object): void {
    console.log(`[app.service]url=${StringUtil.withoutQuery(url)}`);
    NavigationTaskQueue.Instance.navigateByUrl(url, extras);
  }

  /** The current path, named outlets included. */
  getPageNavigatePath(): string {
    return this.location.path();
  }

  /** For a screen that opens another one: the back key then returns to it. */
  addCurPagePathToBackUrl(): GobackData | null {
    return this.addPagePathToBackUrl(this.getPageNavigatePath());
  }

  addPagePathToBackUrl(path: string): GobackData | null {
    return this.PageNavigate.addGobackUrl(path);
  }

  goBack(): void {
    this.PageNavigate.goBack();
  }

  /**
   * Opens another screen, from which back returns to this one: `openPage('/purchase-bill/detail', bill.Id)`. The values
   * may be any text, and empty.
   */
  openPage(path: string, ...values: unknown[]): void {
    this.openPageAbout('', path, ...values);
  }

  /** The same for a screen that begins with what the user calls its record. */
  openPageAbout(subject: string, path: string, ...values: unknown[]): void {
    const url = [path, ...values.map((value) => toUrlSegment(this.setParamValue(value)))].join('/');
    this.addCurPagePathToBackUrl();
    this.navigateByUrl(url, { state: { subject } });
  }

  /** A route can't carry an empty parameter, so the text "null" stands for it. */
  setParamValue<T>(value: T, placeholder = 'null'): T | string {
    return value == null || String(value).trim() === '' ? placeholder : value;
  }

  getParamValue(value: string | null | undefined): string {
    return value == null || value === 'null' ? '' : value.trim();
  }

  /**
   * The unread messages by type; the held ones unless forced. None when the server wasn't heard: then what is held and
   * shown stays.
   */
  async freshMsgSummary(force: boolean, announce: boolean, tiggerBy: string): Promise<MsgSummaryItem[] | null> {
    if (!SystemConfig.isNeedLoadUserNewMessage) return null;
    const state = this.summary.value;
    if (force === false && state.held) return Utility.deepCopy(state.held);
    if (!ports.messages?.isReady) return [];

    const run = ++state.lastRun;
    const request = (!force && state.request) || ports.messages.searchMsgRecordSummary(force, SUMMARY_LIFETIME_S);
    state.request = request;
    const summary = await request;
    if (state.request === request) state.request = null;
    // A late answer still counts what has been read since.
    if (run < state.heldRun) return Utility.deepCopy(state.held);

    if (summary) Object.assign(state, { held: summary, heldRun: run });
    // A number that is shown already is better than none.
    if (announce && (summary || !state.held)) {
      AppEvents.Instance.announceMsgChange({ data: Utility.deepCopy(summary), tiggerBy });
    }
    return Utility.deepCopy(summary);
  }

  startTimeoutGetMsgSummary(): void {
    if (!SystemConfig.isNeedLoadUserNewMessage || this.summaryTimer !== null) return;
    this.summaryTimer = setInterval(() => void this.freshMsgSummary(true, true, 'timeoutcall'), SUMMARY_INTERVAL_MS);
    void this.freshMsgSummary(true, true, 'timeoutcallfirst');
  }

  stopTimeoutGetMsgSummary(): void {
    if (this.summaryTimer !== null) clearInterval(this.summaryTimer);
    this.summaryTimer = null;
  }

  /**
   * Checks the login and reads the rights that are missing, then calls back everybody who waits for them. Whoever wants
   * all of them anew (`force`) hears only of such a check.
   */
  getAccess(callback: ((state: LoginState) => void) | null, context?: object | null, force = false): void {
    if (callback) {
      const answer = this.access.pipe(first(({ isForced }) => isForced || !force));
      this.accessWaiting.add(answer.subscribe(({ state }) => callback.call(context, state)));
    }
    const checked = ports.login?.getIsLoginByBeforeLoadNeedAuthData((state) => {
      if (state?.isLogin) this.access.next({ state, isForced: force });
    }, force);
    if (callback && checked) void ports.ui?.busy(checked);
  }

  /** An address that opens the given web page already signed in. It holds the login token: keep it out of logs. */
  getWinOpenBridgeUrlWithLogin(url: string): string | null {
    const login = ports.login?.getLoginInfo();
    const urlCreator = RemoteContext.Instance.UrlCreator;
    const target = url?.trim();
    if (!login?.UserCode || !login.UserContext?.UserUnid || !urlCreator || !isWebAddress(target)) return null;
    const jump = encodeURIComponent(Utility.fixURL(target, SystemConfig.isUseHttps));
    const page = `${urlCreator.GetHost('mobile')}/Proxy/${SystemConfig.loginBridgePage}`;
    return Utility.compleURL(`${page}?tk=${encodeURIComponent(login.UserCode)}&jump=${jump}`, true);
  }

  /** Does what only the app can do. The web variant offers the app instead. */
  doInApp(act: () => void): void {
    if (SystemConfig.publishEnv !== 'h5') return act();
    this.isH5HintMessage(SystemConfig.downloadUrl + encodeURIComponent(location.href));
  }

  /** The web variant's answer to a feature that only the app has. */
  isH5HintMessage(downloadUrl: string): void {
    ports.ui?.modal({
      text: '该功能仅支持在APP端查看，请下载材驿通APP',
      buttons: [{ text: '下次再说' }, { text: '下载APP', bold: true, onClick: () => location.assign(downloadUrl) }],
    });
  }

  hideAppLoading(): void {
    const overlay = document.getElementById('waiteloading');
    if (overlay) overlay.style.display = 'none';
  }

  onUserPhotoLoadError(event: Event): void {
    const image = event.target as HTMLImageElement;
    if (image.src !== DEFAULT_USER_PHOTO) image.src = DEFAULT_USER_PHOTO;
  }

  getDefaultUserPhotoBase64(): string {
    return DEFAULT_USER_PHOTO;
  }

  outRepeatVehicleNo(text: string | null | undefined): string | null {
    return text ? [...new Set(text.replaceAll('，', ',').split(','))].join(',') : null;
  }

  /** Both "YYYY-MM-DD": true when the first is the same day or a later one. */
  compareTime(day: string, other: string): boolean {
    return day >= other;
  }

  getNowDate(): Date {
    return new Date();
  }

  deepClone<T>(value: T): T | null {
    return Utility.deepCopy(value);
  }

  getTranslateText(text: string | null | undefined): string {
    return this.translate.getTranslateText(text);
  }

  setOaListQueryKey(listType: OaListType, text: string): void {
    this.oaListSearchKey[listType] = text;
  }

  getOaListQueryKey(listType: OaListType): string {
    return this.oaListSearchKey[listType];
  }

  setPushRegistrationId(id: string | null): void {
    this.pushRegistrationId = id;
  }

  getPushRegistrationId(): string | null {
    return this.pushRegistrationId;
  }

  setReportCarBillDetailDatal(data: unknown): void {
    this.reportCarBillDetailData = data;
  }

  getReportCarBillDetailDatal<T = unknown>(): T | null {
    return this.reportCarBillDetailData as T | null;
  }
}

/** Any text as one part of an address. Round brackets would open a named outlet. */
export function toUrlSegment(value: unknown): string {
  return encodeURIComponent(String(value)).replace(/[()]/g, (bracket) => (bracket === '(' ? '%28' : '%29'));
}

/** Links come from texts that other users wrote: only web pages may be opened with a login. */
function isWebAddress(url: string | undefined): url is string {
  if (!url) return false;
  // Browsers read over blanks and control characters inside a scheme.
  const scheme = /^([^/?#]*?):/.exec(url.replace(/[\x00-\x20]/g, ''))?.[1].toLowerCase();
  return scheme === undefined || scheme === 'http' || scheme === 'https';
}
