import { LoginGuard } from '../../account/guards/login.guard';
import { TestLoginGuard } from '../../account/guards/test-login.guard';
import { AppRoutes, withTestLogin } from './app-routes';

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
