import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate, RouterStateSnapshot } from '@angular/router';
import { SystemConfig } from '../../core/system-config';
import { AuthGuardBase } from './auth-guard-base';

/** In test mode every screen needs a login, since a tester may open any address directly. */
@Injectable({ providedIn: 'root' })
export class TestLoginGuard extends AuthGuardBase implements CanActivate {
  canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot) {
    return !SystemConfig.isEnableTest || this.doCanActivate(route, state, { isLoginSystem: true });
  }
}
