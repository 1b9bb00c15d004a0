import { expect, test } from 'vitest';
import { count } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const contribution = 4010280;
const home = () => game.leave('PanelGang', 'comTabs-btnMain');
const guild = () => game.player.allinfo.gangdata;

test('the guild talks one price down together, and then one buys', async () => {
  game.command('GmSecretShop', 0);
  await game.tap('btnGroup');
  await game.tap('btnSecretShop');
  const before = guild().day!.shopPrice!;
  await game.tap('btnDisPrice');
  await game.see('PanelGangSecretShop-panel-body-btnBuy');
  expect(guild().day!.shopPrice).toBeLessThan(before);
  game.command('GmSecretPrice', '-');
  await game.tap('btnBuy');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.leave('PanelItemGet');
  expect(guild().info!.buyCount).toBe(1);
  await game.leave('PanelGangSecretShop');
  await home();
});

test('contributions buy goods; the first is free each day', async () => {
  await game.tap('btnGroup');
  await game.tap('PanelGang-panel-btnShop');
  await game.tap('PanelGangShop-panel-body-list-0-btnBuy');
  await game.leave('PanelItemGet');
  await game.see('PanelGangShop-panel-body-list-0-tfLimitNum', '限购 0/1');
  await game.leave('PanelGangShop');
  await home();
});

test("one claims all that is done, and work fills everybody's boxes", async () => {
  game.command('GmFinishTasks');
  const before = count(game.player, contribution);
  await game.tap('btnGroup');
  await game.tap('PanelGang-panel-btnTask');
  await game.tap('PanelGangTask-panel-body-listDayTask-0-btnGet');
  await game.leave('PanelItemGet');
  expect(count(game.player, contribution)).toBe(before + 180);
  await soon(() => expect(guild().day!.activeCoin).toBeGreaterThan(79));
});
