import Decoder from './decode.worker?worker&inline';

/** Pixels in the order in which graphics cards take them: sending them costs the page next to nothing. */
export interface RawPixels {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8Array<ArrayBuffer>;
  /** Only the browser's own pictures have something to close. */
  close?(): void;
}

export interface PictureTask {
  id: number;
  file: Blob;
}

const waiting = new Map<number, (pixels?: RawPixels) => void>();
let tasks = 0;
let worker: Worker | undefined;
/** It answers: not in every browser, nor wherever the game's files lie. */
let isReady = false;

/** From then on pictures are decoded beside the page, where the browser can. */
export function startDecoder() {
  if (!('VideoFrame' in globalThis)) return;
  worker = new Decoder();
  worker.onerror = () => {
    isReady = false;
    for (const done of waiting.values()) done();
    waiting.clear();
  };
  worker.onmessage = ({ data: { id, pixels } }) => {
    isReady = true;
    waiting.get(id)?.(pixels);
    waiting.delete(id);
  };
}

const decodeAside = (file: Blob) =>
  new Promise<RawPixels | undefined>((done) => {
    waiting.set(++tasks, done);
    worker!.postMessage({ id: tasks, file } satisfies PictureTask);
  });

/**
 * The pixels of a picture file. What the browser decodes for the page itself has another order of colours, and turning
 * them round as they are sent holds up the page.
 */
export const decode = async (file: Blob): Promise<RawPixels | ImageBitmap> =>
  (isReady && (await decodeAside(file))) || createImageBitmap(file);
