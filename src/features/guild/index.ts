import { Datas } from '../../data';
import { netEvents } from '../../net';
import { madePanel, PanelEvents, refreshPanel, shownPanel } from '../../ui';
import { tabDot } from '../../widgets/homeDot';
import { DataGang } from './DataGang';
import { closeGuild } from './leaveGuild';

/** The guild: its dots, and what it shows after a lost line. */
export function register() {
  tabDot('btnGroup', () => !Datas.allData.gangdata.gang || DataGang.isWaiting);
  const updateDots = () => shownPanel('PanelGang')?.updateRed();
  netEvents.on('heard', updateDots);
  PanelEvents.onAnyPanelClose(updateDots);
  netEvents.on('loginData', comeBack);
}

/** The line was down; meanwhile the guild has gone on, perhaps without him. */
function comeBack() {
  if (!DataGang.gang && madePanel('PanelGang')) closeGuild();
  for (const key of ['PanelGang', 'PanelGangHall', 'PanelGangFight'] as const) refreshPanel(key);
}
