import { handlers } from 'book:found';
import { Config } from '../../src/config/index.ts';
import { registerData } from '../../src/data/index.ts';
import { type Bundle, bundles, fonts, type Screen } from '../../src/engine/index.ts';
import { registerGame } from '../../src/game.ts';
import { join as joinLogin } from '../../src/generated/login.ts';
import { createRoot, packages, setTheme, type ThemeData } from '../../src/kit/index.ts';
import { registerNet } from '../../src/net/index.ts';
import { type PackageName, PanelManager, UIPackages } from '../../src/ui/index.ts';
import { enterGame } from './life.ts';
import { stopTime } from './moment.ts';
import { loaded } from './packages.ts';

/** The bundles that hold UI packages, by the packages. */
const holders = new Map<string, Bundle>();

/** The whole game, and in it a player who has plenty. */
async function begin(screen: Screen) {
  const open = async (name: string) => (await loaded<Bundle>((done) => bundles.load(name, done)))!;
  for (const name of ['localRemoteRes', 'resources']) bundles.register(name, await open(name));
  for (const name of ['main', 'fgui', 'fguiFirstLogin', 'fguiFirstChooseRole']) {
    const bundle = await open(name);
    for (const path of bundle.paths) if (bundle.has(path, 'package')) holders.set(path, bundle);
  }
  PanelManager.fguiBundle = holders.get('Common');
  const [look, font] = [holders.get('Theme')!, await open('font')];
  setTheme((await loaded<ThemeData>((done) => look.load('Theme/theme', 'json', done)))!);
  await loaded((done) => font.load('', 'font', done));
  await Promise.all(['-first', '-common'].map((part) => fonts.loadAhead(part)));
  joinLogin();
  registerData();
  registerNet();
  await new Promise<void>((done) => Config.loadFromResource(done));
  registerGame();
  enterGame(handlers);
  await loadPackages('Theme', 'ZIcon', 'Common');
  await screen.ready;
}

/** With all packages that their components ask for. */
export async function loadPackages(...names: string[]) {
  const known = new Set(names);
  for (const name of known) {
    const own = UIPackages[name as PackageName];
    const bundle = holders.get(name)!;
    await loaded((done) => (own ? own.loadFromBundle(bundle, done) : packages.load(name, bundle, done)));
    const parts = JSON.stringify(packages.get(name)?.components);
    for (const [, other] of parts.matchAll(/"(?:ui:\/\/)?(\w+)\/\w/g)) if (holders.has(other)) known.add(other);
  }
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
  return { time, pass, whole, ready: whole(begin(screen)) };
}
