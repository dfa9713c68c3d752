import { type CDPSession, chromium, type Page } from '@playwright/test';
import { createPlatform, type Platform } from '../platform/server';

/** What the benchmarks call a slow phone. */
const CPU_SLOWDOWN = 4;

/**
 * `await framePainted()` comes back when the next frame has been painted, before anything else that the page has to do:
 * what the page holds then, a user sees.
 */
const WATCH_FRAMES = `
  window.framePainted = () =>
    new Promise((done) => requestAnimationFrame(() => scheduler.postTask(done, { priority: 'user-blocking' })));
`;
declare global {
  var framePainted: () => Promise<void>;
}

interface Phone {
  page: Page;
  session: CDPSession;
  /** As fast as this machine again with 1. */
  slowDown: (times?: number) => Promise<unknown>;
}

/** Gives the work a platform with a built client, and as many phones as it takes; both end with it. */
export async function withPhones<T>(
  executablePath: string,
  built: string,
  work: (takePhone: () => Promise<Phone>, platform: Platform) => Promise<T>,
): Promise<T> {
  const platform = await createPlatform({ built });
  const browser = await chromium.launch({ executablePath });
  const takePhone = async (): Promise<Phone> => {
    const page = await browser.newPage({
      baseURL: platform.origin,
      viewport: { width: 390, height: 780 },
      isMobile: true,
      hasTouch: true,
    });
    await page.addInitScript(WATCH_FRAMES);
    const session = await page.context().newCDPSession(page);
    return {
      page,
      session,
      slowDown: (rate = CPU_SLOWDOWN) => session.send('Emulation.setCPUThrottlingRate', { rate }),
    };
  };
  try {
    return await work(takePhone, platform);
  } finally {
    await browser.close();
    await platform.close();
  }
}
