import { App } from '../../app';
import { Config } from '../../config';
import { ConfigTools, DataEquip, DataItem, DataRefine, GameSeting } from '../../data';
import { timer } from '../../engine';
import type { Component, List } from '../../kit';
import { ask } from '../../net';
import { Dialog, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrame } from '../../ui/views/Common';
import type { UI_ComZhuJianInfo, UI_PanelJingLianMain } from '../../ui/views/JingLian';
import { ComTipsCtrl, PanelInfo } from '../../widgets/dialogs';
import { rowOf } from '../../widgets/equip/equipData';
import { showPicture } from '../../widgets/item/picture';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { playEffect } from '../../widgets/spine/playEffect';
import { playEntry } from '../../widgets/spine/playEntry';

/** Places on each side of the fire. */
const side = DataRefine.places / 2;
/**
 * From this star on, refining that goes on by itself ends with the next star in reach, or with what the player has where
 * there is none; before, with the round.
 */
const seasoned = 10;

type Pairs = readonly (readonly number[])[];
const textOf = ([property, value]: readonly number[]) => ConfigTools.getPropertyAddStr(property, value);

/** The value of each property at a star; before the first one there are none yet. */
const bonusesAt = (star: number): Pairs =>
  (Config.getEquipJLUp(1)?.upGradeAttribute ?? []).map(([property], i) => [
    property,
    Config.getEquipJLUp(star)?.upGradeAttribute?.[i]?.[1] ?? 0,
  ]);

/** Refines the player's gear: one place after the other by a level, and all of it by a star. */
export class PanelJingLianMain extends Dialog<UI_PanelJingLianMain> {
  /** False from a request until the player has seen what came of it. */
  private _canClick = true;
  /** A row of refinings raises the power once, at its end. */
  private isInRow = false;

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    const { btnJingLian, btnJinJie, checkQuickLevelUp } = body;
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorEquipJL));
    this.addStageClick(body.btnJIngLianHeMing, () => openPanel('PanelJingLianHeMing'));
    this.addStageClick(btnJingLian, () => this.pay(DataRefine.levelCost, () => this.levelUp()));
    this.addStageClick(btnJinJie, () =>
      this.pay(DataRefine.nextStar?.upGradeConsume, () => ask(btnJinJie, 'equipRefineUp')),
    );
    this.addStageChanged(checkQuickLevelUp, () => {
      if (this._canClick) GameSeting.autoJingLian = checkQuickLevelUp.selected;
    });
    body.comAniLine.visible = false;
  }

  protected override onShown() {
    super.onShown();
    const { Fx_ui_zhuangbeichouqu, Fx_ui_jinlianshexian } = SpineData.instance;
    playEffect(this.panel.body.comAniScale.comAni, Fx_ui_zhuangbeichouqu, 'idle');
    // So that the first piece does not have to wait for its light.
    SpineResLoad.loadBySpineData(Fx_ui_jinlianshexian);
  }

  protected override onHide() {
    super.onHide();
    // What comes now calls nobody back.
    this._canClick = true;
    this.setInRow(false);
  }

  private setInRow(isInRow: boolean) {
    if (isInRow === this.isInRow) return;
    this.isInRow = isInRow;
    if (isInRow) PanelPowUpAni.startCachePow();
    else PanelPowUpAni.stopCachePow();
  }

  // Asking the server

  /** Asks for something that costs, unless something is missing or still under way. */
  private pay(price: Pairs | undefined, request: () => Promise<unknown>) {
    if (!this._canClick || !price) return;
    const missing = price.find((each) => !DataItem.isItemEnough_need(each));
    if (missing) ComTipsCtrl.showItemLess(missing[0]);
    else this.send(request);
  }

  private async send(request: () => Promise<unknown>) {
    this._canClick = false;
    // What was granted has called this screen back by then.
    if (await request()) return;
    this._canClick = true;
    this.setInRow(false);
  }

  private levelUp() {
    const { btnJingLian, checkQuickLevelUp } = this.panel.body;
    this.setInRow(checkQuickLevelUp.selected);
    return ask(btnJingLian, 'equipRefineLevelUp', false);
  }

  /** With the box ticked, one tap refines on: to the end of the round, later to the next star, as long as he can pay. */
  checkNeedAutoLvUp() {
    const { levelOf, places, star, nextStar, canPayLevel } = DataRefine;
    const [first, last] = [levelOf(1), levelOf(places)];
    const isDone = star < seasoned ? first <= last : first === last && last === nextStar?.upGradeLevelLimit;
    if (!isDone && canPayLevel) this.send(() => this.levelUp());
    else this.setInRow(false);
  }

  // What came of it

  levelUpCallback(place: number) {
    const { body } = this.panel;
    const isAutomatic = body.checkQuickLevelUp.selected;
    const holder = at(isAutomatic ? [body.list_L_a, body.list_R_a] : [body.list_L, body.list_R], place);
    const goOn = () => {
      if (this.isDisposed) return;
      this.update();
      this._canClick = true;
      // Whoever has closed the screen meanwhile has stopped it, also if he is back.
      if (this.isInRow) this.checkNeedAutoLvUp();
    };
    if (!isAutomatic) this.setInRow(false);
    flash(holder, 2, isAutomatic ? undefined : goOn);
    // The next request goes out while the light still shines.
    if (isAutomatic) return void timer.once(0, goOn);
    const { comAni } = body.comAniScale;
    const { Fx_ui_zhuangbeichouqu } = SpineData.instance;
    playEntry(comAni, Fx_ui_zhuangbeichouqu, 'start', () => playEffect(comAni, Fx_ui_zhuangbeichouqu, 'idle'));
  }

  upStarCallback() {
    const { list_L, list_R } = this.panel.body;
    this.update();
    this._canClick = true;
    for (let place = 1; place <= DataRefine.places; place++) flash(at([list_L, list_R], place), 1);
  }

  // What is seen

  override update() {
    const { body } = this.panel;
    const { star, place, nextStar, isRipe, levelCost, levelGains } = DataRefine;
    for (let each = 1; each <= DataRefine.places; each++) {
      const view = at([body.list_L, body.list_R], each);
      view.component.setData(DataEquip.getEquipByPart(each));
      view.component.showLevel(DataRefine.levelOf(each));
      view.c_now.page = each === place && !isRipe ? 'yes' : 'no';
    }
    this.showInFire(place);
    body.tfJingLianLevel.text = `${star}`;
    const bonuses = bonusesAt(star);
    body.listJingLianAdd.itemRenderer = (i, row) => {
      row.tfJingLianAdd.text = textOf(bonuses[i]);
    };
    body.listJingLianAdd.numItems = bonuses.length;

    const level = DataRefine.levelOf(place);
    const name = Config.getEquipPartAttributeWeight(place)?.name ?? '';
    body.tfLevel.setVars(name, level);
    body.tfLevelNext.setVars(name, level + 1);
    const gainsAt = (level: number) => levelGains.map(([property, gain]) => [property, gain * level]);
    compare(body.listProperty, gainsAt(level), gainsAt(level + 1));

    body.tfMultl.visible = !!nextStar;
    if (nextStar) body.tfMultl.setVars(nextStar.upGradeLevelLimit);
    body.c_tab.page = isRipe ? 'Multl' : 'lvup';
    if (isRipe) {
      body.tfMitlLevel.setVars(star);
      body.tfMitlLevelNext.setVars(star + 1);
      compare(body.listMitlProperty, bonuses, bonusesAt(star + 1));
    }
    const price = isRipe ? nextStar!.upGradeConsume : levelCost;
    [body.comLevelNeed, body.comLevelNeed2].forEach((need, i) => void need.component.setData(price[i][0], price[i][1]));
    body.checkQuickLevelUp.selected = GameSeting.autoJingLian;
    this.updateRedPoint_heMing();
  }

  /** The piece whose turn it is lies in the fire. */
  private showInFire(place: number) {
    const { ldNow, list_L, list_R } = this.panel.body;
    const piece = DataEquip.getEquipByPart(place);
    if (piece) showPicture(ldNow, App.getResEquipIconPath(rowOf(piece).iconForge), rowOf(piece).name);
    else ldNow.url = at([list_L, list_R], place).icon;
    ldNow.alpha = piece ? 1 : 0.35;
  }

  updateRedPoint_heMing() {
    this.panel.body.btnJIngLianHeMing.c_hint.page = DataRefine.hasEquipJingLian_heMing ? 'yes' : 'no';
  }
}

/** Places are counted down the left side, then down the right one. */
function at<Row extends Component>([left, right]: readonly [List<Row>, List<Row>], place: number) {
  return (place > side ? right : left).childAt((place - 1) % side)!;
}

function flash({ comAni }: { comAni: UI_ComSpineFrame }, timeScale: number, done = () => {}) {
  comAni.visible = true;
  playEntry(
    comAni,
    SpineData.instance.Fx_ui_jinlianshexian,
    'start',
    () => {
      if (!comAni.isDisposed) comAni.visible = false;
      done();
    },
    timeScale,
  );
}

function compare(list: List<UI_ComZhuJianInfo>, now: Pairs, next: Pairs) {
  list.itemRenderer = (i, row) => {
    row.tfNow.text = textOf(now[i]);
    row.tfNext.text = textOf(next[i]);
  };
  list.numItems = now.length;
}
