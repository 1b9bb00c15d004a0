import { expect, test } from 'vitest';
import { Config } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();

/** Fights for the stage at hand and waits for the screen that tells how it ended. */
async function fight(button: 'btnAtk' | 'btnAtkJIngYing', result: 'PanelFightWinItemGet' | 'PanelFightRstFail') {
  await game.tap(`PanelLevel-panel-${button}`);
  await game.skipBattle(result);
}

test('the road: three stages, the reward of a chapter, a hard path, a defeat with its advice, and on from there', async () => {
  await game.tap('btnLevel');
  const { stage } = game.player.allinfo;
  for (const id of [2011, 2012, 2013]) {
    await fight('btnAtk', 'PanelFightWinItemGet');
    expect(stage.stageId).toBe(id);
    await game.leaveBattle();
  }
  await game.see('PanelLevel-panel-tfTitle', '头陀化缘');

  await game.tap('btnChapterReward');
  await game.tap('PanelChapterReward-panel-body-list-0-btnGet');
  await game.leave('PanelItemGet');
  expect(stage.chepterRewards).toEqual([2005]);
  await game.leave('PanelChapterReward');

  await game.tap('btnToJingYing');
  await fight('btnAtkJIngYing', 'PanelFightWinItemGet');
  expect(stage.hardStageId).toBe(3001);
  await game.leaveBattle();
  await game.tap('btnToNormal');

  // He is weak, and fights without the sword art that the last master of the chapter fears.
  const { allinfo } = game.player;
  const { restrainKungfu } = Config.Data.StageDefeatShow.find(({ stageId }) => stageId === 2015)!;
  game.command('GmArts', 0);
  allinfo.playerProps = allinfo.playerProps.map((prop) => ({ ...prop, val: { low: 9, high: 0, unsigned: false } }));
  allinfo.skill.groups[0].mainSword = 0;
  game.command('GmSetStage', 2014);
  await game.tap('btnAtk');
  await game.see('PanelGuideDialog-panel-tfName', '听雨刀客');
  await game.tap('PanelGuideDialog-panel-btnNext');
  await game.tap('PanelGuideDialog-panel-btnNext');
  await game.skipBattle('PanelFightRstFail');
  await game.tap('btnCopyKungfuSet');
  await soon(() => allinfo.skill.groups[0].mainSword).toBe(new Map(restrainKungfu as [number, number][]).get(1));
  await game.leaveBattle('PanelFightRstFail');
  expect(stage.stageId).toBe(2014);

  await game.comeBack();
  await game.tap('btnLevel');
  await game.see('PanelLevel-panel-tfTitle', '雨中一刀');
});
