import { defineConfig } from 'vite';
import { fontLicenses, license } from './tools/licenses.ts';
import { bundles } from './tools/vite.ts';

export default defineConfig({
  base: './',
  plugins: [bundles(), fontLicenses()],
  // The other pages belong to tools.
  optimizeDeps: { entries: ['index.html'] },
  build: { target: 'es2022', chunkSizeWarningLimit: 2000, license },
});
