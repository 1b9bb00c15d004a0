import { endScreens, farewell, type PanelKey, PanelManager, refreshPanel } from '../../ui';
import { award, forming, isFight, isOpen, stage } from './rules';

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
export function followStage(before: number) {
  const isHeld = isOpen() && stage() > 0;
  if (isHeld && stage() === before) return refreshPanel('PanelTongRenMain');
  const ofEvent = ['PanelTongRenMain', 'PanelTongRenGift'] as const;
  const why = isHeld ? callTo(stage()) : farewell('铜人巷');
  endScreens([...ofStage, ...(isHeld ? [] : ofEvent)], why, [...ofEvent, 'PanelTongRenTeamInfo']);
  PanelManager.hidePanelByKey('PanelTongRenTeamInfo');
  refreshPanel('PanelTongRenMain');
}

/** What a new stage is for. */
function callTo(stage: number) {
  if (stage === forming) return '铜人巷招募，结队来闯';
  if (stage === award) return '巷门已闭，论功行赏';
  return isFight() ? '巷门已开，结伴闯巷' : '此时休整，静候开巷';
}
