import { duel, fighterOf, monster } from '../standin/battle';
import { World } from '../standin/world';
import { frameFigure, framesOf } from './home';

/** A master with three arts, who gets up again. */
const master = 12010;

interface Page {
  FightRunnerCtrl: { replay(report: object, colours: number, result: object): void };
  battle: { isOver?: boolean };
}

/** JavaScript time of a frame of a whole battle, against the time that a frame has. */
export default async function replay() {
  const frames = await framesOf(
    async ({ page, player }) => {
      const me = fighterOf(player);
      const { props, arts } = monster(master);
      const report = duel(new World({}, 3), { ...me, props, arts }, monster(master), 'BT_TEST');
      await page.waitForFunction(() => 'FightRunnerCtrl' in globalThis);
      await page.evaluate((report) => {
        const page = globalThis as unknown as Page;
        const end = () => {
          page.battle.isOver = true;
        };
        page.battle = {};
        page.FightRunnerCtrl.replay(report, 1, { onWin: end, onLose: end });
      }, report);
    },
    ({ page }) =>
      page.waitForFunction(() => (globalThis as unknown as Page).battle.isOver, undefined, { timeout: 300_000 }),
  );
  return [frameFigure('replay', 'a whole battle', frames)];
}
