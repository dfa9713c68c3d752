import { defineConfig } from 'vitest/config';

// For the tests of the platform; those of the client run through `ng test`.
export default defineConfig({
  test: {
    dir: 'platform',
    // The first test that reads the sample world waits for its history, on a machine with all cores busy for half a minute.
    testTimeout: 120_000,
    hookTimeout: 120_000,
  },
});
