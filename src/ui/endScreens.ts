import { toast } from '../app/speak';
import { shownPanel } from './openPanel';
import { PanelEvents } from './PanelEvents';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

/** Battle scenes; messages wait until they close. */
const fights = ['PanelFightMain', 'PanelFightCuZhi', 'PanelActMoLiAni'] as const satisfies PanelKey[];

/** Runs `then` now, or when the battle scene on stage closes; not at all if that closes because the player leaves. */
export function afterFight(then: () => void) {
  const fight = fights.find((key) => shownPanel(key));
  if (!fight) return then();
  PanelEvents.onPanelClose(fight, () => PanelManager.panelList.length && afterFight(then), undefined, true);
}

/**
 * Closes the screens of an event or stage that has ended. If one of them, or one of `near`, was on stage, the player
 * reads why. Code with unfinished work on such a screen listens to `PanelEvents.onPanelClose`.
 */
export function endScreens(keys: readonly PanelKey[], why: string, near: readonly PanelKey[] = []) {
  const isThere = [...keys, ...near].some((key) => shownPanel(key));
  const shown = PanelManager.panelList.filter(({ onStage }) => onStage);
  keys.forEach(PanelManager.disposePanelByKey);
  const gone = shown.filter(({ onStage }) => !onStage);
  PanelEvents.eventTarget.emit(PanelEvents.END, gone);
  if (isThere) afterFight(() => toast(why));
}

/** The message at the end of an event. */
export const farewell = (event: string) => `${event}已散，下回再会`;
