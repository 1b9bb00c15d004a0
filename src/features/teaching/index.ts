/*
 * Registers the entry of the teaching event, with its icon, end time and dots.
 */
import { Config } from '../../config';
import { activityEntry, askForEntry, isAny } from '../../widgets/event/activityEntry';
import { askToOpen } from './Hd_ServerMsgListenerActivity';
import { dots, end, isOpen } from './rules';

/** Arts that teach in the schools. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.ZhaoShiShouYe, {
    icon: 'icon_book',
    open: askToOpen,
    isShown() {
      // Checking the entry also requests the event's data, from which several dots are worked out.
      if (isOpen()) askForEntry('zhaoShiInfo', { again: true });
      return isOpen();
    },
    isWaiting: () => isAny(dots),
    end,
  });
}
