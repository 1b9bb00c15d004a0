/*
 * Shows the goods of one type of ShopItems, and for the main shop a bar of further shelves. The
 * field type settles the look of the screen and shelf the goods in it; they differ only after a
 * tab has been tapped. After setShopItemType, update derives goods and tabs from the two and
 * redraws the lists. Buying is left to PanelBuyItem, and the event 'items' by itself renews just
 * the balance.
 */
import { CnTools, calls } from '../../app';
import { Config, type ShopItemsRow } from '../../config';
import { DataItem, Datas, usesLeft } from '../../data';
import { netEvents } from '../../net';
import { Dialog, openPanel, PanelNames } from '../../ui';
import type { UI_ComShopItem, UI_PanelExchangeShop } from '../../ui/views/Common';

/** Types of `ShopItems`. */
const main = 1;
const heroes = 2;
const gambling = 30;

type Page = UI_PanelExchangeShop['body']['c_type']['page'];

/** How the shop of a type calls itself. */
const pages: Record<number, Page | undefined> = { 1: 'main', 2: 'exchange', 3: 'group', 30: 'exchange' };

/** The shelves of the main shop. Some are only for those who have their money, or are spending the last of it there. */
const shelves = (current: number) => {
  const { kungfuFragmentStoreShow, cricketStoreShow } = Config.Data.ConstClient;
  const all = [
    { title: '店铺', type: main },
    { title: '残章', type: 32, money: kungfuFragmentStoreShow },
    { title: '促织', type: 33, money: cricketStoreShow },
  ];
  // A shelf without money is kept in any case. The one in view stays too, so spending the last
  // coin there does not take the tab away from under the player.
  return all.filter(({ type, money }) => !money || type === current || DataItem.isItemEnough(money, 1));
};

/** Goods for one kind of money each. */
export class PanelExchangeShop extends Dialog<UI_PanelExchangeShop> {
  private type = main;
  private shelf = main;
  private tabs: ReturnType<typeof shelves> = [];
  private goods: ShopItemsRow[] = [];

  protected override onInit() {
    const { list, listTab } = this.panel.body;
    listTab.itemRenderer = (i, tab) => (tab.title = this.tabs[i].title);
    list.itemRenderer = (i, row) => this.drawGoods(row, this.goods[i]);
    this.addStageListItemClick(listTab, () => {
      // The tabs on show can be fewer than all shelves, so the type comes from tabs and not from
      // the index itself.
      this.shelf = this.tabs[listTab.selectedIndex].type;
      this.update();
      list.scrollTo(0);
    });
    // Opens the question of how many only from the button, and only for goods neither sold out nor
    // owned.
    this.addStageListItemClick(list, (row, { initiator }) => {
      if (initiator === row.btnBuy && row.c_empty_is_no)
        openPanel('PanelBuyItem', (panel) => panel.setShowItemId(row.data));
    });
    this.addStageEvent(netEvents, 'items', () => this.showMoney());
  }

  protected override onHide() {
    super.onHide();
    calls.guide?.on('pageOpenElseWay', PanelNames.PanelMain);
  }

  setShopItemType(type: number) {
    // Setting both drops a shelf left over from an earlier visit.
    this.type = this.shelf = type;
  }

  override update() {
    const { c_type, c_selectLink, list, listTab, tfCurNum } = this.panel.body;
    // A type without an entry leaves the page as it was.
    c_type.page = pages[this.type] ?? c_type.page;
    // Highest showOrd first, equal ones by smaller id: ids 1, 2, 3 with showOrd 5, 9, 5 come out
    // as 2, 1, 3.
    this.goods = Config.getShopItems_type(this.shelf).sort(
      (one, other) => other.showOrd - one.showOrd || one.id - other.id,
    );
    this.tabs = this.type === main ? shelves(this.shelf) : [];
    // If the player has neither of the special moneys, the main shelf may be the only one, and the
    // bar is hidden.
    listTab.visible = this.tabs.length > 1;
    listTab.numItems = this.tabs.length;
    const place = this.tabs.findIndex(({ type }) => type === this.shelf);
    if (place >= 0) listTab.selectedIndex = c_selectLink.selectedIndex = place;
    list.numItems = this.goods.length;
    tfCurNum.visible = this.type === gambling;
    tfCurNum.setVars(winPoints());
    this.showMoney();
  }

  private showMoney() {
    const { comItemIcon, tfHaveNum } = this.panel.body;
    // The first article speaks for the whole shelf; an empty shelf has no money, and the balance
    // is hidden.
    const [money] = this.goods[0]?.price ?? [];
    comItemIcon.visible = tfHaveNum.visible = !!money;
    if (!money) return;
    comItemIcon.component.setIconByItemId(money);
    tfHaveNum.text = CnTools.formatNum(DataItem.getItemCountNum(money));
  }

  private drawGoods(row: UI_ComShopItem, { id, items, itemName, price, limitNum, unlockRule, desc }: ShopItemsRow) {
    const [kind, points] = unlockRule[0] ?? [];
    // Only in the shop of type 30 does a rule lock: [7, 50] keeps the article locked below 50 win
    // points. Without a rule kind is undefined and nothing is locked.
    const isLocked = this.type === gambling && kind === 7 && winPoints() < points;
    // Has a meaning only with a limit. For a limitNum of 0 it is 0 or less, which is why c_empty
    // asks for limitNum first.
    const left = limitNum - Datas.getShopBuyedNum(id);
    row.data = id;
    row.comItem.component.setData(items[0][0], items[0][1]);
    row.comItem.tfName.text = itemName;
    row.c_lock.page = isLocked ? 'yes' : 'no';
    row.tfLockInfo.text = desc;
    row.c_limit.page = limitNum ? 'yes' : 'no';
    row.tfLimitNum.setVars(left, limitNum);
    // Sold out goes before owned; 'no' is the one page on which the button works.
    row.c_empty.page = limitNum && left < 1 ? 'yes' : usesLeft(items[0][0]) ? 'no' : 'owned';
    const { btnBuy } = row;
    btnBuy.c_free.page = price[1] ? 'no' : 'yes';
    btnBuy.title = `${price[1]}`;
    btnBuy.comItemIcon.component.setIconByItemId(price[0]);
    const isPill = this.type === heroes && items[0][0] === Config.Data.ConstItemId.PeiYuanDan;
    btnBuy.c_hint.page = isPill && limitNum && DataItem.isItemEnough_need(price) ? 'yes' : 'no';
  }
}

/**
 * Counts as 0 as long as there is no record of the player.
 */
const winPoints = () => Datas.allData.cricketGamblingPlayerInfo?.winPoint ?? 0;
