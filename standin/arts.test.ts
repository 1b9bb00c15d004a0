/*
 * Pits two fighters with equal figures against each other, so that only their arts and chance can
 * make a difference. A look boils one report down to a number, which is summed over many duels,
 * once with the art on trial and once without it; the first sum has to be greater, so looks where
 * less is better are negated. Two further tests count the blows within a strike and search the
 * tables of arts for rows that bring nothing.
 */
import { expect, test } from 'vitest';
import type { BattleResultDTO } from '../src/proto/server';
import { blows, buffs, powersOf } from './arts';
import { duel, type Fighter } from './battle';
import { Config, long, number } from './game';
import { World } from './world';

type Arts = Fighter['arts'];
/**
 * Reports tell the fighters apart by id alone, so these two must differ.
 */
const [me, foe] = [10001, 10002];
const level = 60;
/**
 * Place, art and level: a sword is used from place 1, a finishing move from place 4. Rank and
 * secrets may follow and count as 0 when left out.
 */
const sword = [1, 1011, level];
const finisher = [4, 2011, level];

/** Lives long enough to show all that he can. */
const fighter = (id: number, arts: Arts): Fighter => ({
  group: { id },
  props: [
    { type: 'P_Attack', val: long(1000) },
    { type: 'P_Defend', val: long(500) },
    { type: 'P_Hp', val: long(12_000) },
    { type: 'P_Speed', val: long(200) },
  ],
  arts,
});

const turnsOf = ({ rounds = [] }: BattleResultDTO) => rounds.flatMap(({ turns = [] }) => turns);
/**
 * A turn holds two strikes when somebody strikes again, while the answer to a parry is a turn of
 * its own.
 */
const skillsOf = (report: BattleResultDTO, actor: number) =>
  turnsOf(report).flatMap(({ actorId, skill = [] }) => (actorId === actor ? skill : []));
const effectsOf = (report: BattleResultDTO, actor: number) =>
  skillsOf(report, actor).flatMap(({ effects = [] }) => effects);
/**
 * Gathers what appears at the opening, at the start of a round and after a strike. What stands in
 * preBuffs, such as rage, is not counted.
 */
const buffsOf = ({ rounds = [], buffs: opening = [], ...report }: BattleResultDTO) => [
  ...opening,
  ...rounds.flatMap(({ buffs = [] }) => buffs),
  ...turnsOf({ rounds, ...report }).flatMap(({ skill = [] }) => skill.flatMap(({ postBuffs = [] }) => postBuffs)),
];

type Look = (report: BattleResultDTO) => number;
/**
 * Losses are negative in a report, so subtracting them gives a positive sum. What a shield absorbs
 * is included.
 */
const worth = (actor: number): Look => {
  return (report) => effectsOf(report, actor).reduce((sum, { hpVal }) => sum - number(hpVal?.val), 0);
};
/**
 * An average per effect that lands, so dodges do not lower it. At least one must land in every
 * report, as 0 / 0 would turn the whole sum into NaN.
 */
const harm: Look = (report) => worth(me)(report) / effectsOf(report, me).filter(({ dodge }) => !dodge).length;
/**
 * Negated, so that less harm wins the comparison: -300 a blow is greater than -400.
 */
const suffered: Look = (report) => -worth(foe)(report) / effectsOf(report, foe).filter(({ dodge }) => !dodge).length;
const dodges: Look = (report) => effectsOf(report, foe).filter(({ dodge }) => dodge).length;
const criticals: Look = (report) => effectsOf(report, me).filter(({ huixin }) => huixin).length;
/**
 * The turn that strikes back belongs to whoever parried, so its actor tells whose parry it was.
 */
const parries: Look = (report) => turnsOf(report).filter((turn) => turn.fightBack && turn.actorId === me).length;
const parried: Look = (report) => -turnsOf(report).filter((turn) => turn.fightBack && turn.actorId === foe).length;
const health: Look = ({ attacker }) => number(attacker!.maxHp1);
const firsts: Look = ({ rounds = [] }) => rounds.filter(({ turns = [] }) => turns[0]?.actorId === me).length;
/**
 * Looks at the first round alone and gives at most 1 for a fight, while the look above counts all
 * rounds.
 */
const begins: Look = ({ rounds = [] }) => Number(rounds[0].turns![0].actorId === me);
const repeats: Look = (report) => turnsOf(report).filter(({ skill = [] }) => skill.length > 1).length;
const confused: Look = (report) =>
  -buffsOf(report).filter((it) => it.actorId === me && it.buffId === buffs.confused).length;
/**
 * Absolute values let wounds and healing both add up as positive. Only the first change of a buff
 * counts; if a shield takes part of a wound, that is the shield's part.
 */
const changed =
  (whom: number, buff: number): Look =>
  (report) =>
    buffsOf(report).reduce((sum, { actorId, buffId, changeVal = [] }) => {
      const change = actorId === whom && buffId === buff ? Math.abs(number(changeVal[0]?.val)) : 0;
      return sum + change;
    }, 0);
const received =
  (buff: number): Look =>
  (report) =>
    buffsOf(report).filter(({ actorId, buffId }) => actorId === foe && buffId === buff).length;

/** What many fights show of somebody with these arts. */
function seen(look: Look, arts: Arts, others: Arts) {
  // One world serves all the fights, so that chance moves on between them; a fresh one for each
  // would repeat the same duel 80 times. Starting anew in every call keeps the result repeatable.
  const world = new World({}, 7);
  const fights = Array.from({ length: 80 }, () => duel(world, fighter(me, arts), fighter(foe, others), 'BT_TEST'));
  return fights.reduce((sum, report) => sum + look(report), 0);
}

const venom = [1, 1014, level];
/**
 * The second of these heals, so a foe who has it shows whether his healing can be stopped.
 */
const [plain, seat] = [[sword, finisher], [[5, 3013, level]]];

// Columns are the title, the look, the arts on trial, the arts to compare with and those of the
// foe; the last two default to none. Whatever else a fighter needs stands on both sides: the pair
// of 1016 and 4014 is compared with another sword beside 4014, because 4014 alone already brings
// repeated strikes.
test.each<[string, Look, Arts, Arts?, Arts?]>([
  ['寒江钓雪剑 freezes', received(buffs.frozen), [[1, 1012, level]]],
  ['灵蛇剑 poisons', changed(foe, buffs.wound), [venom]],
  ['流火掌 burns', changed(foe, buffs.wound), [[4, 2014, level]]],
  ['黄泉一哭 stuns', received(buffs.stunned), [[4, 2018, level]]],
  ['铁匠三式 beside another sword', harm, [...plain, [2, 1011, level]], plain],
  ['寒江钓雪剑 beside another sword', criticals, [...plain, [2, 1012, level]], plain],
  ['灵蛇剑 beside another sword', harm, [venom, [2, 1014, level]], [venom]],
  ['夜雨十年灯 beside another sword', harm, [...plain, [3, 1016, level]], plain],
  ['铁砂掌 in a second place', parries, [...plain, [7, 2011, level]], plain],
  ['推浪手 in a second place', health, [...plain, [7, 2012, level]], plain],
  ['鹰爪功 in a second place', parried, [...plain, [8, 2013, level]], plain],
  [
    '流火掌 in a second place',
    changed(foe, buffs.wound),
    [
      [4, 2014, level],
      [7, 2014, level],
    ],
    [[4, 2014, level]],
  ],
  ['枯叶指 in a second place', (report) => -changed(foe, buffs.healing)(report), [[7, 2015, level]], [], seat],
  ['炉心诀', harm, [[5, 3011, level]]],
  ['不动钟', suffered, [[5, 3012, level]]],
  ['不动钟 of a high rank', suffered, [[5, 3012, level, 5]], [[5, 3012, level]]],
  ['枯坐功', changed(me, buffs.healing), seat],
  ['枯坐功 with its secrets', changed(me, buffs.healing), [[5, 3013, level, 0, 4]], seat],
  ['青囊诀', (report) => -changed(me, buffs.wound)(report), [[5, 3015, level]], [], [venom]],
  ['两仪归元', changed(me, buffs.shield), [[5, 3014, level]]],
  ['踏云步', firsts, [[6, 4011, level]]],
  ['鹤影步', dodges, [[6, 4012, level]]],
  ['片羽不沾', dodges, [[6, 4013, level]]],
  ['逐叶行', begins, [[6, 4015, level]]],
  ['无间影', repeats, [[6, 4014, level]]],
  [
    '风雨夜归',
    repeats,
    [
      [1, 1016, level],
      [6, 4014, level],
    ],
    [sword, [6, 4014, level]],
  ],
  ['止水心', confused, [[0, 5011, level]]],
  ['百鬼夜啼', harm, [...plain, [0, 6011, level]], plain],
])('%s: its promise is kept', (_, look, arts, without = [], others = []) => {
  // An equal sum fails too, so an art without any effect on its look cannot pass.
  expect(seen(look, arts, others)).toBeGreaterThan(seen(look, without, others));
});

test('the secrets of a sword leave a finishing move as it is', () => {
  const blowsOf = (art: number) => {
    const arts = [[1, 1013, level, 0, 10], finisher];
    const report = duel(new World({}, 7), fighter(me, arts), fighter(foe, []), 'BT_TEST');
    // A dodged strike has a single effect, the dodge itself, and would pass for a strike of one
    // blow.
    const strikes = skillsOf(report, me).filter(({ skillId, effects }) => skillId === art && !effects![0].dodge);
    return strikes.map(({ effects = [] }) => effects.length);
  };
  // Seven usual blows and one from the secrets make 8. The list must have exactly this one entry,
  // so it also fails if no strike landed or if a strike stopped early because the foe fell.
  expect([...new Set(blowsOf(1013))]).toEqual([blows[1013]!.blows! + 1]);
  // Extra blows belong to the art whose secrets grant them, so the finishing move keeps its 2.
  expect([...new Set(blowsOf(2011))]).toEqual([blows[2011]!.blows]);
});

test('no art, secret or combination does nothing', () => {
  const { KungFu, KungFuConfidential, KungFuCombination } = Config.Data;
  // Counts the kinds of power that were registered, without working out their amounts.
  const works = (...arts: number[][]) => powersOf(arts).powers.size;
  const idle = KungFu.filter(({ id, type }) => {
    const isBlow = type < 3;
    // An art below type 3 may do its work through its blow alone; others need a power. Place 5
    // will do for them, since it is not one of the second places, where the other effect would be
    // read.
    return (!isBlow || !blows[id]) && !works([type < 3 ? 1 : 5, id, 1]);
  });
  // Place 2 is a second place, so this reads what the art does there and leaves its blow aside.
  const idleBeside = KungFu.filter(({ id, type }) => type < 3 && !works([2, id, 1]));
  // Counts single contributions, not kinds: a secret that adds to a power already present would
  // leave the number of kinds unchanged.
  const count = (id: number, secrets: number) => {
    const { powers } = powersOf([[1, id, 1, 0, secrets]]);
    return [...powers.values()].flat().length;
  };
  // Comparing each threshold with one secret fewer shows what that very step adds.
  const idleSecrets = KungFuConfidential.filter(({ id, kungfuStrengthenShow }) =>
    kungfuStrengthenShow.some(([at]) => count(id, at) === count(id, at - 1)),
  );
  const idlePairs = KungFuCombination.filter(({ relation }) => {
    const arts = relation.map(([place, id]) => [place, id, 1]);
    return !powersOf(arts).combined.length;
  });
  // Comparing names instead of a count makes a failure say which rows are idle.
  expect([...idle, ...idleBeside, ...idleSecrets, ...idlePairs].map(({ name }) => name)).toEqual([]);
});
