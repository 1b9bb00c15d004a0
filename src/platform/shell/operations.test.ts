/*
 * Drives the SDK against the shell of `inShell`: each test calls an operation, looks with `last()`
 * at the message that reached the shell, and plays the shell's part through `shell.answers` or
 * `shell.say`. Answers in `shell.answers` are laid down before the call that needs them, while
 * `shell.say` speaks at a moment the test picks, which lets replies come late, out of order or
 * without a question. Every test gets a shell of its own and leaves it at the end.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PaymentRow } from '../../config';
import { pay } from '..';
import { inShell } from './testing';

/**
 * Empty until `beforeEach` fills them; the cast only lends the names their types. They are `let`
 * because one test changes shells halfway.
 */
let { time, shell, sdk, last, leave } = {} as ReturnType<typeof inShell>;
beforeEach(() => {
  ({ time, shell, sdk, last, leave } = inShell());
});
afterEach(() => leave());

const base64 = (text: string) => Buffer.from(text).toString('base64');
type Sdk = typeof sdk;

// biome-ignore format: a table
test.each<[string, (sdk: Sdk) => Promise<unknown>, object, object | undefined, unknown]>([
  ['show-pay-dialog', (s) => s.dialogPay({ orderId: '7', money: 600, card: 1 }), { orderId: '7', money: 600 }, {}, {}],
  ['user_login_show_dialog', (s) => s.dialogLogin({ isHiddenClose: true }), { isHiddenClose: true, agreeProtocol: false }, { sign: 'a' }, { sign: 'a' }],
  ['user-visitorlogin', (s) => (s.weakLogin as (options: object) => Promise<unknown>)({ any: 1 }), {}, {}, {}],
  ['user-bind-platform', (s) => s.bindPlatform({ bindType: 'app-we' }), { bindType: 'app-we' }, { extra: 'we' }, { extra: 'we', newLoginTpInfo: 'we' }],
  ['sdk-alert', (s) => s.showModal({ showCancel: false }), { cancel: false, actionText: '确定', cancelText: '取消', message: ' ', title: ' ' }, { action: 'action' }, { confirm: true, cancel: false }],
  ['sdk-alert', (s) => s.showModal({ content: '走？' }), { cancel: true, message: '走？' }, { action: 'other' }, { confirm: false, cancel: true }],
  ['get-notice-info', (s) => s.getNotice(), {}, { list: [{ content: base64('开服') }] }, { list: [{ content: '开服' }] }],
  ['sdk-get-network', (s) => s.getNetworkType(), {}, { networkType: 'WIFI' }, { networkType: 'wifi' }],
  ['sdk-translation', (s) => s.getTranslateResult({ text: 'hi' }), { text: 'hi' }, { text: base64('你好') }, { text: '你好' }],
  ['wx-share-miniprogram', (s) => s.wxShareMicroApp({ isWithShareTicket: true }), { disableForward: 0, withShareTicket: 1 }, {}, {}],
])('%s carries what the shell needs, and its answer what the caller needs', async (action, ask, payload, reply, result) => {
  shell.answers[action] = reply as Record<string, unknown>;
  const answer = ask(sdk);
  // Read before the answer is awaited: an operation must have sent its message by the time it
  // hands back its promise.
  expect(last()).toMatchObject({ action, extra: payload });
  expect(Object.keys(last()!.extra).length).toBeGreaterThanOrEqual(Object.keys(payload).length);
  expect(await answer).toEqual(result);
});

test('a purchase waits for no word of the shell: its payment screen stands over the game', async () => {
  // No answer is laid down for `show-pay-dialog`, and the test would hang here if `pay` waited for
  // one that never came.
  await pay({ cost: 600 } as PaymentRow, '7');
  expect(last()).toEqual({ action: 'show-pay-dialog', extra: { orderId: '7', money: 600 } });
  // Where there is no shell any more, it ends as well.
  shell.call = () => {
    // Even a throw from the call into the shell must not reach whoever awaits `pay`.
    throw new Error('gone');
  };
  await pay({ cost: 600 } as PaymentRow, '8');
});

test('a picture is copied to where the shell can read it before it is shared, but not on iOS', async () => {
  shell.answers.cp_share_img_sdcard = { filePath: '/card/a.png' };
  // A function, since `share` writes into the object it is given: a shared one would carry
  // `/card/a.png` over into the iOS half.
  const options = () => ({ id: 'boss', title: '来战', imagePath: 'a.png' });
  expect(await sdk.share(options())).toEqual({ errMsg: '' });
  expect(last()!.extra).toMatchObject({ shareTypeNameEn: 'boss-appshare', imagePath: '/card/a.png' });
  leave();
  // Assigned to the outer names, so that `afterEach` leaves this second shell; the first was left
  // one line earlier.
  ({ shell, sdk, last, leave } = inShell('ios'));
  await sdk.share(options());
  expect(last()!.extra).toMatchObject({ imagePath: 'a.png' });
});

test('what to share is drawn from the list of its place', async () => {
  shell.answers['wx-share-get-data'] = { 'boss-appshare': [1, 2, 3].map((n) => ({ shareTitle: `t${n}` })) };
  const titles = new Set<unknown>();
  // Twenty independent draws from three entries miss one of them with a chance of about 3 ×
  // (2/3)^20, less than one in a thousand.
  for (let i = 0; i < 20; i++) titles.add((await sdk.getShareData({ id: 'boss' })).title);
  expect(titles.size).toBe(3);
  await expect(sdk.getShareData()).rejects.toEqual({ errMsg: "id can't be empty" });
  await expect(sdk.getShareData({ id: 'none' })).rejects.toEqual({ errMsg: "can't find share data" });
});

test('answers with a number or a name of their own find their question in any order', async () => {
  // The three calls take the sequences 1, 2 and 3 before any answer arrives.
  const switches = [['a', 'b'], ['c'], ['d']].map((switchIdList) => sdk.checkSwitches({ switchIdList }));
  // Sequence 2 belongs to `c`, so the older question for `a` and `b` must let it pass. The next
  // two answers bear no number and go to the oldest question still open: first `a` and `b`, then
  // `d`.
  shell.say('get-check-switchs', { sequence: 2, data: [-1] });
  shell.say('get-check-switchs', { data: [1, 0] });
  shell.say('get-check-switchs', { data: [1] });
  expect(await Promise.all(switches)).toEqual([{ a: 1, b: 0 }, { c: -1 }, { d: 1 }]);

  const notices = [7, 8].map((templateId) => sdk.getNotifyData({ templateId }));
  shell.say('push-get-data', { templateId: 8, title: 'B' });
  shell.say('push-get-data', { templateId: 7, title: 'A' });
  expect(await Promise.all(notices)).toMatchObject([{ title: 'A' }, { title: 'B' }]);
});

test('the parameters that open the application arrive readable, of several at once the last', () => {
  const listener = vi.fn();
  sdk.onQueryChange({ listener });
  shell.say('send-url-param', { from: 'first' });
  // Replaces the first message whole. `broken` ends in the middle of an escape, cannot be decoded
  // and so must arrive as it was sent.
  shell.say('send-url-param', { from: '%E6%9C%8B%E5%8F%8B', broken: '%E6%9' });
  time.advance(5000);
  expect(listener.mock.calls).toEqual([[{ from: '朋友', broken: '%E6%9' }]]);
});

test('a download tells how it goes, an analytics event gets its kind, speech its text', () => {
  const heard: unknown[] = [];
  sdk.downloadFile({ url: 'a.apk', onProgress: (share) => heard.push(share), onError: (meta) => heard.push(meta) });
  // The callbacks stay on this side; `isInstallApk` and `md5` come from the defaults.
  expect(last()!.extra).toEqual({ url: 'a.apk', downloadUrl: 'a.apk', isInstallApk: true, md5: '' });
  shell.say('download_file', { status: 'onProgress', progress: 0.5 });
  // The third argument is the `meta`: any code but 0 goes to `onError`, whole.
  shell.say('download_file', {}, { errCode: 3 });
  sdk.setGameUserInfo({ tgaInfo: { level: 5 } });
  expect(last()!.extra).toMatchObject({ eventType: 'user_set', logType: 2, extra: { level: 5 } });

  const speech = sdk.getAsrInstance({ duration: 3000 });
  speech.onMessage((text) => heard.push(text));
  speech.onStop(() => heard.push('stopped'));
  speech.onError(({ errMsg }) => heard.push(errMsg));
  speech.start();
  // The caller counts in milliseconds, the shell in seconds: 3000 becomes 3.
  expect(last()).toEqual({ action: 'start_recorder', extra: { recTime: 3 } });
  shell.say('start_recorder', { resultText: '你好', end: 0, code: 0 });
  // An end with a code other than 0 is heard twice, first as the stop and then as the error.
  shell.say('start_recorder', { resultText: 'too long', end: 1, code: 1000 });
  expect(heard).toEqual([0.5, { errCode: 3 }, '你好', 'stopped', 'too long']);
});
