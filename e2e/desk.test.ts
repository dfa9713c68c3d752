/*
 * Opens screens in a desk-sized window without touch and checks the layout and the keyboard there.
 * The layout test visits the listed screens one after another and measures in the page which texts
 * and fields reach beyond the middle column. The other test sets a filter by the enter key alone.
 */
import type { Page } from '@playwright/test';
import { goTo, openScreen } from './support/app';
import { SCREENS } from './support/screens';
import { expect, test } from './support/test';

test.use({ viewport: { width: 1440, height: 900 }, isMobile: false, hasTouch: false });

/** Those with more above their list than a title. */
const SEEN = [
  'app-stock',
  'app-trade-shopv2',
  'app-trade-city',
  'app-trade-gather-sales',
  'app-resource-publish',
  'app-oa',
  'app-logistics',
  'app-public-attach',
  'app-statement-expend',
  'app-p2-addnewfriend',
  'app-p2-iaddfriend',
  'app-p2-friendaddme',
];

/** Texts and fields beside the column in the middle. */
const findStrays = (page: Page) =>
  page.evaluate(() => {
    // With a root font of 16 pixels the column is 704 wide, so in a window of 1440 a box may span
    // from 367 to 1073; the one pixel on each side allows for rounding.
    const COLUMN = 44 * parseFloat(getComputedStyle(document.documentElement).fontSize);
    const edge = (innerWidth - COLUMN) / 2 - 1;
    const isBeside = ({ left, right }: DOMRect) => left < edge || right > innerWidth - edge;
    const strays: string[] = [];
    for (const element of document.querySelectorAll<HTMLElement>(
      'button, input, h1, h2, p, span, strong, .searchbar',
    )) {
      const box = element.getBoundingClientRect();
      // Inert, visually hidden and zero-width elements are passed over, as they take no visible
      // place.
      if (!element.checkVisibility() || element.closest('[inert], .visually-hidden') || box.width === 0) continue;
      if (isBeside(box))
        strays.push(element.innerText || (element as HTMLInputElement).placeholder || element.className);
    }
    return strays;
  });

test('on a desk everything keeps to its column', async ({ page, platform }) => {
  test.slow();
  await openScreen(page, 'home/my');
  for (const id of SEEN) {
    // An address is either a plain string or a function that works it out from the platform.
    const address = SCREENS.user[id];
    await goTo(page, typeof address === 'string' ? address : address(platform));
    // An empty screen has no strays and would pass at once, so some text must be there first.
    await expect(page.locator('main, .content').filter({ visible: true }).first()).toContainText(/\S/);
    // A soft check notes the failure under the screen's id and lets the loop go on to the next
    // one.
    await expect
      .configure({ soft: true })
      .poll(() => findStrays(page), { message: id })
      .toEqual([]);
  }
  await goTo(page, 'home/my');
  await page.getByRole('button', { name: '切换公司' }).click();
  await expect(page.getByRole('textbox', { name: '输入查询关键字' })).toBeVisible();
  await expect.poll(() => findStrays(page)).toEqual([]);
});

test('on a desk the enter key sets a filter, and the panel stays closed', async ({ page }) => {
  await openScreen(page, 'sales-bill');
  const opener = page.getByRole('button', { name: '设置筛选条件' });
  await opener.click();
  const panel = page.getByRole('dialog', { name: '筛选条件' });
  await panel.getByRole('textbox', { name: '搜索' }).fill('山海样例');
  await page.keyboard.press('Enter');
  // The filtered list comes first, so that the panel is judged after the key has taken effect.
  await expect(page.locator('app-bill-card').first()).toContainText('山海样例');
  await expect(panel).toHaveCount(0);
  await expect(opener).toBeFocused();
});
