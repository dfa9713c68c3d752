import type { Page } from '@playwright/test';
import { openScreen } from '../e2e/support/app';
import { type Builds, type Line, median, ms } from './bench';
import { withPhones } from './phone';

const RUNS = 5;
/** A manager looks at his workbench first, while the client fetches further screens. */
const SETTLING_TIME = 2000;
const CHARTS = 4;

/** From the tap until the tiles can be read, and the longest tasks until all charts stand. */
const measureOpening = (page: Page) =>
  page.getByText('经营总览').evaluate(async (line: HTMLElement, charts) => {
    const tasks: number[] = [];
    const observer = new PerformanceObserver((list) => tasks.push(...list.getEntries().map((one) => one.duration)));
    const start = performance.now();
    line.click();
    do await framePainted();
    while (!/\d/.test(document.querySelector('app-cockpit-manage .summary dd')?.textContent ?? ''));
    const readable = performance.now() - start;

    observer.observe({ type: 'longtask' });
    do await new Promise(requestAnimationFrame);
    while (document.querySelectorAll('app-cockpit-manage section.chart svg').length < charts);
    await new Promise((resolve) => setTimeout(resolve, 500));
    const [first = 0, further = 0] = tasks.sort((one, other) => other - one);
    return { readable, first, further };
  }, CHARTS);

/** What a manager waits for between his workbench and the figures of his company. */
export default async function reports({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const results: Awaited<ReturnType<typeof measureOpening>>[] = [];
  await withPhones(executablePath, demo, async (takePhone) => {
    for (let run = 0; run < RUNS; run++) {
      const { page, slowDown } = await takePhone();
      await openScreen(page, 'home/stock');
      await page.getByText('经营总览').waitFor();
      await page.waitForTimeout(SETTLING_TIME);
      await slowDown();
      results.push(await measureOpening(page));
      await page.close();
    }
  });
  const show = (name: keyof (typeof results)[number]) => ms(median(results.map((one) => one[name])));
  return [
    ['Dashboard: from the tap until its tiles can be read, CPU 4 times slower', show('readable')],
    ['Dashboard: longest task while its charts are drawn, and the next one', `${show('first')}, ${show('further')}`],
  ];
}
