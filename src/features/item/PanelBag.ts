import { netEvents } from '../../net';
import { Dialog } from '../../ui';
import type { UI_ComBagItem, UI_PanelBag } from '../../ui/views/Bag';
import {
  bagHasCombineItem,
  bagHasUseableItem,
  canCombine,
  isNew,
  isUsable,
  itemsInBag,
  piecesToCombine,
  rememberItems,
} from './bag';

/** Of the list, as the layout has it. */
const columns = 5;
const rowHeight = 128;

/** The bag: what the player has, and what he can put together from chips. A tap uses a thing, or tells about it. */
export class PanelBag extends Dialog<UI_PanelBag> {
  protected override readonly coversHome = true;
  private things: ReturnType<typeof itemsInBag> = [];

  protected override onInit() {
    super.onInit();
    const { list, c_tab } = this.panel.body;
    this.addStageChanged(c_tab, () => {
      this.update();
      list.scroll?.toTop();
    });
    list.itemRenderer = (i, row) => this.drawThing(row, i);
    // The smith works on meanwhile.
    this.addStageEvent(netEvents, 'items', () => this.update());
  }

  protected override close() {
    this.hide();
  }

  protected override onShown() {
    this.panel.body.c_tab_to_normal();
    super.onShown();
  }

  protected override onHide() {
    super.onHide();
    rememberItems();
  }

  override update() {
    const { list, c_tab, tfCount, g_empty, listPlaces, tabItem, tabCombine } = this.panel.body;
    this.things = c_tab.page === 'combine' ? piecesToCombine() : itemsInBag();
    list.numItems = this.things.length;
    tfCount.setVars(this.things.length);
    g_empty.visible = !this.things.length;
    // Room is seen as long as everything is in view.
    const room = columns * Math.floor(list.height / rowHeight);
    listPlaces.numItems = this.things.length && this.things.length <= room ? room : 0;
    tabItem.c_hint.page = bagHasUseableItem() ? 'yes' : 'no';
    tabCombine.c_hint.page = bagHasCombineItem() ? 'yes' : 'no';
  }

  private drawThing(row: UI_ComBagItem, i: number) {
    const { item, count } = this.things[i];
    const icon = row.component;
    const isCombining = this.panel.body.c_tab_is_combine;
    icon.setData(item.id, count);
    icon.inPage = isCombining ? 'combine' : 'bag';
    icon.showRed(isCombining ? canCombine(item) : isUsable(item));
    row.c_new.page = !isCombining && isNew(item.id) ? 'yes' : 'no';
  }
}
