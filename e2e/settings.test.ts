import { afterAll, afterEach, expect, test } from 'vitest';
import { closeBrowser, type Game, openGame } from './game';

let game: Game;
afterEach(() => game.close());
afterAll(closeBrowser);

test('a role gets a new name, a gift for a code, and its silence', async () => {
  game = await openGame();
  await game.enter();
  const [player] = game.server.world.players.values();
  const settings = 'PanelSetting-panel-body';
  await game.tap('PanelMain-panel-comHead');

  await game.tap(`${settings}-btnChangeName`);
  await game.write('PanelChangeName-panel-body-iptName', '柳三更');
  await game.tap('PanelChangeName-panel-body-btnSave');
  await game.gone('PanelChangeName');
  expect([await game.read(`${settings}-tfName`), player.role.base.name]).toEqual(['柳三更', '柳三更']);

  await game.tap(`${settings}-btns-btnConvertibility`);
  await game.write('PanelConvertibility-panel-body-iptName', 'forge');
  await game.tap('PanelConvertibility-panel-body-btnSave');
  await game.tap('PanelItemGet-panel-body-btnClose');
  await game.gone('PanelItemGet');

  await game.tap(`${settings}-checkMusic`);
  await game.tap(`${settings}-btnClose`);
  await game.gone('PanelSetting');
  await expect.poll(() => player.settings, { timeout: 10_000 }).toMatchObject({ bgm: false });
  expect(game.errors).toEqual([]);
});
