import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { AuthGuardBase } from './auth-guard-base';

/** Lets everybody in, but takes what the link brought along. */
@Injectable({ providedIn: 'root' })
export class ThirdPartAccountGuard extends AuthGuardBase implements CanActivate {
  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot) {
    return this.doCanActivate(route, state);
  }
}
