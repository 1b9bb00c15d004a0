/** `npm test`: everything that must hold, from types to a walk through the running game. */
import { findChromium, installPackages, run, tool } from './setup.mjs';

installPackages();
process.env.CHROMIUM = findChromium();
run('npm', ['run', '--silent', 'gen']);
run('npm', ['run', '--silent', 'check']);
tool('vitest', 'run');
run('npm', ['run', '--silent', 'walk']);
