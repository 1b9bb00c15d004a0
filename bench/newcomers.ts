import { execFile } from 'node:child_process';
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { faultsOf, type Game } from '../standin/newcomers/lessons';

const players = 104;
/** A process plays so many, one after the other: each leaves something behind. */
const each = 8;
/** What everybody has done stands here afterwards, tap by tap. */
const folder = '.cache/newcomers';

/** A hundred people play for the first time, most of them with a way of their own: what is wrong with their lessons. */
export default async function () {
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder, { recursive: true });
  const out = join(folder, 'games.jsonl');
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
  const games: (Game & { story: string[] })[] = lines.map((line) => JSON.parse(line));
  for (const { temper, seed, story } of games) await writeFile(join(folder, `${temper}-${seed}.txt`), story.join('\n'));
  const faults = faultsOf(games);
  const lessons = games.reduce((sum, { lessons }) => sum + lessons.filter(({ steps }) => steps.length).length, 0);
  return [
    `newcomers: ${faults.length} faults in ${lessons} lessons of ${games.length}`,
    ...faults.sort().map((fault) => `  ${fault}`),
  ];
}
