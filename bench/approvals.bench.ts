import { chromium } from '@playwright/test';
import { openApprovals, rows } from '../e2e/support/approvals';
import { createPlatform } from '../platform/server';
import { type Builds, type Line, median, ms } from './bench';

const RUNS = 7;
const CPU_SLOWDOWN = 4;
const VIEW = { viewport: { width: 390, height: 780 }, isMobile: true, hasTouch: true };

/** What an approver waits for between a row of his list and the process with all that he decides on. */
export async function approvals({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const platform = await createPlatform({ built: demo });
  const browser = await chromium.launch({ executablePath });
  const times: number[] = [];
  try {
    const page = await browser.newPage({ ...VIEW, baseURL: platform.origin });
    await openApprovals(page);
    const session = await page.context().newCDPSession(page);
    // The first time loads the screen's script at full speed.
    for (let run = -1; run < RUNS; run++) {
      await rows(page).first().waitFor();
      await page.waitForTimeout(700);
      await session.send('Emulation.setCPUThrottlingRate', { rate: run < 0 ? 1 : CPU_SLOWDOWN });
      const time = await page.evaluate(async () => {
        const start = performance.now();
        document.querySelector<HTMLElement>('.process')!.click();
        do await new Promise(requestAnimationFrame);
        while (!document.querySelector('app-process-timeline li') || !document.querySelector('.button-fill'));
        // The frame that has them is painted before the next task.
        await new Promise((resolve) => setTimeout(resolve));
        return performance.now() - start;
      });
      if (run >= 0) times.push(time);
      await page.getByRole('button', { name: '返回' }).tap();
    }
  } finally {
    await browser.close();
    await platform.close();
  }
  return [['Approvals: from a row to nodes and buttons, CPU 4 times slower', ms(median(times))]];
}
