/*
 * Plays the springs from the login data to the screens, with a clock moved by hand and answers
 * spoken in the server's place. Each test sets the player's state with `begin`, taps or shows a
 * screen, lets an answer come and looks at what is then seen. Time moves only through
 * `time.advance`, so loading, opening and tweens need such a step before anything is checked.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { root } from '../../kit';
import { finger } from '../../kit/testing';
import type { AllInfoDTO } from '../../proto';
import { play, say } from '../../widgets/testing';
import { FightRunnerCtrl } from '../fight/FightRunnerCtrl';
import { PanelFightWinItemGet } from '../fight/PanelFightWinItemGet';
import { PanelYyq } from './PanelYyq';
import { PanelYyqComplete } from './PanelYyqComplete';
import { PanelYyqReward } from './PanelYyqReward';
import { YyqUtil } from './YyqUtil';

let time: HandClock;
let requests: string[];
let sent: object[];

// Started afresh for each test, so that neither screens nor requests of the one before are left.
beforeEach(async () => {
  ({ time, requests, sent } = await play('spring', 'fight', 'item', 'main'));
});

/** How the springs stand: the last one won, what was claimed, and how many have been where. */
function begin(stageId = 0, own: number[] = [], all: number[] = [], counts: [spring: number, count: number][] = []) {
  const allinfo: AllInfoDTO = {
    yueYaSpringGamerInfo: { stageId, stagePersonRank: own, stageServerRank: all },
    yueYaSpringStageMemberCount: counts.map(([configId, count]) => ({ configId, count })),
  };
  Datas.setRoleBase({ id: 7 });
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1190 } }, allinfo });
}

/**
 * Takes the same state as `begin` and gives the panel once it has had time to open.
 */
function open(...how: Parameters<typeof begin>) {
  begin(...how);
  const { panel } = PanelYyq.show();
  time.advance(400);
  return panel;
}

test('what can be claimed: of the own springs, and of those where enough have been', () => {
  const { limit } = Config.getYueYaQuanLevelReward(1)!;
  // The counts are out of order on purpose: the result has to keep the order of the server. Spring
  // 1 is claimed, so its five times too many visitors are shown as the limit, and 999 has no row
  // in the table and drops out.
  begin(
    3,
    [1, 2],
    [1],
    [
      [2, limit],
      [1, 5 * limit],
      [3, 4],
      [999, 1000],
    ],
  );
  expect(YyqUtil.getServerLevelInfo()).toEqual({
    levelInfo: [
      { id: 2, state: 0, need: limit, now: limit },
      { id: 1, state: 1, need: limit, now: limit },
      { id: 3, state: -1, need: limit, now: 4 },
    ],
    canGetRewardLevel: 2,
    maxGetRewardLevel: 1,
  });
  expect([YyqUtil.YyqLevelHasCanGet, YyqUtil.YyqServerHasCanGet]).toEqual([true, true]);
  // All three own rewards are claimed, and four visitors are too few at spring 3, so neither kind
  // waits.
  begin(3, [1, 2, 3], [1], [[3, 4]]);
  expect([YyqUtil.YyqLevelHasCanGet, YyqUtil.YyqServerHasCanGet]).toEqual([false, false]);
  // Spring 4 was not among the counts, so the listener has to add it rather than change a known
  // one.
  say({ notifyYueYaSpringStageMemberCount: { configId: 4, count: limit } });
  expect(YyqUtil.getServerLevelInfo().canGetRewardLevel).toBe(4);
});

test('the list of rewards begins where something is left', () => {
  begin(3, [1]);
  const { list } = PanelYyqReward.show().panel.body;
  time.advance(400);
  // Three springs are won and the first is claimed, so the second must be the first row waiting,
  // and the list must have scrolled to just that row.
  const first = list.rows().find(({ c_state }) => c_state.page === 'waitGet')!;
  expect([first.tfTitle.text, first.y === list.scroll!.y]).toEqual(['第 2 泉', true]);
  finger.tapOn(first.btnGet);
  expect(sent.at(-1)).toMatchObject({ configId: 2, awardType: 1 });
});

test('rewards for everybody open at the one to claim, else behind the last that was claimed', async () => {
  const last = Config.Data.YueYaQuanLevelReward.at(-1)!.id;
  // In turn: the lowest of two that can be claimed, though 4 was told before 2; the one behind the
  // last claimed; the last itself when none follows; the first when nothing has happened yet.
  const cases: [claimed: number[], reached: number[], shown: number][] = [
    [[], [4, 2], 2],
    [[5], [5], 6],
    [[last], [last], last],
    [[], [], 1],
  ];
  for (const [claimed, reached, shown] of cases) {
    const counts = reached.map((id): [number, number] => [id, 999]);
    finger.tapOn(open(0, [], claimed, counts).btnComplete);
    expect(PanelYyqComplete.nowShowId, JSON.stringify([claimed, reached])).toBe(shown);
    // Sixty visitors are more than the dialog may list, and the brackets in the name must be shown
    // as they are instead of being read as markup.
    await say({
      yueYaSpringStageRank: { userList: Array.from({ length: 60 }, (_, i) => ({ id: i + 1, name: '[b]客' })) },
    });
    time.advance(400);
    const { body } = PanelYyqComplete.instance()!.panel;
    const { limit } = Config.getYueYaQuanLevelReward(shown)!;
    expect([body.list.numItems, body.btnLeft.visible, body.btnRight.visible]).toEqual([limit, shown > 1, shown < last]);
    expect(body.list.rows()[0].tfName.text).toBe('[b]客');
    // Both screens go, so that the next case opens them anew with its own state.
    PanelYyqComplete.dispose();
    PanelYyq.dispose();
  }
});

test('the next spring is shown when the server has told of it, and only then', async () => {
  finger.tapOn(open().btnComplete);
  await say({ yueYaSpringStageRank: { userList: [{ id: 1, name: '甲' }] } });
  time.advance(400);
  const { body } = PanelYyqComplete.instance()!.panel;
  const names = () => [body.tfName.text.match(/第 \d+ 泉/)?.[0], ...body.list.rows().map(({ tfName }) => tfName.text)];
  finger.tapOn(body.btnRight);
  await say({ yueYaSpringStageRank: { userList: [{ id: 2, name: '乙' }] } });
  expect(names()).toEqual(['第 2 泉', '乙']);
  finger.tapOn(body.btnRight);
  // The step to spring 3 fails. The `update` after it would show a wrong number if `nowShowId` had
  // not been put back.
  await say({ error: 1 });
  PanelYyqComplete.instance()!.update();
  expect([...names(), body.scaleX]).toEqual(['第 2 泉', '乙', 1]);
  // The dialog is closed while its question is still open; the late answer must not bring it back.
  finger.tapOn(body.btnRight);
  PanelYyqComplete.dispose();
  await say({ yueYaSpringStageRank: { userList: [] } });
  time.advance(400);
  expect(PanelYyqComplete.instance()).toBe(null);
});

test('after a victory the way leads to the next spring, also when no figure comes; after the last one it ends', () => {
  // No battle is really played. The test takes the callbacks handed to `replay` and calls `onWin`
  // itself.
  const replay = vi.spyOn(FightRunnerCtrl, 'replay').mockReturnValue();
  const fight = (stageId: number) => {
    say({ yueYaSpringFight: { gamerInfo: { stageId }, battle: { win: true } } });
    replay.mock.lastCall![2].onWin!();
    time.advance(400);
    PanelFightWinItemGet.instance()!.hide();
  };
  // Spring 1 is won, so the monster of the second stands there and the victory leads to the third.
  const panel = open(1);
  finger.tapOn(panel.btnFight);
  expect(requests.at(-1)).toBe('YueYaSpringFight');
  fight(2);
  expect([panel.c_tween.page, root.touchable]).toEqual(['yes', false]);
  // The limit that `updateOnWin` gives to the lock: by now touches count again at the latest,
  // whether or not the way is finished.
  time.advance(8000);
  expect(root.touchable).toBe(true);
  time.advance(60_000);
  expect([panel.c_tween.page, panel.tfLevel.text, root.touchable]).toEqual(['no', '第 3 泉', true]);
  // Both figures are seen again at their old places, though the way had carried them off to the
  // left.
  expect([panel.comAniScaleRole, panel.comAniScaleMonster].map(({ x, visible }) => [x, visible])).toEqual([
    [174, true],
    [580, true],
  ]);
  // The answer and an `update` come before the battle is left, as after a lost line. The fourth
  // monster already stands there, so `fight(3)` must find nothing to walk to and leave touches
  // free.
  say({ yueYaSpringFight: { gamerInfo: { stageId: 3 }, battle: { win: true } } });
  PanelYyq.instance()!.update();
  fight(3);
  expect([panel.c_tween.page, panel.tfLevel.text, root.touchable]).toEqual(['no', '第 4 泉', true]);
  // Behind the last spring there is no next one: no way begins, and the panel turns to its end
  // page.
  fight(Config.Data.YueYaQuanLevel.at(-1)!.id);
  expect([panel.c_end.page, panel.c_tween.page, root.touchable]).toEqual(['yes', 'no', true]);
});
