/** What runs in the page and helps a walk: each function is sent there as its text, so it uses nothing from outside. */
import type { Component, KitObject, Root } from '../src/kit';
import type { PanelKey, PanelManager, ScreenOf } from '../src/ui';

declare global {
  /** The object under a path, if it can be seen. */
  function find(path: string): KitObject | undefined;
  /** Where a finger reaches the object, if one does. */
  function placeOf(path: string): { x: number; y: number } | undefined;
  /** The same once it stands still: a busy machine may be long between two frames. */
  function restOf(path: string): Promise<{ x: number; y: number } | undefined>;
  /** What lies on the stage, and what became of the last touches. */
  function whatHappened(): { screens: string[]; touches: string[] };
  /** Opens a screen by its key. */
  function openScreen(key: string): Promise<void>;
  /** Closes what lies over the home screen. */
  function closeScreens(): Promise<void>;
  /** What the files of the game that are loaded give to each other. */
  function gameFiles(): Promise<object[]>;
  /** Everything is drawn, not only a picture now and then. */
  var drawsAll: boolean;
}

/** The page tells where its objects are: PixiJS hands out its renderer to tools, and the stage knows the root. */
export function spy() {
  interface Renderer {
    lastObjectRendered?: { children: { root?: Root }[] };
    render(stage: object): void;
  }
  const page = globalThis;
  const ticks = performance.now.bind(performance);
  const touches: string[] = [];
  let root = (): Root | undefined => undefined;

  page.__PIXI_RENDERER_INIT__ = (made) => {
    const renderer = made as unknown as Renderer;
    const render = renderer.render.bind(renderer);
    let last = -Infinity;
    // Software that stands in for a graphics card is busy for a quarter of a second with each picture.
    renderer.render = (stage) => {
      const isScreen = 'children' in stage;
      if (isScreen && !page.drawsAll && ticks() - last < 1000) return;
      if (isScreen) last = ticks();
      render(stage);
    };
    root = () => {
      const found = renderer.lastObjectRendered?.children.find((child) => child.root)?.root;
      if (found) watchTouches(found);
      return found;
    };
  };

  /** What a tap that went nowhere was stopped by. */
  const watchTouches = ({ _touch }: Root) => {
    interface Touch {
      begin(x: number, y: number): void;
      end(x: number, y: number): void;
      target?: KitObject;
      clicks: boolean;
    }
    const touch = _touch as unknown as Touch;
    if (Object.hasOwn(touch, 'begin')) return;
    const { begin, end } = touch;
    touch.begin = (x, y) => {
      const isOpen = root()?.touchable;
      const isHasty = _touch.isHasty(x, y);
      begin.call(touch, x, y);
      const fate = !isOpen
        ? ': all is locked'
        : isHasty
          ? ': too soon after the last'
          : touch.clicks
            ? ''
            : ': it stopped a list';
      touches.push(`${pathOf(touch.target)}${fate}`);
      if (touches.length > 8) touches.shift();
    };
    touch.end = (x, y) => {
      const { target, clicks } = touch;
      if (!target || !clicks) return end.call(touch, x, y);
      let fate = target.onStage ? ': not taken' : ': it went away';
      target._clicked = () => {
        fate = '';
        Reflect.deleteProperty(target, '_clicked');
        return target._clicked();
      };
      end.call(touch, x, y);
      Reflect.deleteProperty(target, '_clicked');
      touches.push(touches.pop() + fate);
    };
  };

  const pathOf = (object?: KitObject | null): string => {
    const names: string[] = [];
    for (let each = object; each?.parent; each = each.parent)
      names.unshift((each as { panelKey?: string }).panelKey ?? (each.name || `${each.parent.children.indexOf(each)}`));
    return names.join('-') || 'the stage';
  };

  type Parent = Component & Record<string, KitObject | undefined>;
  const inside = (parent: KitObject, step: string) => {
    const { child, childAt, [step]: field } = parent as Parent;
    return field ?? child?.call(parent, step) ?? (/^\d+$/.test(step) ? childAt?.call(parent, +step) : undefined);
  };
  const search = (parent: KitObject, name: string): KitObject | undefined => {
    for (const child of [...((parent as Component).children ?? [])].reverse()) {
      if (!child.node.activeInHierarchy) continue;
      const found = child.name === name ? child : search(child, name);
      if (found) return found;
    }
  };

  const screens = () => {
    const top = root();
    return (top ? [...top.children, ...top.tipLayer.children] : []) as (KitObject & { panelKey?: string })[];
  };

  page.find = (path) => {
    const [first, ...steps] = path.split('-');
    const top = root();
    let object: KitObject | undefined = screens().find(({ panelKey }) => panelKey === first);
    object ??= top && search(top, first);
    for (const step of steps) object = object && inside(object, step);
    return object?.node.activeInHierarchy ? object : undefined;
  };

  const isIn = (object: KitObject | null, parent: KitObject): boolean =>
    !!object && (object === parent || isIn(object.parent, parent));

  page.placeOf = (path) => {
    const object = page.find(path);
    const canvas = document.querySelector('canvas')?.getBoundingClientRect();
    const top = root();
    if (!object || !canvas || !top?.touchable) return undefined;
    const { _anchor: anchor, width, height } = object;
    const { x, y } = object.toGlobal({ x: width / 2 - anchor.x, y: height / 2 - anchor.y });
    const touched = top._objectAt(x, y);
    if (!isIn(touched, object) && !isIn(object, touched)) return undefined;
    // Right after a tap that closed something the game takes no other one beside it.
    if (top._touch.isHasty(x, y)) return undefined;
    const scale = canvas.width / top.width;
    return { x: canvas.left + x * scale, y: canvas.top + y * scale };
  };

  page.restOf = async (path) => {
    const before = page.placeOf(path);
    for (let frames = 0; frames < 3; frames++) await new Promise(requestAnimationFrame);
    const now = page.placeOf(path);
    return before && now && Math.hypot(now.x - before.x, now.y - before.y) < 0.5 ? now : undefined;
  };

  page.gameFiles = () => {
    const load = Function('file', 'return import(file)');
    const files = performance.getEntriesByType('resource').filter(({ name }) => /assets\/[^/]+\.js$/.test(name));
    return Promise.all(files.map(({ name }) => load(name)));
  };

  /** The files of the game give its manager of screens to each other. */
  const manager = async () => {
    for (const file of await page.gameFiles())
      for (const value of Object.values(file) as (typeof PanelManager)[]) if (value?.panelList) return value;
    throw new Error('The game has no screens yet');
  };

  page.openScreen = async (key) => void (await manager()).open(key as PanelKey);

  page.closeScreens = async () => {
    const panels = await manager();
    for (const { panelKey, onStage } of panels.panelList)
      if (onStage && panelKey !== 'PanelMain') panels.disposePanelByKey(panelKey);
    // A screen that stood in its place has hidden it.
    const home = panels.getPanel('PanelMain') as ScreenOf<'PanelMain'> | null;
    if (home && !home.panel.visible) home.panel.comTabs.component.goHome();
  };

  page.whatHappened = () => {
    const seen = screens().filter(({ panelKey, node }) => panelKey && node.activeInHierarchy);
    return { screens: seen.map(({ panelKey }) => panelKey!), touches };
  };
}

/**
 * Turns the clocks of the page faster. Between two frames they go on for a moment only: on a busy machine nothing in the
 * game is over before the player could have seen it.
 */
export function hurry(pace: number) {
  /** In real ms. */
  const longestFrame = 100;
  const ticks = performance.now.bind(performance);
  const start = Date.now();
  const { setTimeout: wait, clearTimeout: cancel, requestAnimationFrame: frame } = globalThis;
  let passed = 0;
  let last = ticks();
  const sinceFrame = () => Math.min(ticks() - last, longestFrame);
  const time = () => (passed + sinceFrame()) * pace;
  const count = () => {
    passed += sinceFrame();
    last = ticks();
    frame(count);
  };
  frame(count);
  Date.now = () => start + time();
  performance.now = time;
  globalThis.requestAnimationFrame = (draw) => frame(() => draw(time()));

  const timers = new Map<number, number>();
  let lastTimer = 0;
  const begin = (id: number, end: number, run: () => void, period?: number) => {
    const ring = () => {
      if (time() < end) return begin(id, end, run, period);
      if (period === undefined) timers.delete(id);
      else begin(id, Math.max(end + period, time()), run, period);
      run();
    };
    timers.set(id, wait(ring, Math.ceil((end - time()) / pace)) as unknown as number);
  };
  const stop = (id: number) => {
    cancel(timers.get(id));
    timers.delete(id);
  };
  Object.assign(globalThis, {
    setTimeout(run: () => void, ms = 0) {
      begin(++lastTimer, time() + ms, run);
      return lastTimer;
    },
    setInterval(run: () => void, ms = 0) {
      begin(++lastTimer, time() + ms, run, ms);
      return lastTimer;
    },
    clearTimeout: stop,
    clearInterval: stop,
  });
}
