import type { BasePanel } from './BasePanel';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';
import type { ScreenOf } from './ScreenOf';

/**
 * Shows the screen of any feature and hands it over: `openPanel('PanelContents', (panel) => panel.setData(id, count))`.
 * What it needs is loaded first.
 */
export function openPanel<Key extends PanelKey>(key: Key, then?: (panel: ScreenOf<Key>) => void): void {
  PanelManager.open(key, then as (panel: BasePanel) => void);
}

/** A screen that is on stage just now: `shownPanel('PanelSkin')?.update()`. */
export function shownPanel<Key extends PanelKey>(key: Key): ScreenOf<Key> | undefined {
  const panel = PanelManager.getPanel(key);
  return panel?.onStage ? (panel as ScreenOf<Key>) : undefined;
}

/** A screen that was made and not disposed since, whether or not it is on stage. */
export const madePanel = <Key extends PanelKey>(key: Key) => PanelManager.getPanel(key) as ScreenOf<Key> | null;
