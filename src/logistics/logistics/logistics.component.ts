import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { UserService } from '../../account/user.service';
import { AppEvents } from '../../core/app-events';
import { AppService } from '../../core/app.service';
import { TouchClickDirective } from '../../framework/touch-click.directive';

type OrderList = 'order' | 'carriage';

/**
 * The logistics tab: shipper orders and fleet orders, each for those who hold its right. The address says which list
 * shows; each has an outlet of its own.
 */
@Component({
  selector: 'app-logistics',
  imports: [RouterOutlet, TouchClickDirective],
  template: `
    @if (tabs().length > 0) {
      <header class="bar">
        <h1 class="visually-hidden">物流</h1>
        <div class="segmented segmented-strong" role="group" aria-label="订单类型">
          @for (tab of tabs(); track tab.name) {
            <button
              type="button"
              class="button"
              touchclick
              [class.button-active]="tab.name === type()"
              [attr.aria-pressed]="tab.name === type()"
              (click)="onGoto(tab.name)"
            >
              {{ tab.text }}
            </button>
          }
        </div>
      </header>
      <main>
        @for (tab of tabs(); track tab.name) {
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
      padding: calc(6px + env(safe-area-inset-top)) 8px 6px;
      background: var(--BarBackgroundColor);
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
  private readonly isCanAccessLogisticsOrder = signal(false);
  private readonly isCanAccessTransportOrder = signal(false);
  protected readonly type = signal<OrderList>('order');
  protected readonly tabs = computed(() => [
    ...(this.isCanAccessLogisticsOrder() ? [{ name: 'order' as const, text: '货主订单' }] : []),
    ...(this.isCanAccessTransportOrder() ? [{ name: 'carriage' as const, text: '车队订单' }] : []),
  ]);

  constructor() {
    const router = inject(Router);
    // Inside the home frame this screen comes to be only after the navigation to it has ended.
    this.getType(router.url);
    router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.getType(event.urlAfterRedirects);
    });
    this.readRights();
    const rights = AppEvents.Instance.subscribeLoadAppFunctionFinished(() => this.readRights());
    inject(DestroyRef).onDestroy(() => rights.unsubscribe());
  }

  protected onGoto(name: OrderList): void {
    this.appService.navigateByUrl(`/home/logistics/(${name}:${name})`);
  }

  private getType(url: string): void {
    if (url.includes('/logistics/')) this.type.set(url.includes('carriage') ? 'carriage' : 'order');
  }

  private readRights(): void {
    this.isCanAccessLogisticsOrder.set(UserService.Instance.getUserAccessLogisticsOrder());
    this.isCanAccessTransportOrder.set(UserService.Instance.getUserAccessTransportOrder());
  }
}
