/*
 * Checks how many servers hear of a logout when the cookie changes during the first request, and
 * that every request carries the cookie given at the start.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { CookieManager } from '../core/cookie-manager';
import type { ActionRemote } from '../core/remote';
import { RemoteContext } from '../core/remote-context';
import { SystemConfig } from '../core/system-config';
import { LoginApi } from './login-api';

const { publishEnv } = SystemConfig;
afterEach(() => {
  // Puts back the shared configuration, which each case overwrites.
  Object.assign(SystemConfig, { publishEnv });
  CookieManager.Instance.clearAuthCookie();
});

it.each([
  ['h5', null, 2],
  ['h5', 'next', 1],
  ['app', 'next', 2],
])('a logout of the %s variant during which the cookie becomes %s is told to %i servers', async (env, next, count) => {
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  Object.assign(SystemConfig, { publishEnv: env });
  const ajax = vi.fn(async (_request: { authCookie: string }) => {
    // Changes the cookie before the answer arrives. In `h5` a cookie that isn't null then stops
    // the second request, hence 1; null or the `app` variant gives 2.
    CookieManager.Instance.setAuthCookie(next);
    return { data: 'ok' };
  });
  RemoteContext.Instance.init({ within: () => ({ ajax }) } as unknown as ActionRemote);
  await LoginApi.Instance.loginout('last');
  expect(ajax.mock.calls.map(([{ authCookie }]) => authCookie)).toEqual(Array(count).fill('last'));
});
