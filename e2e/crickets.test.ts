/*
 * Follows one cricket from its jar through feeding to its first star, and then leaves and reopens
 * the screen. The materials are given first and the list of crickets is emptied, so that the first
 * entry is still a closed jar. Opening, feeding and the star must follow in this order, as each
 * works on the result of the last.
 */
import { expect, test } from 'vitest';
import { give, number } from '../standin/game';
import { soon, walk } from './walk';

const game = walk('gm');
const powder = 4010250;
const first = 4080001;

test('the first cricket comes out of its jar, is fed, and gets a star', async () => {
  game.command('GmSetLevel', 20);
  const { player } = game;
  give(player, [
    [powder, 1000],
    [first, 10],
  ]);
  game.command('GmCrickets', '');
  const before = number(player.role.base.power);
  await game.tap('btnCuZhi');
  await game.tap('PanelCuZhiMain-panel-comCuZhi-list-0');
  await soon(() => player.allinfo.userCricketInfo).toHaveLength(1);
  await game.tap('PanelCuZhiItemGat-panel-btnClose');
  await game.tap('PanelCuZhiMain-panel-comCuZhi-list-0');
  await game.tap('checkQuickLevelUp');
  await game.tap('btnLevelUp');
  await game.see('PanelInfoWindows-panel-body-tfLv', /^0 星.*10 级$/);
  await game.tap('btnPetLevelUp');
  await game.see('PanelInfoWindows-panel-body-tfLv', /^1 星/);
  expect(number(player.role.base.power)).toBeGreaterThan(before);
  await game.leave('PanelInfoWindows');
  await game.tap('PanelCuZhiMain-panel-btnInfo');
  await game.leave('PanelRolePropertyInfo');

  // The last screen takes its package along; it comes back with the next one.
  await game.leave('PanelCuZhiMain', 'btnBack');
  await game.tap('btnCuZhi');
  // The list writes the star without a space, unlike the info panel above, hence the other
  // pattern.
  await game.see('PanelCuZhiMain-panel-comCuZhi-list-0-tfLv', /^1星/);
  await game.leave('PanelCuZhiMain', 'btnBack');
});
