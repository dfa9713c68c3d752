import { goTo, openScreen } from '../e2e/support/app';
import { SCREENS } from '../e2e/support/screens';
import { type Builds, type Line, median, ms, ratio } from './bench';
import { withPhones } from './phone';

/** Screens of one round: so many that the next rounds open each of them again. */
const ROUND = 30;
const ROUNDS = 10;

/** After an hour's work the client holds little more than after its first minutes, and is as fast. */
export default async function longDay({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  return withPhones(executablePath, demo, async (takePhone, platform) => {
    const { page, session } = await takePhone();
    const readHeap = async () => {
      await session.send('HeapProfiler.collectGarbage');
      return (await session.send('Runtime.getHeapUsage')).usedSize;
    };
    const screens = Object.entries(SCREENS.user).flatMap(([id, address]) => {
      const path = typeof address === 'string' ? address : address(platform);
      return /^\/|^home\//.test(path) ? [] : [{ id, path }];
    });
    const round = screens.filter((_, index) => index % Math.floor(screens.length / ROUND) === 0).slice(0, ROUND);
    await openScreen(page, 'home/stock');

    const heaps: number[] = [];
    const speeds: number[] = [];
    for (let count = 0; count < ROUNDS; count++) {
      const times: number[] = [];
      for (const { id, path } of round) {
        const start = performance.now();
        await goTo(page, path);
        await page.locator(id).filter({ visible: true, hasText: /\S/ }).waitFor();
        times.push(performance.now() - start);
        await page.evaluate(() => history.back());
        await page.waitForURL('**/home/stock');
      }
      heaps.push(await readHeap());
      speeds.push(median(times));
    }
    const [first, last] = [heaps[0], heaps[ROUNDS - 1]];
    return [
      [`Memory after ${ROUND} screens`, `${(first / 1e6).toFixed(1)} MB`],
      [`Memory after ${ROUND * ROUNDS} screens`, `${(last / 1e6).toFixed(1)} MB, ${ratio(last, first)}`],
      [`A screen in the second round, and in the last`, `${ms(speeds[1])}, ${ms(speeds[ROUNDS - 1])}`],
    ];
  });
}
