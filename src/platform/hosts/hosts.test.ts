/*
 * Runs the mini-game start, the SDK login and the device report against a fake WeChat runtime in
 * `globalThis.wx`. Callbacks registered there land in `given`, and the tests call them in the
 * runtime's place. The waits for the SDK and the network run out when a test advances `time`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { App } from '../../app';
import { Config } from '../../config';
import { useRealTables, useTables } from '../../config/testing';
import { setLoginData } from '../../data';
import { host, type WeChat } from '../../engine';
import { type HandClock, headless } from '../../engine/testing';
import { GameServerSenderNew, NewLoginRunnerData } from '../../net';
import { clientInfo } from '../clientInfo';
import { PlatformWx } from './PlatformWx';
import { prepareMiniGame } from './prepareMiniGame';

const outside = globalThis as { wx?: Partial<WeChat> };
/** What the game has told the runtime. */
let given: { invite?: () => { title: string; query: string }; network?: (news: object) => void };
/**
 * Read at each `getSystemInfoSync` call, so a test can still switch it after the setup.
 */
let platform: string;
let time: HandClock;

beforeEach(() => {
  time = headless();
  vi.spyOn(console, 'info').mockImplementation(() => {});
  useTables({});
  given = {};
  platform = 'ios';
  const system = { model: 'Phone', version: '8.0', system: 'iOS 18', pixelRatio: 2.75, screenWidth: 390 };
  outside.wx = {
    getSystemInfoSync: () => ({ ...system, platform }) as never,
    getNetworkType: ({ success }) => success({ networkType: 'wifi' }),
    onShareAppMessage: (invite) => Object.assign(given, { invite }),
    onNetworkStatusChange: (network) => Object.assign(given, { network }),
    onShow() {},
    setKeepScreenOn() {},
    showShareMenu() {},
  };
  host.pretend();
  // The network test begins without a `loginServer`, so one set by an earlier test must not
  // survive.
  NewLoginRunnerData.instance = new NewLoginRunnerData();
});
afterEach(() => {
  vi.restoreAllMocks();
  delete outside.wx;
  host.pretend();
});

test('an invitation leads to the player who sent it, once he is in the game', () => {
  Object.assign(Config, { Data: undefined });
  prepareMiniGame();
  expect(given.invite!()).toEqual({ title: '分享给你一个游戏', query: '' });
  useRealTables();
  setLoginData({ role: { base: { id: 7 as never } } } as never);
  Object.assign(NewLoginRunnerData.instance, { loginServer: { id: 3 }, useRole: { id: 7, server: 3 } });
  Object.assign(App, { loginServerId: 3, useRoleId: 7 });
  expect(given.invite!().query).toMatch(/^skey=3-7-/);
  expect(Config.Data.Lang.shareTilte).toContain(given.invite!().title);
});

test("another network takes the line along on Apple's devices, when there is one", () => {
  const lose = vi.fn();
  GameServerSenderNew.gameWs = { lose } as never;
  prepareMiniGame();
  given.network!({ isConnected: true, networkType: '4g' });
  expect(lose).not.toHaveBeenCalled();
  NewLoginRunnerData.instance.loginServer = { id: 3 };
  // `4g` repeats the network already reported and `none` is no connection, which leaves `wifi` for
  // the single `lose`.
  for (const networkType of ['4g', 'none', 'wifi'])
    given.network!({ isConnected: networkType !== 'none', networkType });
  expect(lose).toHaveBeenCalledTimes(1);
  GameServerSenderNew.gameWs = undefined;

  platform = 'android';
  // Emptied because the handler from the first run would otherwise still be found below.
  given = {};
  host.pretend();
  prepareMiniGame();
  expect(given.network).toBeUndefined();
});

// Steps of 5000 ms use up the patience of 20,000 in four polls, and a fifth covers the pause. At
// 300 ms a step, `waitFor` gives up long before that, so only the second request can end the
// silent start.
test.each([
  ['after a while', 5000, 1],
  ['at once for who asks again', 300, 2],
])("a platform's SDK that keeps silent is started anew %s, and then names the player", async (_, step, requests) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const init = vi.fn().mockReturnValueOnce(new Promise(() => {}));
  vi.stubGlobal('BSDK', { init, preloadAd() {}, weakLogin: async () => ({ sign: 'a' }) });
  const sdk = new PlatformWx();
  for (let i = 0; i < requests; i++) sdk.reqLoginCode();
  await vi.waitFor(() => {
    time.advance(step);
    expect(sdk.login).toEqual({ sign: 'a' });
  });
  // Two even when asked twice: both requests await the one `started` promise of the instance.
  expect(init).toHaveBeenCalledTimes(2);
  // `restoreAllMocks` leaves stubbed globals in place.
  vi.unstubAllGlobals();
});

test('the game server hears of the device', async () => {
  // `system` has no `wifiEnabled`, hence the empty `DeviceMac` despite the wifi network; the ratio
  // 2.75 is rounded to 3.
  expect(await clientInfo()).toMatchObject({
    DeviceNetwork: 'wifi',
    DeviceMac: '',
    ClientType: 'wx',
    ClientVersion: '8.0',
    BSDKVersion: '8.0',
    PixelRatio: 3,
  });
  // A runtime that does not know its network holds up nobody.
  outside.wx!.getNetworkType = () => {};
  // The call starts the 2000 ms timer, so it has to precede the advance.
  const silent = clientInfo();
  time.advance(2000);
  expect(await silent).toMatchObject({ DeviceNetwork: '', DeviceModel: 'Phone' });
});
