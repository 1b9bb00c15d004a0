/*
 * Shows the guild's daily bundle with its price, who has haggled and by how much, and sends the
 * requests to haggle and to buy. update copies the guild's data into records and goods, which the
 * two list renderers read by index. The keeper's animation runs beside this and starts once its
 * data is loaded.
 */
import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { random, timer } from '../../../engine';
import { playOnce } from '../../../kit';
import { ask } from '../../../net';
import type { GangBargainRecord, ItemDTO } from '../../../proto';
import { Dialog, SpineData, SpineResLoad } from '../../../ui';
import type { UI_ComPriceNew, UI_PanelGangSecretShop } from '../../../ui/views/Faction';
import { PanelAlert } from '../../../widgets/dialogs';

/** So often the keeper only stands there. */
const calm = 0.9;

/** One bundle a day for the whole guild: each member talks the price down once, and may buy at what it is then. */
export class PanelGangSecretShop extends Dialog<UI_PanelGangSecretShop> {
  private records: GangBargainRecord[] = [];
  private goods: ItemDTO[] = [];

  protected override onInit() {
    const { btnDisPrice, btnBuy, btnInfo, listItems, listDisRecord } = this.panel.body;
    this.addStageClick(btnDisPrice, () => ask(btnDisPrice, 'gangShopBargain'));
    this.addStageClick(btnInfo, () => ask(btnInfo, 'gangUnBargainRoles'));
    this.addStageClick(btnBuy, () => {
      const { gangBargaingBuy, gangBargainGift } = Config.Data.Lang;
      // All three are functions, so the question is put together from the price of the moment.
      // Below zero it speaks of a gift.
      PanelAlert.showWithContentsArgs(
        () => (this.price < 0 ? gangBargainGift : gangBargaingBuy),
        () => [CnTools.getNumStr(this.price)],
        () => ask(btnBuy, 'gangShopBuy'),
      );
    });
    listItems.itemRenderer = (i, row) => {
      const { tplId = 0, count = 0 } = this.goods[i];
      row.component.setItem([tplId, LongTools.toNumber(count)]);
    };
    listDisRecord.itemRenderer = (i, row) => {
      const { name = '', bamount = 0, beBuy } = this.records[i];
      row.tfRank.text = `${i + 1}`;
      row.tfName.plainText = name;
      row.tfNumber.text = `${bamount}`;
      row.c_buyed.page = beBuy ? 'yes' : 'no';
    };
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_shangdianlaoban, (data) => {
      // Loading may end after the panel is gone, and its body must not be touched then.
      if (this.panel.isDisposed) return;
      this.panel.body.comAni.component.setData(data);
      this.playRandomAni();
    });
  }

  private get price() {
    return Datas.allData.gangdata.day?.shopPrice ?? 0;
  }

  override update() {
    const { gang, info, day, records } = Datas.allData.gangdata;
    // Without a guild the last picture stays as it is.
    if (!gang) return;
    const { body } = this.panel;
    const { price } = this;
    // Sorted as a copy, so the shared records keep their order; the largest cut gets rank 1.
    this.records = [...(records ?? [])].sort((a, b) => (b.bamount ?? 0) - (a.bamount ?? 0));
    this.goods = day?.shopItems ?? [];
    // The original price is worked out backwards: cuts of 30 and 20 with a price of 50 now give
    // 100.
    const saved = this.records.reduce((sum, { bamount = 0 }) => sum + bamount, 0);
    showPrice(body.comSrcPrice, saved + price);
    showPrice(body.comNowPrice, price);
    body.c_priceState.page = saved ? 'yes' : 'no';
    const hasHaggled = this.records.some(({ id }) => id === Datas.role.base.id);
    // Haggling comes first: without a record of his own the player gets "no", whatever buyCount
    // says.
    body.c_state.page = !hasHaggled ? 'no' : info?.buyCount ? 'buyed' : 'yes';
    body.btnBuy.c_hint.page = price < 1 ? 'yes' : 'no';
    body.tfDisPrice.text = `${saved}`;
    body.tfDisNumInfo.setVars(this.records.length, Config.getGangLevel(gang.level ?? 0)?.maxMember ?? '');
    const [fair, low] = Config.Data.ConstClient.gangShopPriceState;
    // Tested from the top, so fair has to be above low for page 2 to appear.
    body.comDialogue.c_hint.page = price >= fair ? '1' : price >= low ? '2' : '3';
    body.listDisRecord.numItems = this.records.length;
    body.tfNobody.visible = !this.records.length;
    body.listItems.numItems = this.goods.length;
  }

  /** The keeper goes on as long as she is seen. */
  playRandomAni() {
    const { comAni } = this.panel.body;
    playOnce(comAni, random() < calm ? 'idle' : 'idleS', (how) => {
      // The next round starts from the timer, outside the callback that ended this one. The panel
      // can leave the stage in between, hence the second look.
      if (how === 'end' && this.panel.onStage) timer.once(0, () => this.panel.onStage && this.playRandomAni());
    });
  }
}

function showPrice(view: UI_ComPriceNew, price: number) {
  view.title.setVars(CnTools.getNumStr(price));
  view.c_minus.page = price < 0 ? 'yes' : 'no';
}
