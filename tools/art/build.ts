/** `npm run art [job …]`: draws what has changed, or the jobs that are named, into `assets/`. */
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { readdir, readFile, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build as figures } from './figures/index.ts';
import { fonts } from './fonts.ts';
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

/** What each job was last made from; committed with the results, so that a fresh copy has nothing to do. */
const RECORD = join(ROOT, 'art/built.json');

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
const built: Record<string, string> = existsSync(RECORD) ? JSON.parse(await readFile(RECORD, 'utf8')) : {};
const jobs: Job[] = [...packages, ...scenery, livingScenes, fonts, sounds];
if (!wanted.length || wanted.includes('figures')) await figures();

const studio = new Studio();
try {
  for (const job of jobs) {
    const inputs = await digest(job);
    if (wanted.length ? !wanted.includes(job.name) : built[job.name] === inputs) continue;
    const started = performance.now();
    await job.run(studio);
    built[job.name] = await digest(job);
    await writeFile(RECORD, `${JSON.stringify(built, null, 2)}\n`);
    console.log(`${job.name}: ${Math.round(performance.now() - started)} ms`);
  }
} finally {
  await studio.close();
}
