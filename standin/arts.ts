/** What arts bring about in a fight, as their descriptions promise it; the figures are read there. */
import { evaluate } from '../src/engine/evaluate';
import type { PropType } from '../src/proto/server';
import type { Duellist } from './battle';
import { Config } from './game';

/** Rows of the table `KungFuBuff`. */
export const buffs = {
  burning: 1,
  frozen: 2,
  poisoned: 3,
  stunned: 4,
  shield: 5,
  healing: 6,
  bared: 7,
  unhealed: 8,
  confused: 9,
  rage: 11,
  shadow: 12,
  again: 22,
  thorns: 23,
  rising: 24,
  wound: 25,
};

/** How a blow of an art falls. */
interface Blow {
  /** The damage comes in so many blows. */
  blows?: number;
  /** Each of them has all of it. */
  isWhole?: boolean;
  /** What it leaves on the foe. */
  trace?: [buff: number, chance: number, rounds: number];
  /** Takes what helps the foe, but no shield. */
  disperses?: boolean;
}
export const blows: Record<number, Blow | undefined> = {
  1011: { blows: 3 },
  1012: { trace: [buffs.frozen, 20, 1] },
  1013: { blows: 7 },
  1014: { trace: [buffs.poisoned, 100, 3] },
  1015: { blows: 2, isWhole: true },
  1016: { disperses: true },
  2011: { blows: 2 },
  2012: { blows: 3 },
  2013: { trace: [buffs.bared, 100, 2] },
  2014: { trace: [buffs.burning, 100, 3] },
  2015: { trace: [buffs.unhealed, 100, 2] },
  2018: { trace: [buffs.stunned, 30, 1] },
};

/** In percent: a property, a chance, or a share of the health. What is there or not has 1. */
export type Power =
  | PropType
  | 'fire'
  /** For the next blow after a dodge. */
  | 'dodged'
  /** For each blow of an art after its first. */
  | 'rising'
  /** Chance to strike once more. */
  | 'again'
  /** Chance to stun, where an art has one. */
  | 'stun'
  | 'heal'
  | 'shield'
  /** Share of the attack that comes back from a bursting shield. */
  | 'thorns'
  | 'cleansing'
  | 'calm'
  /** Acts first in the first round. */
  | 'ambush'
  /** Dodges all of the first round. */
  | 'untouched'
  | 'lastHuixin'
  | 'moreBlows'
  | 'moreFire';

/** From the figure of the description and how the fight stands. */
type Amount = number | ((figure: number, one: Duellist) => number);
type Effect = Partial<Record<Power, Amount>>;

const full: Amount = (figure) => figure;
const ifFirst: Amount = (figure, { isFirst }) => (isFirst ? figure : 0);
const against =
  (mark: number, percent?: number): Amount =>
  (figure, { foe }) =>
    foe.marks.has(mark) ? (percent ?? figure) : 0;
/** Against those who have less than this share of their health. */
const againstWeak =
  (share: number): Amount =>
  (figure, { foe }) =>
    foe.hp < foe.maxHp * share ? figure : 0;

/** Rows of the table `KungFuEffect`: what an art does besides its blow, and in a second place. */
const effects: Record<number, Effect | undefined> = {
  10112: { P_SwordBuff: full },
  10122: { P_Huixin: full },
  10132: { P_HuiBuff: full },
  10142: { P_CommonBuff: against(buffs.poisoned) },
  10151: { P_SwordBuff: (_, { speed, foe }) => (30 * speed) / (speed + foe.speed) },
  10152: { P_CommonBuff: ifFirst },
  10162: { P_AttackPercent: full },
  20112: { P_AntiJingzhun: full },
  20121: { rising: 20 },
  20122: { P_HpPercent: full },
  20132: { P_JingZhun: full },
  20142: { fire: full },
  20152: { P_CureDebuff: full },
  20161: { P_JueBuff: against(buffs.poisoned, 30) },
  20162: { P_Poison: full },
  20171: { P_JueBuff: (_, { hp, maxHp }) => 30 * (1 - hp / maxHp) },
  20172: { P_JueBuff: full },
  20182: { P_JueBuff: full },
  30111: { P_AttackPercent: full, P_HpPercent: full },
  30121: { P_CommonDebuff: full },
  30131: { heal: full },
  30141: { shield: full, thorns: 20 },
  30151: { heal: full, cleansing: 1 },
  40111: { P_SpeedPercent: full },
  40121: { P_AntiHit: full, dodged: 20 },
  40131: { P_AntiHit: full, untouched: 1 },
  40141: { P_SpeedPercent: full, again: 15 },
  40151: { P_SpeedPercent: full, ambush: 1 },
  50111: { P_AntiConfuse: full, calm: 1 },
  60111: { P_CommonBuff: againstWeak(0.3) },
};

/** What the ranks bring, by the kind of the art. */
const ofRanks: Record<number, Effect | undefined> = {
  1: { P_SwordBuff: full },
  2: { P_JueBuff: full },
  3: { P_CommonDebuff: full },
  4: { P_AntiHit: full },
  5: { P_AntiConfuse: full },
  6: { P_CommonBuff: againstWeak(0.3) },
};

/** Rows of the table `KungfuStrengthenShow`: what secret manuals add. */
const ofSecrets: Record<number, Effect | undefined> = {
  1: { P_SwordBuff: full, moreBlows: 1 },
  2: { P_SwordBuff: full },
  3: { lastHuixin: 1 },
  4: { rising: full },
  5: { P_SwordBuff: full },
  6: { P_SwordBuff: ifFirst },
  7: { P_CommonBuff: (figure, { hasDispersed }) => (hasDispersed ? figure : 0) },
  8: { P_CommonBuff: againstWeak(0.5) },
  9: { P_CommonBuff: (figure, { roundsFought }) => figure * roundsFought },
  10: { moreFire: 1 },
  11: { P_CommonBuff: against(buffs.burning) },
  12: { fire: full },
  13: { stun: full },
  14: { P_CommonBuff: against(buffs.stunned) },
  15: { P_CommonBuff: againstWeak(0.3) },
  16: { P_CureBuff: full },
  17: { P_CureBuff: (_, { hp, maxHp }) => (hp < 0.3 * maxHp ? 100 : 0) },
  18: { dodged: full },
  19: { P_AntiHit: ifFirst },
};

/** Rows of the table `KungFuCombination`; they work as long as their buff does. */
const ofCombinations: Record<number, Effect | undefined> = {
  1: { P_SwordBuff: full, P_JueBuff: full },
  2: { again: full },
};

/** How an art strikes changes nothing for the others. */
const ofItsBlows: readonly string[] = ['rising', 'moreBlows', 'lastHuixin'] satisfies Power[];

/** Arts in these places show only what else they are good for. */
const secondPlaces = [2, 3, 7, 8];

/** The first percentage in a description: 3 in "提高3%" and "提高[3]%", for a level in "提高{2+gfLv*0.1}%". */
export function figureOf(text: string, level: number) {
  const [, formula, plain] = /(?:{([^}]+)}|([\d.]+)\]?)%/.exec(text) ?? [];
  return formula ? evaluate(formula, { gfLv: level }) : Number(plain ?? 0);
}

/** What all arts of a fighter do for him, and the buffs of those that work together. */
export function powersOf(arts: readonly (readonly number[])[]) {
  const powers = new Map<string, ((one: Duellist) => number)[]>();
  const add = (effect: Effect | undefined, text: string, level = 0, { buff = 0, art = 0 } = {}) => {
    const figure = figureOf(text, level);
    for (const [power, amount] of Object.entries(effect ?? {})) {
      const worth = (one: Duellist) => {
        if ((buff && !one.marks.has(buff)) || (ofItsBlows.includes(power) && one.art !== art)) return 0;
        return typeof amount === 'number' ? amount : amount(figure, one);
      };
      powers.set(power, [...(powers.get(power) ?? []), worth]);
    }
  };

  for (const [place, id, level, rank = 0, secrets = 0] of arts) {
    const { type, skillId1, skillId2, multiplicityAddEffect } = Config.getKungFu(id)!;
    const isSecond = secondPlaces.includes(place);
    const effect = isSecond ? skillId2 : skillId1;
    add(effects[effect], Config.getKungFuEffect(effect)?.desc ?? '', level, { art: id });
    if (isSecond) continue;
    for (const [needed, gain] of multiplicityAddEffect)
      if (needed <= rank) add(ofRanks[type], Config.getKungfuAdvancedEffect(gain)!.desc);
    for (const [needed, secret] of Config.getKungFuConfidential(id)?.kungfuStrengthenShow ?? [])
      if (needed <= secrets) add(ofSecrets[secret], Config.getKungfuStrengthenShow(secret)!.desc, 0, { art: id });
  }

  const together = Config.Data.KungFuCombination.filter(({ relation }) =>
    relation.every(([place, art]) => arts.some(([at, id]) => at === place && id === art)),
  );
  for (const { id, desc, buffId } of together) add(ofCombinations[id], desc, 0, { buff: buffId });
  return { powers, combined: together.map(({ buffId }) => buffId) };
}
