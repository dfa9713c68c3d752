import { afterAll, vi } from 'vitest';
import { ports } from './ports';

/** The unit tests of all files share their modules: what one hands into them or stubs must not reach the next. */
const untouched = { ...ports };
afterAll(() => {
  Object.assign(ports, untouched);
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});
