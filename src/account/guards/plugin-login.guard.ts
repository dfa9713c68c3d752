import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { AuthGuardBase } from './auth-guard-base';

/** As `PluginAccountGuard`, for routes that may ask for a login by their data `isNeedLogin`. */
@Injectable({ providedIn: 'root' })
export class PluginLoginGuard extends AuthGuardBase implements CanActivate {
  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot) {
    const isLoginSystem = route.data['isNeedLogin'] === true;
    return this.doCanActivate(route, state, { isInitThirdPartPlugin: true, isLoginSystem });
  }
}
