/*
 * Plays the shell's part for advertisements and checks what the callers hear. The fake shell's
 * ready answers are removed, so each load, show and failure is said by the test at the moment it
 * chooses. Waiting limits run out through `time.advance`, while `turn` lets the promise handlers
 * after a load run before the next word is said.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '../../config/testing';
import { setLoginData } from '../../data';
import { RewardAd } from '..';
import { inShell } from './testing';

let { time, shell, sdk, last, leave } = {} as ReturnType<typeof inShell>;
beforeEach(() => {
  ({ time, shell, sdk, last, leave } = inShell());
  shell.answers = {};
  useTables({});
  setLoginData({});
});
afterEach(() => leave());

const turn = () => new Promise((resolve) => setTimeout(resolve));
const sent = (action: string) => shell.heard.filter((message) => message.action === action).length;
/** The shell says something about an advertisement. */
const say = (action: string, callbackName: string, more = {}) =>
  shell.say(action, { placementId: 'vmra_ad', callbackName, ...more });

test('a player who has watched to the end is rewarded, whoever left early or got no advertisement is not', async () => {
  const answers: boolean[] = [];
  // One whole round: ask, load, then the given events. The turn is needed because the caller goes
  // on only after the load's promise has resolved.
  const watch = async (...events: string[]) => {
    RewardAd.show((rewarded) => answers.push(rewarded));
    say('preload_ad', 'onAdLoaded');
    await turn();
    for (const event of events) say('show_ad', event);
  };
  await watch('onRewardedVideoAdPlayStart', 'onReward', 'onRewardedVideoAdClosed');
  await watch('onRewardedVideoAdClosed');
  await watch('yh_adReward', 'yh_adClose');
  await watch('onRewardedVideoAdPlayFailed');
  expect(answers).toEqual([true, false, true, false]);

  // Words of the shell get lost: an advertisement comes late, is shown without a word, or never ends.
  RewardAd.show((rewarded) => answers.push(rewarded));
  // The caller has given up by now, so the late load must not bring up an advertisement: the last
  // message stays the preload.
  time.advance(10_000);
  await turn();
  say('preload_ad', 'onAdLoaded');
  await turn();
  expect([answers.at(-1), last()!.action]).toEqual([false, 'preload_ad']);
  // 120 seconds of silence end each round by what is known: no word and a mere start give false, a
  // reward without a close gives true.
  for (const events of [[], ['onRewardedVideoAdPlayStart'], ['onRewardedVideoAdPlayStart', 'onReward']]) {
    await watch(...events);
    time.advance(120_000);
  }
  expect(answers.slice(5)).toEqual([false, false, true]);
});

test('an advertisement asked for while it loads is shown when it is there, unless it is hidden before', async () => {
  const onLoadFail = vi.fn();
  // The second call finds the first still loading and shares its promise, so one message is sent
  // and both results are the same object.
  const results = [sdk.preloadAd({ id: 'vmra_ad' }), sdk.preloadAd({ id: 'vmra_ad' })];
  sdk.showAd({ id: 'vmra_ad', onLoadFail });
  expect([sent('preload_ad'), sent('show_ad')]).toEqual([1, 0]);
  say('preload_ad', 'onAdLoaded');
  expect(last()).toMatchObject({ action: 'show_ad', extra: { placementId: 'vmra_ad' } });
  expect(await results[0]).toBe(await results[1]);

  sdk.preloadAd({ id: 'vmra_ad' });
  sdk.showAd({ id: 'vmra_ad' });
  // Hiding withdraws the waiting show but not the load. Nobody answers the hide request itself, so
  // its failure is caught here.
  sdk.hideAd({ id: 'vmra_ad' }).catch(() => {});
  say('preload_ad', 'onAdLoaded');
  expect(sent('show_ad')).toBe(1);

  const failed = sdk.preloadAd({ id: 'vmra_ad' });
  sdk.showAd({ id: 'vmra_ad', onLoadFail });
  // This failure names no placement, so it is charged to the advertisement preloaded last.
  shell.say('preload_ad', undefined, { errCode: 4 });
  await expect(failed).rejects.toEqual({ errCode: 4 });
  expect(onLoadFail).toHaveBeenCalledWith({ errCode: 4 });
  // One has failed to load and the other was never preloaded; both fail at once.
  for (const id of ['vmra_ad', 'unknown']) {
    const onShowFail = vi.fn();
    sdk.showAd({ id, onShowFail });
    expect(onShowFail).toHaveBeenCalledOnce();
  }
});

test('an answer for another advertisement leaves a preload waiting for its own', async () => {
  const [a, b] = ['a', 'b'].map((id) => sdk.preloadBannerAd({ id, style: { width: 640 } }));
  expect(last()!.extra.extra).toEqual({ left: 0, top: 0, width: 640, height: 50 });
  // The answer for b comes first although a is the older request. Going by age alone would give it
  // to a.
  shell.say('preload_topon_banner_ad', { placementId: 'b', callbackName: 'onBannerLoaded' });
  shell.say('preload_topon_banner_ad', { placementId: 'a', callbackName: 'onBannerLoadFail' });
  expect(await b).toMatchObject({ placementId: 'b' });
  await expect(a).rejects.toMatchObject({ callbackName: 'onBannerLoadFail' });
});

// Android's data are sent as Base64 and decoded; on iOS a text that looks like Base64 must arrive
// unchanged.
test.each([
  ['android', '没有广告'],
  ['ios', btoa('x')],
] as const)('on %s the data of a failure arrive as text', async (os, text) => {
  leave();
  ({ shell, sdk, leave } = inShell(os));
  const onPlayFail = vi.fn();
  sdk.showInterstitialAd({ id: 'a', onPlayFail });
  const param = os === 'ios' ? text : Buffer.from(text).toString('base64');
  const extra = { placementId: 'a', callbackName: 'onInterstitialAdVideoError', param, error: { errMsg: 'none' } };
  shell.say('show_topon_interstitial_ad', extra);
  expect(onPlayFail).toHaveBeenCalledWith(text);
});
