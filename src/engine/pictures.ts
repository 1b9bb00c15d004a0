import { type GlTexture, glUploadImageResource, Texture } from 'pixi.js';
import type { RawPixels } from './decode';
import { type Done, files, joined } from './files';
import { log } from './log';
import { allocate, OwnSource } from './ownSource';
import { clock, timer } from './time';

/** What failed to come is asked for again after this time, if it is still to be seen. */
const pause = 3000;
/** What nobody has seen for so long leaves memory; */
const longestUnseen = 60_000;
/** the longest unseen leave earlier while there are more bytes than this, */
const budget = 96 * 2 ** 20;
/** but not what has just come or gone from sight. */
const shortestUnseen = 3000;

/** Pictures whose pixels are in memory. */
const here = new Set<PictureSource>();
/** Those of them that the graphics card does not have yet. */
const unsent = new Set<PictureSource>();
const coming = new Set<PictureSource>();
const known = new Map<string, Texture>();

export const picturesInMemory = (): Iterable<PictureSource> => here;

/** Whether pixels are on their way that somebody wants to see. */
export const pixelsUnderWay = () => coming.size > 0;

/**
 * The pixels of a picture file, in memory while they are seen. They come when they are first wanted, leave when nobody has
 * seen them for a while, and come back from the file, which is kept as it came: a twentieth of the size.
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

  /** On their way from the file that is at hand: they will be here within a few frames. */
  get isReturning() {
    return this.pixelWidth > 1 && coming.has(this);
  }

  /** Calls back when the pixels are in memory, within the call if they are. */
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

  /** The same for what is about to be seen: a failure is told in the log, and the next try comes by itself. */
  want(done: Done = () => {}) {
    if (clock.ticks() - this.failedAt < pause) return done();
    this.bring((error) => {
      if (error) {
        if (this.failedAt < 0) log.error('A picture is missing:', error);
        this.failedAt = clock.ticks();
        // Whoever still shows it then asks again.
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

  /** What has left, or was lost with the card's memory, is asked for and seen as soon as it is back. */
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

  /** The graphics card has the pixels; a second copy would take as much memory again. */
  private drop() {
    unsent.delete(this);
    this.resource?.close?.();
    this.resource = null!;
  }

  /** Gives the memory back. */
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

/** The texture of a picture file: at once, though its size and pixels come when they are wanted. */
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

/** The same for what is about to be seen: a failure is told in the log, and the next try comes by itself. */
export function want({ source }: Texture, done?: Done) {
  if (source instanceof PictureSource) source.want(done);
  else done?.();
}

/** The texture leaves memory as soon as nobody sees it. */
export function dismiss({ source }: Texture) {
  if (source instanceof PictureSource) source.seenAt = Number.NEGATIVE_INFINITY;
}

/** One picture a frame goes to the graphics card before it is seen: a large one takes as long as a frame has. */
export function sendNext(send: (source: PictureSource) => void) {
  const [next] = unsent;
  unsent.delete(next);
  if (next) send(next);
}

/** Lets go of what has not been seen for long, and of more where there is too much. */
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
