/*
 * Tests how the login data choose server addresses, build URLs and pick the recommended server.
 * Each test gets a fresh `NewLoginRunnerData`, but `settings`, `host` and `App` are shared, so
 * changes to them have to be undone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { App, settings } from '../app';
import { host, storage } from '../engine';
import { headless } from '../engine/testing';
import { type Area, NewLoginRunnerData } from './NewLoginRunnerData';

let data: NewLoginRunnerData;

beforeEach(() => {
  headless();
  for (const kind of ['info', 'warn'] as const) vi.spyOn(console, kind).mockImplementation(() => {});
  data = new NewLoginRunnerData();
  Object.assign(settings, { loginRoot: 'https://game.test', loginRoots: { qa: 'https://qa.test' } });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  host.pretend();
  Object.assign(settings, { loginRoot: '', loginRoots: {} });
});

// Only an empty value, a configured name or a local address has a say; the other values fall back
// to the default root. "constructor" checks that names which every object inherits do not count as
// configured.
test.each([
  ['', 'https://game.test'],
  ['qa', 'https://qa.test'],
  ['http://127.0.0.1:8080', 'http://127.0.0.1:8080'],
  ['https://thief.test', 'https://game.test'],
  ['http://localhost.thief.test', 'https://game.test'],
  ['constructor', 'https://game.test'],
])('a page that names "%s" logs in at %s', (remot, root) => {
  vi.stubGlobal('location', { search: remot && `?remot=${encodeURIComponent(remot)}`, origin: 'https://game.test' });
  expect(data.getServersApi).toBe(`${root}/areas?session=&id=`);
});

test('what players type is encoded in the URL', () => {
  // Unencoded, the `&` would end the name and begin a second parameter, and the `#` would cut off
  // the rest of the URL.
  Object.assign(data, { loginCode: 'a&id=1#{1}', loginPsw: '%', loginExtras: { timestamp: '5' } });
  expect(data.loginApi).toBe('https://game.test/login?channel=mine&name=a%26id%3D1%23%7B1%7D&passwd=%25&timestamp=5');
});

test('the version file gives an application the server of its channel, its version, or the common one', () => {
  host.pretend({ kind: 'android' });
  storage.set('ClientVersion', '1.0.38');
  // The most specific key wins: channel plus version, then version, then `release`. Only 1.0.38
  // has entries of its own, so 1.0.39 gets the common server.
  const file = { release: 'https://all', '1.0.38': 'https://test', 'store1.0.38': 'https://store' };
  data.setVerSerConf(file);
  expect([data.loginApiRoot, data.isReleaseVersion]).toEqual(['https://test', false]);
  data.channel = 'store';
  // The channel has changed since the file was read, so the choice must be made again.
  data.updateVerSerOnGetVersion();
  expect(data.loginApiRoot).toBe('https://store');
  storage.set('ClientVersion', '1.0.39');
  data.setVerSerConf(file);
  expect([data.loginApiRoot, data.isReleaseVersion]).toEqual(['https://all', true]);
  // These files are written by hand, and may hold mistakes.
  data.setVerSerConf({ release: 'https://all', 'store1.0.39': 'store', '1.0.39': 5, minVersion: 2 as never });
  expect([data.loginApiRoot, data.androidMinVersion]).toEqual(['https://all', '2']);
});

test('a test version of the mini-game loads its resources from the folder of its version', () => {
  host.pretend({ kind: 'wechat' });
  storage.set('ClientVersion', '1.2.7');
  data.wechatVerSerConf = { release: 'https://login-test.game', resVerTest: 'b' };
  data.updateVerSerOnGetVersion();
  // The folder joins the last part of the version with `resVerTest`: 1.2.7 and "b" give "7b".
  expect([App._resVer, App.isReleaseVersion]).toEqual(['7b', false]);
  // `afterEach` does not touch `App`, so its values are set again here.
  Object.assign(App, { _resVer: '38', isReleaseVersion: false });
});

test('the newest of the recommended servers is for new players', () => {
  const area = (id: number, recommend: boolean, time: number) => ({ id, recommend, time }) as Area;
  // Area 5 has the latest time but is not recommended. Areas 3 and 4 tie on time, and the higher
  // id wins.
  data.areas = [area(5, false, 9), area(3, true, 1), area(4, true, 1)];
  expect(data.getTuiJianServer()?.id).toBe(4);
  expect(data.areas.map(({ id }) => id)).toEqual([4, 3, 5]);
});
