import { afterAll, afterEach, expect, test } from 'vitest';
import { closeBrowser, type Game, openGame } from './game';

let game: Game;
afterEach(() => game.close());
afterAll(closeBrowser);

const player = () => [...game.server.world.players.values()].find(({ send }) => send)!;

/** Fights for the stage at hand and waits for the screen that tells how it ended. */
async function fight(button: 'btnAtk' | 'btnAtkJIngYing', result: 'PanelFightWinItemGet' | 'PanelFightRstFail') {
  await game.tap(`PanelLevel-panel-${button}`);
  await game.tap('btnShowRst');
  await game.see(result);
}

/** A tap beside what the result says. */
async function goOn() {
  do {
    await game.page.waitForTimeout(400);
    await game.page.touchscreen.tap(94, 300);
  } while (await game.page.evaluate(() => !!find('PanelFightMain')));
}

test('the road: three stages, the reward of a chapter, a hard path, a defeat, and on from there', async () => {
  game = await openGame();
  await game.enter();
  await game.tap('btnLevel');
  const { stage } = player().allinfo;
  for (const id of [2011, 2012, 2013]) {
    await fight('btnAtk', 'PanelFightWinItemGet');
    expect(stage.stageId).toBe(id);
    await goOn();
  }
  expect(await game.read('PanelLevel-panel-tfTitle')).toBe('头陀化缘');

  await game.tap('btnChapterReward');
  await game.tap('PanelChapterReward-panel-body-list-0-btnGet');
  await game.tap('PanelItemGet-panel-body-btnClose');
  expect(stage.chepterRewards).toEqual([2005]);
  await game.tap('PanelChapterReward-panel-body-btnClose');

  await game.tap('btnToJingYing');
  await fight('btnAtkJIngYing', 'PanelFightWinItemGet');
  expect(stage.hardStageId).toBe(3001);
  await goOn();
  await game.tap('btnToNormal');

  player().allinfo.playerProps = player().allinfo.playerProps.map((prop) => ({
    ...prop,
    val: { low: 9, high: 0, unsigned: false },
  }));
  await fight('btnAtk', 'PanelFightRstFail');
  await goOn();
  expect(stage.stageId).toBe(2013);

  await game.page.reload();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.gone('PanelLogin');
  await game.tap('btnLevel');
  expect(await game.read('PanelLevel-panel-tfTitle')).toBe('头陀化缘');
  expect(game.errors).toEqual([]);
});
