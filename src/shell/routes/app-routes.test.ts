import type { Routes } from '@angular/router';
import { LoginGuard } from '../../account/guards/login.guard';
import { TestLoginGuard } from '../../account/guards/test-login.guard';
import { findBackRule } from '../../navigation/back-rules';
import { AppRoutes, withTestLogin } from './app-routes';
import { H5Routes } from './h5-routes';

describe('withTestLogin', () => {
  const guards = (path: string) =>
    withTestLogin(AppRoutes)
      .filter((route) => route.path === path)
      .map((route) => route.canActivate ?? []);

  it('asks for a login where nothing else does, but leaves the way to it open', () => {
    expect(guards('sales-bill')).toEqual([[TestLoginGuard], [TestLoginGuard]]);
    expect(guards('attach/:type/:id')).toEqual([[TestLoginGuard]]);
    expect(guards('home')).toEqual([[LoginGuard]]);
    for (const open of ['', '**', 'loginsuc', 'loginmobile', 'autologin', 'register', 'about', 'dev', 'loadingimg']) {
      expect(guards(open), open).toEqual([[]]);
    }
  });
});

describe('the way back', () => {
  const addressesOf = (routes: Routes, parent = ''): string[] =>
    routes.flatMap(({ path = '', outlet, children, redirectTo }) => {
      if (path === '**' || redirectTo) return [];
      const own = outlet ? `/(${outlet}:${path})` : `/${path.replace(':isgoback', 'y').replace(/:\w+/g, '1')}`;
      return children ? addressesOf(children, parent + own) : [parent + own];
    });

  it.each([
    { variant: 'phone', routes: AppRoutes, others: [] as string[] },
    // Its rule is one of the web variant alone.
    { variant: 'web', routes: H5Routes, others: ['/home/p2addnewfriend'] },
  ])('has a rule for every screen of the $variant build', ({ routes, others }) => {
    expect(addressesOf(routes).filter((address) => !findBackRule(address))).toEqual(others);
  });
});
