/** `npm run walk mail`: builds the game and plays the walks with these names through it; without a name, all. */
import { findChromium, tool } from './setup.mjs';

process.env.CHROMIUM = findChromium();
tool('vite', 'build', '--logLevel', 'warn');
tool('vitest', 'run', '--config', 'e2e/vitest.config.ts', ...process.argv.slice(2));
