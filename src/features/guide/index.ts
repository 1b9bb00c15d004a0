import { PanelEvents } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';

/** Locks the buttons of features that are not open yet, and leads to where items come from. */
export function register() {
  PanelEvents.onAnyPanelOpen(updateBtnStateOnPanelOpen);
}
