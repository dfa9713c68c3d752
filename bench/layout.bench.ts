import { goTo, openScreen } from '../e2e/support/app';
import { SCREENS } from '../e2e/support/screens';
import type { Builds, Line } from './bench';
import { withPhones } from './phone';

const DELAY = 300;
const REST = 700;
const DETAILS = [
  'app-oa-detail-v2',
  'app-p2-bizcard',
  'app-trade-shop-detail',
  'app-trade-gather-detail-sales',
  'app-trade-gather-detail-purchase',
  'app-trade-sell-detail-sales',
  'app-trade-sell-detail-purchase',
  'app-sales-bill-detail',
  'app-sales-order-detail',
  'app-purchase-bill-detail',
  'app-logistics-order-detail',
  'app-logistics-carriage-detail',
];

/** How far what is already there moves under the finger while the rest of a detail arrives, each answer 300 ms late. */
export default async function layout({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  return withPhones(executablePath, demo, async (takePhone, platform) => {
    const { page } = await takePhone();
    await openScreen(page, 'home/my');
    await page.evaluate(() => {
      window.shifts = 0;
      new PerformanceObserver((list) => {
        for (const entry of list.getEntries()) window.shifts += (entry as unknown as { value: number }).value;
      }).observe({ type: 'layout-shift' });
    });
    platform.fail({ kind: 'late', delay: DELAY, times: 0 });
    let lastAnswer = performance.now();
    const notice = () => (lastAnswer = performance.now());
    page.on('request', notice).on('requestfinished', notice);
    const lines: Line[] = [];
    for (const id of DETAILS) {
      const address = SCREENS.user[id];
      await page.evaluate(() => (window.shifts = 0));
      await goTo(page, typeof address === 'string' ? address : address(platform));
      do await page.waitForTimeout(REST);
      while (performance.now() - lastAnswer < REST);
      const shift = await page.evaluate(() => window.shifts);
      lines.push([`Layout shift while ${id.replace('app-', '')} arrives, answers 300 ms late`, shift.toFixed(3)]);
    }
    return lines;
  });
}

declare global {
  var shifts: number;
}
