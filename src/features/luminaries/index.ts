import { LongTools } from '../../app';
import { Config } from '../../config';
import { openPanel } from '../../ui';
import { activityEntry, askForEntry } from '../../widgets/event/activityEntry';
import { eventOf, isAnyWaiting, kinds } from './rules';

/** Turns of the luminaries: one entry for each, and one screen for all. */
export function register() {
  for (const kind of kinds) {
    const { type, activity, icon } = kind;
    activityEntry(Config.Data.ConstActivityId[activity], {
      icon,
      open: () => openPanel('PanelActQIYaoNew', (panel) => panel.setKind(kind)),
      isShown() {
        askForEntry('newQiYaoEventInfo');
        return !!eventOf(type);
      },
      isWaiting: isAnyWaiting,
      end: () => LongTools.toNumber(eventOf(type)?.endTime),
    });
  }
}
