import { expect, test } from 'vitest';
import { number } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();

const worn = () => game.player.allinfo.equips.filter(({ group }) => group).length;

test('the smith forges, the player wears what is good, the rest turns into silver, and the desk rises', async () => {
  game.command('GmForge', 'bare');
  await game.tap('PanelMain-panel-comTabs-btnForge');
  await game.tap('PanelForgeEquip-panel-btnHit');
  await game.tap('PanelAutoForge-panel-body-btnStart');
  const before = number(game.player.role.base.power);
  const gain = await game.read('PanelEquipCtrl-panel-body-comNew-comEquipPowTxt-tfAdd');
  for (let pieces = 1; pieces <= 3; pieces++) {
    await game.tap('PanelEquipCtrl-panel-body-comNew-btnEquip');
    await soon(worn).toBe(pieces);
    // What was promised is what it brings.
    if (pieces === 1) expect(`+${number(game.player.role.base.power) - before}`).toBe(gain);
  }
  // He works on while the player looks elsewhere, and the next piece waits for him at home.
  await game.tap('PanelForgeEquip-panel-comTabs-btnMain');
  await game.see('PanelEquipCtrl-panel-body-comNew-btnSell');
  await game.tap('PanelEquipCtrl-panel-body-comNew-btnEquip');
  await soon(worn).toBe(4);

  // Whoever closes the next one sends the smith to rest.
  await game.see('PanelEquipCtrl-panel-body-comNew-btnSell');
  await game.home();
  await game.tap('PanelMain-panel-comTabs-btnForge');
  await game.tap('PanelForgeEquip-panel-comDuanZaoTai');
  await game.tap('PanelForgeDesk-panel-body-btnLevelUp');
  await game.leave('PanelItemGet');
  await game.see('PanelForgeDesk-panel-body-tfNowLevel', '5级');
  await game.leave('PanelForgeDesk');
});
