import type { Component, KitObject, List } from '../../kit';
import { Dialog } from '../../ui';
import type { UI_ComGiftBag } from '../../ui/views/Activity';
import { type Offer, PackList } from '../event/packs';

interface ShopView extends Component {
  readonly comBg: KitObject;
  readonly body: Component & { readonly btnClose: KitObject; readonly list: List<UI_ComGiftBag> };
}

/** The packs of a contest: a gift, one for a video, and what ingots or money buy. */
export abstract class ContestShop<V extends ShopView = ShopView> extends Dialog<V> {
  private packs!: PackList;

  /** Read once, when the shop opens. */
  protected abstract get offer(): Offer;

  protected override onInit() {
    super.onInit();
    this.packs = new PackList(this, this.panel.body.list, this.offer);
    this.goWithScreen();
  }

  override update() {
    this.packs.update();
    this.panel.body.list.scroll?.toTop();
  }
}
