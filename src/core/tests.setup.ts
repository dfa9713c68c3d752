import { afterAll, vi } from 'vitest';
import { ports } from './ports';

// Generous, so that a machine with all its cores busy fails no test.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

/** The unit tests of all files share their modules: what one hands into them or stubs must not reach the next. */
const untouched = { ...ports };
afterAll(() => {
  Object.assign(ports, untouched);
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});
