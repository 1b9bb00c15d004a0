import { ArrayExt } from '../../../app';
import { type Ease, ease, tween } from '../../../engine';
import { playOnce } from '../../../kit';
import { FightRunnerData } from '../FightRunnerData';
import type { ComFightRole } from '../stage/ComFightRole';
import { SpineConf } from './SpineConf';

/** One of the clips that a look has for something. */
export const anyOf = (clips: readonly string[] = []) => ArrayExt.randomItem(clips) ?? '';

/** How fighters move. What follows a clip comes in any case while the battle lasts, also when a figure lacks the clip. */
export class FightRunnerRoleAction {
  /** `done` waits for the end of the clip; another clip may have taken its place by then. */
  static play(role: ComFightRole, clip: string, done = () => {}, speed = FightRunnerData.instance.speed) {
    const { battle } = FightRunnerData.instance;
    playOnce(role.ui.comAni, clip, battle.live(done), { timeScale: speed });
  }

  /** Plays a clip in which the fighter travels; `done` waits for the clip, not for the way. */
  static step(role: ComFightRole, clip: string, x: number, done?: () => void, easing: Ease = ease.linear) {
    const { battle, speed } = FightRunnerData.instance;
    const move = role.ani.resConf!.e_move;
    let isWaiting = true;
    const travel = () => {
      if (isWaiting)
        tween(role.ui)
          .to(SpineConf.getAniEventDuration(clip, move) / speed, { x }, easing)
          .start();
      isWaiting = false;
    };
    role.ani.addEventListener(move, battle.live(travel));
    FightRunnerRoleAction.play(role, clip, () => {
      // Nobody stays behind because his clip does not tell when to go.
      if (role.ani.skeleton.animation === clip) travel();
      isWaiting = false;
      done?.();
    });
  }

  static parry(role: ComFightRole) {
    FightRunnerRoleAction.play(role, role.ani.resConf!.f_defDef);
    role.playZhaoJia();
  }

  static moveToMidPos(role: ComFightRole, done?: () => void) {
    FightRunnerRoleAction.step(role, anyOf(role.ani.resConf!.f_m_mid), role.midPosX, done);
  }

  /** @contract */
  static moveToAtkPos(role: ComFightRole, done?: () => void) {
    FightRunnerRoleAction.step(role, anyOf(role.ani.resConf!.f_m_mid), role.atkPosX, done);
  }

  static moveToDefPos(role: ComFightRole, done?: () => void) {
    const { f_m_mid, f_m_back } = role.ani.resConf!;
    FightRunnerRoleAction.step(role, anyOf(role.isInSkillPos ? f_m_mid : f_m_back), role.defPosX, done);
  }

  static moveToSkillPos(role: ComFightRole, done?: () => void) {
    FightRunnerRoleAction.step(role, anyOf(role.ani.resConf!.f_m_back), role.skillPosX, done);
  }

  /** Out of the way of a blow. */
  static backToSkillPos(role: ComFightRole, done?: () => void) {
    FightRunnerRoleAction.step(role, role.ani.resConf!.f_miss_back, role.skillPosX, done);
    role.playMiss();
  }

  /** Close combat: both take the step of the same number. */
  static fightMoveToAtkPos(role: ComFightRole, index: number, done?: () => void) {
    FightRunnerRoleAction.step(role, numbered(role.ani.resConf!.f_m_cd_atk, index), role.atkPosX, done);
  }

  static fightMoveToDefPos(role: ComFightRole, index: number, done?: () => void) {
    FightRunnerRoleAction.step(role, numbered(role.ani.resConf!.f_m_cd_def, index), role.defPosX, done);
  }

  /** The two have to meet before they can strike. @contract */
  static get isFar() {
    const data = FightRunnerData.instance;
    const [actor, other] = [data.getCurTurnRole(), data.getCurTurnOtherRole()];
    if (!actor || !other) return false;
    return (actor.isInDefPos && (other.isInDefPos || other.isInSkillPos)) || (actor.isInSkillPos && other.isInDefPos);
  }

  /** @contract */
  static get isNear() {
    return !FightRunnerRoleAction.isFar;
  }
}

/** Not every look has as many steps as the other one's. */
const numbered = (clips: readonly string[], index: number) => clips[index % clips.length] ?? '';
