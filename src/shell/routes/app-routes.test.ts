/*
 * Checks two things the route tables settle besides which screen opens: which entries ask for a
 * login in test mode, and which back rule an address gets. Both are read from the real tables, so
 * an edit to an entry there can fail here.
 */
import type { Routes } from '@angular/router';
import { LoginGuard } from '../../account/guards/login.guard';
import { TestLoginGuard } from '../../account/guards/test-login.guard';
import { ASKS_TO_LEAVE, backTo, DETAIL, FORM, LASTING_FORM, readBackRules } from '../../navigation/back-rules';
import { AppRoutes, withTestLogin } from './app-routes';
import { H5Routes } from './h5-routes';

describe('withTestLogin', () => {
  const guards = (path: string) =>
    withTestLogin(AppRoutes)
      .filter((route) => route.path === path)
      .map((route) => route.canActivate ?? []);

  it('asks for a login where nothing else does, but leaves the way to it open', () => {
    // Two lists, because this path stands in the table twice, once for the list screen and once
    // for the group behind it, and both need the guard.
    expect(guards('sales-bill')).toEqual([[TestLoginGuard], [TestLoginGuard]]);
    expect(guards('attach/:type/:id')).toEqual([[TestLoginGuard]]);
    expect(guards('home')).toEqual([[LoginGuard]]);
    for (const open of ['', '**', 'loginsuc', 'loginmobile', 'autologin', 'register', 'about', 'dev', 'loadingimg']) {
      // Exactly one entry without guards; a path gone from the table would give an empty outer
      // list and fail.
      expect(guards(open), open).toEqual([[]]);
    }
  });
});

describe('the way back', () => {
  // The first pattern that fits decides, so the order of the entries counts here too.
  const findRule = (routes: Routes, url: string) => readBackRules(routes).find(([address]) => address.test(url))?.[1];

  it.each([
    ['/sales-bill', backTo('/home/stock')],
    ['/sales-bill/detail/5', DETAIL],
    ['/sales-bill/sign/5/2024-01-01', LASTING_FORM],
    ['/oa/detail-soper/1/2/3/n', FORM],
    ['/oa/home/(pending:pending)', backTo('/home/stock')],
    ['/home/tradeshopv2/(resource:resource)', ASKS_TO_LEAVE],
    ['/home/my?from=1', ASKS_TO_LEAVE],
    ['/p2addnewfriend', backTo('/home/my')],
    ['/msglist/5', { key: 'goback' }],
    ['/no-such-page', undefined],
  ])('of %s stands with its route', (url, rule) => expect(findRule(AppRoutes, url)).toEqual(rule));

  it('is that of the variant', () => {
    expect(findRule(H5Routes, '/home/p2addnewfriend')).toBe(ASKS_TO_LEAVE);
    expect(findRule(H5Routes, '/p2bizcard/1/2/n')).toEqual(backTo('/home/p2addnewfriend'));
    expect(findRule(AppRoutes, '/p2bizcard/1/2/n')).toEqual({ key: 'goback' });
  });
});
