/*
 * Goes through the dashboard and the statements for balances, profits, bank accounts and lengths,
 * and checks that figures agree however they are grouped, filtered or reached. Expected values
 * come either from the platform's books or from an earlier look at the same screen. Further tests
 * cover a user without rights, loading ahead of time, the charts, and a day that changes while a
 * report is left. The helpers read rows, totals and tiles, and choose entries from lists.
 */
import type { Page } from '@playwright/test';
import { payments } from '../platform/world/payments';
import { salesRows } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { goTo, openScreen } from './support/app';
import { failingRoad } from './support/failing-road';
import { expectEach } from './support/rows';
import { expect, test } from './support/test';

const DAY = 86_400_000;

const rows = (page: Page) => page.locator('app-statement-row');
const totals = (page: Page) => page.locator('.totals dd').allTextContents();
/**
 * A tile is found by the label inside it, and its first figure is taken.
 */
const tile = (page: Page, label: string) =>
  page.locator('.summary dl > div').filter({ hasText: label }).locator('dd').first();

/** Chooses an entry of the list that a button opens. */
async function choose(page: Page, button: string | RegExp, entry: string): Promise<void> {
  await page.getByRole('button', { name: button }).tap();
  await page.getByRole('radio', { name: entry, exact: true }).tap();
  // The list has to be gone before the next step, or a tap could land on it.
  await expect(page.getByRole('radio')).toHaveCount(0);
}

test('a manager goes from the whole company to one of its customers, and finds his way back', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'cockpit-manage');
  await expect(tile(page, '建筑企业数量')).toHaveText(/^\d+$/);
  // Customers are counted once, however many sales they have: three rows of two customers give 2.
  const customers = new Set(salesRows(booksOf(platform, 1001)).map((one) => one.CustomerId));
  await expect(tile(page, '建筑企业数量')).toHaveText(String(customers.size));
  await expect(page.getByRole('img', { name: /^销售账款月度分析，26\/03：销售金额/ }).locator('svg')).toBeVisible();

  await page.getByRole('button', { name: '应收分析' }).tap();
  await expect(page.getByRole('heading', { name: '应收分析' })).toBeInViewport();
  await page.getByRole('button', { name: '数据汇总' }).tap();
  await page.getByRole('button', { name: '查看详细' }).last().tap();

  // Brackets and a slash have a meaning of their own in addresses, yet the name must reach the
  // next screen whole.
  const name = '广源样例(北方)/物资';
  const card = page.locator('app-cockpit-card').filter({ hasText: name });
  const more = page.getByRole('button', { name: '点击加载更多' });
  await expect(page.locator('app-cockpit-card')).toHaveCount(10);
  // Pages are loaded until the customer turns up. Waiting for the count to grow keeps a page from
  // being asked for twice.
  while (!(await card.isVisible())) {
    const count = await page.locator('app-cockpit-card').count();
    await more.tap();
    await expect.poll(() => page.locator('app-cockpit-card').count()).toBeGreaterThan(count);
  }
  // The first figure on the card is the quantity sold, which the customer's own screen must
  // repeat.
  const [sold] = await card.locator('dd').allTextContents();
  await card.tap();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(name);
  await expect(tile(page, '销售数量')).toHaveText(sold);
  await expect(page.getByText('建筑企业数量')).toHaveCount(0);
  await page.getByRole('button', { name: '返回' }).tap();
  // The way back must restore both the loaded pages and the scroll position, as this card may lie
  // beyond the first ten.
  await expect(card).toBeInViewport();
});

test('balances have one total, however they are put together', async ({ page }) => {
  await openScreen(page, 'statement/income');
  await expect(rows(page).nth(10)).toBeVisible();
  // The same debts grouped by 工程 give other rows but must keep this total.
  const [owed, first] = [await totals(page), await rows(page).first().textContent()];
  await choose(page, '客户', '工程');
  await expect(rows(page).first()).not.toHaveText(first!);
  expect(await totals(page)).toEqual(owed);

  await page.getByRole('button', { name: '设置筛选条件' }).tap();
  await choose(page, /^期末余额/, '小于0');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(rows(page)).toHaveCount(1);
  await expect(rows(page)).toContainText('-5万');
  // One row of -5万 is left, so both totals are its -50,000.00.
  expect(await totals(page)).toEqual(['-50,000.00', '-50,000.00']);
});

test('profits begin with what is audited twice, and are split into bills with and without one', async ({ page }) => {
  await openScreen(page, 'statement/profit');
  await expect(rows(page)).toHaveCount(10);
  // Listening starts after the first load, so that what is caught comes from the new grouping.
  // That must not ask for the profit report again.
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  const customer = await rows(page).first().textContent();
  await choose(page, '客户', '公司');
  await expect(rows(page).first()).not.toHaveText(customer!);
  expect(asked.filter((url) => url.includes('SellPurchaseProfitReport'))).toEqual([]);

  await page.getByRole('button', { name: '设置筛选条件' }).tap();
  await expect(page.getByRole('button', { name: /^审单/ })).toContainText('已复核');
  // 重置 clears the field to 全部 and doesn't go back to 已复核, with which the screen began.
  await page.getByRole('button', { name: '重置' }).tap();
  await expect(page.getByRole('button', { name: /^审单/ })).toContainText('全部');
  await choose(page, /^采销利润/, '为0的采销利润');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(rows(page).locator('strong').filter({ hasNotText: /^0$/ })).toHaveCount(0);
  const more = page.getByRole('button', { name: '点击加载更多' });
  const end = page.getByText('没有更多数据');
  // The block is repeated until the end of the list is reached. The short timeout matters: while a
  // page loads the button may be missing, and a tap that fails then just leads to the next try.
  await expect(async () => {
    if (!(await end.isVisible())) await more.tap({ timeout: 1000 });
    expect(await end.isVisible()).toBe(true);
  }).toPass();
  // The set folds equal figures into one. An empty list would fail here, whereas the check before
  // the loop would let it pass.
  expect(new Set(await rows(page).locator('strong').allTextContents())).toEqual(new Set(['0']));
});

test('a company narrows its accounts, and another way to put them together leaves the total', async ({ page }) => {
  await openScreen(page, 'statement/bankbalance');
  await expect(rows(page)).toHaveCount(20);
  const total = await totals(page);
  const opener = page.getByRole('button', { name: '设置筛选条件' });
  await opener.tap();
  await choose(page, /^分组类型/, '公司');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(rows(page)).toHaveCount(2);
  expect(await totals(page)).toEqual(total);
  await opener.tap();
  await choose(page, /^公司/, '青禾河东分公司');
  await page.getByRole('button', { name: /^账户/ }).tap();
  await expect(page.getByRole('radio', { name: '其他', exact: true })).toBeVisible();
  await expect(page.getByRole('radio', { name: '样例银行 结算户', exact: true })).toBeVisible();
  // The accounts on offer follow the chosen company, so one that isn't offered for it is missing.
  await expect(page.getByRole('radio', { name: '样例银行 基本户', exact: true })).toHaveCount(0);
});

test('the bank balance opened from the desk knows a payment that was made since', async ({ page, platform }) => {
  await openScreen(page, 'home/stock');
  const open = page.getByRole('button', { name: '银行余额' });
  await open.tap();
  const total = page.locator('.totals dd');
  // A digit shows that the figure has arrived; an empty text would be read as 0.
  await expect(total).toHaveText(/\d/);
  const before = Number((await total.innerText()).replaceAll(',', ''));
  await page.getByRole('button', { name: '返回' }).tap();
  const books = booksOf(platform, 1001);
  // The copy of a payment is turned into one that goes out, so the balance has to fall by exactly
  // 1234.5.
  payments(books).push({ ...payments(books)[0], Kind: 'out', Amount: 1234.5 });
  await open.tap();
  // Polled, because the old figure may still stand there while the new one is on its way.
  await expect.poll(async () => Number((await total.innerText()).replaceAll(',', ''))).toBe(before - 1234.5);
});

test('lengths are found without their unit, and coils by their letter', async ({ page }) => {
  await openScreen(page, 'statement/amount');
  // The space before the length keeps 112m from passing for 12m.
  for (const [length, shown] of [
    ['12', ' 12m'],
    ['C', ' C'],
  ]) {
    await page.getByRole('button', { name: '设置筛选条件' }).tap();
    const field = page.getByLabel('长度');
    // A phone would show a keyboard without letters.
    await expect(field).not.toHaveAttribute('inputmode');
    await field.fill(length);
    await page.getByRole('button', { name: '保存' }).tap();
    await expectEach(rows(page), (text) => text.includes(shown));
  }
});

test('who has no right to the figures sees none', async ({ page }) => {
  await openScreen(page, 'cockpit-manage', 'wuxin');
  await expect(page.getByRole('button', { name: '重新加载' }).first()).toBeVisible();
  // A dash, not a 0, which would look like a real figure.
  await expect(tile(page, '销售金额')).toHaveText('-');
  await goTo(page, 'statement/income');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('应收余额');
  await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible();
  await expect(rows(page)).toHaveCount(0);
});

test.describe('on a phone with time to spare', () => {
  test.use({ loadsAhead: true });

  test('a storekeeper gets the dashboards ahead of time like all screens, the chart kit only who opens one', async ({
    page,
  }) => {
    const scripts: string[] = [];
    page.on('response', async (response) => {
      // The text of a script can't be read any more once the page has moved on; an empty one then
      // takes its place.
      if (/chunk-.*\.js$/.test(response.url())) scripts.push(await response.text().catch(() => ''));
    });
    // Returns a function, so that it can be polled as well as called once.
    const has = (text: string) => () => scripts.some((script) => script.includes(text));
    await openScreen(page, 'home/my', 'zhoucang');
    // One screen comes after the other, with all that it needs.
    await expect.poll(has('app-cockpit-manage'), { timeout: 60_000 }).toBe(true);
    await expect.poll(has('app-public-reportcarno'), { timeout: 60_000 }).toBe(true);
    // Asked after both screens have arrived, as the absence of the chart kit says nothing before
    // loading ahead has got anywhere.
    expect(has('_echarts_instance_')()).toBe(false);
    await openScreen(page, 'cockpit-manage');
    await expect.poll(has('_echarts_instance_')).toBe(true);
  });
});

test('charts have a period of their own, tell the values of a month, and follow the theme', async ({ page }) => {
  await openScreen(page, 'cockpit-manage');
  const chart = page.locator('section.chart').first();
  const months = chart.locator('svg text').filter({ hasText: /^\d\d\/\d\d$/ });
  await expect(months).toHaveCount(7);
  // The tile must keep this figure when the chart gets a period of its own.
  const sold = await tile(page, '销售金额').textContent();

  await page.getByRole('button', { name: '筛选' }).tap();
  await page.getByRole('textbox', { name: '开始时间' }).tap();
  const calendar = page.getByRole('dialog', { name: '开始时间' });
  await calendar.getByLabel('年份').selectOption('2026');
  await calendar.getByLabel('月份').selectOption('1');
  await calendar.getByRole('button', { name: '2026年1月19日' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  // From 19 January to 18 March makes three months, although the first and the last aren't whole.
  await expect(months).toHaveText(['26/01', '26/02', '26/03']);
  await expect(chart).toContainText('26.01.19-26.03.18');
  await expect(tile(page, '销售金额')).toHaveText(sold!);

  await months.nth(1).scrollIntoViewIfNeeded();
  const [month, svg] = [await months.nth(1).boundingBox(), await chart.locator('svg').boundingBox()];
  // Across, the tap goes to the middle of the February label; down, to the middle of the drawing.
  // So it meets the column of that month and not the label.
  await page.touchscreen.tap(month!.x + month!.width / 2, svg!.y + svg!.height / 2);
  await expect(chart).toContainText(
    /26\/02\s*销售金额：[\d.]+[千百]万元\s*收款金额：[\d.]+[千百]万元\s*应收金额：[\d.]+[千百]万元/,
  );

  // The colour is written into the drawing itself, so a change of theme has to replace it there.
  const colour = await months.first().getAttribute('fill');
  await page.evaluate(() => window.__phone.setUIMode('dark'));
  await expect(months.first()).not.toHaveAttribute('fill', colour!);
});

test('a report that was left in the evening shows the new day in the morning', async ({ page, platform }) => {
  // The page's clock must be replaced before the screen opens, and starts from the platform's time
  // so that both agree on the day.
  await page.clock.install({ time: platform.now() });
  await openScreen(page, 'statement/income');
  await expect(page.getByText('日期: 26.03.11-26.03.18')).toBeVisible();
  await expect(rows(page).nth(10)).toBeVisible();
  await goTo(page, 'about');
  // Both clocks move on by the same day. With one of them left behind, phone and platform would
  // disagree about today.
  platform.clockShift += DAY;
  await page.clock.fastForward(DAY);
  await goTo(page, 'statement/income');
  // Both ends of the period move by one day, from 11-18 to 12-19 March.
  await expect(page.getByText('日期: 26.03.12-26.03.19')).toBeVisible();
  await expect(rows(page).nth(10)).toBeVisible();
});

// The eleventh row is the sign that the balances have arrived.
failingRoad('a manager looks at what he is owed', {
  path: 'statement/income',
  steps: [{ see: (page) => rows(page).nth(10) }],
});

failingRoad('a manager looks at his company', {
  path: 'cockpit-manage',
  steps: [{ see: (page) => page.getByRole('img', { name: /^应收分析，26\/03/ }).locator('svg') }],
});
