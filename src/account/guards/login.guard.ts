/*
 * Admits only a user with a system login; otherwise the base class starts the way to a login and
 * refuses the screen.
 */
import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { AuthGuardBase } from './auth-guard-base';

@Injectable({ providedIn: 'root' })
export class LoginGuard extends AuthGuardBase implements CanActivate {
  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot) {
    return this.doCanActivate(route, state, { isLoginSystem: true });
  }
}
