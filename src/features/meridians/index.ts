import { Config } from '../../config';
import { DataItem } from '../../data';
import { netEvents } from '../../net';
import { shownPanel } from '../../ui';
import { homeDot } from '../../widgets/homeDot';
import { duMai, pointsToImprove, renMai } from './trueQi';

/** Meridians: true qi is condensed and put into the points of two channels. */
export function register() {
  homeDot(
    ({ btnJingmai }) => btnJingmai,
    () =>
      DataItem.isItemEnough(Config.Data.ConstItemId.XiaoHuanDan, 1) ||
      [renMai, duMai].some((channel) => pointsToImprove(channel).length > 0),
  );
  netEvents.on('items', () => shownPanel('PanelMeridiansNew')?.updateRedPoints());
}
