/*
 * Tests what surrounds a battle: how its result reaches the caller, how battles follow or replace
 * each other, and how the result panels behave when they are tapped, left alone or overtaken by
 * another account. Each test gets a fresh setting with a clock that is turned by hand, so 20
 * seconds of waiting take no real time. `report` supplies the battle, the vi.fn callbacks record
 * its end, and `sent` collects the requests that go out.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LongTools, offer } from '../../app';
import { Config } from '../../config';
import { Datas, runAccountChange, setLoginData } from '../../data';
import { type Bundle, bundles, timer } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { BattleResultDTO, SkillEffectDTO, SkillGroupDTO } from '../../proto';
import { openPanel, PanelManager, PanelNames } from '../../ui';
import { play } from '../../widgets/testing';
import { show } from './calls';
import { FightRunnerCtrl } from './FightRunnerCtrl';
import { FightRunnerData } from './FightRunnerData';
import { PanelFightMain } from './PanelFightMain';
import { PanelFightRstFail } from './PanelFightRstFail';
import { PanelFightWinItemGet } from './PanelFightWinItemGet';

const long = LongTools.numberToLong;
let time: HandClock;
let sent: object[];

beforeEach(async () => {
  ({ time, sent } = await play('fight', 'stage'));
  // No figure arrives: the battle is seen all the same.
  const load = (_path: string, _kind: string, done: (error: Error) => void) => done(new Error('lost'));
  bundles.register('localRemoteRes', { name: 'localRemoteRes', paths: [], has: () => true, load } as unknown as Bundle);
  Datas.setRoleBase({ id: 7 });
  // The player is at stage 2014, while the test on defeat prepares the advice row of stage 2015,
  // the one its panel reads.
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1160 } }, allinfo: { stage: { stageId: 2014 } } });
});
afterEach(() => vi.restoreAllMocks());

/**
 * Takes the loss as a positive number and writes it as a negative change: hit(1, 10, 80) gives val
 * -10 and finalVal 80. Fields in `more` come last and win over these.
 */
const hit = (actorId: number, val: number, left: number, more: SkillEffectDTO = {}): SkillEffectDTO => ({
  actorId,
  hpVal: { type: 'P_Hp', val: long(-val), finalVal: long(left) },
  ...more,
});
const blow = (actorId: number, ...effects: SkillEffectDTO[]) => ({ actorId, skill: [{ effects }] });

/**
 * Whoever wins, the numbers are the same: fighter 1 goes from 90 to 80, 40 and 5, and the last
 * round, which has buffs but no turns, brings him to 0. Fighter 7 falls from 100 to 70. Only `win`
 * decides which callback is expected.
 */
const report = (win: boolean): BattleResultDTO => ({
  win,
  attacker: { id: 7, name: '沈砚秋', skin: {}, level: 30, maxHp1: long(100) },
  defender: { id: 1, name: '偷炭老贼', monsterId: 11001, maxHp1: long(90) },
  rounds: [
    { turns: [blow(7, hit(1, 10, 80)), blow(1, hit(7, 30, 70))] },
    {
      turns: [
        { actorId: 7, skill: [{ skillId: 1011, effects: [hit(1, 40, 40, { huixin: true })] }] },
        blow(1, { actorId: 7, dodge: true }),
      ],
    },
    { turns: [blow(7, hit(1, 35, 5))] },
    { buffs: [{ actorId: 1, changeVal: [{ type: 'P_Hp', val: long(-5), finalVal: long(0) }] }] },
  ],
});

test('a battle that cannot be loaded has its result all the same', () => {
  vi.spyOn(PanelManager, 'load').mockImplementationOnce((_, then) => then(new Error('lost')));
  const onLeave = vi.fn();
  show(report(true), { colours: 1, onLeave });
  PanelFightWinItemGet.instance()!.hide();
  expect(onLeave).toHaveBeenCalledOnce();
});

test('the result comes once, by itself or when the player has seen enough', () => {
  const onWin = vi.fn();
  const onLose = vi.fn();
  FightRunnerCtrl.replay(report(false), 1, { onWin, onLose });
  time.advance(1500);
  expect(onLose).not.toHaveBeenCalled();
  // Two taps and a later skip each ask for the result, yet onLose may be called just once.
  finger.tapOn(PanelFightMain.instance()!.panel.btnShowRst);
  finger.tapOn(PanelFightMain.instance()!.panel.btnShowRst);
  time.advance(600);
  FightRunnerCtrl.skip();
  time.advance(20_000);
  expect([onLose.mock.calls.length, onWin.mock.calls.length, PanelFightMain.instance()?.onStage]).toEqual([1, 0, true]);
  PanelFightMain.hide();
  // Hiding the screen also lets go of the report, and the runner can then play another.
  expect([PanelFightMain.instance(), FightRunnerData.instance.fightData]).toEqual([null, null]);

  FightRunnerCtrl.replay(report(true), 1, { onWin });
  time.advance(20_000);
  expect(onWin).toHaveBeenCalledTimes(1);
});

test('a new battle ends the old one without a word, and so does another account', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  FightRunnerCtrl.replay(report(true), 1, { onWin: first });
  time.advance(1500);
  FightRunnerCtrl.replay(report(true), 1, { onWin: second });
  // Stopping the first battle must not clear the data that the second has just set.
  expect(FightRunnerData.instance.fightData).toBeTruthy();
  time.advance(20_000);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);

  FightRunnerCtrl.replay(report(true), 1, { onWin: first });
  time.advance(1500);
  runAccountChange(true);
  time.advance(20_000);
  expect([first.mock.calls.length, PanelFightMain.instance()]).toEqual([0, null]);
});

test('a result that is still on the screen goes when the next battle begins, and does not take that along', () => {
  const onWin = vi.fn(() => {
    PanelFightWinItemGet.show().onClose = () => PanelFightMain.hide();
  });
  for (const battles of [1, 2]) {
    FightRunnerCtrl.replay(report(true), 1, { onWin });
    time.advance(1500);
    // In the second pass the result of the first battle is still open when replay begins. It has
    // to be gone here, and its onClose, which hides the battle screen, must not have hit the new
    // battle.
    expect([PanelFightMain.instance()?.onStage, PanelFightWinItemGet.instance()]).toEqual([true, null]);
    time.advance(20_000);
    expect(onWin).toHaveBeenCalledTimes(battles);
  }
});

test.each([0, 20, 3000])('of battles that come together each is seen to its result, %i ms of loading', (ms) => {
  openPanel('PanelLevel');
  // Taken before the spy is set, since the replacement calls it and would otherwise call itself.
  const { load } = PanelManager;
  vi.spyOn(PanelManager, 'load').mockImplementation((key, then) => {
    // Only the battle screen is held back. With 3000 ms it has not arrived when the third battle
    // is asked for, 1500 ms after the second.
    if (ms && key === 'PanelFightMain') timer.once(ms, () => load(key, then));
    else load(key, then);
  });
  const results: string[] = [];
  const leaves: (() => void)[] = [];
  const endingOf = (name: string) => ({
    colours: 1,
    onResult: () => void results.push(name),
    // Keeps the function that leaves the result, so that the test decides when the next battle may
    // begin.
    showVictory: (leave: () => void) => void leaves.push(leave),
    onLeave: () => void results.push('left'),
  });
  for (const name of ['first', 'second', 'third']) {
    show(report(true), endingOf(name));
    if (name === 'second') time.advance(1500);
  }
  for (let i = 0; i < 3; i++) {
    time.advance(20_000);
    // One more victory in each pass: 20 seconds are enough for a whole battle, but the next one
    // waits until leave is called.
    expect([leaves.length, PanelFightMain.instance()?.onStage]).toEqual([i + 1, true]);
    leaves[i]();
  }
  time.advance(20_000);
  expect(results).toEqual(['first', 'left', 'second', 'left', 'third', 'left']);
  expect(PanelFightMain.instance()).toBe(null);
});

test('without anybody who waits for the result, or without a report worth showing, the screen closes by itself', () => {
  FightRunnerCtrl.replay({ win: true }, 1, {});
  time.advance(20_000);
  expect(PanelFightMain.instance()).toBe(null);
});

test('after a defeat the art that would have helped is offered, and joins those in use once it is learned', () => {
  const tell = vi.fn();
  offer('login', { toast: tell });
  offer('shop', { offerAfterDefeat() {} });
  const lose = (group: SkillGroupDTO | null, learned: number[], type?: BattleResultDTO['type']) => {
    Datas.allData.skill = {
      groups: group ? [group] : [],
      skills: learned.map((tplId) => ({ tplId, level: 1 })),
      drawLogs: [],
    };
    FightRunnerData.instance.fightData = { type };
    const { panel } = PanelFightRstFail.show();
    time.advance(400);
    return panel;
  };
  const advice = Config.Data.StageDefeatShow.find(({ stageId }) => stageId === 2015)!;
  Object.assign(advice, {
    restrainKungfu: [
      [1, 1012],
      [5, 3011],
    ],
  });
  // The first art is not learned; the second one is, and stands in a wrong place.
  const panel = lose({ mainSword: 1011, neigong: 3012, jueji: 3011 }, [1011, 3011, 3012]);
  expect([panel.c_model.page, panel.comShow.tfNowKungfuName.text]).toEqual(['kungfu', '寒\n江\n钓\n雪\n剑']);
  finger.tapOn(panel.btnCopyKungfuSet);
  // 3011 moves from jueji, which becomes 0, to neigong, where it replaces 3012. mainSword keeps
  // 1011, because 1012 is not learned.
  expect(sent[0]).toEqual({ group: { mainSword: 1011, neigong: 3011, jueji: 0 } });
  PanelFightRstFail.hide();

  const { c_model, btnCopyKungfuSet } = lose({}, []);
  finger.tapOn(btnCopyKungfuSet);
  // The count of 1 is the request from before: with nothing learned the tap sends none and shows a
  // toast instead.
  expect([c_model.page, btnCopyKungfuSet.c_state.page, sent.length]).toEqual(['kungfu', 'iron', 1]);
  expect(tell.mock.calls).toEqual([[Config.Data.Lang.stageDefeatShowFail]]);
  PanelFightRstFail.hide();
  // With 1012 in its place the panel offers no arts, although 3011 is not learned.
  expect(lose({ mainSword: 1012 }, [1012]).c_model.page).toBe('action');
  PanelFightRstFail.hide();
  expect(lose({}, [], 'BT_ARENA').c_model.page).toBe('action');
  PanelFightRstFail.hide();
  expect(lose(null, []).c_model.page).toBe('action');
  // The words in the middle are as good a place to go on as any other.
  finger.tap(375, 584);
  expect(PanelFightRstFail.instance()).toBe(null);
});

test('a result closes once, then tells; the next floor of the tower begins by itself or not at all', () => {
  const guide = vi.fn(() => false);
  offer('guide', { on: guide });
  // Checks the order from within the closing: the guide may hear of it only after onClose.
  const onClose = vi.fn(() => expect(guide).not.toHaveBeenCalled());
  // Hides the imported `show` within this test.
  const show = () => {
    const result = PanelFightWinItemGet.show();
    result.setDataByItemDTOList([]);
    result.setAutoClose_ZXL(3, '摘星楼八层');
    time.advance(1100);
    return result;
  };
  const result = show();
  result.onClose = onClose;
  // After 1100 of the 3000 ms one second is gone, so 2 are left.
  expect(result.panel.body.tfTime.text).toBe('2 息后登楼');
  time.advance(5000);
  expect([sent.length, onClose.mock.calls.length, guide.mock.calls.length]).toEqual([1, 1, 1]);
  show();
  // Closed by hand before the three seconds are over, the panel sends nothing more, and the count
  // stays at 1.
  finger.tap(375, 667);
  time.advance(5000);
  expect([sent.length, PanelManager.getPanel(PanelNames.PanelFightWinItemGet)]).toEqual([1, null]);
});

test('a tap on the words of a result goes on, one on its items does not', () => {
  const result = PanelFightWinItemGet.show();
  const { tfTxt, list } = result.panel.body;
  result.setDataByItemDTOList([{ tplId: 4010010 }]);
  result.setTxt('积分+{a}', 5);
  time.advance(400);
  finger.tapOn(list.childAt(0)!);
  time.advance(400);
  finger.tap(375, 20);
  expect(PanelFightWinItemGet.instance()).not.toBe(null);
  time.advance(400);
  finger.tapOn(tfTxt);
  expect(PanelFightWinItemGet.instance()).toBe(null);
});

test('a result that is open when another account comes in offers nothing and starts nothing', () => {
  const offerAfterDefeat = vi.fn();
  const guide = vi.fn(() => false);
  offer('shop', { offerAfterDefeat });
  offer('guide', { on: guide });
  FightRunnerData.instance.fightData = {};
  PanelFightRstFail.show();
  PanelFightWinItemGet.show();
  time.advance(400);
  runAccountChange(true);
  // Walks over a copy, as hiding a panel can take it out of the list.
  for (const panel of [...PanelManager.panelList]) panel.hide();
  time.advance(1000);
  expect([offerAfterDefeat.mock.calls.length, guide.mock.calls.length]).toEqual([0, 0]);
});
