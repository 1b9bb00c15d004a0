import { App, LongTools } from '../../app';
import { Config, Const } from '../../config';
import { DataItem, GameSeting } from '../../data';
import { timer } from '../../engine';
import { type Button, isHeldUp, playOnce } from '../../kit';
import { ask, GameServerSenderNew } from '../../net';
import { RewardAd } from '../../platform';
import { type DrawBook, ProtoData } from '../../proto';
import { BaseComponent, madePanel, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComFriendsDraw } from '../../ui/views/Friends';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { adVisits } from './rules';
import { tellVisit } from './tellVisit';

/** How a visit is paid for. */
const [withVideo, withLetter] = [1, 2];
const { ShuJian: letter } = Const.ItemId;
/** Who waits longer than this for the letter, in ms, sees who has come without it. */
const patience = 3000;

/** The visit: a letter goes through the gate, and somebody comes. */
export class ComFriendsDraw extends BaseComponent<UI_ComFriendsDraw> {
  /** Ends the wait for the one who comes, while there is one. */
  private stopWaiting?: () => void;

  constructor(ui: UI_ComFriendsDraw) {
    super(ui);
    const { btnGetOne, btnAdGet, btnRateInfo, checkSkipAni } = ui;
    btnGetOne.on('click', () => this.visit(btnGetOne, withLetter));
    btnAdGet.on('click', () => {
      if (!isHeldUp(btnAdGet, [btnGetOne])) RewardAd.show((watched) => watched && this.visit(btnAdGet, withVideo));
    });
    btnRateInfo.on('click', () => openPanel('PanelFriendsChance', (chances) => chances.update(this.pool)));
    checkSkipAni.on('click', () => {
      GameSeting.friendGetJumpAni = checkSkipAni.selected;
    });
    for (const closer of [ui.comBg, ui.btnClose]) closer.on('click', () => ui.c_show_is_idle || this.update());
  }

  private get pool() {
    return Math.max(this.ui.listPoolGroup.selectedIndex, 0) + 1;
  }

  protected override onShow() {
    this.update();
  }

  /** Whoever leaves in the middle reads what came, and finds the gate as it was. */
  protected override onHide() {
    if (!this.stopWaiting) return;
    this.endWait();
    if (GameServerSenderNew.isInGame) tellVisit();
  }

  /** Back to the gate, before which the letter waits. */
  update() {
    const { ui } = this;
    this.endWait();
    ui.c_show_to_idle();
    ui.c_come_to_no();
    this.showControls(true, true);
    ui.comOneNeed.component.setData(letter, 1);
    ui.checkSkipAni.selected = GameSeting.friendGetJumpAni;
    this.updateOffers();
    this.withLetter(() => ui.comAni.component.play('idle', true));
  }

  /** What a visit can be paid with now. */
  updateOffers() {
    const { c_hasAd, tfAdLessCount, btnGetOne } = this.ui;
    const { left, limit } = adVisits();
    c_hasAd.page = left ? 'yes' : 'no';
    tfAdLessCount.setVars(left, limit);
    btnGetOne.c_hint.page = DataItem.isItemEnough(letter, 1) ? 'yes' : 'no';
  }

  private async visit(button: Button, payment: number) {
    const { btnGetOne, btnAdGet } = this.ui;
    if (isHeldUp(button, [btnGetOne, btnAdGet])) return;
    if (payment === withLetter && !DataItem.isItemEnough(letter, 1)) {
      ComTipsCtrl.showFormat(Config.Data.Lang.txtItemLess, Config.getItem(letter)?.name);
      return openPanel('PanelBuyItem', (shop) => shop.setShowItemId(Config.Data.ConstShopId.XuanZhi));
    }
    PanelPowUpAni.startCachePow();
    const reply = await ask(button, 'bookDraw', this.pool, 1, payment);
    if (!reply) PanelPowUpAni.stopCachePow();
  }

  /** The server has answered: the letter flies, and who has read it comes, unless the player has seen that often enough. */
  playDrawAni() {
    const { ui } = this;
    const [drawn] = ProtoData.instance.bookDraw?.datas ?? [];
    const friend = Config.getFriends(drawn?.book?.id ?? 0);
    this.endWait();
    if (!friend) {
      PanelPowUpAni.stopCachePow();
      return this.update();
    }
    ui.tfName.text = Config.getKungFuSchool(friend.schoolId)?.name ?? '';
    ui.tfFriend.text = friend.name;
    ui.tfGiver.setVars(friend.name);
    ui.comScroll.comPicture.ldImg.url = App.getFriendsImgFull(friend.pic);
    if (GameSeting.friendGetJumpAni) return this.showResult(drawn);

    ui.c_show_to_idle();
    ui.c_come_to_no();
    this.showControls(false, false);
    const show = () => this.showResult(drawn);
    const late = timer.once(patience, show);
    this.stopWaiting = () => timer.cancel(late);
    this.withLetter(() => {
      if (!this.stopWaiting) return;
      this.endWait();
      const { component } = ui.comAni;
      component.addEventListener('page', () => ui.c_come_to_yes());
      component.addEventListener('show', show);
      const stop = playOnce(ui.comAni, 'start', (how) => how !== 'gone' && show());
      this.stopWaiting = () => {
        stop();
        component.removeEventListenerList(['page', 'show']);
      };
    });
  }

  private showResult({ item }: DrawBook) {
    const { ui } = this;
    this.endWait();
    ui.c_come_to_yes();
    this.showControls(true, false);
    PanelPowUpAni.stopCachePow();
    if (item) ui.comItem.component.setItem([item.tplId ?? 0, LongTools.toNumber(item.count)]);
    ui.c_show.page = item ? 'exchanged' : 'geted';
  }

  /** The buttons of the visit, and the way to the book. */
  private showControls(buttons: boolean, foot: boolean) {
    this.ui.g_drawBtns.visible = buttons;
    const screen = madePanel('PanelFriends');
    if (screen) screen.panel.g_bottom.visible = foot;
  }

  private endWait() {
    this.stopWaiting?.();
    this.stopWaiting = undefined;
  }

  private withLetter(use: () => void) {
    const { component } = this.ui.comAni;
    if (component.loaded) return use();
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_xunfang, (letter) => {
      if (!component.loaded) component.setData(letter);
      if (!this.ui.isDisposed) use();
    });
  }
}
