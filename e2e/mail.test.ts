import { afterAll, expect, test } from 'vitest';
import { count } from '../standin/game';
import { closeBrowser, openGame } from './game';

afterAll(closeBrowser);

test('a letter is read, emptied and thrown away; all others at once', async () => {
  const game = await openGame();
  await game.enter();
  const player = [...game.server.world.players.values()].at(-1)!;
  const before = count(player, 4010010);
  const list = 'PanelMail-panel-body-list';
  const letter = 'PanelMailContent-panel-body';
  await game.tap('btnMailEnter');
  expect(await game.read(`${list}-1-tfTitle`)).toBe('掌灯人来信');
  await game.tap(`${list}-1`);
  await game.tap(`${letter}-btnGet`);
  await game.tap('PanelItemGet-panel-body-btnClose');
  expect(count(player, 4010010)).toBe(before + 200);
  await game.tap(`${letter}-btnDelete`);
  await game.gone('PanelMailContent');

  await game.tap(`${list}-0`);
  await game.tap(`${letter}-btnClose`);
  await game.tap('PanelMail-panel-body-btnGetAll');
  await game.tap('PanelItemGet-panel-body-btnClose');
  await game.tap('PanelMail-panel-body-btnClose');
  await game.gone('PanelMail');
  expect(game.errors).toEqual([]);
  await game.close();
});
