/*
 * Supplies TurnScreen with the one turn that singleEvent() returns, its sale from the `alone`
 * table, and the requests that belong to it. It opens on the packs if the gift is free, otherwise
 * on the targets.
 */
import type { KitObject } from '../../kit';
import { ask, GameServerSenderNew } from '../../net';
import { alone, isFree, type Kind, singleEvent } from './rules';
import { TurnScreen } from './TurnScreen';

/** A turn that the server holds alone, without the others. */
export class PanelActQIYao extends TurnScreen {
  protected override onShown() {
    const { eventType } = this.event() ?? {};
    // A type without an entry in `alone` has no gift here, so the targets are shown.
    const gift = eventType && eventType in alone && alone[eventType as keyof typeof alone].gift;
    this.panel.body.c_tab.page = gift && isFree(gift) ? 'giftBag' : 'task';
    super.onShown();
  }

  protected override event() {
    return singleEvent();
  }

  protected override sale({ type }: Kind) {
    return { ...alone[type as keyof typeof alone], treasures: 18 };
  }

  protected override take(button: KitObject, target: number) {
    ask(button, 'qiYaoEventAward', target);
  }

  protected override askAnew() {
    GameServerSenderNew.qiYaoEventInfo();
  }
}
