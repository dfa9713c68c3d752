import { test as base } from '@playwright/test';
import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createPlatform, type Platform } from '../../platform/server';

const ROOT = fileURLToPath(new URL('../..', import.meta.url));

/** Every worker has a platform of its own on a free port, and every test a fresh copy of its data. */
export const test = base.extend<{ platform: Platform }, { ownPlatform: Platform }>({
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
