/*
 * Drives the list controller without a screen: each test gives it a load handler that answers with
 * plain numbers, calls its loading methods and reads its signals. The page and size that a handler
 * is asked for reveal the controller's private page count. Order matters within a test, as a call
 * builds on the pages, end or failure left by the one before. `ui.toast` is mocked because a
 * failed refresh over kept rows reports there as well.
 */
import { ElementRef } from '@angular/core';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type ListLoadResult, PageScrollController } from './page-scroll-controller';
import { ui } from './ui/ui';

/**
 * With ten rows to a page this makes two full pages and a short third one, so the end can be told
 * by length alone.
 */
const ROWS = Array.from({ length: 25 }, (_, index) => index + 1);

/**
 * `init` isn't called, so no gestures or scroll listeners are set up. The host is the body because
 * a failure is only toasted while the host is connected.
 */
function makeList(load: (pageIndex: number, pageSize: number) => Promise<ListLoadResult<number>>) {
  const list = new PageScrollController<number>(new ElementRef(document.body));
  list.onLoadDataHandler = (_force, pageIndex, pageSize) => load(pageIndex, pageSize);
  return list;
}

/**
 * Pages count from 1: `pageOf(3)` slices 20 to 30 and gives 21 to 25, and `pageOf(4)` is empty.
 */
const pageOf = (index: number, size = 10) => ROWS.slice((index - 1) * size, index * size);

describe('PageScrollController', () => {
  const toast = vi.fn();
  beforeEach(() => {
    vi.spyOn(ui, 'toast').mockImplementation(toast);
    // The mock is shared by all tests, and one of them expects exactly one call.
    toast.mockClear();
  });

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
      // The end is known by now, so this call returns without asking the handler.
      await list.loadMore(true);
      expect(list.listDataSource().at(-1), name).toBe(25);
    }
  });

  it('offers a failed page again, whatever the failure looks like', async () => {
    const failures: [() => Promise<ListLoadResult<number>>, string][] = [
      [async () => ({ failed: true, message: '服务忙' }), '服务忙'],
      [() => Promise.reject(new Error('读取失败')), '读取失败'],
      [() => Promise.reject(new TypeError('rows.map is not a function')), '未能正确获取数据'],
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
      // The page count moves only after a readable answer, hence page 2 twice.
      expect(asked).toEqual([1, 2, 2, 3]);
      expect(list.listDataSource()).toEqual(ROWS);
    }
  });

  it('reads all its pages again at once, so that nobody loses his place', async () => {
    let rows = ROWS;
    const asked: [shown: number, page: number, size: number][] = [];
    const list = makeList(async (page, size) => {
      asked.push([list.listDataSource().length, page, size]);
      return { data: rows.slice((page - 1) * size, page * size) };
    });
    await list.loadRefresh(true);
    await list.loadMore(true);
    rows = ROWS.filter((row) => row !== 3);
    await list.refreshAll();
    // Two pages are asked for as one of 2 * 10 rows, while the 20 old rows are still shown.
    expect(asked.at(-1)).toEqual([20, 1, 20]);
    expect(list.listDataSource()).toEqual(rows.slice(0, 20));
    expect(list.isShowLoadMoreData()).toBe(true);
    await list.loadMore(true);
    // The joint request counted as two pages, so the next is page 3 in the usual size; its four
    // rows end the list.
    expect(asked.at(-1)).toEqual([20, 3, 10]);
    expect(list.listDataSource()).toEqual(rows);
    expect(list.isShowNoMoreData()).toBe(true);
  });

  it('goes on until it has as many pages as before when its service gives fewer at once', async () => {
    let given = 0;
    const list = makeList(async (page) => {
      if (page === 1) given = 0;
      const data = ROWS.slice(given, (given += 5));
      return { data, isMoreThanMaxLoadDataTimes: given < ROWS.length };
    });
    await list.loadRefresh(true);
    await list.loadMore(true);
    await list.loadMore(true);
    await list.refreshAll();
    // Each cut answer of five rows counts as one page, so the refresh asks three times and shows 3
    // * 5 rows.
    expect(list.listDataSource()).toEqual(ROWS.slice(0, 15));
    expect(list.isShowLoadMoreData()).toBe(true);
  });

  it('takes all rows anew that a page brings, and leaves what is the same on the screen', async () => {
    const rows = [...ROWS];
    const list = makeList(async (page) => ({
      data: rows.slice(0, page * 10),
      isWhole: true,
      rowsCount: Math.max(rows.length - (page - 1) * 10, 0),
    }));
    await list.loadRefresh(true);
    const [first] = list.pages();
    await list.loadMore(true);
    // The second answer holds rows 1 to 20 in a new array; the first ten match the old page, whose
    // array is put back.
    expect(list.pages()[0]).toBe(first);
    rows.unshift(0);
    await list.loadMore(true);
    expect(list.listDataSource()).toEqual(rows);
    // Row 0 gets a page of its own in front, so the old page moves down but stays the same object.
    expect(list.pages()).toContain(first);
    expect(list.isShowNoMoreData()).toBe(true);
  });

  it('keeps its rows when they can’t be read anew, and then offers all of them', async () => {
    let answer: ListLoadResult<number> | null = null;
    const list = makeList(async (page, size) => answer ?? { data: pageOf(page, size) });
    await list.loadRefresh(true);
    await list.loadMore(true);
    const [first, second] = list.pages();
    answer = { failed: true, message: '服务忙' };
    await list.refreshAll();
    expect([list.listDataSource(), list.failureText()]).toEqual([ROWS.slice(0, 20), '服务忙']);
    answer = { data: [0, ...ROWS.slice(0, 19)] };
    // The failed refresh still remembers its two pages, so this asks for page 1 with 20 rows, not
    // for page 3.
    await list.loadMore(true);
    expect([list.listDataSource(), list.failureText()]).toEqual([[0, ...ROWS.slice(0, 19)], '']);
    expect(list.pages()[1], 'what stays on the screen').toBe(first);
    // Row 20 has dropped out, so 11 to 19 no longer match the whole old page and get a new array.
    expect(list.pages()).not.toContain(second);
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
    // Rows on screen at each request: `refresh` and the retry keep the ten old ones, while
    // `loadRefresh` clears them before it asks.
    expect(shown).toEqual([0, 10, 10, 0]);
  });

  it('drops the answer to a query that the user has replaced', async () => {
    const answers: ((result: ListLoadResult<number>) => void)[] = [];
    const list = makeList(() => new Promise((resolve) => answers.push(resolve)));
    const old = list.loadRefresh(true);
    const current = list.loadRefresh(true);
    void list.loadMore(true);
    // `loadMore` does nothing while a page is loading, so only the two refreshes have asked.
    expect(answers.length).toBe(2);
    answers[1]({ count: 1, data: [7] });
    await current;
    // The older run answers last, and its failure must touch neither the rows nor the text.
    answers[0]({ failed: true, message: 'old' });
    await old;
    expect(list.listDataSource()).toEqual([7]);
    expect(list.isShowNoMoreData()).toBe(true);
    expect(list.failureText()).toBe('');
  });
});
