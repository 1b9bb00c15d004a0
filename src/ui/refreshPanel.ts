import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

/** Redraws a screen from the player state if it is on stage. */
export function refreshPanel(key: PanelKey) {
  const panel = PanelManager.getPanel(key);
  if (panel?.onStage) panel.update();
}
