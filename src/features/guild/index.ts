import { Datas } from '../../data';
import { netEvents } from '../../net';
import { PanelEvents, shownPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { tabDot } from '../../widgets/homeDot';
import { DataGang } from './DataGang';
import { enterGuild, isChoosing, welcome } from './enterGuild';
import { closeGuild } from './leaveGuild';

/** The guild: its dots, and what it shows after a lost line. */
export function register() {
  tabDot('btnGroup', () => !Datas.allData.gangdata.gang || DataGang.isWaiting);
  const updateDots = () => shownPanel('PanelGang')?.updateRed();
  netEvents.on('heard', updateDots);
  PanelEvents.onAnyPanelClose(updateDots);
  afterCut(
    () => Number(!!DataGang.gang),
    (wasMember) => comeBack(!!wasMember),
  );
}

/** The line was down; meanwhile the guild has gone on, perhaps without him, or one has let him in. */
function comeBack(wasMember: boolean) {
  const { gang } = DataGang;
  if (!gang && wasMember) closeGuild();
  if (gang && isChoosing()) {
    welcome(gang);
    enterGuild(gang);
  }
}
