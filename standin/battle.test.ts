/*
 * Checks duels in two ways: by replaying their reports and by counting who wins. Sample players
 * are scaled to a wanted combat power and sent against monsters from the game's tables, so a
 * change to those tables or to the rules of battle can upset the balance tested here. The
 * remaining tests compare the power that monsters show with the computed one, and make sure that
 * chance depends on the world alone.
 */
import { expect, test } from 'vitest';
import { firstRate } from '../src/data/bodyPower';
import type { KungfuEntry } from '../src/data/DatasExtKungfu';
import {
  type BattleBuffDTO,
  type BattleResultDTO,
  decodePropType,
  encodePropType,
  type PTValDTO,
} from '../src/proto/server';
import { duel, type Fighter, monster } from './battle';
import { Config, long, number } from './game';
import { powerOf } from './power';
import { World } from './world';

const stages = [...Config.Data.Level, ...Config.Data.LevelJingYing];

/** Players as they are at the levels 10, 25 and 40: what they are worth, as property:value, and their arts, as place:art:level:rank. */
const typical = [
  ['1:169 2:48 3:1028 4:66 5:10 6:6 7:6 8:10 10:13 11:12 12:9 13:4 29:100', '1:1011:17:1 2:1012:5:0 4:2011:5:1'],
  [
    '1:3158 2:1095 3:17659 4:691 5:342 6:192 7:144 8:103 10:238 11:235 12:126 13:1436 15:400 16:200 24:100 27:1235 28:720 29:1130 30:780',
    '1:1013:34:1 2:1012:39:4 3:1015:20:1 4:2018:8:0 5:3015:4:0 6:4015:5:1 7:2013:15:3 8:2015:9:2',
  ],
  [
    '1:22949 2:5028 3:119135 4:4286 5:11468 6:1150 7:792 8:1634 10:1278 11:1355 12:818 13:672 15:1600 16:1200 18:230 21:240 22:400 23:140 24:200 27:2150 28:1590 29:2505 30:1770',
    '1:1016:54:3 2:1012:60:6 3:1014:54:4 4:2018:35:2 5:3014:18:2 6:4014:15:2 7:2013:60:6 8:2015:45:6',
  ],
];
/**
 * Turns "1:1011:17:1 2:1012:5:0" into [[1, 1011, 17, 1], [2, 1012, 5, 0]].
 */
const read = (list: string) => list.split(' ').map((entry) => entry.split(':').map(Number));
const heroes = typical.map((lists) => {
  const [gains, arts] = lists.map(read);
  return { gains, arts, power: powerOf(new Map(gains as [number, number][]), arts as KungfuEntry[]) };
});

/** The one of them whose combat power is nearest, brought to exactly this one. */
function hero(power: number): Fighter {
  // The logarithm measures ratios, so half the power is as far away as double.
  const distance = (one: (typeof heroes)[number]) => Math.abs(Math.log(one.power / power));
  const [{ gains, arts, power: own }] = heroes.toSorted((one, other) => distance(one) - distance(other));
  // Only properties numbered below firstRate grow with the power; rates and arts stay as they are.
  // For twice the power, a scaled value of 169 becomes 338.
  const props = gains.map(([property, value]) => ({
    type: decodePropType[property],
    val: long(Math.round(property < firstRate ? (value * power) / own : value)),
  }));
  return { group: { id: 10001, name: '沈砚秋' }, props, arts };
}

const powerOfMonster = (id: number) => Config.getMonster(id)!.pow;

/** Plays a report as clients do and says what does not add up. */
function faults({ attacker, defender, buffs = [], rounds = [], win }: BattleResultDTO) {
  const found: string[] = [];
  // Both start with full health and no shield; a shield from the arts arrives with the opening
  // buffs.
  const sides = new Map([attacker!, defender!].map(({ id, maxHp1 }) => [id, { hp: number(maxHp1), shield: 0 }]));
  // Applies one change and compares the result with the one reported. Whatever is not health is
  // taken for shield.
  const change = (id: number | undefined, { type, val, finalVal, finalVal2 }: PTValDTO) => {
    const side = sides.get(id)!;
    const value = type === 'P_Hp' ? 'hp' : 'shield';
    const now = Math.max(0, side[value] + number(val));
    // One point is as good as none.
    if (now !== number(finalVal) && !(now === 1 && !number(finalVal))) found.push(`${type} ${now} ${number(finalVal)}`);
    // Going on from the reported value keeps one mistake from showing up again in all later
    // changes.
    side[value] = number(finalVal);
    // A change of health also reports the shield that is left, so the shield's own loss has to
    // come before it in the list.
    if (type === 'P_Hp' && number(finalVal2) !== side.shield) found.push('shield');
  };
  const take = (list: BattleBuffDTO[] = []) => {
    for (const { actorId, changeVal = [] } of list) for (const each of changeVal) change(actorId, each);
  };
  take(buffs);
  // Those who cannot move: they enter with a buff that forbids acting and leave with the turn in
  // which they awake.
  const bound = new Set<number | undefined>();
  for (const { buffs, turns = [] } of rounds) {
    // Wounds and healing at the start of a round come before its turns, in the order in which the
    // duel works them out.
    take(buffs);
    for (const [i, { actorId, skill = [], fightBack, awake }] of turns.entries()) {
      // Checked before every turn. Somebody who rises again has his health back by then, because
      // that is part of the buffs after the strike.
      if ([...sides.values()].some(({ hp }) => !hp)) found.push('somebody fights on');
      if (awake) bound.delete(actorId);
      // An answer to a parry directly follows the parried turn and must come from the other
      // fighter.
      if (fightBack && turns[i - 1]?.actorId === actorId) found.push('parries himself');
      for (const { effects = [], postBuffs } of skill) {
        for (const { actorId: target, hpVal, dodge } of effects) {
          if (target === actorId) found.push('hits himself');
          if (dodge && bound.has(target)) found.push('dodges without being able to move');
          if (hpVal) change(target, hpVal);
        }
        // After the effects, as a bursting shield or a rising fighter changes the health that the
        // blows have left.
        take(postBuffs);
        for (const { actorId, buffId } of postBuffs ?? []) if (Config.getKungFuBuff(buffId!)?.noAct) bound.add(actorId);
      }
    }
  }
  // The fight is won only if the defender has no health left; if he still stands after the last
  // round, the attacker has lost.
  if (!sides.get(defender!.id)!.hp !== win) found.push('the wrong one has won');
  return found;
}

test('every report adds up, blow by blow', () => {
  // A world of its own for each stage lets a failure be repeated without the fights before it.
  for (const [i, { id, monsterId }] of stages.entries()) {
    const report = duel(new World({}, i), hero(powerOfMonster(monsterId)), monster(monsterId), 'BT_STAGE');
    expect(faults(report), `${id}`).toEqual([]);
    expect(report.rounds!.length, `${id}`).toBeLessThanOrEqual(15);
  }
});

/**
 * Shared by all counts of victories below, so each goes on with the chance that the earlier ones
 * left. Adding or moving fights can shift later results a little.
 */
const world = new World({}, 7);
/** How many of a hundred fights against a monster somebody wins who has this share of its combat power. */
function wins(monsterId: number, share: number, fights = 20) {
  const somebody = hero(powerOfMonster(monsterId) * share);
  const won = Array.from({ length: fights }, () => duel(world, somebody, monster(monsterId), 'BT_STAGE').win);
  // With 20 fights the result moves in steps of 5: 13 victories give 65.
  return (100 * won.filter(Boolean).length) / fights;
}

test('every stage can be won at about the power of its master, and lost', () => {
  // Of 20 fights, at least 10 must be won with 1.25 times the master's power, and at most 8 with
  // 0.7 times.
  const wrong = stages.filter(({ monsterId }) => wins(monsterId, 1.25) < 50 || wins(monsterId, 0.7) > 40);
  expect(wrong.map(({ name }) => name)).toEqual([]);
});

test.each(heroes)('with a power of $power equal figures are an even fight', ({ power }) => {
  const { Level, LevelJingYing, ZxlLevels, YueYaQuanLevel } = Config.Data;
  const foes = [...Level, ...LevelJingYing, ...YueYaQuanLevel].map(({ monsterId }) => monsterId);
  const distance = (id: number) => Math.abs(Math.log(powerOfMonster(id) / power));
  // The eight foes nearest in power, whichever table they come from.
  const near = [...foes, ...ZxlLevels.map(({ enemyId }) => enemyId)]
    .sort((one, other) => distance(one) - distance(other))
    .slice(0, 8);
  // Eight foes with 20 fights each make 160 fights, which evens out chance and the quirks of
  // single monsters.
  const average = (share: number) => near.reduce((sum, id) => sum + wins(id, share), 0) / near.length;
  expect(average(0.9)).toBeLessThan(50);
  expect(average(1.1)).toBeGreaterThan(50);
});

test.each([
  [25, 1160, heroes[1]],
  [40, 1220, heroes[2]],
])('at level %i the board and the alley have somebody to beat, and somebody to come back for', (level, alley, one) => {
  // Takes the first row whose limit reaches the level, which relies on the limits ascending.
  const { level: realm } = Config.Data.RealmTable.find(({ levelLimit }) => level <= levelLimit)!;
  const wanted = Config.Data.TongJiLingTask.filter((task) => task.realm === realm);
  const men = Config.Data.BronzeMenEvent.filter(({ realmId, type }) => realmId === alley && type < 3);
  for (const foes of [wanted, men].map((rows) => rows.map(({ monsterId }) => monsterId))) {
    // Tries the first and last foe of each list, so the rows have to run from weak to strong. The
    // share cancels the monster's power: for a player of 1000 against 2000 it is 0.5, and he
    // fights with 1000 again.
    const won = [foes[0], foes.at(-1)!].map((id) => wins(id, one.power / powerOfMonster(id)));
    // More than 80 means at least 17 victories of 20; less than 50 means at most 9.
    expect(won[0]).toBeGreaterThan(80);
    expect(won[1]).toBeLessThan(50);
  }
});

test('monsters show the power that they have', () => {
  const wrong = Config.Data.Monster.flatMap(({ id, name, pow }) => {
    const { props, arts } = monster(id);
    // Back from names to the numbers that powerOf takes. Each property should occur once, as a
    // later pair would replace an earlier one in the map.
    const sums = props.map(({ type, val }) => [encodePropType[type!], number(val)] as const);
    const power = powerOf(new Map(sums), arts as KungfuEntry[]);
    // The message gives the computed figure in the form of a table entry.
    return pow === power ? [] : `Monster ${id} ${name}: "pow": ${power}`;
  });
  expect(wrong).toEqual([]);
});

test('equal worlds give equal duels', () => {
  // Each call makes its own world, since a second duel in the same one would go on with other
  // random numbers.
  const fight = () => duel(new World({}, 3), hero(5000), monster(11020), 'BT_STAGE');
  expect(fight()).toEqual(fight());
});
