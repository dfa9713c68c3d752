/*
 * Checks that the navigation bar and the address agree, in the app and in the web variant. The app
 * part runs once per account of TABS, because the rights of an account decide which tabs it gets.
 * The web part is one long walk in which later steps rely on the bill list chosen earlier.
 */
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
    // An array demands the same number of buttons in the same order. The patterns leave room for a
    // badge such as 99+ beside the name.
    await expect(bar.getByRole('button')).toHaveText(tabs.map((tab) => new RegExp(tab)));
    if (account === 'linhe') await expect(bar.getByRole('button', { name: '消息' })).toContainText('99+');

    await bar.getByRole('button', { name: '我的' }).tap();
    await expect(page).toHaveURL(/\/home\/my$/);
    // After a reload only the address can tell which tab is current.
    await page.reload();
    await expect(bar.getByRole('button', { name: '我的' })).toHaveAttribute('aria-current', 'page');
  });
}

test('the web variant opens on the bill list of its address, and its five tabs switch', async ({ page }) => {
  await logIn(page);
  await page.goto('/h5/home/transaction/(gather_sales:gather_sales)');
  const list = (name: string) => page.getByRole('group', { name: '单据类型' }).getByRole('button', { name });
  await expect(list('接收销售单')).toHaveAttribute('aria-pressed', 'true');
  await list('发送销售单').tap();
  await expect(page).toHaveURL(/sell_sales:sell_sales/);

  // The tab 交易 comes last on purpose: it has to return to the list tapped above, not to the one
  // the test began with.
  for (const [tab, address] of [
    ['商铺', /home\/shop$/],
    ['资源', /home\/resource$/],
    ['黄页', /home\/p2addnewfriend$/],
    ['我的', /home\/my$/],
    ['交易', /sell_sales:sell_sales/],
  ] as const) {
    await page.getByRole('navigation').getByRole('button', { name: tab }).tap();
    await expect(page).toHaveURL(address);
  }

  // A link that names no list.
  await page.goto('/h5/home/transaction');
  await expect(list('发送销售单')).toHaveAttribute('aria-pressed', 'true');
});
