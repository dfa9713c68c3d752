import { afterAll, afterEach, vi } from 'vitest';
import { ports } from './ports';

// Generous, so that a machine with all its cores busy fails no test.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });
const { waitFor, waitUntil } = vi;
const PATIENCE = { timeout: 30_000 };
vi.waitFor = (check) => waitFor(check, PATIENCE);
vi.waitUntil = (check) => waitUntil(check, PATIENCE);

// All unit tests share one window. What one of them hands in, stubs or stores is taken back here, so that none has to.
const untouched = { ...ports };
const names = new Set(Object.getOwnPropertyNames(window));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  Object.assign(ports, untouched);
  for (const name of Object.getOwnPropertyNames(window)) if (!names.has(name)) Reflect.deleteProperty(window, name);
  for (const store of [localStorage, sessionStorage]) store.clear();
  history.replaceState(null, '', '/');
});

// Modules keep much for themselves, elements too. So each file begins with new ones, on an empty page.
afterAll(() => {
  Object.assign(vi, { waitFor, waitUntil });
  for (const part of [document.head, document.body]) part.replaceChildren();
  vi.resetModules();
});
