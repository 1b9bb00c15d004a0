import { defineConfig } from 'vite';
import { bundles } from './tools/vite.ts';

export default defineConfig({
  base: './',
  plugins: [bundles()],
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
});
