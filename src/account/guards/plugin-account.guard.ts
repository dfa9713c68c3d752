/*
 * Asks the base class only for the script kit, not for a login, so a guest can open these pages as
 * well.
 */
import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { AuthGuardBase } from './auth-guard-base';

/** For pages that are shared inside WeChat and WeCom. */
@Injectable({ providedIn: 'root' })
export class PluginAccountGuard extends AuthGuardBase implements CanActivate {
  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot) {
    return this.doCanActivate(route, state, { isInitThirdPartPlugin: true });
  }
}
