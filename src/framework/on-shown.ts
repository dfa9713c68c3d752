import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';

/** Calls back when the screen that is being made opens, and each time the user comes back to it. */
export function onShown(handler: () => void): void {
  const router = inject(Router);
  // A tab is made after the end of the navigation that leads to it.
  let own = router.getCurrentNavigation() ? '' : router.url;
  if (own) queueMicrotask(handler);
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (!(event instanceof NavigationEnd)) return;
    own ||= event.urlAfterRedirects;
    if (event.urlAfterRedirects === own) handler();
  });
}
