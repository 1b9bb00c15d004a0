/*
 * Runs the client's network layer against a server started for each test, over real sockets, while
 * the client's own timers follow a clock that the test moves by hand. A test enters with a role,
 * disturbs the line through `server.drop` or the flags in `world.trouble`, moves the clock and
 * then compares what client and server hold. Two kinds of time meet here: whatever crosses the
 * line has to be awaited with `until`, and whatever the client does after a delay needs
 * `time.advance`. The server, the clock and the login flow are shared variables, set up anew or
 * reset before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BaseFlowRunner, LongTools, offer } from '../src/app';
import { useRealTables } from '../src/config/testing';
import { Datas, GameSeting, registerData, runAccountChange, ServerTime } from '../src/data';
import { hostEvents, log } from '../src/engine';
import { type HandClock, headless } from '../src/engine/testing';
import { KitObject } from '../src/kit';
import {
  ask,
  GameServerSenderNew,
  GameWebScocket,
  NewLoginRunnerCtrl,
  NewLoginRunnerData,
  NewServerMsgRunnerCtrl,
  registerNet,
} from '../src/net';
import { encodeC2S, ProtoData, ProtoEventTarget } from '../src/proto';
import { fail } from './game';
import { startServer } from './server';

let server: Awaited<ReturnType<typeof startServer>>;
let time: HandClock;

registerData();
registerNet();

/** The login flow in short: logs in at every open, and tries again after every loss. */
class Flow extends BaseFlowRunner {
  logins = 0;
  losses = 0;
  /**
   * The session from the last login reply is handed over only after a loss; until then a login
   * counts as a first one.
   */
  private get known() {
    return this.losses ? ProtoData.instance.login?.main?.session : '';
  }

  /**
   * Any name but `ServerClosed` is taken for an opened line and leads to a login. The client
   * reports a loss only a second after the line broke, by the hand clock, so `losses` lags behind
   * the break itself, and connecting again starts in that same moment.
   */
  override trig(name: string) {
    if (name === 'ServerClosed') {
      this.losses++;
      GameServerSenderNew.connectGameServer();
    } else {
      this.logins++;
      GameServerSenderNew.login(NewLoginRunnerData.instance.session, '', this.known);
    }
  }
}
/**
 * The client is given this one object whenever it creates its login flow, so the tests can read
 * the counters. They are reset before each test, for the object outlives them all.
 */
const flow = new Flow();
NewLoginRunnerCtrl.create = () => flow;

/** Answers travel on a real line, so the test waits for them in real time. */
const until = (check: () => unknown) => vi.waitFor(() => expect(check()).toBeTruthy(), { interval: 2, timeout: 5000 });
const call = async (path: string) => (await fetch(server.address + path)).json();

/**
 * Returns as soon as connecting has begun, not when the role is in the game, so callers wait for
 * `isIn` or for an earlier stage. The old role is deleted first, lest data of a former login pass
 * for the new one. Another `code` registers another account, which is how a test gets a second
 * role.
 */
async function enter(code = 'rich') {
  Reflect.deleteProperty(Datas, 'role');
  await call(`/register?name=${code}`);
  const { session, roles } = await call(`/login?name=${code}`);
  const { address: loginApiRoot } = server;
  Object.assign(NewLoginRunnerData.instance, { loginApiRoot, session, useRole: roles[0], loginServer: { id: 2 } });
  NewServerMsgRunnerCtrl.runInstance();
  GameServerSenderNew.connectGameServer();
}
const player = () => [...server.world.players.values()].at(-1)!;
const cards = () => Number(Datas.allData.items.find(({ tplId }) => tplId === 4020050)?.count?.low);
/**
 * Both ends must agree: the client has its role in the game and the server counts exactly one
 * line. A second line left open by a reconnect keeps this false.
 */
const isIn = () => GameServerSenderNew.isInGame && server.lines === 1;

beforeEach(async () => {
  time = headless(Date.now());
  useRealTables();
  for (const level of ['info', 'warn'] as const) vi.spyOn(log, level).mockReturnValue();
  server = await startServer({ seed: 1 });
  flow.logins = flow.losses = 0;
});

afterEach(async () => {
  // The client gives up its role before the server closes, so that the closing is not one more
  // loss from which the flow would try to come back.
  runAccountChange(true);
  vi.restoreAllMocks();
  await server.close();
  time.restore();
});

test('a request changes the player state, the cost first', async () => {
  await enter();
  await until(isIn);
  const before = cards();
  expect(await ask('rename', '阿炉')).toEqual({ name: '阿炉' });
  // Nothing is awaited between the reply and this look at the cards, so the cost must have reached
  // the client by the time the request is answered.
  expect([Datas.role.base.name, cards()]).toEqual(['阿炉', before - 1]);
});

test('what costs is asked once until its answer, whatever else is refused meanwhile', async () => {
  const toasts = vi.fn();
  offer('login', { toast: toasts });
  await enter();
  await until(isIn);
  const before = cards();
  server.world.trouble.delay = 50;
  GameServerSenderNew.mainTaskCommit();
  // All 200 equal requests start while the first has no answer yet. They share one reply, and one
  // card is spent, not 200. The two task commits around them are refused, and their toasts frame
  // that of the rename, in the order of asking.
  const answers = Array.from({ length: 200 }, () => ask('rename', '阿炉'));
  GameServerSenderNew.mainTaskCommit();
  expect(new Set(await Promise.all(answers))).toEqual(new Set([{ name: '阿炉' }]));
  await until(() => toasts.mock.calls.length === 3);
  expect([cards(), toasts.mock.calls.flat()]).toEqual([before - 1, ['任务没有完成', '改名成功', '任务没有完成']]);

  // The refusal of the one is no answer for the other.
  const refused = ask('giftPackRedeemCode', 'none');
  const granted = ask('rename', '炉叔');
  expect([await refused, await granted]).toEqual([undefined, { name: '炉叔' }]);
});

test('a reply that carries an error is no grant', async () => {
  await enter();
  await until(isIn);
  server.world.handlers.gangJoin = () => fail('ErrGangHasAsk');
  expect(await ask('gangJoin', LongTools.numberToLong(1))).toBeUndefined();
});

test.each([
  ['arenaTargets', 'ErrArena_Target_Not_Found'],
  ['heroTargets', 'ErrHero_Target_Expired'],
  ['pickStarInfo', 'ErrPickStarNotSweep'],
] as const)('a refusal that asks for %s anew does not ask for ever when that is refused, too', async (name, code) => {
  await enter();
  await until(isIn);
  const refuse = vi.fn(() => fail(code));
  server.world.handlers[name] = refuse;
  GameServerSenderNew[name](true as never);
  // Each rename is a full trip to the server and back, which gives a third request time to arrive
  // if the client kept asking. Two calls are right: the one made here and one repeat after its
  // refusal.
  await ask('rename', '阿炉');
  await ask('rename', '炉叔');
  await ask('rename', '阿炉');
  expect(refuse.mock.calls.length).toBe(2);
});

test('a refusal frees whoever has asked, also by a code that is usually another one’s', async () => {
  await enter();
  await until(isIn);
  server.world.handlers.mailDraw = () => fail('ErrExerciseIsFull');
  expect(await ask('mailDraw', [])).toBeUndefined();
});

test('what is asked before the role is in the game waits for that, and harms nothing', async () => {
  server.world.handlers.exercise = vi.fn(() => fail('ErrExerciseIsFull'));
  // The delay holds back the login's reply, so the request is certainly made before the role is in
  // the game. It then ends in the server's refusal, hence undefined, and costs neither a second
  // login nor the line.
  server.world.trouble.delay = 20;
  await enter();
  await until(() => flow.logins);
  const answer = ask('exercise');
  expect(GameServerSenderNew.isInGame).toBe(false);
  expect(await answer).toBeUndefined();
  expect([isIn(), flow.logins, flow.losses]).toEqual([true, 1, 0]);
});

test('an answer that the server owes for good is not awaited for ever', async () => {
  await enter();
  await until(isIn);
  server.world.trouble.silent = true;
  const answer = ask('rename', '阿炉');
  // A silent server still does what it is asked and only withholds the reply. Once the name has
  // changed there, the silence can end: this one answer stays owed while the line works on.
  await until(() => player().role.base.name === '阿炉');
  server.world.trouble.silent = false;
  let isOver = false;
  answer.then(() => {
    isOver = true;
  });
  let seconds = 0;
  // Each poll moves the clock by one second and then gives real time back to sockets and promises.
  // The request has to be given up after more than 15 but fewer than 30 such seconds, without a
  // loss of the line.
  await until(() => {
    if (isOver) return true;
    time.advance(1000);
    seconds++;
    return false;
  });
  expect([await answer, flow.losses, seconds > 15, seconds < 30]).toEqual([undefined, 0, true, true]);
});

/**
 * Set only by the case that breaks the line during a request. That case stands last in the table,
 * so the check at the end of the test is skipped for those before it.
 */
let lostAnswer: Promise<unknown[]> | undefined;
/**
 * A drop reaches the client over the real line, so the clock may move only after the socket is
 * gone; the second until the next attempt starts there.
 */
const lost = () => until(() => !(GameServerSenderNew.gameWs as unknown as { socket?: object }).socket);

test.each<[phase: string, breaks: () => Promise<unknown>]>([
  [
    'while connecting',
    async () => {
      server.world.trouble.refuse = true;
      await enter();
      GameServerSenderNew.shopInfo();
      await lost();
      server.world.trouble.refuse = false;
    },
  ],
  [
    'while nobody answers the attempt',
    async () => {
      server.world.trouble.ignore = true;
      await enter();
      // Twenty seconds pass in two steps. The server heeds lines again before the last of them, so
      // the attempt that follows the given-up one gets through.
      time.advance(19_000);
      server.world.trouble.ignore = false;
      time.advance(1000);
    },
  ],
  [
    'while logging in',
    async () => {
      server.world.trouble.silent = true;
      await enter();
      await until(() => flow.logins);
      server.drop();
      server.world.trouble.silent = false;
      await lost();
    },
  ],
  [
    'while a reply is awaited',
    async () => {
      await enter();
      await until(isIn);
      server.world.trouble.silent = true;
      // Keeps the name as it stands at the very moment the request ends. The reply is lost, but by
      // then the role's data must already have been loaded again and show the new name.
      lostAnswer = ask('rename', '阿炉').then((reply) => [reply, Datas.role.base.name]);
      await until(() => player().role.base.name === '阿炉');
      server.drop();
      server.world.trouble.silent = false;
      await lost();
    },
  ],
])('the line breaks %s: the same role comes back on one line', async (_, breaks) => {
  await breaks();
  // Without the old role, the id compared below can only come from the new login. The five seconds
  // after it would bring to light a spare attempt, as a second line or a second loss.
  Reflect.deleteProperty(Datas, 'role');
  time.advance(1000);
  await until(isIn);
  time.advance(5000);
  expect([flow.losses, server.lines, Datas.role.base.id]).toEqual([1, 1, 10001]);
  // Who has asked hears of it when the role's data say what became of it.
  if (lostAnswer) expect(await lostAnswer).toEqual([undefined, '阿炉']);
});

test('what a tap has asked while the line is down leaves when the role is back, once', async () => {
  await enter();
  await until(isIn);
  const before = cards();
  // Counts how often the request is carried out. It is asked with no line at all and outlives one
  // more break, yet must run once and cost one card.
  const renamed = vi.fn(server.world.handlers.rename!);
  server.world.handlers.rename = renamed;
  server.drop();
  await lost();
  const answer = ask('rename', '阿炉');
  // The next line breaks before the role is in the game.
  server.world.trouble.silent = true;
  time.advance(1000);
  await until(() => flow.logins === 2);
  server.drop();
  server.world.trouble.silent = false;
  await lost();
  time.advance(1000);
  expect(await answer).toEqual({ name: '阿炉' });
  expect([renamed.mock.calls.length, cards()]).toEqual([1, before - 1]);
});

test('whoever comes back to a line that has died unseen loses nothing by his next tap', async () => {
  await enter();
  await until(isIn);
  // Nothing reaches the server any more, and nobody says so.
  const line = (GameServerSenderNew.gameWs as unknown as { socket: { send(bytes: Uint8Array): void } }).socket;
  // Only this socket goes mute; the line that follows has its own and sends as usual. Within eight
  // seconds without a word the client gives the dead line up, and the ninth brings the next.
  vi.spyOn(line, 'send').mockImplementation(() => {});
  hostEvents.emit('resume');
  const answer = ask('rename', '阿炉');
  time.advance(8000);
  time.advance(1000);
  expect(await answer).toEqual({ name: '阿炉' });

  // On one that lives it leaves with the first word of the server.
  hostEvents.emit('resume');
  expect(await ask('rename', '炉叔')).toEqual({ name: '炉叔' });
  expect(flow.losses).toBe(1);
});

test('in the morning nothing is done that was tapped on what yesterday has left on the screen', async () => {
  await enter();
  await until(isIn);
  time.sleep(9 * 3600_000);
  // The player was away for nine hours and the day ended eight hours ago, so what he sees dates
  // from the day before. A request made on behalf of a screen object is then dropped before it
  // reaches the server.
  ServerTime.dayEndTm = ServerTime.getServerTime() - 8 * 3600;
  const renamed = vi.fn(server.world.handlers.rename!);
  server.world.handlers.rename = renamed;
  expect([await ask(new KitObject(), 'rename', '阿炉'), renamed.mock.calls]).toEqual([undefined, []]);
  // Not every server tells what a new day resets.
  time.advance(10_000);
  expect(ServerTime.isDayChanging(10_000)).toBe(false);
});

test('what was only looked up when the line broke is asked again after what the player has tapped', async () => {
  await enter();
  await until(isIn);
  const heard: string[] = [];
  for (const name of ['heroTargets', 'rename'] as const) {
    const handler = server.world.handlers[name] as (...args: unknown[]) => object;
    Object.assign(server.world.handlers, {
      [name]: (...args: unknown[]) => {
        heard.push(name);
        return handler(...args);
      },
    });
  }
  server.world.trouble.silent = true;
  ask('heroTargets', true);
  server.drop();
  await lost();
  const answer = ask('rename', '阿炉');
  server.world.trouble.silent = false;
  // The silent server may have noted the first `heroTargets` already; only what arrives on the new
  // line counts. There the rename comes first, although it was asked later.
  heard.length = 0;
  time.advance(1000);
  await answer;
  await until(() => heard.length === 2);
  expect(heard).toEqual(['rename', 'heroTargets']);
});

test('who only looks when the line breaks sees it when the line is back', async () => {
  await enter();
  await until(isIn);
  server.world.trouble.silent = true;
  const answer = ask('mailList');
  server.drop();
  await lost();
  server.world.trouble.silent = false;
  time.advance(1000);
  // A mere look is repeated on the new line and gets its real answer, unlike a rename whose reply
  // was lost, which ends with undefined.
  expect((await answer)?.mails?.length).toBeGreaterThan(0);
});

test('a server that takes every line and cuts it is asked once a second, until the outage counts as one', async () => {
  const data = NewLoginRunnerData.instance;
  await enter();
  await until(isIn);
  server.world.trouble.hangUp = true;
  server.drop();
  await lost();
  for (let second = 1; second <= 5; second++) {
    // The loop starts right after a break: 999 ms later the loss is not yet reported, and one more
    // millisecond reports it and connects again. `Flow` does not count attempts, so the test
    // raises `reconnectCount` itself. A line that opens and is cut must not reset it, so it stands
    // at 5 after five rounds; only a lasting one brings it back to 0.
    GameServerSenderNew.shopInfo();
    time.advance(999);
    expect(flow.losses).toBe(second - 1);
    data.reconnectCount++;
    time.advance(1);
    if (second === 5) server.world.trouble.hangUp = false;
    else await lost();
  }
  expect(data.reconnectCount).toBe(5);
  await until(() => data.reconnectCount === 0);
});

test.each<[moment: string, change: () => Promise<unknown>]>([
  ['in the game', async () => {}],
  [
    'right after a loss',
    async () => {
      server.drop();
      await lost();
    },
  ],
  [
    'while connecting again',
    async () => {
      server.world.trouble.ignore = true;
      server.drop();
      await lost();
      time.advance(1000);
    },
  ],
])('an account change %s: the old role stays away and another enters', async (_, change) => {
  await enter('rich one');
  await until(isIn);
  await change();
  GameSeting.fightPlaySpeed = 1;
  const answer = ask('rename', '阿炉');
  runAccountChange(true);
  expect(await answer).toBeUndefined();
  server.world.trouble = {};
  const before = flow.losses;
  // Neither a new request nor twenty seconds may revive the old role: no line is left and no
  // further loss is reported. The next account then has the second id, 10002, and the only other
  // login.
  GameServerSenderNew.shopInfo();
  time.advance(20_000);
  await until(() => server.lines === 0);
  expect(flow.losses).toBe(before);
  await enter('rich two');
  await until(isIn);
  expect([Datas.role.base.id, flow.logins, GameWebScocket.connectedCount]).toEqual([10002, 2, 1]);
});

test.each([
  ['in the game', 0, false],
  ['while the line is down', 1, false],
  ['by name and password while the line is down', 1, true],
])('a login elsewhere %s is told and leads out, and the role is not taken back', async (_, losses, isNew) => {
  // Plays a player who agrees at once: it calls the way out and returns a function, as the caller
  // expects.
  const leads = vi.fn((_texts: readonly string[], out: () => void) => {
    out();
    return () => {};
  });
  offer('login', { askPlayer: leads });
  await enter();
  await until(isIn);
  if (losses) {
    server.drop();
    await lost();
  }
  if (isNew) await call('/login?name=rich');
  // Read after the login by name, so that a session changed by it is the one sent. The rival is a
  // bare socket outside the client's code, and it must still be open at the end.
  const { session } = server.world.accounts.get('rich')!;
  const other = new WebSocket(`${server.address.replace('http', 'ws')}/proxy`);
  other.onopen = () => other.send(encodeC2S({ gamerLoginC2S: { id: 10001, session } }));
  await until(() => server.world.players.get(10001)?.send);
  time.advance(1000);
  await until(() => leads.mock.calls.length);
  time.advance(5000);
  await until(() => server.lines === 1);
  expect([flow.losses, GameServerSenderNew.gameWs?.isConnected, other.readyState]).toEqual([losses, false, other.OPEN]);
});

test('an hour of heartbeats keeps the clock right and leaves nothing behind; silence ends the line', async () => {
  await enter();
  await until(isIn);
  // Starting the heartbeat twice more must not multiply it: 120 steps of 30 seconds make an hour
  // and exactly 120 beats. Each reply is awaited before the clock moves on, or the client would
  // take the gap for silence.
  NewServerMsgRunnerCtrl.trig('heart');
  NewServerMsgRunnerCtrl.trig('heart');
  const beats = vi.fn(server.world.handlers.serverTime!);
  server.world.handlers.serverTime = beats;
  const heard = vi.fn();
  ProtoEventTarget.on('ServerTime', heard);
  const waiting = () => (time as unknown as { waiting: object[] }).waiting.length;
  const before = waiting();
  for (let beat = 1; beat <= 120; beat++) {
    time.advance(30_000);
    await until(() => heard.mock.calls.length === beat);
  }
  expect([beats.mock.calls.length, waiting(), server.lines, flow.losses]).toEqual([120, before, 1, 0]);
  expect(Math.abs(ServerTime.getServerTime() - server.world.now())).toBeLessThan(2);
  ProtoEventTarget.off('ServerTime', heard);

  server.world.trouble.silent = true;
  // Thirty seconds lead to the next beat, and 24 more without an answer end the line. The second
  // after that brings the new one.
  time.advance(30_000 + 24_000);
  server.world.trouble.silent = false;
  time.advance(1000);
  await until(isIn);
  expect(flow.losses).toBe(1);
});

test('a broken frame is logged and the client lives on', async () => {
  const errors = vi.spyOn(log, 'error').mockReturnValue();
  await enter();
  await until(isIn);
  for (const bytes of [[0xff], [0x0a, 0x7f, 1], Array(20).fill(0x80)]) server.sendBytes(Uint8Array.from(bytes));
  // An ordinary message after the three broken frames proves that the same line is still read;
  // each frame has left one logged error.
  server.push({ notifyExp: { exp: 77 } });
  await until(() => Datas.role.base.exp === 77);
  expect([errors.mock.calls.length, server.lines]).toEqual([3, 1]);
});

test('a new day on the server begins for the player; what the server does not know is shown as a number', async () => {
  const toasts = vi.fn();
  offer('login', { toast: toasts });
  await enter();
  await until(isIn);
  const { dayEndTm } = ServerTime;
  // Something bought today is planted here, so that its disappearance shows the daily reset.
  Datas.paymentInfo.DayReset = [{ ProductId: 1, BuyCount: 1 }];
  // Some days have 25 hours.
  server.passTime(90_000);
  await until(() => Datas.serverOpenDay > 1);
  expect([ServerTime.dayEndTm > dayEndTm, Datas.paymentInfo.DayReset]).toEqual([true, []]);

  delete server.world.handlers.shopInfo;
  GameServerSenderNew.shopInfo();
  await until(() => toasts.mock.calls.length);
  expect(toasts.mock.calls).toEqual([['error:404']]);
});
