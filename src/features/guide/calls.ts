import type { PanelKey } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';

export { guideToSource as toSource } from './sources';

/** What guides wait for. Values: a screen's key; for the breakthrough 0 for its button, 1 to 3 for its tasks. */
export type GuideEvent =
  | 'clickExerciseLimit'
  | 'clickFightStartRealmLess'
  | 'failedPanelGo'
  | 'fightWinClose'
  | 'mainTaskBtn'
  | 'pageOpenElseWay'
  | 'realmTask'
  | 'storeYLMax';

/** The player sees a screen that did not open just now. True if the guide has something to say to that. */
export const at = (_screen: PanelKey): boolean => false;

/** The player did or met something that guides begin with. True if one does. */
export function on(event: GuideEvent, value?: unknown): boolean {
  if (event === 'pageOpenElseWay') updateBtnStateOnPanelOpen(value as PanelKey);
  return false;
}

/** A guide runs that the player must follow, unlike one that only points. */
export const isStrict = (): boolean => false;
