/*
 * Plays the guild's member screens from the outside: a login gives the player a duty, fingers tap,
 * say stands in for the server, and the tests look at pages, texts and requests. All of them share
 * the clock, the request lists and the toasts that beforeEach renews. The clock moves only when a
 * test advances it, so a step that needs a delay has to advance it first.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../../app';
import { Datas, setLoginData } from '../../../data';
import type { HandClock } from '../../../engine/testing';
import { finger } from '../../../kit/testing';
import { netEvents } from '../../../net';
import {
  encodeGangDutyType,
  type GangDTO,
  type GangDutyType,
  type GangRoleDTO,
  type GangRoleInfo,
} from '../../../proto';
import { openPanel, PanelManager, shownPanel } from '../../../ui';
import { play, say } from '../../../widgets/testing';
import { PanelGangApplyFor } from './PanelGangApplyFor';
import { PanelGangCompileDocument } from './PanelGangCompileDocument';
import { PanelGangHall } from './PanelGangHall';
import { PanelGangManage } from './PanelGangManage';
import { PanelGangMessage } from './PanelGangMessage';
import { PanelGangNews } from './PanelGangNews';

const long = LongTools.numberToLong;
/**
 * In seconds, as the login and lastQuitTime have it; the times of the news below are milliseconds.
 */
const now = new Date(2026, 5, 3, 12).getTime() / 1000;
const me = 7;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('guild'));
});
afterEach(() => {
  // Panels outlive a test otherwise, and the next one would find them still shown.
  PanelManager.disposeAllPanel();
  time.restore();
});

/**
 * Makes the player master by masterid as well as by duty, since screens may ask for either; under
 * any other duty the master is 1. What is passed in gang or role is spread last and so wins over
 * these defaults.
 */
function login(type: GangDutyType, gang: GangDTO = {}, role: GangRoleDTO = {}) {
  setLoginData({
    time: { timestamp: long(now) },
    role: { base: { id: me, name: '我', level: 20, realmId: 1010 } },
    allinfo: {
      gangdata: {
        gang: { id: long(1), name: '铁炉堂', level: 5, members: 3, masterid: type === 'GT_Master' ? me : 1, ...gang },
        role: { id: me, type, ...role },
      },
    },
  });
}

/**
 * Lets a second pass after showing, so that the body is handed out ready for taps.
 */
const open = <Body>({ panel }: { panel: { body: Body } }) => {
  time.advance(1000);
  return panel.body;
};

/**
 * Without away the member is online; with it he is offline and left that many seconds before now.
 */
const member = (id: number, power: number, type?: GangDutyType, away?: number): GangRoleInfo => ({
  ganginfo: { type },
  data: { id, name: `${id}`, power: long(power), online: !away, lastQuitTime: long(now - (away ?? 0)) },
});

test('the hall has its people by duty and power, and says how long they are away', async () => {
  login('GT_Master');
  const { list } = open(PanelGangHall.show());
  const hour = 3600;
  // Each absence sits at or just beside a limit: 59 minutes is still below the hour, 24 hours less
  // one minute still counts as the first day, and exactly 24 and 72 hours already belong to the
  // next page. The powers run against the duties, so 3 with 5 must stand above 5 with 95.
  const roles = [
    member(2, 90, 'GT_Elite', 59 * 60),
    member(3, 5, 'GT_Assistant', 30),
    member(4, 100, 'GT_None', 24 * hour),
    member(5, 95, 'GT_Elite', 24 * hour - 60),
    member(6, 1, 'GT_None', 72 * hour),
    member(me, 10, 'GT_Master'),
  ];
  await say({ gangRoles: { roles } });
  const rows = list.rows().map(({ data, c_LogIn, c_tab }) => [data.data.id, c_LogIn.page, c_tab.page]);
  // Member 3 is marked offline, but 30 seconds are less than the first step of a minute, so his
  // page is still OnLine.
  expect(rows).toEqual([
    [me, 'OnLine', 'hall'],
    [3, 'OnLine', 'hall_edit'],
    [5, 'oneDay', 'hall_edit'],
    [2, 'min', 'hall_edit'],
    [4, 'twoDay', 'hall_edit'],
    [6, 'else', 'hall_edit'],
  ]);
  // Rounded down: 86340 seconds are 23 full hours, and 3540 seconds are 59 minutes.
  expect([list.rows()[2].tfTame1.text, list.rows()[3].tfTame0.text]).toEqual(['23小时前', '59分钟前']);

  // A duty that is full, or that he has already, cannot be given.
  finger.tapOn(list.rows()[2].btnManage);
  time.advance(1000);
  const edit = shownPanel('PanelGangEdit')!.panel.body;
  expect([edit.btnSetAssistant, edit.btnSetElite, edit.btnSetNone].map(({ title }) => title)).toEqual([
    '副帮主 1/2',
    '精英 2/6',
    '成员',
  ]);
  // Member 5 is elite already, so this tap must send nothing.
  finger.tapOn(edit.btnSetElite);
  expect(requests).not.toContain('GangAppoint');
  // Handing over the guild goes through a question first; the request leaves only with btnYes.
  finger.tapOn(edit.btnSetMaster);
  expect(requests).not.toContain('GangAppoint');
  time.advance(1000);
  finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
  expect(sent.at(-1)).toMatchObject({ gangDutyType: 4, roleid: 5 });
  // The player loses his own mastery by this answer: the edit panel closes, 5 moves to the top,
  // and no row can be edited any more.
  await say({ gangAppoint: { gangDutyType: 4, roleid: 5 } });
  expect([shownPanel('PanelGangEdit'), list.rows()[0].data.data.id]).toEqual([undefined, 5]);
  expect(list.rows().some(({ c_tab }) => c_tab.page === 'hall_edit')).toBe(false);
});

// The size counts the master too, so these are the two sides of the limit: 13 people take two
// questions, 14 take one.
test.each([
  [13, 2],
  [14, 1],
])('who sends somebody away from %i people is asked %i times', async (size, questions) => {
  login('GT_Master');
  const { list } = open(PanelGangHall.show());
  // None of them has a duty, so the master stays in row 0 in spite of his power of 1, and row 1 is
  // somebody who can be sent away.
  const others = Array.from({ length: size - 1 }, (_, i) => member(20 + i, i));
  await say({ gangRoles: { roles: [member(me, 1, 'GT_Master'), ...others] } });
  finger.tapOn(list.rows()[1].btnManage);
  time.advance(1000);
  finger.tapOn(shownPanel('PanelGangEdit')!.panel.body.btnFire);
  // Looks before every answer that nothing has gone out yet, so a request sent after the first of
  // two questions would fail here.
  for (let i = 0; i < questions; i++) {
    expect(requests).not.toContain('GangAppoint');
    time.advance(1000);
    finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
    time.advance(200);
  }
  expect(sent.at(-1)).toMatchObject({ gangDutyType: -1 });
});

test('the rules of the door are sent on leaving, if the player has changed them', async () => {
  login('GT_Assistant', { realmId: 1070, autoJoin: true });
  let body = open(PanelGangApplyFor.show());
  PanelGangApplyFor.dispose();
  // Opened and closed without a change, the panel has asked for the list and sent no rules.
  expect(requests).toEqual(['GangAskList']);

  body = open(PanelGangApplyFor.show());
  finger.tapOn(body.checkAstrict);
  finger.tapOn(body.checkRandom);
  // An answer of the server leaves alone what is not sent yet.
  await say({ gangAskList: { list: [] } });
  PanelGangApplyFor.dispose();
  // The first two requests belong to the two openings; the rules follow only when the panel is
  // disposed.
  expect(requests.slice(2)).toEqual(['GangMinRealmId', 'GangAotoJoin']);

  open(PanelGangApplyFor.show()).checkRandom.selected = false;
  // Emptied so that the comparison below sees only what the kick-out causes: the panel closes, but
  // no rules are sent for a guild the player is no longer in.
  requests.length = 0;
  await say({ notifyGangKickout: {} });
  expect([requests, shownPanel('PanelGangApplyFor')]).toEqual([[], undefined]);
});

test('who asks to come in is answered, the strongest first if that is wanted', async () => {
  login('GT_Master');
  const { list, checkFight, btnReject, c_vacant, tfTodyJoinInfo } = open(PanelGangApplyFor.show());
  // The id equals the power, so the orders below can be read as powers. The name looks like a
  // placeholder on purpose.
  const people = [300, 900, 500].map((power) => ({ id: power, name: '{a}', power: long(power) }));
  await say({ gangAskList: { list: people } });
  const order = () => list.rows().map(({ data }) => data.id);
  expect(order()).toEqual([300, 900, 500]);
  finger.tapOn(checkFight);
  expect(order()).toEqual([900, 500, 300]);
  // A tap that was meant for who stood there before decides about nobody.
  finger.tapOn(list.rows()[0].btnYes);
  expect(requests).not.toContain('GangReplyJoin');
  // After this pause the same tap on the same row counts, and it goes to 900, who stands there
  // since the sorting.
  time.advance(300);
  finger.tapOn(list.rows()[0].btnYes);
  expect(sent.at(-1)).toMatchObject({ replyType: 1, joinid: 900 });
  await say({ gangReplyJoin: { replyType: 1, joinid: 900 } });
  // An accepted applicant is not just struck from the list; the list is asked for again.
  expect(requests.at(-1)).toBe('GangAskList');
  await say({ gangAskList: { list: people.slice(0, 1) } });
  expect([order(), tfTodyJoinInfo.text]).toEqual([[300], '今日收了 1/50 人']);
  time.advance(300);
  finger.tapOn(btnReject);
  await say({ gangReplyJoin: {}, gangAskList: {} });
  expect(c_vacant.page).toBe('yes');
});

test('duties say who may write what; a text is cut where the server ends it', async () => {
  login('GT_Assistant', { claim: '旧' });
  const body = open(PanelGangManage.show());
  // An assistant may write the manifesto but neither the name nor the WeiXin entry; each refusal
  // gives one toast.
  finger.tapOn(body.btnEditerName);
  finger.tapOn(body.btnEditerWeiXin);
  expect(toasts).toHaveLength(2);
  finger.tapOn(body.btnEditerManifesto);
  time.advance(1000);
  const { ipt, btnSave } = PanelGangCompileDocument.instance()!.panel.body;
  expect(ipt.text).toBe('旧');
  // The hammer takes two code units, which makes the text 41 long. A cut at 40 would leave half of
  // it, and limitLength drops such a half, so 39 characters remain.
  ipt._typed(`${'字'.repeat(39)}🔨`);
  finger.tapOn(btnSave);
  expect(sent.at(-1)).toMatchObject({ claim: '字'.repeat(39) });
  // Saving changes nothing on the screen behind; the new text shows only once notifyGangClaim
  // brings it.
  expect(body.tfText.text).toBe('旧');
  // After an error the panel stays open with what was typed, so that it can be saved again.
  await say({ error: 501 });
  expect([shownPanel('PanelGangCompileDocument') && ipt.text, body.tfText.text]).toEqual(['字'.repeat(39), '旧']);
  finger.tapOn(btnSave);
  await say({ gangClaim: {}, notifyGangClaim: { claim: '{a}[b]' } });
  expect([shownPanel('PanelGangCompileDocument'), body.tfText.text]).toEqual([undefined, '{a}[b]']);
});

test('the master ends the guild, others leave it', async () => {
  for (const [duty, request] of [
    ['GT_Master', 'GangDisband'],
    ['GT_None', 'GangQuit'],
  ] as const) {
    // Logs in anew each round, because the round before has ended without a guild.
    login(duty);
    finger.tapOn(open(PanelGangMessage.show()).btnQuit);
    time.advance(1000);
    finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
    expect(requests.at(-1)).toBe(request);
    await say(duty === 'GT_Master' ? { gangDisband: {} } : { gangQuit: {} });
    expect([Datas.allData.gangdata.gang, shownPanel('PanelGangMessage')]).toEqual([undefined, undefined]);
  }
});

test('who is made master in front of the open box ends the guild instead of leaving it', async () => {
  login('GT_None');
  const { btnQuit, c_isMaster } = open(PanelGangMessage.show());
  expect([btnQuit.title, c_isMaster.page]).toEqual(['离开帮会', 'no']);
  // The login named 1 as master, so the page can turn to yes only if this notice has moved
  // masterid to the player.
  await say({ notifyGangAppoint: { gangDutyType: encodeGangDutyType.GT_Master } });
  expect([btnQuit.title, c_isMaster.page]).toEqual(['解散帮会', 'yes']);
});

test('who was sent away while the line was down finds no screen of the guild any more', () => {
  login('GT_None');
  for (const key of ['PanelMain', 'PanelGang', 'PanelGangHall'] as const) {
    openPanel(key);
    time.advance(1000);
  }
  // A login without allinfo carries no guild. The event has to follow by itself, as setLoginData
  // only fills in the data and the screens close on loginData.
  setLoginData({ role: { base: { id: me } } });
  netEvents.emit('loginData');
  expect([shownPanel('PanelGang'), shownPanel('PanelGangHall')]).toEqual([undefined, undefined]);
});

test('news stand below their day; names in them are only names', async () => {
  login('GT_None');
  const at = (day: number, hour: number) => long(new Date(2026, 5, day, hour, 5).getTime());
  // The first name is itself "%s" and must not swallow the second one; 999 has no format in the
  // table and gives an empty line instead of an error.
  const news = [
    { id: 2, upTime: at(3, 9), params: ['%s', '{a}'] },
    { id: 1, upTime: at(3, 8), params: ['甲', '乙'] },
    { id: 999, upTime: at(2, 8) },
  ];
  open(PanelGangMessage.show());
  // The answer itself brings up the news panel; nothing else here opens it.
  await say({ gangNews: { news } });
  time.advance(1000);
  const rows = PanelGangNews.instance()!.panel.body.list.rows();
  expect(rows.map(({ c_dayShow, tfTame, tfEvent }) => [c_dayShow.page, tfTame.text, tfEvent.plainText])).toEqual([
    ['yes', '09:05', '%s同意{a}加入帮会'],
    ['no', '08:05', '甲创建了帮会'],
    ['yes', '08:05', ''],
  ]);
});
