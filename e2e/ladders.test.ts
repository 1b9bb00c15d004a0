import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();

test('whoever beats the drum of the arena fights for points', async () => {
  await game.tap('PanelMain-panel-comTabs-btnBiwu');
  await game.tap('PanelShiJing-panel-btnYwt');
  await game.tap('PanelYwt-panel-btnFight');
  await game.tap('PanelYwtChallenge-panel-body-list-4-btnFight');
  await game.see('PanelYwtRst');
  await game.leaveBattle('PanelYwtRst');
  await game.leave('PanelYwtChallenge');
  await game.tap('PanelYwt-panel-btnBeFightLog');
  await game.leave('PanelYwtLogs');
  await game.leave('PanelYwt', 'btnClose');
  await game.leave('PanelShiJing', 'comTabs-btnMain');
});

test('a place in the ring is fought for, and brings its reward once', async () => {
  game.command('GmHeroRank', 999);
  await game.tap('PanelMain-panel-comTabs-btnBiwu');
  await game.tap('PanelShiJing-panel-btnYyl');
  await game.tap('PanelYxl-panel-comRoleFrame-comRole7-btnFight');
  await game.see('PanelYxlFightWin');
  await game.leaveBattle('PanelYxlFightWin');
  game.command('GmHeroRank', 50);
  await game.tap('PanelYxl-panel-btnAward');
  await game.tap('PanelYxlWeekDayAwardAchieve-panel-body-list-6-btnGet');
  await game.see('PanelItemGet');
  expect(game.player.allinfo.hero.heroAchieves).toEqual([7]);
});
