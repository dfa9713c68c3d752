/*
 * Checks that the purchase list, its totals, its quick chips and its filter panel tell the same
 * story, and that a sales order opens the list with its own purchases. The helpers find these
 * parts of the screen, and addUpTons loads the list to its end to compare the cards with the total
 * above them. The second test adds bills to the platform's books first, so that one order fills
 * more than a page.
 */
import type { Page } from '@playwright/test';
import { buy } from '../platform/world/deals';
import { purchaseBills } from '../platform/world/purchase-bills';
import { booksOf } from '../platform/world/table';
import { goTo, openScreen } from './support/app';
import { expect, test } from './support/test';
import { swipe } from './support/touch';

const cards = (page: Page) => page.locator('app-bill-card');
/**
 * The totals are found by their order on the screen: pieces are entry 0, tons entry 1.
 */
const total = (page: Page, label: string) =>
  page.getByRole('definition').nth(['总件数(件)', '总数量(吨)'].indexOf(label));
const chip = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const opener = (page: Page) => page.getByRole('button', { name: '设置筛选条件' });

async function choose(page: Page, field: string, entry: string): Promise<void> {
  // The name of a field's button also carries the chosen value, so the field is matched by how the
  // name begins.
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
  // While a page is loading neither may be there. Without this wait the loop could end before it
  // has begun, and the sum would miss bills.
  await expect(more.or(end)).toBeVisible();
  while (await more.isVisible()) {
    const count = await cards(page).count();
    await more.tap();
    // Waiting for more cards, or for the end, keeps one page from being asked for twice.
    await expect.poll(async () => (await cards(page).count()) > count || (await end.isVisible())).toBe(true);
    await expect(more.or(end)).toBeVisible();
  }
  const texts = await cards(page).locator('.bill-columns > strong:last-child').allTextContents();
  // "1,234.567" becomes 1234567 kilograms. Whole numbers keep the sum exact, and the three
  // decimals put back at the end match the total on the screen once its commas are gone.
  const kilograms = texts.reduce((sum, text) => sum + Math.round(parseFloat(text.replace(/,/g, '')) * 1000), 0);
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
  // The total must have moved away from that of the whole list, or the chip would be lit without
  // filtering.
  await expect(tons).not.toHaveText(all);
  await opener(page).tap();
  // The chip has set the field in the panel, as both stand for the same filter.
  await expect(page.getByRole('button', { name: /^是否派车/ })).toContainText('否');

  // Weighed bills show other tons than the totals add up.
  await choose(page, '是否派车', '全部');
  await choose(page, '是否审单', '否');
  await page.getByRole('button', { name: '保存' }).tap();
  // The panel works back on the chip: with 是否派车 at 全部 it may no longer be lit.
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

test('a sales order leads to its own purchases of any day, in a new list and in one that was open', async ({
  page,
  platform,
}) => {
  const books = booksOf(platform, 1001);
  // A function, because it is called again after more bills have been added. The dates compare
  // correctly as text, since year, month and day stand in this order.
  const findBought = () => purchaseBills(books).filter((bill) => bill.SellOrderId && bill.BilledDate < '2026-03-01');
  const [first] = findBought();
  const { BilledDate, SupplierId, CompanyId, Buyer, Type, SellOrderId } = first;
  // The fields given as undefined replace those copied from the first item, so the new bills don't
  // inherit its values.
  const items = [{ ...first.items[0], SN: undefined, TN: undefined, Quantity: undefined, UnitNumber: 1 }];
  // More than fit on a page.
  for (let count = 0; count < 20; count++) {
    buy(books, { BilledDate, SupplierId, CompanyId, Buyer, Type, SellOrderId, items });
  }
  const bought = findBought();
  const link = page.locator('app-sales-order-detail [fact="已采"] button');
  await openScreen(page, 'home/stock');
  // The first order meets a list not opened before in this test, the second one that has already
  // shown another order. The second has a single purchase, on which the steps after the loop rely.
  for (const bill of [first, bought.filter((one) => one.SellOrderId !== first.SellOrderId).at(-1)!]) {
    await goTo(page, `sales-order/detail/${bill.SellOrderId}`);
    const tons = (await link.textContent())!.trim();
    await link.tap();
    await expect(total(page, '总数量(吨)')).toHaveText(tons);
    // Called for loading the list to its end; the sum isn't needed here.
    await addUpTons(page);
    await expect(cards(page)).toHaveCount(bought.filter((one) => one.SellOrderId === bill.SellOrderId).length);
    await expect(opener(page)).toHaveClass(/active/);
    // Nothing may stay under this key after the list has opened.
    expect(await page.evaluate(() => sessionStorage.getItem('tempbzyh_salesOrderNumberPurchase'))).toBeNull();
    await page.getByRole('button', { name: '返回' }).tap();
    await expect(link).toHaveText(tons);
  }
  await link.tap();
  await expect(cards(page)).toHaveCount(1);
  // A pull reads the list again and must not lose the order it was opened for.
  await swipe(page, [150, 250], [150, 600]);
  await expect(cards(page)).toHaveCount(1);
  await opener(page).tap();
  await expect(page.getByRole('textbox', { name: '搜索' })).toHaveValue(/^DD/);
  // No start date is set, which is why purchases from before this month are found.
  await expect(page.getByRole('textbox', { name: '开始时间' })).toHaveValue('');

  // A filter lights the button also when 重置 has changed nothing before.
  await page.getByRole('button', { name: '重置' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await expect(opener(page)).not.toHaveClass(/active/);
  await opener(page).tap();
  await page.getByRole('button', { name: '重置' }).tap();
  await page.getByRole('button', { name: '保存' }).tap();
  await chip(page, '待派车').tap();
  await expect(opener(page)).toHaveClass(/active/);
});
