import { App, ArrayExt, all, type Load, SoundPlayer } from '../../app';
import { Config, type KungFuAnimationRow, type KungFuRow } from '../../config';
import { artPictures, ConfigTools } from '../../data';
import { log, type SkeletonData, timer } from '../../engine';
import { playOnce } from '../../kit';
import { BasePanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrame } from '../../ui/views/Common';
import type { UI_PanelFightSkillDemo } from '../../ui/views/Main';

/** All clips run so much faster than they were drawn. */
const playSpeed = 1.5;
const hurried = { timeScale: playSpeed };
/** Whatever is missing by then, in ms: the player can go on. */
const patience = 8000;

/** An art as it is seen in battle: the player shows it on himself. */
export class PanelFightSkillDemo extends BasePanel<UI_PanelFightSkillDemo> {
  private skillId = 0;
  /** With the light that a secret manual gives. */
  private showMiyaoEffect = false;
  private playing = false;
  /** Stage and figures are there. */
  private isReady = false;
  /** What belongs to an earlier round is not heard any more. */
  private round = 0;
  private late = 0;
  private frame?: UI_ComSpineFrame;

  protected override onInit() {
    super.onInit();
    const { btnBack, comDamoPlay, comFightScene } = this.panel;
    const { comLeftRole, comRightRole, pLeftSkill, pRightDef } = comFightScene.comRoleFight;
    comLeftRole.x = pLeftSkill.x;
    comRightRole.x = pRightDef.x;
    this.addStageClick(comDamoPlay, () => (this.isReady ? this.playSkill() : this.update()));
    this.addStageClick(btnBack, () => PanelFightSkillDemo.dispose());
  }

  setSkill(kungfuId: number, showMiyaoEffect = false) {
    this.skillId = kungfuId;
    this.showMiyaoEffect = showMiyaoEffect;
  }

  /** The art is shown to its end. */
  override lookAgain() {}

  /** Sets the stage, and begins. */
  override update() {
    const live = this.begin();
    const { comBg01, comBg03, comRoleFight } = this.panel.comFightScene;
    const { fight } = ConfigTools.getBgConf_Level(false);
    const layers = [comBg01, comRoleFight.comBg02, comBg03].map(
      (holder, i): Load =>
        (done) =>
          SpineResLoad.loadSpine(
            App.spineFightScenePath,
            `${fight}_0${i + 1}`,
            live((layer: SkeletonData) => {
              holder.component.setData(layer);
              holder.component.play('idle', true, playSpeed);
              if (!i) holder.component.playInChan(1, 'kph_start_idle', true, playSpeed);
              if (i === 1) for (const track of [1, 2]) holder.component.playInChan(track, 'kph_idle', true, playSpeed);
              done();
            }),
          ),
    );
    const figure: Load = (done) =>
      SpineResLoad.loadSpine(
        App.resRolePath,
        this.look.f_res,
        live((data: SkeletonData) => {
          this.dress(data);
          done();
        }),
      );
    all([...layers, figure], () => {
      this.isReady = true;
      this.playing = false;
      this.playSkill();
    });
  }

  private get look() {
    return ConfigTools.getCharacterRes();
  }

  private get roles() {
    const { comLeftRole, comRightRole } = this.panel.comFightScene.comRoleFight;
    return { left: comLeftRole.component, right: comRightRole.component };
  }

  private dress(data: SkeletonData) {
    const { look } = this;
    const { left, right } = this.roles;
    for (const [{ ani }, [x, y]] of [
      [left, look.f_s_l],
      [right, look.f_s_r],
    ] as const) {
      ani.setResConf(look);
      ani.setData(data);
      ani.setScale(x, y);
      ani.play(look.f_idle, true);
    }
  }

  /** Covers the controls until `rest`, which comes in any case; wraps what is to be heard only as long as this lasts. */
  private begin() {
    this.stop();
    const { round } = this;
    const live =
      <T extends unknown[]>(fn: (...args: T) => void) =>
      (...args: T) => {
        if (round === this.round) fn(...args);
      };
    this.playing = true;
    this.showControls(false);
    this.late = timer.once(
      patience,
      live(() => this.rest()),
    );
    return live;
  }

  private showControls(visible: boolean) {
    this.panel.btnBack.visible = this.panel.comDamoPlay.visible = visible;
  }

  private stop() {
    this.round++;
    this.playing = false;
    timer.cancel(this.late);
    this.frame?.dispose();
    this.frame = undefined;
    this.panel.comSkillName.visible = false;
    // They go on being heard.
    for (const { ani } of Object.values(this.roles)) ani.eventsMap?.clear();
  }

  /** Both stand again, and the player can look once more. */
  private rest() {
    this.stop();
    const { left, right } = this.roles;
    left.ani.play(this.look.f_idle, true, playSpeed);
    right.ani.play(this.look.f_idle, true);
    this.showControls(true);
  }

  playSkill() {
    if (this.playing) return;
    const art = Config.getKungFu(this.skillId);
    const pictures = artPictures(this.skillId, `${this.look.weaponType}`);
    const picture = Config.getKungFuAnimation(Number(ArrayExt.randomItem(pictures) ?? 0));
    if (!art || !picture) {
      log.error('没有功法特效：', this.skillId);
      return this.rest();
    }
    const live = this.begin();
    SpineResLoad.loadSpine(
      App.resSkillEffectPath,
      picture.atkRes,
      live((data: SkeletonData) => this.cast(art, picture, data, live)),
    );
  }

  private cast(
    art: KungFuRow,
    { atkAni, atkAni2 }: KungFuAnimationRow,
    data: SkeletonData,
    live: ReturnType<PanelFightSkillDemo['begin']>,
  ) {
    const { left, right } = this.roles;
    const { f_hit, f_idle, f_skill_near_end, s_e_skill, s_e_hit } = this.look;
    const { clip, isNear } = this.clipFor(art);
    const frame = left.getSkillAniPlayer();
    this.frame = frame;
    frame.component.setData(data);

    let isOpen = true;
    const end = () => {
      if (!isOpen) return;
      isOpen = false;
      right.ani.play(f_idle, true);
      frame.visible = false;
      const rest = live(() => this.rest());
      // Not within the event of a figure that goes.
      if (isNear) playOnce(left.ui.comAni, f_skill_near_end, rest, hurried);
      else timer.once(0, rest);
    };
    const hit = () => {
      SoundPlayer.playEffect('blow');
      playOnce(right.ui.comAni, f_hit[0], () => {}, hurried);
    };
    const release = () => playOnce(left.ui.comAni, `${clip}_out`, () => {}, hurried);
    frame.component.addEventListener(s_e_skill, live(release));
    for (const [i, event] of s_e_hit.entries()) frame.component.addEventListener(event, live(i ? end : hit), false);
    playOnce(frame, this.showMiyaoEffect ? atkAni2 : atkAni, live(end), hurried);

    playOnce(left.ui.comAni, clip, () => {}, hurried);
    const { comSkillName } = this.panel;
    SpineResLoad.loadBySpineData(
      SpineData.instance.Fx_hanzhao,
      live((name: SkeletonData) => {
        comSkillName.component.setData(name);
        comSkillName.visible = true;
        const hide = live(() => {
          comSkillName.visible = false;
        });
        playOnce(comSkillName, `${art.skillId1}`, hide, hurried);
      }),
    );
  }

  /** Some figures have a movement of their own for an art, and need no way back. */
  private clipFor({ id, type, disType }: KungFuRow) {
    const { f_spSkill, f_skill, f_skill_near, f_uniSkill, f_uniSkill_near } = this.look;
    const [, own] = f_spSkill.find(([art]) => art === `${id}`) ?? [];
    if (own) return { clip: own, isNear: false };
    const isNear = disType === 1;
    const [far, near] = type === 1 ? [f_skill, f_skill_near] : [f_uniSkill, f_uniSkill_near];
    return { clip: ArrayExt.randomItem(isNear ? near : far) ?? '', isNear };
  }

  protected override onHide() {
    super.onHide();
    this.stop();
  }
}
