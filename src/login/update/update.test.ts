import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { settings } from '../../app';
import { useRealTables } from '../../config/testing';
import { host, md5, storage } from '../../engine';
import { type HandClock, headless } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { NewLoginRunnerData } from '../../net';
import { PanelManager } from '../../ui';
import { useScreens } from '../../widgets/testing';
import { PanelLogin } from '../screens/PanelLogin';
import type { PanelLoginAlert } from '../screens/PanelLoginAlert';
import { mustGoToStore, updateApp, updateTester } from './appUpdate';
import { ShellWithUpdates } from './FakeUpdater';
import { HotUpdate } from './HotUpdate';
import { Hd_CheckVersion } from './steps';

const outside = globalThis as { nativeShell?: ShellWithUpdates };
const reload = vi.fn();
let time: HandClock;
let shell: ShellWithUpdates;
let server: Server;
/**
 * Known only once the server listens; `manifest` builds its addresses from it, so nothing can be
 * published or written to the shell earlier.
 */
let root: string;
/** What the resource host has, by path. */
let files: Record<string, string>;
/**
 * Only the last part of each requested path, in order of arrival; equal file names in different
 * folders look the same here.
 */
let asked: string[];
/** No answer comes for this one. */
let held: string;
let login: PanelLogin;

beforeEach(async () => {
  for (const kind of ['info', 'warn', 'error'] as const) vi.spyOn(console, kind).mockImplementation(() => {});
  vi.stubGlobal('location', { reload, search: '', origin: '' });
  time = headless();
  useRealTables();
  await useScreens('Login');
  NewLoginRunnerData.instance = new NewLoginRunnerData();
  asked = [];
  // Compared with `endsWith`, so it has to be a word that no requested path ends in.
  held = 'nothing';
  server = createServer((request, response) => {
    const [url] = request.url!.split('?');
    asked.push(url.split('/').at(-1)!);
    // The response is left open rather than refused, so the client sees silence and not an error.
    if (url.endsWith(held)) return;
    response.writeHead(files[url] === undefined ? 404 : 200).end(files[url]);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  root = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  shell = new ShellWithUpdates();
  outside.nativeShell = shell;
  host.pretend();
  shell.write('project.manifest', manifest('1.0.9', { 'game.js': 'old' }));
  publish('1.0.10', { 'game.js': 'new', 'look.json': '{}' });
  storage.set('ApkVersion', '1.0.9');
  login = PanelLogin.show();
  time.advance(500);
});

afterEach(() => {
  PanelManager.disposeAllPanel();
  // Held responses never end by themselves, and `close` alone would leave their connections open.
  server.closeAllConnections();
  server.close();
  reload.mockReset();
  delete outside.nativeShell;
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  time.restore();
  host.pretend();
});

function manifest(version: string, contents: Record<string, string>, channel = 'android_remote') {
  const packageUrl = `${root}/${channel}/`;
  // The sum is taken over UTF-8 bytes but the size counts characters; the two agree as long as the
  // contents are plain ASCII.
  const sums = Object.entries(contents).map(([path, text]) => [
    path,
    { md5: md5(new TextEncoder().encode(text)), size: text.length },
  ]);
  return {
    version,
    packageUrl,
    remoteManifestUrl: `${packageUrl}project.manifest`,
    remoteVersionUrl: `${packageUrl}version.manifest`,
    assets: Object.fromEntries(sums),
  };
}

/**
 * Replaces the whole table, so whatever was published or added before answers 404 afterwards.
 * Extra entries, such as the version file, must be added after this call.
 */
function publish(version: string, contents: Record<string, string>, channel = 'android_remote') {
  const text = JSON.stringify(manifest(version, contents, channel));
  const folder = `/${channel}/`;
  const published = Object.entries(contents).map(([path, text]) => [folder + path, text]);
  files = {
    [`${folder}project.manifest`]: text,
    [`${folder}version.manifest`]: text,
    ...Object.fromEntries(published),
  };
}

/** Lets the network work and time pass. */
async function until(what: () => unknown) {
  // Each round waits 2 ms of real time for the network and moves the game's clock by 50 ms, so at
  // most 25 seconds of game time pass. That covers two silent retries of 2000 ms and the 300 ms
  // before a restart. The condition is checked first, so one that already holds moves no time.
  for (let i = 0; i < 500; i++) {
    if (what()) return;
    await new Promise((resolve) => setTimeout(resolve, 2));
    time.advance(50);
  }
  // A function in a template string gives its source text, so the message shows the condition that
  // was never met.
  throw new Error(`Nothing like this: ${what}`);
}

const alert = () => PanelManager.getPanel('PanelLoginAlert') as PanelLoginAlert | null;
const page = () => login.panel.c_updateState.page;
const used = (file: string) => {
  // The first search path that has the file wins, so a downloaded copy is used only when its
  // folder stands before the package's.
  const bytes = shell.searchPaths.map((path) => shell.disk.get(path + file)).find(Boolean);
  return bytes && new TextDecoder().decode(bytes);
};
const begin = () => {
  const onComplete = vi.fn();
  updateApp(onComplete);
  return onComplete;
};

// The parts are compared as numbers: 10 is more than 9, while as text '1.0.10' would sort before
// '1.0.9'.
test.each([
  ['1.0.10', '1.0.9', 1],
  ['1.0.9', '1.0.9', 0],
  ['1.2', '1.0.0', -1],
])('version %s against %s is %i', (a, b, order) => {
  expect(HotUpdate.versionCompareHandle(a, b)).toBe(order);
});

test('the version file comes first: it names the login server, and what is too old', async () => {
  publish('1.0.9', {});
  // Without a resource host `versionFileAddress` gives nothing, and the step would skip the
  // version file altogether.
  settings.mainHost = `${root}/`;
  const tell = (file: object) => {
    files['/korvel_hotUpdate/ver_ser.json'] = JSON.stringify(file);
  };
  const passTo = vi.fn();
  const step = new Hd_CheckVersion({ passTo } as never);
  const next = new Hd_CheckVersion({ passTo } as never);
  step.outComplete = next;

  tell({ release: 'login.test' });
  step.run();
  await until(() => alert()?.onStage);
  expect(alert()!.panel.body.tfContent.text).toContain('版本信息有误');
  tell({ release: 'https://login.test' });
  time.advance(500);
  // The step is not run again by hand; the button itself has to repeat the request, which now
  // finds the corrected file.
  finger.tapOn(alert()!.panel.body.btnYes);
  await until(() => passTo.mock.calls.length);
  expect(NewLoginRunnerData.instance.loginApiRoot).toBe('https://login.test');

  tell({ release: 'https://login.test', minVersion: '1.0.10' });
  step.run();
  await until(() => page() === 'needUpdateApk');
  // Still the one call from before: an application sent to its store does not reach `updateApp`,
  // so the login goes no further.
  expect(passTo).toHaveBeenCalledTimes(1);
  settings.mainHost = '';
});

describe('newer files', () => {
  test('come when the player wants them, and the game starts anew with them', async () => {
    const onComplete = begin();
    await until(() => page() === 'needUpdate');
    const { comUpdate } = login.panel;
    // The two files hold 3 + 2 = 5 bytes, yet the text does not show zero.
    expect(comUpdate.tfCheckInfo.text).toContain('0.01 MB');
    expect(asked).not.toContain('game.js');
    finger.tapOn(comUpdate.btnUpdate);
    await until(() => reload.mock.calls.length);
    expect([used('game.js'), used('look.json'), onComplete.mock.calls.length]).toEqual(['new', '{}', 0]);
    expect(JSON.parse(storage.get('HotUpdateSearchPaths')!)).toEqual(shell.searchPaths);
    expect(HotUpdate.getClientVersion()).toBe('1.0.10');

    // After the start there is nothing left to do.
    login = PanelLogin.show();
    const again = begin();
    await until(() => again.mock.calls.length);
    expect([storage.get('ClientVersion'), page()]).toEqual(['1.0.10', 'noNeed']);
  });

  test('that are not what was promised are never used; the download goes on when they are right', async () => {
    // The manifest was published with the sum of 'new', so this content no longer matches it.
    files['/android_remote/game.js'] = 'evil';
    begin();
    await until(() => page() === 'needUpdate');
    finger.tapOn(login.panel.comUpdate.btnUpdate);
    // Twice by itself, then the player is asked.
    await until(() => alert()?.onStage);
    expect([reload.mock.calls.length, shell.searchPaths]).toEqual([0, ['/package/']]);
    expect([...shell.disk.values()].map((bytes) => new TextDecoder().decode(bytes))).not.toContain('evil');
    files['/android_remote/game.js'] = 'new';
    time.advance(500);
    finger.tapOn(alert()!.panel.body.btnYes);
    await until(() => reload.mock.calls.length);
    // One request for `look.json` over all the attempts: a retry loads only what is still lacking.
    expect([used('game.js'), asked.filter((name) => name === 'look.json').length]).toEqual(['new', 1]);
  });

  test('broken off in the middle leave the old ones running, and the rest comes next time', async () => {
    held = 'look.json';
    begin();
    await until(() => page() === 'needUpdate');
    finger.tapOn(login.panel.comUpdate.btnUpdate);
    // The share counts files: one of two is 0.5, whereas by size it would be 3 of 5 bytes, or 0.6.
    await until(() => login.panel.comUpdate.bar.value === 0.5);
    shell.updater!.isKilled = true;
    held = 'nothing';
    expect([shell.searchPaths, storage.get('HotUpdateSearchPaths')]).toEqual([['/package/'], null]);

    asked = [];
    begin();
    // `page()` would not do here, as it still says 'needUpdate' from the first run. The inner
    // state went on to 'update' at the tap and returns to 'alert' only when the player is asked
    // anew.
    await until(() => login.panel.comUpdate.c_state.page === 'alert');
    finger.tapOn(login.panel.comUpdate.btnUpdate);
    await until(() => reload.mock.calls.length);
    expect([asked.includes('game.js'), asked.includes('look.json'), used('game.js')]).toEqual([false, true, 'new']);
  });

  test('that stop coming are asked for again', async () => {
    held = 'look.json';
    begin();
    await until(() => page() === 'needUpdate');
    finger.tapOn(login.panel.comUpdate.btnUpdate);
    await until(() => login.panel.comUpdate.bar.value === 0.5);
    held = 'nothing';
    // Releasing `held` helps only new requests; the open one stays unanswered until its time runs
    // out on this clock.
    time.advance(62_000);
    await until(() => reload.mock.calls.length);
    expect([used('game.js'), used('look.json')]).toEqual(['new', '{}']);
  });

  test('from elsewhere, or for elsewhere on the device, are not even asked for', async () => {
    // This path climbs out of the download folder, so the update has to fail before the file is
    // requested.
    publish('1.0.10', { '../../bank.db': 'x', 'game.js': 'new' });
    begin();
    await until(() => page() === 'needUpdate');
    finger.tapOn(login.panel.comUpdate.btnUpdate);
    await until(() => alert()?.onStage);
    expect(asked).not.toContain('bank.db');

    shell.write('project.manifest', { ...manifest('1.0.9', {}), remoteVersionUrl: 'http://files.test/version' });
    const onComplete = begin();
    await until(() => onComplete.mock.calls.length);
  });
});

test.each([
  ['there is no newer version', () => publish('1.0.9', {})],
  ['the resource host is gone', () => server.close()],
  [
    'the resource host says nothing',
    () => {
      // The wait for an answer must end within the 25 seconds that `until` allows.
      held = 'version.manifest';
    },
  ],
  ['the package has no manifest', () => shell.disk.clear()],
  ['this version is left as it is', () => void NewLoginRunnerData.instance.androidSkipHotUpdateVersion.push('1.0.9')],
])('the login goes on when %s', async (_, prepare) => {
  prepare();
  const onComplete = begin();
  await until(() => onComplete.mock.calls.length);
  expect(reload).not.toHaveBeenCalled();
});

test('a new package gives up what was loaded over the old one', async () => {
  storage.set('HotUpdateSearchPathsVersion', '1.0.8');
  storage.set('HotUpdateSearchPaths', '["/old/"]');
  begin();
  await until(() => reload.mock.calls.length);
  // The stored paths belong to 1.0.8 while 1.0.9 is installed, so they are dropped and the game
  // restarts before anything is requested.
  expect([storage.get('HotUpdateSearchPaths'), asked]).toEqual([null, []]);
  const onComplete = begin();
  // Still in time after `begin`: the server handles requests only once this test awaits.
  publish('1.0.9', {});
  await until(() => onComplete.mock.calls.length);
});

test('testers get what is under test', async () => {
  publish('1.1.0', { 'game.js': 'test' }, 'android_remote_test');
  // Does nothing yet, since the account is not on the white list. The second call stops at the
  // skipped version, and only the third starts a check.
  updateTester();
  const data = NewLoginRunnerData.instance;
  data.isWhite = true;
  data.androidSkipHotUpdateVersion = ['1.0.9'];
  updateTester();
  expect(shell.updater?.onEvent).toBeUndefined();
  data.androidSkipHotUpdateVersion = [];
  updateTester();
  await until(() => page() === 'needUpdate');
  finger.tapOn(login.panel.comUpdate.btnUpdate);
  await until(() => reload.mock.calls.length);
  expect(used('game.js')).toBe('test');
});

test('an application that is too old leads to its store', () => {
  const data = NewLoginRunnerData.instance;
  data.minVersion = '1.0.9';
  // Installed is 1.0.9 as well, and an equal version is not older. Below, 1.0.9 against 1.0.10 is,
  // and one of the two limits is enough.
  expect(mustGoToStore()).toBe(false);
  data.androidMinVersion = '1.0.10';
  settings.googleShopUrl = 'https://store.test/game';
  expect([mustGoToStore(), page()]).toEqual([true, 'needUpdateApk']);
  finger.tapOn(login.panel.comUpdateApk.btnUpdate);
  expect(shell.links).toEqual(['https://store.test/game']);
  settings.googleShopUrl = '';
});
