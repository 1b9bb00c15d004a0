import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { bundles, Project } from './project.ts';
import { unitsOf } from './units.ts';
import { viewsOf } from './views.ts';
import type { Problem } from './xml.ts';

export interface Result {
  /** Packages whose compiled file is a new one. */
  changed: string[];
  problems: Problem[];
}

/** Turns layouts into compiled packages and view classes. The second run makes only what has changed since. */
export class LayoutBuild {
  private readonly project: Project;

  constructor(private readonly root = fileURLToPath(new URL('../..', import.meta.url))) {
    this.project = new Project(root);
  }

  run(): Result {
    const { packages, problems } = this.project.build();
    const byName = new Map(packages.map((each) => [each.data.name, each]));
    const changed: string[] = [];
    for (const each of packages) {
      const { name } = each.data;
      if (this.write(`.cache/packages/${each.bundle}/${name}.package.json`, JSON.stringify(each.data)))
        changed.push(name);
      this.write(`src/ui/views/${name}/index.ts`, viewsOf(each, byName));
    }
    const units = unitsOf(this.root, packages);
    for (const { bundle, data } of units.homeParts)
      this.write(`.cache/packages/${bundle}/${data.name}.home.json`, JSON.stringify(data));
    for (const [path, text] of Object.entries(units.files)) this.write(path, text);
    this.removeOthers(
      'src/generated',
      [...Object.keys(units.files), 'src/generated/units'].map((path) => path.slice('src/generated/'.length)),
    );
    this.removeOthers(
      'src/generated/units',
      Object.keys(units.files).map((path) => path.slice('src/generated/units/'.length)),
    );
    this.removeOthers(
      'src/ui/views',
      packages.map(({ data }) => data.name),
    );
    for (const bundle of bundles) {
      const own = (list: { bundle: string; data: { name: string } }[], ending: string) =>
        list.filter((each) => each.bundle === bundle).map(({ data }) => data.name + ending);
      this.removeOthers(`.cache/packages/${bundle}`, [
        ...own(packages, '.package.json'),
        ...own(units.homeParts, '.home.json'),
      ]);
    }
    return { changed, problems: [...problems, ...units.problems] };
  }

  /** Packages that are gone leave nothing behind. */
  private removeOthers(path: string, names: string[]) {
    const folder = join(this.root, path);
    if (!existsSync(folder)) return;
    for (const name of readdirSync(folder)) if (!names.includes(name)) rmSync(join(folder, name), { recursive: true });
  }

  /** Whether the file had another content. */
  private write(path: string, text: string) {
    const file = join(this.root, path);
    if (existsSync(file) && readFileSync(file, 'utf8') === text) return false;
    // In one piece: servers may be reading it, and another build may be writing it.
    const fresh = join(this.root, '.cache', `${process.pid}.new`);
    for (const each of [file, fresh]) mkdirSync(dirname(each), { recursive: true });
    writeFileSync(fresh, text);
    renameSync(fresh, file);
    return true;
  }
}

/** Builds all layouts. What is wrong is printed and left out, and the process ends as failed. */
export function generate() {
  const { problems } = new LayoutBuild().run();
  print(problems);
  if (problems.some(({ mild }) => !mild)) process.exitCode = 1;
}

/** The result builds the layouts anew at each call, and prints what is wrong when that has changed. */
export function follow() {
  const build = new LayoutBuild();
  let told = '';
  return () => {
    const { problems } = build.run();
    const found = JSON.stringify(problems);
    if (found !== told) print(problems);
    told = found;
  };
}

function print(problems: Problem[]) {
  for (const { file, line, reason, mild } of problems) console[mild ? 'warn' : 'error'](`${file}:${line}: ${reason}`);
}
