/*
 * Shows the order lists a user may see and switches between them through the address. The rights
 * sit in two signals, from which `lists` derives the tabs; the template makes a button and a named
 * outlet for each tab. A click asks `tabs` first and then navigates, and `readList` works out from
 * an address which list it means. Rights are read at the start and again once the app's functions
 * have loaded.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { UserService } from '../../account/user.service';
import { RouteTabs } from '../../framework/route-tabs';
import { TouchClickDirective } from '../../framework/touch-click.directive';
import { AppEvents } from '../../navigation/app-events';
import { AppService } from '../../navigation/app.service';

type OrderList = 'order' | 'carriage';

/**
 * The slash after `logistics` matters: "/home/logistics/(carriage:carriage)" gives 'carriage',
 * while "/logistics-order/detail" gives null because it belongs to another screen. An address
 * inside the tab that doesn't mention carriage counts as 'order'.
 */
const readList = (url: string): OrderList | null =>
  url.includes('/logistics/') ? (url.includes('carriage') ? 'carriage' : 'order') : null;

/**
 * The logistics tab: shipper orders and fleet orders, each for those who hold its right. The address says which list
 * shows; each has an outlet of its own.
 */
@Component({
  selector: 'app-logistics',
  imports: [RouterOutlet, TouchClickDirective],
  template: `
    @if (lists().length > 0) {
      <header class="bar">
        <h1 class="visually-hidden">物流</h1>
        <div class="segmented segmented-strong" role="group" aria-label="订单类型">
          @for (tab of lists(); track tab.name) {
            <button
              type="button"
              class="button"
              touchclick
              [class.button-active]="tab.name === tabs.marked()"
              [attr.aria-pressed]="tab.name === tabs.marked()"
              (click)="onGoto(tab.name)"
            >
              {{ tab.text }}
            </button>
          }
        </div>
      </header>
      <main [inert]="tabs.isChanging()">
        @for (tab of lists(); track tab.name) {
          <div class="pane"><router-outlet [name]="tab.name" /></div>
        }
      </main>
    } @else {
      <main class="empty-state">
        <h1 class="visually-hidden">物流</h1>
        抱歉，您暂未授权访问此项
      </main>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    .bar {
      padding-block: calc(6px + env(safe-area-inset-top)) 6px;
    }
    main:not(.empty-state) {
      flex: 1;
      min-height: 0;
    }
    .pane {
      height: 100%;
    }
    /* The list that isn't shown has left its outlet. */
    .pane:not(:has(> router-outlet + *)) {
      display: none;
    }
  `,
})
export class LogisticsComponent {
  private readonly appService = inject(AppService);
  /**
   * While this and the next signal are both false, the template shows the notice about missing
   * rights instead of any outlet.
   */
  private readonly isCanAccessLogisticsOrder = signal(false);
  private readonly isCanAccessTransportOrder = signal(false);
  protected readonly tabs = new RouteTabs(readList, 'order');
  /**
   * The name serves as tab key, outlet name and route path at once, so it can't be changed here
   * alone. `as const` keeps it narrow enough for `onGoto` to accept.
   */
  protected readonly lists = computed(() => [
    ...(this.isCanAccessLogisticsOrder() ? [{ name: 'order' as const, text: '货主订单' }] : []),
    ...(this.isCanAccessTransportOrder() ? [{ name: 'carriage' as const, text: '车队订单' }] : []),
  ]);

  /**
   * The first read covers functions that had loaded before this component was made, the
   * subscription those that load later. `AppEvents` is shared and outlives the component, so the
   * subscription has to end with it.
   */
  constructor() {
    this.readRights();
    const rights = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.readRights());
    inject(DestroyRef).onDestroy(() => rights.unsubscribe());
  }

  /**
   * Addresses a named outlet in the router's form `(outlet:path)`: 'order' leads to
   * "/home/logistics/(order:order)". Nothing happens when `choose` declines the tab.
   */
  protected onGoto(name: OrderList): void {
    if (this.tabs.choose(name)) this.appService.navigateByUrl(`/home/logistics/(${name}:${name})`);
  }

  /**
   * Setting the signals is enough to update the page: a right that was lost takes its button and
   * its outlet away.
   */
  private readRights(): void {
    this.isCanAccessLogisticsOrder.set(UserService.Instance.getUserAccessLogisticsOrder());
    this.isCanAccessTransportOrder.set(UserService.Instance.getUserAccessTransportOrder());
  }
}
