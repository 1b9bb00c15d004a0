import type { Game } from '../e2e/game';
import type { Component } from '../src/kit';
import { frameFigure, framesOf } from './home';

const board = 'PanelChessWarFight-panel-comChessboardView';

/** Somebody stands on each place of the board of four guilds. */
async function fill(game: Game) {
  game.command('GmChessWar', 'full');
  await game.open('PanelChessWarMain');
  await game.tap('PanelChessWarMain-panel-btnFight');
  await game.tap('PanelChessWarFight-panel-BtnOrd');
  await game.page.waitForTimeout(3000);
}

/** The board runs past from close by, corner after corner. */
const look = ({ page }: Game) =>
  page.evaluate(async (path) => {
    const { scroll } = find(path) as Component;
    for (let turn = 0; turn < 600; turn++) {
      scroll!.set(400 + 400 * Math.cos(turn / 50), 500 + 500 * Math.sin(turn / 50));
      await new Promise(requestAnimationFrame);
    }
  }, board);

/** JavaScript time of a frame of the full board, against the time that a frame has. */
export default async function measure() {
  return [frameFigure('board', 'the full board that runs past', await framesOf(fill, look))];
}
