/*
 * Runs pageIn behind a real HTTP server on a temporary folder and asks it through fetch about
 * packing, caching, changed content and paths that must not be served. All tests share the folder
 * and server that beforeAll fills and starts.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { pageIn } from './page';

const root = mkdtempSync(join(tmpdir(), 'page-'));
const code = 'export const anvil = 1;\n'.repeat(500);
/**
 * The slash at the end stays in the joined path, so the prefix check in pageIn cannot take a
 * sibling folder whose name merely begins with "page" for this one. Nothing is read before a
 * request, so the folder may be made later.
 */
const server = createServer(pageIn(join(root, 'page/')));
const get = (path: string, headers = {}) =>
  fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`, { headers });

beforeAll(async () => {
  mkdirSync(join(root, 'page/assets'), { recursive: true });
  // Lies beside the page's folder, where a path with an encoded slash would lead.
  writeFileSync(join(root, 'secret.txt'), 'secret');
  writeFileSync(join(root, 'page/index.html'), '<p>old</p>');
  writeFileSync(join(root, 'page/assets/game-DllaXqDV.js'), code);
  writeFileSync(join(root, 'page/assets/night.0a1b2c3d.webp'), 'picture');
  for (const name of ['bell.0a1b2c3d@1.5x.webp', 'Mail.0a1b2c3d.package.json', 'index.json'])
    writeFileSync(join(root, 'page/assets', name), '{}');
  // Port 0 lets the system pick a free one, which get looks up at each call.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
});
afterAll(() => {
  server.close();
  rmSync(root, { recursive: true });
});

test('texts travel packed as the browser can take them, pictures as they are', async () => {
  const path = '/assets/game-DllaXqDV.js';
  // The order of packers decides, not that of the header: br wins although gzip is named first.
  for (const [accepted, way] of [
    ['gzip, deflate, br', 'br'],
    ['gzip', 'gzip'],
    ['identity', null],
  ]) {
    const reply = await get(path, { 'Accept-Encoding': accepted });
    expect(reply.headers.get('Content-Encoding')).toBe(way);
    // The text has 24 * 500 = 12000 bytes, so a length below 200 shows that it was packed.
    expect(Number(reply.headers.get('Content-Length')) < 200).toBe(!!way);
    expect(await reply.text()).toBe(code);
  }
  const picture = await get('/assets/night.0a1b2c3d.webp');
  expect(picture.headers.get('Content-Encoding')).toBeNull();
  expect(picture.headers.get('Cache-Control')).toMatch(/immutable/);
});

test.each([
  ['/assets/night.0a1b2c3d.webp', /immutable/],
  ['/assets/bell.0a1b2c3d@1.5x.webp', /immutable/],
  ['/assets/Mail.0a1b2c3d.package.json', /immutable/],
  ['/assets/index.json', /no-cache/],
])('%s is kept as long as its name says', async (path, kept) => {
  expect((await get(path)).headers.get('Cache-Control')).toMatch(kept);
});

test('a page is asked for again, and comes again when it has changed', async () => {
  const first = await get('/');
  expect(first.headers.get('Cache-Control')).toBe('no-cache');
  const known = { 'If-None-Match': first.headers.get('ETag')! };
  expect((await get('/', known)).status).toBe(304);
  // As long as the old text: only a version made from the content tells them apart.
  writeFileSync(join(root, 'page/index.html'), '<p>new</p>');
  expect(await (await get('/', known)).text()).toBe('<p>new</p>');
});

// In turn: out of the folder once decoded, a folder instead of a file, an escape that cannot be
// decoded, and a missing file.
test.each(['/..%2fsecret.txt', '/assets', '/%E0%A4%A', '/gone.js'])('%s is no file of the page', async (path) => {
  expect((await get(path)).status).toBe(404);
});
