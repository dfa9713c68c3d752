import { type BrowserContext, type Locator, type Page, test as base } from '@playwright/test';
import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createPlatform, type Platform } from '../../platform/server';
import type { Thumb } from '../../src/framework/ui/thumb';

const ROOT = fileURLToPath(new URL('../..', import.meta.url));

/** A touch within this time after a scroll stops the list, and is no tap. */
const STOPPING_TIME = 100;

/**
 * Brings the element into reach first, lets the page come to rest, and reads what has just come up there, as a person does
 * before he taps. While something covers the element, as a dialog that is about to close, the page is scrolled to and fro to
 * get at it. An impatient thumb is `page.touchscreen`.
 */
function tapAsAPerson(locators: Locator): void {
  for (const name of ['tap', 'click', 'check', 'uncheck'] as const) {
    const press = locators[name];
    locators[name] = async function (this: Locator, options) {
      const before = await this.boundingBox(options);
      const start = Date.now();
      await press.call(this, { ...options, trial: true });
      const isFreeAtOnce = Date.now() - start < STOPPING_TIME;
      const after = await this.boundingBox(options);
      if (!isFreeAtOnce || before?.y !== after?.y) {
        await new Promise((resolve) => setTimeout(resolve, STOPPING_TIME * 1.5));
      }
      await this.evaluate(waitForRest, { time: STOPPING_TIME, position: options?.position }, options);
      return press.call(this, options);
    };
  }
}

/** Nor does he press the enter key before he has read what it would press. */
function enterAsAPerson(locators: Locator): void {
  const { press } = locators;
  locators.press = async function (this: Locator, key, options) {
    if (key === 'Enter') {
      await this.focus(options);
      await this.evaluate(waitToEnter);
    }
    return press.call(this, key, options);
  };
}

/** Nor does he type before the field shows its own value, which a form that opens may write a moment later. */
function fillAsAPerson(locators: Locator): void {
  const { fill } = locators;
  locators.fill = async function (this: Locator, text, options) {
    await this.evaluate(nextFrame, undefined, options);
    return fill.call(this, text, options);
  };
}

interface Reach {
  time: number;
  position?: { x: number; y: number };
}

interface Fixtures {
  /** The day on which the test runs, in the browser and on the platform: `test.use({ today: '2026-04-01' })`. */
  today: string;
  /** Whether the client loads its other screens while it is idle, so that they open without a network. */
  loadsAhead: boolean;
  platform: Platform;
  /** A page on another phone, for a second user beside the first. */
  openOtherPhone: () => Promise<Page>;
  readyContexts: void;
}

interface WorkerFixtures {
  ownPlatform: Platform;
  /** It is closed, and lends what all locators and all contexts have in common. */
  anyPage: Page;
  personalTouch: void;
}

/** Every worker has a platform of its own on a free port, and every test a fresh copy of its data on a fixed day. */
export const test = base.extend<Fixtures, WorkerFixtures>({
  today: ['2026-03-18', { option: true }],
  loadsAhead: [false, { option: true }],
  anyPage: [
    async ({ browser }, use) => {
      const page = await browser.newPage();
      await page.close();
      await use(page);
    },
    { scope: 'worker' },
  ],
  personalTouch: [
    async ({ anyPage }, use) => {
      const locators = Object.getPrototypeOf(anyPage.locator('body')) as Locator;
      tapAsAPerson(locators);
      enterAsAPerson(locators);
      fillAsAPerson(locators);
      await use();
    },
    { scope: 'worker', auto: true },
  ],
  // Every context opens its pages this way, whoever has made it and in whichever browser.
  readyContexts: [
    async ({ anyPage, platform, loadsAhead }, use) => {
      const contexts = Object.getPrototypeOf(anyPage.context()) as BrowserContext;
      const { newPage } = contexts;
      const ready = new WeakMap<BrowserContext, Promise<void>>();
      contexts.newPage = async function (this: BrowserContext) {
        if (!ready.has(this)) ready.set(this, prepare(this, platform, loadsAhead));
        await ready.get(this);
        return newPage.call(this);
      };
      await use();
      contexts.newPage = newPage;
    },
    { auto: true },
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
  platform: async ({ ownPlatform, today }, use) => {
    ownPlatform.reset(today);
    await use(ownPlatform);
  },
  baseURL: async ({ platform }, use) => use(platform.origin),
  openOtherPhone: async ({ browser }, use) => {
    const phones: BrowserContext[] = [];
    await use(async () => {
      const phone = await browser.newContext();
      phones.push(phone);
      return phone.newPage();
    });
    for (const phone of phones) await phone.close();
  },
});

/** Its pages live on the platform's day, where their clock runs on, and tell whether they have come to rest. */
async function prepare(context: BrowserContext, { clockShift }: Platform, loadsAhead: boolean): Promise<void> {
  await context.addInitScript(shiftClock, clockShift);
  await context.addInitScript(noteScrolls);
  await context.addInitScript(noteRequests);
  if (!loadsAhead) await context.addInitScript(leaveOtherScreens);
}

declare global {
  /** When something in the page has scrolled last. */
  var scrolledAt: number | undefined;
  /** Only in the build with the demonstration screens. */
  var thumb: Thumb | undefined;
  /** What the page has asked and isn't answered yet, and when the last answer came. */
  var requests: { running: number; endedAt: number } | undefined;
}

/** Runs in the page. */
function noteRequests(): void {
  const { fetch } = window;
  const requests = (window.requests = { running: 0, endedAt: performance.now() });
  window.fetch = async (...request) => {
    requests.running += 1;
    try {
      return await fetch(...request);
    } finally {
      requests.running -= 1;
      requests.endedAt = performance.now();
    }
  };
}

/** The page has all its answers, and asks nothing more. */
export async function answered(page: Page): Promise<void> {
  await page.waitForFunction(() => window.requests?.running === 0 && performance.now() - window.requests.endedAt > 500);
}

/** Runs in the page. */
function noteScrolls(): void {
  addEventListener('scroll', ({ timeStamp }) => (window.scrolledAt = timeStamp), { capture: true, passive: true });
}

/** Runs in the page: a list that still glides would take the tap for the touch that stops it. */
async function waitForRest(element: Element, { time, position }: Reach): Promise<void> {
  const isMoving = () => performance.now() - (window.scrolledAt ?? -time) < time;
  const isUnread = () => {
    const { left, top, right, bottom } = element.getClientRects()[0] ?? element.getBoundingClientRect();
    const x = position ? left + position.x : (Math.max(left, 0) + Math.min(right, innerWidth)) / 2;
    const y = position ? top + position.y : (Math.max(top, 0) + Math.min(bottom, innerHeight)) / 2;
    // The finger may come down a fraction beside it.
    return [x - 1, x + 1].some((near) => (window.thumb?.lookHowLong({ x: near, y }) ?? 0) > 0);
  };
  while (isMoving() || isUnread()) await new Promise((done) => setTimeout(done, 20));
}

/** Runs in the page. */
async function waitToEnter(): Promise<void> {
  while ((window.thumb?.timeToEnter() ?? 0) > 0) await new Promise((done) => setTimeout(done, 20));
}

/** Runs in the page until it has been drawn, also where the test has stopped the page's clock. */
export function nextFrame(): Promise<void> {
  return new Promise((done) => {
    const observer = new IntersectionObserver(() => {
      observer.disconnect();
      done();
    });
    observer.observe(document.documentElement);
  });
}

/** Runs in the page. */
export function shiftClock(shift: number): void {
  const realNow = Date.now;
  const now = () => realNow() + shift;
  window.Date = new Proxy(Date, {
    construct: (target, args, caller) => Reflect.construct(target, args.length > 0 ? args : [now()], caller) as Date,
    apply: () => new Date().toString(),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
  Object.defineProperty(Date.prototype, 'constructor', { value: window.Date });
}

/**
 * Runs in the page. The client loads its other screens whenever it is idle, two hundred scripts after each start: that
 * alone would keep the machine busier than the test. It is the only one to give its idle time a deadline.
 */
export function leaveOtherScreens(): void {
  const { requestIdleCallback } = window;
  window.requestIdleCallback = (callback, options) => (options?.timeout ? 0 : requestIdleCallback(callback));
}

export { expect } from '@playwright/test';
