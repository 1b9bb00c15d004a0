/*
 * Ties the oracle's entry to Datas.allData.divine: whether it shows, when it ends and, through the
 * dots, whether it is marked as waiting.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { activityEntry, askForEntry, isAny } from '../../widgets/event/activityEntry';
import { askToOpen } from './Hd_ServerMsgListenerActivity';
import { dots } from './rules';

/** The oracle comes and goes with the server's word. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.ZhanBu, {
    icon: 'icon_compass',
    open: askToOpen,
    isShown() {
      // Without data the entry stays hidden and asks for it; it can appear at a later check, once
      // divine is filled.
      if (!Datas.allData.divine) askForEntry('divineInfo');
      return !!Datas.allData.divine;
    },
    isWaiting: () => isAny(dots),
    end: () => LongTools.toNumber(Datas.allData.divine?.endTime),
  });
}
