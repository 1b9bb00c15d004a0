/** Tests with the game's own screens, as `npm run gen` has built them. */
import { readFileSync } from 'node:fs';
import { Texture, TextureSource } from 'pixi.js';
import { vi } from 'vitest';
import { hooks } from '../app';
import { useRealTables } from '../config/testing';
import { type Bundle, bundles, log } from '../engine';
import { headless } from '../engine/testing';
import { joinViews } from '../generated/logic';
import { createRoot, type PackageData, packages, setTheme } from '../kit';
import { GameServerSenderNew, type GameWebScocket, NewServerMsgRunnerCtrl } from '../net';
import { decodeServer } from '../proto';
import { decodeClient, encodeServer, type ServerEnvelope } from '../proto/server';
import { binders, type PackageName, PanelManager } from '../ui';

const read = (path: string) => JSON.parse(readFileSync(new URL(`../../${path}`, import.meta.url), 'utf8'));

/** After `headless()`: a root, the theme, and these packages with views and logic; "Common" is always there. */
export function useScreens(...paths: string[]) {
  setTheme(read('assets/main/Theme/theme.json'));
  createRoot();
  joinViews();
  for (const path of ['main/Theme', 'fgui/ZIcon', 'fgui/Common', ...paths]) {
    const data: PackageData = read(`.cache/packages/${path}.package.json`);
    const page = () => new Texture({ source: new TextureSource({ width: 2048, height: 2048 }) });
    packages.add(data, data.pages.map(page));
    binders[data.name as PackageName]?.bindAll();
  }
}

/**
 * For `beforeEach`: the clock is turned by hand, the world is the real one, and a test sees what the client asks of the
 * server (`requests` by name, `sent` with what they say) and what it tells the player. The server speaks by `say`.
 */
export function play(...packages: string[]) {
  const time = headless();
  useRealTables();
  PanelManager.panelList = [];
  useScreens(...packages);
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(log, level).mockReturnValue();
  const [requests, toasts]: string[][] = [[], []];
  const sent: object[] = [];
  hooks.tell = (text) => toasts.push(text);
  const send = (bytes: Uint8Array) => {
    const [[name, request]] = Object.entries(decodeClient(bytes));
    requests.push(name.slice('gamer'.length, -'C2S'.length));
    sent.push(request);
  };
  GameServerSenderNew.gameWs = { send, isConnected: true, disconnect() {} } as unknown as GameWebScocket;
  NewServerMsgRunnerCtrl.runInstance();
  return { time, requests, sent, toasts };
}

export const say = (message: ServerEnvelope) => decodeServer(encodeServer(message));

/** Pictures and skeletons of the resources come only when the test lets them, and then the last one first. */
export function lateResources(time: { advance(ms: number): void }) {
  const loads: (() => void)[] = [];
  const paths = new WeakMap<object, string>();
  bundles.load('localRemoteRes', (_, bundle) => {
    const load = bundle!.load.bind(bundle) as Bundle['load'];
    bundle!.load = (path, kind, done) => {
      const remember: typeof done = (error, asset) => {
        if (asset) paths.set(asset as object, path);
        done(error, asset);
      };
      loads.push(() => load(path, kind, remember));
    };
    bundles.register('localRemoteRes', bundle!);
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
