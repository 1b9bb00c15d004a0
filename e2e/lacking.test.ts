import { afterAll, expect, test } from 'vitest';
import { count, spend } from '../standin/game';
import { closeBrowser, openGame } from './game';

afterAll(closeBrowser);

const pill = 4020030;

test('a smith without pills sees where they come from', async () => {
  const game = await openGame();
  await game.enter('柳三更');
  const player = [...game.server.world.players.values()].at(-1)!;
  spend(player, [[pill, count(player, pill)]]);
  await game.page.waitForTimeout(500);
  await game.tap('btnDuanZao');
  await game.see('PanelItemFrom-panel-body-list-0');
  expect(await game.read('PanelItemFrom-panel-body-tfNum')).toBe('拥有 0');
  await game.tap('PanelItemFrom-panel-body-list-0');
  await game.gone('PanelItemFrom');
  expect(game.errors).toEqual([]);
  await game.close();
});
