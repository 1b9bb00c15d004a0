/*
 * Walks through the ways into a guild: the list, the card, founding, flags and late or unexpected
 * admission. Server messages come from say(), the clock moves only by time.advance(), and what the
 * screens send or tell is collected in requests, sent and toasts. Each test starts from a player
 * without a guild; login() can be called again with guild data. Waiting is part of the steps:
 * screen() gives a panel half a second to appear, and shorter advances let a redraw happen.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime, setLoginData } from '../../../data';
import type { HandClock } from '../../../engine/testing';
import { finger } from '../../../kit/testing';
import { netEvents } from '../../../net';
import type { GangBaseDTO, GangData, GangDutyType } from '../../../proto';
import { openPanel, type PanelKey, shownPanel } from '../../../ui';
import { play, say } from '../../../widgets/testing';
import { DataGang } from '../DataGang';

const long = LongTools.numberToLong;
const now = 1_800_000_000;
const gold = 4010020;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('guild', 'main'));
  login();
});

function login(gangdata: GangData = {}, golds = 500) {
  // The player's realm of 1030 is what the guilds' demands are measured against.
  setLoginData({
    time: { timestamp: long(now) },
    role: { base: { id: 7, name: '我', level: 20, realmId: 1030 } },
    allinfo: { gangdata, items: [{ tplId: gold, count: long(golds) }] },
  });
}

function screen<Key extends PanelKey>(key: Key) {
  time.advance(500);
  return shownPanel(key)!;
}

const guild = (id: number, level: number, rest: GangBaseDTO = {}) => ({ id: long(id), level, name: `${id}`, ...rest });

test('guilds stand in the order of their levels; one that was asked is marked, one too proud is not asked', async () => {
  say({ gangList: { list: [guild(9, 3, { realmId: 1050 }), guild(4, 5), guild(2, 5)] } });
  const { list } = screen('PanelGangRequest').panel.body;
  expect(list.rows().map(({ tfName }) => tfName.text)).toEqual(['2', '4', '9']);
  // Clears what was sent so far, so that the next check sees only the effect of the tap.
  requests.length = 0;
  finger.tapOn(list.rows()[2].btnReq);
  // This guild asks for realm 1050, above the player's 1030, so there is a toast and no request.
  expect([requests, toasts.length]).toEqual([[], 1]);
  finger.tapOn(list.rows()[1].btnReq);
  expect([requests, sent.at(-1)]).toMatchObject([['GangJoin'], { gangid: long(4) }]);
  await say({ gangJoin: { gangid: long(4) } });
  // The mark appears only after the server's answer, and on the guild asked alone.
  expect(list.rows().map(({ c_requestEd }) => c_requestEd.page)).toEqual(['no', 'yes', 'no']);
});

test('the card of a guild has a way in, until one has asked or when it is only to be read', async () => {
  // The index serves as id, name and power alike. Master 2 and assistant 4 lead, the elites follow
  // by power as 3 and 1, and 0 without a duty comes last.
  const roles = (['GT_None', 'GT_Elite', 'GT_Master', 'GT_Elite', 'GT_Assistant'] as GangDutyType[]).map((type, i) => ({
    ganginfo: { type },
    data: { id: i, name: `${i}`, power: long(i) },
  }));
  const visit = () => say({ gangQuery: { gang: { id: long(4), name: '四' }, roles } });
  // Makes the next card one for reading only. It holds for a single answer: the second visit,
  // without setting it again, shows the way in.
  Datas.gangInfoLook = true;
  visit();
  const { body } = screen('PanelGangApplyForJoin').panel;
  expect(body.list.rows().map(({ tfName }) => tfName.text)).toEqual(['2', '4', '3', '1', '0']);
  expect(body.c_tab.page).toBe('look');
  visit();
  time.advance(50);
  expect(body.c_tab.page).toBe('join');
  finger.tapOn(body.btnJoin);
  await say({ gangJoin: { gangid: long(4) } });
  expect(body.c_tab.page).toBe('look');
});

test('who founds a guild pays, names it and chooses its flag', async () => {
  openPanel('PanelMain');
  // An answer without a list is drawn as an empty one.
  say({ gangList: {} });
  const { body: none } = screen('PanelGangRequest').panel;
  expect(none.c_state.page).toBe('yes');
  finger.tapOn(none.btnEstablish);
  const { body } = screen('PanelGangCreate').panel;
  requests.length = 0;
  // Spaces alone count as no name.
  body.iptName.text = '  ';
  finger.tapOn(body.btnCreate);
  expect(toasts).toHaveLength(1);

  finger.tapOn(body.btnChangeFlag);
  const flags = screen('PanelGangFlag').panel.body;
  // Rows say 'yes' for unlocked flags, so the first three can be chosen.
  expect(flags.list.rows().map(({ c_lock }) => c_lock.page)).toEqual([
    'yes',
    'yes',
    'yes',
    'no',
    'no',
    'no',
    'no',
    'no',
  ]);
  finger.tapOn(flags.list.rows()[4]);
  finger.tapOn(flags.btnSure);
  // The preview shows the locked flag, but confirming it brings the second toast and no choice.
  expect([flags.c_lock.page, toasts.length]).toEqual(['yes', 2]);
  finger.tapOn(flags.list.rows()[1]);
  finger.tapOn(flags.btnSure);
  time.advance(50);
  // The flag screen stays open after a choice, and its mark has moved to the second row.
  expect(flags.list.rows().findIndex(({ c_use }) => c_use.page === 'yes')).toBe(1);
  finger.tapOn(flags.btnClose);
  time.advance(500);

  body.iptName.text = ' 铁炉堂 ';
  finger.tapOn(body.btnCreate);
  // The name goes out trimmed, with the flag of the second row and quick joining ticked by
  // default.
  expect([requests.at(-1), sent.at(-1)]).toMatchObject(['GangCreate', { flag: 2, name: '铁炉堂', autoJoin: true }]);
  // Who looks at flags again until the answer is there finds them gone.
  finger.tapOn(body.btnChangeFlag);
  expect(screen('PanelGangFlag')).toBeDefined();
  await say({ gangCreate: { info: { id: long(6), name: '铁炉堂', flag: 2 } } });
  time.advance(500);
  const left = ['PanelGangFlag', 'PanelGangCreate', 'PanelGangRequest'] as const;
  // The answer closes all doors at once, also the flag screen that was reopened meanwhile.
  expect(left.filter((key) => shownPanel(key))).toEqual([]);
  expect(screen('PanelGang').panel.comHall.tfName.text).toBe('铁炉堂');
  expect(screen('PanelMain').panel.visible).toBe(false);
});

test('who is let in late stays where he has gone meanwhile, and reads it', async () => {
  openPanel('PanelMain');
  say({ gangList: { list: [guild(4, 1)] } });
  finger.tapOn(screen('PanelGangRequest').panel.body.list.rows()[0].btnReq);
  finger.tapOn(screen('PanelGangRequest').panel.body.btnClose);
  time.advance(500);
  // With the list closed and another panel than PanelMain on top, the player counts as busy when
  // the answer comes.
  openPanel('PanelAlert');
  time.advance(500);
  await say({ gangJoin: { gang: guild(4, 1) } });
  time.advance(500);
  // The guild is his already, but its screen is not forced on him; a toast tells him instead.
  expect([shownPanel('PanelGang'), toasts.at(-1), DataGang.gang?.name]).toEqual([undefined, '4开门迎你入帮', '4']);
});

test('who is admitted while he looks at the guilds reads it, and goes on looking', async () => {
  openPanel('PanelMain');
  say({ gangList: { list: [guild(4, 1)] } });
  // A notice from the server, unlike the answer to his own request, leaves the list open and only
  // brings a toast.
  await say({ notifyJoinGang: { gang: guild(4, 1) } });
  time.advance(500);
  expect([shownPanel('PanelGang'), toasts.at(-1)]).toEqual([undefined, '4开门迎你入帮']);
  expect(shownPanel('PanelGangRequest')).toBeDefined();
});

test('who was let in while the line was down does not stand at the doors any more', () => {
  openPanel('PanelMain');
  say({ gangList: { list: [guild(4, 1)] } });
  expect(screen('PanelGangRequest')).toBeDefined();
  // The new login data already holds the guild; the event then plays the return of the connection.
  login({ gang: guild(4, 1), role: {} });
  netEvents.emit('loginData');
  expect([screen('PanelGang').panel.comHall.tfName.text, shownPanel('PanelGangRequest')]).toEqual(['4', undefined]);
});

test('only the master changes a flag; one that was won says how long it stays', () => {
  const flags = [{ tplId: 7, expireTime: long(now + 25 * 3600) }];
  login({ gang: { id: long(1), level: 5, flag: 7, flags }, role: { type: 'GT_Elite' } });
  openPanel('PanelGangFlag');
  const { body } = screen('PanelGangFlag').panel;
  const usable = () => body.list.rows().filter(({ c_lock }) => c_lock.page === 'yes').length;
  // The won flag makes 6 usable ones, and being in use it is previewed first. Its 25 hours read as
  // one day and one hour.
  expect([body.c_canEdit.page, usable(), body.tfTime.text]).toEqual(['no', 6, '1天1小时']);
  finger.tapOn(body.list.rows()[7]);
  expect([body.c_lock.page, body.tfTime.text]).toEqual(['yes', '']);
  Datas.allData.gangdata.role!.type = 'GT_Master';
  // An expiry of -1 takes the flag away, leaving 5. The duty is written just before, so that the
  // redraw after this message shows both changes.
  say({ notifyGangChangeFlags: { flags: [{ tplId: 7, expireTime: long(-1) }] } });
  expect([body.c_canEdit.page, usable()]).toEqual(['yes', 5]);
});

test('the hunt says why it is closed, and when it ends', () => {
  // Opens the hunt on all weekdays, so the day on which the fixed time falls doesn't matter.
  Object.assign(Config.Data.ConstServer, { gangChallengeOpenWeekDay: [1, 2, 3, 4, 5, 6, 7] });
  login({ gang: { id: long(1), level: 5, members: 3 }, role: { type: 'GT_None', joinTime: long(now) } });
  const passed = ServerTime.getDayPassSec();
  // The hours are set around the present second, opened 5 seconds ago with 60 to go, which holds
  // in any time zone.
  Config.Data.ConstServer.gangChallengeOpenDayTime = [passed - 5, passed + 60];
  openPanel('PanelGang');
  const { btnFIght, tfFightLessTm, c_tab, comHall } = screen('PanelGang').panel;
  finger.tapOn(btnFIght);
  // The hunt is open, but a member who joined this very moment is turned away with the reason.
  expect([toasts, c_tab.page, comHall.tfMemberNum.text]).toEqual([
    [Config.Data.Lang.gangBossNewUserLimit],
    'no',
    '3/32',
  ]);
  // The 60 seconds left are shown; 61 seconds later the hunt is over and the text hides.
  expect([tfFightLessTm.visible, tfFightLessTm.text]).toEqual([true, '余 00:01:00']);
  time.advance(61_000);
  expect(tfFightLessTm.visible).toBe(false);
});
