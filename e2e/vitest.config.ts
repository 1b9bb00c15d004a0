import { defineConfig } from 'vitest/config';

/** Walks through the built game in a real browser, side by side. */
export default defineConfig({
  test: {
    include: ['e2e/**/*.test.ts'],
    testTimeout: 400_000,
    hookTimeout: 400_000,
    retry: 1,
    // Each worker keeps its browser from one file to the next.
    isolate: false,
    reporters: ['default', './e2e/reporter.ts'],
  },
});
