/*
 * Runs the whole game against the small server in one process and gathers what goes wrong on the
 * way. Each test first brings a rich player home, then opens screens or feeds in messages as a
 * server would send them, and looks at the texts on stage or at the logged errors. The screens,
 * the log and the clock are shared, so screens are disposed and errors cleared between steps. Game
 * time moves only when a test lets it pass. Findings are collected in a list that must be empty at
 * the end, so one run names them all.
 */
import { readdirSync } from 'node:fs';
import { isDeepStrictEqual } from 'node:util';
import { expect, test, vi } from 'vitest';
import { LongTools } from '../../src/app/index.ts';
import { Config } from '../../src/config/index.ts';
import { DataArmor, Datas } from '../../src/data/index.ts';
import { bundles, log } from '../../src/engine/index.ts';
import { screens, units } from '../../src/generated/catalogue.ts';
import { Component, type KitObject, root, TextField } from '../../src/kit/index.ts';
import { finger } from '../../src/kit/testing.ts';
import { questions } from '../../src/net/index.ts';
import { decodeS2C, ProtoEvents } from '../../src/proto/index.ts';
import { encodeS2C } from '../../src/proto/server.ts';
import { type BasePanel, openPanel, type PanelKey, PanelManager, refreshPanel } from '../../src/ui/index.ts';
import type { UI_PanelActMoLi } from '../../src/ui/views/Activity/index.ts';
import type { UI_PanelNeijia } from '../../src/ui/views/Main/index.ts';
import { play } from '../../src/widgets/testing.ts';
import type { Feature } from '../../standin/game.ts';
import { readSchema } from '../proto/index.ts';
import { enterGame } from './life.ts';

/** The modules of a folder, by a name that they have. */
const modulesIn = <Module>(folder: string, wanted: RegExp) =>
  Promise.all(
    readdirSync(new URL(folder, import.meta.url), { recursive: true, encoding: 'utf8' })
      .filter((file) => wanted.test(file))
      .map((file) => import(new URL(`${folder}/${file}`, import.meta.url).href) as Promise<Module>),
  );

/** The whole game, with a player at home who has plenty of everything. */
async function atHome() {
  // A name with a second dot, such as x.test.ts, does not match, nor does a file in a subfolder,
  // whose path holds a separator.
  const features = await modulesIn<Feature>('../../standin/handlers', /^\w+\.ts$/);
  const { time } = await play(...(Object.keys(units) as (keyof typeof units)[]));
  bundles.load('localRemoteRes', (_, bundle) => bundles.register('localRemoteRes', bundle!));
  time.advance(1);
  const logIn = enterGame(features);
  const pass = async (ms: number) => {
    // Goes in steps of 100 ms and lets waiting promises and answers run before each one. Time is
    // rounded up to whole steps: 250 lets 300 pass.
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

/**
 * An invisible part leaves out everything below it as well.
 */
const partsOf = (object: KitObject): KitObject[] =>
  object.visible ? [object, ...(object instanceof Component ? object.children.flatMap(partsOf) : [])] : [];

/** The controls with such names that a finger reaches. */
const controls = (screen: BasePanel, name: RegExp) =>
  partsOf(screen.panel).filter((part) => {
    if (!name.test(part.name)) return false;
    // Local coordinates count from the anchor: a part 100 wide with its anchor at 50 has its
    // middle at 0.
    const middle = part.toGlobal({ x: part.width / 2 - part._anchor.x, y: part.height / 2 - part._anchor.y });
    let hit: KitObject | null = root._objectAt(middle.x, middle.y);
    // Climbs from the topmost object at that point. A part counts when it or something inside it
    // was hit; if something else covers it, the climb ends at null.
    while (hit && hit !== part) hit = hit.parent;
    return !!hit;
  });

/** The screens on stage with their texts. */
const seen = () =>
  PanelManager.panelList
    .filter(({ onStage }) => onStage)
    .map((panel) => partsOf(panel).map((part) => (part instanceof TextField ? part.text : '')))
    .join();

/** Ways out of a screen: its knob, the fire at home among the tabs, or a tap beside it. */
const exits = /^btn(Close|Back|X|Main)$/;
/** What is marked on a screen, and what is so. */
const marks: Partial<Record<PanelKey, (view: never) => unknown[][]>> = {
  // Each entry gives a pair, what the screen marks and what the data says, which must be deeply
  // equal. Here exactly one row may be marked, with the name of the armor that is worn.
  PanelNeijia: ({ body }: UI_PanelNeijia) => [
    body.listIcon
      .rows()
      .filter(({ c_useing }) => c_useing.page === 'yes')
      .map(({ title }) => title),
    [Config.getArmor(DataArmor.now.tplId)?.name],
  ],
  PanelActMoLi: ({ body }: UI_PanelActMoLi) => {
    // Deals out ranks 0 to 6 in turn, so that neighbouring cards differ; the eighth skill gets 0
    // again.
    for (const [i, art] of Datas.allData.skill.skills.entries()) art.rank = i % 7;
    // The ranks were changed behind the screen's back, so it must draw again before its cards are
    // read.
    refreshPanel('PanelActMoLi');
    const ranks = new Map(
      Datas.allData.skill.skills.map(({ tplId, rank = 0 }) => [Config.getKungFu(tplId!)?.name, rank]),
    );
    const cards = body.listKungfu.rows().filter(({ c_rank }) => c_rank.page === 'yes');
    // Names on the cards may be broken into lines, while the keys of the map are compared as they
    // stand in the config.
    const names = cards.map(({ tfName }) => tfName.text.replaceAll('\n', ''));
    return [cards.map(({ tfRank }) => parseInt(tfRank.text, 10)), names.map((name) => ranks.get(name))];
  },
};

/** These end by themselves or with what they ask for; the pictures of the last one are for builders. */
const scenes = /^Panel(ActMoLiAni|Fight(CuZhi|Main|SkillDemo)|Guide\w+|QiYaoTaskTip|ZIcons)$/;

test('every screen opens without an error, looks again after a lost line, sells what its + promises, and can be left', async () => {
  const books = await modulesIn<{ scenes: Partial<Record<PanelKey, () => void>> }>(
    '../../src',
    /(features|widgets)\/.*book\.ts$/,
  );
  // Screens that a book module knows how to open are opened its way, the others by their key
  // alone.
  const openers = Object.assign({}, ...books.map(({ scenes }) => scenes));
  const { pass, logIn } = await atHome();
  const errors = vi.mocked(log.error);
  const faults: string[] = [];
  for (const key of new Set([...Object.values(screens).flat(), ...Object.keys(openers)]) as Set<PanelKey>) {
    // From here on, errors count against this screen only.
    errors.mockClear();
    if (openers[key]) openers[key]();
    else openPanel(key);
    await pass(1000);
    if (!PanelManager.getPanel(key)?.onStage) faults.push(`${key} is not there`);
    const panel = PanelManager.getPanel(key);
    // A screen without an entry in marks leaves both sides undefined, which compare as equal.
    const [marked, real] = (panel?.onStage && marks[key]?.(panel.panel as never)) || [];
    if (!isDeepStrictEqual(marked, real)) faults.push(`${key}: marks ${marked} in place of ${real}`);
    // The line is lost while the screen is open, and the player logs in again under it; errors
    // that this causes are reported with the screen.
    questions.lose();
    logIn();
    await pass(200);
    // Beside a minus it counts, and may be at its end.
    const plus = panel?.onStage && controls(panel, /^btnAdd$/).find(({ parent }) => !parent?.child('btnCut'));
    if (plus) {
      // Parts without text count as empty strings, so a change shows even when a new part has
      // nothing written on it.
      const before = seen();
      finger.tapOn(plus);
      await pass(500);
      if (seen() === before) faults.push(`${key}: nothing follows a tap on +`);
      // What the + has opened goes away again, so that it does not cover the exits tried next.
      for (const { panelKey } of PanelManager.panelList)
        if (panelKey !== 'PanelMain' && panelKey !== key) PanelManager.disposePanelByKey(panelKey);
      await pass(500);
    }
    if (panel?.onStage && key !== 'PanelMain' && !scenes.test(key)) {
      // The knobs are tried first and the corner last, until the screen has left the stage. A knob
      // that does not close it is no fault as long as a later way does.
      const ways = [...controls(panel, exits).map((exit) => () => finger.tapOn(exit)), () => finger.tap(3, 3)];
      for (const leave of ways) {
        if (!panel.onStage) break;
        leave();
        await pass(500);
      }
      if (panel.onStage) faults.push(`${key}: no tap closes it`);
    }
    for (const { panelKey } of PanelManager.panelList)
      if (panelKey !== 'PanelMain') PanelManager.disposePanelByKey(panelKey);
    await pass(100);
    for (const told of errors.mock.calls) faults.push(`${key}: ${told.map((each) => (each as Error).stack ?? each)}`);
  }
  expect(faults).toEqual([]);
}, 400_000);

/** Told after their fight or animation, by whoever asked; the first two are never asked for. */
const toldLater =
  /^(stageSweep|levelUp|lionKingDraw|notifyPayTokenMyCard|skillDecompose|bounty(Attack|Help)|moLiAttack|swordChallenge|yueYaSpringFight|lionKingFight)$/;

test('what a reply brings is told', async () => {
  const { pass } = await atHome();
  const { messages } = readSchema();
  const envelope = messages.find(({ name }) => name === 'S2C')!;
  const silent: string[] = [];
  for (const { name, resolvedType } of envelope.fieldsArray) {
    // Only messages with a field "rewards" of type RewardDTO are tried; fields of plain types have
    // no resolved type and drop out here.
    const fields = (resolvedType as typeof envelope | null)?.fields;
    if (fields?.rewards?.type !== 'RewardDTO' || toldLater.test(name)) continue;
    // Goes through the bytes of a real message, so the reply takes the same way in as one from the
    // server. The count is a number to look for in the texts on stage.
    decodeS2C(
      encodeS2C({ [name]: { rewards: [{ items: [{ tplId: 4010020, count: LongTools.numberToLong(7654) }] }] } }),
    );
    await pass(600);
    if (!seen().includes('7654')) silent.push(name);
    // Otherwise the number from this reply could still be on stage and pass for the next one's.
    for (const { panelKey } of PanelManager.panelList)
      if (panelKey !== 'PanelMain') PanelManager.disposePanelByKey(panelKey);
    await pass(100);
  }
  expect(silent).toEqual([]);
}, 100_000);

test('every message may come without its values: a server sends no zeros and no empty lists', async () => {
  const { pass } = await atHome();
  const errors = vi.mocked(log.error);
  errors.mockClear();
  const leaveGame = ['Error', 'Key', 'Login', 'LoginGetData', 'NotifyLoginOther', 'NotifyGamerKickOut'];
  for (const event of Object.values(ProtoEvents).filter((event) => !leaveGame.includes(event))) {
    // The field has the event's name with a small first letter: "StageSweep" becomes "stageSweep".
    decodeS2C(encodeS2C({ [event[0].toLowerCase() + event.slice(1)]: {} }));
    await pass(100);
  }
  // Only calls that were handed an Error object count; plain texts in the log are let through.
  const failed = errors.mock.calls.filter((told) => told.some((each) => each instanceof Error));
  expect(failed).toEqual([]);
}, 100_000);
