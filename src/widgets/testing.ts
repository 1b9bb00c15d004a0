/** Tests with the game's own screens, as `npm run gen` has built them. */
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { Texture, TextureSource } from 'pixi.js';
import { vi } from 'vitest';
import { offer } from '../app';
import { Config } from '../config';
import { useRealTables } from '../config/testing';
import { onAccountChange, registerData } from '../data';
import { bundles as assets, type Bundle, log } from '../engine';
import { headless } from '../engine/testing';
import { registerFeatures as registerAtHome } from '../generated/atHome';
import { loadFeatures, units, views } from '../generated/catalogue';
import { join as joinLogin } from '../generated/login';
import { join } from '../generated/widgets';
import { createRoot, type PackageData, packages, setTheme } from '../kit';
import {
  GameServerSenderNew,
  type GameWebScocket,
  NewServerMsgRunnerCtrl,
  netEvents,
  questions,
  registerNet,
} from '../net';
import { decodeS2C } from '../proto';
import { decodeC2S, encodeS2C, type S2C } from '../proto/server';
import { binders, type PackageName, PanelManager } from '../ui';
import { registerDialogs } from './dialogs';
import { registerWidgets } from './register';

const read = (path: string) => JSON.parse(readFileSync(new URL(`../../${path}`, import.meta.url), 'utf8'));
const bundles = ['main', 'fgui', 'fguiFirstLogin', 'fguiFirstChooseRole'];
const folder = fileURLToPath(new URL('../../.cache/packages', import.meta.url));

const dataOf = (name: string): PackageData | undefined => {
  const bundle = bundles.find((bundle) => existsSync(`${folder}/${bundle}/${name}.package.json`));
  return bundle && read(`.cache/packages/${bundle}/${name}.package.json`);
};
const page = () => new Texture({ source: new TextureSource({ width: 2048, height: 2048 }) });

/** Packages come back within the call when their screens open again. */
const fguiBundle = {
  has: (name: string) => !!dataOf(name),
  load(name: string, _kind: string, done: (error: undefined, asset: unknown) => void) {
    done(undefined, dataOf(name));
  },
  picture: page,
} as unknown as Bundle;

/** After `headless()`: a root, the theme, and these packages with their views; "Common" is always there. */
export async function useScreens(...names: PackageName[]) {
  setTheme(read('assets/main/Theme/theme.json'));
  createRoot();
  joinLogin();
  join();
  for (const name of new Set<PackageName | 'Theme' | 'ZIcon'>(['Theme', 'ZIcon', 'Common', ...names])) {
    const data = dataOf(name)!;
    packages.add(data, data.pages.map(page));
    const binder = binders[name as PackageName] ?? (await views[name as keyof typeof views]?.());
    binder?.bindAll();
  }
}

/** The features are registered once for all tests. */
let isRegistered = false;
const joined = new Set<string>();
async function registerOnce() {
  if (isRegistered) return;
  isRegistered = true;
  registerData();
  registerNet();
  registerWidgets();
  registerDialogs();
  registerAtHome();
  // As the login does.
  onAccountChange('screens', PanelManager.disposeAllPanel);
  await loadFeatures();
}

/**
 * For `beforeEach`: loads the screens of these features with the real tables and a clock that the test turns. Records
 * the requests of the client (`requests` by name, `sent` with their contents) and its toasts. The server speaks by
 * `say`.
 */
export async function play(...features: (keyof typeof units)[]) {
  vi.restoreAllMocks();
  const time = headless();
  useRealTables();
  // Without the tutorial, unless the test is about it.
  if (!features.includes('guide')) Config.Data.GuideList = [];
  Object.assign(PanelManager, { panelList: [], fguiBundle });
  await registerOnce();
  const wanted = features.flatMap((name) => [name, ...units[name].needs] as const);
  await useScreens(...(wanted.flatMap((name) => units[name as keyof typeof units].packages) as PackageName[]));
  for (const name of wanted as (keyof typeof units)[]) if (!joined.has(name)) (await units[name].load()).join();
  for (const name of wanted) joined.add(name);
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(log, level).mockReturnValue();
  const [requests, toasts]: string[][] = [[], []];
  const sent: object[] = [];
  offer('login', { toast: (text) => void toasts.push(text) });
  const send = (bytes: Uint8Array) => {
    const [[name, request]] = Object.entries(decodeC2S(bytes));
    requests.push(name.replace(/^gamer|C2S$/g, ''));
    sent.push(request);
  };
  GameServerSenderNew.gameWs = { send, isConnected: true, disconnect() {} } as unknown as GameWebScocket;
  NewServerMsgRunnerCtrl.runInstance();
  questions.forget();
  questions.enter();
  return { time, requests, sent, toasts };
}

/**
 * A message of the server; an error refuses the pending request. `await` it where code under test waits for the reply:
 * `await say({ rename: { name } })`.
 */
export function say(message: S2C) {
  // An error belongs to the oldest open request: those without a waiting `ask` count as answered.
  const line = questions as unknown as { asked: { end?: unknown }[] };
  if (message.error) line.asked = line.asked.filter(({ end }) => end);
  decodeS2C(encodeS2C(message));
  netEvents.emit('heard');
  return new Promise<void>((resolve) => setImmediate(resolve));
}

/** A reconnect; the player state is what the test has made of it. */
export function comeBack() {
  netEvents.emit('loginData');
  PanelManager.lookAgain();
}

/** Delays pictures and skeletons until the test calls `arrive`, which delivers the last one first. */
export function lateResources(time: { advance(ms: number): void }) {
  const loads: (() => void)[] = [];
  const paths = new WeakMap<object, string>();
  assets.load('localRemoteRes', (_, bundle) => {
    const load = bundle!.load.bind(bundle) as Bundle['load'];
    bundle!.load = (path, kind, done) => {
      const remember: typeof done = (error, asset) => {
        if (asset) paths.set(asset as object, path);
        done(error, asset);
      };
      loads.push(() => load(path, kind, remember));
    };
    assets.register('localRemoteRes', bundle!);
  });
  time.advance(1);
  return {
    arrive() {
      for (const load of loads.splice(0).reverse()) {
        load();
        time.advance(5);
      }
    },
    /** Where a texture or skeleton came from, such as "head/master". */
    pathOf: (asset?: object) => asset && paths.get(asset),
  };
}
