/** Duels, blow by blow, in the form that clients play. */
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
import { blows, buffs, figureOf, type Power, powersOf } from './arts';
import { Config, long, number, type Player, type World } from './game';
import { artsKnown } from './power';

/** One who fights: how he is shown, what he is worth, and his arts as [place, art, level, rank, secrets]. */
export interface Fighter {
  group: BattleGroupDTO;
  props: readonly PropDTO[];
  arts: readonly (readonly number[])[];
  /** What earlier fights have left of his health. */
  hp?: number;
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

const binding = [buffs.frozen, buffs.stunned, buffs.confused];
/** What makes wounds worse. */
const wounds = new Map<number, Power>([
  [buffs.burning, 'fire'],
  [buffs.poisoned, 'P_Poison'],
]);
/** Monsters have mastered an art as far as is usual at its level. */
const levelsOfRank = 15;
/** Wood and bronze get up once more, with this share of their health. */
const rising = new Map([11019, 11028, 12007, 12010].map((id) => [id, 0.2]));

export function fighterOf(player: Player): Fighter {
  const { role, allinfo } = player;
  const { id, name, level, realmId, power } = role.base;
  const sword = allinfo.equips.find(({ group, tplId }) => group && Config.getEquip(tplId!)?.part === 1);
  const looks = { skin: allinfo.skin, skills: allinfo.skill.skills, equipId: sword?.tplId };
  const group = { id, name, level, realmId, battlePower: power, ...looks };
  return { group, props: allinfo.playerProps, arts: artsKnown(player) };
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
    arts: kungfuList.map(([place, art, level]) => [place, art, level, Math.floor(level / levelsOfRank)]),
  };
}

/** The share of the attack that the description of the art promises. */
const harmOf = (art: number, level: number) =>
  figureOf(Config.getKungFuEffect(Config.getKungFu(art)!.skillId1)!.desc, level) / 100;

function sumsOf({ props }: Fighter) {
  const sums = new Map<PropType, number>();
  for (const { type, val } of props) sums.set(type!, (sums.get(type!) ?? 0) + number(val));
  return sums;
}

/** A fighter while he fights. */
export class Duellist {
  foe!: Duellist;
  private readonly values = sumsOf(this.fighter);
  private readonly arts = powersOf(this.fighter.arts);
  hp = this.fighter.hp ?? this.sum('P_Hp');
  readonly maxHp = this.hp;
  shield = 0;
  readonly attack = this.sum('P_Attack');
  private readonly defence = this.sum('P_Defend');
  readonly speed = this.sum('P_Speed');
  /** What he suffers or enjoys, and in which round it ends. */
  readonly marks = new Map<number, number>();
  /** How often he has worked himself into a rage. */
  rage = 0;
  /** Acts before the other one in this round. */
  isFirst = false;
  /** Has just dodged, which makes his blow stronger. */
  isLight = false;
  hasDispersed = false;
  /** With which he strikes just now, unless it is a plain blow. */
  art?: number;
  roundsFought = 0;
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

  get isBound() {
    return binding.some((mark) => this.marks.has(mark));
  }

  /** Buffs that are still seen on him after his turn. */
  get shown() {
    const lasting = [...this.marks].flatMap(([mark, end]) => (end > this.roundsFought + 1 ? [mark] : []));
    return [...lasting, ...(this.shield ? [buffs.shield] : []), ...(this.rage ? [buffs.rage] : [])];
  }

  /** Buffs of arts that work together. */
  get combined() {
    return this.arts.combined;
  }

  /** What his arts do for him now, in percent. */
  power(power: Power) {
    return this.arts.powers.get(power)?.reduce((sum, worth) => sum + worth(this), 0) ?? 0;
  }

  value(type: PropType) {
    return this.values.get(type) ?? 0;
  }

  rate(type: PropType) {
    return this.value(type) / 10_000 + this.power(type) / 100;
  }

  private sum(type: 'P_Hp' | 'P_Attack' | 'P_Defend' | 'P_Speed') {
    return Math.round(this.value(type) * (1 + this.rate(`${type}Percent`)));
  }

  gather() {
    for (const place of [swordPlace, finisherPlace]) this.strength.set(place, (this.strength.get(place) ?? 0) + 1);
  }

  /** The art that is ready, which uses up its strength. */
  nextArt() {
    for (const place of [finisherPlace, swordPlace]) {
      const art = this.fighter.arts.find(([at]) => at === place);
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
  left.foe = right;
  right.foe = left;
  const rounds: BattleRoundResultDTO[] = [];
  const isOver = () => !left.hp || !right.hp;
  const happens = (percent: number) => world.random() * 100 < percent;

  /** How far one's combat value outweighs what the other sets against it: from -1 to 1. */
  const edge = (one: Duellist, own: PropType, against: PropType) => {
    const [mine, his] = [one.value(own), one.foe.value(against)];
    return (mine - his) / (mine + his + 200);
  };

  const succeeds = (one: Duellist, own: PropType, against: PropType) =>
    happens(Math.max(2, 6 + 25 * edge(one, own, against) + one.power(own) - one.foe.power(against)));

  /** What a rate of the one makes of his deed, against the other's. */
  const rated = (one: Duellist, own: PropType, against: PropType, usual = 1) =>
    Math.max(leastShare, usual + one.rate(own) - one.foe.rate(against));

  /** One blow, or all blows of an art, which the foe sees coming or not. */
  const strike = (one: Duellist, share: number, art?: number, parried = false): BattleSkillDTO => {
    const { foe } = one;
    const actorId = foe.id;
    const hadShield = !!foe.shield;
    const isSure = !rounds.length && foe.power('untouched');
    if (!foe.isBound && (isSure || succeeds(foe, 'P_AntiHit', 'P_Hit')))
      return { skillId: art, effects: [{ actorId, dodge: true }], postBuffs: sidestep(foe) };

    one.art = art;
    const { blows: usual = 1, isWhole } = blows[art ?? 0] ?? {};
    const count = usual + one.power('moreBlows');
    const weight =
      rated(one, 'P_CommonBuff', 'P_CommonDebuff') *
      rated(one, 'P_Ruili', 'P_Tiebi') *
      (1 + 0.06 * one.rage) *
      (one.isLight ? 1 + one.power('dodged') / 100 : 1);
    one.isLight = false;
    const heavy = rated(one, 'P_HuiBuff', 'P_HuiDebuff', 1.6);
    const effects: SkillEffectDTO[] = [];
    for (let i = 0; i < count && foe.hp; i++) {
      const isLast = i === count - 1 && one.power('lastHuixin') > 0;
      const huixin = !parried && (isLast || succeeds(one, 'P_Huixin', 'P_AntiHuixin'));
      const part = (isWhole ? 1 : 1 / count) * (huixin ? heavy : 1) * (parried ? 0.5 : 1);
      const growth = 1 + (i * one.power('rising')) / 100;
      const force = (one.attack ** 2 / (one.attack + foe.defend)) * weight * share * part * growth;
      const harm = Math.max(1, Math.round(force * (0.9 + 0.4 * world.random())));
      effects.push(...foe.hurt(harm).map((hpVal) => ({ actorId, hpVal, huixin })));
    }
    return { skillId: art, effects, postBuffs: follow(one, hadShield) };
  };

  /** A dodge that makes the next blow stronger. */
  const sidestep = (one: Duellist): BattleBuffDTO[] => {
    if (!one.power('dodged') || one.marks.has(buffs.shadow)) return [];
    one.marks.set(buffs.shadow, Number.POSITIVE_INFINITY);
    return [{ actorId: one.id, buffId: buffs.shadow }];
  };

  /** What follows a blow: a shield that bursts hits back, and some rise again. */
  const follow = (one: Duellist, hadShield: boolean): BattleBuffDTO[] => {
    const { foe } = one;
    const results: BattleBuffDTO[] = [];
    if (hadShield && !foe.shield && foe.hp && foe.power('thorns')) {
      const changeVal = one.hurt(Math.ceil((foe.attack * foe.power('thorns')) / 100));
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
    const { id: actorId, foe } = one;
    const results: BattleBuffDTO[] = [];
    const cured = one.power('cleansing') && [...wounds.keys()].find((mark) => one.marks.has(mark));
    if (cured) one.marks.delete(cured);
    for (const [mark, worse] of wounds) {
      if (!one.marks.has(mark) || isOver()) continue;
      const venom = worse === 'P_Poison' ? edge(foe, worse, 'P_AntiPoison') : 0;
      const harm = Math.ceil(foe.attack * 0.15 * (1 + foe.power(worse) / 100 + venom));
      results.push({ actorId, buffId: buffs.wound, changeVal: one.hurt(harm) });
    }
    const share = one.marks.has(buffs.unhealed) ? 0 : one.power('heal') / 100;
    if (share && !isOver() && one.hp < one.maxHp) {
      const healed = Math.ceil(one.maxHp * share * rated(one, 'P_CureBuff', 'P_CureDebuff'));
      const gain = Math.min(one.maxHp - one.hp, healed);
      one.hp += gain;
      results.push({ actorId, buffId: buffs.healing, changeVal: [change('P_Hp', gain, one.hp, one.shield)] });
    }
    return [...results, ...rise(one)];
  };

  /** Leaves something on somebody for so many rounds after this one. */
  const mark = (one: Duellist, buffId: number, duration: number, skillId?: number): BattleBuffDTO => {
    one.marks.set(buffId, rounds.length + 1 + duration);
    return { actorId: one.id, fromId: one.foe.id, buffId, duration, skillId };
  };

  const useArt = (one: Duellist, [place, skillId, level]: readonly number[]): BattleSkillDTO => {
    const { foe } = one;
    const { trace, disperses } = blows[skillId] ?? {};
    const skill =
      place === swordPlace ? rated(one, 'P_SwordBuff', 'P_SwordDebuff') : rated(one, 'P_JueBuff', 'P_JueDebuff');
    const blow = strike(one, harmOf(skillId, level) * skill, skillId);
    if (blow.effects![0].dodge || isOver()) return blow;
    const help = disperses && foe.shown.find((id) => id !== buffs.shield && Config.getKungFuBuff(id)!.gOrB === 1);
    if (help) {
      foe.marks.delete(help);
      if (help === buffs.rage) foe.rage = 0;
      one.hasDispersed = true;
      blow.disperseBuffs = [{ key: foe.id, val: help }];
    }
    const [buffId = 0, chance = 0, duration = 0] = trace ?? [];
    if (happens(chance + (buffId === buffs.stunned ? one.power('stun') : 0))) {
      const more = buffId === buffs.burning ? one.power('moreFire') : 0;
      blow.postBuffs!.push(mark(foe, buffId, duration + more, skillId));
    }
    return blow;
  };

  /** Whoever is hit may lose his head, and with it his next turn. */
  const confuse = (one: Duellist, { effects, postBuffs }: BattleSkillDTO) => {
    const { foe } = one;
    if (effects![0].dodge || isOver() || foe.isBound || foe.power('calm')) return;
    if (succeeds(one, 'P_Confuse', 'P_AntiConfuse')) postBuffs!.push(mark(foe, buffs.confused, 1));
  };

  /** Masters who see their end come fight all the harder. */
  const rage = (one: Duellist): BattleBuffDTO[] => {
    const isMaster = Config.getMonster(one.fighter.group.monsterId ?? 0)?.isBoss;
    if (!isMaster || one.hp > one.maxHp / 2 || one.rage > 2) return [];
    one.rage++;
    return [{ actorId: one.id, buffId: buffs.rage }];
  };

  const act = (one: Duellist): BattleActionResultDTO[] => {
    const { id: actorId, foe, isBound } = one;
    if (isBound) {
      for (const mark of binding) one.marks.delete(mark);
      return [{ actorId, leftBuffs: one.shown, awake: true }];
    }
    one.isLight = one.power('dodged') > 0 && one.marks.delete(buffs.shadow);
    const leftBuffs = one.shown;
    const preBuffs = rage(one);
    const art = one.nextArt();
    const parried = !art && !foe.isBound && succeeds(foe, 'P_AntiJingzhun', 'P_JingZhun');
    const blow = art ? useArt(one, art) : strike(one, 1, undefined, parried);
    const turn = { actorId, leftBuffs, preBuffs, skill: [blow] };
    if (!parried) confuse(one, blow);
    if (art || isOver()) return [turn];
    if (!parried && happens(one.power('again')))
      turn.skill.push({ ...strike(one, 0.6), preBuffs: [{ actorId, buffId: buffs.again }] });
    if (!parried || blow.effects![0].dodge) return [turn];
    return [turn, { actorId: foe.id, leftBuffs: foe.shown, fightBack: true, skill: [strike(foe, 0.6)] }];
  };

  /** In each round the faster one is likely to act first; in the first round whoever lies in wait does. */
  const inOrder = () => {
    const ambush = rounds.length ? 0 : left.power('ambush') - right.power('ambush');
    const [mine, his] = [left.speed ** 2, right.speed ** 2];
    const isLeftFirst = ambush ? ambush > 0 : happens((100 * mine) / (mine + his || 1));
    const order = isLeftFirst ? [left, right] : [right, left];
    order.forEach((one, i) => {
      one.isFirst = !i;
      one.roundsFought = rounds.length;
      for (const [mark, end] of one.marks) if (end <= rounds.length) one.marks.delete(mark);
      one.gather();
    });
    return order;
  };

  const open = (one: Duellist): BattleBuffDTO[] => {
    const { id: actorId, combined } = one;
    for (const buff of combined) one.marks.set(buff, Number.POSITIVE_INFINITY);
    const results: BattleBuffDTO[] = combined.map((buffId) => ({ actorId, buffId }));
    one.shield = Math.ceil((one.maxHp * one.power('shield')) / 100);
    const changeVal = [change('p_Shield', one.shield, one.shield)];
    return one.shield ? [...results, { actorId, buffId: buffs.shield, changeVal }] : results;
  };

  const opening = [left, right].flatMap(open);
  while (rounds.length < roundLimit && !isOver()) {
    const order = inOrder();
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
