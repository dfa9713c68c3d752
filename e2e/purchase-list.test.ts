import type { Page } from '@playwright/test';
import { goTo, openScreen } from './support/app';
import { expect, test } from './support/test';

const cards = (page: Page) => page.locator('app-bill-card');
const total = (page: Page, label: string) =>
  page.getByRole('definition').nth(['总件数(件)', '总数量(吨)'].indexOf(label));
const chip = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const opener = (page: Page) => page.getByRole('button', { name: '设置筛选条件' });

async function choose(page: Page, field: string, entry: string): Promise<void> {
  await page
    .getByRole('dialog', { name: '筛选条件' })
    .getByRole('button', { name: new RegExp(`^${field}`) })
    .tap();
  await page.getByRole('radio', { name: entry, exact: true }).tap();
  await expect(page.getByRole('radio')).toHaveCount(0);
}

/** Loads the list to its end and adds up the tons of its bills. */
async function addUpTons(page: Page): Promise<string> {
  const more = page.getByRole('button', { name: '点击加载更多' });
  const end = page.getByText('没有更多数据');
  await expect(more.or(end)).toBeVisible();
  while (await more.isVisible()) {
    const count = await cards(page).count();
    await more.tap();
    await expect.poll(async () => (await cards(page).count()) > count || (await end.isVisible())).toBe(true);
    await expect(more.or(end)).toBeVisible();
  }
  const texts = await cards(page).locator('.bill-columns > strong:last-child').allTextContents();
  const kilograms = texts.reduce((sum, text) => sum + Math.round(Number(text.replace(/,/g, '')) * 1000), 0);
  return (kilograms / 1000).toFixed(3);
}

test('a buyer narrows the purchases of the month, and totals, chips and panel always say the same', async ({
  page,
}) => {
  await openScreen(page, 'purchase-bill');
  await expect(cards(page)).toHaveCount(10);
  const tons = total(page, '总数量(吨)');
  const all = (await tons.textContent())!;
  await expect(opener(page)).not.toHaveClass(/active/);

  await chip(page, '待派车').tap();
  await expect(chip(page, '待派车')).toHaveAttribute('aria-pressed', 'true');
  await expect(opener(page)).toHaveClass(/active/);
  await expect(tons).not.toHaveText(all);
  await opener(page).tap();
  await expect(page.getByRole('button', { name: /^是否派车/ })).toContainText('否');

  // Weighed bills show other tons than the totals add up.
  await choose(page, '是否派车', '全部');
  await choose(page, '是否审单', '否');
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(chip(page, '待派车')).toHaveAttribute('aria-pressed', 'false');
  await chip(page, '当日').tap();
  await expect(chip(page, '当日')).toHaveAttribute('aria-pressed', 'true');
  await expect(cards(page).first()).toBeVisible();
  const sum = await addUpTons(page);
  expect((await tons.textContent())!.replace(/,/g, '')).toBe(sum);

  await opener(page).tap();
  await page.getByRole('button', { name: '重置' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(tons).toHaveText(all);
  await expect(opener(page)).not.toHaveClass(/active/);
});

test('a number handed over by a sales order finds its purchases of any day, once', async ({ page }) => {
  await openScreen(page, 'home/stock');
  // The shared record that the order leaves behind.
  await page.evaluate(() =>
    sessionStorage.setItem('tempbzyh_salesOrderNumberPurchase', JSON.stringify({ bn7yd: '临溪样例' })),
  );
  await goTo(page, 'purchase-bill');
  await expect(cards(page).first()).toBeVisible();
  await expect(opener(page)).toHaveClass(/active/);
  await addUpTons(page);
  expect(await cards(page).count()).toBeGreaterThan(10);
  await expect(cards(page).filter({ hasNotText: '临溪样例' })).toHaveCount(0);
  await opener(page).tap();
  await expect(page.getByRole('textbox', { name: '搜索' })).toHaveValue('临溪样例');
  await expect(page.getByRole('textbox', { name: '开始时间' })).toHaveValue('');
  expect(await page.evaluate(() => sessionStorage.getItem('tempbzyh_salesOrderNumberPurchase'))).toBeNull();
});
