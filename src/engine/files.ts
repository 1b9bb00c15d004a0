import { type AudioClip, loadClip } from './audio';
import { decode, type RawPixels } from './decode';
import { log } from './log';
import { rest } from './time';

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

/** A file that has not come by then counts as failed, so that the caller can try again. */
const patience = 60_000;

/** A server may be busy, or a line break, for a moment: before each further attempt the load rests for so many ms. */
const pauses = [300, 1200, 3500];

/** The server refuses the file: another attempt would not help. */
class Refused extends Error {}

async function request<T>(url: string, read: (response: Response) => Promise<T>, [pause, ...later] = pauses) {
  // Files carry their version in the name; an index has none, so the browser asks whether it is still the same.
  const cache = url.endsWith('/index.json') ? 'no-cache' : 'default';
  try {
    const response = await fetch(url, { cache, signal: AbortSignal.timeout?.(patience) });
    const { ok, status, statusText } = response;
    if (ok) return await read(response);
    throw new (status < 500 && status !== 429 ? Refused : Error)(`${status} ${statusText}`);
  } catch (error) {
    if (error instanceof Refused || !pause) throw new Error(`${url} could not be loaded: ${(error as Error).message}`);
    await rest(pause);
    return request(url, read, later);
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
