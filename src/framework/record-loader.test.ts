/*
 * Settles the loader's reads by hand, so that answers can arrive in another order than they were
 * asked for, and then tries the reply helpers on failed, filled and empty replies. Each read
 * leaves its settling function in `given`, in the order of the calls. Every load is awaited before
 * its outcome is checked, because the signals change only after the answer has passed through the
 * promises.
 */
import { describe, expect, it, vi } from 'vitest';
import { dataOf, LoadFailure, RecordLoader, rowOf, rowsOf, UNREADABLE } from './record-loader';

/** Answers that the test gives in the order it likes. */
function answersOf<T>() {
  const given: ((answer: T | LoadFailure | null) => void)[] = [];
  // `load` reaches this read before its first await, so the entry in `given` exists as soon as
  // `load` has returned.
  const read = () =>
    new Promise<T | null>((resolve, reject) =>
      given.push((answer) => (answer instanceof LoadFailure ? reject(answer) : resolve(answer))),
    );
  return { given, read };
}

describe('RecordLoader', () => {
  it('keeps what is there until a newer answer has come, and says why one has not', async () => {
    const { given, read } = answersOf<string>();
    const loader = new RecordLoader(read);
    const state = () => [loader.record(), loader.isLoading(), loader.failure()];
    const first = loader.load();
    expect(state()).toEqual([null, true, '']);
    given[0](null);
    expect([await first, ...state()]).toEqual([false, null, false, UNREADABLE]);

    // These are runs 2 and 3. Taking the answer of run 3 raises the counter to 4, so run 2 finds
    // itself outdated and returns false.
    const older = loader.load();
    const newer = loader.load();
    given[2]('new');
    expect([await newer, ...state()]).toEqual([true, 'new', false, '']);
    given[1]('old');
    expect([await older, ...state()]).toEqual([false, 'new', false, '']);

    const refused = loader.load();
    given[3](new LoadFailure('没有权限'));
    expect([await refused, ...state()]).toEqual([false, 'new', false, '没有权限']);

    const late = loader.load();
    loader.end();
    given[4]('late');
    expect([await late, await loader.load(), loader.record()]).toEqual([false, false, 'new']);
    // The load after `end` returns before it reads, so five reads remain.
    expect(given).toHaveLength(5);
  });

  it('reads what goes with a record after each load, and alone', async () => {
    const bills = answersOf<{ Id: number }>();
    const readCount = vi.fn(async ({ Id }: { Id: number }) => Id * 2);
    const loader = new RecordLoader(bills.read);
    const count = loader.alongside(readCount);
    const load = async (answer: { Id: number } | null) => {
      const loading = loader.load();
      bills.given.at(-1)!(answer);
      await loading;
    };
    await load(null);
    expect(readCount).not.toHaveBeenCalled();
    await load({ Id: 2 });
    // The record's load starts its companion without awaiting it, so the count may come later.
    await vi.waitFor(() => expect(count.record()).toBe(4));
    await count.load();
    expect(readCount).toHaveBeenCalledTimes(2);
  });
});

describe('what a reply holds', () => {
  const failures = [null, undefined, 'cut off', { status: 5, message: '没有权限' }, { success: false, data: {} }];

  it.each(failures)('is no record for %j', (reply) => {
    for (const read of [dataOf, rowsOf, rowOf]) expect(() => read(reply as never)).toThrow(LoadFailure);
  });

  it('is the rows of a query, and its one row', () => {
    const reply = { status: 0, data: { rows: [{ Id: 1 }], total: 1 } };
    expect([rowsOf(reply), rowOf(reply)]).toEqual([[{ Id: 1 }], { Id: 1 }]);
    expect(rowsOf({ status: 0, data: { rows: [], total: 0 } })).toEqual([]);
    // `NoRecord` extends `LoadFailure`, so it passes here too.
    expect(() => rowOf({ status: 0, data: { rows: [], total: 0 } })).toThrow(LoadFailure);
  });
});
