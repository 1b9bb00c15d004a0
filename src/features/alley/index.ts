import { Config } from '../../config';
import { onAccountChange } from '../../data';
import { timer } from '../../engine';
import { netEvents } from '../../net';
import { openPanel, shownPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { activityEntry } from '../../widgets/event/activityEntry';
import { applications, isAnythingWaiting, isOpen, stage } from './rules';
import { followStage } from './stage';

const dotted = ['PanelTongRenMain', 'PanelTongRenFight', 'PanelTongRenAnnouncement', 'PanelTongRenTeamInfo'] as const;

/** The bronze-men alley: its way in, and the dots of its screens. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.BronzeMen, {
    icon: 'ui_key',
    open: () => openPanel('PanelTongRenMain'),
    isShown: isOpen,
    isWaiting: isAnythingWaiting,
  });
  let wasWaiting = false;
  timer.every(1000, () => {
    if (!isOpen()) return;
    for (const key of dotted) shownPanel(key)?.updateRedPoint();
    if (isAnythingWaiting() === wasWaiting) return;
    wasWaiting = !wasWaiting;
    netEvents.emit('activities');
  });
  afterCut(stage, followStage);
  onAccountChange('redPoints', () => {
    applications.areNew = false;
  });
}
