/*
 * Plays home and the breakthrough panel against a fake server and a clock moved by hand. `open`
 * logs a player in and shows home, `work` starts the exercise, `say` delivers answers and notices,
 * and the tests read `requests`, `sent` and `toasts` to see what went out. Time passes only
 * through `time.advance`, so each delay in the code under test has to be stepped over explicitly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { DataGuide, Datas, setLoginData } from '../../../data';
import { type Bundle, bundles } from '../../../engine';
import type { HandClock } from '../../../engine/testing';
import { root } from '../../../kit';
import { addPackage, finger } from '../../../kit/testing';
import { netEvents, questions } from '../../../net';
import type { RoleDTO } from '../../../proto';
import { BasePanel, PanelManager, PanelNames, registerPanels, shownPanel } from '../../../ui';
import { lateResources, play, say } from '../../../widgets/testing';
import { PanelMain } from './PanelMain';
import { PanelMainIns } from './PanelMainIns';
import { ExerciseFlowState, RoleState } from './PanelMainRole';
import { PanelTupo } from './PanelTupo';

const long = LongTools.numberToLong;
/**
 * The pill that the exercise uses up; `open` hands out 9 unless told otherwise.
 */
const bun = 4020030;

let time: HandClock;
let requests: string[];
let toasts: string[];
let sent: object[];

/** Stands in for the popup of rewards. */
class PanelItemGet extends BasePanel {
  static override readonly PanelKey = PanelNames.PanelItemGet;
  /**
   * Empty, so that rewards can be handed over without anything being drawn.
   */
  setDataByItemDTOList() {}
  setDataByRewardDTOList() {}
}
registerPanels({ PanelItemGet });

beforeEach(async () => {
  ({ time, requests, toasts, sent } = await play('main', 'item'));
  // No figure arrives.
  const load = (_path: string, _kind: string, done: (error: Error) => void) => done(new Error('lost'));
  // The bundle claims to have every path and then fails each load, so tests run without figures
  // unless they call `lateResources`.
  bundles.register('localRemoteRes', { name: 'localRemoteRes', paths: [], has: () => true, load } as unknown as Bundle);
});

/** Home of a player; what it asks the server at its opening is left out. */
function open(base: RoleDTO['base'], role: RoleDTO = {}, buns = 9) {
  // The other fields of `base` win over the defaults, so a case can choose its own realm.
  const items = [{ tplId: bun, count: long(buns) }];
  Datas.setRoleBase({ id: 7 });
  setLoginData({ role: { base: { id: 7, realmId: 1010, ...base }, ...role }, allinfo: { items } });
  Datas.loginDataGeted = true;
  const home = PanelMain.show();
  time.advance(500);
  // Emptied in place, because the harness goes on filling this same array.
  requests.length = 0;
  return home.panel;
}

const role = () => PanelMainIns.role!;
/** Experience that fills the last level of the first realm. */
const full = () => Config.getRoleExp(5)!.toNextNeed;
/**
 * Both numbers are running totals, not gains. Each exercise yields 2 items, so a total of 48
 * reports 96 in the box.
 */
const exercised = (exp: number, total = 1) =>
  say({ exercise: { exp, totalExerciseNum: total, items: [{ tplId: 4010040, count: long(2 * total) }] } });
const beat = 1600;
/** Starts the exercise and waits for its first beat. */
function work() {
  // The spy still runs the real method. The wait gives up after 5 seconds without failing, which
  // suits the tests where no beat may come.
  const beats = vi.spyOn(role(), 'exerciseOnce');
  role().onClickStart();
  for (let waited = 0; waited < 5000 && !beats.mock.calls.length; waited += 50) time.advance(50);
}

test('one exercise a beat, and never a second one before the answer', async () => {
  const panel = open({ level: 2, exp: 0 });
  work();
  expect([requests, panel.c_exercise.page]).toEqual([['Exercise'], 'exercise']);
  // Fifteen beats are 24 seconds without an answer, and still no second request goes out.
  time.advance(15 * beat);
  expect(requests).toEqual(['Exercise']);
  await exercised(12);
  exercised(24, 2);
  time.advance(beat);
  expect(requests).toEqual(['Exercise', 'Exercise']);
  // The totals replace each other: after 2 and then 4 items the box holds 4, not 6.
  expect(Datas.exerciseInfo).toMatchObject({ Count: 2, GainItemCount: [{ key: 4010040, val: 4 }] });
  expect(panel.comScene.comBox.tfNumber.text).toBe('4');
});

test.each([
  [
    'a lost line',
    () => {
      questions.lose();
      questions.enter();
    },
  ],
  ['a refusal', () => {}],
])('%s does not end the exercise', async (_, happens) => {
  // Both cases end in the same error 500; unlike 885 and 825 further down, it lets the next beat
  // ask again.
  open({ level: 2 });
  work();
  happens();
  await say({ error: 500 });
  time.advance(beat);
  expect(requests.filter((name) => name === 'Exercise')).toHaveLength(2);
});

test('the exercise waits for a lost connection', () => {
  open({ level: 2 });
  questions.lose();
  work();
  time.advance(3 * beat);
  // `exerciseIdle` differs from `idle`: the exercise is still on, but nothing was sent.
  expect([requests, role().flowState]).toEqual([[], ExerciseFlowState.exerciseIdle]);
});

test.each([
  ['the box is full', () => say({ error: 885 })],
  ['the realm is', () => say({ error: 825 })],
  [
    'the last pill is eaten',
    async () => {
      await exercised(12);
      say({ notifyItem: { items: [{ tplId: bun }] } });
    },
  ],
])('it ends when %s', async (_, happens) => {
  const panel = open({ level: 2 });
  work();
  await happens();
  time.advance(5 * beat);
  // Eight seconds later there is still just the first request, and both the page and the smith are
  // at rest.
  expect([requests, panel.c_exercise.page, role().state]).toEqual([['Exercise'], 'idle', RoleState.idle]);
});

test('what would be in vain does not begin, and says why', () => {
  const box = { Exercise: { GainItemCount: [{ key: 4010040, val: 180 }] } };
  const tries: [string, () => void, string][] = [
    ['at the top of the realm', () => open({ level: 5, exp: full() }), '修为已至此境之巅，破境之后再练'],
    [
      'with a full box',
      () => {
        open({ level: 5 });
        // Set after the login in `open`, so that the login data cannot replace the box.
        Datas.setExerciseInfo(box.Exercise);
      },
      '阅历已满，请先进行领取',
    ],
  ];
  for (const [why, prepare, text] of tries) {
    prepare();
    work();
    // `splice(0)` hands over the toasts and empties the list, so the second round starts with
    // none.
    expect([requests, toasts.splice(0), role().flowState], why).toEqual([[], [text], ExerciseFlowState.idle]);
    PanelMain.dispose();
  }
});

test('a stop while the smith gets ready holds', () => {
  const panel = open({ level: 2 });
  role().onClickStart();
  // The second press comes before the first beat and has to cancel it, not start another run.
  role().onClickStart();
  time.advance(5 * beat);
  expect([requests, panel.c_exercise.page]).toEqual([[], 'idle']);
});

test('with enough experience the level rises first', async () => {
  const panel = open({ level: 2, exp: 48 });
  work();
  time.advance(5 * beat);
  // While the level-up is unanswered, five beats bring neither an exercise nor a second `LevelUp`.
  expect(requests).toEqual(['LevelUp']);
  say({ notifyLevelUp: { level: 3 } });
  await say({ levelUp: {} });
  time.advance(beat);
  expect(requests.filter((name) => name !== 'MailList')).toEqual(['LevelUp', 'Exercise']);
  // The 48 points are spent: level 3 starts at 0 of 70.
  expect([panel.barExp.max, panel.barExp.value]).toEqual([70, 0]);
});

test('an exercise that ends behind another screen leaves nothing at work, and one call brings home back', () => {
  const { arrive } = lateResources(time);
  const panel = open({ level: 2 });
  arrive();
  work();
  const { comTabs, comScene, comCoin } = panel;
  comTabs.component.hideAll();
  comTabs.component.onPanelChange(new PanelItemGet());
  // The box is reported full while home is hidden, so the exercise has to end without being seen.
  say({ error: 885 });
  time.advance(4000);
  PanelMain.show();
  expect([panel.visible, comScene.aniBg.visible, comTabs.btnDuanZao.comAni.component.skeleton.animation]).toEqual([
    true,
    true,
    'idle',
  ]);
  // Coins were won on another line.
  setLoginData({ allinfo: { items: [{ tplId: 4010010, count: long(70) }] } });
  // The new data alone does not prove a redraw; this event is what has to bring the 70 coins to
  // the display.
  netEvents.emit('loginData');
  expect(comCoin.tfNum.text).toBe('70');
});

test('after the last pill the ways to more are shown only to who watches the smith', () => {
  for (const isBusy of [false, true]) {
    // With a single pill, the first exercise uses up the last one.
    open({ level: 2 }, {}, 1);
    work();
    if (isBusy) new PanelItemGet().show();
    say({ exercise: { exp: 12, totalExerciseNum: 1 } });
    setLoginData({ allinfo: { items: [] } });
    role().onExerciseBack();
    time.advance(2 * beat);
    expect([!!shownPanel('PanelItemFrom'), role().flowState]).toEqual([!isBusy, ExerciseFlowState.idle]);
    // Panels left from the first round would otherwise answer for the second.
    PanelManager.disposeAllPanel();
  }
});

test('a full bar glows until the new level has been seen', () => {
  const { arrive } = lateResources(time);
  const { barExp } = open({ level: 2, exp: 48 });
  // The figures must have arrived, or there would be no skeleton whose animation could be read.
  arrive();
  expect(barExp.comFullAni.visible).toBe(true);
  say({ notifyLevelUp: { level: 3 } });
  time.advance(100);
  expect(barExp.comFullAni.component.skeleton.animation).toBe('shenji');
  time.advance(4000);
  expect(barExp.comFullAni.visible).toBe(false);
});

test('a new level is told at once while the plaque is still on its way', () => {
  // `arrive` is not called, so the plaque stays unloaded throughout and the text has to change
  // without it.
  lateResources(time);
  const { tfLevel } = open({ level: 2 }).comRankLevel;
  say({ notifyLevelUp: { level: 3 } });
  expect(tfLevel.text).toContain('三');
});

test('the secret manual has its place at home as soon as it is bought', () => {
  const { c_neigong } = open({ level: 2 });
  expect(c_neigong.page).toBe('no');
  say({ secretScriptureNotify: { secretScriptureInfo: { IsPay: true } } });
  expect(c_neigong.page).toBe('yes');
});

test('a box is emptied once, however often it is tapped', () => {
  const { comScene } = open({ level: 2 });
  exercised(12);
  // The first tap leaves a request open, and the other two must not add one. The error then frees
  // the box for another try.
  for (let tap = 0; tap < 3; tap++) finger.tapOn(comScene.comBox);
  expect(requests).toEqual(['ReceiveExerciseAward']);
  say({ error: 300 });
  finger.tapOn(comScene.comBox);
  expect(requests.length).toBe(2);
});

test('a full box says so until it has been emptied', () => {
  const { c_max } = open({ level: 2 }).comScene.comBox;
  // 48 exercises put 96 items in the box.
  exercised(12, 48);
  expect(c_max.page).toBe('yes');
  say({ receiveExerciseAward: {} });
  expect(c_max.page).toBe('no');
});

test('the breakthrough is gold when realm, level, experience and tasks allow it', () => {
  const done = [2011, 2012, 2013].map((taskId) => ({ taskId, progress: long(9999) }));
  // Each case after the first breaks one condition of `canBreakThrough`. One point short of the
  // full experience is enough to fail, and realm 1280 has no successor.
  const cases: [string, RoleDTO['base'], RoleDTO['realmTasks'], string][] = [
    ['all is done', { level: 5, exp: full() }, done, 'man'],
    ['a task is open', { level: 5, exp: full() }, [...done.slice(1), { taskId: 2011 }], 'meiman'],
    ['experience lacks', { level: 5, exp: full() - 1 }, done, 'meiman'],
    ['a level lacks', { level: 4, exp: full() }, done, 'meiman'],
    ['there is no higher realm', { level: 100, exp: 9e8, realmId: 1280 }, done, 'meiman'],
  ];
  for (const [why, base, realmTasks, page] of cases) {
    expect(open(base, { realmTasks }).comRankLevel.btnTupo.c_state.page, why).toBe(page);
    PanelMain.dispose();
  }
});

test('finished tasks are claimed, their rewards seen, then the realm opens', async () => {
  const realmTasks = [2011, 2012, 2013].map((taskId) => ({ taskId, progress: long(9999) }));
  open({ level: 5, exp: full() }, { realmTasks });
  const { body } = PanelTupo.show().panel;
  time.advance(500);
  finger.tapOn(body.btnTupo);
  // The second tap falls into the 300 ms before the claim and must not cause a second request.
  finger.tapOn(body.btnTupo);
  time.advance(400);
  expect(requests).toEqual(['RealmTaskCommit']);
  // Refused: the button is free again, and a popup that comes from elsewhere means nothing.
  await say({ error: 801 });
  // After a refusal nothing may be waiting for the popup to close, or closing this unrelated one
  // would start the breakthrough.
  PanelItemGet.show();
  time.advance(10);
  PanelItemGet.hide();
  expect(requests).toEqual(['RealmTaskCommit']);

  finger.tapOn(body.btnTupo);
  time.advance(400);
  await say({ realmTaskCommit: { taskId: [2011, 2012, 2013], items: [{ tplId: 4010010, count: long(5) }] } });
  time.advance(400);
  // The rewards are on screen, and `RealmUp` waits until their popup is closed.
  expect(requests).toEqual(['RealmTaskCommit', 'RealmTaskCommit']);
  PanelItemGet.hide();
  expect(requests.at(-1)).toBe('RealmUp');
  say({ realmUp: { realmLevel: 1040, realmTasks: [{ taskId: 2021 }] } });
  time.advance(3000);
  // The experience is still full in the new realm, so a level-up follows at once, and the panel
  // has gone.
  expect([requests.at(-1), PanelTupo.instance(), Datas.role.base.realmId]).toEqual(['LevelUp', null, 1040]);
});

test('a breakthrough that claims one trial is asked for, too, and the server says what still lacks', async () => {
  const realmTasks = [{ taskId: 2011, progress: long(9999) }, { taskId: 2012 }, { taskId: 2013 }];
  open({ level: 5, exp: full() }, { realmTasks });
  const { body } = PanelTupo.show().panel;
  time.advance(500);
  // One trial is complete and two are open. The complete one is looked at first, so it is claimed
  // and no toast about open trials appears.
  finger.tapOn(body.btnTupo);
  time.advance(400);
  await say({ realmTaskCommit: { taskId: [2011], items: [{ tplId: 4010010, count: long(5) }] } });
  time.advance(400);
  PanelItemGet.hide();
  // Clicks are locked for two seconds from the request on, even if the server refuses sooner.
  expect([requests, root.touchable]).toEqual([['RealmTaskCommit', 'RealmUp'], false]);
  await say({ error: 808 });
  time.advance(2000);
  expect([root.touchable, PanelTupo.instance()?.onStage]).toEqual([true, true]);
});

test('a trial that is being paid for is not paid for again by the breakthrough', async () => {
  const realmTasks = [2011, 2012, 2013].map((taskId) => ({ taskId, progress: long(9999) }));
  open({ level: 5, exp: full() }, { realmTasks });
  // `open` empties only `requests`, so the bodies of the opening are dropped here.
  sent.length = 0;
  const { body } = PanelTupo.show().panel;
  time.advance(500);
  finger.tapOn(body.task1);
  finger.tapOn(body.btnTupo);
  time.advance(400);
  // The breakthrough is already under way, so this tap is ignored. Trial 2011 was sent by the
  // first tap and is therefore missing from the second body.
  finger.tapOn(body.task2);
  expect(sent).toEqual([{ taskId: [2011] }, { taskId: [2012, 2013] }]);
  await say({ realmTaskCommit: { taskId: [2011] } });
  await say({ realmTaskCommit: { taskId: [2012, 2013] } });
  PanelItemGet.hide();
  expect(requests).toEqual(['RealmTaskCommit', 'RealmTaskCommit', 'RealmUp']);
});

test('a task leads to where it is done, its rewards say what they are', () => {
  const mainTask = { taskId: 1002 };
  const panel = open({ level: 2 }, { mainTask });
  const { comTask, comScene, comTabs } = panel;
  const beckoning = () => {
    // After 150 ms the first swell of 180 ms is still growing, so the target is larger than 1. The
    // further second outlasts the whole movement of 840 ms, so the next call starts from rest.
    time.advance(150);
    const names = [comScene.comBox, comTabs.btnDuanZao].filter(({ scaleX }) => scaleX > 1).map(({ name }) => name);
    time.advance(1000);
    return names;
  };
  finger.tapOn(comTask.list.childAt(0)!);
  // A tap on a reward shows the reward and does not lead anywhere.
  expect(beckoning()).toEqual([]);
  finger.tapOn(comTask);
  expect(beckoning()).toEqual(['btnDuanZao']);
  // This puts 2 items in the box, and the same task now points there instead of at the smith.
  exercised(5);
  finger.tapOn(comTask);
  expect(beckoning()).toEqual(['comBox']);
  say({ notifyTask: { tasks: [{ type: 'T_Main', task: { taskId: 1002, progress: long(1) } }] } });
  time.advance(1000);
  // The task is finished, so the tap collects its reward instead of leading on.
  finger.tapOn(comTask);
  expect([requests, comTask.c_state.page]).toEqual([['MainTaskCommit'], 'finish']);

  // The task asks for exercise, and the realm is full.
  Object.assign(Datas.role.base, { level: 5, exp: full() });
  say({ mainTaskCommit: { next: { taskId: 1013 } } });
  PanelItemGet.hide();
  time.advance(1000);
  finger.tapOn(comTask);
  // With the realm full, the way to exercise is the breakthrough button, which is pressed at once
  // instead of beckoning.
  expect(PanelTupo.instance()?.isShowing).toBe(true);

  // Nothing beckons from below another screen.
  const { btnTupo } = panel.comRankLevel;
  // One exercise at the limit of the realm, then a look whether the breakthrough button swells.
  const limit = () => {
    role().exerciseOnce();
    time.advance(150);
    return btnTupo.scaleX > 1;
  };
  expect(limit()).toBe(false);
  PanelTupo.hide();
  // The hint appears once home is on top again, and in neither call is there a toast.
  expect([limit(), toasts]).toEqual([true, []]);
});

test('the bench tells why a tab is shut, and leaves home only for a screen', () => {
  class PanelGang extends BasePanel {
    static override readonly PanelKey = PanelNames.PanelGang;
  }
  addPackage('Faction', { PanelGang: {} });
  registerPanels({ PanelGang });
  const panel = open({ level: 2 });
  const { btnForge, btnGroup } = panel.comTabs;
  // Fixes the reason for a shut tab, so the test does not depend on the configured text.
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('练到3重，师父才让你掌锤');
  btnForge.c_sysOpen.selectedIndex = 0;
  btnGroup.c_sysOpen.selectedIndex = 1;
  for (const tab of [btnForge, btnGroup]) finger.tapOn(tab);
  // The open tab has asked for the guild list, but home stays until there is a screen to show.
  expect([toasts, requests, panel.visible]).toEqual([['练到3重，师父才让你掌锤'], ['GangList'], true]);
  say({ gangList: {} });
  // A guild, even an empty one, makes the second tap open its screen.
  Datas.allData.gangdata.gang = {};
  finger.tapOn(btnGroup);
  expect([requests.at(-1), panel.visible, PanelGang.instance()?.isShowing]).toEqual(['GangPowerData', false, true]);
});

test('news pass one after the other, names as they are written', () => {
  const { comMarquee } = open({ level: 2 });
  const news = (name: string, skillId?: number) => ({ role: { name, realmId: 1040 }, skillId });
  // The names look like a placeholder and like markup, and must come out letter for letter.
  say({ notifyNotice: { noticeType: 1, data: [news('{b}'), news('[b]柳')] } });
  say({ notifyNotice: { noticeType: 9, data: [news('谁')] } });
  expect(comMarquee.tf.plainText).toBe('{b}破关而出，踏入锻骨境！');
  const { width } = comMarquee;
  // The text travels its own width plus that of the strip at 100 units a second: 300 and 500 take
  // 8000 ms. The extra 50 ms let the next item begin.
  time.advance(((comMarquee.tf.width + width) / 100) * 1000 + 50);
  expect([comMarquee.visible, comMarquee.tf.plainText]).toEqual([true, '[b]柳破关而出，踏入锻骨境！']);
  time.advance(30_000);
  expect(comMarquee.visible).toBe(false);
});
