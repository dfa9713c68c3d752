import { type BrowserContext, type Page, chromium } from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { CHROMIUM } from '../../playwright.config';
import { test as base } from './test';

const EXTENSION = fileURLToPath(new URL('back-button', import.meta.url));

/** What the extension's worker has; it runs in the browser. */
declare const chrome: {
  tabs: {
    query(filter: object): Promise<{ id: number; url?: string }[]>;
    goBack(id: number): Promise<void>;
    goForward(id: number): Promise<void>;
  };
};

/** For tests that press the browser's own buttons: a browser of their own, which carries a small extension for them. */
export const test = base.extend<{ context: BrowserContext }>({
  context: async (
    {
      launchOptions,
      viewport,
      isMobile,
      hasTouch,
      deviceScaleFactor,
      locale,
      timezoneId,
      colorScheme,
      baseURL,
      userAgent,
    },
    use,
  ) => {
    const folder = await mkdtemp(join(tmpdir(), 'back-'));
    const context = await chromium.launchPersistentContext(folder, {
      ...launchOptions,
      executablePath: CHROMIUM,
      args: [...(launchOptions.args ?? []), `--load-extension=${EXTENSION}`],
      ignoreDefaultArgs: ['--disable-extensions'],
      ...{ viewport, isMobile, hasTouch, deviceScaleFactor, locale, timezoneId, colorScheme, baseURL, userAgent },
    });
    // The client keeps its back presses to itself: only who listens before it hears of them.
    await context.addInitScript(() => addEventListener('popstate', () => dispatchEvent(new Event('moved'))));
    if (context.serviceWorkers().length === 0) await context.waitForEvent('serviceworker');
    await use(context);
    await context.close();
    await rm(folder, { recursive: true, force: true, maxRetries: 5 });
  },
});

/**
 * Presses the browser's own back button. Unlike `history.back()` it skips entries that the page has added without a
 * touch, and leaves a page that nobody has touched. Only in tests made with the `test` of this file.
 */
export const pressBack = (page: Page): Promise<void> => press(page, 'goBack');
export const pressForward = (page: Page): Promise<void> => press(page, 'goForward');

async function press(page: Page, button: 'goBack' | 'goForward'): Promise<void> {
  const [worker] = page.context().serviceWorkers();
  if (!worker) throw new Error("Take `test` from './support/back'");
  await page.bringToFront();
  const answer = await page.evaluateHandle(waitForAnswer);
  const isPressed = await worker.evaluate(async (name) => {
    const [tab] = await chrome.tabs.query({ active: true });
    return chrome.tabs[name](tab.id).then(
      () => true,
      () => false,
    );
  }, button);
  // Otherwise the button is grey: nothing lies before or after.
  if (isPressed) await answer.evaluate(({ isHere }) => isHere).catch(() => {});
}

/** The client stands on its own history entry again, or the page has been left. */
function waitForAnswer(): { isHere: Promise<void> } {
  const entry: number = history.state?.entry ?? 0;
  const isHere = new Promise<void>((resolve) => {
    const onMove = () => {
      if (history.state?.entry < entry) return;
      removeEventListener('moved', onMove);
      resolve();
    };
    addEventListener('moved', onMove);
  });
  return { isHere };
}

export { expect } from './test';
