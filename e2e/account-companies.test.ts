import type { Page } from '@playwright/test';
import { openScreen, withoutNetwork } from './support/app';
import { expect, test } from './support/test';

/** The order codes that the client keeps for each company of the user. They name the hosts of its services. */
const readStored = (page: Page) =>
  page.evaluate(() => {
    const { ContextJosn } = JSON.parse(localStorage.getItem('L0_LASTCOMPANYINFOEX_10001') ?? '{}');
    return ContextJosn.map((company: { ShortCode: string; orderInfo?: { OrderInfo: { OrderCode: string }[] } }) => [
      company.ShortCode,
      ...new Set(company.orderInfo?.OrderInfo.map((order) => order.OrderCode)),
    ]);
  });

/** Reads the messages of one kind in the other company, so that the two differ. */
async function readMessages(page: Page): Promise<void> {
  const { MobileAPIEncryptUserInfo } = JSON.parse(
    await page.evaluate(() => localStorage.getItem('L0_NEWUSERINFO') ?? ''),
  );
  const Args = JSON.stringify({ Type: 3 });
  const form = { MobileAPIEncryptUserInfo, TenantId: 1002, Method: 'SetReadMsgRecordByType', Args };
  await page.request.post('/mobile/api/LoginV2/GetUserMsgDataAsync', { form });
}

test('rights, hosts and unread messages follow the company, and a logout leaves only what belongs to the phone', async ({
  page,
  platform,
}) => {
  await openScreen(page, 'demo/company');
  await readMessages(page);
  const trade = page.getByRole('radio', { name: '青禾样例钢铁贸易有限公司' });
  const store = page.getByRole('radio', { name: '青禾样例仓储加工有限公司' });
  const shown = page.getByLabel('当前公司');
  await expect(shown).toContainText(/\/kvrp\/qhgm未读消息128权限.*getUserAccessOA/);

  // The first switch is answered after the second.
  platform.fail({ path: 'PublicGetUserOrder', kind: 'late', delay: 700 });
  await store.check();
  await trade.check();
  await expect(shown).toContainText(/\/kvrp\/qhgm未读消息128权限.*getUserAccessOA/);
  const whole = [
    ['qhgm', 'qhgm'],
    ['qhcc', 'qhcc'],
  ];
  await expect.poll(() => readStored(page)).toEqual(whole);
  await expect(shown).toContainText('/kvrp/qhgm');

  // Without an answer the company keeps the rights that it had.
  platform.fail({ path: 'PublicGetUserOrder', kind: 'status' });
  await store.check();
  await expect(shown).toContainText(/\/kvrp\/qhcc未读消息10权限.*getUserAccessSellBill/);
  await expect(shown).not.toContainText('getUserAccessOA');
  expect(await readStored(page)).toEqual(whole);

  await withoutNetwork(page, async () => {
    await page.getByRole('button', { name: '退出' }).tap();
    await expect(page).toHaveURL(/\/loginmobile$/);
  });
  await expect(page.getByLabel('手机号')).toHaveValue('15400000001');
  const keys = await page.evaluate(() => [Object.keys(localStorage).sort(), Object.keys(sessionStorage).sort()]);
  expect(keys).toEqual([
    ['USEDATA_IsOpenUserProtocolWindow', 'USEDATA_LocalHistoryLoginAccount', 'USEDATA_MyTheme'],
    ['tempbzyh_SESSIONIDB6YG'],
  ]);
});
