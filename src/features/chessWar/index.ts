import { Config } from '../../config';
import { Datas, onAccountChange } from '../../data';
import { openPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { activityEntry } from '../../widgets/event/activityEntry';
import { isAcrossServers, isWaiting, stageNow } from './rules';
import { followStage } from './stage';

/** Four guilds at one board. */
export function register() {
  const { ChessWar, ChessWarFirst } = Config.Data.ConstActivityId;
  for (const id of [ChessWar, ChessWarFirst])
    activityEntry(id, {
      icon: 'ui_grid',
      open: () => openPanel('PanelChessWarMain'),
      isShown: () => !!Datas.allData.chessWarInfo?.isOpen && isAcrossServers() === (id === ChessWar),
      isWaiting,
    });
  afterCut(stageNow, (seen) => {
    if (stageNow() !== seen) followStage();
  });
  onAccountChange('protocol', () => {
    Datas.chessAllData = undefined;
  });
}
