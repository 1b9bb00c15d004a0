import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();

/** Challenges a monster and sees the battle begin. */
async function challenge(monster: number) {
  await game.write('PanelLevel-panel-iptTestMonsterId', `${monster}`);
  await game.tap('PanelLevel-panel-btnTest');
  await game.see('PanelFightMain');
}

/** Watches the battle to its end; tells how many rounds were shown. */
async function watch(result: 'PanelFightWinItemGet' | 'PanelFightRstFail') {
  const rounds = new Set<string>();
  await game.repeatUntil(result, 'there', async () => {
    rounds.add(await game.page.evaluate(() => find('PanelFightMain-panel-tfRound')?.text ?? ''));
    await game.page.waitForTimeout(100);
  });
  return rounds.size;
}

test('fights are shown to their end, at the speed that the player likes; after a defeat the forge is one way home', async () => {
  await game.tap('btnLevel');
  await challenge(11001);
  await watch('PanelFightWinItemGet');
  await game.leaveBattle();

  await challenge(12010);
  await game.tap('btnPlaySpeed');
  expect(await watch('PanelFightRstFail')).toBeGreaterThan(1);
  await game.tap('btnForge');
  await game.tap('PanelForgeEquip-panel-comTabs-btnMain');
  await game.gone('PanelForgeEquip');
  expect(await game.page.evaluate(() => whatHappened().screens)).not.toContain('PanelLevel');
});
