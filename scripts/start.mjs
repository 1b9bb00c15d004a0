/** `npm start`: builds the client and serves it with the stand-in server on one port. */
import { installPackages, run, tool } from './setup.mjs';

installPackages();
run('npm', ['run', '--silent', 'gen']);
if (!process.argv.includes('--dev')) tool('vite', 'build', '--logLevel', 'warn');
tool('tsx', 'standin/main.ts', ...process.argv.slice(2));
