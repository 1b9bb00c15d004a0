import { expect, test } from 'vitest';
import { count } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const gold = 4010020;
const tab = 'PanelMain-panel-comTabs-btnGroup';

test('who has no guild knocks at one, and is let in after a while', async () => {
  game.command('GmGang', 0);
  await game.tap(tab);
  const list = 'PanelGangRequest-panel-body-list';
  await game.see(`${list}-0-tfName`, '听雨楼');
  await game.tap(`${list}-0-ldFlag`);
  await game.see('PanelGangApplyForJoin-panel-body-tfName', '听雨楼');
  await game.tap('PanelGangApplyForJoin-panel-body-btnJoin');
  await game.gone('PanelGangApplyForJoin-panel-body-btnJoin');
  await soon(() => !!game.player.allinfo.gangdata.gang).toBe(true);
  // He stays where he is, and finds his guild behind its tab.
  await game.leave('PanelGangApplyForJoin');
  await game.leave('PanelGangRequest');
  await game.tap(tab);
  await game.see('PanelGang-panel-comHall-tfName', '听雨楼');
});

test('a new guild begins with a flag, a name and its master', async () => {
  game.command('GmGang', 0);
  const before = count(game.player, gold);
  await game.tap(tab);
  await game.tap('PanelGangRequest-panel-body-btnEstablish');
  await game.write('PanelGangCreate-panel-body-iptName', '铁炉堂');
  await game.tap('PanelGangCreate-panel-body-btnChangeFlag');
  await game.tap('PanelGangFlag-panel-body-list-2');
  await game.tap('PanelGangFlag-panel-body-btnSure');
  await game.leave('PanelGangFlag');
  await game.tap('PanelGangCreate-panel-body-btnCreate');
  await game.see('PanelGang-panel-comHall-tfName', '铁炉堂');
  expect([count(game.player, gold), game.player.allinfo.gangdata.gang?.flag]).toEqual([before - 500, 3]);
  await game.tap('PanelGang-panel-btnOrd');
  await game.see('PanelGangRank-panel-body-tfRank', '6');
});
