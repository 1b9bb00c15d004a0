import type { PanelClass } from './BasePanel';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';

/**
 * Registers a feature's screens, so that other features can open them: `registerPanels({ PanelMail, PanelMailContent
 * })`.
 */
export function registerPanels(classes: Partial<Record<PanelKey, PanelClass>>) {
  PanelManager.register(classes);
}
