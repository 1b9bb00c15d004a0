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
/** Not in every browser, nor wherever the game's files lie. */
let isAble = 'ImageDecoder' in globalThis;

function giveUp() {
  isAble = false;
  for (const done of waiting.values()) done();
  waiting.clear();
}

/** Lets the worker come while the first pictures are on their way. */
export function prepareDecoder() {
  if (worker || !isAble) return;
  try {
    worker = new Decoder();
  } catch {
    return giveUp();
  }
  worker.onerror = giveUp;
  worker.onmessage = ({ data: { id, pixels } }) => {
    waiting.get(id)?.(pixels);
    waiting.delete(id);
  };
}

/**
 * The pixels of a picture file. What the browser decodes for the page itself has another order of colours, and turning
 * them round as they are sent holds up the page.
 */
export async function decode(file: Blob): Promise<RawPixels | ImageBitmap> {
  prepareDecoder();
  const raw =
    isAble &&
    (await new Promise<RawPixels | undefined>((done) => {
      waiting.set(++tasks, done);
      worker?.postMessage({ id: tasks, file } satisfies PictureTask);
    }));
  return raw || createImageBitmap(file);
}
