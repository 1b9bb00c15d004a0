import { Container, extensions, type Texture, WebGLRenderer } from 'pixi.js';
import 'pixi.js/graphics';
import 'pixi.js/unsafe-eval';
import { teachBatch } from './batch';
import { log } from './log';
import { SkeletonPipe } from './skeleton';
import { frame } from './time';

/** Phones with more pixels to a point gain nothing that an eye could see. */
const sharpest = 3;

const coming = new Set<Texture>();

/** Sends a texture to the graphics card before it is seen, one in each frame: a large one takes as long as a frame has. */
export const uploadSoon = (texture: Texture) => void coming.add(texture);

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
  extensions.add(SkeletonPipe);
  teachBatch();
  const renderer = new WebGLRenderer();
  const stage = new Container();
  const view = canvas ?? document.body.appendChild(document.createElement('canvas'));
  view.style.cssText += ';position:fixed;touch-action:none;user-select:none;-webkit-user-select:none';
  view.oncontextmenu = () => false;
  const size = { width, height };
  const place = { left: 0, top: 0, scale: 1 };
  const listeners = new Set<() => void>();
  let page = { width: 0, height: 0 };

  /** One pixel of the picture lies on one of the screen: half of one more would blur all letters. */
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

  /** A keyboard on the screen takes height away for a moment: the game stays as it is behind it. */
  const isTyping = () =>
    document.activeElement?.matches('input,textarea') && innerWidth === page.width && innerHeight < page.height;

  function resize() {
    if (isTyping()) return;
    const density = measure();
    renderer.resize(width, size.height, density);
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
      antialias: devicePixelRatio < 2,
      manageImports: false,
    })
    .then(() => {
      resize();
      addEventListener('resize', resize);
      frame.on('draw', () => {
        const [next] = coming;
        coming.delete(next);
        if (next?.source && !next.source.destroyed) renderer.texture.initSource(next.source);
        renderer.render(stage);
      });
    });
  ready.catch((error) => log.error('This device cannot draw the game:', error));

  return {
    stage,
    canvas: view,
    size,
    place,
    ready,
    onResize(fn) {
      listeners.add(fn);
      return () => listeners.delete(fn);
    },
  };
}
