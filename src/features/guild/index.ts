import { Datas } from '../../data';
import { netEvents } from '../../net';
import { PanelEvents, refreshPanel, shownPanel } from '../../ui';
import { tabDot } from '../../widgets/homeDot';
import { DataGang } from './DataGang';

/** The guild: its dots, and what it shows after a lost line. */
export function register() {
  tabDot('btnGroup', () => !Datas.allData.gangdata.gang || DataGang.isWaiting);
  const updateDots = () => shownPanel('PanelGang')?.updateRed();
  netEvents.on('heard', updateDots);
  PanelEvents.onAnyPanelClose(updateDots);
  netEvents.on('loginData', () => refreshPanel('PanelGang'));
}
