/*
 * Plays the South Gate screens with a simulated finger, clock and server. A test logs in with the
 * records it needs, opens panels, lets time pass, and then either touches something or delivers a
 * message with say. The results are read from the open panels, from the toasts and from requests
 * and sent, which hold what the game asked of the server. Nothing is answered by itself, so a
 * request stays pending until a test says the reply.
 */
import { beforeEach, expect, test } from 'vitest';
import { Datas, runAccountChange, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import type { KitObject } from '../../kit';
import { finger } from '../../kit/testing';
import type { AllInfoDTO } from '../../proto';
import { openPanel, type PanelKey, PanelManager, shownPanel } from '../../ui';
import { comeBack, play, say } from '../../widgets/testing';
import { goodsForFight } from './goods';

const [common, rare, best] = [4080001, 4080002, 4080003];

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

// Runs before each test, so that every one starts with its own clock and empty lists of requests
// and toasts.
beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('southGate', 'crickets', 'main'));
});

/**
 * The spread comes last, so a test may replace the crickets too.
 */
const login = (allinfo: AllInfoDTO) =>
  setLoginData({ role: { base: { id: 7, level: 60, realmId: 1070 } }, allinfo: { userCricketInfo, ...allinfo } });
/**
 * Chosen to try each step of the sorting: best wins by quality 4 despite level 1, while common and
 * rare tie in both and the higher id puts rare first. The last has the highest quality and must
 * still not show up.
 */
const userCricketInfo = [
  { cricketId: common, quality: 1, level: 9 },
  { cricketId: rare, quality: 1, level: 9 },
  { cricketId: best, quality: 4, level: 1 },
  // Of a later version.
  { cricketId: 999, quality: 5, level: 9 },
];

function openLineup(type: 'NanMen' | 'BoXi') {
  openPanel('PanelReady', (lineup) => lineup.setReadyForType(type));
  time.advance(400);
  const { panel } = shownPanel('PanelReady')!;
  // Pairs of cricket and mark, in the order in which the tray shows them.
  const tray = () => panel.list.rows().map(({ component, c_ready }) => [component._cricketID, c_ready.page]);
  return { panel, tray };
}

const middleOf = (object: KitObject) => object.toGlobal({ x: object.width / 2, y: object.height / 2 });

/** What is dragged hangs above the finger. */
function drag(from: KitObject, to: KitObject) {
  const [start, end] = [middleOf(from), middleOf(to)];
  finger.down(start.x, start.y);
  // Fifteen straight up is more than the pull of 10 and has no sway, so a jar leaves the tray. A
  // jar on a place is already held from the touch down.
  finger.move(start.x, start.y - 15);
  // The drop is judged 50 above the finger, so the finger ends 50 below the middle of the target.
  finger.move(end.x, end.y + 50);
  finger.up(end.x, end.y + 50);
}

test('crickets are drawn onto their places, from one to another, and back; the last one stays', async () => {
  login({ cricketArrayingList: { arrayingList: [{ cricketId: common, position: 1 }] } });
  const { panel, tray } = openLineup('NanMen');
  const { list, comReady1, comReady2, comReady3, btnStart } = panel;
  // The one in the line-up leads although best has the higher quality; the other two follow by
  // quality.
  expect(tray()).toEqual([
    [common, 'yes'],
    [best, 'no'],
    [rare, 'no'],
  ]);
  // Neither drag may send anything: the only cricket in the line-up cannot go back to the tray,
  // and the second ends on the place it came from.
  drag(comReady1, list);
  drag(comReady1, comReady1);
  expect(requests).toEqual([]);

  // The second row of the tray is best.
  drag(list.childAt(1)!, comReady2);
  expect([requests, sent]).toMatchObject([['CricketSouthGateArraying'], [{ cricketId: best, position: 2 }]]);
  const arrayingList = [
    { cricketId: common, position: 1 },
    { cricketId: best, position: 2 },
  ];
  // The panel shows the new cricket only after this answer, since a drop sends a request and
  // leaves the stored line-up alone.
  await say({ cricketSouthGateArraying: { arrayingInfo: { arrayingList } } });
  expect(comReady2.component._cricketID).toBe(best);
  drag(comReady2, comReady3);
  expect(sent.at(-1)).toMatchObject({ cricketId: best, position: 3 });
  // Now the line-up holds two, so one may leave; position 0 stands for the tray.
  drag(comReady1, list);
  expect(sent.at(-1)).toEqual({ cricketId: common, position: 0 });
  finger.tapOn(btnStart);
  expect(shownPanel('PanelReady')).toBeUndefined();
});

test('each contest has its own line-up, which needs somebody', () => {
  login({
    cricketArrayingList: { arrayingList: [{ cricketId: common, position: 1 }] },
    cricketGamblingPlayerInfo: { cricketArrayingList: {} },
  });
  // The line-up of the other contest is filled, and none of it may show here.
  const { panel, tray } = openLineup('BoXi');
  expect(tray().map(([, chosen]) => chosen)).toEqual(['no', 'no', 'no']);
  finger.tapOn(panel.btnStart);
  // One toast, and the panel stays open because its line-up is empty.
  expect([toasts.length, !!shownPanel('PanelReady')]).toEqual([1, true]);
  // With nobody chosen, quality alone puts best in the first row.
  drag(panel.list.childAt(0)!, panel.comReady1);
  expect([requests, sent]).toMatchObject([['CricketGamblingArraying'], [{ cricketId: best, position: 1 }]]);
});

test('a touch that is lost leaves nothing behind', () => {
  login({});
  const { panel } = openLineup('NanMen');
  const { length } = panel.children;
  const { x, y } = middleOf(panel.list.childAt(0)!);
  finger.down(x, y);
  finger.move(x, y - 15);
  expect(panel.children).toHaveLength(length + 1);
  // A second touch down without a release in between cancels the first, and the jar that hung at
  // the finger must go with it.
  finger.down(x, y);
  expect(panel.children).toHaveLength(length);
});

// Each row gives a name, the screen open at first, the news about the stage and the panels that
// remain. PanelReady lies on top in all of them and must close when the stage changes.
test.each<[string, PanelKey, { stage?: number; isJoin?: boolean }, PanelKey[]]>([
  ['who takes part fights when the season begins', 'PanelCuzhiNanMain', { stage: 3, isJoin: true }, ['PanelNanFight']],
  ['others look on', 'PanelCuzhiNanMain', { stage: 3 }, ['PanelCuzhiNanMain']],
  ['the season ends', 'PanelNanFight', { stage: 4, isJoin: true }, ['PanelCuzhiNanMain']],
  ['all is over', 'PanelNanFight', {}, []],
  ['who is elsewhere stays there', 'PanelMain', { stage: 3, isJoin: true }, ['PanelMain']],
])('%s', async (_, screen, news, after) => {
  const isFighting = screen === 'PanelNanFight';
  // Starts one stage before the season, or in it for those who fight, so that the news always
  // brings a different stage.
  login({ cricketServerSouthGateInfo: { isOpen: true, stage: isFighting ? 3 : 2, isJoin: true } });
  openPanel(screen);
  openPanel('PanelReady');
  time.advance(400);
  // Without a stage in the row the tournament is closed.
  await say({ cricketSouthGateNotifyServerInfo: { cricketServerSouthGateInfo: { isOpen: !!news.stage, ...news } } });
  time.advance(400);
  expect(PanelManager.panelList.map(({ panelKey }) => panelKey)).toEqual(after);
  // The news replaces the record whole, so where it has no stage the old 3 must not survive.
  expect(Datas.allData.cricketServerSouthGateInfo?.stage).toBe(news.stage);
});

test('what the player looks at when the stage changes stays in sight', async () => {
  login({ cricketServerSouthGateInfo: { isOpen: true, stage: 3, isJoin: true } });
  for (const screen of ['PanelNanFight', 'PanelItemFrom'] as const) openPanel(screen);
  time.advance(400);
  await say({
    cricketSouthGateNotifyServerInfo: { cricketServerSouthGateInfo: { isOpen: true, stage: 4, isJoin: true } },
  });
  time.advance(400);
  // The screen beneath has changed to that of stage 4, but PanelItemFrom does not belong to the
  // tournament and stays on top.
  expect([PanelManager.getTopPanelKey(), !!shownPanel('PanelCuzhiNanMain')]).toEqual(['PanelItemFrom', true]);
});

test('a fight is seen, also by who has left before the answer came', async () => {
  // Started again with the cricketFight feature, because the listener shows a fight through
  // calls.cricketFight and skips it where that is not set. The clock is the new one.
  const { time } = await play('southGate', 'cricketFight');
  login({ cricketServerSouthGateInfo: { isOpen: true, stage: 3, isJoin: true } });
  // No panel of the tournament is open when the reply arrives.
  await say({ cricketSouthGateFight: { fightInfo: { atkIsWin: true }, score: 5 } });
  time.advance(400);
  expect(PanelManager.getTopPanelKey()).toBe('PanelFightCuZhi');
});

test('the season has begun while the line was down: what was opened before it closes', async () => {
  login({ cricketServerSouthGateInfo: { isOpen: true, stage: 2, isJoin: true } });
  openPanel('PanelCuzhiNanMain');
  openPanel('PanelReady');
  await say({});
  // The new stage comes with the login data and not as news, so only the check after the
  // reconnection can notice it.
  login({ cricketServerSouthGateInfo: { isOpen: true, stage: 3, isJoin: true } });
  comeBack();
  time.advance(400);
  expect(PanelManager.panelList.map(({ panelKey }) => panelKey)).toEqual(['PanelNanFight']);
});

test('the next player finds nothing of the tournament of the last one', () => {
  login({ cricketServerSouthGateInfo: { isOpen: true, stage: 3, isJoin: true } });
  for (const screen of ['PanelNanFight', 'PanelCuzhiNanRuanke'] as const) openPanel(screen);
  time.advance(400);
  runAccountChange(true);
  expect(PanelManager.panelList).toEqual([]);
});

test('opponents do not change while one of them is challenged, and nobody is challenged while they change', async () => {
  // Both counts are above zero, so either button would send its request if the other were not
  // pending.
  const matchUserInfo = [{ info: { id: 11 } }, { info: { id: 12 } }];
  login({
    cricketServerSouthGateInfo: { isOpen: true, stage: 3, isJoin: true },
    cricketUserSouthGateInfo: { fightTime: 5, refreshTime: 5 },
    cricketSouthGateMatchInfo: { matchUserInfo },
  });
  openPanel('PanelNanFight');
  time.advance(400);
  const { btnRefresh, list } = shownPanel('PanelNanFight')!.panel;
  const tap = (button: KitObject) => {
    time.advance(400);
    finger.tapOn(button);
  };
  tap(btnRefresh);
  // The refresh has no answer yet, so this tap must send nothing.
  tap(list.rows()[0].btnFight);
  expect(requests).toEqual(['CricketSouthGateRefreshMatch']);
  await say({ cricketSouthGateRefreshMatch: { cricketSouthGateMatchInfo: { matchUserInfo } } });
  tap(list.rows()[0].btnFight);
  // The same the other way round: the fight is still unanswered and holds the refresh back.
  tap(btnRefresh);
  expect(requests).toEqual(['CricketSouthGateRefreshMatch', 'CricketSouthGateFight']);
});

test('what is new at the gate shows in what is open; who can buy no fight more is not asked to', async () => {
  const { id, limitNum } = goodsForFight();
  const cricketServerSouthGateInfo = { isOpen: true, stage: 3, isJoin: true };
  login({ cricketServerSouthGateInfo, cricketSouthGateMatchInfo: { matchUserInfo: [{ info: { id: 11 } }] } });
  // Exactly as many bought as the limit allows, which already counts as sold out.
  Datas.setShopInfo([{ key: id, val: limitNum }]);
  openPanel('PanelNanFight');
  time.advance(400);
  const { btnAdd, list, tfScore } = shownPanel('PanelNanFight')!.panel;
  // The login has no fightTime, so the opponent's button also takes the way through the shop.
  for (const button of [btnAdd, list.rows()[0].btnFight]) {
    finger.tapOn(button);
    time.advance(400);
  }
  // One toast for each button, no request and no alert.
  expect([toasts.length, requests, shownPanel('PanelAlert')]).toEqual([2, [], undefined]);
  openPanel('PanelNanLogs');
  await say({ cricketSouthGateFightRecord: {} });
  // The stage stays 3, so nothing closes: the open logs ask a second time, and the new score
  // reaches the screen below them.
  await say({
    cricketSouthGateNotifyServerInfo: { cricketServerSouthGateInfo, cricketSouthGateMatchInfo: { myScore: 6 } },
  });
  expect([requests, tfScore.text]).toEqual([['CricketSouthGateFightRecord', 'CricketSouthGateFightRecord'], '6']);
});
