import type { Page } from '@playwright/test';
import { openScreen } from '../e2e/support/app';
import { fleetOrders } from '../platform/world/fleet-orders';
import { booksOf } from '../platform/world/table';
import { type Builds, type Line, median, ms } from './bench';
import { LINE } from './first-screen.bench';
import { withPhones } from './phone';

const RUNS = 5;
/** Five pages of 500 cars and five of 500 drivers; a sixth of both after an add. */
const PAGES = 10;

/** How long a dispatcher waits for 500 cars and 500 drivers, and again after he has added one of each. */
export default async function lorries({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const times = { opened: [] as number[], added: [] as number[] };
  await withPhones(executablePath, demo, async (takePhone, platform) => {
    const { page, session } = await takePhone();
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    await openScreen(page, `logistics-carriage/detail/${fleetOrders(booksOf(platform, 1001)).at(-1)!.Id}`);
    await session.send('Network.enable');
    // The first time loads the scripts of the screens.
    for (let run = -1; run < RUNS; run++) {
      await button('报车号').waitFor();
      await session.send('Network.emulateNetworkConditions', { ...LINE, offline: false });
      const opened = await measure(page, '报车号', 'tap', PAGES);
      await button('+新增').tap();
      await page.getByRole('textbox', { name: '车号' }).fill(`样T${10_000 + run}`);
      await page.getByRole('textbox', { name: '司机' }).fill(`司机${run + 2}`);
      const added = await measure(page, '保存', 'Driver.Add', PAGES + 2);
      if (run >= 0) {
        times.opened.push(opened);
        times.added.push(added);
      }
      await button('返回').tap();
    }
  });
  return [
    ['Report of lorries: 500 cars and 500 drivers after the tap', ms(median(times.opened))],
    ['Report of lorries: the same after both were added', ms(median(times.added))],
  ];
}

/** Taps a button and waits for the pages of both registers, from the tap or from the end of another request. */
const measure = (page: Page, name: string, from: string, count: number): Promise<number> =>
  page.evaluate(
    ([text, start, pages]) =>
      new Promise<number>((resolve) => {
        const buttons = [...document.querySelectorAll('button')].filter((one) => one.checkVisibility());
        const ends: number[] = [];
        let begin = performance.now();
        new PerformanceObserver((list, observer) => {
          for (const { name: url, responseEnd } of list.getEntries() as PerformanceResourceTiming[]) {
            if (url.includes(start)) begin = responseEnd;
            if (/Fleet\.Base\.(Transport|Driver)\.Query/.test(url)) ends.push(responseEnd);
          }
          if (ends.length < pages) return;
          observer.disconnect();
          resolve(Math.max(...ends) - begin);
        }).observe({ type: 'resource' });
        buttons.find((one) => one.textContent.trim() === text)!.click();
      }),
    [name, from, count] as const,
  );
