/*
 * Tests the alley from its server messages to what stands on the screen, with a clock moved by
 * hand. Each test calls begin to log in at a chosen stage with a chosen player record, opens
 * panels through open, and then taps with finger or lets the server speak through say. Results are
 * read from toasts, from page names and from requests and sent, which hold the names and the
 * contents of what the client asked. The groups follow stages, map and teams, with the notice
 * board at the end.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import { storage } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { ask } from '../../net';
import type { TongRenXiangPlayerInfo } from '../../proto';
import { openPanel, type PanelKey, PanelManager, shownPanel } from '../../ui';
import { comeBack, play, say } from '../../widgets/testing';

const long = LongTools.numberToLong;
const now = 1_800_000_000;
const own = 7;
const realmId = 1100;
const [outer, inner, hall] = [100_001, 100_002, 100_003];
const key = 4020590;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('alley', 'main', 'item', 'fight'));
});

/**
 * Logs in a player who has a team and stands in the outermost level. Fields of info are spread
 * last and so replace these, as teamId: 0 does for a player without a team.
 */
function begin(stage: number, info: TongRenXiangPlayerInfo = {}, keys = 0) {
  const server = { stage, isOpen: stage > 0, startTime: long(now - 100), stageEndTime: long(now + 3725) };
  setLoginData({
    time: { timestamp: long(now) },
    role: { base: { id: own, level: 30, realmId } },
    allinfo: {
      items: [{ tplId: key, count: long(keys) }],
      tongRenXiangServerInfo: { ...server, serverName: ['甲', '乙', '甲'] },
      tongRenXiangPlayerInfo: { teamId: 5, realmId, configId: outer, maxConfigId: outer, ...info },
    },
  });
}
/**
 * The clock stands still by itself, so it has to be moved on before the new panel is used.
 */
const open = (name: PanelKey) => {
  openPanel(name);
  time.advance(400);
};
/**
 * The last request by name together with what it carried; the two lists grow side by side.
 */
const asked = () => [requests.at(-1), sent.at(-1)];

describe('stages', () => {
  // Sends a stage as the notice does, which is the message that makes the listener follow a
  // change.
  const news = (stage: number) =>
    say({ tongRenXiangServerInfoNotify: { serverInfo: { stage, isOpen: stage > 0, stageEndTime: long(now) } } });

  test('what was opened in one closes with it, and everything with the event', () => {
    begin(3);
    open('PanelTongRenMain');
    open('PanelTongRenMap');
    news(3);
    // An empty notice changes nothing, and neither does one with the same stage; the two toasts at
    // the end come from stages 4 and 0 alone.
    say({ tongRenXiangServerInfoNotify: {} });
    expect([shownPanel('PanelTongRenMain'), shownPanel('PanelTongRenMap')].every(Boolean)).toBe(true);
    news(4);
    // The main panel belongs to the event as a whole and outlives the change from 3 to 4; the map
    // belongs to the fighting and goes.
    expect([!!shownPanel('PanelTongRenMain'), !!shownPanel('PanelTongRenMap')]).toEqual([true, false]);
    open('PanelTongRenAward');
    news(0);
    expect([shownPanel('PanelTongRenMain'), shownPanel('PanelTongRenAward')]).toEqual([undefined, undefined]);
    expect(toasts).toEqual(['此时休整，静候开巷', '铜人巷已散，下回再会']);
  });

  test('whoever sees a fight reads of the end, and what it has brought, after that', () => {
    begin(3);
    open('PanelTongRenMain');
    open('PanelTongRenFight');
    open('PanelFightMain');
    news(4);
    // Arrives while the fight is on the screen, so the listener must hold the hint back.
    say({ tongRenXiangNotifyTongRenLing: { oldNum: long(2), newNum: long(5) } });
    time.advance(400);
    // The alley's own fight panel is gone at once, while the toast and the hint wait until the
    // fight has been hidden.
    expect([toasts, shownPanel('PanelTongRenFight'), shownPanel('PanelTongRenHint')]).toEqual([
      [],
      undefined,
      undefined,
    ]);
    PanelManager.hidePanelByKey('PanelFightMain');
    time.advance(400);
    expect([toasts, !!shownPanel('PanelTongRenHint')]).toEqual([['此时休整，静候开巷'], true]);
  });

  test('the shop and the prizes are there only in their time, and for whom they are', () => {
    const tapAt = (stage: number, info: TongRenXiangPlayerInfo = {}) => {
      // One test goes through several logins, so what the last one left open must go first.
      PanelManager.disposeAllPanel();
      begin(stage, info);
      open('PanelTongRenMain');
      // Emptied after the main panel has opened, so that the list holds just what the taps bring.
      toasts.length = 0;
      const { btnBag, btnTeam } = shownPanel('PanelTongRenMain')!.panel;
      finger.tapOn(btnBag);
      // With a team this tap would ask the server for it and not give a toast.
      if (!info.teamId) finger.tapOn(btnTeam);
      open('PanelTongRenAward');
      const { c_state } = shownPanel('PanelTongRenAward')!.panel.body.comAwardRank;
      return [...toasts, c_state.page];
    };
    expect(tapAt(2, { teamId: 5 })).toEqual(['开巷后方可购买礼包', 'got']);
    expect(tapAt(8, { teamId: 0 })).toEqual(['领奖阶段不可购买礼包', '领奖阶段不可组队', 'got']);
    expect(tapAt(8, { teamId: 5 })).toEqual(['领奖阶段不可购买礼包', 'got']);
    // The only difference from the case before is the rank: with place 3 a prize waits, without
    // one there is nothing to take.
    expect(tapAt(8, { teamId: 5, personRank: 3 })).toEqual(['领奖阶段不可购买礼包', 'get']);
  });

  test('who has no team is told so, but not while he founds one', () => {
    begin(1, { teamId: 0 });
    open('PanelTongRenMain');
    finger.tapOn(shownPanel('PanelTongRenTeamHint')!.panel.body.btnCreate);
    time.advance(400);
    // The news refreshes the main panel, which would urge the player to find a team again if it
    // were on top.
    say({ tongRenXiangPlayerInfoNotify: { playerInfo: { teamId: 0 } } });
    time.advance(400);
    expect(shownPanel('PanelTongRenEstablishTeam')!.onTop).toBe(true);
  });
});

describe('the map', () => {
  // Counts victories over the master with id 101, who guards the door to the inner level.
  const beaten = (times: number) => ({ bossInfo: [{ id: 101, num: long(times) }] });
  const tap = (place: 1 | 2 | 3) => {
    open('PanelTongRenMap');
    // That the next court is open is said once a day.
    if (shownPanel('PanelAlert')) finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
    time.advance(400);
    const screen = shownPanel('PanelTongRenMap')!.panel;
    // Cleared in place, as play handed out these very arrays; what follows then comes from the tap
    // alone.
    requests.length = sent.length = 0;
    finger.tapOn(screen[`comLevel${place}`]);
    time.advance(400);
    return screen;
  };

  // Each row gives the place tapped, changes to the player's record and the answer expected. By
  // default he stands in the outermost level and has been no further, which makes the second court
  // the next and the third one locked.
  test.each<[string, 1 | 2 | 3, TongRenXiangPlayerInfo, string]>([
    ['where he stands he goes on', 1, {}, 'Enter'],
    ['another one he has reached is asked for', 1, { configId: inner, maxConfigId: inner }, '是否要进入铜人外巷'],
    [
      'out of the last one there is no way back',
      1,
      { configId: hall, maxConfigId: hall },
      '不能从最高关卡进入低阶关卡',
    ],
    ['the next but one is locked', 3, {}, '请先解锁铜人内巷'],
  ])('%s', (_, place, info, answer) => {
    begin(3, info);
    tap(place);
    const question = shownPanel('PanelAlert')?.panel.body.tfContent.text;
    // An answer may be a request, a question or a toast. The first that exists is compared, and
    // the request loses its common prefix.
    expect([requests[0]?.replace('TongRenXiang', ''), question, toasts[0]].find(Boolean)).toBe(answer);
  });

  test('that the next court is open is said once a day, and nothing else is forgotten for it', () => {
    // Two keys with the same ending: one begins with a date and is an old mark of the map, the
    // other belongs to a setting and must survive.
    const known = { [`gameSetting_${inner}`]: '{}', [`2001/1/1_${inner}`]: '1' };
    for (const [key, value] of Object.entries(known)) storage.set(key, value);
    // Nine keys are enough to pay for the door, which is what makes the map speak at all.
    begin(3, {}, 9);
    tap(2);
    expect(Object.keys(known).map((key) => storage.get(key))).toEqual(['{}', null]);
    // The same day a second time: the mark set by the first opening keeps the message away.
    open('PanelTongRenMap');
    expect(shownPanel('PanelAlert')).toBeUndefined();
  });

  test('who enters is in the court, also when the one behind it can be opened', () => {
    begin(3, {}, 9);
    const { comWindows } = tap(2);
    finger.tapOn(comWindows.btnPay);
    // With keys left over, the map could announce the third court at this moment. The fight panel
    // has to be opened before the map is refreshed, or that message would come between.
    say({ tongRenXiangEnter: { playerInfo: { teamId: 5, realmId, configId: inner, maxConfigId: inner } } });
    time.advance(400);
    expect(shownPanel('PanelTongRenFight')?.onTop).toBe(true);
  });

  test('the next one is behind its master or a key', () => {
    begin(3, beaten(1));
    const { comWindows, c_hint } = tap(2);
    // One victory of two, and no key: both ways are still shut, yet the window opens and shows
    // what is missing.
    expect([c_hint.page, comWindows.tfEnemyNumber.text, comWindows.c_goTop.page]).toEqual(['yes', '1/2', 'no']);
    finger.tapOn(comWindows.btnPay);
    expect([toasts, requests]).toEqual([['道具不足'], []]);
    // Changed in the data without a message, so the window is not redrawn. The tap still finds the
    // door free, because meetMaster asks for the state anew.
    Datas.allData.tongRenXiangPlayerInfo = { ...Datas.allData.tongRenXiangPlayerInfo, ...beaten(2) };
    finger.tapOn(comWindows.btnFight);
    expect(asked()).toMatchObject(['TongRenXiangEnter', { configId: inner }]);
  });

  test('with the key it opens at once', () => {
    begin(3, {}, 1);
    finger.tapOn(tap(2).comWindows.btnPay);
    // One key is enough here. isCostItem tells the server that the item is to be spent, which the
    // free way does not do.
    expect(asked()).toMatchObject(['TongRenXiangEnter', { configId: inner, isCostItem: true }]);
  });
});

describe('teams', () => {
  test('every team but the first is paid for, and wants a name', () => {
    // createStatus says that the free founding has been used, so c_firstTime shows 'no'.
    begin(1, { teamId: 0, createStatus: true });
    open('PanelTongRenEstablishTeam');
    const { iptName, btnYes, c_firstTime } = shownPanel('PanelTongRenEstablishTeam')!.panel.body;
    finger.tapOn(btnYes);
    expect([toasts, c_firstTime.page]).toEqual([['请输入队伍名称'], 'no']);
    iptName.text = '叩铜会';
    finger.tapOn(btnYes);
    time.advance(400);
    // A valid name leads to a question first; the request goes out after the yes.
    expect(requests).not.toContain('TongRenXiangCreateTeam');
    finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
    expect(asked()).toMatchObject(['TongRenXiangCreateTeam', { teamName: '叩铜会' }]);
  });

  test('who was asked stays marked; a refusal leaves nothing behind', async () => {
    begin(1, { teamId: 0 });
    open('PanelTongRenTeam');
    const team = (teamId: number, serverId: number) => ({ teamId, role: { id: teamId, serverId } });
    // Puts the player on server 2, the same as the second team, so that the filter tapped below
    // leaves that one alone in the list.
    Datas.setRoleBase({ id: own, lsid: 2 });
    await say({ tongRenXiangTeamList: { teams: [team(1, 1), team(2, 2)] } });
    const { list, btnCheckTop } = shownPanel('PanelTongRenTeam')!.panel.body;
    finger.tapOn(list.rows()[1].btnGet);
    await say({ tongRenXiangApplyJoinTeam: {} });
    finger.tapOn(btnCheckTop);
    // The row is drawn anew at another index, and the mark must follow the team and not the
    // position.
    expect(list.rows().map(({ data, c_state }) => [data.teamId, c_state.page])).toEqual([[2, 'yes']]);
    finger.tapOn(list.rows()[0].iconTeam);
    // The tap on the icon asks for a card. When the server refuses, the flag must fall, or the
    // next team searched for would open as a card.
    await say({ error: 868 });
    expect(Datas.tongrenTeamInfo_simple).toBe(false);
  });

  test('who was looking for a team sees the one that has taken him in', () => {
    begin(1, { teamId: 0 });
    open('PanelTongRenMain');
    open('PanelTongRenTeam');
    requests.length = 0;
    // The notice closes both searching panels and, as one of them was on top, asks for the whole
    // team; its answer opens the screen.
    say({ tongRenXiangNotifyTeam: { teamId: 8, teamInfo: { teamId: 8, teamName: '叩铜会' } } });
    expect([shownPanel('PanelTongRenTeam'), shownPanel('PanelTongRenTeamHint'), requests]).toEqual([
      undefined,
      undefined,
      ['TongRenXiangMyTeamInfo'],
    ]);
    say({ tongRenXiangMyTeamInfo: { teamInfo: { teamId: 8 }, rank: 3 } });
    time.advance(400);
    // The page 'no' shows that the screen treats the team as his own.
    expect(shownPanel('PanelTongRenTeamInfo')!.panel.c_other.page).toBe('no');
  });

  test('who is put out of his team reads that; who leaves it himself knows', async () => {
    begin(1, { teamId: own });
    // Nothing was asked before this notice, so the player is told that he is out.
    await say({ tongRenXiangNotifyTeam: {} });
    for (const request of ['tongRenXiangQuitTeam', 'tongRenXiangDisbandTeam'] as const) {
      begin(1, { teamId: own });
      ask(request);
      // The notice comes while the request is still unanswered, and that is how the listener knows
      // whose wish it was. Leaving stays silent here and gets its toast from the answer;
      // disbanding gets it from the notice.
      await say({ tongRenXiangNotifyTeam: {} });
      await say({ [request]: { playerInfo: {} } });
    }
    expect(toasts).toEqual(['你已不在队伍中', '退出成功', '队伍已解散']);
  });

  test('a team stays in sight when the line has been gone, and is asked for again, unless the player was put out of it', () => {
    begin(1, { teamId: own });
    openPanel('PanelTongRenTeamInfo', (screen) => {
      screen.setIsMineTeam(true, 3);
      screen.updateView({ teamId: own, teamName: '叩铜会' });
    });
    time.advance(400);
    // What the server says shows the client its stage.
    say({ tongRenXiangMarkList: {} });
    requests.length = 0;
    comeBack();
    // The screen keeps what it showed while the team is asked for again. Other requests may go out
    // too, so the list need only contain this one.
    expect([shownPanel('PanelTongRenTeamInfo')!.panel.tfTeamName.text, requests]).toEqual([
      '叩铜会',
      expect.arrayContaining(['TongRenXiangMyTeamInfo']),
    ]);
    // An empty record stands for a player who lost his team while the line was gone; the screen
    // then closes on his return.
    Datas.allData.tongRenXiangPlayerInfo = {};
    comeBack();
    expect(shownPanel('PanelTongRenTeamInfo')).toBeUndefined();
  });

  test('who reads the list of applicants sees the next one at once', async () => {
    begin(1);
    open('PanelTongRenApplyOr');
    await say({ tongRenXiangApplyJoinTeamList: {} });
    // Forgets the request made on opening the list, so that the one left over was caused by the
    // notice.
    requests.length = 0;
    await say({ tongRenXiangNotifyApplyTeam: {} });
    expect(requests).toEqual(['TongRenXiangApplyJoinTeamList']);
  });

  test('members are put out while teams form, and only by their leader', () => {
    // The braces in the name must come through as they are, and not be taken for a place to fill
    // in when the question is put together.
    const roles = [{ id: own }, { id: 8, name: '柳{a}' }];
    const show = (stage: number, role: object) => {
      begin(stage, { teamId: own });
      openPanel('PanelTongRenTeamInfo', (screen) => {
        screen.setIsMineTeam(true, 3);
        screen.updateView({ teamId: own, role, roles });
      });
      time.advance(400);
      return shownPanel('PanelTongRenTeamInfo')!.panel;
    };
    const { comRole1, comRole2, comRole3 } = show(2, { id: own });
    // The leader has no button on himself, one on the other member and none on the empty seat.
    expect([comRole1, comRole2, comRole3].map(({ btnClose }) => btnClose.visible)).toEqual([false, true, false]);
    finger.tapOn(comRole2.btnClose);
    // In stage 2 the button is still there, but a tap brings a refusal; in stage 1 it leads to the
    // question.
    expect(toasts).toEqual(['当前不能移出队伍']);
    finger.tapOn(show(1, { id: own }).comRole2.btnClose);
    time.advance(400);
    expect(shownPanel('PanelAlert')!.panel.body.tfContent.text).toBe('是否将 柳{a} 移出队伍');
    // With the other member as leader, the same seat has no button for this player.
    expect(show(1, { id: 8 }).comRole2.btnClose.visible).toBe(false);
  });
});

test('the notice board shows who needs help, and for how long a helper rests', () => {
  begin(3, { helpNum: 2 });
  const mark = (id: number, more: object) => ({
    baseRole: { id },
    configId: 1103,
    monsterId: 23003,
    hp: long(600),
    ...more,
  });
  // Of the two times one has passed and one lies five seconds ahead, so this helper still has to
  // rest for the mark that holds them.
  const resting = { helpInfo: [now - 9, now + 5].map((end) => ({ id: own, num: long(end) })) };
  open('PanelTongRenAnnouncement');
  // Four marks make three rows: the beaten one of another player is left out, while the player's
  // own stays for its reward.
  const marks = [mark(own, { isKill: true }), mark(8, { isKill: true }), mark(9, {}), mark(10, resting)];
  say({ tongRenXiangMarkList: { marks } });
  const { listTeam } = shownPanel('PanelTongRenAnnouncement')!.panel.body;
  const rows = () => listTeam.rows().map((row) => [row.c_state.page, row.btnFight.visible, row.bar.value]);
  // The bar shows the health already taken, which is the full health of the monster less the 600
  // that remain.
  const left = Config.getMonster(23003)!.hp - 600;
  expect(rows().slice(1)).toEqual([
    ['fight', true, left],
    ['fight', false, left],
  ]);
  expect(rows()[0][0]).toBe('get');
  // Six seconds go past the end of the rest, and the button comes back without any news from the
  // server.
  time.advance(6000);
  expect(rows()[2][1]).toBe(true);
  // Between the rounds nobody can help.
  Object.assign(Datas.allData.tongRenXiangServerInfo!, { stage: 4 });
  // The stage was changed in the data alone, so it is the panel's own ticking that has to notice
  // it within a second.
  time.advance(1000);
  expect([rows()[2][1], listTeam.rows()[2].tfExploreTime.text]).toEqual([false, '静候开巷']);
});
