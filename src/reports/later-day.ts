import { DestroyRef, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { today } from '../framework/fields/field';

/** Loads a report anew when it is seen again on a later day: yesterday's figures must not pass for today's. */
export function reloadOnLaterDay(reload: () => unknown): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let day = today();
  const check = () => {
    if (!host.isConnected || document.hidden || day === today()) return;
    day = today();
    reload();
  };
  inject(Router)
    .events.pipe(takeUntilDestroyed())
    .subscribe((event) => event instanceof NavigationEnd && check());
  document.addEventListener('visibilitychange', check);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('visibilitychange', check));
}
