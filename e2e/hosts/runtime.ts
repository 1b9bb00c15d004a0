/**
 * Gives a mini-game its host in two halves: a worker with `wx`, `BSDK` and a module loader, and a
 * page that owns the canvas, the pointers and the lasting storage. The page's first message brings
 * canvas, size and kept values; the worker then loads letters, hides the browser's own names and
 * runs `game.js`. Later messages carry an `event` for the listeners. The worker sends back `keep`
 * when a value is stored and `restart` when the page shall load again.
 */
declare global {
  /** What the game has asked of the runtime and of the SDK, the latest last. */
  var asked: [name: string, options?: unknown][];
  /** The runtime tells the game something: `say('KeyboardInput', { value })`. */
  function say(name: string, event?: unknown): void;
}

/**
 * A mini-game's runtime for walks: a worker, which has no page as the true one has none. What a worker offers beyond
 * that is taken away before the game begins. It is sent there as its text, so it uses nothing from outside.
 */
export function runtime(server: string) {
  type Fn = (...args: unknown[]) => unknown;
  type Settled = { success: Fn; fail: Fn };
  type Heard = Record<string, ((event?: unknown) => void)[]>;
  const phone = globalThis as unknown as Record<string, unknown> & {
    postMessage(message: object): void;
    importScripts(file: string): void;
  };
  // These are taken before the names in `unknown` become undefined. The functions below still need
  // them while the game runs; read from the global object then, they would be gone.
  const { AbortController, fetch, WebSocket, createImageBitmap, OffscreenCanvas } = globalThis;
  const heard: Heard = {};
  const hear = (name: string) => (listener: (event?: unknown) => void) => {
    heard[name] ??= [];
    heard[name].push(listener);
  };
  const say = (name: string, event?: unknown) => {
    // An event that nobody listens for is lost, not kept for a later listener.
    for (const listener of heard[name] ?? []) listener(event);
  };
  const asked: [name: string, options?: unknown][] = [];
  const note = (name: string, options?: unknown) => {
    // The copy through JSON keeps the options as they were at the call and drops functions, so the
    // list can be handed to the walk. `{ id, onFinishClose }` is noted as `{ id }`. Missing
    // options stay undefined, as they cannot be parsed.
    asked.push([name, options && JSON.parse(JSON.stringify(options))]);
  };

  /** All names on the net lead to the walk's own server. */
  const find = (address: string) =>
    /^\w+:/.test(address) ? address.replace(/^\w+:\/\/[^/]+/, server) : `${server}/package/${address}`;

  /** A picture as the runtime's images are: drawn as it is, and nothing that a page would know. */
  class RuntimeImage {
    bitmap?: ImageBitmap;
    width = 0;
    height = 0;
    onload?: () => void;
    onerror?: (error: unknown) => void;
    private address = '';
    get src() {
      return this.address;
    }
    set src(address) {
      // Loading goes on after the setter returns, and the handlers are looked up only at its end,
      // so `onload` may be set after `src`. Until then width and height are 0.
      this.address = address;
      const load = async () => {
        const response = await fetch(find(address));
        // `fetch` also resolves on a 404, so without this line a missing picture would not reach
        // `onerror` with its status.
        if (!response.ok) throw new Error(`${response.status}`);
        this.bitmap = await createImageBitmap(await response.blob());
        this.width = this.bitmap.width;
        this.height = this.bitmap.height;
      };
      load().then(
        () => this.onload?.(),
        (error) => this.onerror?.(error),
      );
    }
  }
  // The browser's drawing calls refuse a `RuntimeImage`, so its bitmap takes its place among the
  // arguments. The change is made on the prototypes and thus holds for contexts that the game
  // creates later. Neither kind of context has all three methods; those it lacks are passed over.
  for (const { prototype } of [WebGL2RenderingContext, OffscreenCanvasRenderingContext2D]) {
    const methods = prototype as unknown as Record<string, Fn>;
    for (const name of ['texImage2D', 'texSubImage2D', 'drawImage']) {
      const draw = methods[name];
      if (!draw) continue;
      methods[name] = function (this: unknown, ...args) {
        return draw.apply(
          this,
          args.map((arg) => (arg instanceof RuntimeImage ? arg.bitmap : arg)),
        );
      };
    }
  }

  const storage = new Map<string, string>();
  const size = { windowWidth: 0, windowHeight: 0, pixelRatio: 1 };
  const screens: object[] = [];
  const system = {
    platform: 'android',
    system: 'Android 14',
    model: 'Phone',
    version: '8.0.50',
    language: 'zh_CN',
    brand: 'forge',
    SDKVersion: '3.5.0',
    wifiEnabled: true,
  };

  const wx = {
    // The first call gets the page's visible canvas, which waits in `screens`; later calls get a
    // hidden one of 1 × 1. The game must therefore create its screen before other canvases, or it
    // would draw where nobody sees it.
    createCanvas: () => screens.pop() ?? new OffscreenCanvas(1, 1),
    createImage: () => new RuntimeImage(),
    // The size is read at each call, because it is 0 × 0 until the page's first message fills it
    // in.
    getSystemInfoSync: () => ({ ...system, ...size, screenWidth: size.windowWidth, screenHeight: size.windowHeight }),
    getAccountInfoSync: () => ({ miniProgram: { appId: 'wx-forge' } }),
    getNetworkType: ({ success }: { success: Fn }) => success({ networkType: 'wifi' }),

    request(
      options: Settled & { url: string; method: string; data?: string; header?: HeadersInit; responseType: string },
    ) {
      const control = new AbortController();
      const { method, data: body, header: headers, responseType } = options;
      const load = async () => {
        const response = await fetch(find(options.url), { method, body, headers, signal: control.signal });
        const header = Object.fromEntries(response.headers);
        const data = await (responseType === 'text' ? response.text() : response.arrayBuffer());
        return { statusCode: response.status, data, header };
      };
      // An answer with any status, even 404 or 500, goes to `success` with its `statusCode`;
      // `fail` is for a broken line or an abort. As both handlers stand in one `then`, an error
      // thrown by `success` does not call `fail` too.
      load().then(options.success, (error) => options.fail({ errMsg: `${error}` }));
      return { abort: () => control.abort() };
    },
    connectSocket({ url }: { url: string }) {
      // `find` has already put the walk's `http` server in place of the host, so changing the
      // first `http` to `ws` gives a socket on that same server.
      const line = new WebSocket(find(url).replace('http', 'ws'));
      // Without this the browser would hand over binary messages as a `Blob`, which can only be
      // read asynchronously.
      line.binaryType = 'arraybuffer';
      return {
        onOpen: (listener: Fn) => line.addEventListener('open', listener),
        onMessage: (listener: Fn) => line.addEventListener('message', ({ data }) => listener({ data })),
        onError: (listener: Fn) => line.addEventListener('error', () => listener({ errMsg: 'failed' })),
        onClose: (listener: Fn) => line.addEventListener('close', ({ code }) => listener({ code })),
        send: ({ data }: { data: ArrayBuffer }) => line.send(data),
        close: () => line.close(),
      };
    },
    getFileSystemManager: () => ({
      readFile({ filePath, encoding, success, fail }: Settled & { filePath: string; encoding?: string }) {
        const load = async () => {
          const response = await fetch(find(filePath));
          if (!response.ok) throw new Error(`${response.status}`);
          return { data: await (encoding ? response.text() : response.arrayBuffer()) };
        };
        load().then(success, (error) => fail({ errMsg: `${error}` }));
      },
    }),

    getStorageSync: (key: string) => storage.get(key) ?? '',
    setStorageSync(key: string, value: string) {
      storage.set(key, value);
      // A worker has no `localStorage`, so the page gets the whole list after each value set, and
      // gives it back to the next worker.
      phone.postMessage({ keep: [...storage] });
    },
    removeStorageSync: (key: string) => void storage.delete(key),
    getStorageInfoSync: () => ({ keys: [...storage.keys()] }),

    createInnerAudioContext: () => ({
      duration: 1,
      play: () => note('play'),
      pause() {},
      destroy() {},
      // The listener runs on a later turn, not inside the call that registers it.
      onCanplay: (listener: Fn) => setTimeout(listener),
      onEnded() {},
      onError() {},
    }),
    showModal(options: { success: Fn }) {
      note('showModal', options);
      // The answer comes at once and is always yes, so a walk is not held up by a modal.
      options.success({ confirm: true, cancel: false });
    },
    restartMiniProgram: () => phone.postMessage({ restart: true }),
  };
  const events = ['Show', 'Hide', 'Error', 'UnhandledRejection', 'WindowResize', 'TouchStart', 'TouchMove', 'TouchEnd'];
  events.push('TouchCancel', 'KeyboardInput', 'KeyboardConfirm', 'KeyboardComplete', 'NetworkStatusChange');
  const notices = ['showKeyboard', 'hideKeyboard', 'setKeepScreenOn', 'showShareMenu', 'showToast', 'setClipboardData'];
  // `wx.onTouchStart(listener)` registers under `TouchStart`, the name that `say` and the page's
  // `touch` use. A name missing from `events` would leave the game without that method.
  Object.assign(wx, Object.fromEntries(events.map((name) => [`on${name}`, hear(name)])));
  // These calls are only noted. Their callbacks do not run, and they return nothing.
  Object.assign(
    wx,
    Object.fromEntries([...notices, 'triggerGC'].map((name) => [name, (options: unknown) => note(name, options)])),
  );
  Object.assign(wx, {
    onShareAppMessage(content: Fn) {
      phone.invite = content;
    },
  });

  /** The platform's SDK for mini-games. */
  const answer =
    (name: string, result?: unknown) =>
    async (options: unknown): Promise<unknown> => {
      // An async function runs at once up to its first `await`, so the calls are noted in the
      // order in which they were made.
      note(name, options);
      return result;
    };
  const BSDK = {
    ENV: { Production: 'Prod' },
    BusinessEventName: { LevelUp: 'level_up', PaySuccess: 'pay_success', TutorialFinish: 'tutorial_finish' },
    init: answer('init'),
    weakLogin: answer('weakLogin', { sign: 'rich', encryptCombUser: 'user&1', timestamp: 1700000000 }),
    share: answer('share'),
    preloadAd: answer('preloadAd'),
    pay: answer('pay'),
    business: (event: unknown) => note('business', event),
    getGameClubData: answer('getGameClubData', {}),
    getHasOpenedFromDesktopIcon: () => false,
    checkIsAddedToMyMiniProgram: answer('checkIsAddedToMyMiniProgram', false),
    showAd(options: { onFinishClose: () => void }) {
      note('showAd', options);
      setTimeout(options.onFinishClose, 100);
    },
  };

  // The game's files, as its runtime reads them.
  type Module = { exports: object };
  const files: Record<string, (require: Fn, module: Module, exports: object) => void> = {};
  const made: Record<string, Module> = {};
  // The server wraps each script in a call of `define` with its path inside the package. That name
  // must equal the one that `load` works out, or the file would not be found after its import.
  phone.define = (name: string, make: (typeof files)[string]) => {
    files[name] = make;
  };
  // Makes the `require` of one file, whose paths start from that file's folder. From `src/a/b.js`,
  // `../c.js` gives the steps `src`, `a`, then drops `a` and adds `c.js`: `src/c.js`. No ending is
  // added, so the path must carry its own.
  const load = (from: string) => (path: unknown) => {
    const steps = from.split('/').slice(0, -1);
    for (const step of `${path}`.split('/')) {
      if (step === '..') steps.pop();
      else if (step !== '.') steps.push(step);
    }
    const name = steps.join('/');
    // `importScripts` returns only when the script has run, so `files[name]` is there for the
    // lines below.
    if (!files[name]) phone.importScripts(`${server}/package/${name}`);
    if (!made[name]) {
      // The module is entered before its code runs. Files that require each other then get the
      // exports made so far, where otherwise they would call each other without end.
      made[name] = { exports: {} };
      files[name](load(name), made[name], made[name].exports);
    }
    // The exports are read again here, because the file may have put another object in
    // `module.exports`.
    return made[name].exports;
  };

  const unknown = ['fetch', 'WebSocket', 'XMLHttpRequest', 'createImageBitmap', 'ImageBitmap', 'OffscreenCanvas'];
  unknown.push('FontFace', 'fonts', 'location', 'TextDecoder', 'TextEncoder', 'AbortController', 'AbortSignal');
  unknown.push('Blob', 'URL', 'URLSearchParams', 'atob', 'btoa', 'indexedDB', 'caches', 'navigator');

  /** A phone has letters of its own; these look like the game's. */
  const bringLetters = async () => {
    const names: Record<string, Record<string, string>> = await (await fetch(`${server}/letters/index.json`)).json();
    const list: { family: string; weight: number; file: string; unicodeRange: string }[] = await (
      await fetch(`${server}/letters/${names.fonts.json}`)
    ).json();
    // Only the subsets named `first` or `common` are loaded. The index gives each its served name:
    // `x-first.woff2` is looked up as `x-first`, and its `font` is the file to fetch.
    const faces = list
      .filter(({ file }) => /-(first|common)/.test(file))
      .map(({ family, weight, file, unicodeRange }) => {
        const url = `url(${server}/letters/${names[file.replace('.woff2', '')].font})`;
        return new FontFace(family, url, { weight: `${weight}`, unicodeRange }).load();
      });
    const { fonts } = globalThis as unknown as { fonts: FontFaceSet };
    for (const face of await Promise.all(faces)) fonts.add(face);
  };

  phone.onmessage = async ({ data }: { data: Record<string, unknown> }) => {
    if (data.event) return say(data.event as string, data.details);
    // The letters need `FontFace` and `fonts`, so they must come before the loop that takes these
    // names away. Touches that arrive during this wait find no listeners and are lost.
    await bringLetters();
    Object.assign(size, data.size);
    screens.push(data.canvas as object);
    // The kept values must be in place before `game.js` runs, as the game reads storage without
    // waiting.
    for (const [key, value] of data.kept as [string, string][]) storage.set(key, value);
    for (const name of unknown) {
      // An own property hides an inherited one such as `navigator`, which has no setter and would
      // not take a plain assignment. It stays writable, so that the game can put something of its
      // own there.
      Object.defineProperty(phone, name, { value: undefined, writable: true, configurable: true });
    }
    phone.Function = () => {
      throw new Error('Mini-games may not make code');
    };
    const gameFiles = async () => Object.values(made).map(({ exports }) => exports);
    Object.assign(phone, { wx, BSDK, asked, say, gameFiles });
    phone.addEventListener = undefined;
    load('')('game.js');
    // The walk looks for the picture's place; the game has that of a phone, in the middle.
    const width = Math.min(size.windowWidth, (size.windowHeight * 750) / 1334);
    // On a screen of 1280 × 720 the width is min(1280, 720 × 750 / 1334) ≈ 405, so the left edge
    // is at about 438. On 375 × 667 it is 375, with the left edge at 0.
    const place = { left: (size.windowWidth - width) / 2, top: 0, width };
    // A worker has no `document` of its own; this line needs the one that exists once `game.js`
    // has run.
    Object.assign(phone.document as object, { querySelector: () => ({ getBoundingClientRect: () => place }) });
  };
}

/** The phone around it: its screen, its fingers and what it keeps. */
export function phone() {
  const kept = 'miniGame';
  const canvas = document.querySelector('canvas')!;
  const worker = new Worker('/runtime.js');
  const screen = canvas.transferControlToOffscreen();
  const size = { windowWidth: innerWidth, windowHeight: innerHeight, pixelRatio: devicePixelRatio };
  // A canvas cannot be copied to a worker, only handed over, hence the list at the end. After that
  // the page can no longer draw on it.
  worker.postMessage({ canvas: screen, size, kept: JSON.parse(localStorage.getItem(kept) ?? '[]') }, [screen]);
  worker.onmessage = ({ data }) => {
    if (data.keep) localStorage.setItem(kept, JSON.stringify(data.keep));
    // Loading the page again starts a new worker, which receives the values last kept.
    if (data.restart) location.reload();
  };
  const touch = (event: string) => (pointer: PointerEvent) => {
    const { clientX, clientY, isPrimary } = pointer;
    // The first finger is 0 and any other is 1, so two fingers can be told apart but not three.
    const finger = { identifier: isPrimary ? 0 : 1, clientX, clientY };
    worker.postMessage({ event, details: { touches: [finger], changedTouches: [finger] } });
  };
  addEventListener('pointerdown', touch('TouchStart'));
  addEventListener('pointermove', touch('TouchMove'));
  addEventListener('pointerup', touch('TouchEnd'));
  addEventListener('pointercancel', touch('TouchCancel'));
}
