import type { KitObject } from '../../kit';

/** Room below the last thing on a board. */
const foot = 48;

/** Makes a board end below its content; its middle stays where it is. */
export function fitBoard(board: KitObject, contentEnd: number) {
  const height = contentEnd + foot;
  board.y += (board.height - height) / 2;
  board.height = height;
}
