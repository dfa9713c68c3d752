import { afterNextRender, DestroyRef, ElementRef, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { AppService } from '../navigation/app.service';
import { DateUtil } from '../utility/date-util';

/** Calls back after the next rendering of a screen. That of one which is left comes with its return, once for all calls. */
export function toNextRendering(injector: Injector, act: () => void): () => void {
  let isWaiting = false;
  const read = () => {
    isWaiting = false;
    act();
  };
  return () => {
    if (!isWaiting) afterNextRender({ read }, { injector });
    isWaiting = true;
  };
}

/**
 * Reads a kept screen anew when it is opened by a tap: whoever opens it wants to see what is true now. A step back shows
 * it as it was left, unless it is a later day: yesterday's figures and prices must not pass for today's.
 */
export function whenOpenedAgain(reload: (isTapped: boolean) => unknown): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const appService = inject(AppService);
  let day = DateUtil.todayDate();
  let wasSeen = false;
  let wasLeft = false;
  const check = () => {
    if (!host.isConnected) return;
    const isSeen = !document.hidden;
    const isTapped = wasLeft && !appService.PageNavigate.isBackStep;
    const isLaterDay = day !== DateUtil.todayDate();
    if (isSeen && (isTapped || isLaterDay)) {
      day = DateUtil.todayDate();
      reload(isTapped);
    }
    wasSeen = true;
    wasLeft = false;
  };
  const checkOnceRendered = toNextRendering(inject(Injector), check);
  // A screen below a group's outlet is made after the end of the navigation that leads to it.
  checkOnceRendered();
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe((event) => {
      if (!(event instanceof NavigationEnd)) return;
      // A kept screen comes back into the page with the next rendering.
      if (wasSeen && !host.isConnected) wasLeft = true;
      checkOnceRendered();
    });
  document.addEventListener('visibilitychange', check);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('visibilitychange', check));
}
