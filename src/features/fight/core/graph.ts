/*
 * Holds the whole course of a shown battle as a table of slots, and turns that table into handlers
 * that lead to each other. Setting up runs from h0 to h4, where both fighters enter; the
 * attacker's entrance leads by h6 and h35 to the first round at h7. Three loops then nest: h32
 * goes back to h84 for another skill, h41 to h8 for another turn, h40 to h7 for another round.
 * With no round left, h40 leads to h71. makeNodes has to run before joinNodes, which fills in the
 * exits.
 */
import { type BaseFlowHandler, type BaseFlowRunner, Hd_Start, Hd_To2, Hd_Trigger } from '../../../app';
import {
  Hd_playAtkAni,
  Hd_playAtkBeDefAni,
  Hd_playAtkBeDefAniMiss,
  Hd_playAtkPreMiss,
  Hd_showDefAtkAni,
} from '../actions/attack';
import {
  Hd_addPostSkillBuffs,
  Hd_addPreBattleBuffs,
  Hd_addPreRoundBuffs,
  Hd_addPreSkillBuffs,
  Hd_addPreTurnBuffs,
  Hd_updateLeftBuffs,
} from '../actions/buffs';
import { Hd_atkEnter, Hd_atkPlayIdle, Hd_defEnter, Hd_defPlayIdle } from '../actions/enter';
import { Hd_SkillPowAdd, Hd_SkillPowClear } from '../actions/force';
import {
  Hd_JudgeIsRstAtk,
  Hd_judgeActorIsDead,
  Hd_judgeAtkType,
  Hd_judgeCurIsBeDef,
  Hd_judgeEffectType,
  Hd_judgeIsConfuse,
  Hd_judgeIsDead,
  Hd_judgeIsHuixin,
  Hd_judgeValueChange,
} from '../actions/judge';
import { Hd_atkStart, Hd_handPosAtk, Hd_handPosSkill } from '../actions/place';
import {
  Hd_PlayVertigo,
  Hd_playDeadAni,
  Hd_playDodgeAni,
  Hd_playHitAni,
  Hd_playValueChangeAni,
  Hd_ShowAweak,
  Hd_startSkillEffect,
} from '../actions/react';
import { Hd_playSkillAni } from '../actions/skill';
import { Hd_FightStartHander, Hd_fightInit, Hd_fightInitUi, Hd_initFightSkill } from '../stage/setup';
import { Hd_showFightRst } from './Hd_showFightRst';
import { Hd_NextRound, Hd_NextSkill, Hd_NextTurn, Hd_roundStart, Hd_turnStart } from './steps';

/**
 * Names a place in the graph, not a kind of step: Hd_To2 stands at h4, h6, h58 and h60. The type
 * accepts any number, so an exit to a slot that the table lacks compiles too and would be joined
 * to undefined.
 */
type Slot = `h${number}`;
/**
 * The names of a handler's fields that begin with `out`, such as 'outHave' and 'outNo' of
 * Hd_NextTurn. Static members like HName are not among them.
 */
type Exit<Node> = Extract<keyof Node, `out${string}`>;
interface Place {
  type: new (runner: BaseFlowRunner) => BaseFlowHandler;
  exits: Readonly<Record<string, Slot | undefined>>;
}

/**
 * Infers the handler from `type`, so that the compiler refuses an exit which this handler does not
 * declare. Exits may be left out, and nothing is built here yet.
 */
const node = <Node extends BaseFlowHandler>(
  type: new (runner: BaseFlowRunner) => Node,
  exits: { readonly [name in Exit<Node>]?: Slot } = {},
): Place => ({ type, exits });

/** The replay: its steps, and where each of them leads. An exit that leads nowhere ends its branch. */
const graph: Readonly<Record<Slot, Place>> = {
  h0: node(Hd_Start, { outComplete: 'h92' }),
  h1: node(Hd_defPlayIdle),
  h2: node(Hd_fightInit, { outComplete: 'h89' }),
  h3: node(Hd_atkEnter, { outComplete: 'h6' }),
  h4: node(Hd_To2, { out1: 'h45', out2: 'h3' }),
  h5: node(Hd_atkPlayIdle),
  h6: node(Hd_To2, { out1: 'h5', out2: 'h35' }),
  h7: node(Hd_roundStart, { outComplete: 'h87' }),
  h8: node(Hd_turnStart, { outComplete: 'h34' }),
  h15: node(Hd_playAtkAni, { outComplete: 'h38', outJudge: 'h50' }),
  h18: node(Hd_playHitAni),
  h19: node(Hd_judgeAtkType, {
    outNoSkill: 'h80',
    outNoEffects: 'h38',
    outDefAtk: 'h44',
    outAtk: 'h96',
    outAtkPreMiss: 'h101',
    outSkill: 'h98',
  }),
  h20: node(Hd_atkStart, { outComplete: 'h84' }),
  h22: node(Hd_playDodgeAni),
  h24: node(Hd_judgeIsHuixin, { outNext: 'h54' }),
  h25: node(Hd_judgeIsConfuse, { outFalse: 'h18', outTrue: 'h76' }),
  h29: node(Hd_judgeIsDead, { outTrue: 'h30', outFalse: 'h25' }),
  h30: node(Hd_playDeadAni),
  h32: node(Hd_NextSkill, { outHave: 'h84', outNo: 'h41' }),
  h34: node(Hd_updateLeftBuffs, { outComplete: 'h37' }),
  h35: node(Hd_addPreBattleBuffs, { outComplete: 'h7' }),
  h36: node(Hd_addPreRoundBuffs, { outNoTurn: 'h40', outComplete: 'h8' }),
  h37: node(Hd_addPreTurnBuffs, { outComplete: 'h20' }),
  h38: node(Hd_addPostSkillBuffs, { outComplete: 'h95' }),
  h40: node(Hd_NextRound, { outHave: 'h7', outNo: 'h71' }),
  h41: node(Hd_NextTurn, { outNo: 'h40', outHave: 'h8' }),
  h42: node(Hd_addPreSkillBuffs, { outComplete: 'h19' }),
  h44: node(Hd_showDefAtkAni, { outComplete: 'h38', outJudge: 'h50' }),
  h45: node(Hd_defEnter, { outComplete: 'h1' }),
  h47: node(Hd_playSkillAni, { outEnd: 'h38', outJudge: 'h50' }),
  h50: node(Hd_startSkillEffect, { outComplete: 'h61' }),
  h54: node(Hd_judgeValueChange, { outTrue: 'h55' }),
  h55: node(Hd_playValueChangeAni),
  h58: node(Hd_To2, { out1: 'h29', out2: 'h24' }),
  h60: node(Hd_To2, { out1: 'h22', out2: 'h54' }),
  h61: node(Hd_judgeEffectType, { outDodge: 'h60', outHit: 'h58' }),
  h71: node(Hd_showFightRst),
  h76: node(Hd_PlayVertigo),
  h79: node(Hd_Trigger, { outComplete: 'h71' }),
  h80: node(Hd_ShowAweak, { outComplete: 'h32' }),
  h84: node(Hd_JudgeIsRstAtk, { outTrue: 'h42', outFalse: 'h42' }),
  h86: node(Hd_initFightSkill, { outComplete: 'h4' }),
  h87: node(Hd_SkillPowAdd, { outComplete: 'h36' }),
  h88: node(Hd_SkillPowClear, { outComplete: 'h47' }),
  h89: node(Hd_FightStartHander, { outComplete: 'h86' }),
  h92: node(Hd_fightInitUi, { outComplete: 'h2' }),
  h95: node(Hd_judgeActorIsDead, { outFalse: 'h32', outTrue: 'h32' }),
  h96: node(Hd_handPosAtk, { outComplete: 'h99' }),
  h97: node(Hd_playAtkPreMiss, { outComplete: 'h38', outJudge: 'h50' }),
  h98: node(Hd_handPosSkill, { outComplete: 'h88' }),
  h99: node(Hd_judgeCurIsBeDef, { outNo: 'h15', outYes: 'h100' }),
  h100: node(Hd_playAtkBeDefAni, { outComplete: 'h38', outJudge: 'h50' }),
  h101: node(Hd_judgeCurIsBeDef, { outNo: 'h97', outYes: 'h102' }),
  h102: node(Hd_playAtkBeDefAniMiss, { outComplete: 'h38', outJudge: 'h50' }),
};

/** All steps by their slots, not yet joined. */
export function makeNodes(runner: BaseFlowRunner) {
  // Every slot gets an instance of its own, so that Hd_judgeCurIsBeDef can lead to h15 or h100
  // from h99, and to h97 or h102 from h101.
  const entries = Object.entries(graph).map(([slot, { type }]) => [slot, new type(runner)]);
  return Object.fromEntries(entries) as Record<Slot, BaseFlowHandler>;
}

/**
 * Works on the record that makeNodes returns. The graph has loops, such as h8 through h41 back to
 * h8, so no order of building could hand each handler its successors; all of them must exist
 * first.
 */
export function joinNodes(nodes: Record<Slot, BaseFlowHandler>) {
  // Each exit becomes a field of its handler: for h7, outComplete is set to the handler of h87.
  for (const [slot, { exits }] of Object.entries(graph))
    for (const [exit, next] of Object.entries(exits)) Object.assign(nodes[slot as Slot], { [exit]: nodes[next!] });
}
