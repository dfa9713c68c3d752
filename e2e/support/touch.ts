import type { Locator, Page } from '@playwright/test';

/** A finger on the glass, with the moves in between that a browser needs to see a scroll. */
export async function swipe(page: Page, from: [number, number], to: [number, number]): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: [number, number][]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) });
  await touch('touchStart', [from]);
  for (let step = 1; step <= 10; step++) {
    const between = (index: 0 | 1) => from[index] + ((to[index] - from[index]) * step) / 10;
    await touch('touchMove', [[between(0), between(1)]]);
  }
  await touch('touchEnd', []);
}

/** An impatient thumb, once it is over the control: it taps without a look, whatever stands there by then. */
export async function thumbOn(control: Locator): Promise<() => Promise<void>> {
  await control.tap({ trial: true });
  const { x, y, width, height } = (await control.boundingBox())!;
  return () => control.page().touchscreen.tap(x + width / 2, y + height / 2);
}

export async function tapTwice(control: Locator, pause = 500): Promise<void> {
  const tap = await thumbOn(control);
  await tap();
  await control.page().waitForTimeout(pause);
  await tap();
}
