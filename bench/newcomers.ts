import { execFile } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { availableParallelism, tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { faultsOf, type Game } from '../standin/newcomers/lessons';

const players = 104;
/** A process plays so many, one after the other: each leaves something behind. */
const each = 8;

/** A hundred people play for the first time, most of them with a way of their own: what is wrong with their lessons. */
export default async function () {
  const folder = await mkdtemp(join(tmpdir(), 'newcomers-'));
  const out = join(folder, 'games');
  const starts = Array.from({ length: players / each }, (_, i) => 1 + i * each);
  const play = async () => {
    for (let from = starts.shift(); from; from = starts.shift())
      await promisify(execFile)('npx', ['vitest', 'run', 'standin/newcomers'], {
        env: { ...process.env, GAMES: `${each}`, FROM: `${from}`, OUT: out },
        maxBuffer: 2 ** 28,
      });
  };
  const workers = Number(process.env.VITEST_MAX_WORKERS) || Math.ceil(availableParallelism() / 2);
  await Promise.all(Array.from({ length: workers }, play));
  const lines = (await readFile(out, 'utf8')).trim().split('\n');
  await rm(folder, { recursive: true });
  const games: Game[] = lines.map((line) => JSON.parse(line));
  const faults = faultsOf(games);
  const lessons = games.reduce((sum, { lessons }) => sum + lessons.filter(({ steps }) => steps.length).length, 0);
  return [
    `newcomers: ${faults.length} faults in ${lessons} lessons of ${games.length}`,
    ...faults.sort().map((fault) => `  ${fault}`),
  ];
}
