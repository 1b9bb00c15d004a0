/*
 * Tests the developer tools from the outside: the command panel, series of fights, account
 * batches, cricket draws, sharing and font measuring. Each test starts from a freshly played game
 * with a clock that is moved by hand. Requests, their contents and toasts are collected in arrays
 * for comparison. `say` hands in a reply of the server and `time.advance` lets timers run, so the
 * order of these calls in a test decides what the tools see.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Datas, ServerTime, setLoginData } from '../data';
import { hostEvents, log } from '../engine';
import type { HandClock } from '../engine/testing';
import { finger } from '../kit/testing';
import { ErrorCode, GameServerSenderNew, netEvents } from '../net';
import { HttpRequest } from '../net/HttpRequest';
import { PlatformWeb } from '../platform';
import type { UI_ComGmAddItem } from '../ui/views/GM';
import { play, say, useScreens } from '../widgets/testing';
import { register } from '.';
import { PanelFontSizeGen } from './PanelFontSizeGen';
import { PanelGm } from './PanelGm';
import { PlatformWebMakeAccount } from './PlatformWebMakeAccount';
import { PlatformWebToolCuzhi } from './PlatformWebToolCuzhi';
import { connect, leaveGame, PlatformWebToolLogin } from './PlatformWebToolLogin';
import { TestFight } from './TestFight';

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('main', 'mail', 'stage'));
  await useScreens('GM');
  Datas.setRoleBase({ id: 7, isGmUser: 1 });
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1010 } } });
  register();
});

/**
 * One string for each call of the log, its arguments joined by spaces.
 */
const said = (level: 'warn' | 'info') => vi.mocked(log[level]).mock.calls.map((words) => words.join(' '));

test('a line of the panel sends what is written in it, by its button alone, and keeps it', async () => {
  const { listItems, btnClose } = PanelGm.show().panel;
  time.advance(400);
  // Answers the request for the list of commands that the panel sends when it opens.
  await say({ execGm: { result: '[]' } });
  const row = (name: string) => listItems.child(name) as UI_ComGmAddItem;
  const press = async (name: string, text: string, reply: Parameters<typeof say>[0]) => {
    row(name).ipt.text = text;
    // Setting the text from code is not typing, so the input event is told by hand.
    row(name).ipt._tell('input');
    finger.tapOn(row(name).tf);
    time.advance(400);
    // Marked after the tap on the label, so `request` can only be something that the tap on the
    // button has sent.
    const before = sent.length;
    finger.tapOn(row(name).btnSend);
    const [request] = sent.slice(before);
    await say(reply);
    await say({ execGm: { result: '[]' } });
    time.advance(400);
    return request;
  };
  expect(await press('引导进度', '1001&5', { setGuideId: {} })).toMatchObject({ guide: { key: 1001, val: 5 } });
  expect(await press('主线任务', '1004', { setMainTask: { taskId: 1004 } })).toMatchObject({ taskId: 1004 });
  expect(Datas.role.mainTask).toEqual({ taskId: 1004 });
  expect(await press('添道具', '4010010&5', { execGm: {} })).toMatchObject({ cmd: 'GmAddItem', param: '4010010&5' });
  expect(toasts).toEqual(['引导进度：已照办', '主线任务：已照办', '添道具：已照办']);

  finger.tapOn(btnClose);
  time.advance(400);
  // The panel is closed and shown again to prove that the text outlives it.
  PanelGm.show();
  time.advance(400);
  expect(row('引导进度').ipt.text).toBe('1001&5');
});

test('a server without a list of its own is asked for it once', async () => {
  const { listItems } = PanelGm.show().panel;
  time.advance(400);
  await say({ error: 8002 });
  const asked = requests.length;
  finger.tapOn((listItems.child('添道具') as UI_ComGmAddItem).btnSend);
  await say({ execGm: {} });
  // The list and the commands both travel as `ExecGm`, so a second request for the list would show
  // up here as another entry.
  expect(requests.slice(asked)).toEqual(['ExecGm']);
});

test('commands also work at midnight, until the server has told what the new day brings', async () => {
  const { listItems } = PanelGm.show().panel;
  time.advance(400);
  await say({ execGm: { result: '[]' } });
  // Puts the end of the day at this very moment, for the length of one tap.
  ServerTime.dayEndTm = ServerTime.getServerTime();
  finger.tapOn((listItems.child('添道具') as UI_ComGmAddItem).btnSend);
  ServerTime.dayEndTm = 0;
  // No reply is given here, so an empty list of toasts means that the tap was not turned down with
  // a message.
  expect([sent.at(-1), toasts]).toMatchObject([{ cmd: 'GmAddItem' }, []]);
});

test('a series of fights counts its answers; a new one takes the place of the old one', () => {
  TestFight.run(1, 100, 50);
  // Starts while the series of 100 is still running. If that one went on, its requests would push
  // the count below past 3.
  TestFight.run(1, 3, 50);
  for (const win of [true, false, true]) {
    time.advance(50);
    // A fight counts when its answer comes, not when it is sent. Answering within each 50 ms step
    // keeps the series at exactly three requests.
    say({ testAttack: { battle: { win } } });
  }
  // The tick after the third answer finds 3 of 3 fights done, cancels the timer and logs the
  // result: 1 lost of 3 is 33.33%.
  time.advance(500);
  expect(requests.filter((name) => name === 'TestAttack')).toHaveLength(3);
  expect(said('warn')).toEqual(['测试结束，胜利次数: 2 失败次数: 1 失败率: 33.33%']);
  TestFight.stop();
});

test('a batch makes accounts and roles where there are none, and lists them all', () => {
  const answers: Record<string, object> = {
    'login old': { error: 0, session: 's', roles: [{ id: 70, server: 1 }] },
    'login new': { error: ErrorCode.ErrAuthUserNotFound },
    'register new': { error: 0, session: 't' },
    newrole: { error: 0, session: 't', roles: [{ id: 71, server: 1 }] },
  };
  const asked: string[] = [];
  vi.spyOn(HttpRequest, 'get').mockImplementation((address, onReply) => {
    const { pathname, searchParams } = new URL(address, 'http://page');
    // The key is the last part of the path, plus the account where the address carries a name:
    // "login old", but plain "newrole".
    const call = [pathname.split('/').at(-1), searchParams.get('name')].filter(Boolean).join(' ');
    asked.push(call);
    // "userole" has no entry and stays unanswered. No role gets into the game, which is why the
    // table shows the ids 70 and 71 as names.
    if (answers[call]) onReply(answers[call] as never);
    return { abort() {} };
  });
  new PlatformWebMakeAccount().makeAccountList(['old', 1], ['new', 1]);
  // One millisecond before the table is due at 2 * 5000 + 2000 ms, every request has already been
  // made.
  time.advance(11_999);
  expect(asked).toEqual(['login old', 'userole', 'login new', 'register new', 'newrole', 'userole']);
  time.advance(1);
  expect(said('warn').at(-1)).toBe('区服\t账号\t名字\n1\told\t70\n1\tnew\t71');
});

test('who has left on the way into the game does not come in with the next one', () => {
  vi.spyOn(GameServerSenderNew, 'connectGameServer').mockReturnValue();
  const came: string[] = [];
  for (const name of ['slow', 'next']) {
    // For "next" this ends the wait of "slow": its listener and its time limit both go, and its
    // callback is never called.
    leaveGame();
    connect({ error: 0, roleId: 1 }, (isIn) => came.push(`${name} ${isIn}`));
  }
  netEvents.emit('loginData');
  // Goes well past the 10 s limit, to show that neither wait still reports a failure.
  time.advance(20_000);
  expect(came).toEqual(['next true']);
});

test.each([
  [13, [6, 6, 1]],
  [6, [1, 1, 1, 1, 1, 1]],
])('%i draws of crickets are asked for in as few requests as the server takes', (draws, times) => {
  // Login succeeds at once without a server, so only the timers at 20 and 40 ms remain, and 100 ms
  // cover both.
  vi.spyOn(PlatformWebToolLogin, 'login').mockImplementation((_account, _server, done) => done?.());
  new PlatformWebToolCuzhi().start(1, 'a', 1, 1, draws);
  time.advance(100);
  // `sent` and `requests` grow together, so the same index gives the name that belongs to a body.
  const asked = sent.filter((_, i) => requests[i] === 'CricketDraw') as { times?: number }[];
  expect(asked).toEqual(times.map((times) => expect.objectContaining({ times })));
  expect(said('warn')).toEqual(['执行账号： a1', '==========执行完成========']);
});

test('who comes back from a shared page at once has not seen it', () => {
  vi.stubGlobal('window', { open() {} });
  const seen: string[] = [];
  // The two times lie on either side of the limit from which a page counts as seen.
  for (const ms of [2900, 3100]) {
    PlatformWeb.share(
      'https://page',
      () => seen.push(`${ms} seen`),
      () => seen.push(`${ms} missed`),
    );
    time.advance(ms);
    hostEvents.emit('resume');
  }
  expect(seen).toEqual(['2900 missed', '3100 seen']);
  vi.unstubAllGlobals();
});

test('characters are measured size by size, without line breaks', async () => {
  const { panel } = PanelFontSizeGen.show();
  time.advance(400);
  Object.assign(panel.tfSizeList, { text: '22,24' });
  Object.assign(panel.tfGenEn, { text: 'a\nb' });
  // Not awaited yet: the measuring waits for a clock that only the loop below moves.
  const measured = PanelFontSizeGen.instance()!.startGen();
  for (let steps = 0; steps < 20; steps++) {
    time.advance(10);
    // The hand clock runs timers but not pending promises; a real turn of the event loop lets the
    // measuring go on between steps.
    await new Promise(setImmediate);
  }
  await measured;
  const { fontSizeMap } = PanelFontSizeGen.instance()!;
  // Two sizes with four entries each make eight keys in this order. A line break that was measured
  // would add a key.
  const keys = [22, 24].flatMap((size) => ['zh', 'height', 'a', 'b'].map((what) => `${what}_${size}`));
  expect(Object.keys(fontSizeMap)).toEqual(keys);
  // 24 / 22 is about 1.09, and one digit of precision allows a difference of less than 0.05.
  expect(fontSizeMap.zh_24 / fontSizeMap.zh_22).toBeCloseTo(24 / 22, 1);
  expect(said('info').filter((line) => line.startsWith('生成完成'))).toHaveLength(1);
});
