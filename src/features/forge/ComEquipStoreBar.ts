import { LongTools } from '../../app';
import { log, stopTweens, timer, tween } from '../../engine';
import type { EquipDTO } from '../../proto';
import { ObjPool, openPanel, shownPanel } from '../../ui';
import { UI_ComEquipIcon } from '../../ui/views/Common';
import type { UI_ComEquipStoreBar } from '../../ui/views/Main';
import { ForgeHandler } from './auto/ForgeHandler';
import { isOpened } from './openedBoxes';

/** From one icon to the next, in widths of an icon. */
const step = 1.1;
/** The dot of the last icon hangs over its edge. */
const edge = 8;
/** In seconds: icons close up where others have gone. */
const slide = 0.2;

const newIcon = () => {
  const icon = UI_ComEquipIcon.createInstance();
  icon.setPivot(0.5, 0.5);
  icon.component.clickTipAble = false;
  icon.component.onClickCallBack = ({ equipData }) => decideOn(equipData!);
  return icon;
};

function decideOn(piece: EquipDTO) {
  log.info('锻造停止：玩家点击装备操作');
  ForgeHandler.runStopAutoForge();
  openPanel('PanelEquipCtrl', (panel) => panel.setData(piece));
}

/** New pieces on the bench, from the right; what the player has not seen yet lies in its box. */
export class ComEquipStoreBar {
  equipNowShowEquipIconList: UI_ComEquipIcon[] = [];
  private readonly icons = new ObjPool(newIcon);
  private readonly iconWidth: number;

  constructor(readonly ui: UI_ComEquipStoreBar) {
    const icon = this.icons.create();
    this.iconWidth = icon.width;
    this.icons.recover(icon);
  }

  iconOf(piece: EquipDTO) {
    return this.equipNowShowEquipIconList.find(({ component }) => LongTools.equals(component.equipData?.id, piece.id));
  }

  /** Lays out what waits. `done` runs when all icons are in their places. */
  update(animated = false, done = () => {}) {
    const { ui, iconWidth } = this;
    const pieces = shownPanel('PanelForgeEquip')?.tobeCtrlEquips;
    if (!pieces) return done();
    const { comInner } = ui;
    const width = Math.max((pieces.length * step - step + 1) * iconWidth + edge, ui.width);
    const grown = width - comInner.width;
    comInner.setSize(width, comInner.height);
    comInner.setXY(0, comInner.y);
    const placeOf = (index: number) => width - edge - iconWidth - index * step * iconWidth;

    this.removeGone(pieces);
    const { equipNowShowEquipIconList: icons } = this;
    // The ground has grown to the left.
    for (const icon of icons) icon.setXY(icon.x + grown, icon.y);
    for (const piece of pieces) {
      if (this.iconOf(piece)) continue;
      const icon = this.icons.create();
      icon.component.setData(piece, !isOpened(piece));
      icon.visible = true;
      comInner.addChild(icon);
      icon.setXY(placeOf(icons.length), comInner.p_start.y);
      icons.push(icon);
    }
    ui.scroll?.toRight();

    const away = icons.filter((icon, i) => Math.abs(icon.x - placeOf(i)) > 0.5);
    for (const icon of away) {
      const x = placeOf(icons.indexOf(icon));
      stopTweens(icon);
      if (animated) tween(icon).to(slide, { x }).start();
      else icon.setXY(x, icon.y);
    }
    if (animated && away.length) timer.once(slide * 1000, done);
    else done();
    shownPanel('PanelForgeEquip')?.updateStoreEquipNum();
  }

  /** What has been sold is not seen any more; the others stay where they are. */
  updateHide() {
    const pieces = shownPanel('PanelForgeEquip')?.tobeCtrlEquips ?? [];
    for (const icon of this.equipNowShowEquipIconList) if (!isAmong(pieces, icon)) icon.visible = false;
  }

  private removeGone(pieces: readonly EquipDTO[]) {
    this.equipNowShowEquipIconList = this.equipNowShowEquipIconList.filter((icon) => {
      if (isAmong(pieces, icon)) return true;
      stopTweens(icon);
      icon.removeFromParent();
      this.icons.recover(icon);
      return false;
    });
  }
}

const isAmong = (pieces: readonly EquipDTO[], { component }: UI_ComEquipIcon) =>
  pieces.some(({ id }) => LongTools.equals(id, component.equipData?.id));
