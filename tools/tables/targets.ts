import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { ChildData, ComponentData } from '../../src/kit/data.ts';
import { componentsOf } from '../layout/compiled.ts';

const project = fileURLToPath(new URL('../..', import.meta.url));
const folder = 'assets/resources/config';

/** Reports screens and controls that tables name ("PanelMain-panel-btnBag") and no layout has; the layouts must be built. */
export function generate() {
  const components = new Map(['fgui', 'main'].flatMap((bundle) => [...componentsOf(project, bundle)]));
  const files = readdirSync(join(project, folder), { recursive: true, encoding: 'utf8' });
  for (const file of files.filter((name) => /Guide\w+\.json$/.test(name)))
    for (const [i, line] of readFileSync(join(project, folder, file), 'utf8')
      .split('\n')
      .entries())
      for (const [, path] of line.matchAll(/"(Panel\w+(?:-[\w-]+)?)"/g)) {
        const problem = problemOf(path, components);
        if (!problem) continue;
        console.error(`${folder}/${file}:${i + 1}: ${path}: ${problem}.`);
        process.exitCode = 1;
      }
}

function problemOf(path: string, components: ReadonlyMap<string, ComponentData>) {
  const [screen, , ...steps] = path.split('-');
  let place = [...components.values()].find(({ name }) => name === screen);
  if (!place) return `there is no screen ${screen}`;
  for (const step of steps) {
    // Rows of lists are made in the game.
    if (!place || Number(step) >= 0) return;
    const child: ChildData | undefined = place.children?.find(({ name }) => name === step);
    if (!child) return `there is no ${step} in ${place.name}`;
    place = child.use && components.get(child.use.of);
  }
}
