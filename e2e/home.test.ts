import { logIn } from './support/account';
import { expect, test } from './support/test';

const TABS = [
  { account: 'linhe', tabs: ['消息', '交易', '进销存', '物流', '我的'] },
  { account: 'chendan', tabs: ['消息', '进销存', '认证', '我的'] },
];

for (const { account, tabs } of TABS) {
  test(`the tabs follow the rights of ${account}, and stay in step with the address`, async ({ page }) => {
    await logIn(page, account);
    await page.goto('/app/mobileh5ui/');
    const bar = page.getByRole('navigation', { name: '主导航' });
    await expect(bar.getByRole('button')).toHaveText(tabs.map((tab) => new RegExp(tab)));
    if (account === 'linhe') await expect(bar.getByRole('button', { name: '消息' })).toContainText('99+');

    await expect(async () => {
      await bar.getByRole('button', { name: '我的' }).tap();
      await expect(page).toHaveURL(/\/home\/my$/, { timeout: 1000 });
    }).toPass();
    await page.reload();
    await expect(bar.getByRole('button', { name: '我的' })).toHaveAttribute('aria-current', 'page');
  });
}
