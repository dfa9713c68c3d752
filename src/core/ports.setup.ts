import { afterAll } from 'vitest';
import { ports } from './ports';

/** The unit tests of all files share their modules: what one hands into the ports must not reach the next. */
const untouched = { ...ports };
afterAll(() => void Object.assign(ports, untouched));
