import { Component, type KitObject } from '../../../kit';
import { PanelManager } from '../../../ui';
import { UI_ComSpineFrame } from '../../../ui/views/Common';
import type { UI_ComFightRole } from '../../../ui/views/Fight';
import type { ComSpineFrame } from '../../../widgets/spine/ComSpineFrame';
import { FightRunnerData } from '../FightRunnerData';

/** Who stands less than this away from a place stands there. */
const near = 3;
/** Numbers keep so far from the sides of the screen. */
const margin = 200;
/** Effects are drawn twice as large as fighters. */
const effectScale = 0.5;
/** The bone that goes where the fighter goes. */
const body = 'root/move/role';

/** A fighter on the stage: his figure, the places that he goes to, and all that hangs on him. */
export class ComFightRole {
  /** Who he is in the report. */
  uid = 0;
  readonly ani: ComSpineFrame;
  /** What some battles show around him, larger than himself. */
  readonly effect: ComSpineFrame;
  atkPosX = 0;
  defPosX = 0;
  midPosX = 0;
  skillPosX = 0;
  /** The left one has attacked. */
  isLeft = true;
  /** What lasts on him; each frame has the id of its buff as `data`. */
  delayBuffAniList: UI_ComSpineFrame[] = [];
  /** The picture of the art that he casts. */
  art?: UI_ComSpineFrame;
  private effectPlayerRoot?: Component;

  constructor(readonly ui: UI_ComFightRole) {
    this.ani = ui.comAni.component;
    this.effect = ui.comAniScaleEffect.comAni.component;
  }

  get isRight() {
    return !this.isLeft;
  }

  /** Gets ready for a new battle. */
  init(uid: number) {
    this.uid = uid;
    // Under the result the figures move on, unheard.
    this.ani.onAnyEvent = FightRunnerData.instance.battle.live((_, { name }) => this.ani.playSound(name));
    this.removeAllDelayBuffAni();
    this.ui.comHeadTxt.c_face.page = this.isLeft ? 'left' : 'right';
    // Leaves in front of the stage hide nobody's words.
    FightRunnerData.instance.panel.comFightScene.addChild(this.ui.comHeadTxt);
    this.ani.addGObjectToPath(body, this.ui.comHeadTxt);
  }

  // Where he stands

  get isInAtkPos() {
    return this.isAt(this.atkPosX);
  }
  get isInDefPos() {
    return this.isAt(this.defPosX);
  }
  /** @contract */
  get isInMidPos() {
    return this.isAt(this.midPosX);
  }
  get isInSkillPos() {
    return this.isAt(this.skillPosX);
  }

  private isAt(x: number) {
    return Math.abs(this.ui.x - x) < near;
  }

  /** A place beside him, as the whole screen sees it; never so far to the side that a number would be cut off. */
  roleXToPanelX(x: number) {
    const screen = this.screen;
    return Math.min(Math.max(screen.toLocal(this.ui.toGlobal({ x, y: 0 })).x, margin), screen.width - margin);
  }

  roleYToPanelY(y: number) {
    return this.screen.toLocal(this.ui.toGlobal({ x: 0, y })).y;
  }

  private get screen(): KitObject {
    return PanelManager.getTargetPanel(this.ui)!.panel;
  }

  // Effects; whoever asks for a frame gives it back with `releaseAniPlayer`

  /** For an art that he casts. */
  getSkillAniPlayer() {
    const { comAni, posSkillEffect } = this.ui;
    this.art = this.getAniPlayer(posSkillEffect.x - comAni.x, posSkillEffect.y - comAni.y);
    return this.art;
  }

  /** For what strikes him, or works on him: it goes where he goes. */
  getBeAtkEffectPlayer() {
    const { comAni, posHitEffect } = this.ui;
    if (!this.effectPlayerRoot) {
      this.effectPlayerRoot = new Component();
      this.ani.addGObjectToPath(body, this.effectPlayerRoot);
    }
    return this.makeFrame(this.effectPlayerRoot, posHitEffect.x - comAni.x, posHitEffect.y - comAni.y);
  }

  /** So far from his feet. */
  getAniPlayer(x: number, y: number) {
    const { comAni } = this.ui;
    return this.makeFrame(this.ui, comAni.x + x, comAni.y + y);
  }

  private makeFrame(parent: Component, x: number, y: number) {
    const frame = UI_ComSpineFrame.createInstance();
    parent.addChild(frame);
    frame.setXY(x, y);
    frame.setScale(this.ui.comAni.scaleX < 0 ? -effectScale : effectScale, effectScale);
    return frame;
  }

  static releaseAniPlayer(frame: KitObject) {
    frame.dispose();
  }

  addDelayBuffAni(frame: UI_ComSpineFrame) {
    this.delayBuffAniList.push(frame);
  }

  removeDelayBuffAni(frame: UI_ComSpineFrame) {
    if (!this.delayBuffAniList.includes(frame)) return;
    this.delayBuffAniList = this.delayBuffAniList.filter((other) => other !== frame);
    frame.data = undefined;
    frame.dispose();
  }

  removeAllDelayBuffAni() {
    for (const frame of this.delayBuffAniList) this.removeDelayBuffAni(frame);
  }

  // Words over his head

  playZhaoJia() {
    this.ui.comHeadTxt.component.show('Fx_buff_zhaojia');
  }

  playMiss() {
    this.ui.comHeadTxt.component.show('Fx_buff_shanbi');
  }

  /** The two colours that a look wears, [red, green, blue] from 0 to 1; null leaves it as it was drawn. */
  getSlotColor(index: number) {
    const pairs = this.ani.resConf?.f_res_slotColor;
    if (!pairs?.length) return null;
    return pairs[index % pairs.length].map((text) =>
      [0, 2, 4].map((at) => Number.parseInt(text.slice(at, at + 2), 16) / 255),
    );
  }
}
