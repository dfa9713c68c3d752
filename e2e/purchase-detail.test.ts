/*
 * Holds the detail screen of a purchase against the bill in the books of the test platform: its
 * items, its tons, the place of its buttons, and what stays on the screen when reading fails. Both
 * tests take the bill from the books themselves, so a change made to that object in a test is what
 * the next pull has to bring.
 */
import type { Page } from '@playwright/test';
import type { Platform } from '../platform/server';
import { CATEGORIES } from '../platform/world/lists';
import { purchaseBills } from '../platform/world/purchase-bills';
import { booksOf } from '../platform/world/table';
import { openScreen, withoutNetwork } from './support/app';
import { expect, test } from './support/test';
import { swipe } from './support/touch';

const ACT = 'Purchase.PurchaseBill.Query';

/** A weighed bill with as many items as a small screen can't show at once. */
function findLongBill(platform: Platform) {
  const bill = purchaseBills(booksOf(platform, 1001)).find(({ AuditDate, items }) => AuditDate && items.length > 3);
  if (!bill) throw new Error('No weighed bill is long enough');
  return bill;
}

/**
 * Tons are compared as whole kilograms, because fractions don't add up exactly: 0.1 + 0.2 is not
 * 0.3, but 100 + 200 is 300.
 */
const inKilograms = (tons: number) => Math.round(tons * 1000);

async function pull(page: Page): Promise<void> {
  // A pull counts as one only from the top of the content; further down the same swipe would
  // merely scroll.
  await page.getByRole('main').evaluate((content) => content.scrollTo(0, 0));
  await swipe(page, [150, 150], [150, 400]);
}

test('a purchase shows what was ordered and what was weighed, to the last figure', async ({ page, platform }) => {
  const bill = findLongBill(platform);
  await openScreen(page, `purchase-bill/detail/${bill.Id}`);
  // The bill holds the value of the category, the screen its text, so the value is looked up
  // first.
  const takeGoodsType = CATEGORIES['TakeGoodsFunction'].find((one) => one.value === bill.TakeGoodsType)!;
  await expect(page.getByRole('definition').filter({ hasText: takeGoodsType.text })).toBeVisible();
  const [ordered, weighed] = [page.locator('app-item-table').first(), page.locator('app-item-table').last()];
  await expect(ordered.getByRole('listitem')).toHaveCount(bill.items.length);
  for (const [table, column] of [
    [ordered, 'Quantity'],
    [weighed, 'AuditQuantity'],
  ] as const) {
    const total = bill.items.reduce((sum, item) => sum + inKilograms(item[column]), 0);
    // The last entry of a table holds two figures around a slash, and the tons are the second:
    // "8/12.345" gives 12345 kilograms.
    const shown = (await table.getByRole('definition').last().textContent())!;
    expect(inKilograms(Number(shown.split('/')[1]))).toBe(total);
  }

  // The buttons never stand on the last row, nor on each other.
  await page.setViewportSize({ width: 320, height: 568 });
  await page.getByRole('main').evaluate((content) => content.scrollTo(0, content.scrollHeight));
  const buttons = page.locator('app-fold-buttons');
  const lastRow = weighed.getByRole('definition').last();
  // Both edges are functions, since folding the buttons moves them and they have to be measured
  // anew.
  const top = async () => (await buttons.boundingBox())!.y;
  const bottomOf = async () => lastRow.evaluate((row) => row.getBoundingClientRect().bottom);
  expect(await bottomOf()).toBeLessThanOrEqual(await top());
  await page.getByRole('button', { name: '收起操作' }).tap();
  await expect(page.getByRole('button', { name: '临调车' })).toHaveCount(0);
  await page.getByRole('main').evaluate((content) => content.scrollTo(0, content.scrollHeight));
  expect(await bottomOf()).toBeLessThanOrEqual(await top());
});

test('a purchase that could not be read says so in its place, and a failed pull keeps what is there', async ({
  page,
  platform,
}) => {
  const bill = findLongBill(platform);
  // The refusal has to be set before the screen opens. Nothing takes it back later, so the test
  // counts on the first read using it up and on 重新加载 getting the bill.
  platform.fail({ act: ACT, kind: 'refusal', message: '没有查看采购单的权限' });
  await openScreen(page, `purchase-bill/detail/${bill.Id}`);
  await expect(page.getByText('没有查看采购单的权限')).toBeVisible();
  await expect(page.getByText('合计金额')).toHaveCount(0);
  await page.getByRole('button', { name: '重新加载' }).tap();
  await expect(page.getByText(bill.PurchaseBillNumber)).toBeVisible();

  await withoutNetwork(page, async () => {
    await pull(page);
    await expect(page.getByText(/网络/)).toBeVisible();
  });
  await expect(page.getByText(bill.PurchaseBillNumber)).toBeVisible();
  // The item goes from the platform's own bill, so one row less proves that the second pull has
  // really read again.
  bill.items.pop();
  await pull(page);
  await expect(page.locator('app-item-table').first().getByRole('listitem')).toHaveCount(bill.items.length);
});
