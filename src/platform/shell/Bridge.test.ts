/*
 * Runs the SDK against a fake shell and checks the messages in both directions: their wording, how
 * answers are matched to requests, waiting, logging and listeners. A fresh shell is entered before
 * each test and left after it. The tests speak for the shell with `shell.say` and move the time by
 * hand, so the limits in seconds pass without real waiting. Tests that need another system or host
 * leave the prepared shell first and enter their own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { host, hostEvents } from '../../engine';
import { beginWithSdk } from '../beginWithSdk';
import { inShell } from './testing';

/**
 * The empty object only gives the names their types; beforeEach fills them, so they must not be
 * read outside a test or hook.
 */
let { time, shell, sdk, logged, last, leave } = {} as ReturnType<typeof inShell>;
beforeEach(() => {
  ({ time, shell, sdk, logged, last, leave } = inShell());
});
afterEach(() => leave());

test.each(['android', 'ios'] as const)(
  'the SDK starts in a shell of %s and says what the shell told it',
  async (os) => {
    // beforeEach has already entered a shell. It is left before the one for this system is
    // entered, and `leave` is taken anew so that afterEach leaves the right one.
    leave();
    ({ shell, sdk, leave } = inShell(os));
    // The spy has to be in place before init, because the very first call is what is checked.
    const call = vi.spyOn(shell, 'call');
    const started = await sdk.init({ isOpenDebug: true });
    expect(started).toMatchObject({ distinctId: 'device-1', gameId: 'forge', env: 'Test', channel: 'test' });
    const text = '{"action":"game-init","extra":{"bsdkVersion":"1.8.4","hideProtocolView":false}}';
    // The JSON text is the same for both; only the class, the method, the signature and the extra
    // 'sdk' argument differ.
    const ways = {
      android: ['app/gamesdk/SDKBridge', 'receiveMsgFromBSDK', '(Ljava/lang/String;)V', text],
      ios: ['SDKMessager', 'callNative:withMessage:', '', 'sdk', text],
    };
    expect(call).toHaveBeenNthCalledWith(1, ...ways[os]);
  },
);

test('answers find their requests by the name of the action, the oldest first', async () => {
  // Four requests for the battery stand around one for the user, so order counts only among
  // requests of the same action. The fake shell has no answer of its own for either action.
  const answers = [sdk.getBattery(), sdk.getUserInfo(), sdk.getBattery(), sdk.getBattery(), sdk.getBattery()];
  const ended = Promise.allSettled(answers);
  shell.say('sdk-get-battery', { level: 1 });
  shell.say('sdk-get-battery', { level: 2 }, { errCode: 7, errMsg: 'broken' });
  shell.say('sdk-get-battery', undefined);
  // Success is exactly the number 0, so the text '0' rejects. This settles the fourth and last
  // battery request; the answer with level 5 finds nobody waiting and is dropped.
  shell.say('sdk-get-battery', { level: 4 }, { errCode: '0' });
  shell.say('sdk-get-battery', { level: 5 });
  shell.say('user-getuserinfo', { name: 'A' });
  expect(await ended).toEqual([
    { status: 'fulfilled', value: { level: 1 } },
    { status: 'fulfilled', value: { name: 'A' } },
    { status: 'rejected', reason: { errCode: 7, errMsg: 'broken' } },
    { status: 'fulfilled', value: undefined },
    { status: 'rejected', reason: { errCode: '0' } },
  ]);
});

test('a shell that never answers leaves nobody waiting, and a late answer serves whoever asks again', async () => {
  // Without answers the fake shell hears every message and stays silent.
  shell.answers = {};
  const ends: string[] = [];
  const ask = (name: string, answer: Promise<unknown>) =>
    answer.then(
      () => ends.push(`${name} answered`),
      ({ errMsg }) => ends.push(`${name}: ${errMsg}`),
    );
  const first = [ask('token', sdk.tryLogin()), ask('start', sdk.init())];
  const dialog = ask('dialog', sdk.dialogLogin());
  // Ten seconds use up patience.shell, which ends the token request; init has given up once a
  // minute is over.
  time.advance(10_000);
  await first[0];
  time.advance(50_000);
  await first[1];
  expect(ends).toEqual(['token: "user-tokenlogin": no answer', 'start: "game-init": no answer']);
  // The request that gave up was removed from the queue. Had it stayed, it would be the oldest and
  // would swallow the answer meant for this one.
  const again = ask('start again', sdk.init());
  shell.say('game-init', { gameID: 'forge' });
  await again;
  // Who types takes longer, and who has to look into another application longer still.
  time.advance(100_000);
  // The dialog has now waited 10 + 50 + 100 = 160 seconds. Another 600 would go far beyond the 180
  // of patience.player, but seconds spent away from the game are not counted.
  vi.spyOn(hostEvents, 'isAway', 'get').mockReturnValue(true);
  time.advance(600_000);
  shell.say('user_login_show_dialog', { sign: 'a' });
  await dialog;
  expect(ends.slice(2)).toEqual(['start again answered', 'dialog answered']);
});

test('nothing secret is logged, and a broken message is reported without its text', async () => {
  shell.answers.send_verify_code = { verifyCode: 'hush-1' };
  await sdk.tryLogin();
  await sdk.sendSMSCode({ phoneNumber: 13800001111 });
  sdk.setClipboard({ text: 'hush-2' });
  shell.answers['sdk-get-secret'] = { data: btoa('hush-3') };
  expect(await sdk.getKeyByKeyType()).toEqual({ secretKey: 'hush-3' });
  shell.answers.get_rtc_token = { rtc: 'hush-5' };
  await sdk.getRTCToken({ room: 1 });
  // The closing braces are missing, so JSON.parse throws, and the bridge sends a report with the
  // error's name and the text's length.
  shell.sayText('{"action":"wx-getcode","extra":{"code":"hush-4"');
  expect(last()).toMatchObject({ action: 'report_log_post', extra: { eventName: 'bsdk_json_parse_err', logType: 2 } });
  // Besides the planted words this looks for the sign and user from the fake shell's login answer,
  // the telephone number, and the key in its Base64 form.
  for (const secret of ['hush', 'user+1', 'rich', '13800001111', btoa('hush-3')]) {
    expect(logged.join()).not.toContain(secret);
    expect(JSON.stringify(last())).not.toContain(secret);
  }
  // The names of actions may be logged. This also proves that something was logged at all, since
  // the checks above would pass on an empty log.
  expect(logged.join()).toContain('user-tokenlogin');
});

test('what the shell says by itself reaches who listens', () => {
  const heard: unknown[] = [];
  const listener = (name: string) => ({ listener: (news?: unknown) => heard.push([name, news]) });
  // Both onShow listeners are kept, while the second bindEventCallbacks takes the place of the
  // first.
  sdk.onShow(listener('first'));
  sdk.onShow(listener('second'));
  sdk.bindEventCallbacks(listener('old'));
  sdk.bindEventCallbacks(listener('new'));
  sdk.onLogin(listener('login'));
  sdk.onBackBtnTap(() => heard.push('back'));
  shell.say('app-activity-resume', { any: 1 });
  shell.say('bind-from-out', { any: 2 });
  shell.say('sdk-get-userId', { userId: 7 });
  shell.say('sdk-app-back');
  // These are valid JSON but hold no message; the bridge returns before it takes them apart.
  for (const text of ['null', '0', '""']) shell.sayText(text);
  // A text for another channel is not parsed. If it were, the lone brace would cause an error
  // report and `shell.heard` below would not be empty.
  (globalThis as unknown as { BSDK: { onMessage(...texts: string[]): void } }).BSDK.onMessage('other', '{');
  expect(heard).toEqual([
    ['first', undefined],
    ['second', undefined],
    ['new', { any: 2 }],
    ['login', { userSdk: { uniqueId: 7, userId: 7 } }],
    'back',
  ]);
  expect(sdk.receiveMsgWhileRunning()).toMatchObject({ uniqueId: '7' });
  expect(shell.heard).toEqual([]);
});

test("a page inside the maker's own application speaks through that page's object", async () => {
  leave();
  // The bridge reads the user agent once, when it is made, so this must stand before inShell.
  vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0 (Linux) mix_micro_end_ios' });
  const said: string[] = [];
  vi.stubGlobal('android', { webviewSendMsgToAndroid: (text: string) => said.push(text) });
  ({ time, sdk, leave } = inShell());
  const answer = sdk.getBattery();
  const { androidSendMsgToWebview } = globalThis as never as { androidSendMsgToWebview(text: string): void };
  androidSendMsgToWebview('{"action":"sdk-get-battery","extra":{"level":1},"meta":{"errCode":0}}');
  expect(await answer).toEqual({ level: 1 });
  expect([said, 'onMessage' in sdk]).toEqual([['{"action":"sdk-get-battery","extra":{}}'], false]);

  // The object is looked up at each sending. Without it the message is lost silently, and the
  // request ends by its time limit with errCode -1.
  vi.stubGlobal('android', undefined);
  const lost = sdk.getBattery();
  time.advance(10_000);
  await expect(lost).rejects.toMatchObject({ errCode: -1 });
  vi.unstubAllGlobals();
});

test('the login begins behind the SDK in a shell, and at once in a browser', async () => {
  const outside = globalThis as { BSDK?: object };
  delete outside.BSDK;
  // Returns the global SDK as it is at the moment of the call, so the recorded results tell
  // whether it was there before the login began.
  const begin = vi.fn(() => outside.BSDK);
  beginWithSdk(begin);
  expect(begin).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(begin).toHaveReturnedWith(expect.anything()));
  delete outside.BSDK;
  host.pretend({ kind: 'browser' });
  beginWithSdk(begin);
  expect(begin).toHaveLastReturnedWith(undefined);
});
