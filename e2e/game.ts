/** A player at the built game: walks say what is tapped and what must come. */
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import type { Component, KitObject, Root } from '../src/kit';
import { type Options, startServer } from '../standin/server';
import { browserPath } from '../tools/art/studio';

/** Walks are quick, figures are true. */
const isWalk = !!process.env.VITEST;
/** A phone of the smallest common size; in walks a tiny one, so that software in place of a graphics card keeps up. */
const viewport = isWalk ? { width: 188, height: 334 } : { width: 375, height: 667 };
const phone = { viewport, deviceScaleFactor: 2, hasTouch: true, isMobile: true };
const patience = 20_000;
/** So much faster runs the time of the page: everything happens as in the game, and is over sooner. */
const pace = isWalk ? 2.5 : 1;

let browser: Promise<Browser> | undefined;

/** The page tells where its objects are: PixiJS hands out its renderer to tools, and the stage knows the root. */
function spy() {
  const page = globalThis as unknown as {
    __PIXI_RENDERER_INIT__(renderer: { lastObjectRendered?: { children: { root?: Root }[] } }): void;
    find(path: string): KitObject | undefined;
    placeOf(path: string): { x: number; y: number } | undefined;
  };
  let root = (): Root | undefined => undefined;
  page.__PIXI_RENDERER_INIT__ = (renderer) => {
    root = () => renderer.lastObjectRendered?.children.find((child) => child.root)?.root;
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

  page.find = (path) => {
    const [first, ...steps] = path.split('-');
    const top = root();
    const screens = top && [...top.children, ...top.tipLayer.children];
    const screen = screens?.find((each) => (each as { panelKey?: string }).panelKey === first);
    let object = screen ?? (top && search(top, first));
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
}

/** Turns the clocks of the page faster. */
function hurry(pace: number) {
  const { now } = Date;
  const start = now();
  Date.now = () => start + (now() - start) * pace;
  const ticks = performance.now.bind(performance);
  performance.now = () => ticks() * pace;
  const { setTimeout: once, setInterval: every, requestAnimationFrame: frame } = globalThis;
  globalThis.requestAnimationFrame = (draw) => frame((time) => draw(time * pace));
  Object.assign(globalThis, {
    setTimeout: (run: () => void, ms = 0) => once(run, ms / pace),
    setInterval: (run: () => void, ms = 0) => every(run, ms / pace),
  });
}

declare global {
  // Put into the page by `spy`.
  function find(path: string): KitObject | undefined;
  function placeOf(path: string): { x: number; y: number } | undefined;
}

/** A page on a phone of its own, or on another device. */
export async function openPhone(device: BrowserContextOptions = {}) {
  browser ??= chromium.launch({
    executablePath: browserPath(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  });
  const context = await (await browser).newContext({ ...phone, ...device });
  // Whoever compiles this file may name functions by a helper that the page lacks.
  await context.addInitScript(`globalThis.__name = (it) => it; (${spy})(); (${hurry})(${pace})`);
  return context.newPage();
}

/** Opens the game with a server of its own; `prepare` may break something before. */
export async function openGame(options?: Options, prepare?: (game: Game) => unknown) {
  const game = new Game(await startServer({ seed: 1, ...options }), await openPhone());
  await prepare?.(game);
  await game.page.goto(game.server.address);
  return game;
}

export async function closeBrowser() {
  await (await browser)?.close();
  browser = undefined;
}

/**
 * Objects are named as the guide names them: "PanelLogin-panel-btnEnterGame" (screen, then fields, children or numbers),
 * or by the name alone: the topmost one that can be seen.
 */
export class Game {
  /** What went wrong in the page. */
  readonly errors: string[] = [];

  constructor(
    readonly server: Awaited<ReturnType<typeof startServer>>,
    readonly page: Page,
  ) {
    page.on('pageerror', (error) => this.errors.push(`${error.stack}`));
  }

  /** From the page to the home screen, by the shortest way; a code that begins with "rich" has a role already. */
  async enter(code = 'rich') {
    await this.write('PanelLoginCode-panel-body-iptCode', code);
    await this.tap('PanelLoginCode-panel-body-btnSave');
    await this.tap('PanelLogin-panel-comNotice-body-btnClose');
    await this.tap('btnEnterGame');
    if (!code.startsWith('rich')) await this.tap('btnStartGame');
    await this.see('PanelMain');
    await this.gone('PanelLogin');
  }

  /** Waits until the object, or the screen, can be seen. */
  async see(path: string) {
    await this.page.waitForFunction((path) => find(path), path, { timeout: patience });
  }

  async gone(path: string) {
    await this.page.waitForFunction((path) => !find(path), path, { timeout: patience });
  }

  /** Taps the middle of the object as soon as it stands still and nothing lies over it. */
  async tap(path: string) {
    const { x, y } = await this.reach(path);
    await this.press(x, y);
  }

  /** Taps a place of the page, with the mouse where there are no fingers. */
  async press(x: number, y: number) {
    if (await this.hasTouch()) await this.page.touchscreen.tap(x, y);
    else await this.page.mouse.click(x, y);
  }

  /** Draws a finger, or the mouse, from the object so many pixels of the page away. */
  async drag(path: string, dx: number, dy: number) {
    const { x, y } = await this.reach(path);
    const steps = Array.from({ length: 10 }, (_, i) => ({ x: x + (dx * i) / 9, y: y + (dy * i) / 9 }));
    if (!(await this.hasTouch())) {
      await this.page.mouse.move(x, y);
      await this.page.mouse.down();
      for (const step of steps) await this.page.mouse.move(step.x, step.y);
      return this.page.mouse.up();
    }
    const touch = await this.page.context().newCDPSession(this.page);
    const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: typeof steps) =>
      touch.send('Input.dispatchTouchEvent', { type, touchPoints });
    await send('touchStart', [steps[0]]);
    for (const step of steps) await send('touchMove', [step]);
    await send('touchEnd', []);
  }

  private hasTouch() {
    return this.page.evaluate(() => navigator.maxTouchPoints > 0);
  }

  /** Where the object stands, as soon as it stands still and nothing lies over it. */
  private async reach(path: string) {
    await this.see(path);
    let before = { x: 0, y: 0 };
    for (const end = Date.now() + patience; Date.now() < end; await this.page.waitForTimeout(50)) {
      const now = await this.page.evaluate((path) => placeOf(path), path);
      if (!now) continue;
      if (Math.hypot(now.x - before.x, now.y - before.y) < 0.5) return now;
      before = now;
    }
    throw new Error(`${path} cannot be reached by a finger`);
  }

  /** What the object says. */
  async read(path: string) {
    await this.see(path);
    return this.page.evaluate((path) => find(path)!.text || (find(path) as { title?: string }).title || '', path);
  }

  /** Types into an input, in place of what stands there. */
  async write(path: string, text: string) {
    await this.tap(path);
    await this.page.keyboard.press('ControlOrMeta+A');
    await this.page.keyboard.insertText(text);
  }

  async picture(file: string) {
    mkdirSync(dirname(file), { recursive: true });
    await this.page.screenshot({ path: file });
  }

  async close() {
    await this.page.context().close();
    await this.server.close();
  }
}
