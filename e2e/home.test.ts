/*
 * Taps the home screen's buttons and compares what is shown with `game.player`, the record on the
 * walk's own server. The first test goes from hammering through box and task to a new realm; the
 * second cuts the line in the middle of hammering and checks the pills spent.
 */
import { expect, test } from 'vitest';
import { Config, count } from '../standin/game';
import { soon, walk } from './walk';

const game = walk('铁匠');
const pill = 4020030;

test('the smith hammers until his level rises; box, task and realm follow', async () => {
  await game.tap('btnDuanZao');
  await soon(() => game.player.role.base.level).toBe(2);
  await game.tap('btnDuanZao');
  // The second tap stops the hammering. Half a second lets a stroke that is under way still be
  // counted; taken earlier, `before` could be one short and the comparison after three seconds
  // would fail.
  await game.page.waitForTimeout(500);
  const { Exercise, role } = game.player;
  const before = [count(game.player, pill), Exercise.Count];
  await game.page.waitForTimeout(3000);
  expect([count(game.player, pill), Exercise.Count]).toEqual(before);

  await game.tap('PanelMain-panel-comScene-comBox');
  await game.leave('PanelItemGet');
  expect(Exercise.GainItemCount).toEqual([]);
  await game.tap('PanelMain-panel-comTask');
  await game.leave('PanelItemGet');
  await game.see('PanelMain-panel-comTask-tfTaskDesc', '领取一次练功所得');

  // Weeks later he stands at the top of his realm.
  await game.change(({ role: { base, realmTasks } }) => {
    Object.assign(base, { level: 5, exp: Config.getRoleExp(5)!.toNextNeed });
    // The progress is a 64-bit number in two halves: 0 × 2^32 + 9999 = 9999.
    for (const task of realmTasks) task.progress = { low: 9999, high: 0, unsigned: false };
  });
  await game.tap('PanelMain-panel-comRankLevel-btnTupo');
  await game.tap('PanelTupo-panel-body-btnTupo');
  await game.leave('PanelItemGet');
  await game.see('PanelMain-panel-comRankLevel-tfRealm', '锻\n骨');
  await game.see('PanelMain-panel-comRankLevel-tfLevel', '六重');
  expect([role.base.realmId, role.base.level]).toEqual([1040, 6]);
});

test('a lost line and a mute server cost no pill', async () => {
  const { Exercise } = game.player;
  const before = Exercise.Count;
  await game.tap('btnDuanZao');
  await soon(() => Exercise.Count).toBe(before + 1);
  game.server.drop();
  await soon(() => Exercise.Count).toBe(before + 2);
  await game.tap('btnDuanZao');
  await game.page.waitForTimeout(1000);
  await game.see('btnDuanZao-tfNumber', `${count(game.player, pill)}`);
  // One entry whose `val` equals the strokes means one pill for each stroke; a stroke paid twice
  // around the drop would show here.
  expect(Exercise.UseItemCount).toEqual([{ key: pill, val: Exercise.Count }]);
});
