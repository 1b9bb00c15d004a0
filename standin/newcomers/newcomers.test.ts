/*
 * Plays whole games with a simulated newcomer and checks what the guide's lessons did to him.
 * Without GAMES in the environment a few short games are judged by faultsOf or by their arrows;
 * with it only the long run takes place, which judges nothing and writes its results down.
 */
import { appendFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { faultsOf, type Game } from './lessons';
import { Newcomer, type Temper, tempers } from './Newcomer';

const play = (seed: number, temper: Temper, level: number, reloadsAt?: string) =>
  new Newcomer(seed, temper, reloadsAt).play(level);

/** `npm run bench newcomers` plays many, to the end of their lessons. */
const { GAMES, FROM = '1', OUT = '' } = process.env;

test.skipIf(GAMES)('whoever obeys and whoever strays meets only lessons that he needs, and each once', async () => {
  const games: Game[] = [];
  // The obedient game must be among them: faultsOf learns from obedient players what a lesson
  // teaches, and without one no lesson could count as late.
  for (const temper of ['obedient', 'dots', 'doer', 'spender'] as const) games.push(await play(1, temper, 6));
  expect(faultsOf(games)).toEqual([]);
});

test.skipIf(GAMES).each([
  ['打一件兵器', 2],
  ['规矩不用改，炉火正旺', 2],
  ['头一件兵器，出炉了', 2],
  ['佩上它', 2],
  ['回炉边去', 1],
])(
  'whoever loads the page anew at 「%s」 wears his first weapon all the same, and is led to it no more',
  async (words, times) => {
    const { isArmed, lessons } = await play(1, 'obedient', 5, words);
    // The arrow at which he reloads is not recorded as a step, so this counts only arrows of these
    // words that he followed.
    const led = lessons.flatMap(({ steps }) => steps).filter((step) => step.words === '师父让你掌锤了');
    expect([isArmed, led.length]).toEqual([true, times]);
  },
);

test.runIf(GAMES)(
  'many newcomers',
  async () => {
    for (let seed = Number(FROM); seed < Number(FROM) + Number(GAMES); seed++) {
      const { temper, lessons, traps, isArmed, story } = await play(seed, tempers[seed % tempers.length], 20);
      // Written after each game, so those already played survive when a later one fails.
      appendFileSync(OUT, `${JSON.stringify({ seed, temper, lessons, traps, isArmed, story })}\n`);
    }
  },
  3_600_000,
);
