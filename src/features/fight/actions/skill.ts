import type { BaseFlowHandler } from '../../../app';
import { Config, type KungFuRow } from '../../../config';
import { log, random, tween } from '../../../engine';
import { type PlayEnd, playOnce } from '../../../kit';
import type { SkillDTO } from '../../../proto';
import type { UI_ComSpineFrame } from '../../../ui/views/Common';
import { FightHandler } from '../core/FightHandler';
import { anyOf, FightRunnerRoleAction } from '../core/FightRunnerRoleAction';
import { shareOut } from '../core/strokes';
import type { SkillAni } from '../FightRunnerData';
import { ComFightRole } from '../stage/ComFightRole';

/** Ms between blows that fall with the same stroke. */
const apart = 100;
/** Seconds in which the picture of an art fades when it is over. */
const fading = 0.15;
/** So far, in its own units, flies meanwhile what was thrown at one who has dodged it. */
const past = 400;

/** Casts an art: its picture tells when it hits, and when it is over. */
export class Hd_playSkillAni extends FightHandler {
  static override readonly HName = '播放技能动作';
  outEnd?: BaseFlowHandler;
  outJudge?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const skillId = data.getCurSkillData()!.skillId!;
    const art = Config.getKungFu(skillId);
    const actor = data.getCurTurnRole()!;
    const target = data.getCurTurnOtherRole()!;
    const { clip, isNear } = clipFor(actor, skillId, art);
    const { rank = 0, lv = 0 } = this.skillOf(skillId) ?? {};
    const { data: picture, ani = '', ani2 } = this.variantFor(skillId, target.ani.weaponType)?.atk ?? {};
    const isStrong = !!ani2 && lv >= (Config.getKungFuConfidential(skillId)?.swordQi ?? Number.POSITIVE_INFINITY);

    const frame = actor.getSkillAniPlayer();
    frame.component.setData(picture);
    this.follow(
      frame,
      isStrong ? ani2 : ani,
      isNear,
      () => FightRunnerRoleAction.play(actor, `${clip}_out`),
      (fliesPast) => this.end(frame, isNear, fliesPast),
    );
    this.announce(art, rank);
    this.shatterScene(actor);
    FightRunnerRoleAction.play(actor, clip);
    data.panel.c_fightSceneState_to_skill();
    FightRunnerRoleAction.play(target, target.ani.resConf!.f_beSkillPre);
  }

  /**
   * Plays the picture of the art: it tells when the actor lets go (`release`), each stroke, and when it is over. With each
   * stroke its share of the blows falls.
   * What is dodged breaks off with the first one, and flies past when it came from afar: further strokes would go through
   * one who is out of their way.
   */
  private follow(
    frame: UI_ComSpineFrame,
    clip: string,
    isNear: boolean,
    release: () => void,
    done: (fliesPast: boolean) => void,
  ) {
    const { data } = this;
    const { battle, speed } = data;
    const { component } = frame;
    const { s_e_skill, s_e_hit } = data.getCurTurnRole()!.ani.resConf!;
    const { events = [] } = component.skeleton.data?.clip(clip) ?? {};
    const strokes = events.filter(({ name }) => name === s_e_hit[0]).length;
    const blow = data.getCurSkillData()!;
    // The report takes the form in which it is seen.
    blow.effects = [...shareOut(blow.effects ?? [], strokes, data)];
    const count = blow.effects.length;
    const isMissed = count > 0 && blow.effects.every(({ dodge }) => dodge);
    const fliesPast = isMissed && !isNear;
    data.curEffectIdx = -1;
    let struck = 0;
    let isFalling = false;
    let isOver = false;
    const next = () => {
      const due = isOver ? count : Math.ceil((count * struck) / strokes);
      isFalling = data.curEffectIdx + 1 < due;
      if (isFalling) {
        data.curEffectIdx++;
        this.passTo(this.outJudge);
        battle.after(fliesPast ? 0 : apart / speed, next);
      } else if (isOver) {
        component.removeAllEventListener();
        done(fliesPast);
      }
    };
    const hit = () => {
      struck++;
      isOver ||= isMissed;
      if (!isFalling) next();
    };
    const over = () => {
      if (isOver) return;
      isOver = true;
      if (!isFalling) next();
    };
    component.addEventListener(s_e_skill, battle.live(release));
    for (const [i, event] of s_e_hit.entries()) component.addEventListener(event, battle.live(i ? over : hit), false);
    playOnce(frame, clip, battle.live(over), { timeScale: speed });
  }

  /** The picture fades, and who has cast comes back to his guard. */
  private end(frame: UI_ComSpineFrame, isNear: boolean, fliesPast: boolean) {
    const { data } = this;
    const { battle, speed } = data;
    const actor = data.getCurTurnRole()!;
    const done = () => this.passTo(this.outEnd);
    const x = frame.x + (fliesPast ? past * frame.scaleX : 0);
    tween(frame)
      .to(fading / speed, { alpha: 0, x })
      .call(() => ComFightRole.releaseAniPlayer(frame))
      .start();
    if (isNear) FightRunnerRoleAction.play(actor, actor.ani.resConf!.f_skill_near_end, done);
    // Both are still in the midst of their movements.
    else if (fliesPast) battle.after(actor.ani.skeleton.timeLeft * 1000, done);
    else done();
  }

  /** Once in a battle an art may tear up what lies behind the fighters. */
  private shatterScene(actor: ComFightRole) {
    const { data } = this;
    if (data.midSceneBreaked || random() < 0.5) return;
    const shatter = () => {
      data.panel.comFightScene.comRoleFight.comBg02.component.playInChan(1, 'kph_hit', false, data.speed);
      data.midSceneBreaked = true;
    };
    actor.ani.addEventListener('kph_hit', data.battle.live(shatter));
  }

  private skillOf(skillId: number): SkillDTO | undefined {
    const { attacker, defender } = this.data.fightData!;
    const { skills } = (this.data.getCurTurnRole()!.isLeft ? attacker : defender) ?? {};
    const skill = skills?.find(({ tplId }) => tplId === skillId);
    if (!skill) log.error('战报中没有技能数据', skillId);
    return skill;
  }

  /** Casts of one art take turns in how they look. */
  private variantFor(skillId: number, weapon: string): SkillAni | undefined {
    const { skillIdWeaponTypeAniDataMap: map } = this.data;
    let looks = map.get(`${skillId}_${weapon}`);
    if (!looks?.list.length) {
      log.error('没有找到技能动画使用默认', `${skillId}_${weapon}`);
      looks = map.get(`${skillId}_0`);
    }
    if (looks?.list.length) return looks.list[looks.useIdx++ % looks.list.length];
    log.error('没有找到默认技能动画');
  }

  /** The name of the art, and how far the actor has come in it. */
  private announce(art: KungFuRow | null, rank: number) {
    const { panel, speed } = this.data;
    const { comSkillName } = panel;
    comSkillName.visible = true;
    comSkillName.component.playInChan(1, `chong0${rank}`, false, speed);
    // The next art may be announced before this one has faded.
    const fade = (how: PlayEnd) => {
      if (how === 'end') comSkillName.visible = false;
    };
    playOnce(comSkillName, `${art?.skillId1}`, fade, { timeScale: speed });
  }
}

/** Some figures have a movement of their own for an art. */
function clipFor({ ani }: ComFightRole, skillId: number, art: KungFuRow | null) {
  const { f_spSkill, f_skill, f_skill_near, f_uniSkill, f_uniSkill_near } = ani.resConf!;
  const [, own] = f_spSkill.find(([skill]) => skill === `${skillId}`) ?? [];
  if (own) return { clip: own, isNear: false };
  const isNear = art?.disType === 1;
  const [far, near] = art?.type === 1 ? [f_skill, f_skill_near] : [f_uniSkill, f_uniSkill_near];
  return { clip: anyOf(isNear ? near : far), isNear };
}
