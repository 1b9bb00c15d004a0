import { expect, test } from 'vitest';
import { count } from '../standin/game';
import { walk } from './walk';

const game = walk();
const silver = 4010010;

test('a letter is read, emptied and thrown away; all others at once', async () => {
  const before = count(game.player, silver);
  const list = 'PanelMail-panel-body-list';
  const letter = 'PanelMailContent-panel-body';
  await game.tap('btnMailEnter');
  await game.see(`${list}-1-tfTitle`, '掌灯人来信');
  await game.tap(`${list}-1`);
  await game.tap(`${letter}-btnGet`);
  await game.leave('PanelItemGet');
  expect(count(game.player, silver)).toBe(before + 200);
  await game.leave('PanelMailContent', 'body-btnDelete');

  await game.tap(`${list}-0`);
  await game.leave('PanelMailContent');
  await game.tap('PanelMail-panel-body-btnGetAll');
  await game.leave('PanelItemGet');
  await game.leave('PanelMail');
});
