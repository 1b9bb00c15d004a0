import type { BasePanel } from './BasePanel';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';
import type { ScreenOf } from './ScreenOf';

/**
 * Loads the screen of any feature, shows it and passes it to `then`:
 * `openPanel('PanelContents', (panel) => panel.setData(id, count))`.
 */
export function openPanel<Key extends PanelKey>(key: Key, then?: (panel: ScreenOf<Key>) => void): void {
  PanelManager.open(key, then as (panel: BasePanel) => void);
}

/** The screen if it is on stage: `shownPanel('PanelSkin')?.update()`. */
export function shownPanel<Key extends PanelKey>(key: Key): ScreenOf<Key> | undefined {
  const panel = PanelManager.getPanel(key);
  return panel?.onStage ? (panel as ScreenOf<Key>) : undefined;
}

/** The screen if it exists, on stage or hidden. */
export const madePanel = <Key extends PanelKey>(key: Key) => PanelManager.getPanel(key) as ScreenOf<Key> | null;
