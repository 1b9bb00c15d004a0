import { type PanelKey, PanelManager, refreshPanel } from '../../ui';
import { server } from './rules';

/** They show what belongs to one stage of the event. */
const ofTheStage: readonly PanelKey[] = [
  'PanelBoXiAward',
  'PanelBoXiRank',
  'PaneloXiWarGift',
  'PanelBoXiComplete',
  'PanelExchangeShop',
  'PanelChessWartfServerInfo',
  'PanelBoXiFight',
  'PanelBoXiAnnouncement',
  'PanelAcCuZhiQiuMing',
];

export const stageNow = () => server().stage ?? 0;

/** The event has gone on since the player saw it: what was opened in another stage closes, and at the end all of it. */
export function followStage(seen: number) {
  if (!seen || seen === stageNow()) return;
  ofTheStage.forEach(PanelManager.disposePanelByKey);
  if (!server().isOpen) PanelManager.disposePanelByKey('PanelBoXiMain');
}

/** Only guilds take part: whoever has none any more looks on. */
export function leaveMatch() {
  server().isJoin = false;
  for (const key of ['PanelBoXiFight', 'PanelBoXiAnnouncement'] as const) PanelManager.disposePanelByKey(key);
  refreshPanel('PanelBoXiMain');
}
