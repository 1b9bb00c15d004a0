import { expect, test } from 'vitest';
import type { Game } from './game';
import { visit } from './walk';

const game = visit();
const code = 'PanelLoginCode-panel-body';
const servers = 'PanelLogin-panel-comChooseServer-body';
const closeNotice = () => game.tap('PanelLogin-panel-comNotice-body-btnClose');
const player = () => [...game.server.world.players.values()].at(-1)!;

test('a new player names an account, reads the notice, picks a server and a look, and is in the game', async () => {
  await game.start();
  await game.write(`${code}-iptCode`, '沈砚秋');
  await game.tap(`${code}-btnSave`);
  expect(await game.read('PanelLogin-panel-comNotice-body-comContent-tfContent')).toContain('炉火已经生起');
  await closeNotice();
  await game.tap('PanelLogin-panel-comCurrentServer');
  await game.tap(`${servers}-listGroup-1`);
  await game.tap(`${servers}-listServer-1`);
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.tap('PanelFirstChooseRole-panel-comSpineFrame2');
  await game.tap('PanelFirstChooseRole-panel-btnStartGame');
  await game.see('PanelMain');
  await game.gone('PanelFirstChooseRole');
  expect(player().main.lsid).toBe(1);

  // The next day nothing asks who he is.
  await game.comeBack();
  expect([game.server.world.players.size, game.server.lines]).toEqual([1, 1]);
});

test('the account changes in the game, and another role comes back with nothing left of the first', async () => {
  await game.start();
  await game.enter('rich1');
  const first = player();
  const name = await game.read('PanelMain-panel-comName-tfName');
  await game.tap('PanelMain-panel-comHead');
  await game.tap('PanelSetting-panel-body-btnServer');
  await closeNotice();
  await game.tap('PanelLogin-panel-btnChangeAccount');
  await game.write(`${code}-iptCode`, 'rich2');
  await game.tap(`${code}-btnSave`);
  await game.gone('PanelLoginCode');
  await closeNotice();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.gone('PanelLogin');
  expect(player().account.code).toBe('rich2');
  expect(await game.read('PanelMain-panel-comName-tfName')).not.toBe(name);
  expect([first.send, game.server.lines]).toEqual([undefined, 1]);
});

/** Somebody who has been here, so that nothing asks for the account. */
const comeBack = (page: Game['page']) =>
  page.addInitScript(() => Object.assign(localStorage, { cacheLoginCodeList: 'rich' }));

async function enterAsBefore() {
  await closeNotice();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.see('PanelMain');
}

const question = 'PanelLoginAlert-panel-body';
/** The game's own question, or the page's as long as there is no game. */
const asked = () =>
  game.page.waitForFunction((path) => {
    const outside = document.querySelector<HTMLElement>('.outside');
    return outside ? `${outside.textContent} outside` : find(path)?.text;
  }, `${question}-tfContent`);

test.each([
  ['frames and colours', '**/bundles/main/**', /资源加载失败.* outside/s],
  ['the login screen', '**/bundles/fguiFirstLogin/**', /资源加载失败.* outside/s],
  ['the fonts', '**/bundles/font/fonts*', /字体加载失败/],
  ['the code of the game', '**/assets/game-*', /资源加载失败/],
  ['the screens of the game', '**/bundles/fgui/Common*', /资源加载失败/],
])('without %s the player is told, and comes in by trying again', async (_, files, text) => {
  await game.start({}, async ({ page }) => {
    await comeBack(page);
    await page.route(files, (route) => route.abort());
  });
  expect(await (await asked()).jsonValue()).toMatch(text);
  await game.page.unroute(files);
  if (await game.page.locator('.outside').isVisible()) await game.page.locator('.outside button').click();
  else await game.tap(`${question}-btnYes`);
  await enterAsBefore();
});

test('a page whose code does not come says so, and comes in by trying again', async () => {
  const first = '**/assets/index-*.js';
  await game.start({}, async ({ page }) => {
    await comeBack(page);
    await page.route(first, (route) => route.abort());
  });
  const words = await game.page.waitForFunction(() => {
    const { visibility, content } = getComputedStyle(document.body, '::before');
    return document.querySelector('#again') && visibility === 'visible' && content;
  });
  expect(await words.jsonValue()).toContain('没有点着');
  await game.page.unroute(first);
  await game.page.locator('#again').click();
  await enterAsBefore();
});

test.each([
  ['tables', '**/bundles/resources/**', '配置表加载失败'],
  ['login server', '**/login?*', '登录服务器没有回应'],
])('what is missing (%s) is asked for until it comes', async (_, files, text) => {
  await game.start({}, async ({ page }) => {
    await comeBack(page);
    await page.route(files, (route) => route.abort());
  });
  expect(await (await asked()).jsonValue()).toContain(text);
  await game.page.unroute(files);
  await game.gone('PanelLoginAlert');
  await enterAsBefore();
});

test('a feature whose files get lost when it is tapped for the first time opens all the same', async () => {
  await game.start();
  await game.enter();
  const lost = new Set<string>();
  await game.page.route(/bundles\/fgui\/|\.js$/, async (route) => {
    const url = route.request().url();
    if (lost.has(url)) return route.continue();
    lost.add(url);
    await route.abort();
  });
  await game.tap('PanelMain-panel-btnFriends');
  await game.tap('PanelFriends-panel-btnBack');
  await game.see('PanelMain');
  expect([...lost].filter((url) => url.endsWith('.js')).length).toBeGreaterThan(0);
});

test('a game server that lets nobody in leads back to the login', async () => {
  await game.start({}, ({ page }) => comeBack(page));
  game.server.world.trouble.refuse = true;
  await closeNotice();
  await game.tap('PanelLogin-panel-btnEnterGame');
  expect(await (await asked()).jsonValue()).toBe('重连超时');
  game.server.world.trouble = {};
  await game.tap(`${question}-btnYes`);
  await enterAsBefore();
});
