/*
 * Runs a festival with a row of score gifts on top and three pages below: tasks, stalls and packs.
 * update redraws the marks, the score bar and the gift row each time, then only the open page.
 * Tasks and packs are left to TaskList and PackList, while the stalls are sorted and drawn here.
 * Taps only ask the server or open another panel; what was bought or taken is read from Datas at
 * the next drawing.
 */
import { DateTimeTools } from '../../app';
import { Config, Const, type ShopItemsRow } from '../../config';
import { DataItem, Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender, openPanel } from '../../ui';
import type { UI_ComTask, UI_PanelActOpenServerFest } from '../../ui/views/Activity';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { PackList, wasBought } from '../../widgets/event/packs';
import { TaskList } from '../../widgets/event/tasks';
import { festivalDots, festivalEnd, groups, isWanted } from './rules';

const stalls = 9;
const packs = 9;
const isSoldOut = ({ id, limitNum }: ShopItemsRow) => Datas.getShopBuyedNum(id) >= limitNum;

/** The first days of a server: what is collected opens gifts, and buys at the stalls. */
export class PanelActOpenServerFest extends Dialog<UI_PanelActOpenServerFest> {
  private tasks!: TaskList<UI_ComTask>;
  private packs!: PackList;
  /**
   * The stalls in the order shown. The renderer looks them up by index, so update sets them before
   * numItems.
   */
  private goods: ShopItemsRow[] = [];

  protected override onInit() {
    const { c_tab, listScoreReward, listExchange, listTask, listGiftBag } = this.panel.body;
    this.tasks = new TaskList(this, listTask, groups.festival);
    const gifts = Config.Data.ConstShopId.FreeKaiFuQingDianHDLBGMS;
    // Packs for which wasBought holds are to stand behind the others.
    this.packs = new PackList(this, listGiftBag, { gifts, type: packs, isBehind: wasBought });
    listScoreReward.itemRenderer = (i, row) => {
      const steps = Config.Data.OpenServerScoreAward;
      const { id, score, award } = steps[i];
      const { lastOpenServerAward, openServerScoreSum } = Datas.numRecord;
      row.c_big.page = i === steps.length - 1 ? 'yes' : 'no';
      row.comItem.component.setItem(award[0]);
      row.tfScore.setVars(score);
      // Taken is tested first, since a taken step has usually reached its score as well. With a
      // score of 50 and last id 1, step 1 is 'geted', step 2 at 40 is 'yes' and step 3 at 80 is
      // 'no'.
      row.c_get.page = lastOpenServerAward >= id ? 'geted' : openServerScoreSum >= score ? 'yes' : 'no';
      // A tap on a gift that can be taken takes it.
      row.comItem.touchable = !row.c_get_is_yes;
    };
    // Only a step that can be taken answers a tap. The request does not name the step; the answer
    // brings the last id taken.
    this.addStageListItemClick(listScoreReward, (row) => row.c_get_is_yes && ask(row, 'openServerScoreAward'));
    listExchange.itemRenderer = (i, row) => {
      const good = this.goods[i];
      const { id, items, price, limitNum } = good;
      // The click handler gets the row, not its index, and finds the good here.
      row.data = good;
      row.tfLImitNum.setVars(limitNum - Datas.getShopBuyedNum(id));
      row.c_allGeted.page = isSoldOut(good) ? 'yes' : 'no';
      // The hint needs both: the first item is wanted and the price can be paid. Being able to pay
      // alone does not light it.
      row.btnExchange.c_hint.page = isWanted(items[0]?.[0]) && DataItem.isItemEnough_need(price) ? 'yes' : 'no';
      ListRender.render_UI_ComFundIcon(row.listNeed, [price]);
      ListRender.render_UI_ComFundIcon(row.listItems, items);
    };
    this.addStageListItemClick(listExchange, ({ btnExchange, data }, { initiator }) => {
      const { id, price }: ShopItemsRow = data;
      // Taps elsewhere on the row, such as on an icon, must not start a purchase.
      if (initiator !== btnExchange) return;
      // Paying is left to PanelBuyItem, which is told the shop row's id. If the price cannot be
      // met, a tip names the item that is short.
      if (DataItem.isItemEnough_need(price)) openPanel('PanelBuyItem', (panel) => panel.setShowItemId(id));
      else ComTipsCtrl.showItemLess(price[0]);
    });
    this.addStageChanged(c_tab, () => this.update());
  }

  protected override onShown() {
    // The packs come first only when a gift waits and no task does; in all other cases the tasks
    // open.
    const isForGift = !festivalDots.task() && festivalDots.gift();
    this.panel.body.c_tab.page = isForGift ? 'giftBag' : 'task';
    super.onShown();
    this.tick('end', () => this.countDown(), 1000, true);
  }

  override update() {
    const { body } = this.panel;
    body.tabPay.c_hint.page = festivalDots.gift() ? 'yes' : 'no';
    body.tabTask.c_hint.page = festivalDots.task() ? 'yes' : 'no';
    body.tabExchagne.c_hint.page = festivalDots.stalls() ? 'yes' : 'no';
    const steps = Config.Data.OpenServerScoreAward;
    // Two different figures: canUseScore is what the player holds now, while the bar and the steps
    // go by openServerScoreSum.
    body.canUseScore.setVars(DataItem.getItemCountNum(Const.ItemId.BeginFestScore));
    // The last step's score fills the bar, so the table must have at least one row and end with
    // its highest score.
    Object.assign(body.barScore, { max: steps.at(-1)!.score, value: Datas.numRecord.openServerScoreSum });
    body.listScoreReward.numItems = steps.length;
    if (body.c_tab_is_exchange) {
      // sort works in place, so a copy is sorted and the array from the config keeps its order.
      // Sold-out goods go last, then higher showOrd first: open 1, sold-out 9 and open 5 become 5,
      // 1, 9.
      this.goods = [...Config.getShopItems_type(stalls)].sort(
        (a, b) => Number(isSoldOut(a)) - Number(isSoldOut(b)) || b.showOrd - a.showOrd,
      );
      body.listExchange.numItems = this.goods.length;
    } else if (body.c_tab_is_task) this.tasks.update();
    else this.packs.update();
  }

  private countDown() {
    // Once the end has passed the label stays at zero; the countdown itself does not close the
    // screen.
    const left = Math.max(0, festivalEnd() - ServerTime.getServerTime());
    this.panel.body.tfLessTime.setVars(DateTimeTools.getSecFormatHHmmssByDayHour(left));
  }
}
