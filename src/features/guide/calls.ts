import { shownPanel } from '../../ui';
import { GuideHandlerData } from './GuideHandlerData';
import { comeHome, enter, type GuideMoment, trigger } from './triggers';

export { toSource } from './triggers';

/** What guides wait for. */
export type GuideEvent = GuideMoment | 'pageOpenElseWay';

/** The player is back on a screen that was open before. True if a guide starts there. */
export const at = enter;

/** Something happened that can start a guide. True if one starts. */
export const on = (event: GuideEvent, value?: string | number) =>
  event === 'pageOpenElseWay' ? comeHome() : trigger(event, value);

/** The running guide must be followed; others only point at something. */
export const isStrict = () => GuideHandlerData.instance.isGuideingQian;

/** It leads him, or points at something. */
export const isLeading = () => GuideHandlerData.instance.guideing;

/** Somebody else points at something now. */
export function makeRoom() {
  if (shownPanel('PanelGuideClick') && !isStrict()) GuideHandlerData.instance.breakWeak();
}

/** A new piece of gear may come before the player, whatever guide runs. */
export const canShowEquipCtrl = () => GuideHandlerData.instance.canShowEquipCtrl();
