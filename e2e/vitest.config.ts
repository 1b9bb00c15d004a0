import { defineConfig } from 'vitest/config';

/** Walks through the built game in a real browser, one after the other; a busy machine may lose a tap. */
export default defineConfig({
  test: {
    include: ['e2e/**/*.test.ts'],
    testTimeout: 120_000,
    hookTimeout: 120_000,
    fileParallelism: false,
  },
});
