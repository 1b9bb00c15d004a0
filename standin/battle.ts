/** Duels, blow by blow, in the form that clients play. */
import { evaluate } from '../src/engine/evaluate';
import {
  type BattleActionResultDTO,
  type BattleBuffDTO,
  type BattleGroupDTO,
  type BattleResultDTO,
  type BattleRoundResultDTO,
  type BattleSkillDTO,
  type BattleType,
  decodePropType,
  type PropDTO,
  type PropType,
  type PTValDTO,
  type SkillEffectDTO,
} from '../src/proto/server';
import { Config, long, number, type Player, type World } from './game';
import { artsInUse } from './power';

/** One who fights: how he is shown, what he is worth, and his arts as [place, art, level]. */
export interface Fighter {
  group: BattleGroupDTO;
  props: readonly PropDTO[];
  arts: readonly (readonly number[])[];
}

/** Who has not won by then has lost. */
const roundLimit = 15;
/** Roles have higher ids. */
const monsterId = 1;
/** Shows as the weapon that a figure was drawn with. */
const ownWeapon = 39900020;
const [swordPlace, finisherPlace] = [1, 4];
/** Whatever somebody is proof against, this share of it still reaches him. */
const leastShare = 0.2;

/** Rows of the table `KungFuBuff`. */
const buffs = {
  burning: 1,
  frozen: 2,
  poisoned: 3,
  stunned: 4,
  shield: 5,
  healing: 6,
  bared: 7,
  unhealed: 8,
  rage: 11,
  follow: 21,
  again: 22,
  thorns: 23,
  rising: 24,
};
const binding = [buffs.frozen, buffs.stunned];
const wounds = [buffs.burning, buffs.poisoned];

/** What an art does besides its damage, as its description tells. */
interface Art {
  /** The damage falls in so many blows. */
  blows?: number;
  /** Each of them has all of it. */
  isWhole?: boolean;
  /** What it leaves on the foe. */
  trace?: [buff: number, chance: number, rounds: number];
  /** Takes what helps the foe. */
  disperses?: boolean;
  /** How much stronger it is now. */
  force?: (one: Duellist, foe: Duellist) => number;
}
const arts: Record<number, Art | undefined> = {
  1011: { blows: 3 },
  1012: { trace: [buffs.frozen, 0.2, 1] },
  1013: { blows: 7 },
  1014: { trace: [buffs.poisoned, 1, 3] },
  1015: { blows: 2, isWhole: true },
  1016: { disperses: true },
  2011: { blows: 2 },
  2012: { blows: 3 },
  2013: { trace: [buffs.bared, 1, 2] },
  2014: { trace: [buffs.burning, 1, 3] },
  2015: { trace: [buffs.unhealed, 1, 2] },
  2016: { force: (_, foe) => (foe.marks.has(buffs.poisoned) ? 1.3 : 1) },
  2017: { force: (one) => 1 + 0.3 * (1 - one.hp / one.maxHp) },
  2018: { trace: [buffs.stunned, 0.3, 1] },
};
const [forcePlace, stepPlace] = [5, 6];
const [calm, healing, shielding, cleansing] = [3012, 3013, 3014, 3015];
const [featherStep, shadowStep] = [4013, 4014];
/** Wood and bronze get up once more, with this share of their health. */
const rising = new Map([11019, 11028, 12007, 12010].map((id) => [id, 0.2]));

export function fighterOf(player: Player): Fighter {
  const { role, allinfo } = player;
  const { id, name, level, realmId, power } = role.base;
  const sword = allinfo.equips.find(({ group, tplId }) => group && Config.getEquip(tplId!)?.part === 1);
  const looks = { skin: allinfo.skin, skills: allinfo.skill.skills, equipId: sword?.tplId };
  const group = { id, name, level, realmId, battlePower: power, ...looks };
  return { group, props: allinfo.playerProps, arts: artsInUse(player) };
}

export function monster(tplId: number): Fighter {
  const { name, level, realm, pow, atk, def, hp, speed, fightProperty, kungfuList } = Config.getMonster(tplId)!;
  const props = [[1, atk], [2, def], [3, hp], [4, speed], ...fightProperty] as const;
  const skills = kungfuList.map(([position, tplId, level]) => ({ position, tplId, level }));
  return {
    group: {
      id: monsterId,
      monsterId: tplId,
      name,
      level,
      realmId: realm,
      battlePower: long(pow),
      skills,
      equipId: ownWeapon,
    },
    props: props.map(([type, value]) => ({ type: decodePropType[type], val: long(value) })),
    arts: kungfuList as number[][],
  };
}

/** Percent of the attack, as the description of the art promises it, or of the health. */
function percentOf(art: number, level: number) {
  const [, formula] = /{([^}]+)}%/.exec(Config.getKungFuEffect(Config.getKungFu(art)!.skillId1)!.desc)!;
  return evaluate(formula, { gfLv: level }) / 100;
}

function sumsOf({ props }: Fighter) {
  const sums = new Map<PropType, number>();
  for (const { type, val } of props) sums.set(type!, (sums.get(type!) ?? 0) + number(val));
  return sums;
}

/** A fighter while he fights. */
class Duellist {
  private readonly values = sumsOf(this.fighter);
  hp = this.sum('P_Hp');
  readonly maxHp = this.hp;
  shield = 0;
  readonly attack = this.sum('P_Attack');
  private readonly defence = this.sum('P_Defend');
  readonly speed = this.sum('P_Speed');
  /** What he suffers from, and for how many turns. */
  readonly marks = new Map<number, number>();
  /** How often he has worked himself into a rage. */
  rage = 0;
  canRise = rising.get(this.fighter.group.monsterId ?? 0) ?? 0;
  /** Rounds that an art has gathered strength; a sword is ready at once. */
  private readonly strength = new Map([[swordPlace, Number.POSITIVE_INFINITY]]);

  constructor(readonly fighter: Fighter) {}

  get id() {
    return this.fighter.group.id!;
  }

  get defend() {
    return this.defence * (this.marks.has(buffs.bared) ? 0.7 : 1);
  }

  /** Buffs that are seen on him. */
  get shown() {
    return [...this.marks.keys(), ...(this.shield ? [buffs.shield] : []), ...(this.rage ? [buffs.rage] : [])];
  }

  has(art: number) {
    return this.fighter.arts.some(([, id]) => id === art);
  }

  value(type: PropType) {
    return this.values.get(type) ?? 0;
  }

  private sum(type: 'P_Hp' | 'P_Attack' | 'P_Defend' | 'P_Speed') {
    return Math.round(this.value(type) * (1 + this.value(`${type}Percent`) / 10_000));
  }

  /** The art in a place, with its level. */
  art(place: number) {
    return this.fighter.arts.find(([at]) => at === place);
  }

  gather() {
    for (const place of [swordPlace, finisherPlace]) this.strength.set(place, (this.strength.get(place) ?? 0) + 1);
  }

  /** The art that is ready, which uses up its strength. */
  nextArt() {
    for (const place of [finisherPlace, swordPlace]) {
      const art = this.art(place);
      if (!art || this.strength.get(place)! < Config.getKungFu(art[1])!.powMax) continue;
      this.strength.set(place, 0);
      return art;
    }
  }

  /** The shield breaks first. Who has less than two points left is beaten. */
  hurt(amount: number): PTValDTO[] {
    const absorbed = Math.min(this.shield, amount);
    const rest = Math.min(amount - absorbed, this.hp);
    const changes: PTValDTO[] = [];
    this.shield -= absorbed;
    if (absorbed) changes.push(change('p_Shield', -absorbed, this.shield));
    if (!rest) return changes;
    this.hp = this.hp - rest < 2 ? 0 : this.hp - rest;
    return [...changes, change('P_Hp', -rest, this.hp, this.shield)];
  }
}

const change = (type: PropType, val: number, finalVal: number, finalVal2 = 0): PTValDTO => ({
  type,
  val: long(val),
  finalVal: long(finalVal),
  finalVal2: long(finalVal2),
});

/** Fights it out; equal worlds give equal duels. */
export function duel(world: World, attacker: Fighter, defender: Fighter, type: BattleType): BattleResultDTO {
  const left = new Duellist(attacker);
  const right = new Duellist(defender);
  const order = left.speed >= right.speed ? [left, right] : [right, left];
  const rounds: BattleRoundResultDTO[] = [];
  const isOver = () => !left.hp || !right.hp;
  const foeOf = (one: Duellist) => (one === left ? right : left);

  /** How likely one succeeds against what the other sets against it. */
  const succeeds = (one: Duellist, own: PropType, against: PropType) => {
    const [mine, his] = [one.value(own), foeOf(one).value(against)];
    return world.random() < Math.max(0.02, 0.06 + (0.25 * (mine - his)) / (mine + his + 200));
  };

  /** What a rate of the one makes of his deed, against the other's. */
  const rated = (one: Duellist, own: PropType, against: PropType, usual = 1) =>
    Math.max(leastShare, usual + (one.value(own) - foeOf(one).value(against)) / 10_000);

  /** One blow, or all blows of an art, which he sees coming or not. */
  const strike = (one: Duellist, share: number, { blows = 1, isWhole }: Art = {}, parried = false) => {
    const foe = foeOf(one);
    const actorId = foe.id;
    const isSure = foe.has(featherStep) && !rounds.length && !foe.marks.size;
    if (isSure || succeeds(foe, 'P_AntiHit', 'P_Hit')) return [{ actorId, dodge: true }];
    const weight = rated(one, 'P_CommonBuff', 'P_CommonDebuff') * rated(one, 'P_Ruili', 'P_Tiebi');
    const heavy = rated(one, 'P_HuiBuff', 'P_HuiDebuff', 1.6);
    const effects: SkillEffectDTO[] = [];
    for (let i = 0; i < blows && foe.hp; i++) {
      const huixin = !parried && succeeds(one, 'P_Huixin', 'P_AntiHuixin');
      const part = (isWhole ? 1 : 1 / blows) * (huixin ? heavy : 1) * (parried ? 0.5 : 1) * (1 + 0.06 * one.rage);
      const force = (one.attack ** 2 / (one.attack + foe.defend)) * weight * share * part * (foe.has(calm) ? 0.94 : 1);
      const harm = Math.max(1, Math.round(force * (1.2 + 0.5 * world.random())));
      effects.push(...foe.hurt(harm).map((hpVal) => ({ actorId, hpVal, huixin })));
    }
    return effects;
  };

  /** What follows a blow: a shield that bursts hits back, and some rise again. */
  const follow = (one: Duellist, hadShield: boolean): BattleBuffDTO[] => {
    const foe = foeOf(one);
    const results: BattleBuffDTO[] = [];
    if (hadShield && !foe.shield && foe.hp && foe.has(shielding)) {
      const changeVal = one.hurt(Math.ceil(foe.attack * 0.2));
      results.push({ actorId: one.id, fromId: foe.id, buffId: buffs.thorns, changeVal });
    }
    return [...results, ...rise(foe), ...rise(one)];
  };

  const rise = (one: Duellist): BattleBuffDTO[] => {
    if (one.hp || !one.canRise) return [];
    one.hp = Math.ceil(one.maxHp * one.canRise);
    one.canRise = 0;
    return [
      { actorId: one.id, buffId: buffs.rising, revive: true, changeVal: [change('P_Hp', one.hp, one.hp, one.shield)] },
    ];
  };

  /** Fire and poison at work, and force that heals. */
  const suffer = (one: Duellist): BattleBuffDTO[] => {
    const results: BattleBuffDTO[] = [];
    const actorId = one.id;
    const wound = wounds.find((mark) => one.marks.has(mark));
    if (wound && one.has(cleansing)) one.marks.delete(wound);
    for (const mark of wounds)
      if (one.marks.has(mark) && !isOver())
        results.push({ actorId, buffId: buffs.follow, changeVal: one.hurt(Math.ceil(foeOf(one).attack * 0.15)) });
    const force = one.art(forcePlace);
    const isHealing = force?.[1] === healing && !one.marks.has(buffs.unhealed);
    if (isHealing && !isOver() && one.hp < one.maxHp) {
      const share = percentOf(force[1], force[2]) * rated(one, 'P_CureBuff', 'P_CureDebuff');
      const healed = Math.min(one.maxHp - one.hp, Math.ceil(one.maxHp * share));
      one.hp += healed;
      results.push({ actorId, buffId: buffs.healing, changeVal: [change('P_Hp', healed, one.hp, one.shield)] });
    }
    return [...results, ...rise(one)];
  };

  const useArt = (one: Duellist, [place, skillId, level]: readonly number[]): BattleSkillDTO => {
    const foe = foeOf(one);
    const art = arts[skillId] ?? {};
    const hadShield = !!foe.shield;
    const skill =
      place === swordPlace ? rated(one, 'P_SwordBuff', 'P_SwordDebuff') : rated(one, 'P_JueBuff', 'P_JueDebuff');
    const effects = strike(one, percentOf(skillId, level) * skill * (art.force?.(one, foe) ?? 1), art);
    if (effects[0].dodge) return { skillId, effects };
    const blow: BattleSkillDTO = { skillId, effects, postBuffs: follow(one, hadShield) };
    if (art.disperses && foe.rage && !isOver()) {
      foe.rage = 0;
      blow.disperseBuffs = [{ key: foe.id, val: buffs.rage }];
    }
    const [buffId = 0, chance = 0, duration = 0] = art.trace ?? [];
    if (isOver() || world.random() >= chance) return blow;
    foe.marks.set(buffId, duration);
    blow.postBuffs!.push({ actorId: foe.id, fromId: one.id, buffId, duration, skillId });
    return blow;
  };

  const plainBlow = (one: Duellist, share = 1, parried = false): BattleSkillDTO => {
    const hadShield = !!foeOf(one).shield;
    const effects = strike(one, share, {}, parried);
    return effects[0].dodge ? { effects } : { effects, postBuffs: follow(one, hadShield) };
  };

  /** Masters who see their end come fight all the harder. */
  const rage = (one: Duellist): BattleBuffDTO[] => {
    const isMaster = Config.getMonster(one.fighter.group.monsterId ?? 0)?.isBoss;
    if (!isMaster || one.hp > one.maxHp / 2 || one.rage > 2) return [];
    one.rage++;
    return [{ actorId: one.id, buffId: buffs.rage }];
  };

  const act = (one: Duellist): BattleActionResultDTO[] => {
    const foe = foeOf(one);
    const actorId = one.id;
    const isBound = binding.some((mark) => one.marks.has(mark));
    for (const [mark, turns] of one.marks) {
      if (turns > 1) one.marks.set(mark, turns - 1);
      else one.marks.delete(mark);
    }
    const leftBuffs = one.shown;
    if (isBound) return [{ actorId, leftBuffs, awake: true }];
    const preBuffs = rage(one);
    const art = one.nextArt();
    if (art) return [{ actorId, leftBuffs, preBuffs, skill: [useArt(one, art)] }];
    const parried = !binding.some((mark) => foe.marks.has(mark)) && succeeds(foe, 'P_JingZhun', 'P_AntiJingzhun');
    const turn = { actorId, leftBuffs, preBuffs, skill: [plainBlow(one, 1, parried)] };
    const isDodged = turn.skill[0].effects![0].dodge;
    if (isOver()) return [turn];
    if (!parried && one.art(stepPlace)?.[1] === shadowStep && world.random() < 0.15)
      turn.skill.push({ ...plainBlow(one, 0.6), preBuffs: [{ actorId, buffId: buffs.again }] });
    if (!parried || isDodged) return [turn];
    return [turn, { actorId: foe.id, leftBuffs: foe.shown, fightBack: true, skill: [plainBlow(foe, 0.6)] }];
  };

  const opening: BattleBuffDTO[] = [];
  for (const one of order) {
    const force = one.art(forcePlace);
    if (force?.[1] !== shielding) continue;
    one.shield = Math.ceil(one.maxHp * percentOf(force[1], force[2]));
    const changeVal = [change('p_Shield', one.shield, one.shield)];
    opening.push({ actorId: one.id, buffId: buffs.shield, changeVal });
  }

  while (rounds.length < roundLimit && !isOver()) {
    for (const one of order) one.gather();
    const round: BattleRoundResultDTO = { buffs: order.flatMap(suffer), turns: [] };
    for (const one of order) if (!isOver()) round.turns!.push(...act(one));
    rounds.push(round);
  }

  const show = ({ fighter, maxHp }: Duellist) => ({ ...fighter.group, currHp: long(maxHp), maxHp1: long(maxHp) });
  const win = !right.hp && left.hp > 0;
  return { win, type, attacker: show(left), defender: show(right), rounds, buffs: opening, roundLimit };
}

/** What the defender has lost: for masters whom nobody beats. */
export function harmIn({ defender, rounds = [] }: BattleResultDTO) {
  const skills = rounds.flatMap(({ turns = [] }) => turns.flatMap(({ skill = [] }) => skill));
  const changes = [
    ...rounds.flatMap(({ buffs = [] }) => buffs),
    ...skills.flatMap(({ effects = [], preBuffs = [], postBuffs = [] }) => [
      ...effects.map(({ actorId, hpVal }) => ({ actorId, changeVal: hpVal ? [hpVal] : [] })),
      ...preBuffs,
      ...postBuffs,
    ]),
  ].flatMap(({ actorId, changeVal = [] }) => (actorId === defender!.id ? changeVal : []));
  return -changes.reduce((sum, { type, val }) => (type === 'P_Hp' ? sum + number(val) : sum), 0);
}
