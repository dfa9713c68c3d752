/*
 * Drives the list component through demo pages: loading page by page, pulling to refresh,
 * filtering, returning to a place, and two lists that share one scrolling area. The number at the
 * end of a msglist address sets how many bills there are, which is why the tests can expect exact
 * counts. Failures are made by taking the browser offline, and a retry must then repeat the very
 * step that failed. The last two tests cover the search box and the order in which a screen
 * starts.
 */
import { expect, test } from './support/test';
import { swipe } from './support/touch';

/**
 * With pages of ten, 25 bills come as 10, 10 and 5, so the third page is also the short last one.
 */
const LIST = '/h5/demo/msglist/25';

test('bills come page by page, a failed page again on a tap, and a pull starts over', async ({ page, context }) => {
  await page.goto(LIST);
  const bills = page.locator('app-bill-demo');
  const more = page.getByRole('button', { name: '点击加载更多' });
  await expect(bills).toHaveCount(10);
  await more.tap();
  await expect(bills).toHaveCount(20);

  await context.setOffline(true);
  await more.tap();
  await expect(page.getByText('服务器发生异常，请稍后再试')).toBeVisible();
  // A failed page must leave the bills that are already there untouched.
  await expect(bills).toHaveCount(20);
  await context.setOffline(false);
  await page.getByRole('button', { name: '重新加载' }).tap();
  // The retry adds the missing five to the twenty. With the end reached, the button for more has
  // to go.
  await expect(bills).toHaveCount(25);
  await expect(page.getByText('没有更多数据')).toBeVisible();
  await expect(more).toHaveCount(0);

  // Scrolls to the top first, since further down the same drag would merely scroll. It returns
  // once no refresh is running, whether that succeeded or failed.
  const pull = async () => {
    await page.getByRole('main').evaluate((content) => content.scrollTo(0, 0));
    await swipe(page, [200, 200], [200, 420]);
    await expect(page.locator('.refreshing')).toHaveCount(0);
  };
  await context.setOffline(true);
  await pull();
  await expect(page.getByText('服务器发生异常，请稍后再试').first()).toBeVisible();
  await expect(bills).toHaveCount(25);
  await context.setOffline(false);
  await page.getByRole('button', { name: '重新加载' }).tap();
  // Ten and not 25 shows that the retry repeated the refresh and began again at the first page.
  await expect(bills).toHaveCount(10);
});

test('a filter reloads the list and lights its button, whatever closes the panel', async ({ page }) => {
  await page.goto(LIST);
  const filter = page.getByRole('button', { name: '设置筛选条件' });
  const bills = page.locator('app-bill-demo');
  await expect(bills).toHaveCount(10);
  await expect(filter).not.toHaveClass(/active/);

  // Each row holds the choice, a name for the way out, the way itself and the number of bills
  // expected after it. The rows build on each other: 全部 has to undo the filter of the row before.
  const leave: [string, string, () => Promise<unknown>, number][] = [
    ['已签收', 'back', () => page.goBack(), 6],
    ['全部', 'Escape', () => page.keyboard.press('Escape'), 10],
    ['已签收', '保存', () => page.getByRole('button', { name: '保存' }).tap(), 6],
  ];
  for (const [choice, way, close, count] of leave) {
    await filter.tap();
    await page.getByRole('button', { name: /^状态/ }).tap();
    await page.getByRole('radio', { name: choice }).tap();
    // While the choices are still open, back or Escape could close them instead of the panel.
    await expect(page.getByRole('radio')).toHaveCount(0);
    await close();
    await expect(bills, way).toHaveCount(count);
    // Without a filter the class list must end in opener, so a trailing active would fail here.
    await expect(filter).toHaveClass(count === 6 ? /active/ : /^[^]*opener$/);
  }
  await expect(page.getByText('没有更多数据')).toBeVisible();
});

test('a button in a row acts alone, for a finger and for a mouse', async ({ page }) => {
  await page.goto(LIST);
  const button = page.getByRole('button', { name: '联系', exact: true }).first();
  for (const press of [() => button.tap(), () => button.click()]) {
    await press();
    await expect(page.getByText('长桥样例建设工程有限公司').last()).toBeVisible();
  }
  // The address is right at first even if the row reacts too. The pause gives a late change of
  // screen time to show.
  await page.waitForTimeout(500);
  await expect(page).toHaveURL(/msglist/);
});

test('back shows a long list at the bill that was opened', async ({ page }) => {
  // A small screen puts bill 35 far below the first view, so the list must really scroll to show
  // it again.
  await page.setViewportSize({ width: 320, height: 568 });
  await page.goto('/h5/demo/msglist/40');
  const bills = page.locator('app-bill-demo');
  for (const count of [20, 30, 40]) {
    await page.getByRole('button', { name: '点击加载更多' }).tap();
    await expect(bills).toHaveCount(count);
  }
  const bill = page.getByText('XS-202601-0035');
  await bill.tap();
  await expect(page.getByText('详情35')).toBeVisible();
  await page.evaluate(() => history.back());
  // The bill lies on the fourth page, so going back has to bring back all forty rows and not just
  // the first ten.
  await expect(bill).toBeInViewport();
});

test('an empty list says so', async ({ page }) => {
  await page.goto('/h5/demo/msglist/0');
  await expect(page.getByText('哎呀，什么都没有')).toBeVisible();
  await expect(page.getByText('没有更多数据')).toHaveCount(0);
});

test('of two lists in one scrolling area the hidden one does nothing, and comes back where it was', async ({
  page,
}) => {
  await page.goto('/h5/demo/tabs');
  const content = page.getByRole('main');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  // Both lists scroll the same element, so this one number is shared and has to be kept for each
  // list separately.
  const place = () => content.evaluate((element) => element.scrollTop);
  const shop = page.getByText('店铺30.1');
  await shop.scrollIntoViewIfNeeded();
  const left = await place();
  await button('资源').tap();
  await expect(page.getByText('资源1.1')).toBeVisible();
  await content.evaluate((element) => element.scrollTo(0, 0));
  // Within a second of the last gesture a pull does nothing.
  await expect(async () => {
    // A pull that came too early is simply repeated. The reload shows in the figure after the dot,
    // from 资源1.1 to 资源1.2.
    await swipe(page, [200, 300], [200, 520]);
    await expect(page.getByText('资源1.2')).toBeVisible({ timeout: 1500 });
  }).toPass();
  await expect(page.locator('.refreshing')).toHaveCount(0);
  await button('店铺').tap();
  // The text still reads 店铺30.1, so the pull on the other list has not reloaded this one.
  await expect(shop).toBeInViewport();
  expect(await place()).toBe(left);
});

test('a search box tells of each other text once', async ({ page }) => {
  await page.goto('/h5/demo/tabs');
  const field = page.getByRole('textbox', { name: '名称' });
  const told = page.locator('output');
  await field.fill(' 青禾 ');
  await field.press('Enter');
  // The spaces are trimmed, and leaving the field afterwards must not report the same text again.
  // Clearing it is a new text, the empty one.
  await expect(told).toHaveText('[青禾]');
  await field.blur();
  await page.getByRole('button', { name: '清空' }).tap();
  await expect(told).toHaveText('[青禾][]');
  await expect(field).toHaveValue('');
});

test('a screen starts once its data is there, and not without a login', async ({ page }) => {
  const hooks = page.getByRole('listitem');
  const order = ['doOnInit', 'doOnInit end', 'beforeAfterViewInit', 'doAfterViewInit true'];
  await page.goto('/h5/demo/start/guest');
  await expect(hooks).toHaveText(order);

  await page.goto('/h5/demo/start/user');
  await expect(page.getByText('登录已失效,请重新登录')).toBeVisible();
  // Without a login the start stops after the first two steps, so the view hooks must not run.
  await expect(hooks).toHaveText(order.slice(0, 2));
});
