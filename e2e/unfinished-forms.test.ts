import type { Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { openScreen } from './support/app';
import { choose } from './support/sales';
import { expect, test } from './support/test';

/** The phone's own key. */
const pressBack = (page: Page): Promise<void> => page.evaluate(() => window.__phone.back());

async function openNotification(page: Page): Promise<void> {
  await page.evaluate(() =>
    window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 10001, TenantShortCode: 'qhgm' }),
  );
  await expect(page).toHaveURL(/\/home\/msg-category$/);
}

test('a notification leaves a form as it is, for the way back and for its entry on the desk', async ({ page }) => {
  await openScreen(page, 'home/stock');
  const customer = page.getByRole('button', { name: /^客户/ }).last();
  for (const entry of ['库存销售', '先销后进']) {
    await test.step(entry, async () => {
      await page.getByRole('button', { name: entry }).tap();
      await choose(page, '客户', '长桥样例建设');
      await openNotification(page);
      // Also from a kind of messages.
      await page.locator('app-msg-category button').filter({ hasText: '交易' }).first().tap();
      await expect(page).toHaveURL(/\/msglist\//);
      await pressBack(page);
      await expect(page).toHaveURL(/\/home\/msg-category$/);
      await pressBack(page);
      await expect(customer).toContainText('长桥样例建设');

      await openNotification(page);
      await page.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '进销存' }).tap();
      await page.getByRole('button', { name: entry }).tap();
      await expect(customer).toContainText('长桥样例建设');

      // The user's own way back ends it.
      await pressBack(page);
      await expect(page).toHaveURL(/\/home\/stock$/);
      await page.getByRole('button', { name: entry }).tap();
      await expect(customer).toBeVisible();
      await expect(customer).not.toContainText('长桥样例建设');
      await pressBack(page);
      await expect(page).toHaveURL(/\/home\/stock$/);
    });
  }
});
