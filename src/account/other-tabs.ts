import type { ActivatedRouteSnapshot, Router } from '@angular/router';
import { ports } from '../core/ports';
import { SystemConfig } from '../core/system-config';
import { Visit } from '../core/visit';
import { WebStore } from '../core/web-store';
import { Road } from '../navigation/road';
import { H5LoginGuard } from './guards/h5-login.guard';
import { LoginManager } from './login-manager';
import { UserAccess } from './user-access';

/** Longer than a login takes to store its user and company. */
const SETTLE_MS = 3000;
/** Begins like the keys that a start leaves alone. */
const BEFORE_KEY = 'L0_BEFORERESTART';

let timer: ReturnType<typeof setTimeout> | undefined;
let router: Router | undefined;

/** The tabs of a browser share one cookie: this one starts anew as soon as another one has a new user or company. */
export function watchOtherTabs(shown: Router): void {
  if (SystemConfig.publishEnv !== 'h5') return;
  router = shown;
  tellWhatChanged();
  addEventListener('storage', followOtherTabs);
  // A page that the browser had put aside has missed the events.
  addEventListener('pageshow', followOtherTabs);
}

export function followOtherTabs(): void {
  const shared = UserAccess.Instance.getSharedLogin();
  if (shared === 'same') return;
  clearTimeout(timer);
  if (shared === 'renewed') {
    UserAccess.Instance.takeRenewedLogin();
    LoginManager.Instance.goOn();
  } else if (shared === 'other') {
    startAnew();
  } else if (isLoginNeeded()) {
    LoginManager.Instance.onLoginGone();
    // A login begins with the end of the one before.
    // The user may have heard of it meanwhile, and be at the login.
    const tell = () => UserAccess.Instance.getIsLocalLogin() && LoginManager.Instance.alertLoginOver();
    timer = setTimeout(tell, SETTLE_MS);
  }
}

/** Whoever only reads what is open to guests reads on, and hears of the end when a service refuses him. */
function isLoginNeeded(): boolean {
  const isGuarded = (route?: ActivatedRouteSnapshot | null): boolean =>
    Boolean(route && (route.routeConfig?.canActivate?.includes(H5LoginGuard) || isGuarded(route.firstChild)));
  return isGuarded(router?.routerState.snapshot.root) || Road.current.isAnythingBegun;
}

/** A home tab fits every user; what lies deeper belongs to the last one. */
function startAnew(): void {
  Visit.begin();
  const userId = UserAccess.Instance.getLoginUserUNID();
  WebStore.session.clear();
  WebStore.session.set(BEFORE_KEY, String(userId));
  if (location.pathname.includes('/home/')) location.reload();
  else location.replace(new URL('loginsuc', document.baseURI));
}

function tellWhatChanged(): void {
  const before = WebStore.session.get(BEFORE_KEY);
  if (!before) return;
  WebStore.session.remove(BEFORE_KEY);
  const access = UserAccess.Instance;
  if (!access.getIsLocalLogin()) return;
  const isSameUser = before === String(access.getLoginUserUNID());
  const change = isSameUser
    ? `切换到${access.CurrentCompanyInfo?.CompanyName ?? '其他公司'}`
    : `登录为${access.getLoginUserName() ?? '其他用户'}`;
  ports.ui?.alert(`您已在另一个页面${change}，本页面已随之切换`);
}
