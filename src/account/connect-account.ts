import { inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { type LoginPort, ports } from '../core/ports';
import { AppService } from '../navigation/app.service';
import { AuthManager } from './auth-manager';
import { LoginManager } from './login-manager';
import { LoginPageHelper } from './login-page-helper';
import { followOtherTabs, watchOtherTabs } from './other-tabs';
import { UserAccess } from './user-access';
import { UserService } from './user.service';

/** Starts the login and hands it to the rooms below. The start-up calls it once, where it may inject. */
export function connectAccount(): void {
  const appService = inject(AppService);
  const loginPageHelper = inject(LoginPageHelper);

  LoginManager.Instance.init(appService);
  const auth = AuthManager.create(appService);
  auth.getAuthInstance().afterLogin = () => {
    loginPageHelper.init(null, auth);
    return loginPageHelper.afterLoginSuccss(true);
  };
  ports.auth = auth;
  ports.login = loginPort;
  // Shared pages open without a guard, and a user who comes back to one is no guest.
  UserAccess.Instance.restoreLoginInfoFromCache();
  const router = inject(Router);
  watchOtherTabs(router);
  // Whoever leaves the login screen has given up the login that he has begun there.
  router.events.subscribe((event) => event instanceof NavigationStart && LoginManager.Instance.onLeave(event.url));
}

const loginPort: LoginPort = {
  getLoginInfo: () => UserAccess.Instance.getLoginInfo(),
  getLoginUserUNID: () => UserAccess.Instance.getLoginUserUNID(),
  get CurrentCompanyCode() {
    return UserAccess.Instance.CurrentCompanyCode;
  },
  get CurrentCompanyInfo() {
    return UserAccess.Instance.CurrentCompanyInfo;
  },
  get UserContextEx() {
    return UserAccess.Instance.UserContextEx;
  },
  getIsLoginByBeforeLoadNeedAuthData: (callback, force, alert) =>
    LoginManager.Instance.getIsLoginByBeforeLoadNeedAuthData(callback, force, alert),
  switchCompany: (company, url) => LoginManager.Instance.openOtherCompany(company, true, url),
  followOtherTabs,
  giveUpLogin: () => LoginManager.Instance.giveUpLogin(),
  checkAfterRefusal: (isForGuests) => LoginManager.Instance.checkAfterRefusal(isForGuests),
  getIsCanNotSetNoticeSetting: () => UserService.Instance.getIsCanNotSetNoticeSetting(),
  setIsCanNotSetNoticeSetting: () => UserService.Instance.setIsCanNotSetNoticeSetting(),
};
