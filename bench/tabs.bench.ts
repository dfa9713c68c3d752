import { openScreen } from '../e2e/support/app';
import { type Builds, type Line, median, ms } from './bench';
import { withPhones } from './phone';

const RUNS = 5;
/** A user reads one tab first, while the client fetches the others. */
const SETTLING_TIME = 2000;
const TABS = [
  ['消息', 'app-msg-category h1'],
  ['进销存', 'app-stock .figures'],
  ['我的', 'app-my .item-link'],
];

/** Everybody changes between the tabs of the home frame, all day. Each is opened for the first time here. */
export default async function tabs({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const times = TABS.map(() => [] as number[]);
  await withPhones(executablePath, demo, async (takePhone) => {
    for (let run = 0; run < RUNS; run++) {
      const { page, slowDown } = await takePhone();
      await openScreen(page, 'home/tradeshopv2/(resource:resource)');
      await slowDown();
      for (const [index, [name, content]] of TABS.entries()) {
        await page.waitForTimeout(SETTLING_TIME);
        const time = await page
          .locator('app-footer')
          .getByRole('button', { name })
          .evaluate(async (button: HTMLElement, selector) => {
            const start = performance.now();
            button.click();
            do await framePainted();
            while (!document.querySelector(selector));
            return performance.now() - start;
          }, content);
        times[index].push(time);
      }
      await page.close();
    }
  });
  return TABS.map(([name], index) => [`Tab ${name}: from the first tap until it is there`, ms(median(times[index]))]);
}
