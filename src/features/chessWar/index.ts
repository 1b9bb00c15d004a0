/*
 * Hooks two activity entries, both opening one main panel, to the chess war. A changed stage is
 * passed to followStage, a lost guild leads away from the boards through goBack, and an account
 * change drops the cached board data.
 */
import { Config } from '../../config';
import { Datas, onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { openPanel, shownPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { activityEntry } from '../../widgets/event/activityEntry';
import { isAcrossServers, isWaiting, stageNow } from './rules';
import { followStage, goBack } from './stage';

/** Four guilds at one board. */
export function register() {
  const { ChessWar, ChessWarFirst } = Config.Data.ConstActivityId;
  for (const id of [ChessWar, ChessWarFirst])
    activityEntry(id, {
      icon: 'ui_grid',
      open: () => openPanel('PanelChessWarMain'),
      // Both entries read one info record: activityType 2 shows ChessWar, any other ChessWarFirst,
      // so never both.
      isShown: () => !!Datas.allData.chessWarInfo?.isOpen && isAcrossServers() === (id === ChessWar),
      isWaiting,
    });
  afterCut(stageNow, (seen) => {
    if (stageNow() !== seen) followStage();
  });
  // Only members of a guild have a place at the board.
  netEvents.on('guildLost', () => {
    goBack();
    shownPanel('PanelChessWarMain')?.ask();
  });
  onAccountChange('protocol', () => {
    Datas.chessAllData = undefined;
  });
}
