/*
 * Shows three bowls that fill from one common counter, jubaoAccNum; each is full as soon as the
 * counter reaches its own proValue. The page of c_tab picks the row of ActJubaopan in view, and
 * the bowl getter reads it anew at each use, so a tap concerns the bowl on show. The buttons and
 * the supplies send requests or start a purchase and change no state here. What they bring about
 * becomes visible when update draws everything again from Datas.
 */
import { DateTimeTools, toast } from '../../app';
import { type ActJubaopanRow, Config } from '../../config';
import { Datas, DatasActivity, PayTools, ServerTime } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_ComWelghty, UI_PanelActPayJuBaoPen } from '../../ui/views/Activity';
import { Purchase } from './Purchase';

/** Bowls by their place in the table. */
const pages = ['tong', 'yin', 'jin'] as const;

/** The treasure bowl: the supplies of the day fill it, and a full one is poured out once. */
export class PanelActPayJuBaoPen extends Dialog<UI_PanelActPayJuBaoPen> {
  protected override onInit() {
    const { c_tab, btnBuy, btnGet, listBuJi } = this.panel.body;
    listBuJi.itemRenderer = (i, row) => drawSupply(row, i);
    this.addStageChanged(c_tab, () => this.update());
    this.addStageClick(btnBuy, () => Purchase.instance.buyProduct(this.bowl.payId));
    this.addStageClick(btnGet, () => {
      if (isBought(this.bowl)) ask(btnGet, 'jubaoReward', this.bowl.id);
      else toast('先买下这只盆，才能倒出来');
    });
    this.addStageListItemClick(listBuJi, (row) => {
      // The request carries no place, as the number of supplies taken already tells which one
      // comes next.
      if (row.c_state_is_yes) ask(row, 'energyReward');
    });
  }

  protected override onShown() {
    // Opens on the first bowl not yet poured out. If all are done, findIndex gives -1, there is no
    // such page, and the last bowl is shown.
    const next = Config.Data.ActJubaopan.findIndex(({ id }) => !DatasActivity.jubaopenIsGeted(id));
    this.panel.body.c_tab.page = pages[next] ?? 'jin';
    super.onShown();
    // The next meal may be ready meanwhile.
    this.tick('meals', () => this.update(), 30_000, false);
  }

  private get bowl() {
    // The place of a name in pages is the index of its row, so both must keep the same order.
    return Config.Data.ActJubaopan[pages.indexOf(this.panel.body.c_tab.page)];
  }

  override update() {
    const { body } = this.panel;
    const { id, payId, proValue, awards } = this.bowl;
    // The counter runs on past a full bowl, so it is capped: 130 gathered against a proValue of
    // 100 shows 100.
    const now = Math.min(Datas.numRecord.jubaoAccNum, proValue);
    const isTaken = DatasActivity.jubaopenIsGeted(id);
    body.bar.max = proValue;
    body.bar.value = now;
    // What one point adds in per cent, rounded down: a proValue of 30 gives 3.
    body.tfTipPro.setVars(Math.floor(100 / proValue));
    body.c_buy.page = isBought(this.bowl) ? 'yes' : 'no';
    if (!isBought(this.bowl)) body.btnBuy.title = PayTools.priceOf(payId);
    ListRender.render_UI_ComFundIcon(body.listReward, awards);
    for (const cell of body.listReward.rows()) cell.c_award.page = isTaken ? 'yes' : 'no';
    body.tfNumber.setVars(awards[0]?.[1] ?? 0);
    body.c_max.page = isTaken ? 'geted' : isFull(this.bowl) ? 'yes' : 'no';
    // Reads the page of c_max that was set just above, so the two lines cannot change places.
    body.btnGet.c_hint.page = body.c_max_is_yes ? 'yes' : 'no';
    const [, , gold] = Config.Data.ActJubaopan;
    body.btnBuy.c_hint.page = isFull(gold) && !DatasActivity.jubaopenIsGeted(gold.id) ? 'yes' : 'no';
    const buttons = [body.btnTong, body.btnYin, body.btnJin];
    for (const [i, bowl] of Config.Data.ActJubaopan.slice(0, 3).entries())
      buttons[i].c_hint.page = isFull(bowl) && !DatasActivity.jubaopenIsGeted(bowl.id) ? 'yes' : 'no';
    body.listBuJi.numItems = Config.Data.ActDaySupply.length;
  }
}

/**
 * A row without payId costs nothing and counts as bought from the start.
 */
const isBought = ({ payId }: ActJubaopanRow) => !payId || Datas.getPaymentBuyedNum(payId) > 0;
const isFull = ({ proValue }: ActJubaopanRow) => Datas.numRecord.jubaoAccNum >= proValue;

/** Supplies are taken one after the other. */
function drawSupply(row: UI_ComWelghty, place: number) {
  const { daySec, awards } = Config.Data.ActDaySupply[place];
  const isThere = ServerTime.getDayPassSec() >= daySec;
  row.tfDesc.setVars(DateTimeTools.getSecHHmmssList(daySec).slice(0, 2).join(':'));
  // The count of supplies taken marks that many rows from the top. With 2 taken, places 0 and 1
  // are 'geted', and place 2 is 'yes' once its daySec has passed.
  row.c_state.page = Datas.numRecord.dailyApBuyCount > place ? 'geted' : isThere ? 'yes' : 'no';
  ListRender.render_UI_ComFundIcon(row.listAward, awards);
  // While the supply can be taken its awards let the tap through to the row, which sends the
  // request; c_state must be set before.
  row.listAward.touchable = !row.c_state_is_yes;
}
