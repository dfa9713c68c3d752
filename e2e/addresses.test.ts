/*
 * Walks through the addresses that the app lists on its own `demo/addresses` page, once for each
 * of two base paths. The `dt` texts give route patterns and the `dd` texts the matching screen
 * selectors, paired by position. `findSample` turns a pattern into a path that can be opened; the
 * loop then expects visible text, no loading sign, no errors and a way back.
 */
import type { Platform } from '../platform/server';
import { logIn } from './support/account';
import { answerDialog, goTo } from './support/app';
import { SCREENS, UNSEEN } from './support/screens';
import { expect, test } from './support/test';

/** The addresses of a variant are shared out among so many tests, which run side by side. */
const PARTS = 3;
const LEAVE = '您想要退出应用吗';
/** Where the screen's own sample doesn't fit the address. */
const SAMPLES: Record<string, string> = {
  'msg-category/:isgoback': 'msg-category/y',
  'p2bizcardshare/:userid/:tenantid/:sharepage/:companyid': 'p2bizcardshare/10002/1001/n/1001',
  'p2bizcardprint/:userid/:tenantid/:sharepage': 'p2bizcardprint/10002/1001/n',
  'oa/detail-soper/:type/:pid/:nid/:issendsms': 'oa/detail-soper/assist/1/1/0',
  'cockpit-business/detail/:pagetype/:customerid/:title': 'cockpit-business/detail/sales/1/青禾仓储',
  'cockpit-project/detail/:pagetype/:projectid/:title': 'cockpit-project/detail/sales/1/样例工程',
};

function findSample(platform: Platform, pattern: string): string {
  if (SAMPLES[pattern] || !/\/:/.test(pattern)) return SAMPLES[pattern] ?? pattern;
  // Each parameter becomes one path segment: `msglist/:id` gives `^msglist/[^/]*$`, which fits
  // `msglist/1` but not `msglist/1/2`.
  const shape = new RegExp(`^${pattern.replace(/\/:\w+/g, '/[^/]*')}$`);
  const sample = Object.values(SCREENS.user)
    .map((address) => (typeof address === 'string' ? address : address(platform)))
    .map((path) => path.replace(/^\/(h5|app\/mobileh5ui)\//, ''))
    .find((path) => shape.test(path));
  // A new pattern without a sample has to fail here, or its screen would go unopened.
  if (!sample) throw new Error(`No sample for ${pattern}`);
  return sample;
}

for (const variant of ['/app/mobileh5ui/', '/h5/']) {
  for (let part = 0; part < PARTS; part++) {
    test(`every address of ${variant} opens its screen, and has a way back, ${part + 1}`, async ({
      page,
      platform,
    }) => {
      test.slow();
      let errors: string[] = [];
      page.on('pageerror', (error) => errors.push(String(error)));
      page.on('console', (message) => {
        if (message.type() === 'error') errors.push(message.text());
      });
      await logIn(page);
      await page.goto(`${variant}demo/addresses`);
      await page.locator('dd').first().waitFor();
      const patterns = await page.locator('dt').allTextContents();
      const screens = await page.locator('dd').allTextContents();
      expect(patterns.length).toBeGreaterThan(20);
      // With three parts, the first takes 0, 3, 6 and the second 1, 4, 7, so no address is opened
      // twice.
      for (let index = part; index < patterns.length; index += PARTS) {
        if (UNSEEN.includes(screens[index])) continue;
        const path = findSample(platform, patterns[index]);
        // The listeners write to whatever array `errors` holds now, so a fresh one leaves earlier
        // addresses out.
        errors = [];
        await goTo(page, path);
        const screen = page.locator(screens[index]).filter({ visible: true });
        await expect.soft(screen, path).toContainText(/\S/);
        await expect.soft(page.locator('#waiteloading'), path).toBeHidden();
        expect.soft(errors, path).toEqual([]);
        await page.evaluate(() => history.back());
        const question = page.getByRole('alertdialog').getByText(LEAVE);
        // Page addresses are percent-encoded, so samples with Chinese titles compare only after
        // decoding. The question about leaving the app counts as a way back too.
        const hasGone = async () => !decodeURI(page.url()).endsWith(`/${path}`) || (await question.count()) > 0;
        await expect.soft.poll(hasGone, { message: `back from ${path}` }).toBe(true);
        if ((await question.count()) > 0) await answerDialog(page, LEAVE, '取消');
      }
    });
  }
}
