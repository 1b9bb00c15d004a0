import { toast } from '../app/speak';
import { shownPanel } from './openPanel';
import { PanelEvents } from './PanelEvents';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

/** Whoever sees one of them is told nothing else before its end. */
const fights = ['PanelFightMain', 'PanelFightCuZhi', 'PanelActMoLiAni'] as const satisfies PanelKey[];

/** Does it now, or as soon as the fight that the player sees is over. Whoever leaves the game with it has no screens left. */
export function afterFight(then: () => void) {
  const fight = fights.find((key) => shownPanel(key));
  if (!fight) return then();
  PanelEvents.onPanelClose(fight, () => PanelManager.panelList.length && afterFight(then), undefined, true);
}

/**
 * A stage, an event or a day is over: its screens close, and whoever had one of them open, or one that stays `near`, reads why.
 * `PanelEvents.onPanelClose` tells of each screen, for what has been begun on it.
 */
export function endScreens(keys: readonly PanelKey[], why: string, near: readonly PanelKey[] = []) {
  const isThere = [...keys, ...near].some((key) => shownPanel(key));
  keys.forEach(PanelManager.disposePanelByKey);
  if (isThere) afterFight(() => toast(why));
}

/** Of an event that is over. */
export const farewell = (event: string) => `${event}已散，下回再会`;
