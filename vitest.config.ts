import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['{src,tools,standin}/**/*.test.ts'],
    setupFiles: ['src/engine/testing-setup.ts'],
    testTimeout: 20_000,
  },
});
