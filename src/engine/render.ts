import {
  Container,
  DOMAdapter,
  extensions,
  Graphics,
  type RenderGroup,
  Sprite,
  Texture,
  type TextureSource,
  WebGLRenderer,
} from 'pixi.js';
import 'pixi.js/graphics';
import 'pixi.js/unsafe-eval';
import { teachBatch, texturesInBatch } from './batch';
import { startDecoder } from './decode';
import { log } from './log';
import { wechat } from './native';
import { isDrawn } from './node';
import { ownUploader } from './ownSource';
import { isHere, PictureSource, picturesInMemory, sendNext, tidyPictures } from './pictures';
import { SkeletonPipe } from './skeleton';
import { clock, frame, timer } from './time';

/** Phones with more pixels to a point gain nothing that an eye could see. */
const sharpest = 3;

/** The last frame stays for at most this long, in ms, while pictures of the next one are being decoded again. */
const longestHold = 1000;
/** Delay before the decoding worker starts, in ms: it would slow down the first screen. */
const headStart = 1000;
/** Interval in which unused pictures are evicted, in ms. */
const tidyPeriod = 2000;

/** Displays that name their textures, so that these can be loaded before they are drawn. */
export interface Showing {
  eachTexture(see: (texture: Texture) => void): void;
}

let top: Container | undefined;
let card: WebGLRenderer | undefined;

/** Loads the pictures of all that has appeared since the last frame. True while some are being decoded again. */
export function lookAhead() {
  let isLacking = false;
  const see = ({ source }: Texture) => {
    if (!(source instanceof PictureSource) || source.isHere) return;
    source.want();
    isLacking ||= source.isReturning;
  };
  const look = (container: Container & Partial<Showing>) => {
    if (container.localDisplayStatus !== 7) return;
    container.eachTexture?.(see);
    for (const child of container.children) look(child);
  };
  const lookAt = ({ root, structureDidChange, renderGroupChildren }: RenderGroup) => {
    if (!isDrawn(root)) return;
    if (structureDidChange) look(root);
    else renderGroupChildren.forEach(lookAt);
  };
  if (top?.renderGroup) lookAt(top.renderGroup);
  return isLacking;
}

/**
 * What the textures in memory take, for the developers: pictures by their files, letters and effects without a name.
 */
export function textureMemory() {
  const all = new Set<TextureSource>(picturesInMemory());
  for (const source of card?.texture.managedTextures ?? []) if (source && isHere({ source })) all.add(source);
  return [...all].map(({ label: url, pixelWidth, pixelHeight }) => ({ url, bytes: pixelWidth * pixelHeight * 4 }));
}

interface ScreenOptions {
  canvas?: HTMLCanvasElement;
  /** The smallest stage in design units; longer screens make it higher. */
  width?: number;
  height?: number;
  background?: string;
}

/** The picture on the page, and where it lies there. */
export interface Screen {
  readonly stage: Container;
  readonly canvas: HTMLCanvasElement;
  /** In design units; follows the window. */
  readonly size: { width: number; height: number };
  /** Place on the page, and page pixels for a design unit: for touches, and for fields laid over the canvas. */
  readonly place: { left: number; top: number; scale: number };
  /** Moves the game up above the on-screen keyboard, until this height, in design units, is visible. */
  keepInSight(y: number): void;
  /** Runs `fn` after each change of size or place, until the result is called. */
  onResize(fn: () => void): () => void;
  /** Fails where the device cannot draw. */
  readonly ready: Promise<void>;
}

/** Draws the stage over the whole page: as wide as the design, as high as the phone, centred in wide windows. */
export function startRenderer({
  canvas,
  width = 750,
  height = 1334,
  background = '#0a0b10',
}: ScreenOptions = {}): Screen {
  extensions.add(SkeletonPipe, ownUploader);
  teachBatch();
  const renderer = new WebGLRenderer();
  const stage = new Container();
  const view =
    canvas ?? document.body.querySelector('canvas') ?? document.body.appendChild(document.createElement('canvas'));
  view.style.cssText += ';position:fixed;touch-action:none;user-select:none;-webkit-user-select:none';
  view.oncontextmenu = () => false;
  // The same as in `index.html`, which has created this context.
  const antialias = devicePixelRatio < 2;
  const context = view.getContext('webgl2', { alpha: false, antialias, stencil: true }) ?? undefined;
  // PixiJS queries a dozen extensions that the game does not use, and each query blocks until the GPU responds.
  const ability = context?.getExtension.bind(context);
  const getExtension = (name: string) => (name === 'WEBGL_lose_context' ? ability?.(name) : null);
  const value = context?.getParameter.bind(context);
  const getParameter = (name: number) => (name === context?.MAX_TEXTURE_IMAGE_UNITS ? texturesInBatch : value?.(name));
  if (context) Object.assign(context, { getExtension, getParameter });
  // Canvases of mini-games throw when a size is undefined.
  const createCanvas = (width = 0, height = 0) => {
    const made = Object.assign(document.createElement('canvas'), { width, height });
    const own = made.getContext.bind(made) as (kind: string, options?: object) => unknown;
    // PixiJS creates a second context to detect features, which takes longer than all of its code: it gets this one.
    const getContext = (kind: string, options?: object) => (kind === 'webgl' && context) || own(kind, options);
    return Object.assign(made, { getContext });
  };
  DOMAdapter.set({ ...DOMAdapter.get(), createCanvas });
  const size = { width, height };
  const place = { left: 0, top: 0, scale: 1 };
  const listeners = new Set<() => void>();
  let page = { width: 0, height: 0 };

  /** One pixel of the canvas is one of the screen: any other ratio would blur all letters. */
  function measure() {
    page = { width: innerWidth, height: innerHeight };
    const pixels = Math.min(devicePixelRatio, sharpest);
    const density = Math.round(Math.min(page.width, (page.height * width) / height) * pixels) / width;
    place.scale = density / pixels;
    size.height = Math.max(height, Math.round(page.height / place.scale));
    place.left = Math.round(((page.width - width * place.scale) / 2) * pixels) / pixels;
    view.style.left = `${place.left}px`;
    view.style.top = `${place.top}px`;
    view.style.width = `${width * place.scale}px`;
    view.style.height = `${Math.round(size.height * density) / pixels}px`;
    return density;
  }

  /** The on-screen keyboard shrinks the window: no reason for a new layout. */
  const isTyping = () =>
    document.activeElement?.matches('input,textarea') && innerWidth === page.width && innerHeight < page.height;

  /** What lies beside the picture is cut off; only mini-games need it, whose canvas fills the whole window. */
  const frameOfPicture = new Graphics();

  function resize() {
    if (isTyping()) return;
    const density = measure();
    const aside = wechat() ? place.left / place.scale : 0;
    stage.x = aside;
    stage.mask = aside ? frameOfPicture.clear().rect(0, 0, width, size.height).fill() : null;
    renderer.resize(width + 2 * aside, size.height, density);
    for (const listener of listeners) listener();
  }

  const resolution = measure();
  const ready = renderer
    .init({
      canvas: view,
      width,
      height: size.height,
      resolution,
      background,
      antialias,
      context,
      manageImports: false,
    })
    .then(() => {
      resize();
      addEventListener('resize', resize);
      top = stage;
      card = renderer;
      // Compiles the shaders while the first pictures are still loading.
      renderer.render(new Sprite({ texture: Texture.WHITE, tint: 0 }));
      let drawnAt = 0;
      let isOpen = false;
      frame.on('draw', () => {
        const now = clock.ticks();
        if (lookAhead() && now - drawnAt < longestHold) return;
        drawnAt = now;
        // The first frame does not wait for uploads that it does not show.
        if (stage.visible === isOpen) sendNext((source) => renderer.texture.initSource(source));
        isOpen = stage.visible;
        if (stage.visible) renderer.render(stage);
      });
      timer.once(headStart, startDecoder);
      timer.every(tidyPeriod, () => tidyPictures(({ _gcLastUsed }) => _gcLastUsed === renderer.gc.now));
    });
  ready.catch((error) => log.error('This device cannot draw the game:', error));

  return {
    stage,
    canvas: view,
    size,
    place,
    ready,
    keepInSight(y) {
      const { offsetTop = 0, height = innerHeight } = globalThis.visualViewport ?? {};
      const top = Math.min(0, Math.round(offsetTop + height - y * place.scale));
      if (top === place.top) return;
      place.top = top;
      view.style.top = `${top}px`;
    },
    onResize(fn) {
      listeners.add(fn);
      return () => listeners.delete(fn);
    },
  };
}
