import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();

/** Waits for the end of a battle, and taps its result away. */
async function watch(result: string) {
  await game.see(result);
  await game.repeatUntil('PanelFightMain', 'gone', async () => {
    await game.page.waitForTimeout(400);
    await game.page.touchscreen.tap(94, 300);
  });
}

test('whoever beats the drum of the arena fights for points', async () => {
  await game.tap('PanelMain-panel-comTabs-btnBiwu');
  await game.tap('PanelShiJing-panel-btnYwt');
  await game.tap('PanelYwt-panel-btnFight');
  await game.tap('PanelYwtChallenge-panel-body-list-4-btnFight');
  await watch('PanelYwtRst');
  await game.leave('PanelYwtChallenge');
  await game.tap('PanelYwt-panel-btnBeFightLog');
  await game.leave('PanelYwtLogs');
  await game.leave('PanelYwt', 'btnClose');
  await game.leave('PanelShiJing', 'comTabs-btnMain');
});

test('a place in the ring is fought for, and brings its reward once', async () => {
  game.command('GmHeroRank', 150);
  await game.tap('PanelMain-panel-comTabs-btnBiwu');
  await game.tap('PanelShiJing-panel-btnYyl');
  await game.tap('PanelYxl-panel-comRoleFrame-comRole7-btnFight');
  await watch('PanelYxlFightWin');
  game.command('GmHeroRank', 50);
  await game.tap('PanelYxl-panel-btnAward');
  await game.tap('PanelYxlWeekDayAwardAchieve-panel-body-list-6-btnGet');
  await game.see('PanelItemGet');
  expect(game.player.allinfo.hero.heroAchieves).toEqual([7]);
});
