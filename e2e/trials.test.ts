import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();
const enter = () => game.tap('PanelMain-panel-comTabs-btnJianghulu');
const goHome = () => game.leave('PanelJiangHu', 'comTabs-btnMain');

/** Passes the fight over and goes on from its result. */
async function end(result: string) {
  await game.skipBattle(result);
  await game.leaveBattle(result);
}

test('a gate of the temple is fought for, and the one before was swept', async () => {
  await enter();
  await game.tap('btnNyg');
  await game.tap('PanelFightNyg-panel-list-1-btnQuickPass');
  await game.leave('PanelItemGet');
  await game.see('PanelFightNyg-panel-list-1-tfQuickCount', '今日 1/2');
  await game.tap('PanelFightNyg-panel-list-2-btnFight');
  await end('PanelFightWinItemGet');
  expect(game.player.allinfo.taoist).toMatchObject({ tplId: 3, sweepTimes: 1 });
  await game.see('PanelFightNyg-panel-list-1-tfRealm', '啼猿涧');
  await game.leave('PanelFightNyg', 'btnBack');
  await goHome();
});

test('the keeper of the pavilion is hurt, and the day has a ranking of that', async () => {
  await enter();
  await game.tap('btnCjg');
  await game.tap('PanelFightCjg-panel-btnFight');
  await end('PanelFightWinCjg');
  await game.see('PanelFightCjg-panel-tfFightCount', /5\/6/);
  await game.tap('PanelFightCjg-panel-btnDayRank');
  await game.see('PanelFightCjgRank-panel-body-comRankList-comSelf-tfRank', /^\d+$/);
  await game.leave('PanelFightCjgRank');
  await game.tap('PanelFightCjg-panel-btnRankReward');
  await game.leave('PanelFightCjgRankReward');
  await game.leave('PanelFightCjg', 'btnBack');
  await goHome();
});

test('a seat on the peak is won, its pay taken, and the next opponent looked at', async () => {
  game.command('GmSetLevel', 23);
  game.command('GmSword', 0);
  await enter();
  await game.tap('btnLjf');
  await game.tap('PanelFightLjf-panel-btnFight');
  await end('PanelFightWinItemGet');
  expect(game.player.allinfo.swordInfo).toMatchObject({ id: 1, challengeNum: 2 });
  await game.tap('PanelFightLjf-panel-btnAward');
  await game.leave('PanelItemGet');
  await game.tap('PanelFightLjf-panel-comLjfRole2');
  await game.tap('PanelLjfMonsterInfo-panel-body-kongfuList-0');
  await game.leave('PanelLjfMonsterInfo');
  await game.leave('PanelFightLjf', 'btnClose');
});
