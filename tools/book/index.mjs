/**
 * npm run book [Package[/Component,Component…]]: shows screens as players see them, and again after every change.
 * With `--shots folder` it photographs them, `--tall` on a long phone, `--states` on all their pages, `--layout` without
 * their code; `Package/PanelX?c_state:full` is a screen on one page.
 *
 * The work is done by a server that stays for the next call. This file has no types, so that it starts at once.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, openSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';

const root = fileURLToPath(new URL('../../', import.meta.url));
const portFile = join(root, '.cache/book.port');
const logFile = join(root, '.cache/book.log');
/** So long a busy machine may take to start it, in ms. */
const patience = 120_000;

const flag = { type: 'boolean' };
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { shots: { type: 'string' }, tall: flag, states: flag, layout: flag },
});
const show = positionals[0] ?? '';

const pause = (ms) => new Promise((resolve) => setTimeout(resolve, ms));

/** The lines of the answer, as they come; fails where nobody listens. */
function ask(port, path, body) {
  return new Promise((resolve, reject) => {
    const call = request({ port, host: '127.0.0.1', path, method: body ? 'POST' : 'GET' }, resolve);
    call.on('error', reject).end(body);
  });
}

/** The port of the server that is running, or of a new one. */
async function findServer() {
  const known = () => {
    try {
      return Number(readFileSync(portFile, 'utf8'));
    } catch {
      return 0;
    }
  };
  const answers = async (port) => {
    try {
      (await ask(port, '/')).resume();
      return true;
    } catch {
      return false;
    }
  };
  const port = known();
  if (port && (await answers(port))) return port;
  rmSync(portFile, { force: true });
  mkdirSync(join(root, '.cache'), { recursive: true });
  const log = openSync(logFile, 'w');
  const server = spawn(process.execPath, ['--import', 'tsx', join(root, 'tools/book/server.ts')], {
    cwd: root,
    detached: true,
    stdio: ['ignore', log, log],
  });
  let isOver = false;
  server.on('exit', () => {
    isOver = true;
  });
  server.unref();
  for (let waited = 0; waited < patience && !isOver; waited += 20) {
    if (known()) return known();
    await pause(20);
  }
  throw new Error(`The picture book did not start:\n${readFileSync(logFile, 'utf8')}`);
}

async function photograph(folder) {
  mkdirSync(folder, { recursive: true });
  const lines = createInterface({
    input: await ask(await findServer(), '/photographs', JSON.stringify({ ...values, show })),
  });
  for await (const line of lines) {
    const { name, picture, problem, old } = JSON.parse(line);
    // The tools have changed since it began.
    if (old) {
      rmSync(portFile, { force: true });
      return photograph(folder);
    }
    if (problem) {
      console.error(problem);
      process.exitCode = 1;
    } else {
      writeFileSync(join(folder, name), picture, 'base64');
      console.log(join(folder, name));
    }
  }
}

if (values.shots) await photograph(values.shots);
else console.log(`http://127.0.0.1:${await findServer()}/#${show}`);
