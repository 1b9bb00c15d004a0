import { type PanelKey, PanelManager, refreshPanel } from '../../ui';
import { isOpen, stage } from './rules';

/** They belong to the stage in which they were opened. */
const ofStage: readonly PanelKey[] = [
  'PanelTongRenAnnouncement',
  'PanelTongRenApplyOr',
  'PanelTongRenAttribute',
  'PanelTongRenAward',
  'PanelTongRenEstablishTeam',
  'PanelTongRenFight',
  'PanelTongRenMap',
  'PanelTongRenRank',
  'PanelTongRenSearchTeamWindows',
  'PanelTongRenTeam',
  'PanelTongRenTeamHint',
];

/** The server has told the stage of the event: what belongs to the one before closes. */
export function followStage(before: number, isTold = true) {
  const isHeld = isTold && isOpen() && stage() > 0;
  if (isHeld) refreshPanel('PanelTongRenMain');
  else for (const key of ['PanelTongRenMain', 'PanelTongRenGift'] as const) PanelManager.disposePanelByKey(key);
  if (isHeld && stage() === before) return;
  for (const key of ofStage) PanelManager.disposePanelByKey(key);
  PanelManager.hidePanelByKey('PanelTongRenTeamInfo');
}
