import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();

/** Challenges a monster and watches the fight to its end; tells how many rounds were shown. */
async function watch(monster: number, result: 'PanelFightWinItemGet' | 'PanelFightRstFail') {
  await game.write('PanelLevel-panel-iptTestMonsterId', `${monster}`);
  await game.tap('PanelLevel-panel-btnTest');
  await game.see('PanelFightMain');
  const rounds = new Set<string>();
  while (!(await game.page.evaluate((key) => !!find(key), result))) {
    rounds.add(await game.page.evaluate(() => find('PanelFightMain-panel-tfRound')?.text ?? ''));
    await game.page.waitForTimeout(100);
  }
  return rounds.size;
}

/** A tap beside what the result says. */
async function goOn() {
  do {
    await game.page.waitForTimeout(400);
    await game.page.touchscreen.tap(94, 300);
  } while (await game.page.evaluate(() => !!find('PanelFightMain')));
}

test('fights are shown to their end, at the speed that the player likes', async () => {
  await game.tap('btnLevel');
  expect(await watch(12010, 'PanelFightRstFail')).toBeGreaterThan(1);
  await goOn();

  await game.write('PanelLevel-panel-iptTestMonsterId', '11001');
  await game.tap('PanelLevel-panel-btnTest');
  await game.tap('btnPlaySpeed');
  await game.see('PanelFightWinItemGet');
  await goOn();
  await game.see('PanelLevel');
});
