import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { typeOf } from '../tools/mime';

/** The best that costs the first visitor no time. */
const quick = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } };
const packers: Record<string, (content: Buffer) => Promise<Buffer>> = {
  br: (content) => promisify(brotliCompress)(content, quick),
  gzip: promisify(gzip),
};
/** Everything else is packed already. */
const texts = /\.(html|js|css|json|txt|atlas|svg)$/;

/** Serves a built page. Texts travel packed: the first request for one does it, and it is kept. */
export function pageIn(folder: string) {
  const kept = new Map<string, Promise<Buffer>>();
  return async ({ url, headers }: IncomingMessage, response: ServerResponse) => {
    const found = read(folder, url!.split('?')[0]);
    if (!found) return response.writeHead(404).end();
    const { file, content, version } = found;
    // All names but those of pages and indexes change with their content.
    const lasts = /-[\w-]{8}\.\w+$|\.[0-9a-f]{8,}[.@][\w.]+$/.test(file);
    const caching = { 'Cache-Control': lasts ? 'max-age=31536000, immutable' : 'no-cache', ETag: version };
    if (headers['if-none-match'] === version) return response.writeHead(304, caching).end();
    const head = { ...caching, 'Content-Type': typeOf(file), Vary: 'Accept-Encoding' };
    const way = texts.test(file) && Object.keys(packers).find((way) => headers['accept-encoding']?.includes(way));
    if (!way) return response.writeHead(200, { ...head, 'Content-Length': content.length }).end(content);
    const key = `${way} ${version}`;
    const packing = kept.get(key) ?? packers[way](content);
    kept.set(key, packing);
    const packed = await packing;
    response.writeHead(200, { ...head, 'Content-Encoding': way, 'Content-Length': packed.length }).end(packed);
  };
}

/** Nothing for a path that is none, leads out of the page's folder or to no file. */
function read(folder: string, path: string) {
  try {
    const file = join(folder, path === '/' ? 'index.html' : decodeURIComponent(path));
    if (!file.startsWith(folder)) return undefined;
    const content = readFileSync(file);
    return { file, content, version: `"${createHash('sha1').update(content).digest('hex').slice(0, 16)}"` };
  } catch {
    return undefined;
  }
}
