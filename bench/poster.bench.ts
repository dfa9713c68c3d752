/*
 * Logs in on a new phone, opens a business card and times the way from the share button to the
 * button that saves the poster. A new phone in each run keeps the poster a first one. The median
 * of the three times is the result.
 */
import { logIn } from '../e2e/support/account';
import { type Builds, type Line, median, ms } from './bench';
import { withPhones } from './phone';

const RUNS = 3;

/** The first poster of a business card loads a whole page of the web variant, and draws it. */
export default async function poster({ chromium: executablePath, client }: Builds): Promise<Line[]> {
  const times: number[] = [];
  await withPhones(executablePath, client, async (takePhone) => {
    for (let run = 0; run < RUNS; run++) {
      const { page, slowDown } = await takePhone();
      await logIn(page);
      await page.goto('/app/mobileh5ui/p2bizcard/10001/1001/n');
      await page.getByRole('heading', { name: '我的报价' }).waitFor();
      // Login and loading are over by now and stay at full speed.
      await slowDown();
      const start = performance.now();
      await page.getByRole('button', { name: '分享' }).tap();
      await page.getByRole('button', { name: '保存到手机相册' }).waitFor();
      times.push(performance.now() - start);
      await page.close();
    }
  });
  return [['Poster: from 分享 to the open sheet, CPU 4 times slower', ms(median(times))]];
}
