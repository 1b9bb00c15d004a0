/*
 * Feeds server messages to the listener chain and checks what they do to the player state, the
 * toasts and the requests sent back. `say` plays the server: it encodes a message and decodes it
 * again, which raises the events that the listeners handle. Requests end in a fake socket, which
 * decodes their bytes into `requests`. The records start anew before each test, while the
 * registrations at the top are made once for the file.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GameEvents, LongTools, offer } from '../../app';
import { useRealTables } from '../../config/testing';
import { Datas, onAccountChange, ServerTime, setLoginData } from '../../data';
import { log } from '../../engine';
import { type HandClock, headless } from '../../engine/testing';
import { decodeS2C } from '../../proto';
import { decodeC2S, encodeS2C, type S2C } from '../../proto/server';
import { type BasePanel, PanelManager } from '../../ui';
import {
  GameServerSenderNew,
  type GameWebScocket,
  NewServerMsgRunnerCtrl,
  netEvents,
  questions,
  registerNet,
} from '..';

const long = LongTools.numberToLong;
const say = (message: S2C) => decodeS2C(encodeS2C(message));

let time: HandClock;
let requests: object[];
let toasts: string[];
let left: number;

registerNet();
onAccountChange('login', () => left++);
// A change of account empties the list, so a toast found afterwards was shown after this handler
// ran. The test of a login without a role relies on that.
onAccountChange('toasts', () => {
  toasts = [];
});

beforeEach(() => {
  time = headless(new Date(2024, 5, 5, 12).getTime());
  useRealTables();
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(log, level).mockReturnValue();
  requests = [];
  toasts = [];
  left = 0;
  offer('login', {
    toast: (text) => void toasts.push(text),
    // Confirms at once; otherwise a flow that asks the player first would stop at its question.
    askPlayer(_texts, yes) {
      yes();
      return () => {};
    },
  });
  const send = (bytes: Uint8Array) => requests.push(decodeC2S(bytes));
  GameServerSenderNew.gameWs = { send, isConnected: true, disconnect() {} } as unknown as GameWebScocket;
  questions.enter();
  NewServerMsgRunnerCtrl.runInstance();
  Datas.setRoleBase({ id: 7 });
  const items = [{ tplId: 4010010, count: long(5) }];
  // The timestamp, in seconds, is the base for other times in the tests: the new day's
  // `lastrefresh` lies 43,200 s after it, and `now` below repeats it.
  setLoginData({ role: { base: { id: 7, level: 3 } }, allinfo: { items }, time: { timestamp: long(1_717_560_000) } });
});

test('changed item counts are emitted with their previous values', () => {
  const changes: unknown[] = [];
  const read = (id: number) => GameEvents.onItemChange(id, ({ pre, now }) => changes.push([id, pre.low, now.low]));
  for (const id of [4010010, 4020010]) read(id);
  say({
    notifyItem: {
      items: [
        { tplId: 4010010, count: long(3) },
        { tplId: 4020010, count: long(9) },
      ],
    },
  });
  // A missing count means that none are left: 0 is expected after the 3 of the previous message.
  say({ notifyItem: { items: [{ tplId: 4010010 }] } });
  expect(changes).toEqual([
    [4010010, 5, 3],
    [4020010, 0, 9],
    [4010010, 3, 0],
  ]);
});

test('a new skin or title sets the red dot at the portrait', () => {
  const updateRedPoint_head = vi.fn();
  const panel = { onStage: true, updateRedPoint_head } as unknown as BasePanel;
  const home = vi.spyOn(PanelManager, 'getPanel').mockImplementation((key) => (key === 'PanelMain' ? panel : null));
  for (const tplId of [4020010, 4090001]) say({ notifyItem: { items: [{ tplId, count: long(1) }] } });
  expect(updateRedPoint_head).toHaveBeenCalledOnce();
  home.mockRestore();
});

test('activities are refreshed once after a burst of tasks', () => {
  const looked = vi.fn();
  netEvents.on('activities', looked);
  for (let i = 0; i < 10; i++) {
    say({ notifyTask: { tasks: [{ type: 'T_Main', task: { taskId: 1002, progress: long(i) } }] } });
    time.advance(40);
  }
  // The loop has already moved 40 ms past the last message, so this makes 499 ms and the next step
  // 500. A delay counted from the first message, 360 ms before the last, would have ended by now
  // and fail the check for 0 calls.
  time.advance(459);
  expect(looked).toHaveBeenCalledTimes(0);
  time.advance(1);
  expect([looked.mock.calls.length, Datas.role.mainTask]).toEqual([1, { taskId: 1002, progress: long(9) }]);
  netEvents.off('activities', looked);
});

test('a new week resets the weekly counts, a new day the daily ones', () => {
  const bought = () => [{ ProductId: 1, BuyCount: 2 }];
  const { paymentInfo, allData } = Datas;
  Object.assign(paymentInfo, { DayReset: bought(), WeekReset: bought() });
  allData.gangdata = { info: { buyCount: 4, lastBargainTime: long(99) }, role: { devote: 8 } };
  say({ notifyPointUpdate: { points: [{ id: 72002, nextrefresh: long(1_800_000_000) }] } });
  expect([paymentInfo.DayReset.length, paymentInfo.WeekReset.length, ServerTime.weekEndTm]).toEqual([
    1, 0, 1_800_000_000,
  ]);
  expect(requests).toEqual([{ gamerShopInfoC2S: {} }, { serverTimeC2S: {} }]);

  say({
    notifyPointUpdate: { points: [{ id: 72001, lastrefresh: long(1_717_603_200), nextrefresh: long(1_717_689_600) }] },
  });
  const { info, role } = allData.gangdata;
  expect([paymentInfo.DayReset, info?.buyCount, info?.lastBargainTime, role?.devote]).toEqual([[], 0, long(0), 0]);
  // The clock follows the message's `lastrefresh`, 12 h ahead of the login's time. The rest of the
  // day is 1,717,689,600 - 1,717,603,200 = 86,400 s.
  expect([ServerTime.getServerTime(), ServerTime.getDayRemainTime()]).toEqual([1_717_603_200, 86400]);
});

test('a skin sets its portrait, and a new title is put on at once', () => {
  say({ changeSkin: { skinId: 101, skin: { useId: 101 } } });
  say({ changeSkin: { skinId: 101, skin: { useId: 101 }, isChange: true } });
  say({ appellationUseItem: { appellationInfo: { id: 5 } } });
  say({ appellationUseItem: { appellationInfo: { id: 5, expireTime: long(9) } } });
  // Four messages, but two requests: one message of each pair must not cause any.
  expect(requests).toEqual([{ gamerChangeHeadC2S: { headId: 512 } }, { gamerAppellationAdornC2S: { appellation: 5 } }]);
  say({ appellationAdorn: { appellation: 5 } });
  say({ appellationNotify: { ids: [5] } });
  expect([Datas.role.base.appellationId, Datas.allData.appellationList]).toEqual([0, { appellationList: [] }]);
});

const now = 1_717_560_000;

test.each<[what: string, code: number, toasts: (string | RegExp)[], requests: string[], leaves: number]>([
  ['a code with a text', 12004, ['附件已经领过了'], [], 0],
  ['a code whose text is for operators', 12001, ['这封信已经不在了'], [], 0],
  ['a code without one', 777, ['error:777'], [], 0],
  ['a refusal that the reply tells', 6014, [], [], 0],
  ['a request that came too early', 309, [], [], 0],
  ['a target that is gone', 713, ['目标已过期'], ['gamerHeroTargetsC2S'], 0],
  ['a bargain an hour ago', 6030, [/05:00:00/], [], 0],
  ['a guild left 3539 s ago', 6011, [/2分钟/], [], 0],
  ['maintenance', 894, [], [], 1],
  ['a server that asks to leave', 1020, [], [], 1],
])('errors: %s (%i)', (_, code, texts, names, leaves) => {
  // Server time equals `now`, so the ages are exact. A bargain 3600 s ago with 05:00:00 left means
  // a cooldown of 21,600 s. A guild interval of 3600 s would leave 61 s, and 61 / 60 is rounded up
  // to the expected 2 minutes.
  Datas.allData.gangdata = { info: { lastBargainTime: long(now - 3600) } };
  Datas.allData.lastQuitGangTime = long(now - 3539);
  say({ error: code, notifyExp: { exp: 1 } });
  expect(toasts).toEqual(texts.map((text) => (typeof text === 'string' ? text : expect.stringMatching(text))));
  expect([requests.flatMap(Object.keys), left]).toEqual([names, leaves]);
});

test('a login without a role returns to the login screen with a message', () => {
  say({ login: { error: 1016 } });
  expect([toasts, left]).toEqual([['角色现在进不了游戏，请稍后再试'], 1]);
});

test('who comes back after a release is offered the new version, also where all files of the old one still work', async () => {
  const reload = vi.fn();
  let now = '0a1b';
  vi.stubGlobal('document', { querySelector: () => ({ content: '0a1b' }) });
  vi.stubGlobal('location', { href: 'https://game/', reload });
  const fetch = vi.fn(async () => new Response(`<meta name="release" content="${now}">`));
  vi.stubGlobal('fetch', fetch);
  const comeBack = async () => {
    fetch.mockClear();
    say({ loginGetData: { role: { base: { id: 7, level: 3 } } } });
    say({ loginGetData: { role: { base: { id: 7, level: 3 } } } });
    await vi.waitFor(() => expect(fetch).toHaveBeenCalled());
    // So far `fetch` has only been called. This turn of the event loop lets the promises that read
    // its answer settle; without it the expected 0 could be read too early.
    await new Promise(setImmediate);
    return reload.mock.calls.length;
  };
  expect(await comeBack()).toBe(0);
  now = '2c3d';
  // The count includes the first visit, and the stubbed `reload` does not end the page, so more
  // than one call is accepted.
  expect(await comeBack()).toBeGreaterThan(0);
  vi.unstubAllGlobals();
});
