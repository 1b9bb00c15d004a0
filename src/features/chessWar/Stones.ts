import type { PointData } from 'pixi.js';
import type { ChessWarChessboardInfo } from '../../proto';
import { type UI_ComChessboard, UI_ComChessmen } from '../../ui/views/ChessWar';
import { indexOf, spotOf } from './board';

/** Most places have nobody to show, nor anything to tell. */
const isBare = ({ isHome, clearEd, roleInfo }: ChessWarChessboardInfo) => !isHome && !clearEd && !roleInfo;

/** What is seen on the places of a board, by their index. */
export class Stones {
  private stones = new Map<number, UI_ComChessmen>();

  constructor(private readonly board: UI_ComChessboard) {}

  /** Draws a place. It gets its stone when there is something to see; where people are placed, each has one. */
  draw(cell: ChessWarChessboardInfo, size: UI_ComChessmen['c_size']['page'], canFight = false) {
    const index = indexOf(cell);
    let stone = this.stones.get(index);
    if (!stone) {
      if (isBare(cell) && !canFight && size !== 'xl') return;
      const { pStart, comStones } = this.board;
      const { x, y } = spotOf(cell);
      stone = UI_ComChessmen.createInstance();
      stone.setPivot(0.5, 0.5, true);
      stone.setXY(pStart.x + x, pStart.y + y);
      comStones.addChild(stone);
      this.stones.set(index, stone);
    }
    stone.c_size.page = size;
    stone.component.setData(cell, canFight);
  }

  set size(size: UI_ComChessmen['c_size']['page']) {
    for (const stone of this.stones.values()) stone.c_size.page = size;
  }

  of(cell: ChessWarChessboardInfo) {
    return this.stones.get(indexOf(cell));
  }

  /** The place where somebody stands. */
  holding(member: number) {
    return [...this.stones.values()].find(({ component }) => component.cell.userId === member);
  }

  /** The place next to a point of the screen, within `reach` units of the board. */
  nearest(point: PointData, reach: number) {
    const { x, y } = this.board.toLocal(point);
    const distanceTo = (stone: UI_ComChessmen) => Math.max(Math.abs(stone.x - x), Math.abs(stone.y - y));
    let found: UI_ComChessmen | undefined;
    for (const stone of this.stones.values())
      if (distanceTo(stone) <= (found ? distanceTo(found) : reach)) found = stone;
    return found;
  }

  clear() {
    for (const stone of this.stones.values()) stone.dispose();
    this.stones.clear();
  }
}
