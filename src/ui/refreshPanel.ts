import type { BasePanel } from './BasePanel';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

interface Redrawing extends BasePanel {
  refresh?(): void;
  updateView?(): void;
}

/** Redraws a screen from the player state if it is on stage; it says how in `refresh`, `update` or `updateView`. */
export function refreshPanel(key: PanelKey) {
  const panel = PanelManager.getPanel(key) as Redrawing | null;
  if (panel?.onStage) (panel.refresh ?? panel.updateView ?? panel.update).call(panel);
}
