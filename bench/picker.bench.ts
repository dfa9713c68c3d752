/*
 * Opens a fresh page in each run, waits for the customer field, and times first the opening of its
 * list and then the letters of a search. Both measurements run inside the page, so no round trip
 * to the test process is counted. Five runs give 5 openings and 20 key times, and their medians
 * become the two result lines.
 */
import { chromium, type Page } from '@playwright/test';
import { createPlatform } from '../platform/server';
import { type Builds, type Line, median, ms } from './bench';

const RUNS = 5;
const CPU_SLOWDOWN = 4;
const SEARCH = 'kh49';

/** From the tap until the list has been painted. */
const measureOpening = (page: Page) =>
  page.getByLabel('客户').evaluate(async (field: HTMLElement) => {
    const start = performance.now();
    field.click();
    // A frame callback runs before its frame is painted; the timer set inside it comes back after
    // that.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    return performance.now() - start;
  });

/** The longest pause between two frames while one more letter is typed and the list follows. */
const measureKey = (page: Page, text: string) =>
  page.getByPlaceholder('请输入客户名称').evaluate(async (field, value) => {
    let longest = 0;
    let last = performance.now();
    // The loop ends with the first frame after 400 ms, so a long frame that is under way at that
    // moment still counts.
    const end = last + 400;
    // A value set by script fires no event, so the list would not follow without the next line.
    (field as HTMLInputElement).value = value;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    while (last < end) {
      await new Promise(requestAnimationFrame);
      longest = Math.max(longest, performance.now() - last);
      last = performance.now();
    }
    return longest;
  }, text);

/** A list that only a search makes usable, on a slow phone. */
export default async function picker({ chromium: executablePath, demo }: Builds): Promise<Line[]> {
  const platform = await createPlatform({ built: demo });
  const browser = await chromium.launch({ executablePath });
  const openings: number[] = [];
  const keys: number[] = [];
  try {
    for (let run = 0; run < RUNS; run++) {
      const page = await browser.newPage({ viewport: { width: 390, height: 780 }, isMobile: true, hasTouch: true });
      await page.goto(`${platform.origin}/h5/demo/widgets`);
      await page.getByLabel('客户').waitFor();
      const session = await page.context().newCDPSession(page);
      // Comes after the field is there, so that loading runs at full speed.
      await session.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
      openings.push(await measureOpening(page));
      // Types "k", "kh", "kh4" and "kh49", one measurement for each.
      for (let length = 1; length <= SEARCH.length; length++) {
        keys.push(await measureKey(page, SEARCH.slice(0, length)));
      }
      await page.close();
    }
  } finally {
    await browser.close();
    await platform.close();
  }
  return [
    ['Picker: 5,000 items open, CPU 4 times slower', ms(median(openings))],
    ['Picker: longest frame after one more letter in its search', ms(median(keys))],
  ];
}
