/*
 * Plays battles on a clock moved by hand and checks what the panel and the runner's data show.
 * `strike` and `battle` build a small report, `enter` replays it and lets the curtain pass, and
 * the tests then tap, wait and compare. The battle does not advance unless `time` is moved, so the
 * waits are part of what is tested. The last test leaves battles aside and opens the reward panel
 * directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools, SoundPlayer } from '../../../app';
import { Config } from '../../../config';
import { DataLocalGlobal, GameSeting, setLoginData } from '../../../data';
import { bundles } from '../../../engine';
import type { HandClock } from '../../../engine/testing';
import { Component, root } from '../../../kit';
import { finger } from '../../../kit/testing';
import type { BattleResultDTO, BattleSkillDTO, BattleType } from '../../../proto';
import { PanelManager, PanelNames } from '../../../ui';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { PanelAniNormal } from '../../../widgets/spine/PanelAniNormal';
import { play } from '../../../widgets/testing';
import { FightRunnerCtrl } from '../FightRunnerCtrl';
import { PanelFightMain } from '../PanelFightMain';
import { PanelFightWinItemGet } from '../PanelFightWinItemGet';

const long = LongTools.numberToLong;
let time: HandClock;

beforeEach(async () => {
  ({ time } = await play('fight'));
  // The stage test spies on the `load` of this bundle, so it has to be registered under its name.
  bundles.load('localRemoteRes', (_, bundle) => bundles.register('localRemoteRes', bundle!));
  // The player has the id 7, the same as the attacker in `battle`.
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1160 } }, allinfo: { stage: { stageId: 2004 } } });
  time.advance(200);
});

/**
 * The ids of the two fighters add up to 8, so `8 - actorId` is the opponent: 7 strikes 1, and 1
 * strikes 7. `more` is spread last and may replace the effects.
 */
const strike = (actorId: number, more: BattleSkillDTO = {}) => ({
  actorId,
  skill: [
    {
      effects: [{ actorId: 8 - actorId, hpVal: { type: 'P_Hp' as const, val: long(-1), finalVal: long(80) } }],
      ...more,
    },
  ],
});

/**
 * Four rounds, with one blow from either side in each. `more` replaces whole fields, so a test
 * that changes only part of the attacker has to spread `battle().attacker` itself.
 */
const battle = (more: BattleResultDTO = {}): BattleResultDTO => ({
  win: true,
  attacker: { id: 7, name: '沈砚秋', skin: {}, level: 30, maxHp1: long(100) },
  defender: { id: 1, name: '偷炭老贼', monsterId: 11001, maxHp1: long(90), currHp: long(40) },
  rounds: Array.from({ length: 4 }, () => ({ turns: [strike(7), strike(1)] })),
  ...more,
});

/** Begins a battle and waits until the curtain has gone. */
function enter(report: BattleResultDTO, done = {}) {
  // The panel can be read only after the clock has moved, since it is built and shown on the way.
  FightRunnerCtrl.replay(report, 1, done);
  time.advance(2000);
  const { data } = FightRunnerCtrl.instance;
  return { data, panel: PanelFightMain.instance<PanelFightMain>()!.panel };
}

test('fighters stand in their places with what they have left, and with the force for their arts', () => {
  const arts = [{ tplId: 1011 }, { tplId: 1013 }, { tplId: 2014 }];
  const { data, panel } = enter(battle({ attacker: { ...battle().attacker, skills: arts } }));
  const { leftRole: left, rightRole: right } = data;
  expect([left!.isInDefPos, right!.isInDefPos, right!.isInAtkPos]).toEqual([true, true, false]);
  // The attacker's report has no `currHp` and still shows full health; the defender's gives 40 of
  // 90.
  expect([panel.barHpLeft.title, panel.barHpRight.title]).toEqual(['100/100', '40/90']);
  // The defender brings no skills, so both of his gauges stay hidden.
  const shown = [panel.c_leftHasSword, panel.c_leftHasJueji, panel.c_rightHasSword, panel.c_rightHasJueji];
  expect(shown.map(({ page }) => page)).toEqual(['yes', 'yes', 'no', 'no']);
  // The last art of its kind counts.
  const { bar, listSplit } = panel.comSkillSwordProgressLeft;
  expect([bar.max, listSplit.numItems]).toEqual(Array(2).fill(Config.getKungFu(1013)!.powMax));
  // An ultimate art begins with an empty gauge, unlike the sword art beside it.
  expect(panel.comSkillJueProgressLeft.c_isFull.page).toBe('no');
});

// Keys join the art and the weapon of the one who is struck.
test('an art is prepared once for each weapon that it meets, and a buff once', () => {
  const art = { skillId: 1011, postBuffs: [{ actorId: 1, buffId: 1 }] };
  const unknown = { skillId: 999_999 };
  const { data } = enter(
    battle({ rounds: [{ turns: [strike(7, art), strike(7, art), strike(1, art), strike(7, unknown)] }] }),
  );
  // The right fighter comes first because the first blow, by 7, lands on him. The Set folds the
  // two keys of 1011 into one if both carry the same weapon, and the unknown art still gets an
  // entry.
  const weapons = [data.rightRole!, data.leftRole!].map(({ ani }) => ani.weaponType);
  const looks = data.skillIdWeaponTypeAniDataMap;
  expect([...looks.keys()]).toEqual([
    ...new Set([...weapons.map((weapon) => `1011_${weapon}`), `999999_${weapons[0]}`]),
  ]);
  expect(looks.get(`1011_${weapons[0]}`)!.list[0].atk).toMatchObject({
    data: expect.anything(),
    ani: expect.any(String),
  });
  // The buff with the id 1 comes with three blows but appears once.
  expect([...data.buffAniMap]).toMatchObject([
    [1, { once: false, ani: 'huo', aniStart: 'huo_start', aniEnd: 'huo_end' }],
  ]);
});

test.each<[BattleType | undefined, scene: string, music: string]>([
  [undefined, 'forge-valley', 'fight.mp3'],
  ['BT_ARENA', 'arena', 'fight.mp3'],
  ['BT_CJG', 'library-hall', 'boss.mp3'],
  ['BT_GANG_BOSS', 'desert-fort', 'boss.mp3'],
  ['BT_SWORD_WAR', 'cliff-bridge', 'fight.mp3'],
])('%s has its own stage', (type, scene, music) => {
  // Both spies are set before `enter`, because the music and the layers are asked for during the
  // start.
  const heard = vi.spyOn(SoundPlayer.inst, 'play');
  const load = vi.spyOn(bundles.get('localRemoteRes')!, 'load');
  const { panel } = enter(battle({ type }));
  expect(heard.mock.calls.flat().join()).toContain(music);
  // Without a type the scene is not checked, so the name in the first row is not compared with
  // anything.
  if (type) expect(load.mock.calls.map(([path]) => path)).toContain(`spine/fightScene/${scene}_01`);
  expect(panel.c_fightType.page).toBe(type === 'BT_CJG' ? 'cjg' : 'default');
});

test('the player chooses the speed, learns of it once, and skips what he has seen enough of', () => {
  const hints = () => ComTipsCtrl.curUseList.map(({ tf }) => tf.text);
  const onWin = vi.fn();
  const { data, panel } = enter(battle(), { onWin });
  const { btnPlaySpeed, btnShowRst } = panel;
  expect([btnPlaySpeed.c_hint.page, DataLocalGlobal.fightSpeedUpRedPoint]).toEqual(['yes', true]);
  // Three taps go from speed 1 to 2, back to 1 and to 2 again. The setting keeps the index of the
  // speed, not the speed: 1, 0, 1.
  const speeds = [1, 2, 3].map(() => {
    finger.tapOn(btnPlaySpeed);
    return [data.speed, GameSeting.fightPlaySpeed];
  });
  expect([speeds, btnPlaySpeed.c_hint.page]).toEqual([
    [
      [2, 1],
      [1, 0],
      [2, 1],
    ],
    'no',
  ]);

  // Skipping is allowed from round index 2. At index 0 two rounds are still wanted, at index 1
  // one.
  finger.tapOn(btnShowRst);
  expect(hints()).toEqual(['再看2回合，便可跳过']);
  time.until('the second round', () => data.curRoundIdx >= 1);
  finger.tapOn(btnShowRst);
  time.until('the third round', () => data.curRoundIdx >= 2);
  expect(hints()).toContain('再看1回合，便可跳过');
  finger.tapOn(btnShowRst);
  time.advance(600);
  // The index is still 2, so the remaining round was not played; the win is reported once and the
  // hints are gone.
  expect([data.curRoundIdx, onWin.mock.calls.length, hints()]).toEqual([2, 1, []]);

  PanelFightMain.hide();
  // The speed chosen in the first battle holds for the next one.
  expect(enter(battle()).panel.btnPlaySpeed.c_x.page).toBe('2');
});

test('a curtain that has got stuck opens all the same', () => {
  FightRunnerCtrl.replay(battle(), 1, {});
  time.advance(100);
  const curtain = PanelAniNormal.instance<PanelAniNormal>()!;
  // With a paused skeleton 'begin' never ends and 'idle' never comes, so polling alone would wait
  // forever.
  curtain.panel.ani.component.skeleton.paused = true;
  time.advance(6000);
  expect(PanelAniNormal.instance()?.onStage ?? false).toBe(false);
});

test('a story has no curtain, can be skipped after a while, and goes without a result', () => {
  const { data } = FightRunnerCtrl.instance;
  // Set on the data directly instead of through `replay`. The speed 0 is below 1, so the start
  // must put in the first one of the config.
  Object.assign(data, { isGuide: true, speed: 0, fightData: battle() });
  FightRunnerCtrl.runInstance();
  time.advance(300);
  const { btnGuideSkip, c_guide } = PanelFightMain.instance<PanelFightMain>()!.panel;
  expect([PanelManager.getPanel(PanelNames.PanelAniNormal)?.onStage ?? false, c_guide.page, data.speed]).toEqual([
    false,
    'yes',
    1,
  ]);
  expect(btnGuideSkip.visible).toBe(false);
  time.advance(5000);
  finger.tapOn(btnGuideSkip);
  time.advance(600);
  // The panel has gone but the report is kept.
  expect([PanelFightMain.instance(), !!data.fightData]).toEqual([null, true]);
  // The data belongs to the shared runner instance, so a story left switched on could reach the
  // tests that follow.
  data.isGuide = false;
});

test('colours go round, words make room for each other, and numbers stay on the screen', () => {
  const { leftRole } = enter(battle()).data;
  const { ani, ui } = leftRole!;
  expect(leftRole!.getSlotColor(3)).toBe(null);
  // Puts a copy in place, so that the config row itself is not changed.
  ani.resConf = {
    ...ani.resConf!,
    f_res_slotColor: [
      ['FF8000', '000000'],
      ['0000FF', 'FFFFFF'],
    ],
  };
  // Only the indexes 0 and 1 exist, so 2 comes round to the first pair. FF8000 becomes 1, 128/255
  // and 0.
  expect(leftRole!.getSlotColor(2)).toEqual([
    [1, 128 / 255, 0],
    [0, 0, 0],
  ]);
  // No time passes between the three words, so each has to move 100 further left than the one
  // before.
  for (let i = 0; i < 3; i++) leftRole!.playMiss();
  expect(ui.comHeadTxt.component.txtAniList.map(({ x }) => x - ui.comHeadTxt.p_start.x)).toEqual([0, -100, -200]);
  ui.x = -900;
  expect(leftRole!.roleXToPanelX(0)).toBe(200);
});

test('numbers of quick blows cover neither each other nor the health', () => {
  const { data, panel } = enter(battle());
  const { flyTfMap, rightRole } = data;
  data.playFlyTfCutCrit(-60, rightRole!);
  // At 0, 3 and 6 the other kind of number flies, so three kinds are in the air together, 60 ms
  // apart.
  for (let i = 0; i < 7; i++) {
    time.advance(60);
    if (i % 3) data.playFlyTfCut(-9, rightRole!);
    else data.playFlyTfCutSub(-30, rightRole!);
  }
  time.advance(200);
  // Takes the middle half of each text's height, in panel coordinates, and sorts from top to
  // bottom. Slight overlaps at the empty rims of the letters do not count.
  const spans = [...flyTfMap.cutCriting, ...flyTfMap.cuting, ...flyTfMap.cutSubing]
    .map(({ tf }) =>
      [tf.height * 0.25, tf.height * 0.75].map((y) => panel.toLocal(tf.toGlobal({ x: tf.width / 2, y })).y),
    )
    .sort(([one], [other]) => one - other);
  // Guards against passing only because hardly any numbers are left to compare.
  expect(spans.length).toBeGreaterThan(3);
  // Entry i is the foot of what lies above span i: the health bar for the first, the previous
  // number for the others.
  const above = [panel.barHpRight.y + panel.barHpRight.height, ...spans.map(([, foot]) => foot)];
  expect(spans.filter(([top], i) => top < above[i])).toEqual([]);
});

test('equal rewards share a tile; a tap beside a tip closes the tip, the next one the result', () => {
  const result = PanelFightWinItemGet.show();
  const item = (count: number) => ({ items: [{ tplId: 4010010, count: long(count) }] });
  // Two and three of the same item become one tile of 5; the reward without items adds nothing.
  result.setDataByRewardDTOList([item(2), {}, item(3)]);
  time.advance(400);
  const { list } = result.panel.body;
  expect(list.rows().map((row) => (row as typeof row & { tfNum: { text: string } }).tfNum.text)).toEqual(['5']);
  root.openPopup(new Component(), list);
  // Both taps hit the same spot. The first is used up by the popup, so the result must still be
  // there.
  finger.tap(375, 60);
  expect(result.onStage).toBe(true);
  time.advance(1000);
  finger.tap(375, 60);
  expect(result.onStage).toBe(false);
});
