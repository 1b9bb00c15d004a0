import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();

/** Fights, without waiting for the end, and goes back to where the fight began. */
async function win(button: string) {
  await game.tap(button);
  await game.skipBattle('PanelFightWinItemGet');
  await game.leaveBattle();
}

test('the springs: whoever is beaten falls, the desert passes by, and both rewards are there', async () => {
  const { yueYaSpringGamerInfo: own } = game.player.allinfo;
  game.command('GmSetLevel', 34);
  await game.tap('btnJianghulu');
  await game.tap('PanelJiangHu-panel-btnYyq');
  await win('PanelYyq-panel-btnFight');
  await game.see('PanelYyq-panel-tfLevel', '第 2 泉');
  await game.tap('PanelYyq-panel-btnAward');
  await game.tap('PanelYyqReward-panel-body-list-0-btnGet');
  await game.leave('PanelItemGet');
  await game.leave('PanelYyqReward');
  await game.tap('PanelYyq-panel-btnComplete');
  await game.tap('PanelYyqComplete-panel-body-btnGet');
  await game.leave('PanelItemGet');
  await game.leave('PanelYyqComplete');
  expect([own.stageId, own.stagePersonRank, own.stageServerRank]).toEqual([1, [1], [1]]);
  await game.leave('PanelYyq', 'btnBack');
  await game.leave('PanelJiangHu', 'comTabs-btnMain');
});

test('the tower: two levels up; a higher realm passes the first floor at once, once a day', async () => {
  const tower = game.player.allinfo.pickStarInfo;
  game.command('GmSetLevel', 22);
  await game.tap('btnJianghulu');
  await game.tap('PanelJiangHu-panel-btnZxl');
  await win('PanelZxlNew-panel-btnFight');
  await game.see('PanelZxlNew-panel-tfName', '亢金龙');
  await win('PanelZxlNew-panel-btnFight');
  expect(tower).toMatchObject({ stageId: 2, maxStageId: 2 });

  await game.tap('PanelZxlNew-panel-btnRank');
  await game.tap('PanelZxlRankListNew-panel-body-btnFoe');
  await game.tap('PanelZxlRankListNew-panel-body-listMonsterRank-0');
  await game.tap('PanelZxlDetails-panel-body-btnCopyKungfuSet');
  await game.leave('PanelZxlDetails');
  await game.leave('PanelZxlRankListNew');

  game.command('GmSetLevel', 28);
  game.command('GmClock', 24);
  await game.tap('PanelJiangHu-panel-btnZxl');
  await game.tap('PanelZxlNew-panel-btnQuickPass');
  await game.leave('PanelItemGet');
  await soon(() => tower.stageId).toBe(7);
  await game.see('PanelZxlNew-panel-tfName', '斗木獬');
});
