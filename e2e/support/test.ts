import { type Locator, test as base } from '@playwright/test';
import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createPlatform, type Platform } from '../../platform/server';

const ROOT = fileURLToPath(new URL('../..', import.meta.url));

/** A touch within this time after a scroll stops the list, and is no tap. */
const STOPPING_TIME = 100;

/** Scrolls to the element first and lets the page come to rest, as a person does before he taps. */
function tapAsAPerson(locators: Locator): void {
  const { tap } = locators;
  locators.tap = async function (this: Locator, options) {
    const before = await this.boundingBox(options);
    await this.scrollIntoViewIfNeeded(options);
    const after = await this.boundingBox(options);
    if (before?.y !== after?.y) await new Promise((resolve) => setTimeout(resolve, STOPPING_TIME * 1.5));
    return tap.call(this, options);
  };
}

/** Every worker has a platform of its own on a free port, and every test a fresh copy of its data. */
export const test = base.extend<{ platform: Platform }, { ownPlatform: Platform; personalTaps: void }>({
  personalTaps: [
    async ({ browser }, use) => {
      const page = await browser.newPage();
      tapAsAPerson(Object.getPrototypeOf(page.locator('body')) as Locator);
      await page.close();
      await use();
    },
    { scope: 'worker', auto: true },
  ],
  ownPlatform: [
    async ({}, use) => {
      const built = [process.env['CLIENT'] || 'dist/test', 'dist/client']
        .map((folder) => resolve(ROOT, folder))
        .find((folder) => existsSync(join(folder, 'www')));
      if (!built) throw new Error('Build the client first: npm run build');
      const platform = await createPlatform({ built });
      await use(platform);
      await platform.close();
    },
    { scope: 'worker' },
  ],
  platform: async ({ ownPlatform }, use) => {
    ownPlatform.reset();
    await use(ownPlatform);
  },
  baseURL: async ({ platform }, use) => use(platform.origin),
});

export { expect } from '@playwright/test';
