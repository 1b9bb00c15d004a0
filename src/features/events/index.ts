/*
 * Tells the activity entries when each event is shown, when it has something waiting, when it ends
 * and which screen it opens. The conditions come from the rules and are passed as functions, so
 * they are worked out from the current Datas whenever an entry asks.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { openPanel } from '../../ui';
import { activityEntry, isAny } from '../../widgets/event/activityEntry';
import {
  canTakeChance,
  chanceEnd,
  festivalDots,
  fortuneDots,
  isLinMoOpen,
  linMoDots,
  linMoEnd,
  openChances,
  virtueDots,
  virtueEnd,
} from './rules';

const festival = 30020;
const fortune = [30030, 30040];

/** Events that are built of tasks, packs and a way up. */
export function register() {
  const { LinMoLingWu, WuDe } = Config.Data.ConstActivityId;
  activityEntry(LinMoLingWu, {
    icon: 'ui_edit',
    open: () => openPanel('PanelActLinMo'),
    isShown: isLinMoOpen,
    isWaiting: () => isAny(linMoDots),
    end: linMoEnd,
  });
  activityEntry(WuDe, {
    icon: 'icon_cricket',
    open: () => openPanel('PanelAcCuZhiWuDe'),
    // An end time sent by the server is enough to hold the event.
    isHeldAnyway: () => !!Datas.allData.CricketVirtuesEndTime,
    isWaiting: () => isAny(virtueDots),
    end: virtueEnd,
  });
  activityEntry(festival, {
    icon: 'ui_cup',
    open: () => openPanel('PanelActOpenServerFest'),
    isWaiting: () => isAny(festivalDots),
  });
  for (const id of fortune)
    activityEntry(id, {
      icon: 'ui_star',
      open: () => openPanel('PanelActFuYuan'),
      isWaiting: () => isAny(fortuneDots),
    });
  activityEntry('btnWuXue', {
    open: () => openPanel('PanelActWuXueJiYuan'),
    isShown: () => openChances().length > 0,
    isWaiting: () => openChances().some(({ id }) => canTakeChance(id)),
    // The earliest end counts: with chances ending at 60 and 90 it is 60. Without chances this
    // would be Infinity, but then isShown is false.
    end: () => Math.min(...openChances().map(({ id }) => chanceEnd(id))),
  });
}
