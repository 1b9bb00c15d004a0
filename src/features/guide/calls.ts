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

/** The player is back on a screen that was open before. True if a guide starts there. */
export const at = (_screen: PanelKey): boolean => false;

/** Something happened that can start a guide. True if one starts. */
export function on(event: GuideEvent, value?: unknown): boolean {
  if (event === 'pageOpenElseWay') updateBtnStateOnPanelOpen(value as PanelKey);
  return false;
}

/** The running guide must be followed; others only point at something. */
export const isStrict = (): boolean => false;

/** A new piece of gear may come before the player, whatever guide runs. */
export const canShowEquipCtrl = (): boolean => true;
