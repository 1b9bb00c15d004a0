import { afterAll, afterEach, expect, test } from 'vitest';
import { closeBrowser, type Game, openGame } from './game';

let game: Game;
afterEach(() => game.close());
afterAll(closeBrowser);

const player = () => [...game.server.world.players.values()].at(-1)!;
const pills = () => player().allinfo.items.find(({ tplId }) => tplId === 4020030)!.count!.low;
const takeRewards = async () => {
  await game.tap('PanelItemGet-panel-body-btnClose');
  await game.gone('PanelItemGet');
};
/** In a small window, so that software that stands in for a graphics card keeps up. */
async function enter() {
  game = await openGame();
  await game.enter('铁匠');
}

const until = async (check: () => unknown) => {
  for (const end = Date.now() + 30_000; !(await check()); await game.page.waitForTimeout(50))
    if (Date.now() > end) throw new Error(`It never happened: ${check}`);
};

test('the smith hammers until his level rises; box, task and realm follow', async () => {
  await enter();
  await game.tap('btnDuanZao');
  await until(() => player().role.base.level === 2);
  await game.tap('btnDuanZao');
  await game.page.waitForTimeout(500);
  const { Exercise } = player();
  const [before, hammered] = [pills(), Exercise.Count];
  await game.page.waitForTimeout(3000);
  expect([pills(), Exercise.Count]).toEqual([before, hammered]);

  await game.tap('PanelMain-panel-comScene-comBox');
  await takeRewards();
  expect(Exercise.GainItemCount).toEqual([]);
  await game.tap('PanelMain-panel-comTask');
  await takeRewards();
  expect(await game.read('PanelMain-panel-comTask-tfTaskDesc')).toBe('修为升到2级');

  // Weeks later he stands at the top of his realm.
  const { base, realmTasks } = player().role;
  Object.assign(base, { level: 5, exp: 162 });
  for (const task of realmTasks) task.progress = { low: 9999, high: 0, unsigned: false };
  await game.page.reload();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.gone('PanelLogin');
  await game.tap('PanelMain-panel-comRankLevel-btnTupo');
  await game.tap('PanelTupo-panel-body-btnTupo');
  await takeRewards();
  await until(async () => (await game.read('PanelMain-panel-comRankLevel-tfRealm')) === '锻\n骨');
  await until(async () => (await game.read('PanelMain-panel-comRankLevel-tfLevel')) === '六重');
  expect([base.realmId, base.level]).toEqual([1040, 6]);
  expect(game.errors).toEqual([]);
});

test('a lost line and a mute server cost no pill', async () => {
  await enter();
  await game.tap('btnDuanZao');
  await until(() => player().Exercise.Count === 1);
  game.server.drop();
  await until(() => player().Exercise.Count === 2);
  await game.tap('btnDuanZao');
  await game.page.waitForTimeout(1000);
  const { Exercise } = player();
  expect(await game.read('btnDuanZao-tfNumber')).toBe(`${pills()}`);
  expect(Exercise.UseItemCount).toEqual([{ key: 4020030, val: Exercise.Count }]);
});
