import { createReadStream, existsSync, readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join, normalize } from 'node:path';
import type { Page, Worker } from 'playwright-core';
import { startServer } from '../../standin/server';
import { built } from '../../tools/bundles';
import { typeOf } from '../../tools/mime';
import { buildMiniGame } from '../../tools/miniGame';
import { Game, openPhone } from '../game';
import { hurry, spy } from '../spy';
import { phone, runtime } from './runtime';

const folder = join(import.meta.dirname, '../../.cache/miniGame');
const server = 'https://forge.test';
const pace = 4;

const page = `<!doctype html><meta name="viewport" content="width=device-width, initial-scale=1">
<style>body { margin: 0 } canvas { position: fixed; width: 100vw; height: 100vh; touch-action: none }</style>
<canvas></canvas><script>globalThis.__name = (it) => it; (${phone})()</script>`;

/** What the resource host has, by the folders that the game asks for. */
const resources: [RegExp, string][] = [
  [/^\/letters\//, join(built, 'font')],
  [/^\/korvel\/bundle\/(astc|src)\//, built],
  [/^\/korvel\/wx_(v|r)1\//, join(built, 'localRemoteRes')],
];

/** The resource host answers. */
let isUp = true;

/** Everything that a phone with this game talks to, but for the game's own server. */
function serve({ url = '', headers }: IncomingMessage, response: ServerResponse) {
  const path = normalize(decodeURIComponent(url.split('?')[0]));
  const say = (type: string, text: string) => response.writeHead(200, { 'Content-Type': type }).end(text);
  if (path === '/') return say('text/html', page);
  if (path === '/runtime.js') {
    const tools = `globalThis.__name = (it) => it; drawsAll = false; (${spy})(); (${hurry})(${pace});`;
    return say('text/javascript', `${tools} (${runtime})('http://${headers.host}')`);
  }
  if (path === '/korvel/ver_ser_wx.json') return say('application/json', JSON.stringify({ release: server }));
  if (!isUp && path.startsWith('/korvel/')) return response.writeHead(404).end();
  const [root, own] = resources.find(([root]) => root.test(path)) ?? [/^\/package\//, folder];
  const name = path.replace(root, '');
  const file = join(own, name);
  if (!root.test(path) || !existsSync(file)) return response.writeHead(404).end();
  if (file.endsWith('.js')) {
    const wrapped = `define(${JSON.stringify(name)}, (require, module, exports) => {${readFileSync(file, 'utf8')}\n})`;
    return say('text/javascript', wrapped);
  }
  response.writeHead(200, { 'Content-Type': typeOf(file) });
  createReadStream(file).pipe(response);
}

/** The game as a mini-game: it runs in a worker, and the walk finds it there. */
export class MiniGame extends Game {
  runtime!: Worker;
  /** Of a device that is no phone. */
  shape: Parameters<typeof openPhone>[0] = {};

  static build() {
    const hosts = { mainHost: `${server}/`, backupHost: `${server}/`, testHost: `${server}/` };
    return buildMiniGame(folder, { ...hosts, loginRoot: server });
  }

  /** The resource host goes away, and comes back. */
  static set hasResources(value: boolean) {
    isUp = value;
  }

  override async start() {
    this.server = await startServer({ seed: 1, isGuided: false, page: serve });
    const device = await openPhone(this.shape);
    this.follow(device);
    const started = device.waitForEvent('worker');
    await device.goto(this.server.address);
    this.runtime = await started;
    this.page = inside(device, this.runtime);
  }

  /** Nobody is asked for a code: the platform knows the player. */
  override async begin(code: string) {
    this.code = code;
    await this.tap('PanelLogin-panel-comNotice-body-btnClose');
    await this.tap('btnEnterGame');
  }

  /** What the game has asked of the runtime or the SDK under this name, the latest last. */
  async asked(name: string) {
    const all = await this.runtime.evaluate(() => asked);
    return all.filter(([each]) => each === name).map(([, options]) => options);
  }
}

/** The page, whose questions go to the worker. */
function inside(device: Page, worker: Worker) {
  const evaluate = worker.evaluate.bind(worker);
  const waitForFunction = async (isSo: (arg: unknown) => unknown, arg: unknown, { timeout = 5000 } = {}) => {
    for (const end = Date.now() + timeout; Date.now() < end; await device.waitForTimeout(50)) {
      if (await evaluate(isSo, arg)) return true;
    }
    throw Object.assign(new Error('It is not so'), { name: 'TimeoutError' });
  };
  const own: Record<string | symbol, unknown> = { evaluate, waitForFunction };
  return new Proxy(device, {
    get(target, name) {
      const value = own[name] ?? Reflect.get(target, name);
      return typeof value === 'function' ? value.bind(target) : value;
    },
  });
}
