import { DestroyRef, Directive, ElementRef, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, type Navigation, NavigationEnd, Router } from '@angular/router';
import type { Subscription } from 'rxjs';
import type { AuthManager } from '../account/auth-manager';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { WechatHelper } from '../device/wechat-helper';
import { WechatShell } from '../device/wechat-shell';
import { AppService } from '../navigation/app.service';
import { BACK } from '../navigation/back-rules';
import { FormLife } from '../navigation/form-life';
import type { Mission, MissionName } from '../navigation/missions';
import { NavigationTaskQueue } from '../navigation/navigation-task-queue';
import { WAY_BACK } from '../navigation/page-navigate.service';
import { PageReuseStrategy } from '../navigation/page-reuse-strategy';
import { Road } from '../navigation/road';
import type { ShareInfo } from './share-helper';
import { toNextRendering } from './shown-again';

export interface PageConfig {
  /** The screen sets its own share inside WeChat. */
  customShareInfo?: boolean;
}

/** What every screen is made of: its services, its way back, and what WeChat shares of it. */
@Directive()
export abstract class PageBase {
  readonly PageBaseType: 'BASE' | 'DETAIL' | 'LIST' = 'BASE';
  readonly el = inject<ElementRef<HTMLElement>>(ElementRef);
  readonly appService = inject(AppService);
  readonly router = inject(Router);
  readonly route = inject(ActivatedRoute);
  /** The page code, by which a list knows its tab. Some screens share theirs with a twin: nothing may be kept under it. */
  readonly pageName: string;
  readonly isEnableTest: boolean = false;
  readonly config: PageConfig | null = null;
  /** The screen itself started going back, so nobody needs to ask it whether it may be left. */
  isTriggerByManualCall = false;
  /** Of what the user writes here. */
  readonly life = new FormLife(() => this.getDraft());
  protected readonly destroyRef = inject(DestroyRef);
  protected readonly injector = inject(Injector);
  private comeback: Subscription | null = null;
  private ownShare: ShareInfo | null = null;

  constructor(pageName: string, config: PageConfig | null = null) {
    this.pageName = pageName;
    if (pageName.includes('template')) {
      alert('需变更构造函数中的：页面编码，应当全应用唯一，不超过15个字符');
      return;
    }
    this.isEnableTest = SystemConfig.isEnableTest;
    this.config = config;
    const { data } = this.route.snapshot;
    if (data?.[BACK]?.isForm) this.destroyRef.onDestroy(Road.current.write(this.url, this.life));
    this.setDefaultShareShareInfo();
    this.setBgColor();
  }

  /** The one sign-in with outside accounts; none before the start-up has made it. */
  get AuthMangerInstance(): AuthManager | null {
    return ports.auth;
  }

  /** None before the start-up has made the sign-in. */
  getIsLocalLogin(): boolean | null {
    return ports.auth && Number(ports.login?.getLoginUserUNID()) > 0;
  }

  protected get url(): string {
    return PageReuseStrategy.getUrl(this.route.snapshot);
  }

  /**
   * What the user calls the record that the screen is about. One that is opened from another screen is about the same
   * record, until it has read its own.
   */
  readonly subject = signal<string>(this.findNavigation()?.extras.state?.['subject'] ?? '');

  /** The one that leads here. After a reload the first screen is made when it is over. */
  private findNavigation(): Navigation | null {
    return this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
  }

  /** Tells the screen from others with the same heading. */
  get fullTitle(): string {
    const heading = this.el.nativeElement.querySelector('h1')?.textContent?.trim();
    return [heading, this.subject()].filter(Boolean).join(' ');
  }

  /** Whoever has gone on meanwhile reads what is meant. */
  about(text: string): string {
    return this.isLeft ? [this.fullTitle, text].filter(Boolean).join('：') : text;
  }

  tell(text: string): void {
    ports.ui?.alert(this.about(text));
  }

  toast(text: string): void {
    ports.ui?.toast(this.about(text));
  }

  /** All that somebody has written here. A form that holds more than its inputs says so. */
  protected getDraft(): unknown {
    const fields = this.el.nativeElement.querySelectorAll<HTMLInputElement>('input, textarea, select');
    return Array.from(fields, ({ type, checked, value }) => (/^(checkbox|radio)$/.test(type) ? checked : value));
  }

  /** Another screen is shown, or about to be. What this one still hears must neither move nor disturb the user. */
  get isLeft(): boolean {
    return !this.el.nativeElement.isConnected || this.appService.PageNavigate.isLeaving;
  }

  /**
   * Bound to the back buttons, and called when a form is done; a screen that has been left doesn't go back once more.
   * A screen that overrides it either leaves by itself or calls this one.
   */
  onGoBack(manual = true): boolean {
    if (manual && this.isLeft) return true;
    this.isTriggerByManualCall = manual;
    if (manual) this.appService.goBack();
    return true;
  }

  /** For a screen whose way back is always the same. */
  protected goBackTo(url: string): void {
    if (!this.isLeft) this.navigateByUrl(url, { info: WAY_BACK });
  }

  /**
   * Opens another screen, from which back returns to this one: `openPage('/purchase-bill/detail', bill.Id)`. Each value
   * is one part of the path and may be any text, or empty. Without values the address may be any.
   */
  openPage(path: string, ...values: unknown[]): void {
    if (!this.isLeft) this.appService.openPageAbout(this.subject(), path, ...values);
  }

  /** The back key is about to leave the screen: false keeps it. */
  onRoutLeave(): boolean {
    return this.onPageLeave() && this.onGoBack(false) !== false;
  }

  onPageLeave(): boolean {
    return true;
  }

  /** Hears a mission as long as the screen lives, also while it is kept behind another one. */
  protected onMission<Name extends MissionName>(commond: Name, handler: (mission: Mission<Name>) => void): void {
    const { key } = this.appService.subscribeMission((mission) => {
      if (mission.commond === commond) handler(mission as Mission<Name>);
    });
    this.destroyRef.onDestroy(() => this.appService.removeSubscribeByKey(key));
  }

  /** For what went wrong behind another screen, where nobody was told of it. */
  protected whenSeenAgain(act: () => void): void {
    if (this.comeback) this.comeback.unsubscribe();
    else this.destroyRef.onDestroy(() => this.comeback?.unsubscribe());
    const check = () => {
      if (comeback.closed || this.isLeft) return;
      comeback.unsubscribe();
      act();
    };
    const checkOnceRendered = toNextRendering(this.injector, check);
    const comeback = this.router.events.subscribe((event) => event instanceof NavigationEnd && checkOnceRendered());
    this.comeback = comeback;
  }

  /** Why something wasn't saved. Whoever has gone on meanwhile reads which form it was, and is led back to it. */
  tellRefused(text: string): void {
    const { url, fullTitle: title } = this;
    if (!this.isLeft || !Road.current.isFormWaiting(url)) return this.tell(text);
    const onClick = () => {
      this.appService.addCurPagePathToBackUrl();
      this.navigateByUrl(url);
    };
    const buttons = [{ text: '稍后处理' }, { text: '返回修改', bold: true, onClick }];
    ports.ui?.modal({ title, text, buttons, isLasting: true });
  }

  /**
   * The next visit begins with an empty form, also when this one was left while it was being saved. If it is gone
   * already, what is kept there is another one.
   */
  protected dropKept(): void {
    if (this.el.nativeElement.isConnected) PageReuseStrategy.deleteCurRouteSnapshot(this.route);
    else if (!this.destroyRef.destroyed)
      PageReuseStrategy.deleteSameKeyRouteSnapshot(PageReuseStrategy.getSnapshotKey(this.route.snapshot));
  }

  /** A part of the route's address; the empty text for none. */
  protected getRouteParam(name: string): string {
    return this.appService.getParamValue(this.route.snapshot.params[name]);
  }

  navigate(commands: unknown[], extras?: object): void {
    NavigationTaskQueue.Instance.navigate(commands, extras);
  }

  navigateByUrl(url: string, extras?: object): void {
    NavigationTaskQueue.Instance.navigateByUrl(url, extras);
  }

  /** Calls back once the script kit around the page is ready, or has failed. */
  bindThirdPartAfterInitCompleted(callback?: (() => void) | null, pageUrl?: string): void {
    if (!callback) return;
    console.log('bindThirdPartAfterInitCompleted');
    if (this.getIsKitReady()) callback.call(this);
    else void WechatHelper.Instance.initWeChatJSDK(callback, this, pageUrl);
  }

  protected getIsKitReady(): boolean {
    return SystemConfig.isWeComApp && WechatShell.Instance.getIsInWeCom();
  }

  /** Inside WeChat every screen shares the directory of traders, unless it sets its own share. */
  setDefaultShareShareInfo(): void {
    if (this.config?.customShareInfo || !WechatHelper.Instance.getIsInWechat()) return;
    this.bindThirdPartAfterInitCompleted(() => this.doSetDefaultShareUrl());
  }

  doSetDefaultShareUrl(): void {
    this.shareInWechat({
      sharePageType: 'YellowPage',
      title: '商友名录',
      description: '钢贸圈内人聚集地',
      shareLinkUrl: `${SystemConfig.webRoot}/home/p2addnewfriend`,
      isPermanent: true,
      isNotNeedTempShareLinkUrl: true,
    });
  }

  /** What WeChat's own menu shares of this screen, now and each time the user comes back to it. */
  protected shareInWechat(info: ShareInfo): void {
    const isFirst = this.ownShare === null;
    this.ownShare = info;
    void this.renewShare();
    if (!isFirst) return;
    this.router.events
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((event) => event instanceof NavigationEnd && void this.renewShare());
  }

  private async renewShare(): Promise<void> {
    // Outside WeChat no first screen waits for this script. Without it WeChat shares the page's own address.
    const script = await import('./share-helper').catch(() => null);
    const isShown = this.router.url === this.url;
    if (script && isShown && this.ownShare) await new script.ShareHelper().setShareInfo(this.ownShare);
  }

  onUserPhotoLoadError(event: Event): void {
    this.appService.onUserPhotoLoadError(event);
  }

  setBgColor(): void {
    document.body.classList.remove('pagewhite', 'pagegrey');
  }
}
