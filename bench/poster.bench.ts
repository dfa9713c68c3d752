import { chromium } from '@playwright/test';
import { logIn } from '../e2e/support/account';
import { createPlatform } from '../platform/server';
import { type Builds, type Line, median, ms } from './bench';

const RUNS = 3;
const CPU_SLOWDOWN = 4;

/** The first poster of a business card loads a whole page of the web variant, and draws it. */
export async function poster({ chromium: executablePath, client }: Builds): Promise<Line[]> {
  const platform = await createPlatform({ built: client });
  const browser = await chromium.launch({ executablePath });
  const times: number[] = [];
  try {
    for (let run = 0; run < RUNS; run++) {
      const context = await browser.newContext({
        baseURL: platform.origin,
        viewport: { width: 390, height: 780 },
        isMobile: true,
        hasTouch: true,
      });
      const page = await context.newPage();
      await logIn(page);
      await page.goto('/app/mobileh5ui/p2bizcard/10001/1001/n');
      await page.getByRole('heading', { name: '我的报价' }).waitFor();
      const session = await context.newCDPSession(page);
      await session.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
      const start = performance.now();
      await page.getByRole('button', { name: '分享' }).tap();
      await page.getByRole('button', { name: '保存到手机相册' }).waitFor();
      times.push(performance.now() - start);
      await context.close();
    }
  } finally {
    await browser.close();
    await platform.close();
  }
  return [['Poster: from 分享 to the open sheet, CPU 4 times slower', ms(median(times))]];
}
