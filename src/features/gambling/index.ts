import { LongTools } from '../../app';
import { Config } from '../../config';
import { openPanel } from '../../ui';
import { activityEntry } from '../../widgets/event/activityEntry';
import { isAnyWaiting, server } from './rules';

/** Guilds of several servers bet on their crickets. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.CricketFight, {
    icon: 'ui_medal',
    open: () => openPanel('PanelBoXiMain'),
    isShown: () => !!server().isOpen,
    isWaiting: isAnyWaiting,
    end: () => LongTools.toNumber(server().endTime),
  });
}
