/**
 * `npm run bench [name …]`: runs the files of `bench/` and prints their figures, one `name: ratio (detail)` a line.
 * The ratio is to a bare baseline of the same run: less is better. `± 0.05` says how far it swings. Indented lines tell more.
 */
import '../src/engine/testing-setup.ts';
import { readdirSync } from 'node:fs';
import { setFlagsFromString } from 'node:v8';

// A message that is decoded a thousand times teaches the engine to keep its objects for long, which takes three times as
// long; a game decodes it once.
setFlagsFromString('--no-allocation-site-pretenuring');

const folder = new URL('../bench/', import.meta.url);
const wanted = process.argv.slice(2);
// Modules for the browser stand beside them as `name.page.ts`.
const names = readdirSync(folder).flatMap((file) => /^([^.]+)\.ts$/.exec(file)?.[1] ?? []);

for (const name of wanted) {
  if (!names.includes(name)) throw new Error(`There is no bench "${name}", only ${names.join(', ')}.`);
}
for (const name of wanted.length ? wanted : names.sort()) {
  const { default: measure } = await import(new URL(`${name}.ts`, folder).href);
  for (const line of await measure()) console.log(line);
}
process.exit();
