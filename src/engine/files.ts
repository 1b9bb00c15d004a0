import { type AudioClip, loadClip } from './audio';
import { decode, type RawPixels } from './decode';
import { log } from './log';
import { clock, rest, timer } from './time';

/** What a load ends with: an error, or what was asked for. It runs once, never within the call. */
export type Done<T = void> = (error?: Error, asset?: T) => void;

/** Where files come from: the network, or a test's own. */
export interface FileSource {
  text(url: string, done: Done<string>): void;
  bytes(url: string, done: Done<ArrayBuffer>): void;
  /** The pixels of a picture; each call gives new ones. */
  image(url: string, done: Done<ImageBitmap | RawPixels>): void;
  audio(url: string, done: Done<AudioClip>): void;
}

/** Timeout, in ms: when no data of any file has arrived for so long, pending requests are aborted and sent again. */
const longestSilence = globalThis.TransformStream ? 7000 : 20_000;
/** Without any data for longer than this, in ms, there are no more retries. */
const patience = 14_000;

/** Delays before the retries, in ms. */
const pauses = [300, 1200, 3500];

/** The server refuses the file: a retry would not help. */
class Refused extends Error {}

/** When the last chunk of any file arrived: a slow connection is not a dead one. */
let heardAt = Number.NEGATIVE_INFINITY;
const hear = () => {
  heardAt = clock.ticks();
};

/** Files below this size, in bytes, arrive within the timeout even on the slowest connection. */
const inOnePiece = 2 ** 15;

/** The same response, which notes the arrival of each chunk. */
function heard(response: Response) {
  hear();
  const length = response.headers?.get('Content-Length');
  // Mini-games have no streams.
  if (!response.body || !globalThis.TransformStream || (length && +length < inOnePiece)) return response;
  const tell = new TransformStream({
    transform(piece, next) {
      hear();
      next.enqueue(piece);
    },
  });
  return new Response(response.body.pipeThrough(tell), { headers: response.headers });
}

async function request<T>(
  url: string,
  read: (response: Response) => Promise<T>,
  [pause, ...later] = pauses,
  began = clock.ticks(),
): Promise<T> {
  try {
    return await ask(url, read);
  } catch (error) {
    const silence = clock.ticks() - Math.max(began, heardAt);
    if (error instanceof Refused || !pause || silence > patience)
      throw new Error(`${url} could not be loaded: ${(error as Error).message}`);
    await rest(pause);
    return request(url, read, later, began);
  }
}

async function ask<T>(url: string, read: (response: Response) => Promise<T>) {
  // File names contain a hash of the content, so they can be cached for ever; an index has none, and is revalidated.
  const cache = url.endsWith('/index.json') ? 'no-cache' : 'default';
  const control = new AbortController();
  const began = clock.ticks();
  const watch = timer.every(1000, () => {
    if (clock.ticks() - Math.max(began, heardAt) >= longestSilence) control.abort();
  });
  try {
    const response = await fetch(url, { cache, signal: control.signal });
    const { ok, status, statusText, headers } = response;
    if (!ok) throw new (status < 500 && status !== 429 ? Refused : Error)(`${status} ${statusText}`);
    // Many hosts respond with the game's page in place of a 404.
    if (headers?.get('Content-Type')?.startsWith('text/html')) throw new Refused('there is a page in its place');
    return await read(heard(response));
  } finally {
    timer.cancel(watch);
  }
}

/** Cache of compressed picture files: their pixels leave memory and are decoded again, also offline. */
const pictures = new Map<string, Blob>();

/** Pictures that `index.html` has begun to load before this code. */
const early =
  (globalThis as { firstPictures?: Record<string, Promise<[Blob, ImageBitmap] | undefined>> }).firstPictures ?? {};

async function loadPixels(url: string) {
  const first = await early[url];
  delete early[url];
  if (first) {
    const [file, pixels] = first;
    pictures.set(url, file);
    return pixels;
  }
  const kept = pictures.get(url);
  // Short of space, a browser may have dropped the blob.
  const pixels = kept && (await decode(kept).catch(() => undefined));
  if (pixels) return pixels;
  const file = await request(url, (response) => response.blob());
  pictures.set(url, file);
  return decode(file);
}

function answer<T>(work: Promise<T>, done: Done<T>) {
  work.then(
    (asset) => done(undefined, asset),
    (error: Error) => done(error),
  );
}

const network: FileSource = {
  text: (url, done) =>
    answer(
      request(url, (response) => response.text()),
      done,
    ),
  bytes: (url, done) =>
    answer(
      request(url, (response) => response.arrayBuffer()),
      done,
    ),
  image: (url, done) => answer(loadPixels(url), done),
  audio: loadClip,
};

export let files = network;

const waiting = new Map<string, Done<unknown>[]>();

/** Replaces the source of files; without one it is the network again. Pending loads are forgotten. */
export function useFiles(source = network) {
  files = source;
  waiting.clear();
}

/** Deduplicates concurrent loads of the same key: one request, and every caller gets its result. */
export function joined<T>(key: string, load: (done: Done<T>) => void, done: Done<T>) {
  const others = waiting.get(key) as Done<T>[] | undefined;
  if (others) {
    others.push(done);
    return;
  }
  const callers = [done];
  waiting.set(key, callers as Done<unknown>[]);
  load((error, asset) => {
    waiting.delete(key);
    for (const caller of callers) {
      try {
        caller(error, asset);
      } catch (failure) {
        log.error(`A caller failed on the answer for ${key}:`, failure);
      }
    }
  });
}
