import { defineConfig } from '@playwright/test';

/** A whole browser, for tests that need its buttons, its extensions or its windows. */
export const CHROMIUM = process.env['CHROMIUM'] ?? '/usr/bin/chromium';
/** The tag of tests that walk a road again for each of its requests. */
const LONG = /@long/;
const isCI = Boolean(process.env['CI']);

export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.test.ts',
  outputDir: 'test-results',
  fullyParallel: true,
  forbidOnly: isCI,
  // What passes only when it is tried again is named at the end.
  retries: isCI ? 2 : 0,
  // A test waits as long as it works.
  workers: '100%',
  // Generous, so that a machine with all its cores busy fails no test.
  timeout: 180_000,
  expect: { timeout: 30_000 },
  reporter: [['list']],
  // Begun last, a long test would keep the whole run waiting.
  projects: [
    { name: 'long', grep: LONG },
    { name: 'short', grepInvert: LONG },
  ],
  use: {
    viewport: { width: 390, height: 780 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    // A recording of every test would slow all of them down for the few that fail.
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: process.env['HEADLESS_SHELL'] || CHROMIUM,
      args: ['--disable-quic', '--disable-background-networking', '--disable-component-update'],
    },
  },
});
