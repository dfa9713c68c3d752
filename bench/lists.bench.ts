import { chromium, type Page } from '@playwright/test';
import { swipe } from '../e2e/support/touch';
import { createPlatform } from '../platform/server';
import { type Builds, type Line, median, ms } from './bench';

const RUNS = 7;
/** So often each road is taken at full speed first, until the browser has compiled its code. */
const WARM_UPS = 5;
const CPU_SLOWDOWN = 4;
const VIEW = { viewport: { width: 390, height: 780 }, isMobile: true, hasTouch: true };

/** Opens a list and loads it page by page until it has so many rows, at full speed. */
async function loadList(page: Page, address: string, wanted: number): Promise<void> {
  await page.goto(address);
  await page.locator('app-bill-demo').first().waitFor();
  await page.evaluate(async (count) => {
    while (document.querySelectorAll('app-bill-demo').length < count) {
      document.querySelector<HTMLElement>('button.load-more')?.click();
      await new Promise(requestAnimationFrame);
    }
  }, wanted);
}

/** From a click on the last of the elements, or from a step back, until what it leads to has been painted. */
const measure = (page: Page, clicked: string | null, awaited: string, count = 1) =>
  page.evaluate(
    async ([target, result, wanted]) => {
      const start = performance.now();
      if (target) [...document.querySelectorAll<HTMLElement>(target)].at(-1)!.click();
      else history.back();
      do await new Promise(requestAnimationFrame);
      while (document.querySelectorAll(result).length < wanted);
      // The frame that has it is painted before the next task.
      await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - start;
    },
    [clicked, awaited, count] as const,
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
export async function lists({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const platform = await createPlatform({ built: demo });
  const browser = await chromium.launch({ executablePath });
  const times = { open: [] as number[], back: [] as number[], scroll: [] as number[], append: [] as number[] };
  try {
    const page = await browser.newPage(VIEW);
    const session = await page.context().newCDPSession(page);
    const slowDown = (rate: number) => session.send('Emulation.setCPUThrottlingRate', { rate });
    const settle = () => page.waitForTimeout(700);

    await loadList(page, `${platform.origin}/h5/demo/msglist/500`, 500);
    for (let run = -WARM_UPS; run < RUNS; run++) {
      if (run === 0) await slowDown(CPU_SLOWDOWN);
      await settle();
      times.open.push(await measure(page, 'app-bill-demo', 'app-demo-detail'));
      await settle();
      times.back.push(await measure(page, null, 'app-bill-demo'));
    }
    await slowDown(1);

    await loadList(page, `${platform.origin}/h5/demo/msglist/2100`, 2000);
    await slowDown(CPU_SLOWDOWN);
    for (let run = 0; run < RUNS; run++) {
      await settle();
      times.scroll.push(await measureScroll(page));
      const next = (await page.locator('app-bill-demo').count()) + 1;
      times.append.push(await measure(page, 'button.load-more', 'app-bill-demo', next));
    }
  } finally {
    await browser.close();
    await platform.close();
  }
  const shown = (values: number[]) => ms(median(values.slice(-RUNS)));
  return [
    ['Screens: from the click to the next one, CPU 4 times slower', shown(times.open)],
    ['Screens: from back to a kept list of 500 bills', shown(times.back)],
    ['Lists: longest frame while 2,000 bills scroll', shown(times.scroll)],
    ['Lists: the next page of 2,000 bills appended', shown(times.append)],
  ];
}
