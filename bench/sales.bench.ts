import { goTo, openScreen } from '../e2e/support/app';
import { salesRows, STOCK_SALE } from '../platform/world/sales-bills';
import { booksOf } from '../platform/world/table';
import { type Builds, type Line, median, ms } from './bench';
import { measureScroll } from './lists.bench';
import { withPhones } from './phone';

const ROWS = 200;
const RUNS = 7;
const WARM_UPS = 5;

/** What a clerk waits for in a long stock sale. */
export async function sales({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const times = { change: [] as number[], scroll: [] as number[] };
  await withPhones(executablePath, demo, async (takePhone, platform) => {
    const { page, slowDown } = await takePhone();
    await openScreen(page, 'home/my');
    const rows = salesRows(booksOf(platform, 1001)).filter((one) => one.SubType === STOCK_SALE);
    const bill = { ...rows[0], Item: rows.slice(0, ROWS) };
    // As the detail hands it over.
    await page.evaluate(
      (record) => sessionStorage.setItem('tempbzyh_salesBillDataInfos', JSON.stringify({ bn7yd: record })),
      bill,
    );
    await goTo(page, 'sales-bill/inventory/edit');
    await page
      .locator('app-stock-sale-row')
      .nth(ROWS - 1)
      .waitFor({ state: 'attached' });
    for (let run = -WARM_UPS; run < RUNS; run++) {
      if (run === 0) await slowDown();
      await page.waitForTimeout(500);
      times.change.push(
        await page.evaluate(async (pieces) => {
          const field = [...document.querySelectorAll<HTMLInputElement>('app-stock-sale-row input[entry]')].find(
            ({ placeholder }) => placeholder === '件数',
          )!;
          const totals = document.querySelector('app-editor-totals')!;
          const before = totals.textContent;
          field.value = String(pieces);
          const start = performance.now();
          field.dispatchEvent(new Event('change'));
          do await framePainted();
          while (totals.textContent === before);
          return performance.now() - start;
        }, 1000 + run),
      );
    }
    for (let run = 0; run < RUNS; run++) {
      await page.waitForTimeout(500);
      times.scroll.push(await measureScroll(page));
    }
  });
  return [
    [
      `Stock sale of ${ROWS} rows: a changed field with its totals, CPU 4 times slower`,
      ms(median(times.change.slice(-RUNS))),
    ],
    [`Stock sale of ${ROWS} rows: longest frame while it scrolls`, ms(median(times.scroll))],
  ];
}
