/*
 * Describes two user journeys as a starting path and an ordered list of steps, and hands each to
 * failingRoad. A step names what must be seen and may carry the act that leads to it. The second
 * journey needs a bill id in its path, so a Platform is built while the module loads, just to look
 * one up.
 */
import { Platform } from '../platform/server';
import { billFiles } from '../platform/world/bill-files';
import { exchangedBills } from '../platform/world/exchange-bills';
import { booksOf } from '../platform/world/table';
import { failingRoad } from './support/failing-road';

failingRoad('a buyer opens a bill that waits for its audit', {
  path: 'trade/gather_sales/5',
  steps: [
    { see: (page) => page.locator('app-bill-card').first() },
    {
      act: (page) => page.locator('app-bill-card').first().tap(),
      see: (page) => page.getByText('合计金额（元）'),
    },
  ],
});

/** The last received purchase bill without a contract. */
const world = booksOf(new Platform({ today: '2026-03-18' }), 1001);
const RECEIVED_PURCHASE = exchangedBills(world, 'purchase', 'To')
  .filter((one) => !one.IsESignature && !one.ExchangeInvoiceNumber)
  .at(-1)!.Id;

failingRoad('a seller signs for a bill', {
  path: `trade-gather/purchase/${RECEIVED_PURCHASE}`,
  steps: [
    { see: (page) => page.getByText('合计金额（元）') },
    {
      act: async (page) => {
        await page.getByRole('button', { name: '签约' }).tap();
        await page.getByRole('radio', { name: '加工合同' }).tap();
      },
      see: (page) => page.getByRole('button', { name: /_.*\d{14}\.pdf/ }),
      // Asks the platform's own books whether the signed file exists, independent of what the page
      // shows.
      isDone: (platform) => billFiles(booksOf(platform, 1001)).some((one) => /_.*\d{14}\.pdf/.test(one.FileName)),
    },
  ],
});
