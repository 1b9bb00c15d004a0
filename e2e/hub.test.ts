import { afterAll, afterEach, expect, test } from 'vitest';
import { count, spend } from '../standin/game';
import { closeBrowser, type Game, openGame } from './game';

let game: Game;
afterEach(() => game.close());
afterAll(closeBrowser);

const pill = 4020030;
const player = () => [...game.server.world.players.values()].at(-1)!;
const toHub = (tab: string, hub: string) => game.tap(`PanelMain-panel-comTabs-${tab}`).then(() => game.see(hub));
const back = async (hub: string) => {
  await game.tap(`${hub}-panel-comTabs-btnMain`);
  await game.gone(hub);
};

test('a beginner sees what opens the places of the world, and finds them open later', async () => {
  game = await openGame();
  await game.enter('柳三更');
  await toHub('btnJianghulu', 'PanelJiangHu');
  expect(await game.read('btnNyg-tfLock')).toBe('修为满14级，方可入南岩观');
  await game.tap('PanelJiangHu-panel-comTabs-btnBiwu');
  expect(await game.read('btnYwt-tfLock')).toBe('修为满12级，方可上演武台');
  await back('PanelShiJing');

  // Months later.
  Object.assign(player().role.base, { level: 14, realmId: 1100 });
  await game.page.reload();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.gone('PanelLogin');
  await toHub('btnJianghulu', 'PanelJiangHu');
  await game.gone('btnNyg-tfLock');
  expect(await game.read('btnLjf-tfLock')).toBe('突破至聚气境，方可登论剑峰');
  expect(game.errors).toEqual([]);
});

test('people on the way give and barter, and come back after a while', async () => {
  game = await openGame();
  await game.enter('rich');
  const before = player().allinfo.adventureEventTask!;
  await game.tap('btnQiYu');
  await game.tap('PanelQiYu-panel-list-0');
  await game.tap('PanelItemGet-panel-body-btnClose');
  expect(await game.read('PanelQiYu-panel-list-0-tfTime')).toMatch(/^(29:5\d|30:00)$/);

  await game.tap('PanelQiYu-panel-list-2');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.tap('PanelItemGet-panel-body-btnClose');
  expect(player().allinfo.adventureEventTask).toMatchObject({ completeNum: 2 });
  expect(before.completeNum).toBeUndefined();
  await game.tap('PanelQiYu-panel-btnClose');
  await game.tap('btnQiYu');
  await game.see('PanelQiYu-panel-list-2-tfTime');
  expect(game.errors).toEqual([]);
});

test('who lacks an item is led to where it comes from', async () => {
  game = await openGame();
  await game.enter('rich');
  const lack = async () => {
    spend(player(), [[pill, count(player(), pill)]]);
    await game.page.waitForTimeout(500);
    await game.tap('btnDuanZao');
  };
  await lack();
  await game.tap('PanelItemFrom-panel-body-list-2');
  await game.see('PanelQiYu');
  await game.gone('PanelItemFrom');
  await game.tap('PanelQiYu-panel-btnClose');
  await lack();
  await game.tap('PanelItemFrom-panel-body-list-1');
  await game.see('PanelLevel');
  expect(game.errors).toEqual([]);
});
