import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { AuthGuardBase } from './auth-guard-base';

/** The web variant logs in on a page of its own outside the client. */
@Injectable({ providedIn: 'root' })
export class H5LoginGuard extends AuthGuardBase implements CanActivate {
  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot) {
    return this.doCanActivate(route, state, { isNeedH5Login: true });
  }
}
