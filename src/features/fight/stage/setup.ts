import type { BaseFlowHandler } from '../../../app';
import { FightHandler } from '../core/FightHandler';

export class Hd_fightInitUi extends FightHandler {
  static override readonly HName = '战斗初始化UI';
  outComplete?: BaseFlowHandler;
  override run() {
    this.passTo(this.outComplete);
  }
}
export class Hd_fightInit extends FightHandler {
  static override readonly HName = '战斗初始化';
  outComplete?: BaseFlowHandler;
  override run() {
    this.passTo(this.outComplete);
  }
}
export class Hd_FightStartHander extends FightHandler {
  static override readonly HName = '战斗开始额外处理';
  outComplete?: BaseFlowHandler;
  override run() {
    this.passTo(this.outComplete);
  }
}
export class Hd_initFightSkill extends FightHandler {
  static override readonly HName = '初始技能';
  outComplete?: BaseFlowHandler;
  override run() {
    this.passTo(this.outComplete);
  }
}
