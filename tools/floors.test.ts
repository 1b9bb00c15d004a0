/*
 * Reads the sources as text and collects each relative import that leads from one folder of the
 * list into a later one, so that a failure shows them all at once.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative, resolve, sep } from 'node:path';
import { expect, test } from 'vitest';

const source = resolve(import.meta.dirname, '../src');
/** From the ground up: a folder imports from itself and from those before it. */
const floors = 'engine kit proto config app data ui net platform widgets features login devtools'.split(' ');

test('no import goes up', () => {
  const upwards: string[] = [];
  for (const name of readdirSync(source, { recursive: true, encoding: 'utf8' })) {
    const floor = floors.indexOf(name.split(sep)[0]);
    if (floor < 0 || !/^(?!ui.views|.*generated).*(?<!\.test)\.ts$/.test(name)) continue;
    const code = readFileSync(join(source, name), 'utf8');
    for (const [, path] of code.matchAll(/(?:from|import) ?\(?'(\.[^']+)'/g)) {
      // The '..' takes the file name off: '../net/b' in ui/a.ts gives net, 7 against 6, and is
      // reported.
      const wanted = relative(source, resolve(source, name, '..', path)).split(sep)[0];
      if (floors.indexOf(wanted) > floor) upwards.push(`${name} imports ${path}`);
    }
  }
  expect(upwards).toEqual([]);
});
