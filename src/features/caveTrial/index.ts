/*
 * Registers the entry of the event, with rules.ts telling whether it shows, waits and when it
 * ends.
 */
import { Config } from '../../config';
import { activityEntry, askForEntry, isAny } from '../../widgets/event/activityEntry';
import { askToOpen } from './Hd_ServerMsgListenerActivity';
import { dots, end, isOpen } from './rules';

/** The trial in the cave. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.LingDongKaoYan, {
    icon: 'icon_helm',
    open: askToOpen,
    isShown() {
      // The entry needs the server's word as well: dots.attempt stays false until moLiInfo is
      // there.
      if (isOpen()) askForEntry('moLiInfo', { again: true });
      return isOpen();
    },
    isWaiting: () => isAny(dots),
    end,
  });
}
