import type { Page } from '@playwright/test';
import { logIn } from '../e2e/support/account';
import { swipe } from '../e2e/support/touch';
import type { Platform } from '../platform/server';
import { addExchangeBill, exchangedBills } from '../platform/world/exchange-bills';
import { booksOf } from '../platform/world/table';
import { type Builds, type Line, median, ms } from './bench';
import { LINE } from './first-screen.bench';
import { withPhones } from './phone';

const RUNS = 7;
/** So often each road is taken at full speed first, until the browser has compiled its code. */
const WARM_UPS = 5;

const LIST = '/h5/home/transaction/(gather_sales:gather_sales)';
const CARD = 'app-bill-card';
const ROW = `app-trade-gather-sales ${CARD}`;
const DETAIL = 'app-trade-gather-detail-sales';
const ITEM = `${DETAIL} app-item-table li`;

/** So many more bills that 青禾钢贸 has received today. */
function addBills(platform: Platform, count: number): void {
  const bill = exchangedBills(booksOf(platform, 1001), 'sales', 'To').at(-1)!;
  for (let index = 0; index < count; index++) addExchangeBill(platform, { ...bill, items: bill.items.slice(0, 1) });
}

/** Loads the list page by page until it has so many rows, at full speed. */
async function loadList(page: Page, wanted: number): Promise<void> {
  await page.locator(ROW).first().waitFor();
  await page.evaluate(
    async ([row, count]) => {
      while (document.querySelectorAll(row).length < count) {
        document.querySelector<HTMLElement>('button.load-more')?.click();
        await new Promise(requestAnimationFrame);
      }
    },
    [ROW, wanted] as const,
  );
}

/**
 * From a click on the last of the elements, or from a step back, until what it leads to has been painted. `isOwnTime`
 * leaves out the wait for the server.
 */
const measure = (page: Page, clicked: string | null, awaited: string, count = 1, isOwnTime = false) =>
  page.evaluate(
    async ([target, result, wanted, isOwn]) => {
      // The length of a live collection is at hand. Looking through 2,000 bills in each frame would be measured, too.
      const live = /^[\w-]+$/.test(result) && document.getElementsByTagName(result);
      performance.clearResourceTimings();
      const start = performance.now();
      if (target) [...document.querySelectorAll<HTMLElement>(target)].at(-1)!.click();
      else history.back();
      do await framePainted();
      while ((live || document.querySelectorAll(result)).length < wanted);
      const end = performance.now();
      const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      return end - (isOwn ? Math.max(start, ...requests.map((one) => one.responseEnd)) : start);
    },
    [clicked, awaited, count, isOwnTime] as const,
  );

/** The longest time between two frames while a finger moves the list. */
export async function measureScroll(page: Page): Promise<number> {
  const watching = page.evaluate(async () => {
    let last = await new Promise(requestAnimationFrame);
    let longest = 0;
    const end = last + 1500;
    while (last < end) {
      const now = await new Promise(requestAnimationFrame);
      longest = Math.max(longest, now - last);
      last = now;
    }
    return longest;
  });
  await swipe(page, [195, 650], [195, 150]);
  return watching;
}

/** What a user of a slow phone waits for between screens and in long lists. */
export default async function lists({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const times = { open: [], items: [], back: [], scroll: [], append: [] } as Record<string, number[]>;
  await withPhones(executablePath, demo, async (takePhone, platform) => {
    addBills(platform, 400);
    const { page, session, slowDown } = await takePhone();
    const settle = () => page.waitForTimeout(700);

    await logIn(page);
    await page.goto(LIST);
    await loadList(page, 500);
    for (let run = -WARM_UPS; run < RUNS; run++) {
      if (run === 0) await slowDown();
      await settle();
      times['open'].push(await measure(page, ROW, DETAIL));
      await settle();
      times['back'].push(await measure(page, null, `${ROW}:first-child`));
    }
    await session.send('Network.enable');
    await session.send('Network.emulateNetworkConditions', LINE);
    for (let run = 0; run < RUNS; run++) {
      await settle();
      times['items'].push(await measure(page, ROW, ITEM));
      await settle();
      await measure(page, null, ROW);
    }
    await session.send('Network.emulateNetworkConditions', { ...LINE, latency: 0, downloadThroughput: -1 });
    await slowDown(1);

    addBills(platform, 1700);
    await page.goto(LIST);
    await loadList(page, 2000);
    await slowDown();
    for (let run = 0; run < RUNS; run++) {
      await settle();
      times['scroll'].push(await measureScroll(page));
      const next = (await page.locator(CARD).count()) + 1;
      times['append'].push(await measure(page, 'button.load-more', CARD, next, true));
    }
  });
  const shown = (values: number[]) => ms(median(values.slice(-RUNS)));
  return [
    ['Screens: from the click to the next one, CPU 4 times slower', shown(times['open'])],
    ['Screens: from the click to the items of a bill, 1.6 Mbit/s', shown(times['items'])],
    ['Screens: from back to a kept list of 500 bills', shown(times['back'])],
    ['Lists: longest frame while 2,000 bills scroll', shown(times['scroll'])],
    ['Lists: the next page of 2,000 bills appended', shown(times['append'])],
  ];
}
