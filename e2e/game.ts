/** A player at the built game: walks say what is tapped and what must come. */
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { type Player, push } from '../standin/game';
import { type Options, startServer } from '../standin/server';
import { openBrowser } from '../tools/art/studio';
import { hurry, spy } from './spy';

/** Tests run faster than real time, measurements do not. */
const isWalk = !!process.env.VITEST;
/** A phone of the smallest common size; in walks a tiny one, so that software in place of a graphics card keeps up. */
const usual = { width: 375, height: 667 };
const viewport = isWalk ? { width: 188, height: 334 } : usual;
const phone = { viewport, deviceScaleFactor: 2, hasTouch: true, isMobile: true };
/** So much faster runs the time of the page: everything happens as in the game, and is over sooner. */
const pace = 4;
/** In ms of the page's time, which waits for its frames when the machine is busy. */
const patience = 80_000;
/** The same for what the browser itself has to do. */
const longest = 120_000;

/** Screens that may come at any moment, by their buttons; who wants something else sends them away. */
const visitors = [
  'PanelGaoEFanLi-panel-body-btnClose',
  'PanelActWuXueJiYuan-panel-body-btnClose',
  'PanelActNeiGongMiDian-panel-body-btnClose',
  'PanelNewKungfu-panel-btnClose',
];

const screenOf = (path: string) => path.split('-')[0];

let browser: Promise<Browser> | undefined;

/** A page on a phone of its own, or on another device. */
export async function openPhone(device: BrowserContextOptions = {}) {
  browser ??= openBrowser();
  const context = await (await browser).newContext({ ...phone, ...device });
  // Whoever compiles this file may name functions by a helper that the page lacks.
  await context.addInitScript(`globalThis.__name = (it) => it; drawsAll = ${!isWalk}; (${spy})()`);
  if (isWalk) await context.addInitScript(`(${hurry})(${pace})`);
  context.setDefaultTimeout(longest);
  return context.newPage();
}

/** Opens the game with a server of its own; `prepare` may break something before. */
export async function openGame(options?: Options, prepare?: (game: Game) => unknown) {
  const game = new Game();
  await game.start(options, prepare);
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
  server!: Awaited<ReturnType<typeof startServer>>;
  page!: Page;
  /** What went wrong in the page. */
  errors: string[] = [];
  /** The last lines of the page's log. */
  log: string[] = [];
  protected code = '';

  async start(options?: Options, prepare?: (game: Game) => unknown) {
    this.server = await startServer({ seed: 1, isGuided: false, ...options });
    this.follow(await openPhone());
    await prepare?.(this);
    await this.page.goto(this.server.address);
  }

  /** A second player, on a phone of his own, in the world of the first. */
  async join({ server }: Game) {
    this.server = server;
    this.follow(await openPhone());
    await this.page.goto(server.address);
  }

  follow(page: Page) {
    this.page = page;
    this.errors = [];
    this.log = [];
    page.on('pageerror', (error) => this.errors.push(`${error.stack}`));
    page.on('console', (message) => {
      this.log.push(message.text());
      if (this.log.length > 12) this.log.shift();
    });
  }

  // Coming and going

  /** From the page to the home screen, by the shortest way; a code that begins with "rich" has a role already. */
  async enter(code = 'rich') {
    await this.begin(code);
    await this.see('PanelMain');
    await this.gone('PanelLogin');
  }

  /** From the page into the game, whatever comes first there. */
  async begin(code: string) {
    this.code = code;
    await this.write('PanelLoginCode-panel-body-iptCode', code);
    await this.tap('PanelLoginCode-panel-body-btnSave');
    await this.tap('PanelLogin-panel-comNotice-body-btnClose');
    await this.tap('btnEnterGame');
    if (!code.startsWith('rich')) await this.tap('btnStartGame');
  }

  /** The next day: the page is loaded anew, and nothing asks for the account. */
  async comeBack() {
    await this.page.reload();
    await this.tap('PanelLogin-panel-comNotice-body-btnClose');
    await this.tap('PanelLogin-panel-btnEnterGame');
    await this.see('PanelMain');
    await this.gone('PanelLogin');
  }

  /** Closes all that lies over the home screen. */
  async home() {
    const isHome = async () => {
      const { screens } = await this.page.evaluate(() => whatHappened());
      if (`${screens}` === 'PanelMain') return true;
      await this.page.evaluate(() => closeScreens());
    };
    await this.until(isHome, () => 'There is no way home');
  }

  /** Taps what the guide points at, until it has seen that. */
  async followGuide() {
    await this.see('PanelGuideClick-panel-comArrow');
    const follow = async () => {
      await this.sendVisitorsAway();
      const place = await this.page.evaluate(() => {
        const arrow = find('PanelGuideClick-panel-comArrow');
        const { x, y } = arrow?.toGlobal({ x: arrow.width / 2, y: arrow.height / 2 }) ?? {};
        const scale = innerWidth / 750;
        return x && y && { x: x * scale, y: y * scale };
      });
      if (!place) return true;
      await this.page.touchscreen.tap(place.x, place.y);
    };
    await this.until(follow, () => 'The guide points on');
  }

  /** Opens a screen by its key, wherever its button may be. */
  async open(screen: string) {
    await this.page.evaluate((key) => openScreen(key), screen);
    await this.see(screen);
  }

  /** Closes a screen by its button. */
  async leave(screen: string, button = 'body-btnClose') {
    await this.tap(`${screen}-panel-${button}`);
    await this.gone(screen);
  }

  /** Sees the end of a battle as soon as that is offered; `result` is the screen that tells of it. */
  async skipBattle(result: string) {
    await this.repeatUntil(result, 'there', async () => {
      const place = await this.page.evaluate(() => placeOf('btnShowRst'));
      if (place) await this.press(place.x, place.y);
      await this.page.waitForTimeout(200);
    });
  }

  /** Taps beside what the result of a battle says, until the player is back from there. */
  async leaveBattle(result = 'PanelFightWinItemGet') {
    // On a busy machine the result may come without its battle.
    for (const screen of [result, 'PanelFightMain'])
      await this.repeatUntil(screen, 'gone', async () => {
        await this.page.waitForTimeout(400);
        await this.page.touchscreen.tap(94, 300);
      });
  }

  /** Sees the end of a battle at once, however it is, and goes back to where it began. */
  async endBattle(battle = 'PanelFightMain') {
    await this.see(battle);
    await this.repeatUntil(battle, 'gone', async () => {
      const { x, y } = (await this.page.evaluate(() => placeOf('btnShowRst'))) ?? { x: 94, y: 300 };
      await this.page.touchscreen.tap(x, y);
      await this.page.waitForTimeout(300);
    });
  }

  // The server

  /** The player as the server knows him. */
  get player() {
    return this.server.world.accounts.get(this.code)!.players[0];
  }

  /** Changes the player on the server, who sees it when he comes back. */
  async change(change: (player: Player) => unknown) {
    change(this.player);
    await this.comeBack();
  }

  /** Leads the player into a state as the developers' panel does: `command('GmSetLevel', 14)`, `command('GmClock', 24)`. */
  command(name: string, ...parts: (string | number)[]) {
    const { player } = this;
    player.world.commands.get(name)!.run(player, ...parts.map(String));
    push(player, { loginGetData: player.loginData });
  }

  // Eyes and fingers

  /** Waits until the object, or the screen, can be seen, with this text. */
  async see(path: string, text?: string | RegExp) {
    await this.wait(`${path} is not there`, (path) => !!find(path), path);
    if (text === undefined) return;
    let said = '';
    const isSaid = async () => {
      said = await this.read(path);
      return typeof text === 'string' ? said === text : text.test(said);
    };
    await this.until(isSaid, () => `${path} says "${said}", not ${text}`);
  }

  async gone(path: string) {
    await this.wait(`${path} is still there`, (path) => !find(path), path);
  }

  /** Does something again and again until a screen or an object is there, or until it is gone. */
  async repeatUntil(path: string, wanted: 'there' | 'gone', act: () => Promise<unknown>) {
    const isThere = () => this.page.evaluate((path) => !!find(path), path);
    for (const end = Date.now() + 3 * patience; (await isThere()) !== (wanted === 'there'); await act())
      if (Date.now() > end) throw new Error(`${path} is still ${wanted === 'there' ? 'not ' : ''}there`);
  }

  private async wait(otherwise: string, isSo: (path: string) => boolean, path: string) {
    const look = () =>
      this.page.waitForFunction(isSo, path, { timeout: 5000 }).catch((error) => {
        if (error.name !== 'TimeoutError') throw error;
      });
    await this.until(look, () => otherwise);
  }

  /** Looks again and again until there is something. */
  private async until<T>(look: () => Promise<T>, otherwise: () => string) {
    // A page that is being loaded has no time yet.
    const now = () => this.page.evaluate(() => performance.now()).catch(() => 0);
    let waited = 0;
    for (let last = await now(); waited < patience; ) {
      const found = await look();
      if (found) return found;
      await this.page.waitForTimeout(50);
      const time = await now();
      waited += Math.max(time - last, 0);
      last = time;
    }
    throw new Error(otherwise());
  }

  /** Taps the middle of the object as soon as it stands still and nothing lies over it. */
  async tap(path: string) {
    const { x, y } = await this.reach(path);
    await this.press(x, y);
    // A screen that loads or comes at that very moment has taken it. Some taps end the page.
    const touches = await this.page.evaluate(() => whatHappened().touches).catch(() => []);
    const taker = screenOf(touches.at(-1) ?? '');
    if (taker !== screenOf(path) && ['PanelLoading', ...visitors.map(screenOf)].includes(taker)) await this.tap(path);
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
    const look = async () => {
      const place = await this.restOf(path);
      if (!place && !visitors.some((visitor) => screenOf(visitor) === screenOf(path))) await this.sendVisitorsAway();
      return place;
    };
    return this.until(look, () => `No finger reaches ${path}`);
  }

  private async sendVisitorsAway() {
    for (const visitor of visitors) {
      const close = await this.restOf(visitor);
      if (close) await this.press(close.x, close.y);
    }
  }

  private restOf(path: string) {
    return this.page.evaluate((path) => restOf(path), path);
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

  /** Brings the picture on the page up to date: in walks it is drawn now and then only. */
  async draw() {
    await this.page.evaluate(async () => {
      const drew = drawsAll;
      drawsAll = true;
      for (let frames = 0; frames < 30; frames++) await new Promise(requestAnimationFrame);
      drawsAll = drew;
    });
  }

  /** A picture of the page at the size of a phone. */
  async picture(file: string) {
    const { page } = this;
    const size = page.viewportSize()!;
    mkdirSync(dirname(file), { recursive: true });
    await page.setViewportSize(usual);
    await this.draw();
    await page.screenshot({ path: file });
    await page.setViewportSize(size);
  }

  async close() {
    await this.page.context().close();
    await this.server.close();
  }
}
