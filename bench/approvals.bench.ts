import { openApprovals, rows } from '../e2e/support/approvals';
import { type Builds, type Line, median, ms } from './bench';
import { withPhones } from './phone';

const RUNS = 7;

/** What an approver waits for between a row of his list and the process with all that he decides on. */
export default async function approvals({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const times: number[] = [];
  await withPhones(executablePath, demo, async (takePhone) => {
    const { page, slowDown } = await takePhone();
    await openApprovals(page);
    // The first time loads the screen's script at full speed.
    for (let run = -1; run < RUNS; run++) {
      await rows(page).first().waitFor();
      await page.waitForTimeout(700);
      await slowDown(run < 0 ? 1 : undefined);
      const time = await page.evaluate(async () => {
        const start = performance.now();
        document.querySelector<HTMLElement>('.process')!.click();
        do await framePainted();
        while (!document.querySelector('app-process-timeline li') || !document.querySelector('.button-fill'));
        return performance.now() - start;
      });
      if (run >= 0) times.push(time);
      await page.getByRole('button', { name: '返回' }).tap();
    }
  });
  return [['Approvals: from a row to nodes and buttons, CPU 4 times slower', ms(median(times))]];
}
