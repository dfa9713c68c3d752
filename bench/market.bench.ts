import { type Browser, chromium, type Page } from '@playwright/test';
import { logIn } from '../e2e/support/account';
import { createPlatform } from '../platform/server';
import { type Builds, type Line, median, ms } from './bench';
import { PHONE, slowDown, WATCH_FIELD } from './first-screen.bench';

const RUNS = 5;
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

/** How much later than the first field of the login a user reads the first shop. */
export async function market({ chromium: executablePath, client }: Builds): Promise<Line[]> {
  const platform = await createPlatform({ built: client });
  const browser = await chromium.launch({ executablePath });
  try {
    const later: number[] = [];
    for (let run = 0; run <= RUNS; run++) {
      const field = await open(browser, platform.origin, '/h5/', WATCH_FIELD, false);
      later.push((await open(browser, platform.origin, '/h5/home/shop', FIRST_SHOP, true)) - field);
    }
    return [['Market: first shop after the first field of a login', ms(median(later.slice(1)))]];
  } finally {
    await browser.close();
    await platform.close();
  }
}
