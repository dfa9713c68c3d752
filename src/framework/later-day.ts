import { afterNextRender, DestroyRef, ElementRef, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { DateUtil } from '../utility/date-util';

/** Loads a screen anew when it is seen again on a later day: yesterday's figures and prices must not pass for today's. */
export function reloadOnLaterDay(reload: () => unknown): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let day = DateUtil.todayDate();
  const check = () => {
    if (!host.isConnected || document.hidden || day === DateUtil.todayDate()) return;
    day = DateUtil.todayDate();
    reload();
  };
  const injector = inject(Injector);
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    // A kept screen below a group's outlet comes back into the page with the next rendering.
    .subscribe((event) => event instanceof NavigationEnd && afterNextRender({ read: check }, { injector }));
  document.addEventListener('visibilitychange', check);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('visibilitychange', check));
}
