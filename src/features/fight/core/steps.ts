/*
 * Moves a battle through its rounds, turns and skills by three indexes, counted from 0, in the
 * shared battle data. The starting steps reset the index one level below; the steps named Next
 * raise their own index, look whether the report has an entry there, and choose the exit
 * accordingly.
 */
import type { BaseFlowHandler } from '../../../app';
import { log } from '../../../engine';
import { FightHandler } from './FightHandler';

/** Rounds that every battle has at most. */
const mostRounds = 15;
/** Seconds in which one movement of a fighter runs into the next. */
const blend = 0.1;

export class Hd_roundStart extends FightHandler {
  static override readonly HName = '回合开始';
  outComplete?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const { tfInfo, tfRound, c_skipFightTipShow } = data.panel;
    // The index counts from 0, so that index 0 shows as round 1 of 15.
    const round = data.curRoundIdx + 1;
    tfInfo.text = '';
    data.startTimeOutShowRst();
    tfRound.setVars(round, mostRounds);
    // Hd_NextTurn only counts up, so without this reset a second round would start where the first
    // one ended.
    data.curTurnIdx = 0;
    // Before the first round they come out of nowhere.
    for (const role of [data.leftRole, data.rightRole]) if (role) role.ani.skeleton.blend = blend;
    c_skipFightTipShow.page = round >= data.getSkipFightNeedRound() ? 'yes' : 'no';
    this.passTo(this.outComplete);
  }
}

export class Hd_turnStart extends FightHandler {
  static override readonly HName = '出手开始';
  outComplete?: BaseFlowHandler;

  override run() {
    const { data } = this;
    data.startTimeOutShowRst();
    data.curSkillIdx = 0;
    // Who acts stands in front.
    const actor = data.getCurTurnRole()!.ui;
    const other = data.getCurTurnOtherRole()!.ui;
    const layer = actor.parent!;
    const front = layer.indexOf(other);
    // With the actor at index 0 and the other one at 1, the actor moves to 1; one who is in front
    // already stays there.
    if (layer.indexOf(actor) < front) layer.setIndex(actor, front);
    this.passTo(this.outComplete);
  }
}

export class Hd_NextSkill extends FightHandler {
  static override readonly HName = '下一个技能';
  outHave?: BaseFlowHandler;
  outNo?: BaseFlowHandler;

  override run() {
    this.data.curSkillIdx++;
    this.passTo(this.data.getCurSkillData() ? this.outHave : this.outNo);
  }
}

export class Hd_NextTurn extends FightHandler {
  static override readonly HName = '下一个出手';
  outHave?: BaseFlowHandler;
  outNo?: BaseFlowHandler;

  override run() {
    this.data.curTurnIdx++;
    this.passTo(this.data.getCurTurnData() ? this.outHave : this.outNo);
  }
}

export class Hd_NextRound extends FightHandler {
  static override readonly HName = '下一回合';
  outHave?: BaseFlowHandler;
  outNo?: BaseFlowHandler;

  override run() {
    const { data } = this;
    data.curRoundIdx++;
    // Logged after the raise, so the first number counts the rounds that are over: 1 after the
    // first.
    log.info('回合结束：', data.curRoundIdx, data.fightData?.rounds?.length);
    this.passTo(data.getCurRoundData() ? this.outHave : this.outNo);
  }
}
