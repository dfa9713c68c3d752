/*
 * Drives the app in a browser page and checks what a step back leads to: a kept list at its old
 * place, an open dialog or popup closed before its screen, a question before the app is left. Most
 * steps back go through the phone bridge on `window.__phone`, as a press of the phone's key would;
 * one test uses the browser's history itself, and some tap the button on the screen. The demo
 * screens print an instance number and counters, from which a test reads whether a screen was kept
 * or built again. Other tests add reloads, a lost network and failing requests to the same
 * journeys.
 */
import type { Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { purchaseBills } from '../platform/world/purchase-bills';
import { salesBills } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { openApprovals, rows } from './support/approvals';
import { firstScreen, goTo, openScreen, withoutNetwork } from './support/app';
import { answered, expect, test } from './support/test';

const LIST = '/app/mobileh5ui/demo/msglist';
const HOME = '/app/mobileh5ui/demo/home/transaction';

/** The phone's own key. */
const pressBack = (page: Page): Promise<void> => page.evaluate(() => window.__phone.back());

// The number after 实例 tells the two cases apart. The list still says 实例1 after the way back, so it
// was kept; the detail says 实例1 at first and 实例2 when opened again, so it was built anew.
test('back from a detail shows the same list where it was left, and the detail opens anew', async ({ page }) => {
  await page.goto(LIST);
  await page.getByRole('button', { name: '单据60', exact: true }).click();
  await expect(page.getByText('详情60')).toBeVisible();
  await expect(page.getByText('实例1')).toBeVisible();

  await pressBack(page);
  await expect(page.getByText('实例1，详情0')).toBeVisible();
  // Visibility alone would not prove the place, since Playwright also calls an element visible
  // that is scrolled out of view. Only the viewport check shows that the list stands where row 60
  // was tapped.
  await expect(page.getByRole('button', { name: '单据60', exact: true })).toBeInViewport();

  await page.getByRole('button', { name: '单据60', exact: true }).click();
  await expect(page.getByText('实例2')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(page.getByText('实例1，详情0')).toBeVisible();
});

// They stand below another holder than their bills, and so come into the page later than the lists of the company's own.
test('back shows the bills of partners at their place from the first moment', async ({ page }) => {
  await openScreen(page, 'home/my');
  for (const path of ['trade/gather_sales/5', 'trade/sell_sales/6']) {
    await test.step(path, async () => {
      await goTo(page, path);
      const bill = page.locator('app-bill-card').nth(6);
      await bill.tap();
      // The card has to be gone from the document before the way back begins. Otherwise
      // `waitForList` would find the old list at the first change of the page and measure that
      // one.
      await expect(bill).toHaveCount(0);
      await answered(page);
      // Tapping the seventh card has scrolled the list down, so a list that comes back at its top
      // gives 0 and fails. The measure is taken at the first moment the list is there, which also
      // catches one that jumps to its place later.
      expect(await page.evaluate(waitForList)).toBeGreaterThan(300);
    });
  }
});

/** Runs in the page: goes back, and tells how far the list is scrolled when it has come into the page. */
function waitForList(): Promise<number> {
  // Playwright sends this function to the page as text, so it can use only what exists there and
  // nothing from this module.
  return new Promise((done) => {
    const observer = new MutationObserver(() => {
      const list = document.querySelector('app-bill-card')?.closest('.content');
      // Later changes of the page may call `done` again, which has no effect, because a promise
      // settles once. If no card comes, the promise stays open and the test runs into its timeout.
      if (list) done(list.scrollTop);
    });
    // Observing starts before the step back, so that the very first appearance of the list can't
    // be missed.
    observer.observe(document.body, { childList: true, subtree: true });
    history.back();
  });
}

test('back closes what is open, one at a time, and stays on the screen', async ({ page }) => {
  await page.goto(LIST);
  const popup = page.getByRole('dialog', { name: '弹层' });
  const nextStep = page.getByText('下一步');

  // The choice closes the popup through the history and opens a dialog at once, which outlives that pop.
  await page.getByRole('button', { name: '弹层' }).click();
  await popup.getByRole('button').click();
  await expect(popup).toBeHidden();
  await expect(nextStep).toBeVisible();

  await pressBack(page);
  await expect(nextStep).toBeHidden();
  // This time nothing is chosen in the popup. The press may take away the popup alone, and the
  // list below must still be the first instance.
  await page.getByRole('button', { name: '弹层' }).click();
  await expect(popup).toBeVisible();
  await pressBack(page);
  await expect(popup).toBeHidden();
  await expect(page.getByText('实例1')).toBeVisible();
});

test('back closes a dialog first, also where the screen has no way back of its own', async ({ page }) => {
  await page.goto(LIST);
  await goTo(page, 'demo/kit');
  await page.getByRole('button', { name: '询问' }).click();
  const question = page.getByRole('alertdialog');
  await expect(question).toBeVisible();
  await pressBack(page);
  await expect(question).toBeHidden();
  await expect(page).toHaveURL(/demo\/kit$/);
  // With the question gone, the same key now leaves the screen. The first press must therefore not
  // have used up the history entry of `demo/kit`.
  await pressBack(page);
  await expect(page.getByText('实例1')).toBeVisible();
});

test('a home page asks before the app is left, at every back press', async ({ page }) => {
  await page.goto(HOME);
  await firstScreen(page);
  const question = page.getByText('您想要退出应用吗?');
  // The second round shows that cancelling the question puts the guard back: the next press asks
  // again instead of leaving.
  for (const press of [1, 2]) {
    await pressBack(page);
    await expect(question, `back press ${press}`).toBeVisible();
    await page.getByRole('button', { name: '取消' }).click();
    await expect(question).toBeHidden();
  }
  await expect(page.getByText('实例1')).toBeVisible();
});

test('a form is asked at every back press, except at a second one right after', async ({ page }) => {
  // The clock is installed before the page loads, so that the app's own timers and time readings
  // run on it from the start.
  await page.clock.install();
  await page.goto(LIST);
  await page.getByRole('button', { name: '表单' }).click();
  await page.getByText('已拦截返回0次').waitFor();
  for (const times of [1, 2]) {
    await pressBack(page);
    await expect(page.getByText(`已拦截返回${times}次`)).toBeVisible();
    // Press one counts 1; 2500 ms later press two no longer follows right after it and counts 2.
    // No time is skipped after that, so the third press comes right after the second and leaves
    // the form for the list.
    if (times === 1) await page.clock.fastForward(2500);
  }
  await pressBack(page);
  await expect(page.getByText('实例1')).toBeVisible();
});

test('two queued navigations keep their order, and a deep link survives a reload', async ({ page }) => {
  await page.goto(LIST);
  await page.getByRole('button', { name: '两次跳转' }).click();
  await expect(page.getByText('详情2')).toBeVisible();
  // The address ends in the second of the two targets, so the later navigation came out on top and
  // did not overtake the first.
  await expect(page).toHaveURL(/addcarno\/2$/);
  await page.reload();
  await expect(page.getByText('详情2')).toBeVisible();
  await pressBack(page);
  await expect(page).not.toHaveURL(/addcarno/);
});

test('a reload keeps what a screen was opened with', async ({ page, platform }) => {
  await openScreen(page, `purchase-bill/detail/${purchaseBills(booksOf(platform, 1001)).at(-1)!.Id}`);
  await page.getByRole('button', { name: '报车号' }).tap();
  const items = page.getByRole('checkbox');
  await expect(items.first()).toBeVisible();
  // `count()` doesn't wait for anything, so the first checkbox must be visible before it is read.
  // The number is then what the reload has to bring back.
  const count = await items.count();
  await page.reload();
  await expect(items).toHaveCount(count);

  await openApprovals(page, '1.0');
  const first = rows(page).first();
  // The text is kept as a plain string, because `first` is a locator and is looked up again at
  // each use. After the second reload it must find a row with this same text.
  const title = (await first.textContent())!;
  await first.tap();
  await page.getByRole('button', { name: '退回', exact: true }).tap();
  const nodes = page.getByRole('radio');
  await expect(nodes.first()).toBeVisible();
  await page.reload();
  await expect(nodes.first()).toBeVisible();
  await goTo(page, 'oa/home/(pending:pending)');
  await expect(first).toHaveText(title);
});

test('back leaves a list also after a screen that could not be opened', async ({ page }) => {
  await page.goto(LIST);
  await firstScreen(page);
  await withoutNetwork(page, async () => {
    await page.getByRole('button', { name: '表单' }).click();
    await expect(page.getByText('页面未能打开，请稍候再试')).toBeVisible();
  });
  // One press has to be enough to leave the list. An entry left in the history by the failed form
  // would use it up, and the address would still be that of the list.
  await pressBack(page);
  await expect(page).not.toHaveURL(/msglist/);
});

test('an address that leads nowhere opens the home page, and an uncaught error is reported at once', async ({
  page,
}) => {
  await page.goto('/h5/no/such/page');
  await expect(page).toHaveURL(/\/h5\/home\/shop$/);

  // Waiting starts before the error is raised and is awaited afterwards; started later, it could
  // miss a request that had already gone out.
  const report = page.waitForRequest(/\/api\/MsgReport\/Report/);
  // `void` hides the rejected promise from `evaluate`. If it were returned, Playwright would await
  // it and the error would end up in the test instead of staying uncaught in the page.
  await page.evaluate(() => void Promise.reject(new Error('unexpected')));
  expect(decodeURIComponent((await report).postData() ?? '')).toContain('unexpected');
});

test('a file page without a file says so, and reports nothing', async ({ page }) => {
  const reports: string[] = [];
  // The listener is attached before the page is opened, so that a report sent while it loads is
  // collected too.
  page.on('request', (request) => request.url().includes('/api/MsgReport/') && reports.push(request.url()));
  await page.goto('/h5/showfile');
  await expect(page.getByText('没有可以查看的文件')).toBeVisible();
  expect(reports).toEqual([]);
});

test('back closes the prompt of a failure before anything else', async ({ page, platform }) => {
  // The failure is set up before the screen opens, so that the first query of the screen already
  // meets it.
  platform.fail({ act: 'Sell.SellBill.Query', kind: 'status', status: 503 });
  await openScreen(page, 'home/stock');
  const prompt = page.getByRole('alert').filter({ hasText: '提交错误' });
  await expect(prompt).toBeVisible();
  await pressBack(page);
  await expect(prompt).toBeHidden();
  await expect(page.getByText('您想要退出应用吗?')).toHaveCount(0);
});

test('a new screen takes the focus and names the window, and back returns to the row', async ({ page }) => {
  await openScreen(page, 'sales-bill');
  // The pattern fits a name such as "12 件 3.5 吨 合计金额". The second match is taken, so that a focus
  // that merely falls on the first row can't pass for the right one.
  const card = page.getByRole('button', { name: /\d\s*件\s*[\d.]+\s*吨\s*合计金额/ }).nth(1);
  await card.focus();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/sales-bill\/detail\//);
  const heading = page.getByRole('heading', { level: 1 });
  await expect(heading).toBeFocused();
  await expect(page).toHaveTitle((await heading.textContent())!.trim());
  await pressBack(page);
  await expect(card).toBeFocused();
  await expect(page).toHaveTitle('我的销售');
});

test('a list opened from the desk shows all bills again after an order has narrowed it', async ({ page, platform }) => {
  const { SellOrderId } = salesBills(booksOf(platform, 1001)).find((bill) => bill.SellOrderId)!;
  await openScreen(page, 'home/stock');
  const sales = page.getByRole('button', { name: /^我的销售/ });
  const pieces = page.locator('app-sales-bill dd').first();
  await sales.tap();
  await expect(pieces).toHaveText(/\d/);
  // `innerText` reads at once, hence the wait for a digit before it. The figure of the whole list
  // is what the last line compares with.
  const all = await pieces.innerText();
  await pressBack(page);
  await expect(sales).toBeVisible();

  await goTo(page, `sales-order/detail/${SellOrderId}`);
  await page.locator('[fact=已销] button').tap();
  await expect(pieces).toHaveText(/\d/);
  // Without this check the test would prove nothing: had the order not narrowed the list, the
  // figure at the end would be the same anyway.
  await expect(pieces).not.toHaveText(all);
  // At once, as somebody does who wants to get home: neither press is lost.
  await pressBack(page);
  await pressBack(page);
  await sales.tap();
  await expect(pieces).toHaveText(all);
});

test('a bill that was changed opens as it is now, and back leads on from its list', async ({ page }) => {
  await openScreen(page, 'home/stock');
  await page.getByRole('button', { name: /^我的销售/ }).tap();
  const card = page.locator('app-bill-card').filter({ hasText: '待处理' }).first();
  await card.tap();
  await page.getByRole('button', { name: '编辑' }).tap();
  const memo = page.getByRole('textbox', { name: '备注' });
  await memo.fill('请带吊具');
  await memo.blur();
  await page.getByRole('button', { name: '保存', exact: true }).tap();
  await expect(page).toHaveURL(/\/sales-bill$/);
  await card.tap();
  await expect(page.getByText('请带吊具')).toBeVisible();
  await pressBack(page);
  await expect(page).toHaveURL(/\/sales-bill$/);
  // The second press must reach the desk. If saving had left the form or the earlier detail in the
  // history, it would lead there instead.
  await pressBack(page);
  await expect(page).toHaveURL(/\/home\/stock$/);
});

test('a screen that takes its time is announced, and both ways back give it up', async ({ page }) => {
  await openScreen(page, 'sales-bill');
  const card = page.locator('app-bill-card').first();
  const sign = page.getByRole('status', { name: '加载中' });
  // The empty function only gives the variable a value. The promise runs its callback at once, so
  // `load` is the real `resolve` before it is first called.
  let load = () => {};
  const isLoaded = new Promise<void>((resolve) => (load = resolve));
  await card.waitFor();
  // Scripts are held back from here on, after the list itself has loaded. The code of the detail
  // screen then hangs until `load()` is called, and the sign stays up as long as the test needs.
  await page.route(/\.js$/, (route) => isLoaded.then(() => route.continue()));
  for (const goBack of [() => page.getByRole('button', { name: '返回' }).tap(), () => pressBack(page)]) {
    await card.tap();
    await expect(sign).toBeVisible();
    await goBack();
    await expect(sign).toHaveCount(0);
  }
  await card.tap();
  await expect(sign).toBeVisible();
  load();
  await expect(page).toHaveURL(/\/sales-bill\/detail\//);
  await expect(sign).toHaveCount(0);
  // A single press leads back to the list, so the two attempts given up before have left nothing
  // in the history.
  await pressBack(page);
  await expect(card).toBeVisible();
});
