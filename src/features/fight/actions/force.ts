/*
 * Moves the gauges of the arts: one step up for each shown gauge, and back to 0 when a full one is
 * spent. Both steps work on the same state, the `bar` and `c_isFull` of the panel's gauges.
 * Neither waits for its animation before it passes on.
 */
import type { BaseFlowHandler } from '../../../app';
import { Config } from '../../../config';
import type { UI_ComSkillJueState } from '../../../ui/views/Fight';
import { FightHandler } from '../core/FightHandler';

/** What the gauges of the arts play: [it becomes full, it is full, it is spent]. */
const [becomes, stays, goes] = [0, 1, 2];

/** Each round all shown gauges gather strength. */
export class Hd_SkillPowAdd extends FightHandler {
  static override readonly HName = '技能能量添加';
  outComplete?: BaseFlowHandler;

  override run() {
    const { panel } = this.data;
    if (panel.c_leftHasSword_is_yes) this.add(panel.comSkillSwordProgressLeft);
    if (panel.c_leftHasJueji_is_yes) this.add(panel.comSkillJueProgressLeft);
    if (panel.c_rightHasSword_is_yes) this.add(panel.comSkillSwordProgressRight);
    if (panel.c_rightHasJueji_is_yes) this.add(panel.comSkillJueProgressRight);
    this.passTo(this.outComplete);
  }

  private add({ bar, listSplit, c_isFull, aniFull }: UI_ComSkillJueState) {
    const full = listSplit.numItems;
    bar.value++;
    c_isFull.page = bar.value >= full ? 'yes' : 'no';
    // Only the step that reaches the full count plays the change: with 4 parts, going from 3 to 4
    // plays `becomes` and then loops `stays`, while 5 would return here.
    if (bar.value !== full) return;
    const { component } = aniFull;
    component.playIdx(becomes, false, () => component.playIdx(stays, true), this.data.speed);
  }
}

export class Hd_SkillPowClear extends FightHandler {
  static override readonly HName = '技能能量清空';
  outComplete?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const actor = data.getCurTurnActorId();
    // Needs a current blow with a `skillId`. Type 1 spends the sword gauge, anything else the
    // other one.
    const isSword = Config.getKungFu(data.getCurSkillData()!.skillId!)?.type === 1;
    const { bar, c_isFull, aniFull } = isSword ? data.getSwordProgressById(actor) : data.getJuejiProgressById(actor);
    if (bar.value >= bar.max) bar.value = 0;
    // The page changes only after the `goes` clip has ended.
    const spent = () => {
      c_isFull.page = 'no';
    };
    aniFull.component.playIdx(goes, false, spent, data.speed);
    this.passTo(this.outComplete);
  }
}
