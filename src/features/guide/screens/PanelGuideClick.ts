import { App } from '../../../app';
import { log } from '../../../engine';
import { type KitEvent, type KitObject, root } from '../../../kit';
import { GameServerSenderNew } from '../../../net';
import { PanelManager } from '../../../ui';
import type { UI_PanelGuideClick } from '../../../ui/views/Common';
import { isVain } from '../ownWay';
import { GuideScreen } from './GuideScreen';
import { offsetOf } from './placeOf';

/** How often the arrow looks where its target is, in ms. */
const beat = 100;
/** How long it waits in ms: for a screen that has to open, and for something in it. */
const patience = { handToXX: 900, covered: 500, others: 10_500, target: 2000 };
/** The picture of the dark has its hole in the middle; so many times larger than the target is it. */
const dark = { width: 21, height: 33 };
const ring = 1.3;
const smallestHole = 100;
/** The words keep so far from the edge of the screen, and their band reaches so far beyond them. */
const margin = 8;
const fade = 36;

/** Points at one control, wherever it moves. */
export class PanelGuideClick extends GuideScreen<UI_PanelGuideClick> {
  override isTip = true;
  private path = '';
  /** Where the arrow stands from its target, and how large. Who writes a guide tries this out in the console. */
  offset = [0, 0, 1, 1];
  /** In place of that of the target. */
  size?: readonly [width: number, height: number];
  /** Only the way is shown, and the player may touch anything. */
  private isFree = false;
  private target?: KitObject;
  /** For how long it has had nothing to point at, in ms. */
  private lost = 0;
  /** The line was down while the target was awaited: what brings it may have got lost. */
  private wasCut = false;

  protected override onInit() {
    super.onInit();
    const { comArrow } = this.panel;
    comArrow.ldBg.url = `${App.resBasePath}/bg/guideClickBg${App.getImgExt('.png')}`;
    this.addStageClick(comArrow, () => this.follow());
  }

  /** The form of the pointer, the path of the control, "dx,dy,scale x,scale y", and "up,words" or "down,words". */
  setData(form: string, path = '', offset = '', words = '') {
    const { comArrow } = this.panel;
    const [side = '', text = ''] = words.split(',');
    this.path = path;
    this.offset = offsetOf(offset);
    this.size = undefined;
    this.isFree = form === 'handToXX';
    this.target = undefined;
    this.lost = 0;
    this.wasCut = false;
    comArrow.c_face.page = side.trim() === 'up' ? 'bottomToTop' : 'topToBottom';
    for (const part of [comArrow.ldBg, comArrow.comRing]) part.visible = !this.isFree;
    for (const { tf } of [comArrow.comTop, comArrow.comBottom]) tf.text = text;
    this.rest();
  }

  protected override onShown() {
    super.onShown();
    root.on('touchBegin', this.hearTouch, this);
    this.tick('look', () => this.look(), beat);
  }

  protected override onHide() {
    root.off('touchBegin', this.hearTouch, this);
    super.onHide();
  }

  /** The player is free as soon as he sees where to tap. */
  protected override greet() {}

  /** The finger of the guide taps for the player. */
  private follow() {
    const { target } = this;
    try {
      if (target) root.press(target);
    } finally {
      this.hide();
    }
  }

  private hearTouch({ initiator }: KitEvent) {
    if (!this.target) return;
    const { comArrow } = this.panel;
    const target = this.isFree ? this.target : comArrow;
    let touched: KitObject | null = initiator;
    while (touched && touched !== target) touched = touched.parent;
    if (!this.isFree) {
      // Who taps beside it is shown the place again.
      if (!touched) (comArrow.c_face_is_topToBottom ? comArrow.t_topToBottom : comArrow.t_bottomToTop).play();
    } else if (touched) this.hide();
    else this.leave();
  }

  private leave() {
    this.onPanelClose = undefined;
    this.onPanelCancelClose?.();
    this.hide();
  }

  private look() {
    const [key] = this.path.split('-', 1);
    const owner = PanelManager.getPanel(key);
    if (key !== 'GRoot' && !(owner?.onTop && owner.panel.visible)) return this.wait(owner?.isShowing);
    // A dialog that still grows has nothing in its place yet.
    if ((owner?.uiBody?.scaleX ?? 1) < 0.9) return this.rest();
    // Of several the last one that can be seen is meant.
    const targets = this.path.split(',').map((path) => PanelManager.getPanelTargetInfo(path)?.target);
    const target = targets.findLast((each) => each?.node.activeInHierarchy);
    const isInVain = !!target && !this.isFree && isVain(target);
    if (target && !isInVain) return this.pointAt(target);
    this.rest();
    this.wasCut ||= !GameServerSenderNew.isInGame;
    if (GameServerSenderNew.isInGame) this.lost += beat;
    if (this.lost < patience.target) return;
    log.warn(isInVain ? '【引导】目标不可用：' : '【引导】目标对象不存在 ', this.path);
    // What the rest of the guide builds on would not have happened.
    if (isInVain || this.wasCut) this.leave();
    else this.hide();
  }

  /** Something lies over the screen, or it has not come yet. */
  private wait(isThere = false) {
    // Who closes a screen is through with it.
    if (this.target && !isThere) return this.hide();
    this.rest();
    this.lost += beat;
    const freely = this.target ? patience.covered : patience.handToXX;
    if (this.lost < (this.isFree ? freely : patience.others)) return;
    log.warn('【引导】获取引导目标超时失败：', this.path);
    this.leave();
  }

  /** Nothing is in the player's way while there is nothing to point at. */
  private rest() {
    this.panel.comArrow.visible = false;
    this.touchable = false;
  }

  private pointAt(target: KitObject) {
    const { comArrow } = this.panel;
    const [dx, dy, sx, sy] = this.offset;
    const corner = { x: -target._anchor.x, y: -target._anchor.y };
    const from = target.toGlobal(corner);
    const to = target.toGlobal({ x: corner.x + target.width, y: corner.y + target.height });
    const [width, height] = this.size ?? [to.x - from.x, to.y - from.y];
    const hole = Math.max(width, height, smallestHole);
    comArrow.setSize(width, height);
    comArrow.setXY(from.x + dx, from.y + dy);
    comArrow.setScale(sx, sy);
    comArrow.ldBg.setSize(dark.width * hole, dark.height * hole);
    comArrow.comRing.setSize(ring * hole, ring * hole);
    for (const part of [comArrow.ldBg, comArrow.comRing]) part.setXY(width / 2, height / 2);
    for (const { tf, imgBand, width: space } of [comArrow.comTop, comArrow.comBottom]) {
      const middle = from.x + dx + width / 2;
      const half = tf.textWidth / 2 + margin;
      tf.x = Math.max(half - middle, Math.min(0, root.width - half - middle)) + (space - tf.width) / 2;
      imgBand.visible = !!tf.text;
      imgBand.width = tf.textWidth + 2 * fade;
      imgBand.x = tf.x + (tf.width - imgBand.width) / 2;
    }
    this.lost = 0;
    if (this.target === target && comArrow.visible) return;
    this.target = target;
    comArrow.visible = true;
    this.touchable = !this.isFree;
    this.doSetClickAble?.();
  }
}
