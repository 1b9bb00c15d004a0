/*
 * Opens choice boxes, combines chips and follows an item to its source, all by way of the bag
 * panel. The tests fill the bag by command or straight in the player's record, and the first two
 * compare the counts kept there afterwards. The list positions they tap depend on that filling, so
 * the last two tests empty the bag first.
 */
import { expect, test } from 'vitest';
import { count, give } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const [silver, charcoal, choiceBox, star, starChip] = [4010010, 4020010, 4030060, 4020710, 4020711];
const bag = 'PanelBag-panel-body';

test('of five boxes two are opened, over a slow line and with hasty fingers', async () => {
  game.command('GmBag', 'boxes', 5);
  await game.tap('btnBag');
  await game.tap(`${bag}-list-0`);
  const choose = 'PanelItemPerpertyChoose-panel-body';
  const before = count(game.player, silver);
  await game.see(`${choose}-tfAllChooseInfo`, '0/5');
  await game.tap(`${choose}-list-0-btnAdd`);
  await game.tap(`${choose}-list-1-btnAdd`);
  await game.see(`${choose}-tfAllChooseInfo`, '2/5');
  game.command('GmLine', 500);
  await game.tap(`${choose}-btnUse`);
  // A bare tap at fixed coordinates lands while the slowed line still holds back the answer. The
  // counts below prove that it neither used more boxes nor upset the first request.
  await game.page.touchscreen.tap(94, 280);
  await game.see('PanelItemGet-panel-body-list-1-tfName', '木炭');
  game.command('GmLine', 0);
  expect([count(game.player, choiceBox), count(game.player, silver) - before, count(game.player, charcoal)]).toEqual([
    3, 20_000, 100,
  ]);
  await game.leave('PanelItemGet');
  // Either the 100 charcoal or the 3 boxes left may stand first in the list.
  await game.see(`${bag}-list-0-tfNum`, /^(100|3)$/);
  await game.leave('PanelBag');
  await game.see('btnBag');
});

test('chips become a whole thing', async () => {
  game.command('GmBag', 'empty');
  give(game.player, [[starChip, 25]]);
  await game.tap('btnBag');
  await game.tap(`${bag}-tabCombine`);
  const combine = 'PanelItemPerpertyCombine-panel-body';
  await game.tap(`${bag}-list-1`);
  await game.tap(`${combine}-btnAdd`);
  await game.tap(`${combine}-btnUse`);
  await game.leave('PanelItemGet');
  // Ten chips make one star: 25 chips give 2 stars and leave 25 - 2 * 10 = 5.
  await soon(() => [count(game.player, star), count(game.player, starChip)]).toEqual([2, 5]);
});

test('a thing tells where it comes from, and leads there', async () => {
  game.command('GmBag', 'empty');
  give(game.player, [[charcoal, 3]]);
  await game.tap('btnBag');
  await game.tap(`${bag}-list-0`);
  await game.tap('btnFrom');
  await game.tap('PanelItemFrom-panel-body-list-0');
  await game.gone('PanelBag');
  await game.see('btnLevel');
});
