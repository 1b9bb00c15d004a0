/*
 * Decides which way a fight goes on, from what the report says of the current turn, blow and
 * effect. Most steps leave by one exit alone. The two that have an `outNext` always pass to it and
 * may then pass to `outTrue` as well, so that a display runs beside the main line. What they read
 * depends on the current indices in `this.data`, which must be set before.
 */
import type { BaseFlowHandler } from '../../../app';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { ease, log, tween } from '../../../engine';
import { awaitFall, least } from '../core/defeat';
import { FightHandler } from '../core/FightHandler';
import { FightRunnerState } from '../core/FightRunnerState';

/** What kind of action comes now. */
export class Hd_judgeAtkType extends FightHandler {
  static override readonly HName = '判断战报类型';
  outNoSkill?: BaseFlowHandler;
  outNoEffects?: BaseFlowHandler;
  outDefAtk?: BaseFlowHandler;
  outAtk?: BaseFlowHandler;
  outAtkPreMiss?: BaseFlowHandler;
  outSkill?: BaseFlowHandler;

  override run() {
    const [what, exit] = this.judge();
    log.info(`===${what}===`);
    this.passTo(exit);
  }

  /**
   * The order of the tests matters. `fightBack` is asked before `skillId`, so a counterblow goes
   * to `outDefAtk` even if it is an art. Effects are asked for after arts, so an art without any
   * still goes to `outSkill`. A plain blow with one effect, `isPreMiss` set and the actor not yet
   * in attack position reaches the last line.
   */
  private judge(): [what: string, exit?: BaseFlowHandler] {
    const { data } = this;
    const blow = data.getCurSkillData();
    if (!blow) return ['无技能(解晕)', this.outNoSkill];
    if (data.getCurTurnData()!.fightBack) return ['反击(上次对方攻击被我格挡并进行反击)', this.outDefAtk];
    if (blow.skillId) return ['技能', this.outSkill];
    if (!blow.effects?.length) return ['无技能效果', this.outNoEffects];
    if (!FightRunnerState.isPreMiss) return ['待缠斗的普攻', this.outAtk];
    if (data.getCurTurnRole()!.isInAtkPos) return ['闪避后的普攻-已在攻击位', this.outAtk];
    return ['闪避后的普攻', this.outAtkPreMiss];
  }
}

/** Whether the other one parries and strikes back. */
export class Hd_judgeCurIsBeDef extends FightHandler {
  static override readonly HName = '判断该次是否被反击';
  outNo?: BaseFlowHandler;
  outYes?: BaseFlowHandler;

  override run() {
    const { curRoundIdx, curTurnIdx, curSkillIdx, curEffectIdx } = this.data;
    // A counterblow is a turn of its own in the report, so the answer lies in the next turn.
    // Without a next turn it is no.
    const isParried = !!this.data.getNextTurnData()?.fightBack;
    if (isParried) log.info('===被反击===', curRoundIdx, curTurnIdx, curSkillIdx, curEffectIdx);
    else log.info('===未被反击===');
    this.passTo(isParried ? this.outYes : this.outNo);
  }
}

export class Hd_JudgeIsRstAtk extends FightHandler {
  static override readonly HName = '判定是否最后一击';
  outTrue?: BaseFlowHandler;
  outFalse?: BaseFlowHandler;

  override run() {
    const { data } = this;
    // A turn with many arts takes its time.
    data.startTimeOutShowRst();
    this.passTo(data.isLastBlow ? this.outTrue : this.outFalse);
  }
}

export class Hd_judgeEffectType extends FightHandler {
  static override readonly HName = '判断效果分支';
  outDodge?: BaseFlowHandler;
  outHit?: BaseFlowHandler;

  override run() {
    const effect = this.data.getCurSkillEffect();
    // With no current effect, neither exit is chosen.
    this.passTo(effect && (effect.dodge ? this.outDodge : this.outHit));
  }
}

export class Hd_judgeIsDead extends FightHandler {
  static override readonly HName = '判断是否死亡';
  outTrue?: BaseFlowHandler;
  outFalse?: BaseFlowHandler;

  override run() {
    const { hpVal } = this.data.getCurSkillEffect() ?? {};
    // A change of the shield cannot kill, even if it ends at 0. Without `hpVal` the fighter lives
    // on.
    const isDead = hpVal && hpVal.type !== 'p_Shield' && LongTools.toNumber(hpVal.finalVal) < least;
    this.passTo(isDead ? this.outTrue : this.outFalse);
  }
}

export class Hd_judgeIsConfuse extends FightHandler {
  static override readonly HName = '判断是否击晕';
  outTrue?: BaseFlowHandler;
  outFalse?: BaseFlowHandler;

  override run() {
    const { data } = this;
    if (data.getCurSkillEffect()?.confuse) return this.passTo(this.outTrue);
    const { effects = [], postBuffs = [] } = data.getCurSkillData() ?? {};
    // What the whole blow leaves behind begins with its last stroke.
    const isLast = data.curEffectIdx >= effects.length - 1;
    // One buff whose row has `noAct` is enough; ids without a row are passed over.
    const isBound = isLast && postBuffs.some(({ buffId = 0 }) => Config.getKungFuBuff(buffId)?.noAct);
    if (!isBound) return this.passTo(this.outFalse);
    const target = data.getCurTurnOtherRole()!;
    if (target.isInAtkPos) {
      // The slide back takes a fifth of the clip: 1.5 seconds at speed 2 give 0.15. Nothing waits
      // for it, as the exit is passed at once.
      const seconds = (0.2 * target.ani.getAniDuration(target.ani.resConf!.f_vertigo)) / data.speed;
      tween(target.ui).to(seconds, { x: target.defPosX }, ease.sineInOut).start();
    }
    this.passTo(this.outTrue);
  }
}

/** A critical blow shows by its number. */
export class Hd_judgeIsHuixin extends FightHandler {
  static override readonly HName = '判断是否会心';
  outTrue?: BaseFlowHandler;
  outNext?: BaseFlowHandler;

  override run() {
    const effect = this.data.getCurSkillEffect();
    // The effect is read before this call, because the steps that follow may move the index on
    // before it returns.
    this.passTo(this.outNext);
    if (effect?.huixin) this.passTo(this.outTrue);
  }
}

export class Hd_judgeValueChange extends FightHandler {
  static override readonly HName = '判断数值是否变化';
  outTrue?: BaseFlowHandler;
  outNext?: BaseFlowHandler;

  override run() {
    const effect = this.data.getCurSkillEffect();
    this.passTo(this.outNext);
    // Holds for shield and health alike, and also for a change of 0, since only the presence of
    // `hpVal` is asked.
    if (effect?.hpVal) this.passTo(this.outTrue);
  }
}

export class Hd_judgeActorIsDead extends FightHandler {
  static override readonly HName = '判定行动者是否死亡';
  outTrue?: BaseFlowHandler;
  outFalse?: BaseFlowHandler;

  override run() {
    // If a fall is awaited, `outTrue` follows from the callback; otherwise the fight goes on at
    // once.
    if (!awaitFall(() => this.passTo(this.outTrue))) this.passTo(this.outFalse);
  }
}
