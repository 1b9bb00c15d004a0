import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ProtoData } from '../../proto';
import {
  afterFight,
  farewell,
  madePanel,
  openPanel,
  type PanelKey,
  PanelManager,
  refreshPanel,
  shownPanel,
} from '../../ui';
import { isFought, stageNow, stages } from './rules';

/** Lost with every change of the stage: they show what was. */
const outdated = [
  'PanelChessWarAward',
  'PanelChessWarGift',
  'PanelChessWarInfo',
  'PanelChessWarRank',
  'PanelChessWartfServerInfo',
] as const satisfies PanelKey[];

const boards = ['PanelChessWarPrepare', 'PanelChessWarFight'] as const;

/** They tell what a round has brought. */
const results = ['PanelFightWinItemGet', 'PanelFightResFailGet', 'PanelChessWarResult'] as const;

/** The server has told the stage: what belongs to the one before closes, and whoever is at the board is led back. */
export function followStage() {
  const stage = stageNow();
  if (Datas.chessAllData) Datas.chessAllData.stage = stage;
  ProtoData.instance.chessWarFightInfo = undefined;
  ProtoData.instance.chessWarMyRankInfo = undefined;
  const isPreparing = !!shownPanel('PanelChessWarPrepare');
  const isFighting = !!madePanel('PanelChessWarFight');
  const isThere = isPreparing || isFighting || !!madePanel('PanelChessWarMain');
  outdated.forEach(PanelManager.disposePanelByKey);
  if (madePanel('PanelChat')?.panel.body.c_show_is_yes) PanelManager.disposePanelByKey('PanelChat');
  if (isThere) afterFight(() => toast(isPreparing ? Config.Data.Lang.ChessPrepareOver : callTo(stage)));
  shownPanel('PanelChessWarMain')?.ask();
  if (!stage) leaveBoard();
  else goBack();
  refreshPanel('PanelChessWarShow');
  if (!stage)
    for (const key of ['PanelChessWarMain', 'PanelChessWarShow'] as const) PanelManager.disposePanelByKey(key);
}

const leaveBoard = () => boards.forEach(PanelManager.disposePanelByKey);

/** From the board to the main screen. Whoever sees a battle is led there when that is over. */
export function goBack() {
  if (!boards.some((key) => madePanel(key)) || shownPanel('PanelFightMain')) leaveBoard();
  else leadBack(leaveBoard);
}

/** What a new stage is for. */
function callTo(stage: number) {
  if (!stage) return farewell('珍珑棋局');
  if (stage === stages.prizes) return '残局已收，论功行赏';
  return isFought(stage) ? '棋局已开，入局落子' : '此时布子，静候开局';
}

/** The results of the round stay above the main screen. */
export const leadBack = (then?: () => void) =>
  openPanel('PanelChessWarMain', () => {
    then?.();
    for (const key of results) shownPanel(key)?.setToTop();
  });
