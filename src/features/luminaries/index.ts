import { LongTools } from '../../app';
import { Config } from '../../config';
import { openPanel } from '../../ui';
import { activityEntry, askForEntry } from '../../widgets/event/activityEntry';
import { eventOf, isAnyWaiting, kinds } from './rules';

/** Turns of the luminaries: one entry for each, and one screen for all. */
export function register() {
  for (const { type, activity, icon } of kinds)
    activityEntry(Config.Data.ConstActivityId[activity], {
      icon,
      open: () => openPanel('PanelActQIYaoNew', (panel) => panel.setKind(type)),
      isShown() {
        askForEntry('newQiYaoEventInfo');
        return !!eventOf(type);
      },
      isWaiting: isAnyWaiting,
      end: () => LongTools.toNumber(eventOf(type)?.endTime),
    });
}
