/*
 * Plays the contest through its real screens: say() delivers messages as the server would, finger
 * touches the screen, and the clock moves only when a test advances it. The tests then compare
 * requests, sent payloads, toasts and open screens. Helpers build cells and people and open either
 * the fighting board or the placing screen. All of them lean on the state that beforeEach sets up.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { Datas, runAccountChange, ServerTime, setLoginData } from '../../data';
import { storage } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { type KitObject, root } from '../../kit';
import { finger } from '../../kit/testing';
import type { ChessWarChessboardInfo, ChessWarFightChessboardInfo } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import type { UI_ComChessboard, UI_ComChessmen } from '../../ui/views/ChessWar';
import { PanelAlert } from '../../widgets/dialogs';
import { comeBack, play, say } from '../../widgets/testing';
import { FightRunnerCtrl } from '../fight/FightRunnerCtrl';
import { PanelChessWarAward } from './PanelChessWarAward';
import { PanelChessWarFight } from './PanelChessWarFight';
import { PanelChessWarMain } from './PanelChessWarMain';
import { PanelChessWarShow } from './PanelChessWarShow';
import { dots } from './rules';

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

// Each test starts in stage 3 with five attacks left. Datas.chessAllData is cleared, so nothing
// from an earlier test overrides the stage in the login data; tests that need another stage write
// it to Datas.allData.chessWarInfo.
beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('chessWar', 'fight', 'item', 'main'));
  Datas.setRoleBase({ id: 7 });
  Datas.chessAllData = undefined;
  const allinfo = { chessWarInfo: { isOpen: true, stage: 3, fightCount: 5 } };
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1190 } }, allinfo });
});

const long = LongTools.numberToLong;
/**
 * Gives the order of panelList, which need not tell what lies in front. Where that matters, the
 * tests also ask getTopPanelKey().
 */
const openScreens = () => PanelManager.panelList.filter(({ onStage }) => onStage).map(({ panelKey }) => panelKey);
const person = (id: number, power = 100) => ({ id, name: `侠客${id}`, realmId: 1190, power: long(power) });

/**
 * The player's guild is number 1 in the tests, so with 10 points against 30 it stands second.
 */
const scores = [
  { id: long(1), teamId: 1, name: '寒江盟', score: 10 },
  { id: long(2), teamId: 2, name: '听雨楼', score: 30 },
];
const free = (x: number, y: number, canAtk = true): ChessWarFightChessboardInfo => ({
  canAtk,
  chessboardInfo: { x, y, teamId: 2 },
});
const held = (x: number, y: number): ChessWarFightChessboardInfo => ({
  canAtk: true,
  chessboardInfo: { x, y, teamId: 2, userId: 9, roleInfo: person(9) },
});

/** The board, seen from close by. */
async function openBoard(personalScore: number, ...info: ChessWarFightChessboardInfo[]) {
  // The screen opens first and its data come afterwards, as an answer would. The board is switched
  // to the close view last, since a tap on the whole board does not attack.
  const { panel } = PanelChessWarFight.show();
  await say({ chessWarFightInfo: { info, scores, gangId: long(1), fightCount: 5, personalScore } });
  time.advance(400);
  panel.c_state_to_fight();
  return panel;
}

/**
 * Compares strictly, so test cells must name x and y even when they are 0. A place that got no
 * stone yields undefined despite the assertion.
 */
const stoneAt = ({ comStones }: UI_ComChessboard, x: number, y: number) =>
  (comStones.children as UI_ComChessmen[]).find(({ component: { cell } }) => cell.x === x && cell.y === y)!;

/**
 * Points are local to the anchor, so it is taken off the middle: with a width of 40 and an anchor
 * at 20 the local x is 0, with an anchor at 0 it is 20.
 */
const middleOf = (object: KitObject) => {
  const { x, y } = object._anchor;
  return object.toGlobal({ x: object.width / 2 - x, y: object.height / 2 - y });
};

test('what can be taken is attacked after a question; what others did meanwhile stays', async () => {
  const panel = await openBoard(20, free(10, 4), held(10, 5), free(10, 6, false));
  const board = panel.comChessboardView.comChessboard;
  // The 42.2 must match the distance between lines in board.ts. Ten units off stays below half of
  // that: for (10, 4) the point is (432, 158.8), which divides to about 10.24 and 3.76 and rounds
  // back to (10, 4).
  const tap = (x: number, y: number) => {
    const { pStart } = board;
    // Beside the middle is still the place.
    const beside = board.toGlobal({ x: pStart.x + x * 42.2 + 10, y: pStart.y + y * 42.2 - 10 });
    finger.tap(beside.x, beside.y);
    time.advance(400);
  };
  // This place has canAtk false: one toast, and no question.
  tap(10, 6);
  expect([toasts.length, shownPanel('PanelAlert')]).toEqual([1, undefined]);
  tap(10, 4);
  finger.tapOn(PanelAlert.instance()!.panel.body.btnYes);
  expect([requests.at(-1), sent.at(-1)]).toEqual(['ChessWarBattle', { x: 10, y: 4 }]);
  time.advance(400);
  // The attack on (10, 4) has no answer yet, so a second one does not even get its question.
  tap(10, 5);
  expect(shownPanel('PanelAlert')).toBeUndefined();

  // News of others opens (10, 6) for attack before the player's own answer arrives. The check
  // below expects both changes side by side, and (10, 5), which neither message names, as it was.
  await say({ chessWarNotifyBattle: { info: [free(10, 6)], scores } });
  const taken = { canAtk: false, chessboardInfo: { x: 10, y: 4, teamId: 2, clearEd: true } };
  await say({ chessWarBattle: { info: [taken], scores, personalScore: 30, fightCount: 4, winScore: 10, isWin: true } });
  const pages = [4, 5, 6].map((y) => stoneAt(board, 10, y).c_canFight.page);
  expect([pages, stoneAt(board, 10, 4).c_empty.page]).toEqual([['no', 'yes', 'yes'], 'yes']);
  // The new score and the attacks left have to reach the screen, and the count also the stored
  // contest data.
  expect([panel.tfCredits.text, panel.tfskill.text, Datas.allData.chessWarInfo?.fightCount]).toEqual(['30', '4', 4]);
  expect(openScreens()).toContain('PanelFightWinItemGet');
});

test('the whole board only leads closer; a cleared one shows its box', async () => {
  const panel = await openBoard(20, free(10, 4));
  const { comChessboard } = panel.comChessboardView;
  panel.c_state_to_all();
  finger.tapOn(stoneAt(comChessboard, 10, 4));
  expect([panel.c_state.page, shownPanel('PanelAlert')]).toEqual(['fight', undefined]);

  panel.c_state_to_all();
  // Arrives while the whole board is in view; the box is tapped only after coming closer.
  await say({ chessWarNotifyBattle: { isAllClear: true } });
  panel.c_state_to_fight();
  finger.tapOn(comChessboard.btnQiHe);
  expect([requests.at(-1), toasts]).toEqual(['ChessWarEmptyBattle', []]);
  // Whoever has left the board by then reads what was in it.
  PanelManager.disposePanelByKey('PanelChessWarFight');
  await say({ chessWarEmptyBattle: { isWin: true, rewards: [{ items: [{ tplId: 4010010, count: long(5) }] }] } });
  expect(openScreens()).toContain('PanelItemGet');
});

test('battles are passed over from 200 points on', async () => {
  const key = 'chessWar__7_isSelected';
  storage.set(key, '1');
  // One point short of the limit: the choice stored as '1' is taken back on opening, and a tap
  // brings only the toast.
  const { btnSkip } = await openBoard(199, free(10, 4));
  expect([btnSkip.selected, storage.get(key)]).toEqual([false, '0']);
  finger.tapOn(btnSkip);
  expect([btnSkip.selected, storage.get(key), toasts]).toEqual([false, '0', ['积分达到200解锁']]);
  await say({ chessWarBattle: { personalScore: 200 } });
  time.advance(400);
  // The answer to the battle has opened this win screen; it is removed before the button is tapped
  // again.
  PanelManager.disposePanelByKey('PanelFightWinItemGet');
  finger.tapOn(btnSkip);
  expect([btnSkip.selected, storage.get(key)]).toEqual([true, '1']);
});

test('a battle is seen to its end, also when the round ends before it', async () => {
  // The replay is replaced by a stub, so no fight is played. The tests end it themselves by
  // calling onLose from the third argument of the last call.
  const replay = vi.spyOn(FightRunnerCtrl, 'replay').mockReturnValue();
  const panel = await openBoard(250, held(10, 5));
  const lose = async () => {
    await say({ chessWarBattle: { battle: { win: false }, winScore: 5, personalScore: 255 } });
    time.advance(400);
  };
  await lose();
  replay.mock.lastCall![2].onLose!();
  time.advance(400);
  expect(openScreens()).toEqual(['PanelChessWarFight', 'PanelFightResFailGet']);
  PanelManager.hidePanelByKey('PanelFightResFailGet');

  // With skipping on, the defeat shows at once and the count of replays stays at 1. The second tap
  // further down turns skipping off again.
  finger.tapOn(panel.btnSkip);
  await lose();
  expect([openScreens(), replay.mock.calls.length]).toEqual([['PanelChessWarFight', 'PanelFightResFailGet'], 1]);
  PanelManager.hidePanelByKey('PanelFightResFailGet');

  finger.tapOn(panel.btnSkip);
  await lose();
  // As the stub opens nothing, the fight screen is opened by hand. While it is up, the end of the
  // round must not put another screen on the stage.
  openPanel('PanelFightMain');
  await say({ notifyChessWar: { stageId: 4 } });
  expect(openScreens()).toEqual(['PanelFightMain']);
  await say({ chessWarNotifyStageScoreInfo: { stage: 1 } });
  replay.mock.lastCall![2].onLose!();
  time.advance(400);
  PanelManager.hidePanelByKey('PanelFightMain');
  PanelManager.hidePanelByKey('PanelFightResFailGet');
  time.advance(400);
  // The main screen and the round's result wait until the fight and its defeat screen are gone;
  // the result must then lie in front.
  expect(openScreens()).toEqual(['PanelChessWarResult', 'PanelChessWarMain']);
  expect(PanelManager.getTopPanelKey()).toBe('PanelChessWarResult');
});

test('a corner shows its guild as soon as that is known, and that nobody is there', async () => {
  const { comChessboard } = PanelChessWarFight.show().panel.comChessboardView;
  time.advance(400);
  const { comTeamName1, comTeamName2, comTeamName3 } = comChessboard;
  const seen = () => [comTeamName1, comTeamName2, comTeamName3].map((it) => it.visible && it.c_rank.page);
  expect(seen()).toEqual([false, false, false]);
  await say({ chessWarFightInfo: { scores, gangId: long(1) } });
  // By score guild 2 (30) is first and guild 1 (10) second; corner 3 has no guild in scores and
  // shows 'empty'. Before the message, all three labels were hidden.
  expect(seen()).toEqual(['two', 'one', 'empty']);
});

test('until the next attacks minutes are counted, however many', async () => {
  const panel = await openBoard(0);
  const left = async (seconds: number) => {
    await say({ chessWarNotifyFightCount: { nextResetTime: long(ServerTime.getServerTime() + seconds) } });
    return panel.c_time_is_yes && panel.tfTime.text;
  };
  // 3725 seconds are 62 minutes and 5 seconds, with no change to hours. Zero still shows a clock,
  // while a time already past hides it.
  expect([await left(3725), await left(0), await left(-1)]).toEqual(['62:05', '00:00', false]);
});

/**
 * Without an id this is a place of the own corner that nobody holds: userId 0 and no roleInfo.
 */
const own = (x: number, y: number, id = 0): ChessWarChessboardInfo => ({
  x,
  y,
  teamId: 1,
  userId: id,
  roleInfo: id ? person(id) : undefined,
});

/** Member 11 has no place yet, 12 stands at (3, 3). */
async function openArraying() {
  // Members are placed in stage 2, so the stage from beforeEach is overwritten before the main
  // screen opens. The message with the arraying then brings up the placing screen.
  Datas.allData.chessWarInfo!.stage = 2;
  PanelChessWarMain.show();
  time.advance(400);
  const roleInfo = [
    { roleInfo: person(12, 900), isPut: true },
    { roleInfo: person(11, 500), isPut: false },
  ];
  const chessboardInfo = [own(3, 3, 12), own(4, 3), own(5, 3)];
  await say({ chessWarArrayingInfo: { info: { roleInfo, chessboardInfo, teamId: 1, gangName: '寒江盟' } } });
  time.advance(400);
  const { panel } = shownPanel('PanelChessWarPrepare')!;
  return { panel, board: panel.comChessboard.comChessboard };
}

/** A finger goes there in small steps; who is carried hangs 50 above it. */
function draw(from: { x: number; y: number }, to: { x: number; y: number }, end: 'up' | 'cancel' = 'up') {
  // The finger ends 50 below the target because the carried stone hangs that far above it. The way
  // is cut into 40 steps since the screen decides between scrolling and carrying from the distance
  // covered so far.
  finger.down(from.x, from.y);
  for (let i = 1; i <= 40; i++)
    finger.move(from.x + ((to.x - from.x) * i) / 40, from.y + ((to.y + 50 - from.y) * i) / 40);
  if (end === 'up') finger.up(to.x, to.y + 50);
  else root._touch.cancel();
  // Empties the list, so the next call returns only its own requests. Each is paired with the last
  // payload sent, which fits as long as a gesture sends at most one.
  return requests.splice(0).map((request) => [request, sent.at(-1)]);
}

test('members are drawn onto places, to others, and back into the list', async () => {
  const { panel, board } = await openArraying();
  // The first row is member 11: those without a place are sorted before the others, though 12 has
  // more power.
  const [first] = panel.list.rows() as KitObject[];
  const member = middleOf(first);
  const place = (x: number) => middleOf(stoneAt(board, x, 3));
  requests.length = 0;

  expect(draw(member, place(4))).toEqual([['ChessWarArraying', { x: 4, y: 3, userId: 11, operationType: 1 }]]);
  // Who stands where is open until the answer.
  expect(draw(place(3), member)).toEqual([]);
  await say({ chessWarArraying: {} });
  expect(draw(place(3), member)).toEqual([['ChessWarArraying', { x: 3, y: 3, userId: 0, operationType: 2 }]]);
  await say({ chessWarArraying: {} });
  // The neighbour is within reach, too.
  const beside = { x: place(5).x - 25, y: place(5).y };
  const exchange = { startX: 3, startY: 3, endX: 5, endY: 3 };
  expect(draw(place(3), beside)).toEqual([['ChessWarArrayingExchange', exchange]]);
  await say({ chessWarArrayingExchange: {} });
  // Put back where he stood, he learns from the server whether he may be moved at all.
  expect(draw(place(3), place(3))).toEqual([['ChessWarArrayingExchange', { ...exchange, endX: 3 }]]);

  // Three gestures that send nothing: a cancelled one, a swipe and a pull at an empty place. The
  // swipe goes 10 aside and 2.5 up per step, so at step 3 it is 30 aside, past the 20 for
  // scrolling, while 7.5 up is still under the 10 that would lift somebody out.
  const nothing = [
    draw(member, place(4), 'cancel'),
    draw(member, { x: member.x + 400, y: member.y - 150 }),
    draw(place(4), place(5)),
  ];
  expect(nothing.flat()).toEqual([]);
});

test('who is refused because others have placed somebody meanwhile sees the board as it is now', async () => {
  const { panel, board } = await openArraying();
  await say({ chessWarInfo: {} });
  draw(middleOf(panel.list.rows()[0] as KitObject), middleOf(stoneAt(board, 4, 3)));
  await say({ error: 839 });
  // draw() has emptied the list, so the one request left is the one for a fresh board, sent after
  // the refusal.
  expect([toasts.length, requests]).toEqual([1, ['ChessWarArrayingInfo']]);
});

test('others move whom the player carries: he takes him from his new place, or reads that something has changed', async () => {
  const { panel, board } = await openArraying();
  const place = (x: number) => middleOf(stoneAt(board, x, 3));
  const list = middleOf(panel.list.rows()[0] as KitObject);
  const moved = { chessWarArraying: { chessboardInfo: [own(3, 3), own(4, 3, 12)] } };
  requests.length = 0;

  const start = place(3);
  finger.down(start.x, start.y);
  // Twenty units each way are past the pull of 10, so this counts as a real move before the news
  // arrives.
  finger.move(start.x + 20, start.y + 20);
  await say(moved);
  for (let i = 1; i <= 40; i++)
    finger.move(start.x + ((list.x - start.x) * i) / 40, start.y + ((list.y + 50 - start.y) * i) / 40);
  finger.up(list.x, list.y + 50);
  // He was picked up at (3, 3), but the news has put him at (4, 3), and the request must name that
  // place. Only the fields that matter here are compared.
  expect([requests.splice(0), sent.at(-1)]).toMatchObject([['ChessWarArraying'], { x: 4, y: 3, operationType: 2 }]);
  await say({ chessWarArraying: { chessboardInfo: [own(4, 3)] } });
  // After the removal nobody holds him any more, which is what was wanted, so there is no toast.
  expect(toasts).toEqual([]);

  await say({ chessWarArraying: { chessboardInfo: [own(3, 3, 12)] } });
  draw(place(3), place(5));
  // The exchange from (3, 3) to (5, 3) is already sent when the news puts him at (4, 3). After the
  // answer he stands on neither of the two places, and the player is told that something has
  // changed.
  await say(moved);
  await say({ chessWarArrayingExchange: { chessboardInfo: [own(3, 3), own(5, 3)] } });
  expect(toasts).toHaveLength(1);
});

test('what a round has brought stays in sight when it ends', async () => {
  await openBoard(20, free(10, 4));
  await say({ chessWarBattle: { winScore: 10, personalScore: 30 } });
  time.advance(400);
  await say({ notifyChessWar: { stageId: 4 } });
  time.advance(400);
  // The main screen replaces the board, but the win screen stays and keeps the front.
  expect([openScreens(), PanelManager.getTopPanelKey()]).toEqual([
    ['PanelFightWinItemGet', 'PanelChessWarMain'],
    'PanelFightWinItemGet',
  ]);
});

test('each end of a stage leads on with a word', async () => {
  await openBoard(0, free(10, 4));
  // Leaves a question open, and the ranking is opened as well, to show that the end of the round
  // clears both away.
  finger.tapOn(stoneAt(PanelChessWarFight.instance()!.panel.comChessboardView.comChessboard, 10, 4));
  openPanel('PanelChessWarRank');
  await say({ notifyChessWar: { stageId: 4 } });
  time.advance(400);
  expect([openScreens(), toasts.length]).toEqual([['PanelChessWarMain'], 1]);

  await openArraying();
  await say({ notifyChessWar: { stageId: 5 } });
  time.advance(400);
  expect([openScreens(), toasts.at(-1)]).toEqual([['PanelChessWarMain'], '布子时辰已过，棋局将开']);
  await say({ chessWarStageTimeInfo: { stage5: { stageId: 5 }, stage7: { stageId: 7 } } });
  await say({ notifyChessWar: { stageId: 7 } });
  const rounds = PanelChessWarShow.instance()!.panel.body.list.rows();
  // Only two rounds are known, so there are two rows. The screen is already open when stage 7
  // begins, and the mark has to be on the second row.
  expect(rounds.map(({ c_state }) => c_state.page)).toEqual(['no', 'yes']);
  // News without a stage closes everything. The total is then four toasts for four changes; the
  // start of stage 1 adds none.
  await say({ notifyChessWar: {} });
  expect([openScreens(), toasts.length]).toEqual([[], 4]);
  await say({ notifyChessWar: { stageId: 1 } });
  expect([openScreens(), toasts.length]).toEqual([[], 4]);
});

test('when the line comes back, the board is asked for again, or the player is led back', async () => {
  await openBoard(0, free(10, 4));
  requests.length = 0;
  comeBack();
  expect([requests.includes('ChessWarFightInfo'), openScreens()]).toEqual([true, ['PanelChessWarFight']]);
  // The stage is changed without any message, as if the news had been missed while the line was
  // down. Coming back must then lead to the main screen and not ask for the board.
  Datas.allData.chessWarInfo!.stage = 4;
  requests.length = 0;
  comeBack();
  time.advance(400);
  expect([requests.includes('ChessWarFightInfo'), openScreens()]).toEqual([false, ['PanelChessWarMain']]);
});

test('a new day that ends the round asks for nothing more on the board', async () => {
  await openBoard(0, free(10, 4));
  // The stage ends one second from now, so an answer about the board would come too late to be of
  // use.
  Datas.chessAllData = { applicationEndTime: long(ServerTime.getServerTime() + 1) };
  requests.length = 0;
  PanelManager.lookAgain();
  expect(requests).toEqual([]);
});

test('whoever logs in anew is not led back to a board of another stage', async () => {
  await openBoard(0, free(10, 4));
  runAccountChange(true);
  setLoginData({ role: { base: { id: 7 } }, allinfo: { chessWarInfo: { isOpen: true, stage: 4 } } });
  comeBack();
  time.advance(400);
  // The new login is in stage 4 while the board belonged to stage 3: no screen opens, and no toast
  // explains it.
  expect([openScreens(), toasts]).toEqual([[], []]);
});

test('prizes are taken at the end, one for the player and one for his guild', async () => {
  const { panel } = PanelChessWarAward.show();
  time.advance(400);
  const claim = panel.body.comAwardRank;
  const pages = () => `${claim.c_state.page} ${claim.c_get.page}`;
  const stand = async (stage: number, isJoin = true) => {
    await say({ chessWarInfo: { stage, isJoin } });
    await say({ chessWarMyRankInfo: { myRank: { rank: 2, score: long(80) }, myGangRank: { rank: 1 }, duty: 3 } });
    return pages();
  };
  // Nothing can be taken in stage 7. In stage 8 a member finds the prize open, while somebody who
  // does not take part gets the same pages as one who has already taken it.
  expect([await stand(7), await stand(8), await stand(8, false)]).toEqual(['got no', 'get no', 'get yes']);
  await stand(8);
  panel.body.c_tab_to_faction();
  expect(pages()).toBe('got no');
  panel.body.c_tab_to_one();
  finger.tapOn(claim.btnGat);
  expect(sent.at(-1)).toEqual({ awardType: 1 });
  await say({ chessWarAward: { awardType: 1 } });
  // The answer, not the tap, marks the prize as taken, both on the screen and in the stored
  // record.
  expect([pages(), Datas.allData.chessWarInfo?.personalRecord]).toEqual(['get yes', true]);

  // Places without points win nothing, and no dot calls there.
  await say({ notifyChessWar: { stageId: 1 } });
  await say({ notifyChessWar: { stageId: 8 } });
  await say({ chessWarInfo: { stage: 8, isJoin: true } });
  const before = dots.award();
  await say({ chessWarMyRankInfo: { myGangRank: { rank: 1 } } });
  // The dot calls while the player's own place is unknown, and goes out once the ranking arrives
  // without one for him.
  expect([before, dots.award()]).toEqual([true, false]);
});
