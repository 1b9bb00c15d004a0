import { readdirSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { bundles, log } from '../../src/engine';
import { screens, units } from '../../src/generated/catalogue';
import { questions } from '../../src/net';
import { decodeS2C, ProtoEvents } from '../../src/proto';
import { encodeS2C } from '../../src/proto/server';
import { openPanel, type PanelKey, PanelManager } from '../../src/ui';
import { play } from '../../src/widgets/testing';
import type { Feature } from '../../standin/game';
import { enterGame } from './life';

/** The modules of a folder, by a name that they have. */
const modulesIn = <Module>(folder: string, wanted: RegExp) =>
  Promise.all(
    readdirSync(new URL(folder, import.meta.url), { recursive: true, encoding: 'utf8' })
      .filter((file) => wanted.test(file))
      .map((file) => import(new URL(`${folder}/${file}`, import.meta.url).href) as Promise<Module>),
  );

/** The whole game, with a player at home who has plenty of everything. */
async function atHome() {
  const features = await modulesIn<Feature>('../../standin/handlers', /^\w+\.ts$/);
  const { time } = await play(...(Object.keys(units) as (keyof typeof units)[]));
  bundles.load('localRemoteRes', (_, bundle) => bundles.register('localRemoteRes', bundle!));
  time.advance(1);
  const logIn = enterGame(features);
  const pass = async (ms: number) => {
    for (let passed = 0; passed < ms; passed += 100) {
      await new Promise((resolve) => setImmediate(resolve));
      time.advance(100);
    }
  };
  await pass(500);
  openPanel('PanelMain');
  await pass(1000);
  return { pass, logIn };
}

test('every screen opens without an error, looks again after a lost line, and closes', async () => {
  const books = await modulesIn<{ scenes: Partial<Record<PanelKey, () => void>> }>(
    '../../src/features',
    /(^|\/)book\.ts$/,
  );
  const scenes = Object.assign({}, ...books.map(({ scenes }) => scenes));
  const { pass, logIn } = await atHome();
  const errors = vi.mocked(log.error);
  const faults: string[] = [];
  for (const key of Object.values(screens).flat() as PanelKey[]) {
    errors.mockClear();
    if (scenes[key]) scenes[key]();
    else openPanel(key);
    await pass(1000);
    if (!PanelManager.getPanel(key)?.onStage) faults.push(`${key} is not there`);
    questions.lose();
    logIn();
    await pass(200);
    for (const { panelKey } of PanelManager.panelList)
      if (panelKey !== 'PanelMain') PanelManager.disposePanelByKey(panelKey);
    await pass(100);
    for (const told of errors.mock.calls) faults.push(`${key}: ${told.map((each) => (each as Error).stack ?? each)}`);
  }
  expect(faults).toEqual([]);
}, 400_000);

test('every message may come without its values: a server sends no zeros and no empty lists', async () => {
  const { pass } = await atHome();
  const errors = vi.mocked(log.error);
  errors.mockClear();
  const leaveGame = ['Error', 'Key', 'Login', 'LoginGetData', 'NotifyLoginOther', 'NotifyGamerKickOut'];
  for (const event of Object.values(ProtoEvents).filter((event) => !leaveGame.includes(event))) {
    decodeS2C(encodeS2C({ [event[0].toLowerCase() + event.slice(1)]: {} }));
    await pass(100);
  }
  const failed = errors.mock.calls.filter((told) => told.some((each) => each instanceof Error));
  expect(failed).toEqual([]);
}, 100_000);
