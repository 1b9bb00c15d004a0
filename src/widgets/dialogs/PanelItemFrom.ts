/*
 * Lists the ways to come by an item and takes the player there. `setItemId` leads to `update`,
 * which filters the ways and draws them. A tap hands the `action` of a way, a pair of kind and
 * argument, to `go`, which looks up the kind in `ways` and, for a screen, the argument in
 * `screens`. Leaving for a screen disposes of this panel, while a purchase opens above it.
 */
import { CnTools, calls } from '../../app';
import { Config, type ItemFromRow } from '../../config';
import { DataGuide, DataItem, Datas } from '../../data';
import { PlatformCommon } from '../../platform';
import { BasePanel, openPanel, type PanelManager, PanelNames } from '../../ui';
import type { UI_PanelItemFrom } from '../../ui/views/Common';
import { fitWindowToList } from '../fit';
import { showItemName } from '../item/itemName';
import { ComTipsCtrl } from './ComTipsCtrl';

/** Room for the words that stand in place of the ways. */
const emptyHeight = 180;

/** The sources of an item that are unlocked for the player. A tap leads there. */
export class PanelItemFrom extends BasePanel<UI_PanelItemFrom> {
  itemId = 0;
  fromIdList: number[] = [];

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
    this.addStageListItemClick(body.list, (row) => go((row.data as ItemFromRow).action));
    body.list.itemRenderer = (i, row) => {
      // Never missing here: `update` has dropped ids without a row.
      const way = Config.getItemFrom(this.fromIdList[i])!;
      row.data = way;
      row.tfTitle.setVars(way.fromTitle);
      row.tfDetail.setVars(way.fromDetail);
    };
  }

  setItemId(itemId: number) {
    this.itemId = itemId;
    this.update();
  }

  override update() {
    const { body } = this.panel;
    const item = Config.getItem(this.itemId);
    if (!item) return;
    body.comItem.component.setItemId(item.id);
    showItemName(body.tfName, item, 'paper');
    body.tfNum.setVars(CnTools.formatNum(DataItem.getItemCountNum(item.id)));
    body.tfDesc.setVars(item.desc);
    // A way stays if its row exists, `getLimitInfo` has no objection to its limit, and it is not a
    // payment on a host that hides those.
    this.fromIdList = item.from.filter((id) => {
      const way = Config.getItemFrom(id);
      return way && !DataGuide.getLimitInfo(way.limit) && !(PlatformCommon.needHidePayEntry && isPaying(way));
    });
    body.list.numItems = this.fromIdList.length;
    body.tfEmpty.visible = !this.fromIdList.length;
    fitWindowToList(body, body.list, emptyHeight);
  }
}

type Way = (argument: number) => void;

/** The kind of ways that open a screen, and the screen that takes money. */
const toScreen = 3;
const payments = 1;

/** What a way does, by its kind. */
const ways: Record<number, Way | undefined> = {
  1: (code) => calls.guide?.toSource(`${code}`),
  2: (shopItem) => openPanel('PanelBuyItem', (panel) => panel.setShowItemId(shopItem)),
  [toScreen]: (screen) => screens[screen]?.(screen),
};

/**
 * The action [3, 2] arrives here as 2: with a guild the player goes to its shop, without one he
 * gets a toast and the list stays open.
 */
const screens: Record<number, Way | undefined> = {
  [payments]: () => leaveFor(PanelNames.PanelActPayNormal),
  2: () => {
    if (Datas.allData.gangdata.gang) leaveFor(PanelNames.PanelGangShop);
    else ComTipsCtrl.show(Config.Data.Lang.gangNeedJoin);
  },
  3: () => {
    openPanel('PanelLevel', (road) => road.startAtJingYing());
    PanelItemFrom.dispose();
  },
};

/** Not every host may show such a way. */
const isPaying = ({ action: [kind, screen] }: ItemFromRow) => kind === toScreen && screen === payments;

/**
 * A kind without an entry does nothing, and neither does an unknown screen.
 */
const go = ([kind, argument]: readonly number[]) => ways[kind]?.(argument);

function leaveFor(screen: Parameters<typeof PanelManager.open>[0]) {
  openPanel(screen);
  PanelItemFrom.dispose();
}
