import { defineConfig } from 'vite';
import { bundles } from './tools/vite.ts';

export default defineConfig({
  base: './',
  plugins: [bundles()],
  // The other pages belong to tools.
  optimizeDeps: { entries: ['index.html'] },
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
});
