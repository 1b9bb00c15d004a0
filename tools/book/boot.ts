import { handlers } from 'book:found';
import { Config } from '../../src/config';
import { registerData } from '../../src/data';
import { type Bundle, bundles, fonts, type Screen } from '../../src/engine';
import { registerGame } from '../../src/game';
import { createRoot } from '../../src/kit';
import { registerNet } from '../../src/net';
import { binders, type PackageName, PanelManager } from '../../src/ui';
import { enterGame } from './life';
import { stopTime } from './moment';
import { loaded, loadGame } from './packages';

/** The whole game, and in it a player who has plenty. Gives the UI packages. */
async function begin(screen: Screen) {
  for (const name of ['localRemoteRes', 'resources'])
    bundles.register(name, (await loaded<Bundle>((done) => bundles.load(name, done)))!);
  registerData();
  registerNet();
  await new Promise<void>((done) => Config.loadFromResource(done));
  const found = await loadGame();
  PanelManager.fguiBundle = found.find(({ bundle }) => bundle.name === 'fgui')!.bundle;
  await Promise.all(['-first', '-common'].map((part) => fonts.loadAhead(part)));
  registerGame();
  for (const { data } of found) binders[data.name as PackageName]?.bindAll();
  enterGame(handlers);
  await screen.ready;
  return found.map(({ data }) => data);
}

/** Opens the game on this page, where time goes on or `stands` still. */
export function boot(screen: Screen, stands: boolean) {
  createRoot(screen);
  const time = stands ? stopTime() : undefined;
  const pass = (ms: number) => time?.pass(ms) ?? new Promise<void>((resolve) => setTimeout(resolve, ms));

  /** Loads answer only while time passes. */
  async function whole<T>(work: Promise<T>) {
    let isOver = false;
    const end = () => {
      isOver = true;
    };
    work.then(end, end);
    while (!isOver) await pass(1);
    return work;
  }
  return { time, pass, ready: whole(begin(screen)) };
}
