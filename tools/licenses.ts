/** What is delivered brings the licence texts of all that it is made of. */
import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

/** For `build.license`: the libraries in the code. */
export const license = { fileName: 'licenses/libraries.md' };

const fonts = ['lxgw-wenkai', 'ma-shan-zheng', 'noto-serif-sc'];

/** Those of the fonts, which lose theirs when they are cut. */
export const fontLicenses = (): Plugin => ({
  name: 'fontLicenses',
  generateBundle() {
    for (const font of fonts) {
      const source = readFileSync(new URL(`../node_modules/@fontsource/${font}/LICENSE`, import.meta.url));
      this.emitFile({ type: 'asset', fileName: `licenses/${font}.txt`, source });
    }
  },
});
