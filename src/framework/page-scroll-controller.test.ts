import { ElementRef } from '@angular/core';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type ListLoadResult, PageScrollController } from './page-scroll-controller';
import { ui } from './ui/ui';

const ROWS = Array.from({ length: 25 }, (_, index) => index + 1);

function makeList(load: (pageIndex: number, force: boolean) => Promise<ListLoadResult<number>>) {
  const list = new PageScrollController<number>(new ElementRef(document.body));
  list.onLoadDataHandler = (force, pageIndex) => load(pageIndex, force);
  return list;
}

const pageOf = (index: number) => ROWS.slice((index - 1) * 10, index * 10);

describe('PageScrollController', () => {
  const toast = vi.spyOn(ui, 'toast').mockImplementation(() => {});
  beforeEach(() => toast.mockClear());

  it('loads 25 rows in three pages, however the end is told', async () => {
    const answers: Record<string, (page: number) => ListLoadResult<number>> = {
      'by the count': (page) => ({ count: 25, data: pageOf(page) }),
      'by a short page': (page) => ({ data: pageOf(page) }),
      'by the rows before merging': (page) => ({
        data: pageOf(page).slice(-5),
        rowsCount: pageOf(page).length,
      }),
    };
    for (const [name, answer] of Object.entries(answers)) {
      const list = makeList(async (page) => answer(page));
      await list.loadRefresh(true);
      await list.loadMore(true);
      expect(list.isShowLoadMoreData(), name).toBe(true);
      await list.loadMore(true);
      expect(list.isShowNoMoreData(), name).toBe(true);
      await list.loadMore(true);
      expect(list.listDataSource().at(-1), name).toBe(25);
    }
  });

  it('offers a failed page again, whatever the failure looks like', async () => {
    const failures: [() => Promise<ListLoadResult<number>>, string][] = [
      [async () => ({ failed: true, message: '服务忙' }), '服务忙'],
      [() => Promise.reject(new Error('读取失败')), '读取失败'],
      [async () => ({ failed: true }), '未能正确获取数据'],
      [async () => null as never, ''],
    ];
    for (const [fail, message] of failures) {
      let isBroken = false;
      const asked: number[] = [];
      const list = makeList((page) => {
        asked.push(page);
        return isBroken ? fail() : Promise.resolve({ count: 25, data: pageOf(page) });
      });
      await list.loadRefresh(true);
      isBroken = true;
      await list.loadMore(true);
      expect(list.failureText()).toBe(message);
      expect(list.isShowLoadMoreData()).toBe(true);
      isBroken = false;
      await list.loadMore(true);
      expect(list.failureText()).toBe('');
      await list.loadMore(true);
      expect(asked).toEqual([1, 2, 2, 3]);
      expect(list.listDataSource()).toEqual(ROWS);
    }
  });

  it('reads all its pages again and shows them together, so that nobody loses his place', async () => {
    let rows = ROWS;
    const lengths: number[] = [];
    const list = makeList(async (page) => {
      lengths.push(list.listDataSource().length);
      return { data: rows.slice((page - 1) * 10, page * 10) };
    });
    await list.loadRefresh(true);
    await list.loadMore(true);
    rows = ROWS.filter((row) => row !== 3);
    await list.refreshAll();
    expect(lengths).toEqual([0, 10, 20, 20]);
    expect(list.listDataSource()).toEqual(rows.slice(0, 20));
    expect(list.isShowLoadMoreData()).toBe(true);
    await list.loadMore(true);
    expect(list.listDataSource()).toEqual(rows);
  });

  it.each<[string, (rows: number[]) => number[], boolean]>([
    ['rows are gone', (rows) => rows.slice(3), true],
    ['new ones have come', (rows) => [-1, 0, ...rows], true],
    ['a new one has come, and nobody knows how many there are', (rows) => [0, ...rows], false],
  ])('reads its pages anew when the next one doesn’t fit them: %s', async (_name, change, isCounted) => {
    let rows = ROWS;
    const lengths: number[] = [];
    const list = makeList(async (page) => {
      lengths.push(list.listDataSource().length);
      return { total: isCounted ? rows.length : undefined, data: rows.slice((page - 1) * 10, page * 10) };
    });
    await list.loadRefresh(true);
    rows = change(ROWS);
    await list.loadMore(true);
    expect(lengths, 'the old rows stay until then').toEqual([0, 10, 10, 10]);
    expect(list.listDataSource()).toEqual(rows.slice(0, 20));
    await list.loadMore(true);
    expect(list.listDataSource()).toEqual(rows);
    expect(lengths).toHaveLength(5);
  });

  it('keeps its rows while bills move again and again, or a page can’t be read anew, and then offers all of them', async () => {
    const answers: (ListLoadResult<number> | null)[] = [];
    const list = makeList(async (page) => answers.shift() ?? { data: pageOf(page) });
    await list.loadRefresh(true);
    await list.loadMore(true);
    const [first, second] = list.pages();
    answers.push({ hasMoved: true, failed: true }, { data: pageOf(2) }, { failed: true, message: '服务忙' });
    await list.loadMore(true);
    expect([list.listDataSource(), list.failureText()]).toEqual([ROWS.slice(0, 20), '服务忙']);
    answers.push(...Array.from({ length: 3 }, () => ({ hasMoved: true, failed: true })));
    await list.loadMore(true);
    expect([list.listDataSource(), list.failureText()]).toEqual([ROWS.slice(0, 20), '列表数据正在变动，请重新加载']);
    answers.push({ data: [0, ...pageOf(1)] });
    await list.loadMore(true);
    expect([list.listDataSource(), list.failureText()]).toEqual([[0, ...ROWS], '']);
    expect(list.pages().slice(1, 3), 'what stays on the screen').toEqual([first, second]);
    expect(list.pages()[1]).toBe(first);
  });

  it('keeps the old rows until the same query has new ones, and drops them for another query', async () => {
    let answer: ListLoadResult<number> = { data: pageOf(1) };
    const shown: number[] = [];
    const list = makeList(async () => {
      shown.push(list.listDataSource().length);
      return answer;
    });
    await list.loadRefresh(true);
    answer = { failed: true, message: '服务忙' };
    await list.refresh();
    expect(list.listDataSource()).toEqual(pageOf(1));
    expect(toast).toHaveBeenCalledExactlyOnceWith('服务忙');
    answer = { data: [7] };
    await list.loadMore(true);
    expect(list.listDataSource()).toEqual([7]);
    await list.loadRefresh(true);
    expect(shown).toEqual([0, 10, 10, 0]);
  });

  it('drops the answer to a query that the user has replaced', async () => {
    const answers: ((result: ListLoadResult<number>) => void)[] = [];
    const list = makeList(() => new Promise((resolve) => answers.push(resolve)));
    const old = list.loadRefresh(true);
    const current = list.loadRefresh(true);
    void list.loadMore(true);
    expect(answers.length).toBe(2);
    answers[1]({ count: 1, data: [7] });
    await current;
    answers[0]({ failed: true, message: 'old' });
    await old;
    expect(list.listDataSource()).toEqual([7]);
    expect(list.isShowNoMoreData()).toBe(true);
    expect(list.failureText()).toBe('');
  });
});
