import { LongTools } from '../../app';
import { Datas } from '../../data';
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
export function spotOf(cell: ChessWarChessboardInfo) {
  const index = indexOf(cell);
  return { x: (index % lines) * distance, y: Math.floor(index / lines) * distance };
}

/** The board on which the player's guild fights, as the server told of it last. */
export const boardNow = (): GamerChessWarFightInfoS2C => ProtoData.instance.chessWarFightInfo ?? {};

const cellOf = ({ chessboardInfo = {} }: ChessWarFightChessboardInfo) => chessboardInfo;

/** The guilds by their score, the best first. */
export const guildsNow = () => [...(boardNow().scores ?? [])].sort((one, other) => (other.score ?? 0) - (one.score ?? 0));

/** The corner of the player's guild, from 1 on. */
export const ownCorner = () =>
  boardNow().scores?.find(({ id }) => !LongTools.isZeroOrNull(id) && LongTools.equals(id, boardNow().gangId))?.teamId ?? 1;

/** Somebody has moved: what the news do not name stays. */
export function changeBoard({ info = [], ...news }: GamerChessWarFightInfoS2C) {
  const board = ProtoData.instance.chessWarFightInfo;
  if (!board) return;
  const changed = new Map(info.map((cell) => [indexOf(cellOf(cell)), cell]));
  board.info = board.info?.map((cell) => changed.get(indexOf(cellOf(cell))) ?? cell);
  Object.assign(board, Object.fromEntries(Object.entries(news).filter(([, value]) => value !== undefined)));
  shownPanel('PanelChessWarFight')?.showChange(info);
}

/** From so many points on the player may pass his battles over. */
export const skipScore = 200;
export const mayskip = () => (boardNow().personalScore ?? 0) >= skipScore;

export const ownGuild = () => Datas.allData.gangdata.gang;
