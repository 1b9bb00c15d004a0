/** Fights of crickets, bite by bite, in the form that clients play. */
import type { CricketSkillsRow } from '../src/config';
import type {
  CricketBattleType,
  GamerCricketBattleAttributeDTO,
  GamerCricketBattleBuffDTO,
  GamerCricketBattleReportDTO,
  GamerCricketBattleRoundDTO,
  GamerCricketBattleSkillDTO,
  GamerCricketInfo,
} from '../src/proto/server';
import { Config } from './game';

/** A cricket as it goes into the ring and comes out of it. */
export type Cricket = GamerCricketBattleAttributeDTO &
  Required<
    Pick<
      GamerCricketBattleAttributeDTO,
      | 'cricketId'
      | 'enduranceInit'
      | 'momentumInit'
      | 'atkInit'
      | 'hornInit'
      | 'endurance'
      | 'momentum'
      | 'atk'
      | 'horn'
    >
  >;

/** A lineup at full health, in the order of its bouts; `strength` multiplies all that they can do. */
export const lineup = (crickets: readonly GamerCricketInfo[], strength = 1): Cricket[] =>
  crickets.map(({ cricketId = 0, level, star, fixFeatures = [], randomFeatures = [], ...values }) => {
    const [endurance, momentum, atk, horn] = [values.endurance, values.momentum, values.atk, values.horn].map((value) =>
      Math.max(1, Math.round((value ?? 0) * strength)),
    );
    const full = { enduranceInit: endurance, momentumInit: momentum, atkInit: atk, hornInit: horn };
    const features = [...fixFeatures, ...randomFeatures];
    return { cricketId, level, star, features, ...full, endurance, momentum, atk, horn };
  });

/** What `buffTypeValue` begins with. */
const attributes = ['', 'endurance', 'momentum', 'atk', 'horn'] as const;
/** `castTime` of a feature. */
const [onEntering, inFight] = [1, 2];
/** An equal takes this part of another's health with one bite, and a little more each time. */
const bite = 0.3;
const fury = 0.15;

/** Whether `castTrriger` holds: one's own health or that of the other is low, or the other has more spirit. */
function applies({ castTrriger, castTrrigerValue }: CricketSkillsRow, one: Cricket, foe: Cricket) {
  const isLow = ({ endurance, enduranceInit }: Cricket) => endurance / enduranceInit < castTrrigerValue[0] / 10_000;
  return [() => true, () => isLow(one), () => isLow(foe), () => one.momentum < foe.momentum][castTrriger]?.() ?? false;
}

/** One side of the ring. */
class Side {
  one!: Cricket;
  buffs: GamerCricketBattleBuffDTO[] = [];
  readonly waiting: Cricket[];
  /** Each feature works once while its cricket stays. */
  private readonly shown = new Set<number>();

  constructor(readonly crickets: readonly Cricket[]) {
    this.waiting = crickets.filter(({ endurance }) => endurance);
  }

  get isBeaten() {
    return !this.waiting.length && !this.one?.endurance;
  }

  /** Who has won stays in the ring. */
  enter() {
    if (this.one?.endurance) return;
    this.one = this.waiting.shift()!;
    this.one.momentum = this.one.momentumInit;
    this.buffs = [];
    this.shown.clear();
  }

  /** A feature that has its moment now. */
  ready(moment: number, foe: Cricket) {
    const { one, shown } = this;
    return (one.features ?? [])
      .flatMap((id) => Config.getCricketSkills(id) ?? [])
      .find((skill) => skill.castTime === moment && !shown.has(skill.id) && applies(skill, one, foe));
  }

  /** What helps is for this side, what harms for the other. */
  cast({ id: skillId, buffID }: CricketSkillsRow, foe: Side): GamerCricketBattleSkillDTO {
    const buffList = buffID.map((buffId) => ({ buffId, round: Config.getCricketBuff(buffId)!.Duration }));
    this.shown.add(skillId);
    for (const buff of buffList) (isCurse(buff) ? foe : this).take(buff);
    return { skillId, buffList };
  }

  /** Blood and spirit change at once and for good. */
  take(buff: GamerCricketBattleBuffDTO) {
    const { one } = this;
    const [name, share] = changeBy(buff);
    this.buffs = [...this.buffs, buff];
    if (name === 'momentum') one.momentum = Math.max(1, Math.round(one.momentum * (1 + share)));
    if (name === 'endurance') {
      const endurance = one.endurance + Math.round(one.enduranceInit * share);
      one.endurance = Math.min(Math.max(1, endurance), one.enduranceInit);
    }
    this.weigh();
  }

  endBout() {
    this.buffs = this.buffs.map(({ buffId, round = 1 }) => ({ buffId, round: round - 1 })).filter(({ round }) => round);
    this.weigh();
  }

  /** Teeth and horns are as good as the buffs that last. */
  private weigh() {
    const { one, buffs } = this;
    for (const name of ['atk', 'horn'] as const) {
      const share = buffs.map(changeBy).reduce((sum, [changed, by]) => (changed === name ? sum + by : sum), 1);
      one[name] = Math.max(1, Math.round(one[`${name}Init`] * share));
    }
  }
}

const isCurse = ({ buffId = 0 }: GamerCricketBattleBuffDTO) => Config.getCricketBuff(buffId)!.buffTarget === 1;

/** What a buff changes, and by which part. */
function changeBy(buff: GamerCricketBattleBuffDTO) {
  const [type, , value] = Config.getCricketBuff(buff.buffId!)!.buffTypeValue;
  return [attributes[type], (isCurse(buff) ? -value : value) / 10_000] as const;
}

/**
 * Fights it out between two lineups, which keep their wounds. In each bout the one with more spirit bites more often and
 * frightens the other; who wins stays in the ring.
 */
export function cricketBattle(
  world: { random(): number },
  attackers: readonly Cricket[],
  defenders: readonly Cricket[],
): GamerCricketBattleReportDTO {
  const [left, right] = [new Side(attackers), new Side(defenders)];
  const roundList: GamerCricketBattleRoundDTO[] = [];
  const [atkList, defList] = [left, right].map(({ crickets }) =>
    crickets.map(({ cricketId, level, star }) => ({ cricketId, level, star })),
  );
  let round = 0;
  const tell = (battleType: CricketBattleType, more: GamerCricketBattleRoundDTO = {}) => {
    const [atk, def] = [left, right].map(({ one }) => one && { ...one, isDead: !one.endurance });
    roundList.push({ battleType, round, atk, def, atkBuffList: left.buffs, defBuffList: right.buffs, ...more });
  };

  /** What they can do now shows itself, one feature of each at a time. Clients add its buffs to those before. */
  const showOff = (moment: number) => {
    for (;;) {
      const [mine, his] = [left.ready(moment, right.one), right.ready(moment, left.one)];
      if (!mine && !his) return;
      const [atkBuffList, defBuffList] = [left.buffs, right.buffs];
      const atkTriggerSkill = mine && left.cast(mine, right);
      const defTriggerSkill = his && right.cast(his, left);
      tell('BT_TRIGGER_SKILL', { atkTriggerSkill, defTriggerSkill, atkBuffList, defBuffList });
    }
  };

  /** The harm that `side` does; who has lost heart runs, and is bitten harder. */
  const harm = (side: Side, foe: Side, bites: number, flees: boolean) => {
    const { enduranceInit, atk } = side.one;
    const force = bite * (1 + fury * bites) * ((2 * atk) / (atk + foe.one.horn)) * (flees ? 1.3 : 1);
    const changeValue = Math.min(foe.one.endurance, Math.ceil(enduranceInit * force * (0.8 + 0.4 * world.random())));
    foe.one.endurance -= changeValue;
    foe.one.momentum = Math.max(1, Math.round(foe.one.momentum * 0.8));
    side.one.momentum = Math.round(side.one.momentum * 1.1);
    return { attributeType: 'ATTR_ENDURANCE', changeValue: -changeValue, finalValue: foe.one.endurance } as const;
  };

  /** Bite after bite, until one lies or both do. */
  const fight = () => {
    const isLast = !left.waiting.length && !right.waiting.length;
    for (let bites = 0; left.one.endurance && right.one.endurance; bites++) {
      const share = left.one.momentum / (left.one.momentum + right.one.momentum);
      const luck = world.random();
      // Both may bite at once, and both may fall; the last bout has a winner.
      const both = !isLast && Math.abs(luck - share) < 0.08;
      const leftBites = luck < share;
      const flees = !both && (leftBites ? share > 0.65 : share < 0.35);
      const defAttrList = both || leftBites ? harm(left, right, bites, flees) : undefined;
      const atkAttrList = both || !leftBites ? harm(right, left, bites, flees) : undefined;
      tell('BT_ATTACK', { atkAttrList, defAttrList, AtkIsFlee: flees && !leftBites, DefIsFlee: flees && leftBites });
      if (left.one.endurance && right.one.endurance) showOff(inFight);
    }
  };

  tell('BT_BEGIN');
  while (!left.isBeaten && !right.isBeaten) {
    round++;
    left.enter();
    right.enter();
    tell('BT_ROUND_START');
    showOff(onEntering);
    fight();
    tell('BT_ROUND_END');
    left.endBout();
    right.endBout();
  }
  return { atkList, defList, roundList, atkIsWin: !left.isBeaten, round };
}
