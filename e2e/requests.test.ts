/*
 * Bundles a small page of its own with esbuild, injects it at the application's address and drives
 * the request layer through `window.client`. The bundle is built once before the tests, which
 * share it through `script`; a test first opens its page with it and logs in. Faults are set on
 * the platform ahead of the request they should hit. The checks then compare the reply, the alert
 * and the number of error reports.
 */
import type { Page } from '@playwright/test';
import { build } from 'esbuild';
import { fileURLToPath } from 'node:url';
import type { Fault } from '../platform/faults';
import { errorReports } from '../platform/services/error-reports';
import { expect, test } from './support/test';

const REQUEST_PAGE = fileURLToPath(new URL('support/request-page.ts', import.meta.url));

let script = '';
test.beforeAll(async () => {
  // `iife` lets the bundle run from a plain script tag, and `write: false` keeps it in memory, so
  // its text is taken from `outputFiles`.
  const built = await build({ entryPoints: [REQUEST_PAGE], bundle: true, format: 'iife', write: false });
  script = built.outputFiles[0].text;
});

/** The application page with its own scripts, the phone's among them, and the request layer in place of the screens. */
async function openRequestPage(page: Page, address: string): Promise<void> {
  // Has to be in place before `goto`, or the application's own bundles would already be loading.
  await page.route('**/*.js', (route) =>
    /config\/|phone-bridge|device\.js/.test(route.request().url()) ? route.continue() : route.abort(),
  );
  await page.goto(address);
  // The application brings a phone's devices, and doesn't run here.
  if (address.startsWith('/app/')) await page.addScriptTag({ url: 'commonassets/lib/device.js' });
  await page.addScriptTag({ content: script });
  // Playwright waits for the returned promise, so the login has settled before a test goes on.
  await page.evaluate(() => {
    document.getElementById('waiteloading')?.remove();
    return window.client.login('linhe', 'qinghe123');
  });
}

/**
 * Each row holds a fault, a text that the reply's message must contain, and the sign. `plain`
 * expects an alert closed with 关闭 and no report, `report` one closed with 提交错误 and one more
 * report. `null` expects no alert, but still one more report.
 */
const FAILURES: [Omit<Fault, 'path'>, message: string, sign: 'plain' | 'report' | null][] = [
  [{ kind: 'login' }, '登录已超时，请重新登录', 'plain'],
  [{ kind: 'right' }, '您未授权访问该应用', 'plain'],
  [{ kind: 'status', status: 401 }, '您未授权访问:act=Warehouse.Enum.List', 'plain'],
  [{ kind: 'status', status: 403 }, '您未授权访问接口:act=Warehouse.Enum.List', 'plain'],
  [{ kind: 'status', status: 404 }, '远程调用地址不存在', 'report'],
  [{ kind: 'status', status: 503 }, '服务器发生异常，请稍后再试', 'report'],
  [{ kind: 'silence' }, '网络无响应，请检查网络后重试', null],
  // Browsers repeat a request whose connection breaks, so this one breaks for good.
  [{ kind: 'cut', times: 0 }, '网络无响应，请检查网络后重试', null],
];

/** The next request of the page gives up after a moment instead of half a minute. */
function shortenNextTimeout(): void {
  // Runs inside the page, so it can't use names from this module. The original goes back before
  // the inner call, which would otherwise call itself without end.
  const original = AbortSignal.timeout;
  AbortSignal.timeout = () => {
    AbortSignal.timeout = original;
    return AbortSignal.timeout(200);
  };
}

for (const [variant, address] of Object.entries({ 'a phone': '/app/mobileh5ui/', 'a browser': '/h5/' })) {
  test(`every failed request is answered and shown on ${variant}`, async ({ page, platform }) => {
    await openRequestPage(page, address);
    for (const [fault, message, sign] of FAILURES) {
      platform.fail({ path: '/kvrp/', ...fault });
      if (fault.kind === 'silence') await page.evaluate(shortenNextTimeout);
      // Counted anew for each fault, so that the check below asks for the growth, 0 or 1, and not
      // for a total. It polls because a report may arrive later than the reply.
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
    expect(await page.evaluate(() => window.client.findEmptyLists())).toEqual([]);
    const configs = await page.evaluate(async () => [
      await window.client.lists.getKVRPSystemConfig(),
      await window.client.lists.getDocSystemConfig(),
    ]);
    expect(configs[0].businessOptions).toHaveProperty('MobileSellBIllIsUsedGuidePrice');
    expect(configs[1].businessOptions).toHaveProperty('IsWFDefHideAutoApprovalNode');

    const { bills, total } = await page.evaluate(() => window.client.loadBills());
    // A bill that came twice would make the set smaller than the list.
    expect(new Set(bills.map(({ Id }) => Id)).size).toBe(bills.length);
    expect([bills.length > 30, bills.length < total]).toEqual([true, true]);
    // Two broken answers must not cost a bill: the second load has to bring the same bills in the
    // same order and count 2 failures.
    platform.fail({ path: '/kvrp/', act: 'Sell.SellBill.Query', kind: 'broken', times: 2 });
    const again = await page.evaluate(() => window.client.loadBills());
    expect(again).toMatchObject({ bills, failures: 2 });
  });
}

test('a phone without network says so', async ({ page, platform }) => {
  await openRequestPage(page, '/app/mobileh5ui/');
  platform.fail({ path: '/kvrp/', kind: 'cut', times: 0 });
  await page.evaluate(() => {
    // The phone's own state decides the message here. The same `cut` fault with the network left
    // alone gives 网络无响应 in the table above.
    window.__phone.setNetwork('none');
    return window.client.lists.getWarehouseList();
  });
  await expect(page.getByRole('alert')).toContainText('当前未连接网络，请联网后再次尝试');
});
