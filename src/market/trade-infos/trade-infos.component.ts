/*
 * Switches between two lists by changing the address, never the signal directly. A tap navigates,
 * the router reports the end of the navigation, and only then does the active tab change, so links
 * and the browser's back button work the same way.
 */
import { Component, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, RouterOutlet } from '@angular/router';
import { DetailPageBase } from '../../framework/detail-page-base';
import { TouchClickDirective } from '../../framework/touch-click.directive';

/**
 * Each name is at once the outlet, the path inside it and the text looked for in the address, so
 * the three must stay equal.
 */
const TABS = [
  { name: 'message', text: '消息' },
  { name: 'friend', text: '熟人' },
] as const;
type Tab = (typeof TABS)[number]['name'];

/** A draft of the messages between traders, with sample rows. The address says which list shows. */
@Component({
  selector: 'app-trade-infos',
  imports: [RouterOutlet, TouchClickDirective],
  template: `
    <div class="page">
      <header class="navbar">
        <button type="button" aria-label="返回" data-known-as="back" touchclick (click)="onGoBack()">
          <i class="icon icon-back"></i>
        </button>
        <h1 class="visually-hidden">交易消息</h1>
        <div class="segmented segmented-strong" role="group" aria-label="列表">
          @for (tab of tabs; track tab.name) {
            <button
              type="button"
              class="button"
              [class.button-active]="tab.name === active()"
              [attr.aria-pressed]="tab.name === active()"
              touchclick
              (click)="onTab(tab.name)"
            >
              {{ tab.text }}
            </button>
          }
        </div>
      </header>
      <main class="content">
        <div [hidden]="active() !== 'message'"><router-outlet name="message" /></div>
        <div [hidden]="active() !== 'friend'"><router-outlet name="friend" /></div>
      </main>
    </div>
  `,
})
export class TradeInfosComponent extends DetailPageBase {
  protected readonly tabs = TABS;
  protected readonly active = signal<Tab>('message');

  constructor() {
    super('trade-infos');
    // The navigation that led here may have ended before the subscription begins, so the present
    // address is read once by hand.
    this.follow(this.router.url);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.follow(event.urlAfterRedirects);
    });
  }

  protected onTab(tab: Tab): void {
    // For "friend" this gives "/trade-infos/(friend:friend)", which fills the outlet of that name.
    this.navigateByUrl(`/trade-infos/(${tab}:${tab})`);
  }

  /**
   * Addresses of other pages are ignored, so the tab stays as it was after leaving. An address
   * that names neither list changes nothing; if it names both, the later entry of TABS wins.
   */
  private follow(url: string): void {
    if (!url.includes('trade-infos')) return;
    for (const { name } of TABS) if (url.includes(name)) this.active.set(name);
  }
}
