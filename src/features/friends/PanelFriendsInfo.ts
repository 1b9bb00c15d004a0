/*
 * Shows one companion and sends what the player can ask for him: to unlock him, to give him a
 * gift, or to claim his art. `update` stores the id, works out one of four states from level and
 * `bGet`, and draws the state, the price, the gains and the art. The getters read the row and the
 * level anew from the id, so a redraw after new data needs no further argument. When the panel
 * hides, it has the book behind it drawn again.
 */
import { App, calls } from '../../app';
import { Config, type FriendsRow } from '../../config';
import { ConfigTools, DataItem } from '../../data';
import { stopTweens, tween } from '../../engine';
import type { Button, TextField } from '../../kit';
import { ask } from '../../net';
import { BasePanel, shownPanel } from '../../ui';
import type { UI_PanelFriendsInfo } from '../../ui/views/Friends';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { ListRenderKungfuInfo } from '../../widgets/kungfu/ListRenderKungfuInfo';
import { bookOf, gainsAt, isTopLevel, levelOf, seen } from './rules';

type Request = 'bookBuy' | 'bookUp';

/** A companion: what his friendship gives, and what brings it further. */
export class PanelFriendsInfo extends BasePanel<UI_PanelFriendsInfo> {
  /**
   * The first row stands in until `update` sets an id, so that `row`, which asserts that its row
   * exists, has one to find.
   */
  private id = Config.Data.Friends[0].id;
  isOpen = false;
  isMaxLevel = false;
  /** What the fields count up to. */
  private readonly counts = new WeakMap<TextField, { v: number }>();

  protected override onInit() {
    const { comBg, body } = this.panel;
    this.addStageClickBeside(comBg, () => PanelFriendsInfo.hide());
    this.addStageClick(body.btnBack, () => PanelFriendsInfo.hide());
    this.addStageClick(body.btnUnlock, () => this.pay(body.btnUnlock, 'bookBuy', this.row.activityNeed));
    this.addStageClick(body.btnSendGift, () => this.pay(body.btnSendGift, 'bookUp', this.nextGift));
    this.addStageClick(body.btnConfirm, () => ask(body.btnConfirm, 'bookReward', this.id));
  }

  protected override onHide() {
    super.onHide();
    shownPanel('PanelFriends')?.panel.comFriendsBook.component.udpateShow();
  }

  private get row(): FriendsRow {
    return Config.getFriends(this.id)!;
  }
  private get level() {
    return levelOf(this.id);
  }
  private get nextGift() {
    // Level 1 pays with entry 0. Level 0 and the top level have no entry here, so `update` reads
    // this only between the two.
    return this.row.levelUpNeed[this.level - 1];
  }

  private pay(button: Button, request: Request, price: readonly number[]) {
    // A price is a pair of item and amount. If the player has too little, no request goes out and
    // the tip names the item.
    if (DataItem.isItemEnough_need(price)) ask(button, request, this.id);
    else ComTipsCtrl.showItemLess(price[0]);
  }

  /** `isLevelUp`: a gift has just been given. */
  override update(id = this.id, isLevelUp = false) {
    this.id = id;
    seen([id]);
    const { body } = this.panel;
    const { row, level } = this;
    this.isOpen = level > 0;
    this.isMaxLevel = isTopLevel(level);
    const isTaught = this.isOpen && this.isMaxLevel && !!bookOf(id)?.bGet;
    body.c_state.page = !this.isOpen ? 'lock' : !this.isMaxLevel ? 'open' : isTaught ? 'geted' : 'max';
    body.tfName.text = row.name;
    body.tfSchool.text = Config.getKungFuSchool(row.schoolId)?.name ?? '';
    body.tfFavorability.text = Config.getFriendsLevel(level)?.name ?? '';
    body.ldFriendImg.url = isTaught ? App.getFriendsImgFull(row.pic) : App.getFriendsImgBody(row.pic);
    body.bar.max = row.levelUpNeed.length;
    // Level 3 fills two steps, and level 0 is held at 0 instead of -1. At the top level the bar is
    // full.
    body.bar.value = this.isMaxLevel ? body.bar.max : Math.max(level - 1, 0);
    if (!this.isOpen) body.comLockNeed.component.setData(row.activityNeed[0], row.activityNeed[1]);
    else if (!this.isMaxLevel) {
      const { component } = body.comNeed;
      component.setData(this.nextGift[0], this.nextGift[1]);
      // The shop speaks up only right after a gift, and only if the next one cannot be paid; a
      // plain redraw stays quiet.
      if (isLevelUp && !component.isEnough) calls.shop?.offerAfterUse(Config.Data.ConstItemId.XuanZhi);
    }
    this.showGains();
    this.showArt();
  }

  private showGains() {
    const { id, level } = this;
    const { listProperty } = this.panel.body;
    const now = gainsAt(id, level);
    // Levels 0 and 1 give the same in `gainsAt`. With base 3 and step 3, level 3 gives 3 + 2 * 3 =
    // 9 and the next level 12.
    const next = gainsAt(id, level + 1);
    listProperty.itemRenderer = (i, line) => {
      const [property, value] = now[i];
      line.tfPropertyName.text = Config.getIdStrPropertyName(property)?.name ?? '';
      line.c_max.page = this.isMaxLevel ? 'yes' : 'no';
      if (level) this.countTo(line.tfNow, property, value);
      else line.tfNow.text = '0';
      if (!this.isMaxLevel) this.countTo(line.tfNext, property, next[i][1]);
    };
    listProperty.numItems = now.length;
  }

  /** A value runs to its new height, and swells there once. */
  private countTo(field: TextField, property: number, value: number) {
    // An earlier run on this field must end first, or two would write its text in turn. The scale
    // is reset because a swell may be stopped halfway.
    const before = this.counts.get(field);
    if (before) stopTweens(before);
    stopTweens(field);
    field.setScale(1, 1);
    // Counting starts from the number on show, or from 0 where the text cannot be read as a
    // number.
    const count = { v: Number(field.text) || 0 };
    const show = (number: number) => {
      field.text = ConfigTools.getPropertyAddStr(property, number, false, false);
    };
    this.counts.set(field, count);
    tween(count)
      .to(0.3, { v: value })
      .call(() => {
        show(value);
        tween(field).to(0.15, { scaleX: 1.5, scaleY: 1.5 }).to(0.15, { scaleX: 1, scaleY: 1 }).start();
      })
      .start(() => show(Math.round(count.v)));
  }

  /** What he teaches in the end. */
  private showArt() {
    const { btnFriendKongfu, listInfo } = this.panel.body;
    const art = Config.getKungFu(this.row.rewardShow);
    if (!art) return;
    btnFriendKongfu.component.setData(art, null, []);
    btnFriendKongfu.c_combineed_to_yes();
    btnFriendKongfu.c_MultlUp_to_no();
    btnFriendKongfu.tfLevel.text = '';
    ListRenderKungfuInfo.render(listInfo, art.id);
  }
}
