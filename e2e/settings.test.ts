import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();

test('a role gets a new name, a gift for a code, and its silence', async () => {
  const settings = 'PanelSetting-panel-body';
  await game.tap('PanelMain-panel-comHead');

  await game.tap(`${settings}-btnChangeName`);
  await game.write('PanelChangeName-panel-body-iptName', '柳五更');
  await game.leave('PanelChangeName', 'body-btnSave');
  await game.see(`${settings}-tfName`, '柳五更');
  expect(game.player.role.base.name).toBe('柳五更');

  await game.tap(`${settings}-btns-btnConvertibility`);
  await game.write('PanelConvertibility-panel-body-iptName', 'forge');
  await game.tap('PanelConvertibility-panel-body-btnSave');
  await game.leave('PanelItemGet');

  await game.tap(`${settings}-checkMusic`);
  await game.leave('PanelSetting');
  await soon(() => game.player.settings).toMatchObject({ bgm: false });
});
