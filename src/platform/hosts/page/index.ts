import { fieldsWith } from './keyboard';
import { Listeners } from './Listeners';
import { fetchWith, type PictureFile, PlainAbortController, socketWith } from './net';
import type { Runtime, RuntimeCanvas, TouchNews } from './runtime';
import { atob, btoa, PlainTextDecoder, PlainTextEncoder } from './texts';

/**
 * Mini-games run without a page. This lays out as much of one as the game uses, on top of what their runtime offers;
 * before anything else of the game is loaded.
 */
export function layPage(runtime: Runtime) {
  const outside = globalThis as Record<string, unknown>;
  const { windowWidth, windowHeight, pixelRatio, system } = runtime.getSystemInfoSync();
  const window = new Listeners();
  const document = new Listeners();
  const started = Date.now();

  /** The first canvas is the screen; all others stay unseen. */
  const screen = dress(runtime.createCanvas());
  let isScreenTaken = false;
  const makeCanvas = () => {
    if (isScreenTaken) return dress(runtime.createCanvas());
    isScreenTaken = true;
    return screen;
  };
  const makeField = fieldsWith(runtime);
  const make = (kind: string) => {
    if (kind === 'canvas') return makeCanvas();
    if (kind === 'img') return runtime.createImage();
    if (kind === 'input' || kind === 'textarea') return makeField(kind === 'textarea');
    throw new Error(`There is no page for a "${kind}"`);
  };

  // What the runtime has itself stays.
  const own = {
    performance: { now: () => Date.now() - started },
    TextEncoder: PlainTextEncoder,
    TextDecoder: PlainTextDecoder,
    AbortController: PlainAbortController,
    AbortSignal: {},
    atob,
    btoa,
  };
  for (const [name, value] of Object.entries(own)) outside[name] ??= value;

  Object.assign(outside, {
    innerWidth: windowWidth,
    innerHeight: windowHeight,
    devicePixelRatio: pixelRatio,
    addEventListener: window.addEventListener,
    removeEventListener: window.removeEventListener,
    WheelEvent: kind(({ type }) => type === 'wheel'),
    HTMLCanvasElement: kind(({ getContext }) => !!getContext),
    HTMLImageElement: kind(({ src }) => src !== undefined),
    fetch: fetchWith(runtime),
    WebSocket: socketWith(runtime),
    createImageBitmap: ({ address }: PictureFile) => loadPixels(runtime, address),
    localStorage: storageOf(runtime),
    document: {
      hidden: false,
      createElement: make,
      addEventListener: document.addEventListener,
      removeEventListener: document.removeEventListener,
      body: {
        classList: { add() {} },
        querySelector: () => null,
        appendChild: <T>(it: T) => it,
        append() {},
        contains: (it: unknown) => it === screen,
      },
    },
  });
  // Some runtimes have one that cannot be replaced.
  const navigator = { userAgent: `MiniGame ${system}`, maxTouchPoints: 5, userActivation: { hasBeenActive: true } };
  Object.defineProperty(outside, 'navigator', { value: navigator, configurable: true });

  const show = (isHidden: boolean) => () => {
    (outside.document as { hidden: boolean }).hidden = isHidden;
    document.tell('visibilitychange');
  };
  runtime.onShow(show(false));
  runtime.onHide(show(true));
  runtime.onWindowResize?.(({ windowWidth, windowHeight }) => {
    Object.assign(outside, { innerWidth: windowWidth, innerHeight: windowHeight });
    window.tell('resize');
  });
  runtime.onError(({ message }) => window.tell('error', { message }));
  runtime.onUnhandledRejection?.(({ reason }) => window.tell('unhandledrejection', { reason }));
  runtime.onKeyDown?.(({ key }) => window.tell('keydown', { key }));
  runtime.onKeyUp?.(({ key }) => window.tell('keyup', { key }));

  /** The first finger is what a page calls the primary one. */
  const touch = (type: string) => (news: TouchNews) => {
    for (const { identifier, clientX, clientY } of news.changedTouches) {
      const event = {
        clientX,
        clientY,
        pointerId: identifier,
        isPrimary: !identifier,
        button: 0,
        pointerType: 'touch',
      };
      window.tell(type, event);
      screen.listeners.tell(type, event);
    }
  };
  runtime.onTouchStart(touch('pointerdown'));
  runtime.onTouchMove(touch('pointermove'));
  runtime.onTouchEnd(touch('pointerup'));
  runtime.onTouchCancel(touch('pointercancel'));
  runtime.onWheel?.(({ x, y, ...way }) => screen.listeners.tell('wheel', { clientX: x, clientY: y, ...way }));
}

/** A canvas of the runtime, with what a page's canvas has besides. */
function dress(canvas: RuntimeCanvas) {
  const listeners = new Listeners();
  const { addEventListener, removeEventListener } = listeners;
  return Object.assign(canvas, {
    listeners,
    addEventListener,
    removeEventListener,
    style: { cssText: '' },
    setPointerCapture() {},
  });
}

/** Runtimes keep the classes of their objects to themselves; what an object can do tells what it is. */
const kind = (isOne: (it: Record<string, unknown>) => boolean) => ({
  [Symbol.hasInstance]: (it: unknown) => typeof it === 'object' && !!it && isOne(it as Record<string, unknown>),
});

/** The runtime draws its images as they are. */
function loadPixels(runtime: Runtime, address: string) {
  return new Promise((resolve, reject) => {
    const image = Object.assign(runtime.createImage(), {
      close() {},
      onload: () => resolve(image),
      onerror: () => reject(new Error(`${address} is no picture`)),
    });
    image.src = address;
  });
}

const storageOf = (runtime: Runtime) => ({
  // What was never written comes as an empty text.
  getItem: (key: string) => (runtime.getStorageSync(key) as string) || null,
  setItem: (key: string, text: string) => runtime.setStorageSync(key, text),
  removeItem: (key: string) => runtime.removeStorageSync(key),
});
