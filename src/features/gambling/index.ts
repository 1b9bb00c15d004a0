import { Config } from '../../config';
import { netEvents } from '../../net';
import { openPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { activityEntry } from '../../widgets/event/activityEntry';
import { isAnyWaiting, server } from './rules';
import { followStage, leaveMatch, stageNow } from './stage';

/** Guilds of several servers bet on their crickets. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.CricketFight, {
    icon: 'ui_medal',
    open: () => openPanel('PanelBoXiMain'),
    isShown: () => !!server().isOpen,
    isWaiting: isAnyWaiting,
  });
  afterCut(stageNow, followStage);
  netEvents.on('guildLost', leaveMatch);
}
