import { type Browser, chromium, type Page } from '@playwright/test';
import { logIn } from '../e2e/support/account';
import { createPlatform } from '../platform/server';
import { type Builds, type Line, median, ms } from './bench';
import { CPU_SLOWDOWN, PHONE, slowDown, WATCH_FIELD } from './first-screen.bench';

const RUNS = 5;
/** Each of them has shops. */
const CITIES = ['上海', '杭州', '重庆', '成都', '西安', '广州'];
const FIRST_SHOP = `{
  const look = () => {
    if (document.querySelector('app-store-row')?.getBoundingClientRect().height) window.usableAt = performance.now();
    else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
}`;

const readTime = async (page: Page): Promise<number> => {
  const time = await page.waitForFunction(() => (window as unknown as { usableAt?: number }).usableAt, null, {
    timeout: 60_000,
  });
  return (await time.jsonValue())!;
};

/** A first visit, with nothing in the browser's cache. */
async function open(browser: Browser, origin: string, path: string, watch: string, isUser: boolean): Promise<number> {
  const page = await browser.newPage({ ...PHONE, baseURL: origin });
  if (isUser) await logIn(page);
  await slowDown(page);
  await page.addInitScript(watch);
  await page.goto(path, { waitUntil: 'commit' });
  const time = await readTime(page);
  await page.close();
  return time;
}

/** From a tap, or a text in the search, until the page has painted what comes of it. */
const measure = (page: Page, field: string, text: string | null, result: string): Promise<number> =>
  page.evaluate(
    async ([selector, value, awaited]) => {
      const element = document.querySelector<HTMLInputElement>(selector!)!;
      const start = performance.now();
      if (value === null) element.click();
      else {
        element.value = value;
        element.dispatchEvent(new Event('input', { bubbles: true }));
      }
      while (!document.querySelector(awaited!)) await new Promise(requestAnimationFrame);
      await new Promise((resolve) => setTimeout(resolve));
      return performance.now() - start;
    },
    [field, text, result],
  );

/** How soon the city picker shows its cities, and those of one more letter, once its script has come. */
async function pickCities(browser: Browser, baseURL: string): Promise<Line[]> {
  const page = await browser.newPage({ ...PHONE, baseURL });
  const session = await page.context().newCDPSession(page);
  await page.goto('/h5/home/shop');
  const openings: number[] = [];
  const letters: number[] = [];
  for (let run = 0; run <= RUNS; run++) {
    await page.locator('app-store-row').first().waitFor();
    await session.send('Emulation.setCPUThrottlingRate', { rate: run === 0 ? 1 : CPU_SLOWDOWN });
    openings.push(await measure(page, '.navbar button', null, '[data-letter] button'));
    letters.push(await measure(page, 'app-trade-city input', 's', 'main > .rows:first-child'));
    // From another city it is another screen: a kept one would open at once.
    await page.getByPlaceholder('请输入城市名称').fill(CITIES[run]);
    // It comes up where the last one was clicked: a person sees first which it is.
    await page.waitForTimeout(1000);
    await page.getByRole('button', { name: CITIES[run] }).click();
  }
  await page.close();
  return [
    ['Market: the city picker opens, CPU 4 times slower', ms(median(openings.slice(1)))],
    ['Market: its cities follow a letter', ms(median(letters.slice(1)))],
  ];
}

/** How much later than the first field of the login a user reads the first shop. */
export default async function market({ chromium: executablePath, client }: Builds): Promise<Line[]> {
  const platform = await createPlatform({ built: client });
  const browser = await chromium.launch({ executablePath });
  try {
    const later: number[] = [];
    for (let run = 0; run <= RUNS; run++) {
      const field = await open(browser, platform.origin, '/h5/', WATCH_FIELD, false);
      later.push((await open(browser, platform.origin, '/h5/home/shop', FIRST_SHOP, true)) - field);
    }
    return [
      ['Market: first shop after the first field of a login', ms(median(later.slice(1)))],
      ...(await pickCities(browser, platform.origin)),
    ];
  } finally {
    await browser.close();
    await platform.close();
  }
}
