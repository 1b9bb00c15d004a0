/*
 * Puts a row of tabs over TurnScreen, one for each turn that is on, and supplies it with the event
 * of the chosen tab. update() first settles which turns are shown and which is chosen, then lets
 * TurnScreen draw, since event() depends on that choice.
 */
import type { KitObject } from '../../kit';
import { ask, GameServerSenderNew } from '../../net';
import { encodeQiYaoType, type QiYaoEventDTO } from '../../proto';
import { cricketLock, eventOf, isFree, type Kind, kinds, lastReached } from './rules';
import { TurnScreen } from './TurnScreen';

/** All turns that are on, one at a time. */
export class PanelActQIYaoNew extends TurnScreen {
  private shown: Kind[] = [];
  private kind?: Kind;

  protected override onInit() {
    super.onInit();
    const { listType, c_tab } = this.panel.body;
    listType.itemRenderer = (i, tab) => {
      const kind = this.shown[i];
      tab.data = kind;
      tab.tfTitle.text = kind.name;
      tab.c_state.page = kind === this.kind ? 'down' : 'up';
      // Either a reached target or a free gift is enough for the dot.
      tab.c_hint.page = lastReached(eventOf(kind.type)) || isFree(kind.gift) ? 'yes' : 'no';
    };
    this.addStageListItemClick(listType, ({ data }) => {
      if (data === this.kind) return;
      this.kind = data;
      c_tab.page = 'task';
      this.update();
    });
  }

  /** Which of them to show; else the first. */
  setKind(type: Kind['type']) {
    // A type not found in `kinds` leaves this undefined, and update() then takes the first turn
    // shown.
    this.kind = kinds.find((kind) => kind.type === type);
  }

  protected override onShown() {
    this.panel.body.c_tab.page = 'task';
    super.onShown();
  }

  protected override onHide() {
    super.onHide();
    // The choice is forgotten, so the next showing starts with the first turn unless setKind()
    // names one.
    this.kind = undefined;
  }

  override update() {
    // The cricket turn gets no tab as long as cricketLock() returns a reason.
    this.shown = kinds.filter(({ type }) => eventOf(type) && !(type === 'QiYaoTypeCricket' && cricketLock()));
    this.kind ??= this.shown[0];
    this.panel.body.listType.numItems = this.shown.length;
    super.update();
  }

  protected override event(): QiYaoEventDTO | undefined {
    return eventOf(this.kind?.type);
  }

  protected override sale({ gift, packs }: Kind) {
    return { gift, packs, treasures: 28 };
  }

  protected override take(button: KitObject, target: number) {
    // The joint request has to name the turn as well as the target, because several can be on.
    ask(button, 'newQiYaoEventAward', target, encodeQiYaoType[this.kind!.type]);
  }

  protected override askAnew() {
    GameServerSenderNew.newQiYaoEventInfo();
  }
}
