import { EventBus } from '../engine';
import type { Int64 } from './LongTools';

export interface ItemChange {
  pre: Int64;
  now: Int64;
}

type ItemListener = (change: ItemChange) => void;

/** Item counts that changed, by item id. Only the default server-message listener emits. */
export class GameEvents {
  static readonly eventTarget = new EventBus();

  static onItemChange(itemId: number | string, callback: ItemListener, owner?: object) {
    this.eventTarget.on(`itemChange_${itemId}`, callback, owner);
  }

  /** @contract */
  static onceItemChange(itemId: number | string, callback: ItemListener, owner?: object) {
    this.eventTarget.once(`itemChange_${itemId}`, callback, owner);
  }

  static offItemChange(itemId: number | string, callback: ItemListener, owner?: object) {
    this.eventTarget.off(`itemChange_${itemId}`, callback, owner);
  }

  static emitItemChange(itemId: number | string, change: ItemChange) {
    this.eventTarget.emit(`itemChange_${itemId}`, change);
  }
}
