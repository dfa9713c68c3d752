import type { Page } from '@playwright/test';
import { openScreen } from '../e2e/support/app';
import { type Builds, type Line, median, ms } from './bench';
import { withPhones } from './phone';

const RUNS = 5;
/** A user looks at the list first, while the client fetches further screens. */
const SETTLING_TIME = 2000;
const LONG_LISTS = /act=(Supplier|Project)\.Enum\.List/;

const rows = Array.from({ length: 5000 }, (_, index) => ({
  value: index + 1,
  text: `样例钢铁贸易有限公司${index + 1}`,
  pinyin: `ylgtmyyxgs${index + 1}`,
}));

/** From the first tap until the panel has been painted, and the longest frame until its lists have come. */
const measureOpening = (page: Page) =>
  page.getByRole('button', { name: '设置筛选条件' }).evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    do await framePainted();
    while (!document.querySelector('app-filter-panel .toolbar'));
    const opened = performance.now() - start;

    let longest = 0;
    let last = await new Promise(requestAnimationFrame);
    const end = last + 3000;
    while (last < end) {
      const now = await new Promise(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return { opened, longest };
  });

/** The filters of a list in a company with very many suppliers and projects, on a slow phone. */
export default async function filterPanel({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const results: Awaited<ReturnType<typeof measureOpening>>[] = [];
  await withPhones(executablePath, demo, async (takePhone) => {
    for (let run = 0; run < RUNS; run++) {
      const { page, slowDown } = await takePhone();
      let answers = 0;
      await page.route(LONG_LISTS, async (route) => {
        answers += 1;
        await route.fulfill({ json: { status: 0, data: rows } });
      });
      await openScreen(page, 'purchase-bill');
      await page.locator('app-bill-card').first().waitFor();
      await page.waitForTimeout(SETTLING_TIME);
      await slowDown();
      results.push(await measureOpening(page));
      if (answers < 2) throw new Error('The long lists have not been asked for');
      await page.close();
    }
  });
  return [
    ['Filter panel: from the first tap until it is there', ms(median(results.map((one) => one.opened)))],
    ['Filter panel: longest frame while 10,000 entries arrive', ms(median(results.map((one) => one.longest)))],
  ];
}
