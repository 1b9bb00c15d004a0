import { type GlTexture, glUploadImageResource, Texture } from 'pixi.js';
import type { RawPixels } from './decode';
import { type Done, files, joined } from './files';
import { log } from './log';
import { allocate, OwnSource } from './ownSource';
import { clock, timer } from './time';

/** Delay of the retry after a failed load, in ms, if the picture is still on screen. */
const pause = 3000;
/** A picture that was off screen for so long, in ms, leaves memory; */
const longestUnseen = 60_000;
/** above this size of all pictures, in bytes, the least recently seen leave earlier, */
const budget = 96 * 2 ** 20;
/** but none that was loaded or seen within this time. */
const shortestUnseen = 3000;

/** Pictures whose pixels are in memory. */
const here = new Set<PictureSource>();
/** Those of them that are not uploaded to the GPU yet. */
const unsent = new Set<PictureSource>();
const coming = new Set<PictureSource>();
const known = new Map<string, Texture>();

export const picturesInMemory = (): Iterable<PictureSource> => here;

/** Whether pictures are loading. */
export const pixelsUnderWay = () => coming.size > 0;

/**
 * The pixels of a picture file, loaded lazily and in memory while they are on screen. After a while off screen they are
 * freed, and decoded again when needed from the compressed file, which stays cached at a twentieth of the size.
 */
export class PictureSource extends OwnSource<ImageBitmap | RawPixels> {
  override autoGarbageCollect = false;
  isHere = false;
  seenAt = 0;
  private failedAt = Number.NEGATIVE_INFINITY;

  constructor(readonly url: string) {
    // "picture@2x.webp" has two pixels for each design unit.
    super({ label: url, resolution: Number(/@([\d.]+)x\.[^/]*$/.exec(url)?.[1] ?? 1) });
  }

  get bytes() {
    return this.pixelWidth * this.pixelHeight * 4;
  }

  /** Being decoded again from the cached file: ready within a few frames. */
  get isReturning() {
    return this.pixelWidth > 1 && coming.has(this);
  }

  /** Loads the pixels; calls back when they are in memory, within the call if they are now. */
  bring(done: Done) {
    if (this.isHere || this.destroyed) return done();
    coming.add(this);
    const load = (done: Done) =>
      files.image(this.url, (error, pixels) => {
        coming.delete(this);
        if (pixels) this.take(pixels);
        done(error);
      });
    joined(`pixels ${this.uid}`, load, done);
  }

  /** The same for what is about to be drawn: failures are logged, and retried after a pause. */
  want(done: Done = () => {}) {
    if (clock.ticks() - this.failedAt < pause) return done();
    this.bring((error) => {
      if (error) {
        if (this.failedAt < 0) log.error('A picture is missing:', error);
        this.failedAt = clock.ticks();
        // If it is still on screen, drawing it loads it again.
        timer.once(pause, () => this.isHere || this.unload());
      }
      done(error);
    });
  }

  private take(pixels: ImageBitmap | RawPixels) {
    if (this.destroyed) return pixels.close?.();
    this.isHere = true;
    this.seenAt = clock.ticks();
    this.failedAt = Number.NEGATIVE_INFINITY;
    here.add(this);
    unsent.add(this);
    this.resource = pixels;
    this.alphaMode = 'data' in pixels ? 'premultiplied-alpha' : 'premultiply-alpha-on-upload';
    this.update();
  }

  /** Pixels that were freed, or lost with the context, are loaded again, and drawn as soon as they are back. */
  send(texture: GlTexture, gl: WebGL2RenderingContext, version: number) {
    const { resource } = this;
    if (!resource) {
      allocate(texture, gl, 1, 1);
      this.isHere = false;
      here.delete(this);
      return this.want();
    }
    if ('data' in resource) allocate(texture, gl, resource.width, resource.height, resource.data);
    else glUploadImageResource.upload(this, texture, gl, version);
    this.drop();
  }

  /** After the upload: the copy outside the GPU would take as much memory again. */
  private drop() {
    unsent.delete(this);
    this.resource?.close?.();
    this.resource = null!;
  }

  /** Frees the pixels. */
  leave() {
    this.isHere = false;
    here.delete(this);
    this.drop();
    this.unload();
  }

  override destroy() {
    this.leave();
    super.destroy();
  }
}

/** The texture of a picture file, without waiting; its size and pixels are loaded when they are needed. */
export function pictureAt(url: string): Texture {
  const ready = known.get(url);
  // Screens may destroy textures on their own.
  if (ready && !ready.destroyed && !ready.source.destroyed) return ready;
  const texture = new Texture({ source: new PictureSource(url), label: url });
  known.set(url, texture);
  return texture;
}

/** Whether the texture can be drawn now. */
export const isHere = ({ source }: Pick<Texture, 'source'>) => !(source instanceof PictureSource) || source.isHere;

/** Calls back when the texture can be drawn, within the call if it can be now. */
export function bring({ source }: Texture, done: Done) {
  if (source instanceof PictureSource) source.bring(done);
  else done();
}

/** The same for what is about to be drawn: failures are logged, and retried after a pause. */
export function want({ source }: Texture, done?: Done) {
  if (source instanceof PictureSource) source.want(done);
  else done?.();
}

/** The texture leaves memory as soon as it is off screen. */
export function dismiss({ source }: Texture) {
  if (source instanceof PictureSource) source.seenAt = Number.NEGATIVE_INFINITY;
}

/** Uploads one picture a frame to the GPU ahead of its use: a large one takes up the whole frame. */
export function sendNext(send: (source: PictureSource) => void) {
  const [next] = unsent;
  unsent.delete(next);
  if (next) send(next);
}

/** LRU eviction: frees what has been off screen for long, and more while the budget is exceeded. */
export function tidyPictures(isSeen: (source: PictureSource) => boolean) {
  const now = clock.ticks();
  let bytes = 0;
  for (const source of here) {
    if (isSeen(source)) source.seenAt = now;
    bytes += source.bytes;
  }
  for (const source of [...here].sort((a, b) => a.seenAt - b.seenAt)) {
    const unseen = now - source.seenAt;
    if (unseen < shortestUnseen || (unseen < longestUnseen && bytes <= budget)) return;
    bytes -= source.bytes;
    source.leave();
  }
}
