import { endScreens, farewell, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { isIn, server } from './rules';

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
  const main = ['PanelBoXiMain'] as const;
  const isOver = !server().isOpen;
  // Other contests have the same screen for their line-ups.
  const ofEvent = [...main, ...(shownPanel('PanelBoXiMain') ? (['PanelReady'] as const) : [])];
  endScreens([...ofTheStage, ...(isOver ? ofEvent : [])], isOver ? farewell('促织博戏') : callTo(), main);
}

/** What the new stage is for. */
function callTo() {
  if (isIn('before')) return '促织博戏点名，静候备战';
  if (isIn('ready')) return '此时备战，挑好促织';
  if (isIn('confirming')) return '博戏收盘，下回再会';
  return isIn('fight') ? '斗盆已开，放虫相斗' : '斗盆已收，论功行赏';
}

/** Only guilds take part: whoever has none any more looks on. After the fights he keeps what he has won. */
export function leaveMatch() {
  if (!isIn('later')) server().isJoin = false;
  for (const key of ['PanelBoXiFight', 'PanelBoXiAnnouncement'] as const) PanelManager.disposePanelByKey(key);
  refreshPanel('PanelBoXiMain');
}
