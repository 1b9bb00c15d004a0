/*
 * Builds the surroundings of the shell tests and takes them down again. `inShell` puts a fake
 * shell into the global scope before it starts the SDK, and `startService` points the shared
 * `services` at a local HTTP server. Both change state that outlives a test, so each needs its
 * counterpart afterwards, `leave` or `stop`.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { vi } from 'vitest';
import { host, hostEvents, httpEvents } from '../../engine';
import { headless } from '../../engine/testing';
import { startSdk } from '.';
import { FakeShell } from './FakeShell';
import { services } from './services';

const outside = globalThis as { nativeShell?: FakeShell; BSDK?: object };

/** The SDK inside a shell that a test speaks for, in `beforeEach`. */
export function inShell(os: 'android' | 'ios' = 'android') {
  const time = headless();
  const shell = new FakeShell(os);
  outside.nativeShell = shell;
  host.pretend();
  const logged: string[] = [];
  for (const way of ['info', 'warn', 'error'] as const) {
    // All three levels end in one list, in the order of the calls. An Error among the arguments
    // becomes `{}` in JSON.
    vi.spyOn(console, way).mockImplementation((...things) => void logged.push(JSON.stringify(things)));
  }
  const sdk = startSdk();
  const leave = () => {
    vi.restoreAllMocks();
    time.restore();
    hostEvents.clear('error');
    httpEvents.clear();
    delete outside.nativeShell;
    delete outside.BSDK;
    host.pretend();
  };
  /** What the game has said last. */
  const last = () => shell.heard.at(-1);
  return { time, shell, sdk, logged, last, leave };
}

/** A small service on this machine for reports and questionnaires; it keeps what it is sent. */
export async function startService(answer: (path: string) => { status?: number; text: string }) {
  const seen: { path: string; body: Record<string, unknown> }[] = [];
  const server = createServer((request, response) => {
    let text = '';
    request.on('data', (part) => {
      text += part;
    });
    request.on('end', () => {
      // Kept before the reply is sent, so whoever has the response finds the request in `seen`. An
      // empty body counts as `{}`.
      seen.push({ path: request.url!, body: text ? JSON.parse(text) : {} });
      const { status = 200, text: reply } = answer(request.url!);
      // The length counts bytes, not letters: '侠' is one letter but three bytes.
      response.writeHead(status, { 'Content-Length': Buffer.byteLength(reply) }).end(reply);
    });
  });
  // Port 0 lets the system choose a free one, which `address()` knows only once the server
  // listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const root = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  for (const area of [...services.logs, ...services.questionnaires]) Object.assign(area, { release: root, test: root });
  const stop = () => {
    for (const area of [...services.logs, ...services.questionnaires]) Object.assign(area, { release: '', test: '' });
    // `close` alone would wait for requests that are still open.
    server.closeAllConnections();
    server.close();
  };
  return { root, seen, stop };
}
