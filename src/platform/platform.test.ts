/*
 * Puts a made-up SDK into the global BSDK, pretends to be one host after another, and checks where
 * an operation ends: in the SDK, in a fixed answer or in a rejection. The log is caught as well,
 * since it must not tell everything. Rewarded advertisements are played through by calling the
 * callbacks that the SDK was given.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { offer, SoundPlayer } from '../app';
import { useTables } from '../config/testing';
import { setLoginData } from '../data';
import { type HostKind, host } from '../engine';
import { headless } from '../engine/testing';
import { beganAtDesktopIcon, PlatformCommon, platform, RewardAd, trackBusiness } from '.';

/**
 * The platform looks BSDK up at every call, so a test may exchange it at any time, and it has to
 * be gone before the next test.
 */
const outside = globalThis as { BSDK?: object; wx?: object };
let logged: string;

beforeEach(() => {
  headless();
  logged = '';
  // Everything warned in a test is gathered in one string, so that it can be searched for what
  // must and must not be told.
  vi.spyOn(console, 'warn').mockImplementation((...things) => {
    logged += JSON.stringify(things);
  });
  vi.spyOn(console, 'info').mockImplementation(() => {});
  useTables({});
  setLoginData({});
});
afterEach(() => {
  vi.restoreAllMocks();
  host.pretend();
  delete outside.BSDK;
});

test('an operation reaches the SDK of its host under the name that it has there', async () => {
  const sdk = { dialogPay: vi.fn(async () => 'opened'), pay: vi.fn(), weakLogin: vi.fn(async () => ({ sign: 'a' })) };
  outside.BSDK = sdk;
  host.pretend({ kind: 'android' });
  const order = { orderId: '7', money: 600, cardNumber: '1234' };
  // The route of pay names dialogPay for the letter A, so the mock called pay must not be the one
  // that answers here.
  expect(await platform.pay(order)).toBe('opened');
  expect(sdk.dialogPay).toHaveBeenCalledWith(order);
  expect(logged).toContain('600');
  // Of a payment only orderId and money are announced, although the SDK gets the whole order.
  expect(logged).not.toContain('1234');

  host.pretend({ kind: 'wechat' });
  expect(await platform.user.weakLogin()).toEqual({ sign: 'a' });
  // WeChat has a route for both operations, but this SDK lacks them. The reason is null for logout
  // alone, because it is listed as dispensable.
  await expect(platform.share.shareMsg()).rejects.toEqual({ errMsg: 'fn not support' });
  await expect(platform.user.logout()).rejects.toBeNull();
  expect(beganAtDesktopIcon()).toBe(false);
  Object.assign(outside.BSDK!, { getHasOpenedFromDesktopIcon: () => true });
  expect(beganAtDesktopIcon()).toBe(true);
});

test('elsewhere it fails, and nobody has to listen', async () => {
  host.pretend({ kind: 'else' });
  await expect(platform.apple.deleteAccount()).rejects.toBeNull();
  await expect(platform.user.weakLogin()).rejects.toBe('登录失败, 暂不支持该平台');
  await expect(platform.device.onBackBtnTap()).resolves.toBe(false);
  trackBusiness('LevelUp', { level: 5 });
  // Nobody handles this rejection. It would fail the run as an unhandled one if the platform had
  // not attached a catch of its own.
  platform.loading.show();
});

// The debug branch answers before any route is looked at. The first login stores its id and the
// second reads it again; logout carries the "†" and so resolves with nothing.
test("a developers' build always logs the same user in", async () => {
  const user = await platform.user.weakLogin();
  expect(await platform.user.weakLogin()).toEqual(user);
  expect(await platform.user.logout()).toBeUndefined();
});

test.each<[HostKind, boolean, boolean]>([
  ['browser', false, false],
  ['android', false, false],
  ['ios', true, true],
])('on %s payment is hidden: %s, advertisements: %s', (kind, pay, ad) => {
  host.pretend({ kind });
  expect([PlatformCommon.needHidePayEntry, PlatformCommon.needHideAdEntry]).toEqual([pay, ad]);
});

test('an advertisement is rewarded once, and only when it was watched to its end', async () => {
  const showAd = vi.fn();
  // Takes the options of the latest showAd, so the test can end the advertisement in the place of
  // the SDK.
  const end = () => showAd.mock.lastCall![0] as Record<'onFinishClose' | 'onQuitClose' | 'onPlayFail', () => void>;
  outside.BSDK = { preloadAd: async () => {}, showAd };
  host.pretend({ kind: 'android' });
  const answers: boolean[] = [];
  const watch = async () => {
    RewardAd.show((rewarded) => answers.push(rewarded));
    // A turn of the timer lets the promise of preloadAd settle before the test goes on.
    await new Promise((resolve) => setTimeout(resolve));
  };
  const music = vi.spyOn(SoundPlayer, 'playAgain');
  await watch();
  end().onFinishClose();
  expect(music).toHaveBeenCalledOnce();
  // The same advertisement has already been answered with true, so this late failure must not add
  // a second answer.
  end().onPlayFail();
  await watch();
  end().onQuitClose();
  outside.BSDK = { preloadAd: () => Promise.reject('no advertisement') };
  await watch();
  expect(answers).toEqual([true, false, false]);

  host.pretend({ kind: 'browser' });
  // The player says yes at once, and that has to be rewarded in the browser, although the BSDK
  // left from above still rejects every preload.
  offer('login', {
    askPlayer(_, onYes) {
      onYes();
      return () => {};
    },
  });
  await watch();
  expect(answers.at(-1)).toBe(true);
});
