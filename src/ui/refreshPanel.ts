import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

interface Redrawing {
  refresh?(): void;
  update?(): void;
  updateView?(): void;
}

/** Redraws a screen from the player state if it is on stage; it says how in `refresh`, `update` or `updateView`. */
export function refreshPanel(key: PanelKey) {
  const panel = PanelManager.getPanel(key) as Redrawing | null;
  if (!panel || !PanelManager.getPanel(key)?.onStage) return;
  if (panel.refresh) panel.refresh();
  else if (panel.update) panel.update();
  else panel.updateView?.();
}
