import { chromium, type Page } from '@playwright/test';
import { createPlatform } from '../platform/server';
import { type Builds, kB, type Line, median, ms, ratio } from './bench';

const RUNS = 5;
export const PHONE = {
  viewport: { width: 390, height: 780 },
  isMobile: true,
  hasTouch: true,
  userAgent: 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0 Mobile Safari/537.36',
};
/** A phone in a warehouse. */
export const LINE = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };
export const CPU_SLOWDOWN = 4;

/** When the first text field can be touched, in ms since the navigation began. */
export const WATCH_FIELD = `{
  const look = () => {
    const field = [...document.querySelectorAll('input')].find((input) => !['checkbox', 'radio'].includes(input.type));
    const { x, y, width, height } = field?.getBoundingClientRect() ?? {};
    if (width && document.elementFromPoint(x + width / 2, y + height / 2) === field) window.usableAt = performance.now();
    else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
}`;

async function visit(chromiumPath: string, built: string): Promise<{ bytes: number; usableAt: number }> {
  const platform = await createPlatform({ built });
  const browser = await chromium.launch({ executablePath: chromiumPath });
  try {
    const page = await browser.newPage(PHONE);
    const countBytes = await slowDown(page);
    await page.addInitScript(WATCH_FIELD);
    await page.goto(`${platform.origin}/h5/`);
    const usableAt = await page.waitForFunction(() => (window as unknown as { usableAt?: number }).usableAt);
    const bytes = countBytes();
    return { bytes, usableAt: (await usableAt.jsonValue())! };
  } finally {
    await browser.close();
    await platform.close();
  }
}

export async function slowDown(page: Page): Promise<() => number> {
  const session = await page.context().newCDPSession(page);
  let bytes = 0;
  session.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', LINE);
  await session.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
  return () => bytes;
}

/** What a first visit costs, beside a page with one field on the same framework and kit. */
export default async function firstScreen({ chromium: path, client, bare }: Builds): Promise<Line[]> {
  // The platform compresses a build once and keeps the result.
  await Promise.all([visit(path, client), visit(path, bare)]);
  const visits = { client: [] as number[], bare: [] as number[] };
  const bytes = { client: 0, bare: 0 };
  for (let run = 0; run < RUNS; run++) {
    for (const [name, built] of [['client', client] as const, ['bare', bare] as const]) {
      const visited = await visit(path, built);
      visits[name].push(visited.usableAt);
      bytes[name] = visited.bytes;
    }
  }
  const usable = median(visits.client);
  const bareUsable = median(visits.bare);
  return [
    ['First screen: over the wire, beside a bare page', `${kB(bytes.client)}, bare ${kB(bytes.bare)}`],
    [
      'First screen: first usable field, CPU 4 times slower, 1.6 Mbit/s',
      `${ms(usable)}, bare ${ms(bareUsable)}, ${ratio(usable, bareUsable)}`,
    ],
  ];
}
