import { Injectable, inject } from '@angular/core';
import type { CanDeactivate } from '@angular/router';
import { PageNavigateService } from './page-navigate.service';

/** A screen that may refuse to be left by the back key. Every screen made of `PageBase` is one. */
export interface LeaveAwareScreen {
  /** Set by the screen's own back button, which is never refused. */
  isTriggerByManualCall: boolean;
  /** False to stay. */
  onRoutLeave(): boolean | Promise<boolean>;
}

const ASK_AGAIN_AFTER = 2000;

@Injectable({ providedIn: 'root' })
export class RouteLeaveGuard implements CanDeactivate<Partial<LeaveAwareScreen>> {
  private readonly pageNavigate = inject(PageNavigateService);
  private lastCallGoBack = 0;

  /** There is no screen any more once its visit is over. */
  canDeactivate(screen: Partial<LeaveAwareScreen> | null): boolean | Promise<boolean> {
    if (!screen) return true;
    if (screen.isTriggerByManualCall) {
      screen.isTriggerByManualCall = false;
      return true;
    }
    if (!this.pageNavigate.isLeaving || Date.now() - this.lastCallGoBack <= ASK_AGAIN_AFTER) return true;
    this.lastCallGoBack = Date.now();
    return screen.onRoutLeave?.() ?? true;
  }
}
