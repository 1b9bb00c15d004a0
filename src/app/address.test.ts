/*
 * Checks the addresses that `App` builds for pictures, sounds, texts, bundles and version files,
 * under one pretended host after another. The fixture fills the settings with three made-up hosts
 * and holds the clock at a known time, so that whole addresses can be compared as text. `App`,
 * `settings` and `host` are shared by all tests here: a test changes them directly, and the
 * clean-up afterwards puts back the values that the next one starts from.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type HostKind, host, storage } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { App } from './App';
import { offer } from './calls';
import { settings } from './settings';

/**
 * Replaced before each test; `restore` afterwards ends its hold on the time.
 */
let time: HandClock;
// Each host has a name of its own, so an expected address shows which setting it came from. The
// start time returns as the `t` parameter of the version file addresses.
beforeEach(() => {
  time = headless(1731496582068);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  Object.assign(settings, {
    mainHost: 'https://res.test/',
    backupHost: 'https://spare.test/',
    testHost: 'https://try.test/',
  });
});
// These fields outlive a test. If `astcModle` stayed true, for instance, the first expectation in
// the table of addresses would already get the ending `.astc`.
afterEach(() => {
  time.restore();
  host.pretend();
  Object.assign(settings, { mainHost: '', backupHost: '', testHost: '' });
  Object.assign(App, {
    astcModle: false,
    isReleaseVersion: false,
    resBaseUrlUseMainUrl: true,
    wxVerResBasePath: '',
    loginServerId: undefined,
  });
  vi.restoreAllMocks();
});

/**
 * What resource addresses begin with on every host kind tried here except `wechat`, which loads
 * from a remote host.
 */
const base = 'bundle://localRemoteRes';

// Columns: the call, its address with source textures, and its address with compressed ones. The
// calls are wrapped in functions because each is made twice, once on either side of the switch.
// Pictures change their ending to `.astc`, whether they were jpg or png; the text, the sound, the
// game club button and the skill effect folder keep the same address in both columns.
test.each([
  [() => App.getBgPath('x'), '/bg/x.jpg?h=38', '/bg/x.astc?h=38'],
  [() => App.getRealmBgImg(3, true), '/bg/jian3.jpg?h=38', '/bg/jian3.astc?h=38'],
  [() => App.getRealmBgImg(3), '/bg/jian3_s.jpg?h=38', '/bg/jian3_s.astc?h=38'],
  [() => App.getFriendsImgBody(7), '/friendsImg/7_body.jpg?h=38', '/friendsImg/7_body.astc?h=38'],
  [() => App.getRankRoleHalfImg('r', 2), '/roleImgRank/r_half_2.png?h=38', '/roleImgRank/r_half_2.astc?h=38'],
  [() => App.getRealmImg(1), '/realm/1_jt.png?h=38', '/realm/1_jt.astc?h=38'],
  [() => App.getResPath('a/b'), '/a/b.png?h=38', '/a/b.astc?h=38'],
  [() => App.getResPath('a/b', '.txt'), '/a/b.txt?h=38', '/a/b.txt?h=38'],
  [() => App.getSoundPath('hit.mp3'), '/sound/hit.mp3?h=38', '/sound/hit.mp3?h=38'],
  [() => App.getGoToGameClubBtnPath(), '/ui/zh/huo_28.png?h=38', '/ui/zh/huo_28.png?h=38'],
  [() => App.ysxyTextPath, '/text/ysxy_wx.txt?h=38', '/text/ysxy_wx.txt?h=38'],
  [() => App.resSkillEffectPath, '/spine/skillEffect', '/spine/skillEffect'],
])('%s', (address, source, astc) => {
  expect(address()).toBe(base + source);
  App.astcModle = true;
  expect(address()).toBe(base + astc);
});

// Both folders lead to the same package, and deeper folders such as `a` are dropped. These
// addresses carry neither an ending nor the `h` parameter.
test('icons lie in their package, under the last part of their path', () => {
  for (const path of ['itemIcon/imgshujian', 'equipIcon/a/imgshujian']) {
    expect(App.getResPath(path)).toBe('ui://ZIcon/imgshujian');
  }
  expect(App.getItemIconPath('imgshujian')).toBe('ui://ZIcon/imgshujian');
});

// With `isReleaseVersion` false, the mini-game takes its resources from the test host, while both
// applications ask the main host for their version file.
test('each host has its platform name and its resource base', () => {
  const kinds: HostKind[] = ['browser', 'wechat', 'android', 'ios', 'else'];
  const seen = kinds.map((kind) => {
    host.pretend({ kind });
    // Joined into one text per host. Where there is no version address the text ends in a space,
    // which the expected lines therefore have too.
    return [App.platform, App.resBasePath, App.VerSerUrl].join(' ');
  });
  expect(seen).toEqual([
    `mine ${base} `,
    'wechat https://try.test/korvel/wx_v1 ',
    `ANDROID ${base} https://res.test/korvel_hotUpdate/ver_ser.json?t=1731496582068`,
    `IOS ${base} https://res.test/korvel_hotUpdate/ver_ser_ios.json?t=1731496582068`,
    `else ${base} `,
  ]);
  host.pretend({ kind: 'android' });
  expect(App.yhxyTextPath).toBe(`${base}/text/yhxy_android.txt`);
  // The number after the bar is left open by the pattern, which asks only for one to three digits.
  expect(App.wxVerSerFilePath).toMatch(/^https:\/\/try\.test\/korvel\/ver_ser_wx\.json\?v=0\|\d{1,3}$/);
});

// The rows build on each other, starting from the main host. A message naming the main or the
// spare host selects the other of the two. A message naming neither, or no message, switches away
// from whichever is in use: the third row goes from `res` to `spare`, the fourth back to `res`,
// the fifth to `spare` again.
test('a failed resource host gives way to the other one', () => {
  host.pretend({ kind: 'wechat' });
  App.isReleaseVersion = true;
  const failures = [
    [{ message: 'https://res.test/korvel/a.png' }, 'spare'],
    [{ message: 'https://spare.test/korvel/a.png' }, 'res'],
    [{}, 'spare'],
    [undefined, 'res'],
    [{ message: 'https://try.test/b' }, 'spare'],
  ] as const;
  for (const [error, next] of failures) {
    App.onLoadRemoteError(error);
    expect(App.resBasePath).toBe(`https://${next}.test/korvel/wx_r1`);
  }
  // A base path set here goes before the host chosen by the failures, which at this point is the
  // spare one.
  App.wxVerResBasePath = 'https://own.test/base';
  expect(App.getBgPath(1)).toBe('https://own.test/base/bg/1.jpg?h=38');
  // Without hosts in the settings no message names one.
  Object.assign(settings, { mainHost: '', testHost: '' });
  App.onLoadRemoteError({ message: 'https://spare.test/a' });
  // The last row of the table left the spare host in use, so true means that a switch took place.
  expect(App.resBaseUrlUseMainUrl).toBe(true);
});

// The flag is read after each call, since the address and `astcModle` have to agree: `astc` in the
// path with true, `src` with false. A stored `fguiVersion` of 12 becomes a folder before `src`.
test('the bundle address decides between compressed and source textures', () => {
  host.pretend({ kind: 'wechat', os: 'android' });
  expect(App.getFguiResBundlePath('fgui')).toBe('https://try.test/korvel/bundle/astc/fgui');
  expect(App.astcModle).toBe(true);
  storage.set('fguiVersion', '12');
  host.pretend({ kind: 'wechat', os: 'devtools' });
  expect(App.getFguiResBundlePath('fgui')).toBe('https://try.test/korvel/bundle/12/src/fgui');
  expect(App.astcModle).toBe(false);
  storage.remove('fguiVersion');
});

// The parts are joined as login server, role in use, then the id from `calls.data`: 3, 44 and 55.
// Without a login server the share argument is empty.
test('version, share link and heads', () => {
  expect([App.getClientVersion(), App.getShareArg()]).toEqual(['-', '']);
  storage.set('ApkVersion', '1.2');
  expect(App.getClientVersion()).toBe('1.2');
  storage.remove('ApkVersion');
  Object.assign(App, { loginServerId: 3, useRoleId: 44 });
  // `offer` replaces only the functions named here. Head 501 has a picture name, and any other id
  // gives undefined, for which the address is empty instead of one with a gap in it.
  offer('data', { roleId: () => '55', headName: (id) => (id === 501 ? 'h1' : undefined) });
  expect(App.getShareArg()).toBe('skey=3-44-55');
  expect(App.getResRoleHeadImage_Round_headID(501)).toBe(`${base}/head/h1.png?h=38`);
  expect(App.getResRoleHeadImage_Square_headID(501)).toBe(`${base}/headSquare/h1.jpg?h=38`);
  expect(App.getResRoleHeadImage_Round_headID(1)).toBe('');
});
