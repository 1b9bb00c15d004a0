/*
 * Shows buffs on the fighters at set moments of a fight and takes lost ones away. Each step reads
 * its part of the battle report through `this.data`; additions go to `addIconToListFromBuffData`,
 * whose callback passes the fight on, while removals are made in line. A missing round, turn or
 * blow yields no list and does not throw.
 */
import type { BaseFlowHandler } from '../../../app';
import { Config } from '../../../config';
import { log } from '../../../engine';
import { addIconToListFromBuffData, removeBuffs } from '../core/buffs';
import { awaitFall } from '../core/defeat';
import { FightHandler } from '../core/FightHandler';

export class Hd_addPreBattleBuffs extends FightHandler {
  static override readonly HName = '战斗前buff添加';
  outComplete?: BaseFlowHandler;

  override run() {
    addIconToListFromBuffData(this.data.fightData?.buffs, () => this.passTo(this.outComplete));
  }
}

export class Hd_addPreRoundBuffs extends FightHandler {
  static override readonly HName = '回合前buff添加';
  outComplete?: BaseFlowHandler;
  outNoTurn?: BaseFlowHandler;

  override run() {
    const round = this.data.getCurRoundData();
    addIconToListFromBuffData(round?.buffs, () => {
      if (round?.turns?.length) return this.passTo(this.outComplete);
      const end = () => this.passTo(this.outNoTurn);
      // A false answer means that `awaitFall` has not taken the callback, so `end` must be called
      // here or the fight would stop.
      if (!awaitFall(end)) end();
    });
  }
}

/** Takes away what the actor has got rid of. */
export class Hd_updateLeftBuffs extends FightHandler {
  static override readonly HName = '刷新剩余buff';
  outComplete?: BaseFlowHandler;

  override run() {
    const { actorId, leftBuffs = [] } = this.data.getCurTurnData() ?? {};
    // The test picks what goes, not what stays: with [3, 5] left, 4 is removed and 5 is kept. A
    // turn without `leftBuffs` counts as an empty list, so nothing is kept.
    if (actorId) removeBuffs(actorId, (buffId) => !leftBuffs.includes(buffId));
    else log.error('刷新剩余buff：actorId为空，无法刷新buff');
    this.passTo(this.outComplete);
  }
}

export class Hd_addPreTurnBuffs extends FightHandler {
  static override readonly HName = '出手前buff添加';
  outComplete?: BaseFlowHandler;

  override run() {
    addIconToListFromBuffData(this.data.getCurTurnData()?.preBuffs, () => this.passTo(this.outComplete));
  }
}

export class Hd_addPreSkillBuffs extends FightHandler {
  static override readonly HName = '技能前buff';
  outComplete?: BaseFlowHandler;

  override run() {
    this.data.curEffectIdx = 0;
    const { preBuffs } = this.data.getCurSkillData() ?? {};
    // An unknown id is only logged; the list is still handed on whole.
    for (const { buffId = 0 } of preBuffs ?? [])
      if (!Config.getKungFuBuff(buffId)) log.error('【buff】不存在的buff:', buffId);
    addIconToListFromBuffData(preBuffs, () => this.passTo(this.outComplete));
  }
}

/** First what the blow has taken away, then what it leaves behind. */
export class Hd_addPostSkillBuffs extends FightHandler {
  static override readonly HName = '技能后buff添加';
  outComplete?: BaseFlowHandler;

  override run() {
    const { disperseBuffs: [gone] = [], postBuffs } = this.data.getCurSkillData() ?? {};
    if (gone) removeBuffs(gone.key, (buffId) => buffId === gone.val);
    addIconToListFromBuffData(postBuffs, () => this.passTo(this.outComplete));
  }
}
