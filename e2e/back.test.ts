import type { Page } from '@playwright/test';
import { logIn } from './support/account';
import { answerDialog } from './support/app';
import { expect, pressBack, pressForward, test } from './support/back';

const QUESTION = '您想要退出应用吗?';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** A tab that asks: each press opens or closes the question, and only 确定 leaves. */
async function expectHome(page: Page): Promise<void> {
  const question = page.getByRole('alertdialog', { name: QUESTION });
  for (let count = 0; count < 2; count++) {
    await pressBack(page);
    await expect(question).toBeVisible();
    await pressBack(page);
    await expect(question).toBeHidden();
  }
  await pressBack(page);
  await answerDialog(page, QUESTION);
}

for (const variant of ['/app/mobileh5ui', '/h5']) {
  test(`back leads from the third detail to the list at its row, the tab and out: ${variant}`, async ({ page }) => {
    await logIn(page);
    await page.goto(`${variant}/demo/home/transaction`);
    await button(page, '列表').tap();
    await button(page, '单据60').tap();
    for (const id of [60, 61]) {
      await expect(page.getByRole('heading', { name: `详情${id}` })).toBeVisible();
      await button(page, '下一张').tap();
    }
    await expect(page.getByRole('heading', { name: '详情62' })).toBeVisible();

    for (const last of [61, 60]) {
      await pressBack(page);
      await expect(page.getByRole('heading', { name: `详情${last}` })).toBeVisible();
    }
    await pressBack(page);
    await expect(button(page, '单据60')).toBeInViewport();
    await pressForward(page);
    await pressBack(page);
    await expect(page).toHaveURL(/home\/transaction$/);
    await expectHome(page);
    if (variant === '/h5') await expect(page).toHaveURL(/platform\/news/);
    else await expect(page.getByText('应用已退出')).toBeVisible();
  });
}
