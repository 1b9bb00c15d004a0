import { LongTools } from '../../app';
import type { BattleBuffDTO, BattleResultDTO, PTValDTO, SkillEffectDTO } from '../../proto';

/** A blow of a battle, with what both sides have left after it. */
export interface Blow {
  /** Number of its round, from 1. */
  round: number;
  byLeft: boolean;
  /** The martial art; a plain blow has none. */
  skillId?: number;
  /** What it costs the other one. */
  harm: number;
  isCritical: boolean;
  isDodged: boolean;
  hp: { left: number; right: number };
}

/** All blows of a report in their order. */
export function blowsOf({ attacker = {}, defender = {}, rounds = [], buffs = [] }: BattleResultDTO) {
  const fullHp = ({ currHp, maxHp1 }: typeof attacker) => LongTools.toNumber(currHp) || LongTools.toNumber(maxHp1);
  const hp = { left: fullHp(attacker), right: fullHp(defender) };
  const isLeft = (id?: number) => id === attacker.id;
  const take = (id?: number, changes: readonly PTValDTO[] = []) => {
    for (const { type, finalVal } of changes)
      if (type === 'P_Hp') hp[isLeft(id) ? 'left' : 'right'] = LongTools.toNumber(finalVal);
  };
  const suffer = (list: readonly BattleBuffDTO[] = []) => {
    for (const { actorId, fromId, changeVal } of list) take(actorId ?? fromId, changeVal);
  };
  const harmOf = ({ hpVal }: SkillEffectDTO) => Math.max(0, -LongTools.toNumber(hpVal?.val));

  const blows: Blow[] = [];
  suffer(buffs);
  for (const [i, round] of rounds.entries()) {
    suffer(round.buffs);
    for (const { actorId, preBuffs, skill = [] } of round.turns ?? []) {
      suffer(preBuffs);
      for (const { skillId, effects = [], preBuffs, postBuffs } of skill) {
        suffer(preBuffs);
        for (const { actorId: target, hpVal } of effects) take(target, hpVal && [hpVal]);
        suffer(postBuffs);
        if (!effects.length) continue;
        blows.push({
          round: i + 1,
          byLeft: isLeft(actorId),
          skillId,
          harm: effects.reduce((sum, effect) => sum + harmOf(effect), 0),
          isCritical: effects.some(({ huixin }) => huixin),
          isDodged: effects.some(({ dodge }) => dodge),
          hp: { ...hp },
        });
      }
    }
  }
  // What fire and poison did at the very end belongs to the last blow.
  if (blows.length) blows.at(-1)!.hp = hp;
  return blows;
}

/** What is worth seeing: the best blow of either side, and the one that decides. */
export function highlights(report: BattleResultDTO) {
  const blows = blowsOf(report);
  const last = blows.at(-1);
  const best = (byLeft: boolean) =>
    blows
      .slice(0, -1)
      .filter((blow) => blow.byLeft === byLeft)
      .sort((a, b) => Number(!!b.skillId) - Number(!!a.skillId) || b.harm - a.harm)[0];
  const chosen = [best(true), best(false), last];
  return blows.filter((blow) => chosen.includes(blow));
}
