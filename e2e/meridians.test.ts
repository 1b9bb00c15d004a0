import { expect, test } from 'vitest';
import { number } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const power = () => number(game.player.role.base.power);

test('ten breaths are condensed, the best lies in its point, the rest is refined; the armour rises to its next form', async () => {
  const { allinfo } = game.player;
  const before = power();
  await game.tap('PanelMain-panel-btnJingmai');
  await game.tap('PanelMeridiansNew-panel-body-BtnBag');
  await game.tap('PanelMeridiansNew-panel-body-checkNoAni');
  const owned = allinfo.zhenQiList!.length;
  await game.tap('PanelMeridiansNew-panel-body-btnGetTen');
  await soon(() => allinfo.zhenQiList!.length).toBe(owned + 10);
  await game.tap('PanelMeridiansNew-panel-body-btnClose');
  await game.tap('PanelMeridiansNew-panel-body-BtnRenMai');
  await game.tap('PanelMeridiansNew-panel-body-list-0-btnSelect');
  await soon(power).toBeGreaterThan(before);

  await game.tap('PanelMeridiansNew-panel-body-btnBegMai');
  await game.tap('PanelMeridiansQiHai-panel-body-btnNumberInfo');
  await game.tap('PanelMeridiansQiHai-panel-body-btnGat');
  await soon(() => allinfo.zhenQiList!.filter(({ position, quality = 1 }) => !position && quality < 3).length).toBe(0);
  await game.tap('PanelMeridiansQiHai-panel-body-btnCancel');
  await game.leave('PanelMeridiansQiHai');
  await game.leave('PanelMeridiansNew', 'body-btnBack');

  game.command('GmArmor', 1, 10);
  await game.tap('PanelMain-panel-comTabs-btnForge');
  await game.tap('PanelForgeEquip-panel-comNeiJia');
  await game.tap('PanelNeijia-panel-body-btnJinjie');
  await soon(() => allinfo.armor.rank).toBe(2);
  await game.leave('PanelNeijia');
  expect(game.errors).toEqual([]);
});
