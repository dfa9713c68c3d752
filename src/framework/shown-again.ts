import { afterNextRender, DestroyRef, ElementRef, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { AppService } from '../core/app.service';
import { DateUtil } from '../utility/date-util';

/**
 * Reads a kept screen anew when it is opened by a tap: whoever opens it wants to see what is true now. A step back shows
 * it as it was left, unless it is a later day: yesterday's figures and prices must not pass for today's.
 */
export function whenOpenedAgain(reload: () => unknown): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const appService = inject(AppService);
  let day = DateUtil.todayDate();
  let wasLeft = false;
  const check = () => {
    const isSeen = host.isConnected && !document.hidden;
    const isTapped = wasLeft && !appService.PageNavigate.isBackStep;
    const isLaterDay = day !== DateUtil.todayDate();
    if (isSeen && (isTapped || isLaterDay)) {
      day = DateUtil.todayDate();
      reload();
    }
    wasLeft = !host.isConnected;
  };
  const injector = inject(Injector);
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    // A kept screen below a group's outlet comes back into the page with the next rendering.
    .subscribe((event) => event instanceof NavigationEnd && afterNextRender({ read: check }, { injector }));
  document.addEventListener('visibilitychange', check);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('visibilitychange', check));
}
