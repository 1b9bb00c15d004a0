import { toast } from '../../app';
import { DataGuide } from '../../data';
import type { Component, KitObject } from '../../kit';
import { BasePanel, openPanel, type PanelKey } from '../../ui';
import type { UI_BtnPlace } from '../../ui/views/Main';
import { openAfter } from '../../widgets/present';
import { isWaitingAt } from './waiting';

/** A landscape with places that lead into the modes of the game. */
export abstract class Hub<V extends Component> extends BasePanel<V> {
  /** What opens a place that is not locked. */
  protected abstract readonly places: { [Place in keyof V]?: (place: KitObject) => void };

  protected override onInit() {
    super.onInit();
    for (const [button, enter] of this.entries)
      this.addStageClick(button, () => {
        const lock = lockOf(button);
        if (lock) toast(lock);
        else enter(button);
      });
  }

  override update() {
    for (const [button] of this.entries) {
      button.tfLock.text = lockOf(button);
      button.c_hint.page = isWaitingAt(button.name) ? 'yes' : 'no';
    }
  }

  private get entries() {
    return Object.entries(this.places).map(
      ([name, enter]) => [this.panel[name as keyof V] as UI_BtnPlace, enter as (place: KitObject) => void] as const,
    );
  }
}

/** What keeps a place shut; a lock that is still shown for a feature that has opened meanwhile keeps nothing shut. */
const lockOf = ({ c_sysOpen, data }: UI_BtnPlace) => (c_sysOpen.selectedIndex ? '' : DataGuide.getSysOpenInfo(data));

/** Opens a screen. */
export const opens = (key: PanelKey) => () => openPanel(key);

/** Asks the server for what a screen shows, and opens it. Whoever has gone on meanwhile is not called back. */
export const askFor = (key: PanelKey, request: (place: KitObject) => Promise<unknown>) => (place: KitObject) =>
  openAfter(request(place), () => place.onStage && openPanel(key));
