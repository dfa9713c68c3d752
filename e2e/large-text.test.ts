/*
 * Enlarges the text on narrow screens and measures the layout in the browser. The first tests walk
 * through the screens of SEEN and let findBroken look for figures that wrap, collide or stick out.
 * The last test holds back the data of a screen, notes where a button stands, lets the data in and
 * expects the button at the same height. Both enlarge the text by a style tag that a full page
 * load would drop, so it is added once and the screens are then changed with goTo.
 */
import type { Page } from '@playwright/test';
import { goTo, openScreen } from './support/app';
import { SCREENS } from './support/screens';
import { expect, test } from './support/test';

const SEEN = [
  'app-statement-expend',
  'app-cockpit-project',
  'app-sales-bill',
  'app-sales-bill-detail-sign',
  'app-purchase-bill-detail-addlogistics',
  'app-user-changepwdbyold',
  'app-sales-order',
  'app-trade-gather-sales',
  'app-purchase-bill-detail',
  'app-purchase-bill-detail-logisticsorder',
  'app-logistics-order-detail',
  'app-dispatch-bill',
  'app-trade-shop-detail',
  'app-resource-publish',
  'app-trade-shopv2',
];

/** Figures, days, sizes and grades that go on in the next line, run into their neighbour, or leave their screen or card. */
const findBroken = (page: Page) =>
  page.evaluate(() => {
    const boxes: [text: string, box: DOMRect][] = [];
    const broken: string[] = [];
    // Only the first match of the selector is searched, and the text nodes come in document order,
    // which the comparison of neighbours below relies on.
    const texts = document.createTreeWalker(document.querySelector('main, .content')!, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const { data, parentElement } = texts.currentNode as Text;
      if (!parentElement?.checkVisibility() || parentElement.closest('p, .card-tags, .spinner')) continue;
      // A figure may begin with capitals or Φ and runs on to the first character outside the set:
      // HRB400E and 6,128 are one figure each, while "12 345" counts as two.
      for (const { 0: figure, index } of data.matchAll(/[ΦA-Z]*\d[\dA-Zm.,*#-]*/g)) {
        const range = document.createRange();
        range.setStart(texts.currentNode, index);
        range.setEnd(texts.currentNode, index + figure.length);
        // A range has a rectangle for each line it touches. Rounding keeps tiny differences in
        // height from counting as another line.
        const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)));
        if (lines.size > 1) broken.push(`${figure} breaks`);
        const box = range.getBoundingClientRect();
        const { right } = (parentElement.closest('.card') ?? document.body).getBoundingClientRect();
        if (box.right > right) broken.push(`${figure} is cut`);
        boxes.push([figure, box]);
      }
    }
    for (const [index, [text, box]] of boxes.entries()) {
      // The last figure has no neighbour, and the empty array then leaves other undefined.
      const [next, other] = boxes[index + 1] ?? [];
      if (!other || Math.abs(other.top - box.top) > 2) continue;
      // One pixel of overlap is tolerated. If a figure ends at 50, a neighbour that starts at 48.5
      // is reported and one that starts at 49.5 is not.
      if (other.left < box.right - 1 && other.right > box.left + 1) broken.push(`${text} runs into ${next}`);
    }
    return broken;
  });

for (const [width, scale] of [
  [320, 1.3],
  [390, 1.3],
]) {
  test(`at ${width} px and ${scale * 100} % no figure and no size breaks`, async ({ page, platform }) => {
    test.slow();
    await page.setViewportSize({ width, height: 780 });
    await openScreen(page, 'home/my');
    // A scale of 1.3 gives 162.5 %, the same size that the last test writes out.
    await page.addStyleTag({ content: `html { font-size: ${scale * 125}% !important }` });
    for (const id of SEEN) {
      const address = SCREENS.user[id];
      await goTo(page, typeof address === 'string' ? address : address(platform));
      // An empty screen has no broken figures and would pass, so the spinner must be gone and a
      // digit must be there first.
      await expect(page.locator('.spinner:visible')).toHaveCount(0);
      await expect(page.locator('main, .content').filter({ visible: true }).first()).toContainText(/\d/);
      // A screen that still slides in stands beside its place.
      await expect
        .configure({ soft: true })
        .poll(() => findBroken(page), { message: id })
        .toEqual([]);
    }
  });
}

/** Buttons that stand under figures or names which come late. */
const AIMED_AT = [
  ['app-stock', '销售订单', '6,128'],
  ['app-resource-publish', '确认', '青禾样例钢铁贸易有限公司'],
  ['app-statement-income', '客户', '71,876,874.92'],
  ['app-p2-bizcard', '关注', '月成交'],
  ['app-public-attach', '只看图片', '2个'],
] as const;

test('at 320 px and 130 % nothing that comes late moves what a finger is aiming at', async ({ page, platform }) => {
  test.slow();
  await page.setViewportSize({ width: 320, height: 780 });
  await openScreen(page, 'home/my');
  await page.addStyleTag({ content: 'html { font-size: 162.5% !important }' });
  for (const [id, name, late] of AIMED_AT) {
    // The promise runs its callback at once, so release is the real resolve before the route can
    // use it.
    let release = () => {};
    const released = new Promise<void>((resolve) => (release = resolve));
    await page.route(
      ({ pathname }) => !pathname.includes('/mobileh5ui/'),
      async (route) => {
        await released;
        await route.continue();
      },
    );
    const address = SCREENS.user[id];
    await goTo(page, typeof address === 'string' ? address : address(platform));
    const aim = page.getByText(name).filter({ visible: true }).first();
    const place = async () => Math.round((await aim.boundingBox())!.y);
    // Measured during a slide, the first height would be wrong and the comparison worthless.
    await (await aim.elementHandle())!.waitForElementState('stable');
    const before = await place();
    release();
    await expect(page.getByText(late).filter({ visible: true }).first()).toBeVisible();
    expect.soft(await place(), id).toBe(before);
    // Waits for handlers that still run and removes the route, so that the next screen is held by
    // its own promise alone.
    await page.unrouteAll({ behavior: 'wait' });
  }
});
