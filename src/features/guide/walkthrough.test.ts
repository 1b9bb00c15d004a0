import { beforeEach, expect, test, vi } from 'vitest';
import fight from '../../../assets/resources/guideFightReport1.json';
import { calls, LongTools } from '../../app';
import { Config, type GuideListRow } from '../../config';
import { DataLocal, Datas, runAccountChange, setLoginData } from '../../data';
import { type Bundle, bundles, timer } from '../../engine';
import { packages, root } from '../../kit';
import { finger } from '../../kit/testing';
import { ask, NewLoginRunnerData, netEvents, questions } from '../../net';
import type { AllInfoDTO, GamerMain } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { PanelAlert } from '../../widgets/dialogs';
import { play, say } from '../../widgets/testing';
import { GuideHandlerData } from './GuideHandlerData';

let time: { advance(ms: number): void };
let requests: string[];
let sent: object[];
let toasts: string[];
const guide = () => GuideHandlerData.instance;

beforeEach(async () => {
  guide().stop?.();
  NewLoginRunnerData.instance.roleNum = 0;
  ({ time, requests, sent, toasts } = await play('guide', 'main', 'item', 'mail', 'fight'));
}, 60_000);

const home = 'PanelMain-panel-';
const talk = ['showGuideDialog', 'guideMaster'];
const pointAt = (path: string, form = 'handToOV') => [form, path, '', 'down,这里'];

/** A player at home, with these guides only. */
function begin(rows: Partial<GuideListRow>[], allinfo: AllInfoDTO = {}, base: GamerMain = {}) {
  const empty = { series: 0, step: 0, nextTo: 0, events: [], limit0: [], limit1: [], limit2: [] };
  Config.Data.GuideList = rows.map((row, i) => ({ ...empty, id: i + 1, action: [], ...row }));
  const role = { base: { id: 7, level: 1, realmId: 1010, ...base }, mainTask: { taskId: 1001 } };
  setLoginData({ time: { timestamp: LongTools.numberToLong(1_800_000_000) }, role, allinfo });
  DataLocal.data.foundGoals = [];
  openPanel('PanelMain');
  time.advance(400);
  requests.length = sent.length = 0;
  calls.guide?.at('PanelMain');
  time.advance(10);
}

const enterHome = [['enter', 'PanelMain']];
const arrow = () => shownPanel('PanelGuideClick')?.panel.comArrow;
const isOver = () => root.touchable && !guide().guideing && !shownPanel('PanelGuideClick');

test('a master speaks, an arrow leads on, and both are told once', () => {
  const rows = [{ series: 1, step: 10, nextTo: 10, events: enterHome, action: [talk, pointAt(`${home}btnLevel`)] }];
  begin(rows);
  const dialog = shownPanel('PanelGuideDialog')!.panel;
  time.advance(400);
  expect([dialog.tfName.text, dialog.tfTalk.text.length]).toEqual(['师父', 4]);
  finger.tapOn(dialog.btnNext);
  expect(dialog.tfTalk.text).toBe(Config.Data.Lang['guideMaster' as 'txtJi'][1]);
  time.advance(400);
  finger.tapOn(dialog.btnNext);
  expect([requests, sent]).toEqual([['SetGuideId'], [{ guide: { key: 1, val: 10 } }]]);
});

test.each([
  ['showGuideText', 'PanelGuideText'],
  ['showTip', 'PanelGuideTip'],
] as const)('%s: a tap on the very words goes on', (word, key) => {
  begin([{ events: enterHome, action: [[word, 'guideMaster']] }]);
  time.advance(2000);
  finger.tapOn(shownPanel(key)!.panel.tfInfo);
  expect(shownPanel(key)).toBeUndefined();
});

test('what is explained is lifted from where it stands once its screen is there', () => {
  begin([{ events: enterHome, action: [['showTip', 'guideMaster', 'PanelMail-panel-body-btnClose']] }]);
  time.advance(500);
  openPanel('PanelMail');
  time.advance(100);
  expect(shownPanel('PanelGuideTip')).toBeUndefined();
  time.advance(1000);
  const { btnClose } = shownPanel('PanelMail')!.panel.body;
  const place = () => btnClose.toGlobal({ x: 0, y: 0 });
  const lifted = [btnClose.parent, place()];
  PanelManager.disposePanelByKey('PanelGuideTip');
  expect(lifted).not.toContain(btnClose.parent);
  expect(lifted[1]).toEqual(place());
});

test('while the player is led, only the control in the light answers', () => {
  begin([
    { events: enterHome, action: [pointAt(`${home}btnLevel`)] },
    { events: [['levelUp']], action: [talk] },
  ]);
  time.advance(400);
  const { btnLevel, btnBag } = shownPanel('PanelMain')!.panel;
  const taps = vi.fn();
  for (const button of [btnLevel, btnBag]) button.on('click', taps);
  finger.tapOn(btnBag);
  expect([taps.mock.calls.length, calls.guide?.isStrict(), calls.guide?.on('levelUp')]).toEqual([0, true, false]);
  finger.tapOn(btnLevel);
  expect(taps).toHaveBeenCalledOnce();
  time.advance(400);
  expect([isOver(), calls.guide?.on('levelUp')]).toEqual([true, true]);
});

test('a hint lets the player do what he likes, and goes with his next touch', () => {
  begin([{ events: [['wait', '6']], action: [pointAt(`${home}btnLevel`, 'handToXX')] }]);
  const { btnLevel, btnShop } = shownPanel('PanelMain')!.panel;
  const taps = vi.fn();
  for (const button of [btnLevel, btnShop]) button.on('click', taps);
  const rest = () => time.advance(6500);
  rest();
  expect([arrow()?.visible, calls.guide?.isStrict()]).toEqual([true, false]);
  finger.tapOn(btnShop);
  expect([taps.mock.calls.length, isOver()]).toEqual([1, true]);
  rest();
  finger.tapOn(btnLevel);
  time.advance(400);
  expect([taps.mock.calls.length, isOver()]).toEqual([2, true]);
});

test('who has played before passes the story over, with its level, and is led on at home', () => {
  NewLoginRunnerData.instance.roleNum = 1;
  const [story, atHome] = [
    ['showAniSkip', 'story', '0,0,1,1'],
    [['and'], ['inPanel', 'PanelMain']],
  ];
  begin([
    { series: 1, step: 1, nextTo: 1, events: enterHome, action: [story] },
    { series: 1, step: 10, nextTo: 10, events: enterHome, limit0: atHome, action: [talk] },
  ]);
  time.advance(400);
  finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
  expect(requests).toEqual(['Exercise', 'Exercise', 'Exercise', 'SetGuideId']);
  time.advance(1500);
  expect([shownPanel('PanelGuideAniSkip'), !!shownPanel('PanelGuideDialog')]).toEqual([undefined, true]);
});

test('whoever has found a place himself is not led there again, and only gets what he needs', () => {
  const lesson = (step: number, ...action: string[][]) => ({
    ...{ series: 1, step, nextTo: step, events: [['levelUp'], ['guideStepEnd']], action },
  });
  const rows = [
    lesson(10, talk, pointAt(`${home}btnMailEnter`)),
    lesson(20, talk, pointAt(`${home}btnBag`), ['upKungfu', '1011']),
    lesson(30, pointAt(`${home}btnBag`), pointAt(`${home}comScene-comBox`), pointAt(`${home}comTabs-btnMain`)),
  ];
  begin(rows, {}, { level: 5 });
  const { btnMailEnter, btnBag, comScene } = shownPanel('PanelMain')!.panel;
  for (const control of [btnMailEnter, btnBag, comScene.comBox]) {
    finger.tapOn(control);
    time.advance(1000);
    for (const key of ['PanelMail', 'PanelBag'] as const) PanelManager.disposePanelByKey(key);
  }
  requests.length = 0;
  calls.guide?.on('levelUp');
  time.advance(1000);
  // The box was still empty when he tapped it.
  expect([requests, guide().nowTrigGuide?.step]).toEqual([['SetGuideId', 'SkillUse', 'SetGuideId'], 30]);
});

test('whoever has tapped over a line that may be dead is waiting, and nobody leads him there again', () => {
  begin([{ series: 1, step: 10, events: [['levelUp']], action: [pointAt(`${home}comScene-comBox`)] }]);
  const { comBox } = shownPanel('PanelMain')!.panel.comScene;
  NewLoginRunnerData.instance.loginServer = { id: 2 };
  questions.isDoubtful = true;
  comBox.on('click', () => ask(comBox, 'receiveExerciseAward'));
  finger.tapOn(comBox);
  expect([requests, DataLocal.data.foundGoals]).toEqual([[], [`${home}comScene-comBox`]]);
  NewLoginRunnerData.instance.loginServer = undefined;
  questions.trust();
});

test('no arrow points at what cannot be used, nor does the guide go on as if it had been', () => {
  begin([{ events: [['levelUp']], action: [pointAt(`${home}btnLevel`), talk] }]);
  const { btnLevel } = shownPanel('PanelMain')!.panel;
  btnLevel.enabled = false;
  calls.guide?.on('levelUp');
  time.advance(1000);
  expect([!!arrow()?.visible, guide().guideing]).toEqual([false, true]);
  time.advance(2000);
  expect([isOver(), shownPanel('PanelGuideDialog')]).toEqual([true, undefined]);
});

test('while the forge needs its time for a lesson, no tap leads out of it', () => {
  begin([{ events: enterHome, action: [['delay', '1600'], pointAt(`${home}btnLevel`)] }]);
  time.advance(1500);
  expect(root.touchable).toBe(false);
  time.advance(1000);
  expect([root.touchable, arrow()?.visible]).toEqual([true, true]);
});

test('whoever has risen sees that before he is led on, whatever else happens', () => {
  begin([{ events: [...enterHome, ['levelUp']], limit0: [['and'], ['level', '2']], action: [talk] }]);
  say({ notifyLevelUp: { level: 2 } });
  openPanel('PanelMail');
  time.advance(400);
  PanelManager.disposePanelByKey('PanelMail');
  time.advance(1800);
  expect(guide().guideing).toBe(false);
  time.advance(1000);
  expect(guide().guideing).toBe(true);
});

test('whoever rises while he rests is shown the way a little later', () => {
  begin([{ events: [['wait', '6']], action: [pointAt(`${home}btnLevel`, 'handToXX')] }]);
  time.advance(5000);
  say({ notifyLevelUp: { level: 2 } });
  time.advance(1500);
  expect(guide().guideing).toBe(false);
  time.advance(6000);
  expect(arrow()?.visible).toBe(true);
});

test('one arrow points at a time', () => {
  begin([
    { events: [['wait', '6']], action: [pointAt(`${home}btnLevel`, 'handToXX')] },
    { events: [['levelUp']], action: [pointAt(`${home}btnLevel`)] },
  ]);
  const arrows = () => [root.hasPopup, !!arrow()?.visible];
  const askForTheWay = () => finger.tapOn(shownPanel('PanelMain')!.panel.comTask);
  askForTheWay();
  time.advance(6500);
  expect(arrows()).toEqual([true, false]);
  calls.guide?.on('levelUp');
  time.advance(400);
  expect(arrows()).toEqual([false, true]);
  guide().breakWeak();
  time.advance(6500);
  expect(arrows()).toEqual([false, true]);
  askForTheWay();
  time.advance(100);
  expect(arrows()).toEqual([true, false]);
});

/** Whatever happens, the player can go on within seconds. */
test.each<[string, string[][], (() => unknown)?]>([
  ['a control that there is not', [pointAt(`${home}btnNowhere`)]],
  ['a screen that does not open', [pointAt('PanelGang-panel-btnHall')]],
  ['a screen that nobody has built', [['showPanelKungfuJian'], pointAt('PanelKungfu-panel-btnGet')]],
  ['a story that there is not', [['showAni', 'nobody', '']]],
  ['the same with a choice', [['showAniSkip', 'nobody', '']]],
  ['an action that nobody knows', [['dance']]],
  ['a path without sense', [['showNewSys', 'forge', 'x-y', 'bag', 'x-y']]],
  ['a fight that there is not', [['showFightReport', '99']]],
  ['an alert', [pointAt(`${home}btnLevel`)], () => PanelAlert.showMsg('炉火熄了')],
  ['another account', [pointAt(`${home}btnLevel`)], () => runAccountChange(true)],
  ['another account while somebody speaks', [talk, talk], () => runAccountChange(true)],
  [
    'a screen that closes',
    [pointAt('PanelMail-panel-body-btnClose')],
    () => PanelManager.disposePanelByKey('PanelMail'),
  ],
])('nobody is trapped: %s', (_, action, happen) => {
  begin([{ series: 1, step: 10, nextTo: 10, events: enterHome, action }]);
  if (action[0][1]?.startsWith('PanelMail')) openPanel('PanelMail');
  time.advance(500);
  happen?.();
  // The lock never lasts longer.
  time.advance(3000);
  expect(root.touchable).toBe(true);
  time.advance(12_000);
  expect(isOver()).toBe(true);
});

test('nobody is asked to empty his box while he is led elsewhere', () => {
  begin([{ events: enterHome, action: [pointAt(`${home}btnLevel`)] }]);
  time.advance(400);
  say({ error: 885 });
  expect(toasts).toEqual([]);
  finger.tapOn(arrow()!);
  time.advance(400);
  say({ error: 885 });
  expect(toasts.at(-1)).toContain('已满');
});

test('rewards of a led player come together when he is free', () => {
  begin([{ events: enterHome, action: [pointAt(`${home}btnLevel`)] }]);
  time.advance(400);
  say({ realmTaskCommit: { taskId: [1], items: [{ tplId: 4010010, count: LongTools.numberToLong(5) }] } });
  time.advance(50);
  expect(shownPanel('PanelItemGet')).toBeUndefined();
  guide().breakWeak();
  expect(shownPanel('PanelItemGet')?.itemList).toHaveLength(1);
});

test.each([
  ['handToOV', 0],
  ['handToXX', 600],
])('after %s, what a player has won comes before he is led on, even if it loads for %i ms', (form, delay) => {
  const { bring } = packages;
  const slow = vi.spyOn(packages, 'bring').mockImplementation((key, done) => {
    const go = () => bring.call(packages, key, done);
    if (delay && key === 'Bag/PanelItemGet') timer.once(delay, go);
    else go();
  });
  const step = (n: number, control: string, events = [...enterHome, ['guideStepEnd']]) => ({
    series: 1,
    step: n,
    nextTo: n,
    events,
    action: [pointAt(home + control, form)],
  });
  begin([step(10, 'btnLevel'), step(20, 'comTask')]);
  time.advance(400);
  finger.tapOn(arrow()!);
  say({ realmTaskCommit: { taskId: [1], items: [{ tplId: 4010010, count: LongTools.numberToLong(5) }] } });
  time.advance(1000);
  expect([!!shownPanel('PanelItemGet'), guide().guideing]).toEqual([true, false]);
  finger.tapOn(shownPanel('PanelItemGet')!.panel.body.btnClose);
  time.advance(1000);
  expect([arrow()?.visible, guide().nowTrigGuide?.step]).toEqual([true, 20]);
  slow.mockRestore();
});

test('a guide does not point at home when the player has tapped for another screen, which still loads', () => {
  const { bring } = packages;
  let arrive = () => {};
  const slow = vi.spyOn(packages, 'bring').mockImplementation((key, done) => {
    if (key === 'Mail/PanelMail') arrive = done;
    else bring.call(packages, key, done);
  });
  begin([{ events: [['levelUp']], limit0: [['and'], ['inPanel', 'PanelMain']], action: [pointAt(`${home}btnLevel`)] }]);
  openPanel('PanelMail');
  expect(calls.guide?.on('levelUp')).toBe(false);
  arrive();
  PanelManager.disposePanelByKey('PanelMail');
  expect(calls.guide?.on('levelUp')).toBe(true);
  slow.mockRestore();
});

test('a guide at home begins when the player has what he has tapped for there', async () => {
  const grown = [['and'], ['level', '2']];
  begin([{ events: enterHome, limit0: grown, action: [pointAt(`${home}btnLevel`)] }]);
  openPanel('PanelMail');
  time.advance(400);
  ask(shownPanel('PanelMain')!.panel.comTask, 'mainTaskCommit');
  Datas.role.base.level = 2;
  PanelManager.disposePanelByKey('PanelMail');
  time.advance(3000);
  expect(guide().guideing).toBe(false);
  await say({ mainTaskCommit: { next: { taskId: 1002 } } });
  time.advance(400);
  expect(guide().guideing).toBe(true);
});

test.each<[string[], boolean]>([
  [['level', '3'], true],
  [['levelLess', '3'], false],
  [['levelThan', '2'], true],
  [['guide', '5', '0'], true],
  [['guide', '1', '10'], true],
  [['guideThan', '1', '11'], false],
  [['taskType', '1', '1'], true],
  [['taskType', '7', '2', '-1003'], true],
  [['taskFinish', '1', '1000'], true],
  [['taskFinish', '1', '1001'], false],
  [['mainTaskUnable'], true],
  [['expFull'], false],
  [['inPanel', 'PanelMain'], true],
  [['inExercise'], false],
  [['boxHasItems'], false],
  [['activityExist', 'Nothing'], false],
  [['nonsense'], false],
])('%s: %s', (condition, holds) => {
  begin([], { guides: [{ key: 1, val: 10 }] }, { level: 3 });
  expect([guide().isGuideFit([['and'], condition]), guide().isGuideFit([['or'], condition])]).toEqual([holds, holds]);
});

test('of a series only the next row may begin', () => {
  const rows = [10, 20, 30].map((step) => ({ series: 2, step }));
  begin([...rows, {}, { series: 3, step: 5 }], { guides: [{ key: 2, val: 10 }] });
  expect(
    guide()
      .getCanTrigTaskList()
      .map(({ id }) => id),
  ).toEqual([2, 4, 5]);
  expect([guide().isGuideFit([]), guide().isGuideFit([['and']]), guide().isGuideFit([['or']])]).toEqual([
    true,
    true,
    false,
  ]);
});

test('new login data open at once what the new level allows', () => {
  begin([]);
  const { btnForge } = shownPanel('PanelMain')!.panel.comTabs;
  expect(btnForge.c_sysOpen.selectedIndex).toBe(0);
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1010 } }, allinfo: {} });
  netEvents.emit('loginData');
  expect(btnForge.c_sysOpen.selectedIndex).toBe(1);
});

test('a story waits for its fight on a slow line, and goes on where the line is broken', () => {
  bundles.register('resources', { load: (_, __, done) => done(undefined, fight as never) } as Bundle);
  bundles.register('localRemoteRes', { has: () => true, load() {} } as unknown as Bundle);
  begin([{ series: 1, step: 10, nextTo: 10, events: enterHome, action: [['showFightReport', '1']] }]);
  time.advance(50_000);
  expect(guide().guideing).toBe(true);
  time.advance(12_000);
  expect(isOver()).toBe(true);
});
