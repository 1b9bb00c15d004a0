import { onAccountChange } from '../../data';
import { timer } from '../../engine';
import { shownPanel } from '../../ui';
import { applications, isOpen } from './rules';

const dotted = ['PanelTongRenMain', 'PanelTongRenFight', 'PanelTongRenAnnouncement', 'PanelTongRenTeamInfo'] as const;

/** The bronze-men alley: the dots of its screens. */
export function register() {
  timer.every(1000, () => {
    if (isOpen()) for (const key of dotted) shownPanel(key)?.updateRedPoint();
  });
  onAccountChange('redPoints', () => {
    applications.areNew = false;
  });
}
