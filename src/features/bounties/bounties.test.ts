/*
 * Plays the board, its lists and the rankings against a server whose answers the tests speak
 * themselves. `open` logs a player in with a given `BountyDTO` and shows the board; then `finger`
 * taps, `requests` and `sent` tell what went out, `say` delivers an answer, and `time` is moved on
 * by hand. A tap and its answer are therefore separate steps, and much of what is checked lies
 * between the two: double taps, rows that move up, answers that come late.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import type { KitObject } from '../../kit';
import { finger } from '../../kit/testing';
import type { AreaBountyServerInfo, BountyBaseDTO, BountyDTO, BountyPublishDTO } from '../../proto';
import type { S2C } from '../../proto/server';
import { madePanel, openPanel, PanelManager, shownPanel } from '../../ui';
import { DataChat } from '../../widgets/chat/DataChat';
import { comeBack, play, say } from '../../widgets/testing';
import { startBar, updateBar } from '../activity/bar';
import { isWaiting } from './calls';
import { DataTongJiLing } from './DataTongJiLing';
import { PanelTongJiLing } from './PanelTongJiLing';

const long = LongTools.numberToLong;
/**
 * In seconds, as the login sends it; calls for help carry milliseconds, hence the `* 1000` below.
 */
const now = 1_800_000_000;
const own = 7;
/** Of the fourth realm, from the easiest to the hardest. */
const [thief, , robber, chief] = [41, 42, 43, 44];
const lifeOf = (id: number) => Config.getMonster(Config.getTongJiLingTask(id)!.monsterId)!.hp;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

// `chatList` belongs to `DataChat` itself and not to a panel, and a test below fills it, so it is
// emptied each time.
beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('bounties', 'main', 'item', 'fight'));
  DataChat.clear();
});

function open(Bounty: BountyDTO) {
  setLoginData({
    time: { timestamp: long(now) },
    role: { base: { id: own, level: 22, realmId: 1100 } },
    Bounty,
  });
  Datas.setRoleBase({ id: own, lsid: 2 });
  PanelTongJiLing.show();
  time.advance(400);
  return PanelTongJiLing.instance()!.panel;
}
/**
 * Without a `Status` the notice counts as new. The life is rounded down to a whole number: a
 * `share` of 0.5 of 1001 gives 500.
 */
const task = (TaskId: number, Status?: BountyBaseDTO['Status'], share = 1): BountyBaseDTO => ({
  TaskId,
  Status,
  BossHp: long(Math.floor(lifeOf(TaskId) * share)),
});
const asked = () => [requests.at(-1), sent.at(-1)];

describe('the board', () => {
  test('has first what is to be done, and tells what is left of everybody', () => {
    const { listSelfXuanShang: list } = open({
      bountyList: [task(thief, 'Awarded', 0), task(42, 'Accepted', 0.5), task(robber), task(chief, 'Dead', 0)],
    });
    const cards = list.rows();
    expect(cards.map(({ c_state }) => c_state.page)).toEqual(['new', 'accepted', 'reward', 'complete']);
    // Two roundings down can cost a point: 500 of 1001 is 499 thousandths in `drawWanted`, and of
    // a most of 100 that leaves 49.
    expect(cards[1].tfScore.text).toMatch(/50|49/);
  });

  // The third column is the request expected from the tap; left out, none may go. A new chief
  // brings the question, an accepted one does not.
  test.each<[string, Parameters<typeof task>[], string?]>([
    ['at once', [[thief], [chief, 'Accepted']], 'RefreshBounty'],
    ['after a question where somebody rare hangs', [[chief]]],
    ['never where nobody is left', [[thief, 'Accepted']]],
  ])('changes %s', (_, tasks, request) => {
    const bountyList = tasks.map((each) => task(...each));
    const { btnFreeRefresh } = open({ bountyList });
    // Opening may have sent something; once emptied, the list has the tap's request in place 0, or
    // `undefined` there if none went.
    requests.length = 0;
    finger.tapOn(btnFreeRefresh);
    time.advance(400);
    expect(requests[0]).toBe(request);
    // With a request there is neither question nor toast. Without one, a first bounty that has a
    // `Status` brings the toast, and one without brings the question.
    expect([!!shownPanel('PanelAlert'), toasts.length]).toEqual(
      request ? [false, 0] : bountyList[0].Status ? [false, 1] : [true, 0],
    );
  });

  test.each([
    [
      'fight',
      'Accepted',
      'BountyAttack',
      ({ listSelfXuanShang }) => listSelfXuanShang.rows().map(({ btnFight }) => btnFight),
    ],
    [
      'change of the board',
      'New',
      'RefreshBounty',
      ({ btnFreeRefresh, btnAdRefresh }) => [btnFreeRefresh, btnAdRefresh],
    ],
  ] satisfies [string, BountyBaseDTO['Status'], string, (panel: ReturnType<typeof open>) => KitObject[]][])(
    'waits for one %s before it asks for the next',
    async (_, state, request, buttonsOf) => {
      const [first, second] = buttonsOf(open({ bountyList: [task(thief, state), task(42, state)] }));
      const count = () => requests.filter((name) => name === request).length;
      finger.tapOn(first);
      finger.tapOn(second);
      time.advance(400);
      expect([count(), !!shownPanel('PanelAlert')]).toEqual([1, false]);
      // A failed answer ends the wait as well; otherwise the button would stay dead after an
      // error.
      await say({ error: 500 });
      finger.tapOn(first);
      expect(count()).toBe(2);
    },
  );

  test('is not exchanged while its last notice is taken down', async () => {
    const { btnFreeRefresh, listSelfXuanShang: list } = open({ bountyList: [task(thief)] });
    finger.tapOn(list.rows()[0].btnRecive);
    finger.tapOn(btnFreeRefresh);
    expect(requests.at(-1)).toBe('BountyAccept');
  });

  // The row stays the same object while its notice changes: after the answer it shows bounty 42,
  // still new. The clock has not moved, so the second tap counts to the first and may not accept
  // 42.
  test('has the next notice move up, which a double tap leaves alone', async () => {
    const { listSelfXuanShang: list } = open({ bountyList: [task(thief), task(42)] });
    const [card] = list.rows();
    finger.tapOn(card.btnRecive);
    await say({ bountyAccept: { taskId: thief } });
    expect(card.c_state.page).toBe('new');
    finger.tapOn(card.btnRecive);
    expect(requests.filter((name) => name === 'BountyAccept')).toHaveLength(1);
  });

  test('leads from a notice to its reward, step by step', async () => {
    const { listSelfXuanShang: list } = open({ bountyList: [task(thief)] });
    const [card] = list.rows();
    finger.tapOn(card.btnRecive);
    expect(asked()).toMatchObject(['BountyAccept', { taskId: thief }]);
    await say({ bountyAccept: { taskId: thief } });
    expect(card.c_state.page).toBe('accepted');
    // The second half of a double tap is no attack.
    finger.tapOn(card.btnFight);
    expect(requests).not.toContain('BountyAttack');
    time.advance(500);
    finger.tapOn(card.btnFight);
    finger.tapOn(card.btnFight);
    expect(requests.filter((name) => name === 'BountyAttack')).toHaveLength(1);
    // The answer has no `BossHp`, which stands for no life left, so the bar falls to 0. `Score` is
    // what was gained and is added: 100 here, 105 after the reward.
    await say({ bountyAttack: { info: { TaskId: thief, Status: 'Dead' }, Score: 100 } });
    expect([card.c_state.page, card.bar.value, Datas.TongJiLingInfo.Score]).toEqual(['reward', 0, 100]);
    finger.tapOn(card.btnReward);
    // This answer names no `Status`; the card must become complete all the same and not new.
    await say({ bountyAward: { info: { TaskId: thief }, Score: 5 } });
    expect([card.c_state.page, Datas.TongJiLingInfo.Score]).toEqual(['complete', 105]);
  });
});

// The tap at 1900 ms sends nothing and the one at 2000 ms does. The button belongs to the first
// row, where the other bounty may stand by then, so a tap too early would call for help with that
// one unasked.
test('one tap calls for help with one bounty, though the next one moves up', async () => {
  const bountyList = [task(thief, 'Attacked', 0.4), task(42, 'Attacked', 0.5)];
  const { listSelfXuanShang: list } = open({ bountyList });
  const calls = () => requests.filter((name) => name === 'BountyPublish').length;
  const { btnHelp } = list.rows()[0];
  finger.tapOn(btnHelp);
  await say({ bountyPublish: { info: { TaskId: thief, Status: 'Published' } } });
  time.advance(1900);
  finger.tapOn(btnHelp);
  expect(calls()).toBe(1);
  time.advance(100);
  finger.tapOn(btnHelp);
  expect(calls()).toBe(2);
});

describe('calls for help', () => {
  const call = (id: number, TaskId: number, more: BountyPublishDTO = {}): BountyPublishDTO => ({
    BountyId: long(id),
    base: task(TaskId, 'Published', 0.5),
    pId: 99,
    name: '沈砚秋',
    time: long(now * 1000),
    ...more,
  });

  // Calls 5 and 6 drop out, being the player's own and without a `Status`. Of the rest 3, 4 and 1
  // follow by falling `TaskId`, 41, 31, 11, and 2 with 61 comes last, as it is beyond the player's
  // realm.
  test('are listed with the hardest that the player can follow first; own and ended ones are left out', async () => {
    const { btnAssist } = open({});
    const ended = { base: { TaskId: thief } };
    const old = { time: long((now - 86_400) * 1000) };
    const infoList = [call(1, 11), call(2, 61), call(3, 41, old), call(4, 31, { helps: [own] })];
    finger.tapOn(btnAssist);
    await say({ bountyPublishList: { infoList: [...infoList, call(5, 41, { pId: own }), call(6, 41, ended)] } });
    time.advance(400);
    const rows = shownPanel('PanelTongJiLingAssist')!.panel.body.list.rows();
    expect(rows.map(({ c_state }) => c_state.page)).toEqual(['timeLimit', 'helped', 'help', 'realmLess']);
  });

  test('know at once who has helped, in the list and in the chat', async () => {
    finger.tapOn(open({ HelpCount: 4 }).btnAssist);
    await say({ bountyPublishList: { infoList: [call(1, thief)] } });
    time.advance(400);
    const helpInfo = { BountyId: long(1), base: { TaskId: thief, BossHp: long(50) } };
    DataChat.chatList = [{ msgType: 'BountyType', helpInfo }];
    const { list, c_hint } = shownPanel('PanelTongJiLingAssist')!.panel.body;
    const [row] = list.rows();
    finger.tapOn(row.btnAssist);
    expect(requests.at(-1)).toBe('BountyHelp');
    // The answer holds no `helps`, so the player's id has to be added on this side, to the entry
    // in the chat too. The count goes from 4 to 5, and with that the dot goes out.
    await say({ bountyHelp: { info: call(1, thief, { base: task(thief, 'Published', 0.2) }), Score: 30 } });
    expect([row.c_state.page, c_hint.page, Datas.TongJiLingInfo.HelpCount]).toEqual(['helped', 'no', 5]);
    expect(helpInfo).toMatchObject({ helps: [own] });
  });
});

test('the servers fight for ten places each; who holds one may attack those of others, each once', async () => {
  // State 2 makes `moment` 1, and the board then asks for the places of the servers on opening.
  const { listArea, listFight, c_top } = open({ bountyState: 2 });
  expect([DataTongJiLing.moment, requests.at(-1)]).toEqual([1, 'BountyAreaRank']);
  const server = (lsId: number, ...ids: number[]): AreaBountyServerInfo => ({
    lsId,
    serverName: `${lsId}`,
    data: ids.map((id, i) => ({ rank: i + 1, info: { id, name: `${id}` } })),
  });
  const data = [server(1, 21, 22), server(2, 31, own)];
  await say({ bountyAreaRank: { data, selfAtk: { value: [{ lsId: 1, rank: 2, win: true }] } } });
  const states = () => listFight.rows().map(({ c_state }) => c_state.page);
  // `open` gives the player `lsid` 2, so server 2 moves before server 1 although it came second.
  expect([listArea.rows().map(({ title }) => title), c_top.page]).toEqual([['2', '1'], 'yes']);
  expect(states().slice(0, 2)).toEqual(['Fight', 'oneself']);
  finger.tapOn(listArea.rows()[1]);
  // Ten rows stand though the server names two roles; place 3 is held by nobody listed and can be
  // attacked like the others.
  expect([states().slice(0, 3), states().length]).toEqual([['Fight', 'win', 'Fight'], 10]);
  finger.tapOn(listFight.rows()[2].btnFight);
  expect(asked()).toMatchObject(['BountyAreaRankAtk', { lsId: 1, rank: 3 }]);
  await say({ bountyAreaRankAtk: { lsId: 1, rank: 3 } });
  // The places are asked for anew after an attack. `atkCount` 2 is the win on record and this one.
  expect([requests.at(-1), Datas.TongJiLingInfo.atkCount]).toEqual(['BountyAreaRank', 2]);
});

test.each([
  [{ bountyState: 1, openFight: 2 }, 'yes'],
  [{ bountyState: 1, openFight: 2, weekendAwarded: 1 }, 'no'],
  [{ bountyState: 1 }, 'no'],
])('the reward of the last fights calls until it is taken: %o', (bounty, hint) => {
  expect(open(bounty).btnRank.c_hint.page).toBe(hint);
});

test('the server says whether the fights have left a reward, also to who sees no dot', async () => {
  open({ bountyState: 0, openFight: 2 });
  // With three days left `isLastDay` is false, and the branch that has `btnGet` is drawn.
  ServerTime.weekEndTm = now + 3 * 86_400;
  openPanel('PanelTongJiLingRank');
  time.advance(400);
  const { body } = shownPanel('PanelTongJiLingRank')!.panel;
  body.c_tab_to_zhoufu();
  const info = { id: 21, name: '顾长风' };
  await say({ bountyAreaFightRank: { rankList: [{ areaId: 1, name: '听雨楼', data: [{ id: 21, info }] }] } });
  finger.tapOn(body.btnGet);
  expect(requests.at(-1)).toBe('BountyWeekendFightAward');
  // The changes add up in `TongJiLingInfo`: the second step puts `openFight` back to 2, so there
  // the running fights alone hide the button.
  for (const none of [{ openFight: 0 }, { openFight: 2, bountyState: 2 }]) {
    Object.assign(Datas.TongJiLingInfo, none);
    shownPanel('PanelTongJiLingRank')!.update();
    expect(body.btnGet.node.activeInHierarchy).toBe(false);
  }
});

/**
 * Two bounties that are begun use up the free ones, so `canTakeOn` is false.
 */
const caught: BountyBaseDTO[] = [41, 42].map((TaskId) => ({ TaskId, Status: 'Awarded' }));
test.each<[string, BountyDTO, boolean]>([
  ['bounties that can be taken on', { HelpCount: 5 }, true],
  ['the reward of the last fights', { HelpCount: 5, bountyList: caught, bountyState: 1, openFight: 1 }, true],
  ['nothing when all is done', { HelpCount: 5, bountyList: caught }, false],
  ['places to attack', { bountyState: 2, rank: 10, atkCount: 29 }, true],
  ['nothing for who has no place', { bountyState: 2, rank: 11 }, false],
  ['nothing for who has attacked them all', { bountyState: 2, rank: 10, atkCount: 30 }, false],
])('the way to the board tells of %s', (_, bounty, dot) => {
  // `open` has shown the board today, so during the fights just `rank` and `atkCount` decide: 29
  // attacks of 30 leave one, and rank 11 is past the ten.
  open(bounty);
  expect(isWaiting()).toBe(dot);
});

test('a list that was asked for comes up over the board, and not where the player has gone on to', async () => {
  const { btnAssist, btnLogs } = open({});
  const fits = async (answer: S2C) => {
    await say(answer);
    time.advance(400);
    return PanelManager.getTopPanelKey();
  };
  finger.tapOn(btnLogs);
  expect(await fits({ bountyFightRecord: {} })).toBe('PanelTongJiLingFight');
  PanelManager.disposePanelByKey('PanelTongJiLingFight');
  finger.tapOn(btnAssist);
  expect(await fits({ bountyPublishList: {} })).toBe('PanelTongJiLingAssist');
  comeBack();
  PanelManager.disposePanelByKey('PanelTongJiLingAssist');
  // No tap came before this answer, so the list stays shut and the board on top.
  expect(await fits({ bountyPublishList: {} })).toBe('PanelTongJiLing');
});

test('when the line comes back, the board shows what is left, or is gone with its time', () => {
  const { listSelfXuanShang: list } = open({ bountyState: 1, bountyList: [task(thief)] });
  // Hides the imported `comeBack` in this test. The return of the line is a second `loginGetData`;
  // the result is the pages of the cards, or null once the board is closed.
  const comeBack = (Bounty: BountyDTO) => {
    say({ loginGetData: { role: { base: { id: own } }, time: { timestamp: long(now) }, Bounty } });
    return PanelTongJiLing.instance() && list.rows().map(({ c_state }) => c_state.page);
  };
  expect(comeBack({ bountyState: 1, bountyList: [task(thief, 'Accepted')] })).toEqual(['accepted']);
  expect(comeBack({ bountyState: 2 })).toBeNull();
});

test('home calls to the fights of the servers only who may look at the board', () => {
  // The state is 2 in both runs, so `isShown` of the entry holds and the level decides: 22 is
  // enough, 19 is not.
  const isCalled = (level: number) => {
    setLoginData({
      time: { timestamp: long(now) },
      role: { base: { id: own, level, realmId: 1100 } },
      Bounty: { bountyState: 2 },
    });
    openPanel('PanelMain');
    startBar();
    const { c_activityShow, listActivityEnter } = madePanel('PanelMain')!.panel.comActivityEnter;
    c_activityShow.page = 'yes';
    updateBar();
    return !!listActivityEnter.child('hdQieCuo');
  };
  expect([isCalled(22), isCalled(19)]).toEqual([true, false]);
});

test('the log lists the fights of one side; who won in them brought points', async () => {
  // Side 1 brought points too and is still left out; on side 2 a fight without `addScore` counts
  // as lost.
  const fight = (atkOrDef: number, name: string, addScore?: number) => ({ atkOrDef, target: { name }, addScore });
  await say({
    bountyFightRecord: { fightRecord: { records: [fight(1, '甲', 5), fight(2, '乙', 5), fight(2, '丙')] } },
  });
  openPanel('PanelTongJiLingFight');
  time.advance(400);
  const rows = madePanel('PanelTongJiLingFight')!.panel.body.list.rows();
  expect(rows.map(({ tfName, c_win }) => [tfName.text, c_win.page])).toEqual([
    ['乙', 'yes'],
    ['丙', 'no'],
  ]);
});
