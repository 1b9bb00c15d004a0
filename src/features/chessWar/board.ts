import type { PointData } from 'pixi.js';
import { LongTools } from '../../app';
import {
  type ChessWarChessboardInfo,
  type ChessWarFightChessboardInfo,
  type GamerChessWarFightInfoS2C,
  ProtoData,
} from '../../proto';
import { shownPanel } from '../../ui';

/** Lines each way, and units between them. */
const lines = 19;
const distance = 42.2;

/** The server leaves out zeros. */
export const indexOf = ({ x = 0, y = 0 }: ChessWarChessboardInfo) => x + lines * y;

/** From the first line on. */
export function spotOf(cell: ChessWarChessboardInfo): PointData {
  const index = indexOf(cell);
  return { x: (index % lines) * distance, y: Math.floor(index / lines) * distance };
}

/** What a corner has to look at: its own places, and those of others that touch them. */
export const cornerSpot = (corner: number): PointData => ({
  x: (corner % 2 ? 5.8 : 12.2) * distance,
  y: (corner > 2 ? 13 : 5) * distance,
});

/** The board on which the player's guild fights, as the server told of it last. */
export const boardNow = (): GamerChessWarFightInfoS2C => ProtoData.instance.chessWarFightInfo ?? {};

/** The guilds by their score, the best first. */
export const guildsNow = () =>
  [...(boardNow().scores ?? [])].sort((one, other) => (other.score ?? 0) - (one.score ?? 0));

/** The corner of the player's guild, from 1 on. */
export function ownCorner() {
  const { scores, gangId } = boardNow();
  return scores?.find(({ id }) => !LongTools.isZeroOrNull(id) && LongTools.equals(id, gangId))?.teamId ?? 1;
}

const placeOf = ({ chessboardInfo = {} }: ChessWarFightChessboardInfo) => indexOf(chessboardInfo);

/** The place around a point, in units from the first line on. */
export function placeAt(point: PointData) {
  const [x, y] = [point.x, point.y].map((way) => Math.round(way / distance));
  return boardNow().info?.find(({ chessboardInfo: cell = {} }) => (cell.x ?? 0) === x && (cell.y ?? 0) === y);
}

/** Somebody has moved: what the news do not name stays. */
export function changeBoard({ info = [], ...news }: GamerChessWarFightInfoS2C) {
  const board = ProtoData.instance.chessWarFightInfo;
  if (!board) return;
  const changed = new Map(info.map((cell) => [placeOf(cell), cell]));
  board.info = board.info?.map((cell) => changed.get(placeOf(cell)) ?? cell);
  Object.assign(board, Object.fromEntries(Object.entries(news).filter(([, value]) => value !== undefined)));
  shownPanel('PanelChessWarFight')?.showChange(info);
}
