import type { PanelClass } from './BasePanel';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

/** Registers a feature's screens by key: `registerPanels({ PanelMail, PanelMailContent })`. */
export function registerPanels(classes: Partial<Record<PanelKey, PanelClass>>) {
  PanelManager.register(classes);
}
