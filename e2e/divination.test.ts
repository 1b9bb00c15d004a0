/*
 * Buys ten draws at once, takes the gift that this number opens, and buys a pack. The event has to
 * be started by command first.
 */
import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();

test('ten questions to the oracle, and the gift for so many', async () => {
  game.command('GmEvent', 'divine', 1);
  await game.tap('btnHuoDong');
  await game.tap('hdZhanBu');
  await game.tap('PanelActZhanBu-panel-body-btnBuy2');
  await game.leave('PanelItemGet');
  await soon(() => game.player.allinfo.divine?.drawCount).toBe(10);
  await game.tap('PanelActZhanBu-panel-body-listScoreReward-0');
  await game.leave('PanelItemGet');
  // Exactly one gift has been taken, so the list must hold its id and nothing else.
  expect(game.player.allinfo.divine?.awardIds).toEqual([11]);
  await game.tap('PanelActZhanBu-panel-body-tabGiftBag');
  await game.tap('PanelActZhanBu-panel-body-listGiftBag-1-btnBuy');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.leave('PanelItemGet');
});
