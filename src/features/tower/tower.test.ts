/*
 * Plays the tower screens against scripted replies. A test puts the player at a stage with open,
 * taps with finger, and hands in the server's answer with say; it then checks the player state,
 * the shown panels, and what went out, as names in requests and as contents in sent. The clock
 * stands under the control of the test, so what comes later happens when time is advanced.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { ProtoData } from '../../proto';
import { play, say } from '../../widgets/testing';
import { FightRunnerCtrl } from '../fight/FightRunnerCtrl';
import { PanelFightWinItemGet } from '../fight/PanelFightWinItemGet';
import { tiersOfTower } from './PanelZxlAchieve';
import { PanelZxlDetails } from './PanelZxlDetails';
import { PanelZxlNew } from './PanelZxlNew';
import { PanelZxlRankListNew } from './PanelZxlRankListNew';

/**
 * These three are set anew by play before each test, so nothing recorded in one test counts in the
 * next.
 */
let time: HandClock;
let requests: string[];
let sent: object[];

beforeEach(async () => {
  ({ time, requests, sent } = await play('tower', 'fight', 'item', 'main'));
});

/**
 * The own id 7 is known before the login data arrives. base is spread last, so a case can replace
 * level 18 or realm 1100. The one art that the player knows is 1011, on which the test of copying
 * relies.
 */
function open(stageId: number, maxStageId: number, base: object = {}) {
  Datas.setRoleBase({ id: 7 });
  setLoginData({
    role: { base: { id: 7, level: 18, realmId: 1100, ...base } },
    allinfo: { pickStarInfo: { stageId, maxStageId }, skill: { skills: [{ tplId: 1011, level: 1 }] } },
  });
  const { panel } = PanelZxlNew.show();
  time.advance(400);
  return panel;
}

test('the screen shows the next level; what was taken once, or comes by the quick way, is marked', () => {
  const top = Config.Data.ZxlLevels.at(-1)!.id;
  // The number columns are the stage of today and the highest one ever. Stage 1 with highest 5
  // shows the floor after 1, whose first reward is marked as taken because 5 lies beyond it.
  const cases: [string, number, number, object, string, string, string][] = [
    ['a new one', 0, 0, {}, 'fight', 'no', '角木蛟'],
    ['one that was won on another day', 1, 5, {}, 'fight', 'yes', '亢金龙'],
    ['the quick way', 0, 0, { level: 28, realmId: 1190 }, 'quickPass', 'yes', '角木蛟'],
    ['after the quick way', 7, 7, { level: 28, realmId: 1190 }, 'fight', 'no', '斗木獬'],
  ];
  for (const [what, stage, highest, base, button, isTaken, name] of cases) {
    const { c_mainButton, listFirstReward, tfName, c_complete } = open(stage, highest, base);
    // The set melts equal marks into one. If the rewards disagreed, or there were none, the array
    // below would have another length and the comparison would fail.
    const marks = new Set(listFirstReward.rows().map(({ c_award }) => c_award.page));
    expect([c_complete.page, c_mainButton.page, ...marks, tfName.text], what).toEqual(['no', button, isTaken, name]);
    PanelZxlNew.dispose();
  }
  // Behind the top row nextLevel finds no other, and the screen says that the tower is complete.
  expect(open(top, top).c_complete.page).toBe('yes');
});

test('a victory leads one level up, and those who have come far go on by themselves', () => {
  // The battle itself is not played. The test takes the callbacks from the third argument of
  // replay and reports the victory by hand.
  const replay = vi.spyOn(FightRunnerCtrl, 'replay').mockReturnValue();
  const { id: second } = Config.Data.ZxlLevels[1];
  const top = Config.Data.ZxlLevels.at(-1)!.id;
  // Levels 59 and 60 stand on both sides of the border for going on alone. From 1 with highest 9
  // the stage rises to the second floor, but the 9 must not fall. At the top there is nothing to
  // go on to, and a defeat changes neither number.
  const cases: [level: number, from: number, highest: number, win: boolean, after: number[], goesOn: boolean][] = [
    [18, 0, 0, true, [1, 1], false],
    [59, 1, 9, true, [second, 9], false],
    [60, 1, 1, true, [second, second], true],
    [60, top - 1, top - 1, true, [top, top], false],
    [60, 4, 4, false, [4, 4], false],
  ];
  for (const [level, from, highest, win, after, goesOn] of cases) {
    const panel = open(from, highest, { level });
    finger.tapOn(panel.btnFight);
    // The answer tells of the victory but gives no stage, so the new stage and highest are worked
    // out on this side.
    say({ pickStarAttack: { battle: { win } } });
    const { stageId, maxStageId } = Datas.allData.pickStarInfo;
    expect([stageId, maxStageId]).toEqual(after);
    // Forgets the request that the tap has made; otherwise it would pass for one that the screen
    // sent by itself.
    requests.length = 0;
    if (win) {
      replay.mock.lastCall![2].onWin!();
      time.advance(4000);
      expect(requests.includes('PickStarAttack'), `${level}: ${from}`).toBe(goesOn);
      say({ error: 893 });
      PanelFightWinItemGet.dispose();
    }
    PanelZxlNew.dispose();
  }
});

test('floors that give the same as the one before have no line of their own', () => {
  const rows = Config.Data.ZxlLevels.filter(({ id }) => id <= 14);
  // A function, because the tiers have to be counted again after the table is exchanged.
  const ids = () => tiersOfTower().map(({ id }) => id);
  vi.spyOn(Config, 'Data', 'get').mockReturnValue({ ...Config.Data, ZxlLevels: rows });
  expect(ids()).toEqual([7, 14]);
  // Every row now pays what the first pays, so the tier at 14 brings nothing new and the one at 7
  // remains.
  const same = rows.map((row) => ({ ...row, quickPassReward: rows[0].quickPassReward }));
  vi.spyOn(Config, 'Data', 'get').mockReturnValue({ ...Config.Data, ZxlLevels: same });
  expect(ids()).toEqual([7]);
});

test('the keepers of a day are asked for once; their arts can be put on as far as they are known', async () => {
  open(0, 0);
  say({ pickStarRank: { datas: [] } });
  time.advance(400);
  const { body } = PanelZxlRankListNew.instance()!.panel;
  // From here on the list holds what the tap on the keepers asks for, which has to be one request.
  requests.length = 0;
  finger.tapOn(body.btnFoe);
  say({
    pickStarMonsterRank: {
      day: 7,
      rankData: [
        { id: 1, rank: 1, passRate: 12_345 },
        { id: 2, rank: 4 },
      ],
    },
  });
  time.advance(400);
  // Day 7 stands at index 6, as the box counts from 0.
  expect([requests, body.comboDay.selectedIndex, body.c_vacant.page]).toEqual([['PickStarMonsterRank'], 6, 'no']);
  const rows = body.listMonsterRank.rows();
  // 12345 is shown as 12.345%, and a missing rate as 0%. Rank 4 has no page of its own.
  expect(rows.map(({ tfPassRate, c_rank }) => [tfPassRate.text, c_rank.page])).toEqual([
    ['12.345%', 'top1'],
    ['0%', 'else'],
  ]);

  finger.tapOn(rows[0]);
  time.advance(400);
  finger.tapOn(PanelZxlDetails.instance()!.panel.body.btnCopyKungfuSet);
  // Arts of the keeper that the player does not know go out as 0.
  expect(sent.at(-1)).toMatchObject({ group: { mainSword: 1011, jueji: 0, sword1: 0 } });
  // Another day comes behind him.
  say({ pickStarMonsterRank: { day: 1, rankData: [{ id: 9, rank: 1 }] } });
  // Emptied, so that the check below can be met by the second tap alone. The details must still
  // copy the keeper they were opened for, though the list behind them has changed.
  sent.length = 0;
  await say({ skillBatchUse: {} });
  finger.tapOn(PanelZxlDetails.instance()!.panel.body.btnCopyKungfuSet);
  expect(sent.at(-1)).toMatchObject({ group: { mainSword: 1011 } });
  PanelZxlDetails.dispose();

  // Who comes back to the players sees what was told before.
  expect(!!ProtoData.instance.pickStarRank).toBe(true);
  finger.tapOn(body.btnPass);
  expect(requests.filter((name) => name === 'PickStarRank')).toEqual([]);
  // An empty day that arrives while the players are shown must neither switch the tab nor mark
  // their list as vacant; the same answer does so once the keepers are in front.
  say({ pickStarMonsterRank: { day: 2 } });
  expect([body.c_tab.page, body.c_vacant.page]).toEqual(['pass', 'no']);
  finger.tapOn(body.btnFoe);
  say({ pickStarMonsterRank: { day: 2 } });
  expect(body.c_vacant.page).toBe('yes');

  // Nor is who has left the tower called back.
  PanelZxlRankListNew.dispose();
  PanelZxlNew.dispose();
  // A late answer must not open the ranking again.
  say({ pickStarRank: { datas: [] } });
  expect(PanelZxlRankListNew.instance()).toBeNull();
});
