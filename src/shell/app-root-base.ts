import { type OnInit, Directive, inject } from '@angular/core';
import { ActivatedRoute, NavigationEnd, NavigationStart, Router } from '@angular/router';
import { SystemConfig } from '../core/system-config';
import { ui } from '../framework/ui/ui';
import { NavigationTaskQueue } from './navigation/navigation-task-queue';
import { PageNavigateService } from './navigation/page-navigate.service';
import { toUrlKey } from './navigation/page-reuse-strategy';
import { ScrollMemory } from './scroll-memory';

/** Longest time for which the phone app shows its loading overlay. */
const LONGEST_OVERLAY = 5000;

/** What starts the client and stays as long as it runs: set-up, back key, scroll positions. */
@Directive({ host: { '(window:popstate)': 'onPopState($event)' } })
export abstract class AppRootBase implements OnInit {
  protected readonly router = inject(Router);
  protected readonly route = inject(ActivatedRoute);
  protected readonly pageNavigate = inject(PageNavigateService);
  private readonly scrollMemory = new ScrollMemory();
  private curPageUrl = '';

  ngOnInit(): void {
    NavigationTaskQueue.Instance.init(this.route, this.router);
    this.pageNavigate.init();
    this.initRouter();
    if (SystemConfig.systemType === 'browser') hideAppLoading();
    else setTimeout(hideAppLoading, LONGEST_OVERLAY);
  }

  /** For the roots of customised builds. */
  protected onNavigationEnd(_event: NavigationEnd, _previousUrl: string, _url: string): void {}

  protected onPopState({ state }: PopStateEvent): void {
    const queue = NavigationTaskQueue.Instance;
    const modals = queue.onHistoryPop() ?? ui.openModals();
    for (const modal of modals) ui.closeModal(modal);
    if (state) queue.onHistoryStateChange(state, this.router, this.route);
  }

  private initRouter(): void {
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.scrollMemory.read();
      if (event instanceof NavigationEnd) this.afterNavigation(event);
    });
  }

  private afterNavigation(event: NavigationEnd): void {
    const previousUrl = this.curPageUrl;
    this.scrollMemory.change(toUrlKey(previousUrl), toUrlKey(event.url));
    this.onNavigationEnd(event, previousUrl, event.url);
    this.pageNavigate.onNavigationEnd(previousUrl, event.url, this.route);
    this.curPageUrl = event.url;
  }
}

function hideAppLoading(): void {
  document.getElementById('waiteloading')?.remove();
}
