import { type OnDestroy, type OnInit, Directive, inject, input, linkedSignal } from '@angular/core';
import { NavigationCancel, NavigationCancellationCode, NavigationEnd, NavigationError, Router } from '@angular/router';
import { AppService } from '../../navigation/app.service';

const SWITCH_DELAY = 100;

/** What the tab bars of both variants share: the tab follows the address, and missions can switch it. */
@Directive()
export abstract class FooterBase implements OnInit, OnDestroy {
  /** The highlighted tab, unless the address names another one. */
  readonly activeName = input('');
  readonly purchaseBadge = input('');

  protected readonly appService = inject(AppService);
  protected readonly active = linkedSignal(this.activeName);
  /** In the order in which the page's address is searched for them. */
  protected abstract readonly namesInUrl: readonly string[];
  private readonly subscriptions = [
    this.appService.subscribeMission((mission) => {
      if (mission.commond === 'footerchanged') this.onFooterChange(mission.data);
    }).subscribe,
    // A notification opens its tab past this bar, and a tapped one may not open.
    inject(Router).events.subscribe((event) => {
      const isGivenUp =
        event instanceof NavigationCancel && event.code !== NavigationCancellationCode.SupersededByNewNavigation;
      if (isGivenUp || event instanceof NavigationEnd || event instanceof NavigationError) this.footerChangeByUrl();
    }),
  ];

  ngOnInit(): void {
    this.footerChangeByUrl();
  }

  ngOnDestroy(): void {
    for (const subscription of this.subscriptions) subscription.unsubscribe();
  }

  /** Opens the tab's page; false when it can't be opened now. */
  protected abstract openPage(name: string): boolean;

  protected onGotoNewPage(name: string): void {
    if (this.openPage(name)) this.active.set(name);
  }

  private footerChangeByUrl(): void {
    const name = this.namesInUrl.find((one) => location.href.includes('/' + one));
    if (name) this.active.set(name);
  }

  private onFooterChange(name: string): void {
    console.log('get footerchanged');
    setTimeout(() => {
      this.active.set(name);
      this.onGotoNewPage(name);
    }, SWITCH_DELAY);
  }
}
