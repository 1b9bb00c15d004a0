/*
 * Plays the guild part of the game against messages from the server and checks what they leave
 * behind: the shared game data, the toasts, the requests sent and the panels on stage. Before each
 * test the player is logged in as a plain member of guild 1. Tests that need another standing call
 * `login` again or write straight into the shared data, so the order of steps inside a test
 * matters. Those that move the clock, read requests or need other features start their own `play`
 * first and log in after it.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, DataTemp, setLoginData } from '../../data';
import { finger } from '../../kit/testing';
import type { GangData, S2C } from '../../proto/server';
import { openPanel, PanelManager, shownPanel, UIPackages } from '../../ui';
import { comeBack, play, say } from '../../widgets/testing';
import { PanelMainIns } from '../main/home/PanelMainIns';
import { DataGang } from './DataGang';

const long = LongTools.numberToLong;
/** A Wednesday, an hour after midnight. */
const night = new Date(2026, 5, 3, 1).getTime() / 1000;
const me = 7;

let toasts: string[];

/**
 * Without an argument the player has no guild. The point's times span the whole day around
 * `night`: 3600 seconds back is midnight, and 82,800 seconds (23 hours) ahead is the next one.
 */
const login = (gangdata: GangData = {}) =>
  setLoginData({
    time: { timestamp: long(night) },
    points: [{ id: 72001, lastrefresh: long(night - 3600), nextrefresh: long(night + 82_800) }],
    role: { base: { id: me, name: '我', level: 20, realmId: 1010 } },
    allinfo: { gangdata },
  });

// `buyCount` is there to be found again: it belongs to the player's own record, which has to
// outlast the guild.
beforeEach(async () => {
  ({ toasts } = await play('guild'));
  login({
    gang: { id: long(1), name: '铁炉堂', members: 3 },
    role: { id: me, type: 'GT_None' },
    info: { buyCount: 1 },
  });
});

const data = () => Datas.allData.gangdata;

describe('a guild is left', () => {
  // Each case holds its title, the message that ends the membership and the value expected in
  // `lastQuitGangTime`. Losing every duty expects 0, so that way out must not start the wait for
  // the next guild.
  const cases: [string, S2C, number][] = [
    ['by going', { gangQuit: {} }, night],
    ['by ending it', { gangDisband: {} }, night],
    ['by being sent away', { notifyGangKickout: {} }, night],
    ['by losing every duty', { notifyGangAppoint: { gangDutyType: -1 } }, 0],
    ['when another one ends it', { notifyGang: { type: 'GN_Disband' } }, night],
  ];
  test.each(cases)('%s: nothing of it stays, and the player reads why', async (_, message, waitsFrom) => {
    await say(message);
    // `leaveGuild` builds a new record from `info`, `records` and `help`; whatever else hung on
    // the old one, such as `boss`, has to be gone.
    expect([data().gang, data().role, data().boss, DataGang.isWaiting]).toEqual([
      undefined,
      undefined,
      undefined,
      false,
    ]);
    // The count bought before is still 1, which shows that `info` was carried over and not emptied
    // with the rest.
    expect([data().info?.buyCount, LongTools.toNumber(Datas.allData.lastQuitGangTime)]).toEqual([1, waitsFrom]);
    // One toast exactly: a second reason for the same leaving would fail here.
    expect(toasts).toHaveLength(1);
  });
});

test('who is sent away stands at home, whatever screens of the guild were open', async () => {
  const { time } = await play('guild', 'main', 'shop');
  login({ gang: { id: long(1), level: 1, masterid: me }, role: { id: me, type: 'GT_Master' }, records: [{ id: me }] });
  openPanel('PanelMain');
  // The people are told before the panels open, so that those which draw members find the player
  // among them.
  await say({ gangRoles: { roles: [{ data: { id: me }, ganginfo: { id: me } }] } });
  // The list of panels is taken from the package itself, so a screen added there is tried here
  // too, provided the manager knows its key.
  const keys = UIPackages.Faction.panels.filter((key) => PanelManager.knows(key));
  for (const key of keys) openPanel(key);
  time.advance(2000);
  await say({ notifyGangKickout: {} });
  time.advance(5000);
  // Panels that are kept but not on stage are filtered out; what counts is what the player can
  // see.
  expect(PanelManager.panelList.filter(({ onStage }) => onStage).map(({ panelKey }) => panelKey)).toEqual([
    'PanelMain',
  ]);
  // `closeGuild` sends the main panel home when `PanelGang` was shown as the guild was lost; the
  // visible background is the sign of it.
  expect(PanelMainIns.aniBg!.aniFrame.ui.visible).toBe(true);
});

// The loss is learned in two ways: from a message, or from a record without a guild once the line
// is back. Both have to end in the same state.
test.each<[string, () => unknown]>([
  ['at once', () => say({ notifyGangKickout: {} })],
  [
    'while the line is down',
    () => {
      // The guild has to be gone before `comeBack` runs, since the loss is seen by comparing
      // membership before and after the cut.
      data().gang = undefined;
      comeBack();
    },
  ],
])('who is sent away %s stands for his guild in no contest any more', async (_, sendAway) => {
  const { time } = await play('guild', 'lionKing', 'chessWar', 'gambling');
  setLoginData({
    role: { base: { id: me, level: 30, realmId: 1190 } },
    allinfo: {
      gangdata: { gang: { id: long(1) } },
      lionKingServerInfo: { isOpen: true, stage: 3 },
      chessWarInfo: { isOpen: true, stage: 3, isJoin: true },
      cricketGamblingServerInfo: { isOpen: true, stage: 3, isJoin: true },
    },
  });
  for (const key of ['PanelShiWangFight', 'PanelBoXiFight', 'PanelChessWarFight'] as const) openPanel(key);
  time.advance(400);
  await say({});
  await sendAway();
  time.advance(400);
  // Three fights were opened and none of them may stay. The chess war leaves its main panel
  // instead, which the test has not opened itself.
  expect(PanelManager.panelList.map(({ panelKey }) => panelKey)).toEqual(['PanelChessWarMain']);
  expect(Datas.allData.cricketGamblingServerInfo?.isJoin).toBe(false);
});

test('joining brings a guild and a clean slate; founding makes a master', async () => {
  login();
  // A refused request brings no guild, yet with this error guild 5 is noted among those already
  // asked.
  await say({ gangJoin: { error: 6014, gangid: long(5) } });
  expect([data().gang, DataTemp.factionReqRecordList.map(LongTools.toNumber)]).toEqual([undefined, [5]]);
  // The name carries braces and brackets on purpose: the toast has to show them as text, so the
  // opening bracket comes out with a backslash before it. Joining also empties the list of
  // requests, and the role is set although the message has none.
  await say({ notifyJoinGang: { gang: { id: long(5), name: '{a}[b]' } } });
  expect([data().role?.type, DataGang.deeds.cgBossCount, DataTemp.factionReqRecordList, toasts.at(-1)]).toEqual([
    'GT_None',
    0,
    [],
    '{a}\\[b]开门迎你入帮',
  ]);
  // The player has just joined guild 5, so he is made guildless again before he founds his own.
  login();
  await say({ gangCreate: { info: { id: long(6) } } });
  expect([data().role?.type, DataGang.isLeader]).toEqual(['GT_Master', true]);
});

test('who hands the guild over is a member like others', async () => {
  data().role!.type = 'GT_Master';
  const roles = [me, 8].map((id) => ({ data: { id, name: `${id}` }, ganginfo: { id } }));
  await say({ gangRoles: { roles } });
  // The answer names player 8 by id alone; the `masterName` expected below can come only from the
  // people told just before.
  await say({ gangAppoint: { gangDutyType: 4, roleid: 8 } });
  expect([data().gang?.masterid, data().gang?.masterName, DataGang.isMaster]).toEqual([8, '8', false]);
});

test('who is in the hall follows what becomes of its people, and reads when it ends', async () => {
  const { requests, time, toasts } = await play('guild');
  login({ gang: { id: long(1), level: 1, members: 1 }, role: { id: me, type: 'GT_None' } });
  // While the hall is closed, news about the number of members must not make the client fetch the
  // people.
  await say({ notifyGang: { type: 'GN_News', rolenum: 2 } });
  expect(requests).not.toContain('GangRoles');
  openPanel('PanelGangHall');
  time.advance(400);
  await say({ gangRoles: {} });
  for (const news of [{ notifyGang: { rolenum: 3 } }, { notifyGangAppoint: { gangDutyType: 2 } }]) {
    // Emptied before each piece of news, so that the comparison below means one request for this
    // news and no other.
    requests.length = 0;
    await say(news);
    expect(requests).toEqual(['GangRoles']);
    await say({ gangRoles: {} });
  }
  // The hall is still open here, but a guild that ends has no people to ask for: no request, and
  // just the closing words.
  requests.length = 0;
  await say({ notifyGang: { type: 'GN_Disband' } });
  expect([requests, toasts]).toEqual([[], ['帮会已散，各自珍重']]);
});

test('what a tap has asked for does not follow who has gone on', async () => {
  const { time } = await play('guild');
  login({ gang: { id: long(1), level: 1 }, role: { id: me, type: 'GT_None' } });
  // The first round hides the panel before the answer arrives, so the ranking must stay shut; the
  // second stays, and the same answer opens it.
  for (const isLeaving of [true, false]) {
    openPanel('PanelGang');
    time.advance(400);
    finger.tapOn(shownPanel('PanelGang')!.panel.btnOrd);
    if (isLeaving) PanelManager.hidePanelByKey('PanelGang');
    await say({ gangList: {} });
    time.advance(400);
    expect(!!shownPanel('PanelGangRank')).toBe(!isLeaving);
  }
});

test('flags that are lent come and go; news for somebody without a guild make none', async () => {
  const flag = (tplId: number, end: number) => ({ tplId, expireTime: long(end) });
  await say({ notifyGangChangeFlags: { flags: [flag(1, 99), flag(2, 99)] } });
  // Flag 1 ends with -1 and is taken out, flag 4 ends with 0 and never gets in, flag 3 is added,
  // and flag 2 is not mentioned and stays: [2, 3]. The ends 99 and 50 lie far before `night`, so
  // these flags are not measured against the clock.
  await say({ notifyGangChangeFlags: { flags: [flag(1, -1), flag(3, 50), flag(4, 0)] } });
  expect(data().gang?.flags?.map(({ tplId }) => tplId)).toEqual([2, 3]);
  login();
  // Neither message may create a guild record as a side effect, since a record would make the
  // player look like a member.
  await say({ notifyGangLevel: { level: 3 }, notifyGangChangeFlags: { flags: [flag(1, 99)] } });
  expect(data().gang).toBeUndefined();
});

test('a new day begins with nothing of the old one', async () => {
  // `dayJoin`, `activeCoin` and `inspire` are missing from the reset below. Were it merged into
  // the old values instead of replacing them, they would survive.
  Object.assign(data(), { day: { dayJoin: 3, activeCoin: 90 }, boss: { inspire: 5, gangLevel: 1 } });
  await say({ gangDayReset: { day: { shopPrice: 1200 }, boss: { gangLevel: 1 } } });
  expect([data().day, data().boss]).toEqual([{ shopPrice: 1200 }, { gangLevel: 1 }]);
});

test('the hunt has its days and hours, and waits a day for newcomers', () => {
  const { ConstServer } = Config.Data;
  // `night` is a Wednesday, day 3, and exactly 3600 seconds old. The opening second itself still
  // counts as closed; with 3599 as the start the hunt is open.
  Object.assign(ConstServer, { gangChallengeOpenWeekDay: [3], gangChallengeOpenDayTime: [3600, 7200] });
  expect(DataGang.gangLimit).toBe('hour');
  ConstServer.gangChallengeOpenDayTime = [3599, 7200];
  expect(DataGang.gangLimit).toBe('');
  ConstServer.gangChallengeOpenWeekDay = [4];
  expect(DataGang.gangLimit).toBe('day');
  // Joined a minute ago, on a weekday that is closed as well: "new" is expected, so it goes before
  // "day".
  data().role!.joinTime = long(night - 60);
  expect(DataGang.gangLimit).toBe('new');
});

test('help is wanted by others, who have not had it from this player or from ten', async () => {
  const anvil = (id: number, beHelpedCount: number, helpList: number[] = []) => ({
    baserole: { id },
    help: { beHelpedCount, helpList },
  });
  // None of these can be helped: the first is the player's own, the second has its ten helps, and
  // the third has the player in its list already. With nine helps, below, player 8 can be helped
  // again.
  await say({ gangHelpList: { helpinfos: [anvil(me, 0), anvil(8, 10), anvil(9, 1, [me])] } });
  expect(DataGang.gangHasHelp).toBe(false);
  await say({ gangHelpList: { helpinfos: [anvil(8, 9)] } });
  expect(DataGang.gangHasHelp).toBe(true);
});

test('the secret shop calls who can haggle still, or take for nothing', () => {
  data().info = {};
  expect(DataGang.gangSecretCanCtrl).toBe(true);
  // The player has haggled, and the price of 1 is still to be paid, so nothing calls him. At -4 he
  // is called in spite of his record.
  Object.assign(data(), { records: [{ id: me }], day: { shopPrice: 1 } });
  expect(DataGang.gangSecretCanCtrl).toBe(false);
  data().day!.shopPrice = -4;
  expect(DataGang.gangSecretCanCtrl).toBe(true);
});
