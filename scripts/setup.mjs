/** What the other scripts share: running commands, installing what is missing, finding a browser. */
import { spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, statSync, utimesSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const project = fileURLToPath(new URL('..', import.meta.url));

/** Runs a command with its output on this screen; ends this process when it fails. */
export function run(command, args, env = {}) {
  const { status, error } = spawnSync(command, args, {
    cwd: project,
    stdio: 'inherit',
    env: { ...process.env, ...env },
    shell: process.platform === 'win32',
  });
  if (error) console.error(`${command}: ${error.message}`);
  if (status !== 0) process.exit(status ?? 1);
}

/** Runs a tool that the project's own packages bring. */
export const tool = (name, ...args) => run(join(project, 'node_modules', '.bin', name), args);

/** Installs the packages on first use and after a change of the lock file. */
export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node.js 20.19 or later is needed; this is ${process.version}.`);
    process.exit(1);
  }
  const installed = join(project, 'node_modules', '.package-lock.json');
  const lock = join(project, 'package-lock.json');
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync(lock).mtimeMs) return;
  run('npm', ['ci', '--no-audit', '--no-fund']);
  const now = new Date();
  utimesSync(installed, now, now);
}

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

function findOnPath() {
  for (const folder of (process.env.PATH ?? '').split(delimiter))
    for (const name of names) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {}
    }
}

/** The browser for the walks: the setting CHROMIUM, one on the PATH, or a fresh installation where that is possible. */
export function findChromium() {
  const found = process.env.CHROMIUM ?? findOnPath();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log('No Chromium found: installing it.');
    run('apt-get', ['update', '-qq']);
    run('apt-get', ['install', '-y', '-qq', 'chromium'], { DEBIAN_FRONTEND: 'noninteractive' });
    const fresh = findOnPath();
    if (fresh) return fresh;
  }
  console.error(
    'The tests need a Chromium or Chrome. Install one (on Debian: sudo apt-get install chromium), ' +
      'or set CHROMIUM to the full path of its program.',
  );
  process.exit(1);
}
