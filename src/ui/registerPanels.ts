import type { PanelClass } from './BasePanel';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

/** Makes a feature's screens known to all others: `registerPanels({ PanelMail, PanelMailContent })`. */
export function registerPanels(classes: Partial<Record<PanelKey, PanelClass>>) {
  PanelManager.register(classes);
}
