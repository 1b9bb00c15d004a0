import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

/** PixiJS as one file, which has all its parts: Node loads it three times as fast. */
const pixi = fileURLToPath(new URL('node_modules/pixi.js/dist/pixi.mjs', import.meta.url));

export default defineConfig({
  resolve: { alias: [{ find: /^pixi\.js(\/.*)?$/, replacement: pixi }] },
  test: {
    include: ['{src,tools,standin}/**/*.test.ts'],
    setupFiles: ['src/engine/testing-setup.ts'],
    // Only for what hangs: a busy machine takes many times as long.
    testTimeout: 300_000,
    hookTimeout: 300_000,
  },
});
