/*
 * Pages through the offers that liveOffers gives, each with one or more tiers at a price of their
 * own. Every change of page runs through turnTo and from there through showTier, so shown, tier
 * and the marked tabs stay in step. When the data change, update fetches the offers again and
 * returns to the same offer and tier if it can. The tick watches the end of the offer in view and
 * closes the screen when it comes.
 */
import { App, DateTimeTools } from '../../app';
import { Config } from '../../config';
import { PayTools, ServerTime } from '../../data';
import { log } from '../../engine';
import { netEvents } from '../../net';
import { trackBusiness } from '../../platform';
import { Dialog, endScreens, farewell, ListRender } from '../../ui';
import type { UI_PanelGaoEFanLi } from '../../ui/views/Activity';
import { liveOffers, type Offer } from './offers';
import { Purchase } from './Purchase';

type Body = UI_PanelGaoEFanLi['body'];

/** The packs that are offered for a while, one page for each moment of need. */
export class PanelGaoEFanLi extends Dialog<UI_PanelGaoEFanLi> {
  private offers: Offer[] = [];
  private shown?: Offer;
  private tier = 0;

  protected override onInit() {
    const { btnLeft, btnRight, btnBuy, listPagePoint, listTabDangWei } = this.panel.body;
    // Reads this.shown, so turnTo has to set it before it sets numItems.
    listTabDangWei.itemRenderer = (i, tab) => (tab.title = PayTools.priceOf(this.shown!.tiers[i].paymentId));
    this.addStageClick(btnLeft, () => this.turn(-1));
    this.addStageClick(btnRight, () => this.turn(1));
    this.addStageListItemClick(listPagePoint, () => this.turnTo(listPagePoint.selectedIndex));
    this.addStageListItemClick(listTabDangWei, () => this.showTier(listTabDangWei.selectedIndex));
    // Offer and tier are read at the tap, so what is bought is what is on show.
    this.addStageClick(btnBuy, () => Purchase.instance.buyProduct(this.shown!.tiers[this.tier].paymentId));
  }

  protected override onShown() {
    super.onShown();
    trackBusiness('ViewContentMall');
    this.tick('end', () => this.countDown());
  }

  /** What was bought leaves; with the last one the screen closes. */
  override update() {
    const { listPagePoint, g_pageChange } = this.panel.body;
    this.offers = liveOffers();
    if (!this.offers.length) return this.close();
    listPagePoint.numItems = this.offers.length;
    g_pageChange.visible = listPagePoint.visible = this.offers.length > 1;
    // Looks for the offer by its sort, not by identity, as the list has just been fetched anew. If
    // it is gone, the first offer takes its place, at its first tier.
    const place = this.offers.findIndex(({ sort }) => sort === this.shown?.sort);
    if (place < 0) this.turnTo(0);
    else this.turnTo(place, this.tier);
  }

  private turn(step: number) {
    const { length } = this.offers;
    // Adding the length keeps the sum from going negative: of 3 offers, one step back from place 0
    // gives (0 - 1 + 3) % 3 = 2, and one step on from place 2 gives 0.
    this.turnTo((this.offers.indexOf(this.shown!) + step + length) % length);
  }

  private turnTo(place: number, tier = 0) {
    const { c_type, listTabDangWei, listPagePoint } = this.panel.body;
    this.shown = this.offers[place];
    const page = `${this.shown.sort}`;
    if (c_type.hasPage(page)) c_type.page = page as Body['c_type']['page'];
    listPagePoint.selectedIndex = place;
    listTabDangWei.numItems = this.shown.tiers.length;
    // The offer can have fewer tiers than the place asked for; then the first is shown.
    this.showTier(tier < this.shown.tiers.length ? tier : 0);
    // The time left belongs to the offer in view, so it is not left standing until the next
    // regular tick.
    this.trigTick();
  }

  private showTier(tier: number) {
    const { ldBg, listTabDangWei, tfBackInfo, listReward, btnBuy } = this.panel.body;
    const { paymentId, backTxt, bg } = this.shown!.tiers[tier];
    // Marks the tab as well, since this is also reached without a tap on it.
    this.tier = listTabDangWei.selectedIndex = tier;
    ldBg.url = App.getResPath(bg, '.jpg');
    tfBackInfo.text = backTxt;
    ListRender.render_UI_ComFundIcon(listReward, Config.getpayment(paymentId)?.awards ?? []);
    btnBuy.title = PayTools.priceOf(paymentId);
  }

  private countDown() {
    // The tick may come before an offer has been chosen.
    if (!this.shown) return;
    // The first tier's triggerTime is the most that is shown: an end 3601 seconds away with a
    // triggerTime of 3600 reads as one hour.
    const { end, tiers } = this.shown;
    // The clock here may be a second behind that of the server.
    const left = Math.min(end - ServerTime.getServerTime(), tiers[0].triggerTime);
    this.panel.body.tfLessTm.text = DateTimeTools.getSecFormatHHmmss(left);
    if (left > 0) return;
    // Another offer must not slip under the finger that is about to buy this one.
    log.info('活动已结束', this.shown.sort);
    netEvents.emit('activities');
    endScreens([this.panelKey], farewell('限时好礼'));
  }
}
