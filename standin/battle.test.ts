import { expect, test } from 'vitest';
import type { BattleBuffDTO, BattleResultDTO, PTValDTO } from '../src/proto/server';
import { duel, type Fighter, monster } from './battle';
import { Config, long, number } from './game';
import { World } from './world';

const stages = [...Config.Data.Level, ...Config.Data.LevelJingYing];

/** Somebody without arts whose combat power is this share of the monster's, as the table has it. */
function hero(monsterId: number, share: number): Fighter {
  const { level, pow } = Config.getMonster(monsterId)!;
  const [attack, defend, hp, speed] = Config.getRoleExp(level)!.props;
  const rest = 3.3 * speed;
  const more = (pow * share - rest) / (attack + 2 * defend + 0.2 * hp);
  const values = { P_Attack: attack * more, P_Defend: defend * more, P_Hp: hp * more, P_Speed: speed };
  const props = Object.entries(values).map(([type, value]) => ({ type: type as 'P_Hp', val: long(Math.round(value)) }));
  return {
    group: { id: 10001, name: '沈砚秋' },
    props,
    arts: [
      [1, 1012, 10],
      [4, 2014, 10],
      [5, 3014, 10],
    ],
  };
}

/** Plays a report as clients do and says what does not add up. */
function faults({ attacker, defender, buffs = [], rounds = [], win }: BattleResultDTO) {
  const found: string[] = [];
  const sides = new Map([attacker!, defender!].map(({ id, maxHp1 }) => [id, { hp: number(maxHp1), shield: 0 }]));
  const change = (id: number | undefined, { type, val, finalVal, finalVal2 }: PTValDTO) => {
    const side = sides.get(id)!;
    const value = type === 'P_Hp' ? 'hp' : 'shield';
    const now = Math.max(0, side[value] + number(val));
    // One point is as good as none.
    if (now !== number(finalVal) && !(now === 1 && !number(finalVal))) found.push(`${type} ${now} ${number(finalVal)}`);
    side[value] = number(finalVal);
    if (type === 'P_Hp' && number(finalVal2) !== side.shield) found.push('shield');
  };
  const take = (list: BattleBuffDTO[] = []) => {
    for (const { actorId, changeVal = [] } of list) for (const each of changeVal) change(actorId, each);
  };
  take(buffs);
  for (const { buffs, turns = [] } of rounds) {
    take(buffs);
    for (const [i, { actorId, skill = [], fightBack }] of turns.entries()) {
      if ([...sides.values()].some(({ hp }) => !hp)) found.push('somebody fights on');
      if (fightBack && turns[i - 1]?.actorId === actorId) found.push('parries himself');
      for (const { effects = [], postBuffs } of skill) {
        for (const { actorId: target, hpVal } of effects) {
          if (target === actorId) found.push('hits himself');
          if (hpVal) change(target, hpVal);
        }
        take(postBuffs);
      }
    }
  }
  if (!sides.get(defender!.id)!.hp !== win) found.push('the wrong one has won');
  return found;
}

test('every report adds up, blow by blow', () => {
  for (const [i, { id, monsterId }] of stages.entries()) {
    const report = duel(new World({}, i), hero(monsterId, 1), monster(monsterId), 'BT_STAGE');
    expect(faults(report), `${id}`).toEqual([]);
    expect(report.rounds!.length, `${id}`).toBeLessThanOrEqual(15);
  }
});

test('every stage can be won at about the power of its master, and lost', () => {
  const world = new World({}, 7);
  const wins = (monsterId: number, share: number) =>
    Array.from({ length: 30 }, () => duel(world, hero(monsterId, share), monster(monsterId), 'BT_STAGE')).filter(
      ({ win }) => win,
    ).length;
  const wrong = stages.filter(({ monsterId }) => wins(monsterId, 1.2) < 24 || wins(monsterId, 0.6) > 6);
  expect(wrong.map(({ name }) => name)).toEqual([]);
});

test('equal worlds give equal duels', () => {
  const fight = () => duel(new World({}, 3), hero(11020, 1), monster(11020), 'BT_STAGE');
  expect(fight()).toEqual(fight());
});
