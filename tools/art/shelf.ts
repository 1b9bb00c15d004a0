/*
 * Caches finished pictures on disk under a hash of the string that describes them, so that recall
 * finds what keep wrote for the same string and a changed one misses.
 */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { deflateSync, inflateSync } from 'node:zlib';
import { type Picture, ROOT } from './studio.ts';

/** Rendered drawings on this machine, by all that decides how they look: only what has changed is drawn anew. */
const SHELF = join(ROOT, '.cache/art');

const fileOf = (drawing: string) => join(SHELF, createHash('sha256').update(drawing).digest('hex').slice(0, 24));

export function recall(name: string, drawing: string): Picture | undefined {
  const file = fileOf(drawing);
  if (!existsSync(file)) return undefined;
  const content = readFileSync(file);
  // The first eight bytes are width and height, as keep lays them down; the deflated data starts
  // right after.
  const data = inflateSync(content.subarray(8));
  // The name is no part of the key, so the caller's own goes on.
  return { name, width: content.readUInt32LE(0), height: content.readUInt32LE(4), data, notes: { name } };
}

export function keep({ width, height, data }: Picture, drawing: string) {
  const size = Buffer.alloc(8);
  size.writeUInt32LE(width, 0);
  size.writeUInt32LE(height, 4);
  mkdirSync(SHELF, { recursive: true });
  writeFileSync(fileOf(drawing), Buffer.concat([size, deflateSync(data, { level: 1 })]));
}
