/*
 * Gets the two fighters to where the coming blow needs them. Movements run side by side through
 * `together`, and the exit is passed when the last of them has reported back. Who is already in
 * place is left out, so that a step with nothing to move passes on at once.
 */
import type { BaseFlowHandler } from '../../../app';
import { random } from '../../../engine';
import { FightHandler } from '../core/FightHandler';
import { FightRunnerRoleAction } from '../core/FightRunnerRoleAction';

/**
 * A movement must call `done` exactly once: a second call would be counted as another movement's
 * end.
 */
type Step = (done: () => void) => void;

/** All of them at the same time; `done` follows the last one, at once if there is none. */
function together(steps: readonly (Step | false)[], done: () => void) {
  const taken = steps.filter((step) => step !== false);
  // Counted before the first step starts, since a step may report back at once. Two steps bring it
  // from 2 to 1 to 0, and only 0 calls `done`.
  let left = taken.length;
  if (!left) return done();
  for (const step of taken) step(() => --left || done());
}

export class Hd_atkStart extends FightHandler {
  static override readonly HName = '技能开始';
  outComplete?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const { skeleton, resConf } = data.getCurTurnRole()!.ani;
    data.curSkillIdx = 0;
    const go = () => this.passTo(this.outComplete);
    // Who has leapt out of the way lands first.
    if (skeleton.animation !== resConf!.f_miss_back || !skeleton.timeLeft) return go();
    // `timeLeft` is in seconds and the timer takes milliseconds: 0.25 left waits 250.
    data.battle.after(skeleton.timeLeft * 1000, go);
  }
}

/** Brings the two within reach of each other. */
export class Hd_handPosAtk extends FightHandler {
  static override readonly HName = '普通攻击前位置处理';
  outComplete?: BaseFlowHandler;

  override run() {
    const roles = [this.data.getCurTurnRole()!, this.data.getCurTurnOtherRole()!];
    // From afar both must first arrive in the middle; only then are the flags for the last stretch
    // read.
    if (!FightRunnerRoleAction.isFar) return this.closeIn();
    together(
      roles.map((role) => (done) => FightRunnerRoleAction.moveToMidPos(role, done)),
      () => this.closeIn(),
    );
  }

  private closeIn() {
    const { data } = this;
    const actor = data.getCurTurnRole()!;
    const target = data.getCurTurnOtherRole()!;
    data.panel.c_fightSceneState.page = actor.isLeft ? 'right' : 'left';
    // One index serves both fighters, so that attack and defence movements belong together. With 3
    // entries a random 0.7 gives 2.
    const index = Math.floor(random() * actor.ani.resConf!.f_m_cd_atk.length);
    together(
      [
        !actor.isInAtkPos && ((done) => FightRunnerRoleAction.fightMoveToAtkPos(actor, index, done)),
        !target.isInDefPos && ((done) => FightRunnerRoleAction.fightMoveToDefPos(target, index, done)),
      ],
      () => this.passTo(this.outComplete),
    );
  }
}

/** An art needs room. */
export class Hd_handPosSkill extends FightHandler {
  static override readonly HName = '技能前的位置处理';
  outComplete?: BaseFlowHandler;

  override run() {
    const actor = this.data.getCurTurnRole()!;
    const target = this.data.getCurTurnOtherRole()!;
    const isPushed = target.isInAtkPos;
    // A target in attack or defence position sends the actor to the skill position; otherwise the
    // actor takes the defence position.
    const goesFar = isPushed || target.isInDefPos;
    const isThere = goesFar ? actor.isInSkillPos : actor.isInDefPos;
    // The chosen function is later called without its class, so neither of the two may rely on
    // `this`.
    const go = goesFar ? FightRunnerRoleAction.moveToSkillPos : FightRunnerRoleAction.moveToDefPos;
    together(
      [
        isPushed && ((done) => FightRunnerRoleAction.moveToDefPos(target, done)),
        !isThere && ((done) => go(actor, done)),
      ],
      () => this.passTo(this.outComplete),
    );
  }
}
