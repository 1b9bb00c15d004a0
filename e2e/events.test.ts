/*
 * Plays three events that do not depend on each other: one with steps to climb, one with two rows
 * of awards, and one that comes up by itself. Counters or the level are set by command so that the
 * awards are within reach, and the player's record confirms what was taken.
 */
import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();

test('a master is copied: a video, the way up, the free pack', async () => {
  game.command('GmEvent', 'linMo', 1);
  game.command('GmCounters', 30);
  await game.tap('btnHuoDong');
  await game.tap('hdLinMo');
  await game.tap('PanelActLinMo-panel-body-tabFuYuan');
  await game.tap('PanelActLinMo-panel-body-comLinMo-4');
  await game.leave('PanelItemGet');
  expect(game.player.numberRecord.linMoAwardMaxId).toBe(4);
  await game.tap('PanelActLinMo-panel-body-tabGiftBag');
  await game.tap('PanelActLinMo-panel-body-listGiftBag-0-btnBuy');
  await game.leave('PanelItemGet');
  await game.leave('PanelActLinMo');
  await game.tap('btnHuoDong');
});

test('luck is taken on both banks by who holds the pass', async () => {
  game.command('GmCounters', 100);
  await game.tap('btnHuoDong');
  await game.tap('hdCaiYuan');
  await game.tap('PanelActFuYuan-panel-body-tabFuYuan');
  await game.tap('PanelActFuYuan-panel-body-btnBuyFuYuan');
  await game.leave('PanelItemGet');
  // The pass is bought first, so this one tap takes the awards of both rows, and both records
  // below stand at 3.
  await game.tap('PanelActFuYuan-panel-body-listFuYuan-0');
  await game.leave('PanelItemGet');
  const { lastFuYuanAwardId, lastFuYuanSupAwardId } = game.player.numberRecord;
  expect([lastFuYuanAwardId, lastFuYuanSupAwardId]).toEqual([3, 3]);
  await game.leave('PanelActFuYuan');
  await soon(() => game.player.numberRecord.fuYuanPayCount).toBe(1);
});

test('a chance comes before who is ready for it, and each page opens the next', async () => {
  game.command('GmSetLevel', 25);
  // Nothing is tapped to open the panel: it appears when a player of sufficient level comes back.
  await game.comeBack();
  await game.tap('PanelActWuXueJiYuan-panel-body-listTab-1');
  await game.tap('PanelActWuXueJiYuan-panel-body-list-0-btnFree');
  await game.leave('PanelItemGet');
  // A price takes no tap that may still be meant for what lay over it.
  await game.page.waitForTimeout(500);
  await game.tap('PanelActWuXueJiYuan-panel-body-list-1-btnBuy');
  await game.leave('PanelItemGet');
  // The same entry now shows btnGet instead of btnBuy, as paying and taking are separate steps.
  await game.tap('PanelActWuXueJiYuan-panel-body-list-1-btnGet');
  await game.leave('PanelItemGet');
  const taken = () => game.player.allinfo.kungFuChanceInfo?.kungFuChanceList?.map(({ id }) => id);
  expect(taken()).toEqual([0, 202]);
  await game.leave('PanelActWuXueJiYuan');
});
