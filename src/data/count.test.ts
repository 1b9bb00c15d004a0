/*
 * Combat power is checked as a chain: properties are added to a fresh record, the record gives a
 * base, and the arts in use raise it. Small tables stand in for the real ones, so the expected
 * numbers can be worked out by hand. Where the player's own power is asked for, a login state is
 * set first, because `Count` takes his properties from there.
 */
import { beforeEach, expect, test } from 'vitest';
import { useTables } from '../config/testing';
import { headless } from '../engine/testing';
import type { EquipDTO, PropDTO, PropType } from '../proto';
import { Count, setLoginData } from '.';

/**
 * Fills the low word alone, so it serves for whole numbers from 0 up to 2^31 - 1.
 */
const long = (value: number) => ({ low: value, high: 0, unsigned: false });
const prop = (type: PropType, value: number): PropDTO => ({ type, val: long(value) });
const power = (props: PropDTO[], kungfu?: number[][]) => {
  const data = Count.getDefCountData();
  Count.addPropDTOListToCountData(props, data);
  return Count.getCountDataPow(data, kungfu);
};

// Art amounts are [start, growth per level] in ten-thousandths: art 1 gives 0.12 in place 5 and
// 0.24 in a secondary one, art 2 gives 0.012 per level in a secondary one.
beforeEach(() => {
  headless();
  useTables({
    KungFu: [
      { id: 1, skillIdWl1: [1200, 0], skillIdWl2: [2400, 0] },
      { id: 2, skillIdWl1: [0, 0], skillIdWl2: [0, 120] },
    ],
    ConstServer: { forceAddSpecialTreatmentKungfu: [[1, 5, 2, 2]] },
    Monster: [{ id: 9, atk: 1000, def: 50, kungfuList: [[5, 1, 1]], fightProperty: [[27, 5000]] }],
    BronzeMenConst: [{ id: 1, type: 4020520, value: 100 }],
  });
});

// Rates count in ten-thousandths. For 260, Ruili doubles the attack and HuiBuff counts three
// tenths: 100 × 2 × 1.3.
test.each<[string, PropDTO[], number]>([
  ['nothing', [], 0],
  ['attack', [prop('P_Attack', 100)], 100],
  ['defence', [prop('P_Defend', 100)], 200],
  ['health', [prop('P_Hp', 100)], 20],
  ['speed', [prop('P_Speed', 10)], 33],
  ['a rate of attack', [prop('P_Attack', 100), prop('P_AttackPercent', 5000)], 150],
  ['a flat combat value', [prop('P_AntiHuixin', 7)], 7],
  ['what raises everything', [prop('P_Attack', 100), prop('P_Ruili', 10000), prop('P_HuiBuff', 10000)], 260],
  ['what does not count', [prop('P_Attack', 100), prop('p_Shield', 500), prop('P_MaxHp', 500)], 100],
])('the power of %s', (_, props, expected) => expect(power(props)).toBe(expected));

// The arts' sum is divided by 12: 0.12 in place 5 makes 1000 × 1.01 = 1010. Place 4 counts a fifth
// of that, hence 1002.
test.each([
  ['an inner art', [[5, 1, 1, 0]], 1010],
  ['an ultimate', [[4, 1, 1, 0]], 1002],
  ['a second ultimate', [[7, 1, 1, 0]], 1020],
  ['a kungfu without a row', [[5, 77, 1, 0]], 1000],
  ['a kungfu in no place', [[0, 1, 1, 0]], 1000],
  // 1000 × (1 + (0.024 + 2 × 0.12) / 12)
  ['a main sword that brings both secondary ones', [[1, 1, 10, 5]], 1022],
  [
    'the same with one place taken',
    [
      [1, 1, 10, 5],
      [3, 2, 0, 0],
    ],
    1012,
  ],
  ['the same below its rank', [[1, 1, 10, 4]], 1002],
  ['the same of a monster, which has no ranks', [[1, 1, 10]], 1002],
])('the power with %s', (_, kungfu, expected) => expect(power([prop('P_Attack', 1000)], kungfu)).toBe(expected));

test('the gain of a piece of equipment', () => {
  setLoginData({ allinfo: { playerProps: [prop('P_Attack', 1000), prop('P_AttackPercent', 1000)] } });
  const sword: EquipDTO = { attack: long(100), props: [prop('P_AttackPercent', 1000)] };
  expect(Count.userNowPower).toBe(1100);
  // With the sword it is 1100 × 1.2. A second argument is the piece taken off: below, 900 × 1.1
  // leaves 990, which is 110 less.
  expect(Count.countEquipPowDiff(sword)).toBe(1320 - 1100);
  expect(Count.countEquipPowDiff(sword, sword)).toBe(0);
  expect(Count.countEquipPowDiff({}, { attack: long(100) })).toBe(-110);
  expect(Count.countEquipPow(sword)).toBe(1320);
});

test('the power of monsters and of the bronze-men alley', () => {
  // Attack raised by half and twice the defence make 1600; the inner art adds a hundredth.
  expect(Count.countMonsterPow(9)).toBe(1616);
  // Monsters have no rank: their main sword brings no others.
  expect(power([prop('P_Attack', 1000)], [[1, 1, 10]])).toBe(1002);
  const attributeInfo = [4020520, 4020520, 1].map((id) => ({ id, num: long(10) }));
  setLoginData({ allinfo: { playerProps: [prop('P_Attack', 1000)], tongRenXiangPlayerInfo: { attributeInfo } } });
  expect(Count.getUserNowPower_tongren()).toBe(1200);
  const opponent = { props: [prop('P_Attack', 1000)], neigong: { tplId: 1 }, jueji: {} };
  // An empty place stays in the list with id 0, which has no row and adds nothing.
  expect(Count.getPlayerKungfuNumberFormat(opponent)).toEqual([
    [4, 0, 0, 0],
    [5, 1, 0, 0],
  ]);
  expect(Count.getEnemyNowPower_tongren(opponent)).toBe(1010);
});
