/*
 * Checks the delayed notice in followOtherTabs for a shared login that is gone, with the user
 * still logged in locally and then no longer.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Road } from '../navigation/road';
import { LoginManager } from './login-manager';
import { followOtherTabs } from './other-tabs';
import { UserAccess } from './user-access';

// Must precede followOtherTabs, which starts a real timer otherwise.
beforeEach(() => void vi.useFakeTimers());

it('tells of a login that another tab has ended, but nobody who is at the login already', () => {
  vi.spyOn(UserAccess.Instance, 'getSharedLogin').mockReturnValue('none');
  vi.spyOn(LoginManager.Instance, 'onLoginGone').mockReturnValue();
  // Makes the login count as needed without a router, which only watchOtherTabs sets.
  vi.spyOn(Road.current, 'isAnythingBegun', 'get').mockReturnValue(true);
  const isLoggedIn = vi.spyOn(UserAccess.Instance, 'getIsLocalLogin').mockReturnValue(true);
  const tell = vi.spyOn(LoginManager.Instance, 'alertLoginOver').mockReturnValue();
  followOtherTabs();
  vi.advanceTimersByTime(5000);
  expect(tell).toHaveBeenCalledOnce();

  followOtherTabs();
  // Changed after the call but before the timer fires, which proves the check happens at the end
  // of the 3000 ms.
  isLoggedIn.mockReturnValue(false);
  vi.advanceTimersByTime(5000);
  expect(tell).toHaveBeenCalledOnce();
});
