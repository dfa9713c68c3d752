import type { Page } from '@playwright/test';
import { build } from 'esbuild';
import { fileURLToPath } from 'node:url';
import type { Fault } from '../platform/faults';
import { errorReports } from '../platform/services/error-reports';
import { expect, test } from './support/test';

const REQUEST_PAGE = fileURLToPath(new URL('support/request-page.ts', import.meta.url));

let script = '';
test.beforeAll(async () => {
  const built = await build({ entryPoints: [REQUEST_PAGE], bundle: true, format: 'iife', write: false });
  script = built.outputFiles[0].text;
});

/** The application page with its own scripts, the phone's among them, and the request layer in place of the screens. */
async function openRequestPage(page: Page, address: string): Promise<void> {
  await page.route('**/*.js', (route) =>
    /config\/|phone-bridge|device\.js/.test(route.request().url()) ? route.continue() : route.abort(),
  );
  await page.goto(address);
  await page.addScriptTag({ content: script });
  await page.evaluate(() => {
    document.getElementById('waiteloading')?.remove();
    return window.client.login('linhe', 'qinghe123');
  });
}

const FAILURES: [Omit<Fault, 'path'>, message: string, sign: 'plain' | 'report' | null][] = [
  [{ kind: 'login' }, '登录已超时，请重新登录', 'plain'],
  [{ kind: 'right' }, '您未授权访问该应用', 'plain'],
  [{ kind: 'status', status: 401 }, '您未授权访问:act=Warehouse.Enum.List', 'plain'],
  [{ kind: 'status', status: 403 }, '您未授权访问接口:act=Warehouse.Enum.List', 'plain'],
  [{ kind: 'status', status: 404 }, '远程调用地址不存在', 'report'],
  [{ kind: 'status', status: 503 }, '服务器发生异常，请稍后再试', 'report'],
  // Browsers repeat a request whose connection breaks, so this one breaks for good.
  [{ kind: 'cut', times: 0 }, '无返回值', null],
];

for (const [variant, address] of Object.entries({ 'a phone': '/app/mobileh5ui/', 'a browser': '/h5/' })) {
  test(`every failed request is answered and shown on ${variant}`, async ({ page, platform }) => {
    await openRequestPage(page, address);
    for (const [fault, message, sign] of FAILURES) {
      platform.fail({ path: '/kvrp/', ...fault });
      const reports = errorReports(platform).length;
      const reply = await page.evaluate(() => window.client.lists.getWarehouseList());
      expect(reply).toMatchObject({ success: false, status: -1, message: expect.stringContaining(message) });

      const prompt = page.getByRole('alert');
      if (sign) {
        await expect(prompt).toContainText(message);
        await prompt.getByRole('button', { name: sign === 'report' ? '提交错误' : '关闭' }).click();
      }
      await expect(prompt).toBeHidden();
      await expect.poll(() => errorReports(platform).length).toBe(reports + (sign === 'plain' ? 0 : 1));
    }
  });

  test(`lists, options and bills arrive on ${variant}`, async ({ page, platform }) => {
    await openRequestPage(page, address);
    const lists = await page.evaluate(async () => {
      const names = ['getClientList', 'getWarehouseList', 'getMaterialList', 'getProjectModeList'] as const;
      return Promise.all(names.map(async (name) => (await window.client.lists[name]()).data?.length ?? 0));
    });
    expect(Math.min(...lists)).toBeGreaterThan(0);
    const config = await page.evaluate(() => window.client.lists.getKVRPSystemConfig());
    expect(config.businessOptions).toHaveProperty('MobileSellBIllIsUsedGuidePrice');

    const { bills, total } = await page.evaluate(() => window.client.loadBills());
    expect(new Set(bills.map(({ Id }) => Id)).size).toBe(bills.length);
    expect([bills.length > 30, bills.length < total]).toEqual([true, true]);
    platform.fail({ path: '/kvrp/', act: 'Sell.SellBill.Query', kind: 'broken', times: 2 });
    const again = await page.evaluate(() => window.client.loadBills());
    expect(again).toMatchObject({ bills, failures: 2 });
  });
}
