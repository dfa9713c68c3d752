/*
 * Runs the text and JSON storages against localStorage on a faked clock that the tests move by
 * hand. They also look at the raw stored text, because the expiry header in front of a value
 * decides whether it still counts. The last two tests count factory calls and compare object
 * identity, which tells a held value from one that was made or parsed again.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { CachePolicy } from './cache-policy';
import { JsonStorage, Storage } from './storage';

const START = 1_700_000_000_000;

describe('Storage', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: START });
  });

  // Moves the faked Date too, so wait(1) adds 1000 to the next recorded visit.
  const wait = (seconds: number) => vi.advanceTimersByTime(seconds * 1000);

  it('keeps values whole and renews their visit', () => {
    const storage = new Storage('local');
    storage.Set('k', 'a:b\n钢\u2028c');
    expect(localStorage.getItem('k')).toBe(`-1:-1:${START}:a:b\n钢\u2028c`);
    wait(1);
    expect(storage.Get('k')).toBe('a:b\n钢\u2028c');
    expect(localStorage.getItem('k')).toContain(`:${START + 1000}:`);

    // Without the three header numbers a text reads as absent.
    localStorage.setItem('foreign', 'text');
    expect([storage.Get('foreign'), storage.Contains('foreign')]).toEqual([null, false]);
  });

  it('lets entries die at their time, or when nobody reads them', () => {
    const storage = new Storage('local');
    storage.Set('absolute', 'x', CachePolicy.AbsoluteExpiredFromNow(64));
    wait(63);
    expect(storage.Get('absolute')).toBe('x');
    wait(1);
    // Dead at exactly 64 s, yet its text stays: reading doesn't remove it.
    expect([storage.Get('absolute'), localStorage.getItem('absolute')]).toEqual([null, expect.any(String)]);

    storage.Set('sliding', 'x', CachePolicy.SlidingExpired(600));
    // 1800 s pass in all; each Get restarts the 600 s, and exactly 600 is still alive.
    for (let visit = 0; visit < 3; visit++) {
      wait(600);
      expect(storage.Get('sliding')).toBe('x');
    }
    wait(601);
    expect(storage.Get('sliding')).toBeNull();
  });

  it('goes on when the store is full, and never answers with an outdated value', () => {
    const storage = new Storage('local');
    storage.Set('k', 'old');
    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(Object.getPrototypeOf(localStorage), 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    // Renewing the visit fails here, but the value already read is still returned.
    expect(storage.Get('k')).toBe('old');
    expect(storage.Set('k', 'new')).toBe('new');
    expect(storage.Get('k')).toBeNull();
  });

  it('asks the factory only for what it does not hold', async () => {
    const storage = new JsonStorage('local');
    const load = vi.fn(async () => ({ rows: [1] }));
    // A function, so that each call counts its 64 s from the current faked time.
    const policy = () => CachePolicy.AbsoluteExpiredFromNow(64);

    expect(await storage.TrySetDataAsync('k', load, false, policy())).toEqual({ rows: [1] });
    expect(await storage.TrySetDataAsync('k', load, false, policy())).toEqual({ rows: [1] });
    expect(load).toHaveBeenCalledTimes(1);
    await storage.TrySetDataAsync('k', load, true, policy());
    wait(65);
    await storage.TrySetDataAsync('k', load, false, policy());
    expect(load).toHaveBeenCalledTimes(3);

    // Zero is stored as "null", and that entry keeps a later unforced call from asking the
    // factory.
    expect(storage.TrySetData('zero', () => 0)).toBeNull();
    expect(localStorage.getItem('zero')).toMatch(/:null$/);
  });

  it('parses never-expiring data once, and forgets it with the store', () => {
    new JsonStorage('local').SetData('k', { a: 1 });
    const storage = new JsonStorage('local');
    expect(storage.GetData('k')).toEqual({ a: 1 });
    expect(storage.GetData('k')).toBe(storage.GetData('k'));

    // Written through another instance: the held text no longer matches the store, so the value is
    // parsed anew.
    new JsonStorage('local').SetData('k', { a: 2 });
    expect(storage.GetData('k')).toEqual({ a: 2 });
    localStorage.clear();
    expect([storage.GetData('k'), storage.TrySetData('k', () => 3)]).toEqual([null, 3]);
    expect([storage.GetAndRemoveData('k'), storage.GetData('k'), localStorage.getItem('k')]).toEqual([3, null, null]);
  });
});
