/*
 * Shows what an effect does to a fighter: hit, dodge, death, stun, and the change of health or
 * shield. The reactions share a base class that sets their pace, the weight of the impact and the
 * flash on the figure. They pass on from the callback of their movement, while the impact and
 * flash run beside it. The step that shows the numbers also brings health and shield in
 * `this.data` up to date.
 */
import type { BaseFlowHandler } from '../../../app';
import { LongTools } from '../../../app';
import { ease, log, tween } from '../../../engine';
import { playOnce } from '../../../kit';
import { bondOf } from '../core/bonds';
import { dropBrokenShield } from '../core/buffs';
import { fall } from '../core/defeat';
import { FightHandler } from '../core/FightHandler';
import { FightRunnerRoleAction } from '../core/FightRunnerRoleAction';
import { FightRunnerState } from '../core/FightRunnerState';
import { strikeHome } from '../core/impact';
import { tellBlow, tellOf } from '../core/words';
import { ComFightRole } from '../stage/ComFightRole';

/** What befalls a fighter. Nobody waits for it: the actor's own movement tells when the blow is over. */
abstract class Hd_Reaction extends FightHandler {
  outComplete?: BaseFlowHandler;

  /** Where many blows fall, each is taken more quickly. */
  protected get reactionSpeed() {
    const { speed } = this.data;
    // Each effect beyond the first adds 0.1: at speed 1, five effects give 1.4, while one or none
    // leave it at 1.
    return speed + 0.1 * Math.max(0, (this.data.getCurSkillData()?.effects?.length ?? 0) - 1);
  }

  protected play(role: ComFightRole, clip: string, speed = this.reactionSpeed) {
    FightRunnerRoleAction.play(role, clip, () => this.passTo(this.outComplete), speed);
  }

  /**
   * Blows that take a third of all health are the heaviest; of many each is lighter. A parried one has been heard when the
   * weapons met.
   */
  protected strikeHome() {
    const { data } = this;
    if (data.isParried) return;
    const { hpVal, huixin, actorId } = data.getCurSkillEffect() ?? {};
    // The `actorId` of an effect is the fighter it befalls, not the one whose turn it is, so this
    // is the health of the one struck.
    const max = data.isLeft(actorId) ? data.leftHpMax : data.rightHpMax;
    const share = Math.abs(LongTools.toNumber(hpVal?.val)) / (max || 1);
    // A loss of 300 out of 1000 gives 0.15 + 0.75 = 0.9; a critical one would reach 1.2 and is
    // held at 1. A blow without a value still weighs 0.15. The `|| 1` above keeps an unknown
    // maximum from dividing by zero.
    strikeHome(Math.min(1, 0.15 + 2.5 * share + (huixin ? 0.3 : 0)));
  }

  /** Where the blow lands: claws leave another mark than swords. */
  protected flash(role: ComFightRole) {
    const { leftBeAtkAniRes, rightBeAtkAniRes, speed } = this.data;
    const { data, ani } = role.isLeft ? leftBeAtkAniRes : rightBeAtkAniRes;
    const frame = role.getBeAtkEffectPlayer();
    // The player is borrowed: it gets its data before the clip is started, and is given back when
    // `playOnce` reports.
    frame.component.setData(data);
    playOnce(frame, ani, () => ComFightRole.releaseAniPlayer(frame), { timeScale: speed });
  }
}

export class Hd_startSkillEffect extends FightHandler {
  static override readonly HName = '开始技能效果';
  outComplete?: BaseFlowHandler;
  outNoneEffect?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const blow = data.getCurSkillData();
    if (!blow?.effects?.length) return this.passTo(this.outNoneEffect);
    const { actorId, hpVal } = data.getCurSkillEffect() ?? {};
    // A blow with several effects comes through here for each of them, but is told only with the
    // first.
    if (data.curEffectIdx <= 0) tellBlow();
    // Only a plain blow that takes health moves the view here; for an art the page is set when it
    // is cast.
    if (!blow.skillId && hpVal?.type === 'P_Hp' && LongTools.toNumber(hpVal.val) < 0) {
      const role = data.getRoleById(actorId)!;
      // In attack position a fighter counts as standing on the other side: the left one there
      // gives false and is focused on the right, the right one gives true and is focused on the
      // left.
      const toLeft = role.isLeft !== role.isInAtkPos;
      data.panel.c_fightSceneState.page = toLeft ? 'behitFocusLeft' : 'behitFocusRight';
    }
    this.passTo(this.outComplete);
  }
}

/**
 * A parried blow starts no clip, so `outComplete` is not passed then.
 */
export class Hd_playHitAni extends Hd_Reaction {
  static override readonly HName = '播放受击动画';

  override run() {
    const { data } = this;
    const { skillId, effects = [] } = data.getCurSkillData()!;
    const target = data.getCurTurnOtherRole()!;
    const { f_hit } = target.ani.resConf!;
    // The second clip is kept for the last effect of an art: of three effects, index 2 plays
    // `f_hit[1]` and the others `f_hit[0]`. Figures with a single clip use that one throughout.
    const isLast = !!skillId && f_hit.length > 1 && data.curEffectIdx === effects.length - 1;
    log.info(skillId ? '===技能受击===' : '===普攻受击===');
    // Who parries stays in his guard.
    if (!data.isParried) this.play(target, f_hit[isLast ? 1 : 0]);
    this.strikeHome();
    // A counterblow leaves no flash on the one it hits.
    if (!data.getCurTurnData()!.fightBack) this.flash(target);
  }
}

export class Hd_playDodgeAni extends Hd_Reaction {
  static override readonly HName = '播放闪避动画';

  override run() {
    // Here the effect names the one who dodges, who need not be the actor of the turn.
    const role = this.data.getRoleById(this.data.getCurSkillEffect()?.actorId)!;
    const { f_miss, f_miss_atk } = role.ani.resConf!;
    const { isNextAtk, isNextSkill } = FightRunnerState;
    // Who has room for his art already only gets out of the way.
    if (!isNextAtk && isNextSkill && !role.isInSkillPos)
      return FightRunnerRoleAction.backToSkillPos(role, () => this.passTo(this.outComplete));
    // The choice looks ahead: if his own plain attack is next, he dodges with the clip that leads
    // into it.
    this.play(role, isNextAtk ? f_miss_atk : f_miss);
    role.playMiss();
  }
}

export class Hd_playDeadAni extends Hd_Reaction {
  static override readonly HName = '播放死亡动画';

  override run() {
    const { data } = this;
    const role = data.getRoleById(data.getCurSkillEffect()?.actorId)!;
    fall(role, () => this.passTo(this.outComplete));
    this.flash(role);
    // Death has full weight, however small the last loss was.
    strikeHome(1);
  }
}

export class Hd_PlayVertigo extends Hd_Reaction {
  static override readonly HName = '播放被击晕动作';

  override run() {
    const target = this.data.getCurTurnOtherRole()!;
    const { f_vertigo } = target.ani.resConf!;
    if (target.isInAtkPos && FightRunnerState.isNextSkill) {
      // A fifth of the clip, as 2 seconds at speed 1 give 0.4. The slide runs beside the clip
      // started below.
      const seconds = (0.2 * target.ani.getAniDuration(f_vertigo)) / this.data.speed;
      tween(target.ui).to(seconds, { x: target.skillPosX }, ease.sineInOut).start();
    }
    this.play(target, f_vertigo);
    this.strikeHome();
    // The text follows the buff that binds him; the fixed name stands in where `bondOf` finds
    // none.
    target.ui.comHeadTxt.component.show(bondOf(this.data.getCurSkillData()?.postBuffs) ?? 'Fx_buff_237xuanyun');
    this.flash(target);
  }
}

export class Hd_playValueChangeAni extends FightHandler {
  static override readonly HName = '播放数值变化';

  override run() {
    const { data } = this;
    const { hpVal, actorId, huixin } = data.getCurSkillEffect() ?? {};
    if (data.isGuide || !hpVal) return;
    const [value, final, shield] = [hpVal.val, hpVal.finalVal, hpVal.finalVal2].map(LongTools.toNumber);
    // A shield change carries the new shield in `finalVal`; a health change carries health there
    // and the shield in `finalVal2`.
    if (hpVal.type === 'p_Shield') data.updateHuDun(final, actorId);
    if (hpVal.type === 'P_Hp') data.updateHpNow(final, shield, actorId);
    // Stands before the return below, so that losses of shield and of health both come through
    // here.
    if (value < 0) dropBrokenShield(actorId);
    if (hpVal.type === 'p_Shield') return;
    const role = data.getRoleById(actorId)!;
    // A change of 0 is shown as a gain.
    if (value >= 0) data.playFlyTfAdd(value, role);
    else if (huixin) data.playFlyTfCutCrit(value, role);
    else data.playFlyTfCut(value, role);
  }
}

/** The actor only comes to himself. */
export class Hd_ShowAweak extends FightHandler {
  static override readonly HName = '显示解晕';
  outComplete?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const { ani } = data.getCurTurnRole()!;
    tellOf(data.getCurTurnActorId(), '动弹不得');
    ani.play(ani.resConf!.f_idle, true, data.speed);
    // The idle clip loops and has no end to wait for, so a timer passes on: 100 ms at speed 1, 50
    // at speed 2.
    data.battle.after(100 / data.speed, () => this.passTo(this.outComplete));
  }
}
