import { timer } from '../engine';
import type { BasePanel } from './BasePanel';
import { PanelEvents } from './PanelEvents';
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

/**
 * `openPanel` for what the player has paid for and not seen yet, or has to decide on: it does not take the place of
 * what he has before him in the same screen, but comes when he has closed that.
 */
export function openInTurn<Key extends PanelKey>(key: Key, then: (panel: ScreenOf<Key>) => void): void {
  const open = () => {
    if (shownPanel(key) || PanelManager.isBringing(key)) PanelEvents.onPanelClose(key, follow, follow, true);
    else openPanel(key, then);
  };
  // Nothing follows when the player leaves the game.
  const follow = () => PanelManager.panelList.length && timer.once(0, open);
  open();
}

/** The screen if it is on stage: `shownPanel('PanelSkin')?.update()`. */
export function shownPanel<Key extends PanelKey>(key: Key): ScreenOf<Key> | undefined {
  const panel = PanelManager.getPanel(key);
  return panel?.onStage ? (panel as ScreenOf<Key>) : undefined;
}

/** The screen if it exists, on stage or hidden. */
export const madePanel = <Key extends PanelKey>(key: Key) => PanelManager.getPanel(key) as ScreenOf<Key> | null;
