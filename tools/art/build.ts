/** `npm run art [job …]`: draws what has changed, or the jobs that are named, into `assets/`. */
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { build as figures } from './figures/index.ts';
import { packages } from './packages.ts';
import { scenery } from './scenery.ts';
import { livingScenes } from './scenes.ts';
import { sounds } from './sound/index.ts';
import { ROOT, Studio } from './studio.ts';

export interface Job {
  name: string;
  /** Files and folders that its result depends on. */
  inputs: string[];
  /** Anything else that it depends on. */
  key?(): Promise<string>;
  run(studio: Studio): Promise<void>;
}

/** What each job was last made from, a file each; committed with the results, so that a fresh copy has nothing to do. */
const recordOf = ({ name }: Job) => join(ROOT, 'art/built', name.replace('/', '.'));

async function digest({ inputs, key }: Job) {
  const hash = createHash('sha256');
  const add = async (path: string): Promise<void> => {
    const full = join(ROOT, path);
    if ((await stat(full)).isDirectory()) {
      for (const entry of (await readdir(full)).sort()) if (!entry.endsWith('.md')) await add(`${path}/${entry}`);
    } else hash.update(path).update(await readFile(full));
  };
  for (const path of inputs) await add(path);
  if (key) hash.update(await key());
  return hash.digest('hex').slice(0, 16);
}

const wanted = process.argv.slice(2);
const jobs: Job[] = [...packages, ...scenery, livingScenes, sounds];
const names = ['figures', ...jobs.map(({ name }) => name)];
const unknown = wanted.filter((name) => !names.includes(name));
if (unknown.length) {
  console.error(`There is no job ${unknown.join(', ')}. These are: ${names.join(', ')}`);
  process.exit(1);
}
if (!wanted.length || wanted.includes('figures')) await figures();

const studio = new Studio();
try {
  for (const job of jobs) {
    const inputs = await digest(job);
    const record = recordOf(job);
    const before = existsSync(record) ? (await readFile(record, 'utf8')).trim() : '';
    if (wanted.length ? !wanted.includes(job.name) : before === inputs) continue;
    const started = performance.now();
    await job.run(studio);
    await mkdir(dirname(record), { recursive: true });
    await writeFile(record, `${await digest(job)}\n`);
    console.log(`${job.name}: ${Math.round(performance.now() - started)} ms`);
  }
} finally {
  await studio.close();
}
