/*
 * Runs the real client without a screen against a local server and taps the anvil, to see that the
 * server, the client and the bag agree on how many blows were struck. beforeEach starts a server,
 * logs one player in and opens the main panel; afterEach undoes all this. Game time moves only
 * when a test moves it, through pass(), until() or the clock itself. While time passes, pass()
 * also notes how far the server's count runs ahead of the client's, and the cases check that lead
 * at their end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BaseFlowRunner, offer } from '../src/app';
import { Config } from '../src/config';
import { useRealTables } from '../src/config/testing';
import { DataItem, Datas, registerData, runAccountChange } from '../src/data';
import { log } from '../src/engine';
import { type HandClock, headless } from '../src/engine/testing';
import { Hd_ServerMsgListenerHome } from '../src/features/main/home/Hd_ServerMsgListenerHome';
import { PanelMain } from '../src/features/main/home/PanelMain';
import { PanelMainIns } from '../src/features/main/home/PanelMainIns';
import { join } from '../src/generated/units/main';
import { finger } from '../src/kit/testing';
import {
  GameServerSenderNew,
  NewLoginRunnerCtrl,
  NewLoginRunnerData,
  NewServerMsgRunnerCtrl,
  registerListener,
  registerNet,
} from '../src/net';
import { PanelManager } from '../src/ui';
import { useScreens } from '../src/widgets/testing';
import { fail, push } from './game';
import { startServer } from './server';

const pill = 4020030;
/** From one blow of the hammer to the next, in ms. */
const beat = 1600;

let server: Awaited<ReturnType<typeof startServer>>;
let time: HandClock;

registerData();
registerNet();
registerListener('Home', Hd_ServerMsgListenerHome);

/** The login flow in short: a new line is logged in, a lost one comes back. */
class Flow extends BaseFlowRunner {
  /**
   * A closed line is opened again; any other name leads to a login with the session that
   * beforeEach has stored, so the session must be there before the first connection.
   */
  override trig(name: string) {
    if (name === 'ServerClosed') GameServerSenderNew.connectGameServer();
    else GameServerSenderNew.login(NewLoginRunnerData.instance.session);
  }
}
const flow = new Flow();
NewLoginRunnerCtrl.create = () => flow;

/** Exercises that the server has granted and the client has not heard of, at most. */
let unheard: number;

/** Time passes, and the line has its time between two moments. */
async function pass(ms: number) {
  // Small steps matter: after each 50 ms of game time the await gives the event loop a turn, so
  // that answers can arrive between two moments. A length that is no multiple of 50 is rounded up.
  for (let passed = 0; passed < ms; passed += 50) {
    time.advance(50);
    await new Promise((resolve) => setTimeout(resolve, 1));
    if (Datas.loginDataGeted) unheard = Math.max(unheard, spent() - Datas.exerciseInfo.Count);
  }
}
/**
 * Gives up after 1000 rounds of 50 ms, which is 50 seconds of game time, and then fails at the
 * expectation.
 */
async function until(check: () => unknown) {
  for (let i = 0; i < 1000 && !check(); i++) await pass(50);
  expect(check()).toBeTruthy();
}

beforeEach(async () => {
  time = headless(Date.now());
  useRealTables();
  PanelManager.panelList = [];
  await useScreens('Main', 'Chat', 'Bag');
  join();
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(log, level).mockReturnValue();

  // Must be reset before the login below, because until() already runs pass(), which updates it.
  unheard = 0;
  offer('login', { toast() {} });
  server = await startServer({ seed: 1 });
  const call = async (path: string) => (await fetch(server.address + path)).json();
  await call('/register?name=rich');
  const { session, roles } = await call('/login?name=rich');
  const { address: loginApiRoot } = server;
  Object.assign(NewLoginRunnerData.instance, { loginApiRoot, session, useRole: roles[0], loginServer: { id: 2 } });
  NewServerMsgRunnerCtrl.runInstance();
  GameServerSenderNew.connectGameServer();
  await until(() => Datas.loginDataGeted);
  PanelMain.show();
  await pass(1000);
});

afterEach(async () => {
  runAccountChange(true);
  vi.restoreAllMocks();
  await server.close();
  time.restore();
});

const player = () => [...server.world.players.values()].at(-1)!;
const spent = () => player().Exercise.Count;
/**
 * One button for both: the first tap starts the work, the next one stops it.
 */
const tapAnvil = () => finger.tapOn(PanelMain.instance()!.panel.comTabs.btnDuanZao);
const hour = 3_600_000;

test.each<[what: string, happens: () => unknown]>([
  [
    'the line is lost with an answer on its way',
    async () => {
      // A rise of spent() shows that the server has granted a blow while it is silent. The line is
      // dropped before it may speak again, so that this answer stays lost.
      server.world.trouble.silent = true;
      const before = spent();
      await until(() => spent() > before);
      server.drop();
      server.world.trouble.silent = false;
    },
  ],
  [
    'a request is refused',
    () => {
      // The substitute puts the real handler back before it fails, so exactly one request is
      // refused.
      const { exercise } = server.world.handlers;
      server.world.handlers.exercise = () => {
        server.world.handlers.exercise = exercise;
        return fail('ErrParam');
      };
    },
  ],
  ['the device sleeps for an hour', () => time.sleep(hour)],
  [
    'the line breaks meanwhile',
    () => {
      time.sleep(hour);
      server.drop();
    },
  ],
  [
    'the game is in the background for an hour, where it moves once a minute',
    async () => {
      // Sixty rounds of 59 seconds asleep and 200 ms awake: the client gets only four steps of 50
      // ms in each.
      for (let minute = 0; minute < 60; minute++) {
        time.sleep(59_000);
        await pass(200);
      }
    },
  ],
  [
    'the server is slow, and the player stops and begins again',
    async () => {
      server.world.trouble.delay = 100;
      const before = spent();
      await until(() => spent() > before);
      tapAnvil();
      await pass(100);
      tapAnvil();
      await pass(6000);
      server.world.trouble.delay = 0;
    },
  ],
])('%s: the smith goes on, and eats one pill a blow', async (_, happens) => {
  const strikes = vi.spyOn(PanelMainIns.role!, 'exerciseOnce');
  const pills = DataItem.getItemCountNum(pill);
  tapAnvil();
  // Work must have begun before it is disturbed, so one granted blow is awaited first.
  await until(spent);
  await happens();
  const before = spent();
  // Eight beats are 12.8 seconds, but four blows are enough, which leaves time for coming back
  // after the trouble.
  await pass(8 * beat);
  expect(spent()).toBeGreaterThan(before + 3);
  tapAnvil();
  // A blow may still be on its way when the smith is stopped. It gets one beat to be counted; the
  // three beats after that must add nothing.
  await pass(beat);
  const after = spent();
  await pass(3 * beat);
  expect([spent(), Datas.exerciseInfo.Count, pills - DataItem.getItemCountNum(pill)]).toEqual([after, after, after]);
  expect(after).toBeLessThanOrEqual(strikes.mock.calls.length);
  // The client may lag by the one blow whose answer is under way. Two would mean that it had asked
  // again before it knew the first result.
  expect(unheard).toBe(1);
});

test('at the top of the last realm the smith still works', async () => {
  const smith = player();
  server.world.commands.get('GmSetLevel')!.run(smith, '60');
  smith.role.base.exp = Config.getRoleExp(60)!.toNextNeed;
  // Level and experience were changed on the server alone, so the login data is sent again, and
  // the test waits until the client shows both.
  push(smith, { loginGetData: smith.loginData });
  await until(() => Datas.isExpFull && Datas.role.base.level === 60);
  const before = spent();
  tapAnvil();
  await pass(4 * beat);
  expect(spent()).toBeGreaterThan(before + 1);
  tapAnvil();
});
