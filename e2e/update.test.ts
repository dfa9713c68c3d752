/*
 * Sets a release group on the platform object in the test process and then presses the version
 * button in the browser, so that one button leads to an optional, forced, hot, absent or failed
 * update. The group has to be written before the press. Two tests share a helper that loads the
 * app afresh for each group, while the other two log in first and set the group themselves.
 */
import type { Page } from '@playwright/test';
import type {} from '../platform/phone/phone-bridge';
import { release } from '../platform/services/version';
import type { Platform } from '../platform/server';
import { acceptAgreement, logIn } from './support/account';
import { goTo } from './support/app';
import { expect, test } from './support/test';

async function check(page: Page, platform: Platform, group: string): Promise<void> {
  release(platform).group = group;
  await acceptAgreement(page);
  await page.goto('/app/mobileh5ui/demo/msglist');
  await goTo(page, 'demo/update');
  await page.getByRole('button', { name: '检查版本' }).click();
}

test('a new release is offered with its description, and can be put off unless it is forced', async ({
  page,
  platform,
}) => {
  await check(page, platform, 'newer');
  const box = page.getByRole('dialog', { name: '发现新版本:v1.14.0' });
  await expect(box).toContainText('单据列表加载更快');
  // Going back counts as putting the update off. The same step further down leaves the forced
  // dialog open.
  await page.evaluate(() => history.back());
  await expect(box).toBeHidden();
  await expect(page.getByText('已取消')).toBeVisible();

  await check(page, platform, 'forced');
  // An array makes toHaveText compare the whole list of buttons, so a second button for putting
  // the update off would fail here.
  await expect(box.getByRole('button')).toHaveText(['下载更新']);
  await page.evaluate(() => history.back());
  await expect(box).toBeVisible();
});

test('a forced update stays over whatever a notification opens', async ({ page, platform }) => {
  await logIn(page);
  await page.goto('/app/');
  // The optional chaining lets the wait begin before the page has a phone object.
  await page.waitForFunction(() => window.__phone?.calls.some(({ call }) => call === 'setBadgeNumber'));
  release(platform).group = 'forced';
  await goTo(page, 'demo/update');
  await page.getByRole('button', { name: '检查版本' }).click();
  const download = page.getByRole('dialog', { name: '发现新版本' }).getByRole('button', { name: '下载更新' });
  await expect(download).toBeVisible();
  await page.evaluate(() => window.__phone.openNotification({ MsgRecordId: 1, UserUNID: 2, TenantShortCode: 'qhgm' }));
  await expect(page).toHaveURL(/\/home\/msg-category$/);
  // A tap needs the button to be uncovered, so this proves that the dialog still lies above the
  // screen just opened.
  await download.tap();
  await expect.poll(() => page.evaluate(() => window.__phone.calls.map(({ call }) => call))).toContain('open');
});

test('the current version is told from a check that failed', async ({ page, platform }) => {
  await check(page, platform, 'current');
  await expect(page.getByText('当前已是最新版本')).toBeVisible();
  await check(page, platform, 'refused');
  await expect(page.getByText('检查版本失败，请稍候再试')).toBeVisible();
  await expect(page.getByText('当前已是最新版本')).toBeHidden();
});

test('a hot update downloads the files and starts the client again from them', async ({ page, platform }) => {
  release(platform).group = 'hot';
  await logIn(page);
  await page.goto('/app/mobileh5ui/');
  await expect(page.getByRole('button', { name: '我的', exact: true })).toBeVisible();
  // Without a load of the page, which would forget that the user has accepted the agreement.
  await goTo(page, 'demo/update');
  await page.getByRole('button', { name: '检查版本' }).click();
  await expect(page.getByText('正在下载第1个,共3个')).toBeVisible();
  await page.waitForURL('**/caiyitong/www/mobileh5ui/**');
  await expect(page.getByRole('button', { name: '我的', exact: true })).toBeVisible();
  // The expression is passed as text because TypeScript knows no such global here.
  const config = await page.evaluate('ExternalConfig');
  expect(config).toHaveProperty('versionMinor', 1);
});
