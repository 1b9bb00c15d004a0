import Decoder from './decode.worker?worker&inline';

/** Pixels in the byte order of the GPU: uploading them costs the main thread next to nothing. */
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
/** The worker has started: not every browser and every host of the files allows it. */
let isReady = false;

/** From then on pictures are decoded in a worker, where the browser can. */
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
 * The pixels of a picture file. An `ImageBitmap` has another byte order, and converting it during the upload blocks the
 * main thread.
 */
export const decode = async (file: Blob): Promise<RawPixels | ImageBitmap> =>
  (isReady && (await decodeAside(file))) || createImageBitmap(file);
