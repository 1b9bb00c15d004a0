import type { BaseFlowHandler } from '../../../app';
import { LongTools } from '../../../app';
import { ease, log } from '../../../engine';
import type { SkillEffectDTO } from '../../../proto';
import { FightHandler } from '../core/FightHandler';
import { anyOf, FightRunnerRoleAction } from '../core/FightRunnerRoleAction';

/** Ms between a shield that breaks and the blow that comes through. */
const apart = 100;

const isShield = (effect?: SkillEffectDTO) => effect?.hpVal?.type === 'p_Shield';

/** Steps in which the effects of a blow land one by one. */
abstract class Hd_Blow extends FightHandler {
  outComplete?: BaseFlowHandler;
  outJudge?: BaseFlowHandler;

  /** What the blow does: it goes through shields until something else is hit. */
  protected land(done: () => void) {
    const { data } = this;
    const { battle } = data;
    const effects = data.getCurSkillData()?.effects ?? [];
    const first = data.curEffectIdx;
    const judge = (i: number) => {
      data.curEffectIdx = i;
      this.passTo(this.outJudge);
      if (isShield(effects[i])) data.curEffectIdx = i + 1;
      if (isShield(effects[i]) && i + 1 < effects.length) battle.after(apart, () => judge(i + 1));
      else done();
    };
    if (first) battle.after(apart * first, () => judge(first));
    else judge(first);
  }

  /** Plays one clip of the actor; `done` follows when it has ended and the blow has landed. */
  protected strike(play: (ended: () => void) => void, done: () => void) {
    const { data } = this;
    const { ani } = data.getCurTurnRole()!;
    const event = ani.resConf!.e_atkToHit;
    let waits = 2;
    const ready = () => --waits || done();
    let isOpen = true;
    const land = () => {
      if (isOpen) this.land(ready);
      isOpen = false;
    };
    ani.addEventListener(event, data.battle.live(land));
    play(() => {
      ani.removeEventListener(event);
      // A clip that does not tell when it hits has hit by now.
      land();
      ready();
    });
  }

  /** The eye goes with the actor. */
  protected focus() {
    const { data } = this;
    data.panel.c_fightSceneState.page = data.getCurTurnRole()!.isLeft ? 'right' : 'left';
  }
}

/** Each blow that is more than a broken shield has a clip of its own. */
export class Hd_playAtkAni extends Hd_Blow {
  static override readonly HName = '播放攻击动画';

  override run() {
    this.data.curEffectIdx = 0;
    if (this.data.getCurSkillEffect()) return this.next();
    log.error('普通攻击没有攻击效果！！！');
    this.passTo(this.outComplete);
  }

  private next() {
    const { data } = this;
    const actor = data.getCurTurnRole()!;
    const clip = anyOf(actor.ani.resConf!.f_atk);
    this.strike(
      (ended) => FightRunnerRoleAction.play(actor, clip, ended),
      () => {
        data.curEffectIdx++;
        if (data.getCurSkillEffect()) this.next();
        else this.passTo(this.outComplete);
      },
    );
  }
}

/** Who has just dodged comes back with a blow, and drives the other one before him. */
export class Hd_playAtkPreMiss extends Hd_Blow {
  static override readonly HName = '播放闪避攻击动画';

  override run() {
    const { data } = this;
    const actor = data.getCurTurnRole()!;
    const clip = anyOf(actor.ani.resConf!.f_atk_miss);
    this.focus();
    FightRunnerRoleAction.moveToDefPos(data.getCurTurnOtherRole()!);
    this.strike(
      (ended) => FightRunnerRoleAction.step(actor, clip, actor.atkPosX, ended, ease.sineInOut),
      () => this.passTo(this.outComplete),
    );
  }
}

/** Steps in which the blow meets a guard. */
abstract class Hd_ParriedBlow extends Hd_Blow {
  /** One effect is seen when the weapons meet: the one that comes through the shield, which breaks without a word. */
  protected override land(done: () => void) {
    const { data } = this;
    const effects = data.getCurSkillData()?.effects ?? [];
    while (data.curEffectIdx + 1 < effects.length && isShield(effects[data.curEffectIdx])) {
      const { hpVal, actorId } = effects[data.curEffectIdx++];
      data.updateHuDun(LongTools.toNumber(hpVal!.finalVal), actorId);
    }
    this.passTo(this.outJudge);
    done();
  }
}

export class Hd_playAtkBeDefAni extends Hd_ParriedBlow {
  static override readonly HName = '播放攻击被格挡动画';

  override run() {
    const { data } = this;
    const actor = data.getCurTurnRole()!;
    this.strike(
      (ended) => FightRunnerRoleAction.play(actor, actor.ani.resConf!.f_beDef, ended),
      () => this.passTo(this.outComplete),
    );
    FightRunnerRoleAction.parry(data.getCurTurnOtherRole()!);
  }
}

export class Hd_playAtkBeDefAniMiss extends Hd_ParriedBlow {
  static override readonly HName = '播放闪避后攻击被格挡（第一次攻击被反击）';

  override run() {
    const { data } = this;
    const actor = data.getCurTurnRole()!;
    const target = data.getCurTurnOtherRole()!;
    this.focus();
    const { f_beDef, f_beDef_miss, e_atkToHit } = actor.ani.resConf!;
    const secondsToHit = (clip: string) =>
      actor.ani.skeleton.data?.clip(clip)?.events.find(({ name }) => name === e_atkToHit)?.time ?? 0;
    this.strike(
      (ended) => FightRunnerRoleAction.step(actor, f_beDef_miss, actor.atkPosX, ended, ease.sineInOut),
      () => this.passTo(this.outComplete),
    );
    // The guard begins as long before the blow as where both begin together: so the weapons meet.
    let waits = 2;
    const guard = () => --waits || FightRunnerRoleAction.parry(target);
    FightRunnerRoleAction.moveToDefPos(target, guard);
    data.battle.after(((secondsToHit(f_beDef_miss) - secondsToHit(f_beDef)) / data.speed) * 1000, guard);
  }
}

/** Who has parried strikes back, unless he is parried in turn. */
export class Hd_showDefAtkAni extends FightHandler {
  static override readonly HName = '反击';
  outComplete?: BaseFlowHandler;
  outJudge?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const actor = data.getCurTurnRole()!;
    const target = data.getCurTurnOtherRole()!;
    const { f_beDef, f_defAtk, f_hit, e_atkToHit } = actor.ani.resConf!;
    data.curEffectIdx = 0;
    if (data.getNextTurnData()?.fightBack) {
      FightRunnerRoleAction.play(actor, f_beDef, () => this.passTo(this.outComplete));
      return FightRunnerRoleAction.parry(target);
    }
    const step = (actor.ani.getAniDuration(f_hit[0]) / data.speed) * 1000;
    let isOpen = true;
    const land = () => {
      if (isOpen) this.judge(0, step);
      isOpen = false;
    };
    actor.ani.addEventListener(e_atkToHit, data.battle.live(land));
    actor.ui.comHeadTxt.component.show('Fx_buff_fanji');
    FightRunnerRoleAction.play(actor, f_defAtk, land);
    FightRunnerRoleAction.play(target, target.ani.resConf!.f_beDef);
  }

  private judge(index: number, step: number) {
    const { data } = this;
    if (index >= (data.getCurSkillData()?.effects?.length ?? 0)) return this.passTo(this.outComplete);
    data.curEffectIdx = index;
    this.passTo(this.outJudge);
    data.battle.after(step, () => this.judge(index + 1, step));
  }
}
