import { expect, test } from 'vitest';
import { count } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const [slip, star] = [4020700, 4020710];
const body = 'PanelJingLianMain-panel-body';

test('one tap refines the whole round, then the star is bought and its resonance taken', async () => {
  game.command('GmRefine', 1);
  const before = [count(game.player, slip), count(game.player, star)];
  await game.open('PanelJingLianMain');
  await game.tap(`${body}-checkQuickLevelUp`);
  await game.tap(`${body}-btnJingLian`);
  await game.tap(`${body}-btnJinJie`);
  await game.see(`${body}-tfJingLianLevel`, '2');
  expect([before[0] - count(game.player, slip), before[1] - count(game.player, star)]).toEqual([12, 2]);
  await game.tap(`${body}-btnJIngLianHeMing`);
  await game.tap('PanelJingLianHeMing-panel-body-list-0-btnGet');
  await soon(() => game.player.allinfo.equipRefineInfo?.lvIds).toEqual([2]);
  await game.leave('PanelJingLianHeMing');
  await game.leave('PanelJingLianMain');
});
