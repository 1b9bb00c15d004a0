import { PanelEvents } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';

/** What is open to the player, and the ways to what he lacks. */
export function register() {
  PanelEvents.onAnyPanelOpen(updateBtnStateOnPanelOpen);
}
