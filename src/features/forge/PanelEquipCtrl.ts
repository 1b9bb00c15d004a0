import { Config } from '../../config';
import { DataEquip, GameSeting } from '../../data';
import { log, stopTweens, tween } from '../../engine';
import { atWork, root } from '../../kit';
import { ask } from '../../net';
import type { EquipDTO } from '../../proto';
import { BasePanel, settle, shownPanel } from '../../ui';
import type { UI_PanelEquipCtrl } from '../../ui/views/Main';
import { PanelAlert } from '../../widgets/dialogs';
import { ForgeHandler } from './auto/ForgeHandler';
import { ForgeHandlerData, ForgeState } from './auto/ForgeHandlerData';
import { isOpened } from './openedBoxes';

/** The box "don't ask again" counts for selling and exchanging alike. */
const question = 'equipAlertSell';

/** In seconds: what lies under the buttons does not get the second tap. */
const doubleTap = 0.3;

/** What becomes of a new piece: worn, worn in place of another, or sold. */
export class PanelEquipCtrl extends BasePanel<UI_PanelEquipCtrl> {
  /** Until the server has answered what becomes of it. */
  equipData?: EquipDTO;
  /** Stands before the player; no button does anything earlier. */
  allReady = false;
  /** The data that came last; only they are shown. */
  private turn = 0;
  private isDecided = false;
  /** The buttons answer. */
  private isAwake = false;

  /** Nothing is seen before the piece is there, and its box has opened. */
  protected override doShowAnimation() {
    const { comBg, body } = this.panel;
    this.allReady = this.isDecided = false;
    comBg.alpha = 0;
    body.setScale(0, 0);
  }

  protected override onInit() {
    const { comBg, body } = this.panel;
    const { btnAutoSell, btnEquip, btnExchange, btnSell } = body.comNew;
    this.addStageClick(btnAutoSell, () => {
      // With all the others, so that these keep what they are for beginners.
      GameSeting.autoForgeData = { ...GameSeting.autoForgeData, autoSell: !GameSeting.autoSell };
      btnAutoSell.selected = GameSeting.autoSell;
    });
    this.addStageClick(btnEquip, () => this.wear(ForgeState.PlayerEquip));
    this.addStageClick(btnExchange, () => {
      const wear = () => this.wear(ForgeState.PlayerReplaceSell);
      if (GameSeting.autoSell && body.comNew.component.verdict === 'subtract') this.askFirst(wear);
      else wear();
    });
    this.addStageClick(btnSell, () => {
      const sell = () => this.decide(ForgeState.PlayerSell, ({ id }) => ask('sellEquips', [id!]));
      if (body.comNew.component.verdict === 'add') this.askFirst(sell);
      else sell();
    });
    this.addStageClick(comBg, () => {
      if (!this.allReady) return;
      log.info('锻造停止：点击背景关闭装备操作');
      this.hide();
    });
  }

  protected override onShown() {
    this.isAwake = true;
    super.onShown();
  }

  /** The better piece is about to go. */
  private askFirst(onYes: () => void) {
    if (this.allReady) PanelAlert.showWithLangConf(question, Config.Data.Lang.equipAlertSell, onYes, () => {});
  }

  private wear(state: ForgeState) {
    this.decide(state, ({ id }) => ask('equipSelect', id, GameSeting.autoSell));
  }

  private async decide(state: ForgeState, send: (piece: EquipDTO) => Promise<object | undefined>) {
    const data = ForgeHandlerData.instance;
    const piece = this.equipData;
    if (!this.allReady || !piece) return;
    this.isDecided = true;
    data.nowState = state;
    this.hide();
    root.lockClick(doubleTap);
    // Nobody decides on it again, nor on another one, while it is on its way.
    const bench = shownPanel('PanelForgeEquip')?.panel.comEquipStoreBar;
    const rest = bench && atWork(bench);
    const reply = await data.hold(send(piece));
    rest?.();
    if (this.equipData === piece) this.equipData = undefined;
    if (!reply && data.nowState === state) data.resume();
  }

  /** Who leaves without a word keeps the piece in the store, and the smith rests. */
  protected override onHide() {
    super.onHide();
    this.turn++;
    this.allReady = this.isAwake = false;
    stopTweens(this.panel.comBg);
    if (this.isDecided) return;
    this.equipData = undefined;
    ForgeHandler.runStopAutoForge();
  }

  /** Shows a piece: in the forge out of its box, `atOnce` without any delay. */
  setData(piece: EquipDTO, atOnce = false) {
    const { comIcon, comAni, body } = this.panel;
    log.info('equip ctrl setData:', piece, atOnce);
    const turn = ++this.turn;
    this.equipData = piece;
    this.allReady = this.isDecided = false;
    // A piece out of its box is new, one that comes at once has just been taken off; others have been seen before.
    const isNew = !atOnce && !isOpened(piece);
    body.title.text = isNew ? '新器出炉' : '去留未定';
    body.comNew.tfNew.text = isNew ? '新器' : atOnce ? '换下' : '架上';
    stopTweens(body);
    body.setScale(0, 0);
    comIcon.visible = comAni.visible = false;
    const popOut = () => {
      if (turn === this.turn) this.popOut(piece, atOnce);
    };
    const forge = shownPanel('PanelForgeEquip');
    if (forge && !atOnce) forge.showOpenBoxAniAndUpdate(piece, popOut);
    else popOut();
  }

  private popOut(piece: EquipDTO, atOnce: boolean) {
    const { comBg, body } = this.panel;
    const { comNow, comNew, c_ctrlType, c_buff } = body;
    const worn = DataEquip.getEquipByPart(Config.getEquip(piece.tplId ?? 0)?.part ?? 0);
    c_ctrlType.page = worn ? 'equipAndExchange' : 'equip';
    if (worn) comNow.component.setData(worn);
    comNew.component.setData(piece, true, worn);
    comNew.btnAutoSell.selected = GameSeting.autoSell;
    c_buff.page = ({ add: 'add', subtract: 'cut', routine: 'noChange' } as const)[comNew.component.verdict];

    const ready = () => {
      if (!this.isAwake) this.onShown();
      this.allReady = true;
      this.setToTop();
    };
    body.setPivot(0.5, 0.5, body.pivotIsAnchor);
    if (atOnce) {
      comBg.alpha = 1;
      body.setScale(1, 1);
      return ready();
    }
    tween(comBg).to(0.2, { alpha: 1 }).start();
    tween(body).to(0.3, { scaleX: 1, scaleY: 1 }, settle).call(ready).start();
  }
}
