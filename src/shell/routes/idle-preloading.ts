import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, type Observable, catchError, from, lastValueFrom } from 'rxjs';
import { UserAccess } from '../../account/user-access';
import { SCREEN_ID } from '../../navigation/page-reuse-strategy';
import { isUnopened } from './screens';

const LONGEST_WAIT = 2000;
/** For web views that can't tell when they are idle. */
const GUESSED_WAIT = 200;

/** Once somebody is logged in, loads the other screens one by one while nothing else is to do. */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  private last: Promise<unknown> = Promise.resolve();

  preload({ data }: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (isUnopened(data?.[SCREEN_ID])) return EMPTY;
    // A page inside another one shows a single screen.
    if (window.parent !== window || !UserAccess.Instance.getIsLocalLogin()) return EMPTY;
    // A screen that can't be loaded now is asked for again when it is opened.
    const loadOne = () => lastValueFrom(load().pipe(catchError(() => EMPTY)), { defaultValue: null });
    this.last = this.last.then(untilIdle).then(loadOne);
    return from(this.last);
  }
}

function untilIdle(): Promise<void> {
  return new Promise((resolve) => {
    if ('requestIdleCallback' in window) requestIdleCallback(() => resolve(), { timeout: LONGEST_WAIT });
    else setTimeout(resolve, GUESSED_WAIT);
  });
}
