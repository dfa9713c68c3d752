import { Injectable } from '@angular/core';
import type { CanDeactivate } from '@angular/router';
import { HANDLED_ENTRY } from './navigation-task-queue';

/** A screen that may refuse to be left by the back key. */
export interface LeaveAwareScreen {
  /** Set by the screen's own back button, which is never refused. */
  isTriggerByManualCall: boolean;
  /** False to stay. */
  onRoutLeave(): boolean | Promise<boolean>;
}

const ASK_AGAIN_AFTER = 2000;

@Injectable({ providedIn: 'root' })
export class RouteLeaveGuard implements CanDeactivate<LeaveAwareScreen> {
  private lastCallGoBack = 0;

  canDeactivate(screen: LeaveAwareScreen): boolean | Promise<boolean> {
    if (screen.isTriggerByManualCall) {
      screen.isTriggerByManualCall = false;
      return true;
    }
    const isBackKey = history.state === HANDLED_ENTRY;
    if (!isBackKey || Date.now() - this.lastCallGoBack <= ASK_AGAIN_AFTER) return true;
    this.lastCallGoBack = Date.now();
    return screen.onRoutLeave();
  }
}
