/*
 * Lets lineups fight in worlds with fixed seeds and checks the report against the crickets
 * themselves. A fight changes the lineups it is given, so wounds can be read from them afterwards,
 * and a fresh fight needs a fresh lineup.
 */
import { expect, test } from 'vitest';
import { cricketBattle, lineup } from './cricketBattle';
import { Config } from './game';
import { World } from './world';

const kinds = Config.Data.Cricket;
const cricket = (i: number, force = 1) => ({
  cricketId: kinds[i].id,
  level: 10,
  endurance: 100 * force,
  momentum: 10 * force,
  atk: 10 * force,
  horn: 10 * force,
});
const three = [0, 1, 2].map((i) => cricket(i));

test('a fight ends with the last cricket of one side, and its bouts add up', () => {
  const world = new World({}, 7);
  for (let i = 0; i < 200; i++) {
    // The other side has three, two or one cricket in turn. Each bout fells at least one and the
    // last leaves a winner, so three against three takes at most 3 + 3 - 1 = 5 bouts.
    const [mine, his] = [lineup(three), lineup(three.slice(i % 3))];
    const { roundList = [], atkIsWin, round = 0 } = cricketBattle(world, mine, his);
    const bouts = roundList.filter(({ battleType }) => battleType === 'BT_ROUND_END');
    expect([bouts.length, roundList.at(-1)]).toEqual([round, bouts.at(-1)]);
    expect(round).toBeLessThanOrEqual(5);
    for (const { atk, def } of bouts) expect(atk!.isDead || def!.isDead).toBe(true);
    const alive = [mine, his].map((side) => side.some(({ endurance }) => endurance));
    // Two that fall together may have been the last of one side only.
    expect([atkIsWin, !atkIsWin]).toEqual(alive);
  }
});

test('strength decides, wounds stay, and equal worlds see equal fights', () => {
  // The defaults are built anew for every call, so no wounds pass from one fight to the next
  // unless a test hands over the same lineup.
  const fight = (seed: number, mine = lineup(three), his = lineup(three)) =>
    cricketBattle(new World({}, seed), mine, his);
  expect(fight(3)).toEqual(fight(3));
  const wins = (strength: number) =>
    Array.from({ length: 100 }, (_, i) => fight(i, lineup(three, strength))).filter(({ atkIsWin }) => atkIsWin).length;
  expect(wins(1.5)).toBeGreaterThan(85);
  expect(wins(1)).toBeGreaterThan(30);
  const mine = lineup([cricket(0, 3), cricket(1)]);
  fight(1, mine, lineup([cricket(2, 2)]));
  const [{ endurance, enduranceInit }] = mine;
  expect(endurance).toBeLessThan(enduranceInit);
  // Entry 0 opens the fight and entry 1 the first bout, before any bite, so the wound must stand
  // there unchanged.
  expect(fight(2, mine).roundList![1].atk!.endurance).toBe(endurance);
});
