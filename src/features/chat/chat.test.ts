/*
 * Plays the chat from the tap on the strip at home to the bubbles, with the tests speaking for the
 * server. Questions are answered in the order they were asked, so a test decides what arrives and
 * after which tap. What DataChat holds would outlive a test and is cleared before each one.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import type { Component } from '../../kit';
import { finger } from '../../kit/testing';
import { GameWebScocket, netEvents, questions } from '../../net';
import type { BountyHelpDTO, ChatData } from '../../proto';
import { openPanel, type PanelKey, shownPanel } from '../../ui';
import type { UI_ComDialogHelpLeft, UI_ComDialogTextLeft } from '../../ui/views/Chat';
import { DataChat } from '../../widgets/chat/DataChat';
import { play, say } from '../../widgets/testing';
import { PanelMain } from '../main/home/PanelMain';
import { PanelChat } from './PanelChat';

const long = LongTools.numberToLong;
const now = 1_800_000_000;
const me = 7;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('chat', 'main'));
  DataChat.clear();
  // The game's day began two hours ago and ends in 22 hours, which decides whether a call for help
  // has run out.
  const points = [{ id: 72001, lastrefresh: long(now - 7200), nextrefresh: long(now + 79_200) }];
  setLoginData({ time: { timestamp: long(now) }, points, role: { base: { id: me, level: 30, realmId: 1030 } } });
  PanelMain.show();
  time.advance(400);
  // What home has asked for.
  for (const _ of requests.filter((name) => name === 'ChatList')) say({ chatList: {} });
});

/**
 * The age is in seconds before now; rest comes last and overrides any default, even with
 * undefined.
 */
const chat = (msg: string, age = 0, rest: ChatData = {}): ChatData => ({
  from: 9,
  time: long(now - age),
  msg,
  channel: 'WorldChat',
  msgType: 'CommonType',
  gamerInfo: { name: '柳三更', realmId: 1010, skin: { head: 501 } },
  ...rest,
});

const home = () => PanelMain.instance()!.panel;
const isShown = (key: PanelKey) => !!shownPanel(key);

/** Taps the strip at home; the server tells what was said in the world, and then in the guild. */
async function open(...chats: ChatData[]) {
  finger.tapOn(home().comChatEnter);
  const isGuilds = ({ channel }: ChatData) => channel === 'UnionChat';
  // The tap asks for two channels, so two answers are due before the panel can be looked at.
  say({ chatList: { chats: chats.filter((each) => !isGuilds(each)) } });
  await say({ chatList: { chats: chats.filter(isGuilds) } });
  time.advance(400);
  return PanelChat.instance()!.panel.body;
}
const hear = (...chats: ChatData[]) => say({ notifyNewChat: { chats } });

type Bubble = UI_ComDialogTextLeft;
const children = () => PanelChat.instance()!.panel.body.comContent.children as Bubble[];
/**
 * Empty places stand for what is out of view and have no c_time, which tells them from bubbles.
 */
const bubbles = () => children().filter(({ c_time }) => c_time);
const texts = () => bubbles().map(({ tfContent, tfContent2 }) => tfContent.text + tfContent2.text);

test('words of others are shown letter by letter; times tell when a pause has passed', async () => {
  const day = 86_400;
  // Markup, a slot in braces and $&, which String.replace would take for its match, must all come
  // out as typed.
  const name = '[b]{a}$&';
  await open(
    chat('[color=#f00]{a=1}', 3 * day, { gamerInfo: { name } }),
    chat('<emoji>../../x</emoji>', 2 * day),
    chat('$&', 1.2 * day),
    chat('1', 200),
    chat('2', 140),
    chat('3', 79),
    chat('', 70),
    chat('?', 60, { gamerInfo: undefined }),
  );
  // Two of the eight are left out: the empty text and the one without gamerInfo.
  expect(texts()).toEqual(['[color=#f00]{a=1}', '<emoji>../../x</emoji>', '$&', '1', '2', '3']);
  expect(bubbles()[0].tfName.text).toBe(name);
  // A time stands above a message that comes more than 60 s after the one before: from 200 to 140
  // s is 60 and shows none, from 140 to 79 s is 61 and does.
  expect(bubbles().map(({ c_time }) => c_time.page)).toEqual(['4day', '3day', '3day', '1day', 'notime', '1day']);
});

test('what is written goes to the channel of the tab, and comes back when it was refused', async () => {
  const { iptContent, btnSend, btnEmoji, comEmoji, c_emoji, c_tab, btnTabGang } = await open(chat('x'));
  finger.tapOn(btnSend);
  expect(requests.at(-1)).toBe('ChatList');
  // 35 letters and a flame of two 16-bit units make 37, one over the limit of 36; the flame goes
  // whole, not by half.
  iptContent._typed(`${'铁'.repeat(35)}🔥`);
  expect(iptContent.text).toBe('铁'.repeat(35));
  iptContent._typed(' ');
  finger.tapOn(btnSend);
  expect([sent.at(-1), iptContent.text]).toMatchObject([
    { server: 0, msg: ' ', channel: 'WorldChat', msgType: 'CommonType', helpId: 0 },
    '',
  ]);
  // On a slow line a face may follow before the words have got through.
  finger.tapOn(btnEmoji);
  finger.tapOn(comEmoji.listEmoji.rows()[0]);
  expect(sent.at(-1)).toMatchObject({ msg: '<emoji>1</emoji>' });
  // The refusal answers the space, which was asked first. Its text comes back because the field is
  // empty and the list holds no copy of it.
  await say({ error: 500 });
  expect(iptContent.text).toBe(' ');
  await say({ chat: {} });

  finger.tapOn(btnEmoji);
  expect(c_emoji.page).toBe('open');
  finger.tapOn(comEmoji.listEmoji.rows()[2]);
  expect([sent.at(-1), c_emoji.page]).toMatchObject([{ msg: '<emoji>3</emoji>' }, 'close']);
  await say({ chat: {} });

  finger.tapOn(btnTabGang);
  expect([c_tab.page, toasts.at(-1)]).toEqual(['Common', '尚未入帮，帮中话听不见']);
  Datas.allData.gangdata.gang = { id: long(1) };
  finger.tapOn(btnTabGang);
  iptContent._typed('帮主');
  iptContent._tell('submit');
  expect(sent.at(-1)).toMatchObject({ msg: '帮主', channel: 'UnionChat' });
});

// The last value tells whether the chat still opens: a tap of the player's own calls it off, a
// panel that opens by itself does not.
test.each([
  ['has gone on before the words arrive is not called back', () => finger.tapOn(home().comRankLevel.btnTupo), false],
  ['is disturbed before the words arrive finds them all the same', () => openPanel('PanelTupo'), true],
])('who %s', async (_, happen, isOpen) => {
  finger.tapOn(home().comChatEnter);
  happen();
  time.advance(400);
  expect(isShown('PanelTupo')).toBe(true);
  say({ chatList: {} });
  await say({ chatList: {} });
  expect(isShown('PanelChat')).toBe(isOpen);
});

test('only members are at the tab of a guild', async () => {
  // The event's message is newer, yet onShown passes over event channels and picks the tab by the
  // world's.
  const { c_tab, btnTabGang, btnSend, iptContent, tfEmpty } = await open(
    chat('x', 9),
    chat('y', 0, { channel: 'LionKingChat' }),
  );
  expect([c_tab.page, toasts]).toEqual(['Common', []]);
  Datas.allData.gangdata.gang = { id: long(1) };
  finger.tapOn(btnTabGang);
  expect([c_tab.page, tfEmpty.visible]).toEqual(['Gang', true]);
  hear(chat('z', 0, { channel: 'UnionChat' }));
  expect(tfEmpty.visible).toBe(false);
  // What a member was about to say is not said to everybody when he is sent away.
  iptContent._typed('密语');
  finger.tapOn(btnSend);
  iptContent._typed('暗号');
  // Being sent away turns the tab to the world and puts the second text aside as the guild's
  // draft. The refused first text then finds that draft taken and is dropped, so neither shows up
  // in the world's field.
  say({ notifyGangKickout: {} });
  expect([c_tab.page, iptContent.text]).toEqual(['Common', '']);
  await say({ error: 3016 });
  expect(iptContent.text).toBe('');
});

test('what a finger is on does not slip away while others talk', async () => {
  await open(...Array.from({ length: 12 }, (_, i) => chat(`${i}`, 12 - i, { from: 100 + i })));
  const { comHead } = bubbles()[1];
  const speaker = comHead.data;
  const { x, y } = comHead.toGlobal({ x: 40, y: 40 });
  finger.down(x, y);
  // While the finger is down, add neither scrolls nor cuts, so the same head is still under it
  // when it lifts.
  for (let i = 0; i < 9; i++) hear(chat('!'));
  finger.up(x, y);
  expect([requests.at(-1), sent.at(-1)]).toMatchObject(['GetUserInfo', { queryId: speaker }]);
  hear(chat('?'));
  expect(texts().at(-1)).toBe('?');
});

test.each([
  ['has got through', [chat('有人吗', 0, { from: me })], ''],
  ['has not', [], '有人吗'],
])('what %s when the line broke stands in the field again only if nobody has read it', async (_, chats, text) => {
  const { iptContent, btnSend } = await open();
  iptContent._typed('有人吗');
  finger.tapOn(btnSend);
  // The count rises before the waiting send goes on. So send sees another line, asks for the list
  // and compares how often the words stand in it: from 0 to 1 means that they got through.
  questions.lose();
  GameWebScocket.connectedCount++;
  questions.enter();
  await say({});
  expect(iptContent.text).toBe('');
  await say({ chatList: { chats } });
  expect(iptContent.text).toBe(text);
});

test('an evening of talk keeps the newest hundred of each channel', async () => {
  const guild = { channel: 'UnionChat' } as const;
  await open(chat('guild', 6, guild), chat('old', 5));
  // Even numbers go to the world, odd ones to the guild. Each channel keeps 100, which makes 200,
  // and 9998 is the world's last.
  for (let i = 0; i < 10_000; i++) hear(chat(`${i}`, 0, i % 2 ? guild : {}));
  expect(DataChat.chatList.length).toBe(200);
  // The column is cut back to 100 when it exceeds 110, and bubbles stand just where the view is.
  expect([children().length <= 110, bubbles().length < 12, texts().at(-1)]).toEqual([true, true, '9998']);
  // After a lost line the server is asked again, and tells much of the same.
  sent.length = 0;
  netEvents.emit('loginData');
  expect(sent.slice(0, 2)).toMatchObject([{ channel: 'WorldChat' }, { channel: 'UnionChat' }]);
  const known = DataChat.chatList.slice();
  // Of these five, four are known: 9998 comes twice but is held once, so one is added and the
  // oldest falls out.
  say({ chatList: { chats: [...known.slice(0, 3), chat('9998'), chat('9998')] } });
  expect(DataChat.chatList.slice(0, -1)).toEqual(known.slice(1));

  const { scroll } = PanelChat.instance()!.panel.body.comContent;
  scroll!.toTop();
  expect(bubbles()[0]).toBe(children()[0]);
  expect(bubbles().length).toBeLessThan(12);
});

test('a call for help tells what the reader can do about it', async () => {
  Config.Data.TongJiLingTask = [{ id: 1, quality: 3, realm: 3 }] as never;
  const task = { TaskId: 1, BossHp: long(5) };
  Datas.role.base.realmId = 1280;
  const call = (id: number, help: BountyHelpDTO = {}, rest: ChatData = {}) => ({
    ...chat('', 0, { msgType: 'BountyType', from: help.pId ?? 9, ...rest }),
    helpInfo: { BountyId: long(id), pId: 9, base: task, ...help },
  });
  const cards = () => (children() as Component[] as UI_ComDialogHelpLeft[]).map(({ comTjl }) => comTjl);
  const states = () => cards().map(({ c_state }) => c_state.page);
  await open(call(1), call(2, { helps: [me] }), call(3, { pId: me }));
  expect(states()).toEqual(['help', 'helped', 'oneself']);
  expect(cards()[0].c_quality.page).toBe('3');
  finger.tapOn(cards()[0].btnAssist);
  expect([requests.at(-1), sent.at(-1)]).toMatchObject(['BountyHelp', { BountyId: long(1) }]);
  // A second fight would go unseen.
  say({ notifyNewChat: { chats: [call(6)] } });
  finger.tapOn(cards().at(-1)!.btnAssist);
  expect(requests.filter((name) => name === 'BountyHelp')).toHaveLength(1);
  say({ chatBountyHelpUpdate: { chats: call(1, { base: { ...task, BossHp: long(0) } }) } });
  expect(states()[0]).toBe('finished');

  Datas.role.base.realmId = 1010;
  DataChat.clear();
  say({
    chatList: { chats: [call(4), call(5, {}, { time: long(now - 86_400) }), chat('', 0, { msgType: 'BountyType' })] },
  });
  // The call without helpInfo is left out, and the older one stands first. It dates from before
  // the refresh two hours ago and has run out; the other fails on realm 1010.
  expect(states()).toEqual(['timeLimit', 'realmLess']);

  // The day ends while somebody reads.
  const tomorrow = { id: 72001, lastrefresh: long(now + 79_200), nextrefresh: long(now + 165_600) };
  // The new day begins after both calls were made, so both have run out.
  say({ notifyPointUpdate: { points: [tomorrow] } });
  expect(states()).toEqual(['timeLimit', 'timeLimit']);
});
