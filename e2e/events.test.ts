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
  await game.tap('PanelActFuYuan-panel-body-listFuYuan-0');
  await game.leave('PanelItemGet');
  const { lastFuYuanAwardId, lastFuYuanSupAwardId } = game.player.numberRecord;
  expect([lastFuYuanAwardId, lastFuYuanSupAwardId]).toEqual([3, 3]);
  await game.leave('PanelActFuYuan');
  await soon(() => game.player.numberRecord.fuYuanPayCount).toBe(1);
});
