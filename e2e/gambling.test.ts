import { expect, test } from 'vitest';
import { Config, number } from '../standin/game';
import { handlers } from '../standin/handlers/gambling';
import { soon, walk } from './walk';

const game = walk();
const own = () => game.player.allinfo.cricketGamblingPlayerInfo!;

test('crickets roused with grass beat another guild, and points open the steps of the pass', async () => {
  const { player } = game;
  game.command('GmSetLevel', 20);
  game.command('GmEvent', 'cricketGambling', 3);
  for (const [i, cricket] of player.allinfo.userCricketInfo.slice(0, 3).entries()) {
    Object.assign(cricket, { endurance: 1e6, momentum: 1e6, atk: 1e6, horn: 1e6 });
    handlers.cricketGamblingArraying(player, { cricketId: cricket.cricketId, position: i + 1 });
  }
  await game.tap('btnHuoDong');
  await game.tap('hdBoXi');
  await game.tap('PanelBoXiMain-panel-btnFight');
  await game.tap('PanelBoXiFight-panel-btnFaightBuff3');
  await game.tap('PanelBoXiFight-panel-list-0-btnFight');
  await game.see('PanelFightWinItemGet');
  await game.leaveBattle();
  await soon(() => own().surplusNum).toBe(4);

  // A famous player lets his handler fight on.
  game.command('GmGambling', 10_000);
  await game.tap('PanelBoXiFight-panel-btnFight');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.see('PanelBoXiFight-panel-comBtnEnd');
  await game.tap('PanelBoXiFight-panel-comBtnEnd');
  await game.tap('PanelBoXiMain-panel-btnQiYuan');
  await game.tap('PanelAcCuZhiQiuMing-panel-body-list-1');
  await game.leave('PanelItemGet');
  const reached = Config.Data.CricketFightBP.filter(({ score }) => score <= number(own().score));
  expect([reached.length > 5, own().baseMaxAwardId]).toEqual([true, reached.at(-1)!.id]);
  await game.leave('PanelAcCuZhiQiuMing');
});
