/*
 * Runs the engine's requests, file loading, code loading, storage and sockets, the network ones
 * mostly against a real local HTTP server while the engine's clock is moved by hand. Answers
 * therefore arrive in real time, which `vi.waitFor` awaits, but timeouts and retry pauses pass
 * only when a test advances `time`. The server notes each requested address in `seen`, which tests
 * use to count tries and the handler uses to decide when it is no longer busy.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocketServer } from 'ws';
import { bringCode, httpEvents, httpGet, httpPost, openSocket, storage } from '.';
import { type Done, files, useFiles } from './files';
import { type HandClock, headless } from './testing';

let time: HandClock;
let server: Server;
let root: string;
let seen: string[];

beforeEach(async () => {
  time = headless();
  seen = [];
  server = createServer((request, response) => {
    seen.push(request.url!);
    // The response is never ended, so only a timeout or an abort can finish such a request.
    if (request.url === '/never') return;
    if (request.url === '/missing') response.statusCode = 404;
    if (request.url === '/page') response.setHeader('Content-Type', 'text/html');
    // The present request is already in `seen`: the first two get 503, the third gets 200. This
    // holds only if `seen` was empty before.
    if (request.url === '/busy' && seen.length < 3) response.statusCode = 503;
    if (request.method === 'POST') request.pipe(response);
    else response.end(request.url === '/text' ? 'hello' : '{"error":0}');
  });
  // Port 0 lets the system choose a free one, which `root` then takes from the server.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  root = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterEach(() => {
  time.restore();
  // Requests to `/never` are still open here, and `close` alone would wait for them.
  server.closeAllConnections();
  server.close();
});

test('a request ends once: with its JSON, or with a failure that tells why', async () => {
  const watched: string[] = [];
  httpEvents.on('ended', ({ address }) => watched.push(address.slice(root.length)));
  const get = (path: string) =>
    new Promise((resolve) =>
      httpGet(root + path, 3000, (failure, body) => resolve(failure ? [failure.status, failure.statusText] : body)),
    );
  expect(await get('/login?name=a%26b')).toEqual({ error: 0 });
  expect(await get('/text')).toEqual([200, 'the body is not JSON']);
  expect(await get('/missing')).toEqual([404, 'Not Found']);
  expect(seen[0]).toBe('/login?name=a%26b');
  // The event's address comes without the query, though the server did receive it.
  expect(watched).toEqual(['/login', '/text', '/missing']);

  const post = new Promise((resolve) => httpPost(root, '{"a":1}', {}, 3000, (_, body) => resolve(body)));
  expect(await post).toEqual({ a: 1 });

  const done = vi.fn();
  httpGet(`${root}/never`, 3000, done);
  // Both requests share `done`, so a single call at the end also proves that the aborted one stays
  // silent.
  httpGet(`${root}/never`, 3000, done).abort();
  await vi.waitFor(() => expect(seen).toContain('/never'));
  // One millisecond short of the limit of 3000.
  time.advance(2999);
  expect(done).not.toHaveBeenCalled();
  time.advance(10_000);
  expect(done).toHaveBeenCalledOnce();
  expect(done.mock.calls[0][0]).toMatchObject({ readyState: 4, status: 0 });
});

test('a file is retried while the server is busy, and not when it is missing', async () => {
  useFiles();
  const load = async (path: string) => {
    let answer = '';
    files.text(root + path, (error, text) => {
      answer = error ? 'failed' : text!;
    });
    await vi.waitFor(() => {
      // Each poll lets a second pass for the pauses between tries; the failing `expect` makes
      // `waitFor` poll again.
      time.advance(1000);
      expect(answer).not.toBe('');
    });
    // Emptying `seen` makes the next load count from zero.
    return [answer, seen.splice(0).length];
  };
  expect(await load('/busy')).toEqual(['{"error":0}', 3]);
  expect(await load('/missing')).toEqual(['failed', 1]);
  // Many hosts respond with the game's page in place of a 404.
  expect(await load('/page')).toEqual(['failed', 1]);
});

test('a request without a response is retried, and given up after some fifteen seconds', async () => {
  useFiles();
  // Long after the last file.
  time.advance(60_000);
  const done = vi.fn();
  files.text(`${root}/never`, done);
  await vi.waitFor(() => expect(seen).toHaveLength(1));
  time.advance(7000);
  // Small steps find the retry without running far into the second try's own time limit.
  await vi.waitFor(() => {
    time.advance(100);
    expect(seen).toHaveLength(2);
  });
  expect(done).not.toHaveBeenCalled();
  time.advance(8000);
  await vi.waitFor(() => expect(done).toHaveBeenCalledOnce());
  expect([done.mock.calls[0][0], seen.length]).toEqual([expect.any(Error), 2]);
});

test('a code file that failed to load is requested again at the next tap, and only once when it has come', async () => {
  const asked: string[] = [];
  let answer: Done<ArrayBuffer> = () => {};
  useFiles({
    ...files,
    bytes(url, done) {
      asked.push(url);
      // Keeps the callback, so the test decides when and how the load ends.
      answer = done;
    },
  });
  const lost = bringCode(['mail.js']);
  answer(new Error('no network'));
  await expect(lost).rejects.toThrow('no network');
  // Both calls are made before the answer, so one answer must settle them both.
  const [first, second] = [bringCode(['mail.js']), bringCode(['mail.js'])];
  answer(undefined, new ArrayBuffer(1));
  await Promise.all([first, second, bringCode(['mail.js'])]);
  // One request failed and one succeeded; the call after the success added none.
  expect(asked).toHaveLength(2);
  useFiles();
});

test('a device that refuses its storage keeps texts for the session', () => {
  const refuse = () => {
    throw new Error('denied');
  };
  // Every property read throws, so even looking up a method such as `getItem` fails.
  vi.stubGlobal('localStorage', new Proxy({}, { get: refuse, ownKeys: refuse }));
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  storage.set('code', 'forge');
  // Four calls meet the refusal, yet only one warning is given.
  expect([storage.get('code'), storage.get('other'), storage.keys(), warned.mock.calls.length]).toEqual([
    'forge',
    null,
    ['code'],
    1,
  ]);
  storage.remove('code');
  expect(storage.get('code')).toBeNull();
  vi.unstubAllGlobals();
});

test('a socket carries frames of bytes, ignores texts, and is silent once it is detached', async () => {
  new WebSocketServer({ server }).on('connection', (peer) => {
    peer.on('message', (data) => {
      // The text goes out before the bytes and a socket keeps the order, so it would show up in
      // `heard` first if it were passed on.
      peer.send('999999999');
      peer.send(data);
    });
  });
  const heard: unknown[] = [];
  const socket = openSocket(root.replace('http', 'ws'));
  expect(socket.state).toBe('connecting');
  socket.on('open', () => socket.send(new Uint8Array([8, 0, 255])));
  socket.on('message', (bytes) => heard.push(...bytes));
  socket.on('close', () => heard.push('closed'));
  await vi.waitFor(() => expect(heard).toEqual([8, 0, 255]));
  // Detaching comes first: otherwise closing would add 'closed' as a fourth entry.
  socket.detach();
  socket.close();
  await vi.waitFor(() => expect(socket.state).toBe('closed'));
  expect(heard).toHaveLength(3);

  const refused: unknown[] = [];
  const nowhere = openSocket('not an address');
  nowhere.on('error', () => refused.push('error'));
  nowhere.on('close', () => refused.push('close'));
  // The failure is reported only once the clock moves, so listeners added after `openSocket` still
  // hear it.
  time.advance(1);
  expect(refused).toEqual(['error', 'close']);
});
