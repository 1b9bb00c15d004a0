import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();

test('an art is tried on a guard of the cave, and brings a place in the ranking', async () => {
  game.command('GmSetLevel', 20);
  game.command('GmEvent', 'moLi', 1);
  await game.tap('btnHuoDong');
  await game.tap('hdLingDong');
  await game.tap('PanelActMoLi-panel-body-tabKaoYan');
  await game.tap('PanelActMoLi-panel-body-listKungfu-0');
  await game.tap('PanelActMoLi-panel-body-btnFight');
  await game.see('PanelActMoLiWin-panel-tfNumber', /积分 \+\d+/);
  await game.press(375, 200);
  await game.gone('PanelActMoLiWin');
  await game.see('PanelActMoLi-panel-body-tfNowMoLiJiFen', /[1-9]/);
  expect(game.errors).toEqual([]);
});
