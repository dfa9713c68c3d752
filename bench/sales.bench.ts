/*
 * Submits a long stock sale straight to the platform, opens it in the editor and measures there on
 * one phone. First come the changes of a field, timed until the totals show another text, then the
 * scrolling. The rows and the slowed processor carry over from the first part to the second, so
 * the order matters.
 */
import type { Page } from '@playwright/test';
import { goTo, openScreen } from '../e2e/support/app';
import type { Platform } from '../platform/server';
import { stock } from '../platform/world/stock';
import { booksOf } from '../platform/world/table';
import { type Builds, type Line, median, ms } from './bench';
import { measureScroll } from './lists.bench';
import { withPhones } from './phone';

const ROWS = 200;
const RUNS = 7;
const WARM_UPS = 5;

/** Sells a piece of each lot, with the request that the editor sends. */
async function sell(page: Page, platform: Platform): Promise<number> {
  // Takes up to 200 of the lots that match; with fewer, the wait for the last row would not end
  // well.
  const lots = stock(booksOf(platform, 1001)).filter((lot) => lot.UnitNumber > 0 && lot.Available === 2);
  const itemList = lots.slice(0, ROWS).map((lot) => ({
    StockId: lot.Id,
    UnitNumber: 1,
    Quantity: lot.UnitWeight,
    Price: lot.GuidePrice,
  }));
  const day = platform.now().toISOString().slice(0, 10);
  const sellBill = { CustomerId: 101, CompanyId: 1, TeamId: 1, Seller: 10001, BilledDate: day, IsNeedInvoice: 0 };
  const reply = await page.request.post(
    '/kvrp/qhgm/PageFunRouter.act?act=Sell.SellBill.Submit&eact=Sell.SellBill.Add',
    { form: { sn: '1', json: JSON.stringify({ itemList, sellBill }) } },
  );
  const { data, message } = await reply.json();
  // Without this check the editor would be opened for a bill that does not exist.
  if (!data?.Id) throw new Error(`The stock sale was refused: ${message}`);
  return data.Id;
}

/** What a clerk waits for in a long stock sale. */
export default async function sales({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const times = { change: [] as number[], scroll: [] as number[] };
  await withPhones(executablePath, demo, async (takePhone, platform) => {
    const { page, slowDown } = await takePhone();
    await openScreen(page, 'home/my');
    await goTo(page, `sales-bill/detail/${await sell(page, platform)}`);
    await page.getByRole('button', { name: '编辑' }).tap();
    // The index starts at 0, so this is row 200. It need only be in the document, as it may lie
    // far below the visible part.
    await page
      .locator('app-stock-sale-row')
      .nth(ROWS - 1)
      .waitFor({ state: 'attached' });
    // Counts from -5 to 6: five changes at full speed, then seven on the slowed phone.
    for (let run = -WARM_UPS; run < RUNS; run++) {
      if (run === 0) await slowDown();
      await page.waitForTimeout(500);
      times.change.push(
        await page.evaluate(async (pieces) => {
          const field = [...document.querySelectorAll<HTMLInputElement>('app-stock-sale-row input[entry]')].find(
            ({ placeholder }) => placeholder === '件数',
          )!;
          const totals = document.querySelector('app-editor-totals')!;
          // Has to be read before the event, or the new totals could be taken for the old ones.
          const before = totals.textContent;
          field.value = String(pieces);
          const start = performance.now();
          field.dispatchEvent(new Event('change'));
          do await framePainted();
          while (totals.textContent === before);
          // The quantities run from 995 to 1006 and none comes twice: an equal one would leave the
          // totals as they are and the loop waiting.
          return performance.now() - start;
        }, 1000 + run),
      );
    }
    for (let run = 0; run < RUNS; run++) {
      await page.waitForTimeout(500);
      times.scroll.push(await measureScroll(page));
    }
  });
  // Of the 12 changes the last 7 count, which leaves out the warm-ups.
  return [
    [
      `Stock sale of ${ROWS} rows: a changed field with its totals, CPU 4 times slower`,
      ms(median(times.change.slice(-RUNS))),
    ],
    [`Stock sale of ${ROWS} rows: longest frame while it scrolls`, ms(median(times.scroll))],
  ];
}
