/*
 * Checks that answers tied to a `Visit` arrive while it runs, wait while it is interrupted and are
 * dropped once it is over, and how waiting for its works and its own values behave. The current
 * visit is static and shared by the cases, so each starts with what the one before has left.
 */
import { describe, expect, it, vi } from 'vitest';
import { Visit } from './visit';

/**
 * Promise callbacks that are already due run before this timer does.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

describe('a visit', () => {
  it.each([
    ['goes on', () => {}, true],
    ['is over', () => Visit.begin(), false],
    ['is interrupted', () => Visit.current.interrupt(), false],
    ['goes on after an interruption', () => (Visit.current.interrupt(), Visit.current.resume()), true],
    ['is over after an interruption', () => (Visit.current.interrupt(), Visit.begin()), false],
  ])('that %s hands on what it was waiting for: %s', async (_what, happens, isHandedOn) => {
    const heard = vi.fn();
    let answer = () => {};
    const { current } = Visit;
    void current.keep(new Promise<void>((resolve) => (answer = resolve))).then(heard);
    void current.keep(Promise.reject(new Error('lost'))).catch(heard);
    const call = current.bind(heard);
    happens();
    answer();
    call();
    await settle();
    // Three are the kept answer, the kept failure and the bound callback.
    expect(heard).toHaveBeenCalledTimes(isHandedOn ? 3 : 0);
    // Drops what an interrupted visit still holds, or the next case's `resume` would release it.
    Visit.begin();
  });

  it('tells who outlives it that it has been given up, and waits for nothing then', async () => {
    const { current } = Visit;
    const never = new Promise<void>(() => {});
    void current.during(never);
    const heard = Promise.all([current.outlive(never), current.settled()]);
    expect(current.isBusy).toBe(true);
    Visit.begin();
    expect(await heard).toEqual([null, undefined]);
    expect(current.isBusy).toBe(false);
    expect(await current.outlive(never)).toBeNull();
    expect(await Visit.current.outlive(Promise.resolve(1))).toBe(1);
  });

  it('knows until when something is under way, with all that follows from it', async () => {
    const steps: string[] = [];
    const save = async () => {
      await Visit.current.during(settle().then(() => steps.push('checked')));
      // Begins only after the first work has left the set, so `settled` must look again after a
      // timer.
      await Visit.current.during(settle().then(() => steps.push('saved')));
    };
    void save();
    await Visit.current.settled();
    expect(steps).toEqual(['checked', 'saved']);
    expect(Visit.current.isBusy).toBe(false);
  });

  it('begins with values of its own', () => {
    // The initializer runs once per visit, at the first read.
    const count = Visit.own(() => 1);
    count.value += 1;
    expect(count.value).toBe(2);
    Visit.begin();
    expect(count.value).toBe(1);
  });
});
