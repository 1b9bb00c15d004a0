/*
 * Plays the Martial Arena and the Hero Ring from outside: say feeds in what the server would send,
 * finger taps, and the results are read from the views, the stores and the recorded requests,
 * bodies and toasts. Tests that need a player go through begin, directly or by way of meetRivals
 * or enterRing, which make him id 7 and empty the records before the test acts. Time is moved by
 * hand, so a screen gets its opening time from viewOf before its view is read. Replays are not
 * run: their arguments are kept in battles, and a test calls onWin or onLose itself to go on to
 * the result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataGuide, Datas, ServerTime, setLoginData } from '../../data';
import { clock } from '../../engine';
import type { HandClock } from '../../engine/testing';
import type { Component } from '../../kit';
import { finger } from '../../kit/testing';
import { type HeroDTO, ProtoData, type RankDataDTO } from '../../proto';
import { type BasePanel, PanelManager } from '../../ui';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { play, say } from '../../widgets/testing';
import { FightRunnerCtrl } from '../fight/FightRunnerCtrl';
import { PanelFightRstFail } from '../fight/PanelFightRstFail';
import { hasYxlCjjl } from './calls';
import { ladder } from './ladder';
import { PanelWeekDayAward } from './PanelWeekDayAward';
import { PanelYwt } from './PanelYwt';
import { PanelYwtChallenge } from './PanelYwtChallenge';
import { PanelYwtLogs, timeOf } from './PanelYwtLogs';
import { PanelYwtRst } from './PanelYwtRst';
import { PanelYxl } from './PanelYxl';
import { PanelYxlFightWin } from './PanelYxlFightWin';
import { PanelYxlLogs } from './PanelYxlLogs';
import { PanelYxlWeekDayAwardAchieve } from './PanelYxlWeekDayAwardAchieve';

const long = LongTools.numberToLong;
const [arenaToken, ringToken, silver] = [4020220, 4020270, 4010010];
const skin = { base: 1 };

let time: HandClock;
let requests: string[];
/**
 * The bodies that went with the requests; a test that empties only the names has to empty these
 * itself.
 */
let sent: object[];
let toasts: string[];
/** The battles that were handed to the replay. */
let battles: Parameters<typeof FightRunnerCtrl.replay>[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('ladders', 'fight', 'item', 'shop', 'main'));
  battles = [];
  // These tips land in the same list as the other toasts, so a refusal counts as one whichever way
  // it is shown.
  vi.spyOn(ComTipsCtrl, 'show').mockImplementation((text) => void toasts.push(text));
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('');
  // What is kept per battle is the whole argument list: the battle, a number for the kind of
  // fight, and the callbacks for its end.
  vi.spyOn(FightRunnerCtrl, 'replay').mockImplementation((...battle) => void battles.push(battle));
  // The store is one instance for the whole run: replies kept from the test before would otherwise
  // fill the screens of the next.
  for (const slot of ['arenaRank', 'arenaTargets', 'arenaLog', 'heroTargets', 'heroLog'] as const)
    ProtoData.instance[slot] = undefined;
});
// Some tests also spy on the clock or the weekday; left in place, those would bend the time of the
// tests that follow.
afterEach(() => vi.restoreAllMocks());

/**
 * Logs the player in with just these items and this Hero Ring record. Items are given as id to
 * count and turned into the list of the login message, with counts as Long.
 */
function begin(items: Record<number, number> = {}, hero: HeroDTO = {}) {
  Datas.setRoleBase({ id: 7 });
  const owned = Object.entries(items).map(([id, count]) => ({ tplId: Number(id), count: long(count) }));
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1100 } }, allinfo: { items: owned, hero } });
  // Emptied in place, since these are the very arrays in which play records; a new array here
  // would stay empty.
  requests.length = sent.length = 0;
}

/** The view of a screen that has just opened. */
function viewOf<V extends Component>(screen: BasePanel<V> | null) {
  // The hand clock stands still by itself, so the opening has to be given its 600 ms here.
  time.advance(600);
  // A screen that did not open is null and makes the test fail at this spot.
  return screen!.panel;
}

// The Martial Arena

const rivals: RankDataDTO[] = [
  { id: 21, score: long(1150), info: { id: 21, name: '{a}[b]', skin, power: long(9000) } },
  { id: 22, score: long(1151), info: { id: 22, name: '乙', skin } },
  { id: 11015, score: long(1201), info: { id: 11015, name: '听雨刀客' } },
];

/**
 * Brings the player from the hall to his opponents. The hall has to be open first, because the
 * targets open the list of opponents only over it. His own score is 1100, so the rivals are 50, 51
 * and 101 points ahead.
 */
function meetRivals(items?: Record<number, number>) {
  begin(items);
  PanelYwt.show();
  say({ arenaRank: { score: long(1100), rank: 9, datas: rivals } });
  time.advance(600);
  say({ arenaTargets: { targets: rivals } });
  const panel = viewOf(PanelYwtChallenge.instance());
  // What opening the two screens asked for is dropped, so a test sees only the requests of its own
  // taps.
  requests.length = sent.length = 0;
  return panel;
}

test('opponents say how far ahead they are; one at a time is challenged, and only with a token', async () => {
  const { list } = meetRivals().body;
  const cards = list.rows();
  // The lead picks the colour: 1150 - 1100 = 50 is still green, 51 is already blue, 101 is purple.
  // The first name holds brackets that a template or markup would swallow, and must come out as it
  // is.
  expect(cards.map(({ tfName, c_number }) => [tfName.text, c_number.page])).toEqual([
    ['{a}[b]', 'green'],
    ['乙', 'blue'],
    ['听雨刀客', 'purple'],
  ]);
  finger.tapOn(cards[2].comHead);
  finger.tapOn(cards[0].btnFight);
  // The player holds no token yet: neither tap sends a request, and one toast is all that comes.
  expect([requests, toasts.length]).toEqual([[], 1]);

  // Two tokens, so that the later taps are not turned down for want of one but because the first
  // challenge is still unanswered.
  say({ notifyItem: { items: [{ tplId: arenaToken, count: long(2) }] } });
  PanelManager.hidePanelByKey('PanelItemFrom');
  finger.tapOn(cards[0].btnFight);
  finger.tapOn(cards[0].btnFight);
  finger.tapOn(cards[1].btnFight);
  // Three taps on two cards leave a single request, and it names the rival by his id.
  expect([requests, sent]).toEqual([['ArenaAttack'], [expect.objectContaining({ targetId: 21 })]]);
  // A refusal has to free the list again and fetch the opponents anew. It is awaited so that
  // whoever asked has gone on before the check.
  await say({ error: 700 });
  expect([list.touchable, requests.at(-1)]).toEqual([true, 'ArenaTargets']);
});

test('a duel changes both scores; the list and the ranking are new when the player comes back', () => {
  meetRivals();
  const fighters = { attacker: { name: '我', skin }, defender: { name: '客', monsterId: 11015 } };
  // The two sides change by different amounts: 8 is shown as +8 for the player, 12 as -12 for his
  // opponent, though both come as positive numbers.
  const reply = { gainScore: 8, myScoreBefore: 1100, targetReduceScore: 12, targetScoreBefore: 1201 };
  const rewards = [{ tplId: silver, count: long(5000) }];
  // The reply to a duel also carries the new opponents, here one instead of three, and the new
  // ranking.
  const news = { targets: rivals.slice(0, 1), datas: rivals, rank: 3, score: long(1108) };
  say({ arenaAttack: { battle: { win: true, ...fighters }, ...reply, rewards, ...news } });
  const [[, colours, { onWin }]] = battles;
  // The ranking is stored as soon as the reply comes, before the replay has ended.
  expect([colours, ProtoData.instance.arenaRank]).toMatchObject([6, { rank: 3 }]);
  onWin!();
  const { body } = viewOf(PanelYwtRst.instance());
  const scores = () =>
    [body.tfValueLeft, body.tfValueRight].map((each) => [each.tfValueChange.text, each.c_state.page]);
  expect([scores(), body.c_state.page, body.listReward.numItems]).toEqual([
    [
      ['+8', 'yes'],
      ['-12', 'no'],
    ],
    'yes',
    1,
  ]);
  // A tap on a reward belongs to the item and must not close the result as a tap elsewhere does.
  finger.tapOn(body.listReward.rows()[0]);
  expect(PanelYwtRst.instance()).toBeTruthy();
  PanelYwtRst.hide();
  // One row, from the targets that came with the duel; no further answer was needed.
  expect(PanelYwtChallenge.instance()!.panel.body.list.numItems).toBe(1);

  // No win, no scores and no rewards in the reply: the result must still open, with a change of 0
  // and an empty list.
  say({ arenaAttack: { battle: { ...fighters }, ...news } });
  battles[1][2].onLose!();
  const lost = viewOf(PanelYwtRst.instance()).body;
  // The first tap closes the tip of the item.
  finger.tapOn(lost.comHeadLeft);
  finger.tapOn(lost.comHeadLeft);
  expect(PanelYwtRst.instance()).toBeNull();
  // The view was taken before the screen closed, so its texts can still be read here.
  expect([lost.tfValueLeft.tfValueChange.text, lost.c_state.page, lost.listReward.numItems]).toEqual(['0', 'no', 0]);
});

test('a refresh costs silver, which the player must have', () => {
  // One silver short: 1999 is refused, while 2000 further down is enough.
  const { btnRefresh } = meetRivals({ [silver]: 1999 }).body;
  finger.tapOn(btnRefresh);
  expect([requests, toasts.length]).toEqual([[], 1]);
  say({ notifyItem: { items: [{ tplId: silver, count: long(2000) }] } });
  PanelManager.hidePanelByKey('PanelItemFrom');
  finger.tapOn(btnRefresh);
  expect(requests).toEqual(['ArenaRefresh']);
  say({ arenaRefresh: {} });
  // A reply without targets leaves an empty list, which the screen has to show as such.
  expect(PanelYwtChallenge.instance()!.panel.body.c_vacant.page).toBe('yes');
});

test('the last attack stands first; revenge names its place in the log, and is taken once', () => {
  begin();
  // The names are the places in the log as the server sent it, so the order of the rows can be
  // read from them. The middle entry has no score and is the one that gets the page yes.
  const logs = [{ score: 5 }, {}, { score: 12 }].map((log, i) => ({ ...log, attacker: { name: `${i}`, skin } }));
  PanelYwt.show();
  say({ arenaLog: { logs } });
  const { list } = viewOf(PanelYwtLogs.instance()).body;
  const rows = () => list.rows().map(({ tfName, c_steat }) => [tfName.text, c_steat.page]);
  expect(rows()).toEqual([
    ['2', 'no'],
    ['1', 'yes'],
    ['0', 'no'],
  ]);
  // The score in the hall is that from before these attacks.
  expect(requests.splice(0)).toEqual(['ArenaRank']);
  finger.tapOn(list.rows()[0].btnFightBack);
  // The top row is entry 2 of the log: the request has to carry 2, not the row number 0.
  expect([requests, sent.at(-1)]).toEqual([['ArenaDuel'], expect.objectContaining({ index: 2 })]);
  say({ arenaDuel: { battle: { win: true }, index: 2 } });
  // 7 marks a revenge for the replay, where a plain duel hands over 6 and a fight in the Hero Ring
  // 8. The rank is asked for again, as the fight has changed it.
  expect([battles[0][1], requests.at(-1)]).toEqual([7, 'ArenaRank']);
  battles[0][2].onWin!();
  viewOf(PanelYwtRst.instance());
  PanelYwtRst.hide();
  expect(rows()[0]).toEqual(['2', 'noBacked']);
  // An index beyond the three entries must pass without an exception.
  say({ arenaDuel: { battle: { win: true }, index: 9 } });
});

test('a late answer opens nothing over what the player has gone on to', () => {
  begin();
  PanelYwt.show();
  PanelWeekDayAward.show();
  // The hall is still open, but another screen stands over it, so the log must stay closed.
  say({ arenaLog: {} });
  expect(PanelYwtLogs.instance()).toBe(null);
  PanelWeekDayAward.hide();
  finger.tapOn(PanelYwt.instance()!.panel.btnBeFightLog);
  // He taps to see something else, which is still loading.
  PanelManager.choose();
  say({ arenaLog: {} });
  expect(PanelYwtLogs.instance()).toBe(null);
  // Only the answer that came after the change of mind is dropped; the next one opens the log.
  say({ arenaLog: {} });
  expect(PanelYwtLogs.instance()).not.toBe(null);
});

test('attacks of today have their time, earlier ones their day', () => {
  // Months count from 0, so 5 is June; the times are local, as the days on the screen are.
  const at = (day: number, hour: number, minute: number) => new Date(2026, 5, day, hour, minute).getTime();
  vi.spyOn(clock, 'now').mockReturnValue(at(10, 0, 1));
  // Days are told by the calendar, not by 24 hours: at 00:01 on the 10th, 23:59 is two minutes ago
  // and already yesterday. The 6th lies four days back and gets the last label.
  const stamps = [at(10, 0, 0), at(9, 23, 59), at(8, 9, 5), at(6, 9, 5)];
  expect(stamps.map(timeOf)).toEqual(['00:00', '昨天', '前天', '三天前']);
});

test('rewards of the day and the week say how long they can be fought for', () => {
  begin();
  // The server counts in seconds, the clock in milliseconds.
  const now = Math.round(clock.now() / 1000);
  const points = [
    { id: 72001, lastrefresh: long(now), nextrefresh: long(now + 3600) },
    { id: 72002, nextrefresh: long(now + 3 * 86_400 + 4 * 3600 + 5 * 60 + 6) },
  ];
  say({ notifyPointUpdate: { points } });
  const screen = PanelWeekDayAward.show();
  screen.showYwt();
  const { body } = viewOf(screen);
  expect(body.tfTimeDay.text).toBe('01:00:00 后结算');
  body.c_award_to_week();
  // 3 days, 4 hours, 5 minutes and 6 seconds were set; the last second may be gone already, since
  // now was rounded and opening the screen took 600 ms.
  expect([body.comRankRewardList.list.numItems, body.tfTimeWeek.text]).toEqual([
    5,
    expect.stringMatching(/^3天 04:05:0[56]/),
  ]);
});

test('on Monday the arena begins anew and sends its guests out; on other days they stay', () => {
  const weekday = vi.spyOn(ServerTime, 'getDayOfWeek');
  for (const [day, stay] of [
    [7, true],
    [1, false],
  ] as const) {
    // 7 is Sunday and 1 is Monday. The empty update that follows is only the occasion on which the
    // day is looked at.
    weekday.mockReturnValue(day);
    meetRivals();
    say({ notifyPointUpdate: {} });
    // A closed screen may be hidden or gone altogether; Boolean makes false and undefined the
    // same.
    expect([PanelYwt.instance()?.isShowing, PanelYwtChallenge.instance()?.isShowing].map(Boolean)).toEqual([
      stay,
      stay,
    ]);
  }
});

// The Hero Ring

const hero = (id: number, rank: number, info = {}): RankDataDTO => ({
  id,
  rank,
  info: { id, name: `${id}`, skin, ...info },
});
/**
 * Out of order on purpose: by rank they are 10, 15, 20, 30, 40, 50, with the player, id 7, in
 * third place. Six is just what the ladder holds, so he is still shown among them.
 */
const six = [hero(3, 30), hero(1, 10), hero(7, 20), hero(2, 15), hero(4, 40), hero(5, 50)];

/**
 * Opens the Hero Ring with its data already there. The two in rankdatas fill the places at the
 * top, apart from the ladder.
 */
function enterRing(items: Record<number, number> = {}, record?: HeroDTO, targets = six) {
  begin(items, record);
  say({ heroTargets: { targets, rankdatas: [hero(91, 0), hero(92, 1)] } });
  const panel = viewOf(PanelYxl.show());
  requests.length = sent.length = 0;
  return panel;
}

test('the ladder shows whom the player may challenge; a seventh place is taken from himself', () => {
  const { comRoleFrame, comRoleTop1, comRoleTop2, comRoleTop3 } = enterRing();
  const slots = comRoleFrame.children as (typeof comRoleFrame.comRole3)[];
  const shown = () =>
    slots.filter(({ visible }) => visible).map(({ tfRank, c_state }) => `${tfRank.text} ${c_state.page}`);
  expect(shown()).toEqual(['10 before', '15 before', '20 self', '30 behind', '40 behind', '50 behind']);
  // Only two were sent for the top, so the third stand is hidden.
  expect([comRoleTop1.tfRank.text, comRoleTop2.tfRank.text, comRoleTop3.visible]).toEqual(['1', '2', false]);

  say({ heroRefresh: { targets: [...six, hero(6, 12)] } });
  // Seven entries are more than the six places, so ladder leaves out the player and the new one
  // with rank 12 moves in between 10 and 15. Who is before or behind is still judged by his rank
  // of 20.
  expect(shown()).toEqual(['10 before', '12 before', '15 before', '30 behind', '40 behind', '50 behind']);
  expect([Datas.allData.hero.refreshTimes, PanelYxl.instance()!.panel.tfRefreshNum.text]).toEqual([1, '今日1/10']);
  // Who has no place yet may challenge everybody.
  say({ heroRefresh: { targets: [hero(7, 0), hero(1, 10)] } });
  // His rank of 0 sorts him first and shows as a dash; with no rank of his own, stateOf calls
  // everybody else before.
  expect(shown()).toEqual(['- self', '10 before']);
});

test('nobody is challenged while others come, and none of them goes while he is challenged', async () => {
  // The second and third values are the item that a refresh costs and how many of it.
  const [, money, price] = Config.Data.ConstServer.yxlRefreshMaxItemIdNum;
  // Plenty of money and tokens, so that a refused tap can only come from the request under way.
  const first = enterRing({ [money]: 9 * price, [ringToken]: 9 });
  finger.tapOn(first.btnRefresh);
  finger.tapOn(first.comRoleFrame.comRole4.btnFight);
  // Nor by who has left and come back meanwhile.
  PanelYxl.dispose();
  const { btnRefresh, comRoleFrame } = viewOf(PanelYxl.show());
  const { btnFight } = comRoleFrame.comRole4;
  finger.tapOn(btnFight);
  // Both taps on a challenge are turned down, also the one on the newly made screen: the wait must
  // not be kept in the screen itself.
  expect(requests.splice(0)).toEqual(['HeroRefresh']);
  await say({ heroRefresh: { targets: six } });
  finger.tapOn(btnFight);
  finger.tapOn(btnRefresh);
  // Now the other way round: the challenge is out, so the refresh has to wait.
  expect(requests).toEqual(['HeroAttack']);
});

test('who is challenged while he looks at his place sees the new one', async () => {
  meetRivals();
  // An attack in the arena makes the open hall ask for the new rank.
  say({ arenaNotify: { log: {} } });
  expect(requests.splice(0)).toEqual(['ArenaRank']);
  PanelManager.disposeAllPanel();
  const { comRoleFrame } = enterRing({ [ringToken]: 9 });
  requests.length = 0;
  await say({ notifyHero: { log: {} } });
  finger.tapOn(comRoleFrame.comRole4.btnFight);
  // The attack may have moved places on the ladder, so the tap is refused until the new targets
  // have come; a challenge by an old place could meet somebody else.
  expect(requests.splice(0)).toEqual(['HeroTargets']);
  await say({ heroTargets: { targets: six } });
  finger.tapOn(comRoleFrame.comRole4.btnFight);
  expect(requests).toEqual(['HeroAttack']);
});

test('near the top others cost nothing, for there are none', () => {
  const [, money, price] = Config.Data.ConstServer.yxlRefreshMaxItemIdNum;
  // The player is third, and both ranks above him, 1 and 2, are on the ladder: 2 === 3 - 1, so
  // isAboveAllShown holds. Refreshing could bring nobody new to challenge.
  const top = [hero(1, 1), hero(2, 2), hero(7, 3), hero(3, 4)];
  // He can pay for exactly one refresh, so the refusal is not for want of money. The undefined
  // record falls back to the empty one of begin.
  const { btnRefresh } = enterRing({ [money]: price }, undefined, top);
  finger.tapOn(btnRefresh);
  expect([requests, toasts.length]).toEqual([[], 1]);
});

test('a challenge names its place on the ladder and costs a token; who lacks tokens can buy some', async () => {
  const { comRole4, comRole6 } = enterRing().comRoleFrame;
  // Names the offers that stand open and removes the purchase, so that the next call sees only a
  // new one.
  const offers = () => {
    const keys = ['PanelItemFrom', 'PanelBuyItem'].filter((key) => PanelManager.getPanel(key));
    PanelManager.disposePanelByKey('PanelBuyItem');
    return keys;
  };
  finger.tapOn(comRole4.btnFight);
  expect([requests, toasts.length, offers()]).toEqual([[], 1, ['PanelBuyItem']]);
  // The fast attack is sent even without tokens; here it is the error of the server that brings up
  // the purchase.
  finger.tapOn(comRole6.btnQuickFightX5);
  await say({ error: 501 });
  expect([requests.splice(0), offers()]).toEqual([['HeroFastAttack'], ['PanelBuyItem']]);
  sent.length = 0;
  say({ notifyItem: { items: [{ tplId: ringToken, count: long(1) }] } });
  finger.tapOn(comRole4.btnFight);
  finger.tapOn(comRole4.btnFight);
  // The opponent is named by his place, not by id as in the arena. The second tap sends nothing
  // while the first is unanswered.
  expect([requests, sent]).toEqual([['HeroAttack'], [expect.objectContaining({ index: 1 })]]);
});

// A lower number is a better place: 5 replaces 8, but not 3. 0 means that there was no place
// before, so it must not win as the smallest.
test.each([
  [0, 5, 5],
  [8, 5, 5],
  [3, 5, 3],
])('the best place so far was %i, now it is %i: %i stays', (maxRank, newRank, best) => {
  enterRing({}, { maxRank });
  say({ heroAttack: { battle: { win: true }, newRank, lastItemCheckTime: long(99) } });
  expect([Datas.allData.hero.maxRank, battles[0][1], requests]).toEqual([best, 8, ['HeroTargets']]);
  battles[0][2].onWin!();
  const { tfBefore, tfRank } = viewOf(PanelYxlFightWin.instance()).body;
  // The 20 is his rank among the targets from before the fight, the 5 comes with the reply.
  expect([tfBefore.text, tfRank.text]).toEqual(['20', '5']);
  // Both callbacks are tried on the same battle; in play only one of them would follow.
  battles[0][2].onLose!();
  expect(viewOf(PanelFightRstFail.instance())).toBeTruthy();
});

test('the next token is counted down to; when it is due the server is asked for it once', () => {
  const now = () => Math.round(clock.now() / 1000);
  begin();
  const { yxlAddOneNeedTm, yxlMaxNum } = Config.Data.ConstServer;
  // The last count is set so far back that 65 seconds remain, which shows as 00:01:0x.
  const { tfTmAdd } = enterRing({}, { lastItemCheckTime: long(now() - yxlAddOneNeedTm + 65) });
  expect([tfTmAdd.visible, tfTmAdd.text]).toEqual([true, expect.stringMatching(/^00:01:0/)]);
  // 70 seconds take it about 5 past the due time. The countdown goes, and the ticks of those 5
  // seconds must not ask again.
  time.advance(70_000);
  expect([tfTmAdd.visible, requests.filter((name) => name === 'HeroTargets')]).toEqual([false, ['HeroTargets']]);
  say({ notifyItem: { items: [{ tplId: ringToken, count: long(1) }] } });
  time.advance(1000);
  // The next wait counts from when the token was due, not from when it came: about 5 seconds are
  // already used up, so it starts just under two hours.
  expect([tfTmAdd.visible, tfTmAdd.text]).toEqual([true, expect.stringMatching(/^01:59:5/)]);
  say({ notifyItem: { items: [{ tplId: ringToken, count: long(yxlMaxNum) }] } });
  time.advance(1000);
  // With the full number of tokens untilNextToken gives undefined, and there is nothing to count.
  expect(tfTmAdd.visible).toBe(false);
});

test('reached places are claimed once each, also by who is not on his own ladder', () => {
  // With seven targets ladder drops the player, but ownRank looks through the whole list and still
  // finds his 20.
  enterRing({}, { heroAchieves: [9, 8] }, [...six, hero(6, 12)]);
  expect([ladder().length, hasYxlCjjl()]).toEqual([6, true]);
  const { body } = viewOf(PanelYxlWeekDayAwardAchieve.show());
  const states = () => body.list.rows().map(({ c_finish }) => c_finish.page);
  // Row 0 is reward 1. His place of 20 has reached 6 and 7; 8 and 9 were in his record as claimed.
  expect(states()).toEqual(['no', 'no', 'no', 'no', 'no', 'yes', 'yes', 'geted', 'geted']);
  finger.tapOn(body.list.rows()[6].btnGet);
  expect([requests, sent]).toEqual([['HeroAchieve'], [expect.objectContaining({ tplId: 7 })]]);
  say({ heroAchieve: { tplId: [7, 6], items: [] } });
  // The reply names every reward that was paid out, so one tap settles both, and the hint goes
  // out.
  expect([states().slice(5, 7), hasYxlCjjl()]).toEqual([['geted', 'geted'], false]);
});

test('the log tells who attacked and who won, the last fight first', () => {
  begin();
  const [me, other] = [hero(7, 20), hero(3, 0, { level: 31 })];
  // It comes before the log was ever loaded, and has to begin one with this single entry.
  say({ notifyHero: { log: { attacker: other, defender: me } } });
  const logs = [
    { attacker: me, defender: other, win: true },
    { attacker: other, defender: me, win: true },
  ];
  expect(ProtoData.instance.heroLog?.logs?.length).toBe(1);
  PanelYxl.show();
  say({ heroLog: { logs } });
  const { list } = viewOf(PanelYxlLogs.instance()).body;
  const rows = () => list.rows().map((row) => [row.c_state.page, row.c_win.page, row.comRight.tfRank.text]);
  // win speaks of the attacker. The top row is the second log: the other attacked and won, so the
  // player has lost. On the right stands the other in both, whose rank of 0 gives the dash.
  expect(rows()).toEqual([
    ['yes', 'no', '名次 -'],
    ['no', 'yes', '名次 -'],
  ]);
  say({ notifyHero: { log: { attacker: other, defender: me } } });
  // Without win the attacker has failed, so the player who defended has won; the new fight goes on
  // top.
  expect(rows()[0]).toEqual(['yes', 'yes', '名次 -']);
});

test('the hall of the arena calls whoever has a token', () => {
  begin({ [arenaToken]: 1 });
  const { btnFight, comRankList } = viewOf(PanelYwt.show());
  expect([btnFight.c_hint.page, comRankList.c_vacant.page]).toEqual(['yes', 'yes']);
  finger.tapOn(btnFight);
  expect(requests).toEqual(['ArenaTargets']);
  PanelYwt.dispose();
  say({ arenaTargets: { targets: rivals }, arenaRank: {} });
  // The hall was closed before the answers came: they may fill the store, but must bring back
  // neither screen.
  expect([PanelYwtChallenge.instance(), PanelYwt.instance()]).toEqual([null, null]);
});
