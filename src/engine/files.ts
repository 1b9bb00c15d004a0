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

/** In ms: nothing has come over the line for so long: a file that is awaited is lost, and asked for again. */
const longestSilence = globalThis.TransformStream ? 7000 : 20_000;
/** In ms: nobody waits longer than this on a silent line. */
const patience = 14_000;

/** A server may be busy, or a line break, for a moment: before each further attempt the load rests for so many ms. */
const pauses = [300, 1200, 3500];

/** The server refuses the file: another attempt would not help. */
class Refused extends Error {}

/** When the last piece of any file came: a slow line is not a silent one. */
let heardAt = Number.NEGATIVE_INFINITY;
const hear = () => {
  heardAt = clock.ticks();
};

/** In bytes: on the slowest line a smaller file is there before that counts as silent. */
const inOnePiece = 2 ** 15;

/** The same answer, which tells of each piece that comes. */
function heard(response: Response) {
  hear();
  const length = response.headers?.get('Content-Length');
  // Mini-games get their files whole.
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
  // Files carry their version in the name; an index has none, so the browser asks whether it is still the same.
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
    // Many hosts answer with the game's page where a file is gone.
    if (headers?.get('Content-Type')?.startsWith('text/html')) throw new Refused('there is a page in its place');
    return await read(heard(response));
  } finally {
    timer.cancel(watch);
  }
}

/** Pictures as they came: their pixels leave memory and come back, also when the network is gone. */
const pictures = new Map<string, Blob>();

/** What the page has begun to decode before there was any code. */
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
  // A browser short of space may have dropped it.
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

/** Puts another source of files in place, without one the network again. Loads under way are forgotten. */
export function useFiles(source = network) {
  files = source;
  waiting.clear();
}

/** Equal loads under way are joined: one request, and every caller gets its result. */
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
