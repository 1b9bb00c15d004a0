/*
 * Shows the guild's shop with two shelves, chosen by c_type, and leads a tap on a row to a
 * purchase. ShopListRender writes the pages and row.data that the tap handler reads.
 */
import { toast } from '../../../app';
import { ask, ErrorCode, reasonOf } from '../../../net';
import { Dialog, openPanel } from '../../../ui';
import type { UI_PanelGangShop } from '../../../ui/views/Faction';
import { ShopListRender } from './ShopListRender';

/** Types of `ShopItems`. */
const shelves = { gang: 3, rongyu: 4 };

/** What contributions to the guild buy. */
export class PanelGangShop extends Dialog<UI_PanelGangShop> {
  protected override onInit() {
    const { list, c_type } = this.panel.body;
    c_type.on('changed', () => {
      this.update();
      list.scrollTo(0);
    });
    this.addStageListItemClick(list, (row, { initiator }) => {
      // The order counts: locked goods ignore a tap even when sold out, and sold out ones are
      // refused before a free one is requested.
      if (row.c_lock_is_yes || initiator === row.comItem.comIcon) return;
      if (row.c_empty_is_yes) toast(reasonOf(ErrorCode.ErrShopLimit) ?? '');
      else if (row.btnBuy.c_free_is_yes) ask(row.btnBuy, 'shopBuy', row.data, 1);
      else openPanel('PanelBuyItem', (panel) => panel.setShowItemId(row.data));
    });
  }

  protected override onShown() {
    // Every showing starts on this shelf, whichever was open last.
    this.panel.body.c_type.page = 'gang';
    super.onShown();
  }

  override update() {
    const { list, c_type } = this.panel.body;
    ShopListRender.render(list, shelves[c_type.page]);
  }
}
