/**
 * The game's code comes in portions: a unit is the folder of a feature. Its screens and the logic of its components load
 * when the first of its screens opens, and so does its `screens.ts`.
 * Its `index.ts`, its `calls.ts` and its listener come once home stands.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, join, relative, resolve } from 'node:path';
import type { PackageData } from '../../src/kit/data';
import { PanelNames } from '../../src/ui/PanelNames';
import type { Package } from './project';
import { logicOf, viewName } from './views';
import type { Problem } from './xml';

const header = '// Written by the layout build: change the layout files and features instead.\n';
const features = 'src/features/';
/** Home cannot stand without these: they come with it. */
const atHome = ['fight', 'guide', 'item', 'main', 'stage', 'world'];

interface Source {
  path: string;
  text: string;
  /** The screens in it: classes that are called like the key of a screen. */
  screens: string[];
}

const pathOf = (path: string) => path.replace(/\.ts$/, '');
const nameOf = (path: string) => basename(path, '.ts');

/** "login", "widgets" or the feature that a file belongs to. */
const unitOf = (path: string) => /^src\/(?:features\/)?(\w+)\//.exec(path)![1];

function sourcesIn(root: string): Source[] {
  return ['src/features', 'src/login', 'src/widgets'].flatMap((folder) => {
    if (!existsSync(join(root, folder))) return [];
    const files = readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).sort();
    return files
      .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts') && nameOf(file) !== 'testing')
      .map((file) => {
        const path = `${folder}/${file.replaceAll('\\', '/')}`;
        const text = readFileSync(join(root, path), 'utf8');
        const classes = [...text.matchAll(/^export class (\w+)[^{]* extends /gm)].map(([, name]) => name);
        const screens = classes.filter((name) => name in PanelNames);
        return { path, text, screens };
      });
  });
}

/** Files whose code a file takes along, by their paths without ending. */
function importsOf({ path, text }: Source) {
  const found = text.matchAll(/^(?:import|export) (?!type )(?:[^;]*? from )?'(\.[^']+)'/gm);
  return [...found].map(([, to]) => relative(process.cwd(), resolve(dirname(path), to)).replaceAll('\\', '/'));
}

const viewImport = /^import \{([^}]*)\} from '[./]+ui\/views\/(\w+)'/gm;

/** The packages whose view classes a file takes along. */
const viewsIn = (text: string) => [...text.matchAll(viewImport)].map(([, , name]) => name);

/** What the screens and views in these files are made of: all components inside them. */
function componentsOf(sources: Source[], packages: Package[]) {
  const names = new Map(
    packages.flatMap(({ data, faces }) =>
      [...faces].map(([name, face]) => [`${data.name}/${viewName(name, face)}`, `${data.name}/${name}`] as const),
    ),
  );
  const start = sources.flatMap(({ text, screens }) => [
    ...packages.flatMap(({ data }) => screens.map((screen) => `${data.name}/${screen}`)),
    ...[...text.matchAll(viewImport)].flatMap(([, views, pack]) =>
      views.split(',').flatMap((view) => names.get(`${pack}/${view.trim()}`) ?? []),
    ),
  ]);
  return closure(start, new Map(packages.map(({ data }) => [data.name, data]))).components;
}

/** All text values in compiled data. */
function* textsIn(value: unknown): Generator<string> {
  if (typeof value === 'string') yield value;
  else if (value && typeof value === 'object') for (const each of Object.values(value)) yield* textsIn(each);
}

/** Every component that is built with the given ones, and the packages of all of them and of their pictures. */
function closure(start: string[], packages: Map<string, PackageData>) {
  const components = new Set<string>();
  const needed = new Set<string>();
  const visit = (text: string) => {
    const [name, component] = text.replace(/^ui:\/\//, '').split('/');
    const data = packages.get(name);
    if (!data || !component) return;
    if (!text.startsWith('ui://') && !data.components[component]) return;
    needed.add(name);
    if (text.startsWith('ui://') || components.has(text)) return;
    components.add(text);
    for (const each of textsIn(data.components[component])) if (each.includes('/')) visit(each);
  };
  start.forEach(visit);
  return { components, packages: needed };
}

/** Modules that load the game's portions and say what is in them, by their paths; and what stands in the wrong one. */
export function unitsOf(root: string, packages: Package[]) {
  const sources = sourcesIn(root);
  const byPath = new Map(sources.map((source) => [pathOf(source.path), source]));
  const data = new Map(packages.map((each) => [each.data.name, each.data]));
  const first = packages.filter(({ bundle }) => bundle === 'main' || bundle === 'fguiFirstLogin');

  /** Components with logic, by the unit that the logic belongs to. */
  const logics = packages.flatMap((pack) =>
    [...pack.faces].flatMap(([name, face]) => {
      if (!face.logic) return [];
      const { path, name: logic } = logicOf(face);
      return [{ pack, name, view: viewName(name, face), path, logic, unit: unitOf(`src/${path}`) }];
    }),
  );
  const logicAt = new Map(logics.map((each) => [`${each.pack.data.name}/${each.name}`, each]));
  const packageOf = (screen: string) => packages.find(({ data }) => data.components[screen])?.data.name;

  const units = [...new Set(sources.filter(({ path }) => path.startsWith(features)).map(({ path }) => unitOf(path)))];
  const files: Record<string, string> = {};

  /** A module whose `join` makes screens known and gives views their logic. */
  const joining = (folder: string, screens: Source[], joined: typeof logics, bound: Package[], more = '') => {
    const views = [...new Set([...bound, ...joined.map(({ pack }) => pack)])].map(({ data }) => data.name);
    const keys = screens.flatMap((source) => source.screens);
    return [
      header,
      keys.length && `import { registerPanels } from '${folder}ui/registerPanels';\n`,
      bound.length && `import { binders } from '${folder}ui/UIPackages';\n`,
      ...views.map((name) => `import * as ${name} from '${folder}ui/views/${name}';\n`),
      ...joined.map(
        ({ pack, name, logic, path }) => `import { ${logic} as ${pack.data.name}_${name} } from '${folder}${path}';\n`,
      ),
      ...screens.map(
        ({ path, screens }) =>
          `import { ${screens.join(', ')} } from '${folder}${pathOf(path).slice('src/'.length)}';\n`,
      ),
      more && `import { register } from '${folder}${more}';\n`,
      '\n/** Makes the screens known, and gives the views their logic. */\nexport function join() {\n',
      bound.length &&
        `  Object.assign(binders, { ${bound.map(({ data: { name } }) => `${name}: ${name}.${name}Binder`).join(', ')} });\n`,
      ...joined.map(({ pack, name, view }) => `  ${pack.data.name}.${view}.Logic = ${pack.data.name}_${name};\n`),
      keys.length && `  registerPanels({ ${keys.join(', ')} });\n`,
      more && '  register();\n',
      '}\n',
    ]
      .filter(Boolean)
      .join('');
  };

  const withScreens = (unit: string) => sources.filter(({ path, screens }) => unitOf(path) === unit && screens.length);
  const isFirst = ({ pack }: (typeof logics)[number]) => first.includes(pack);
  files['src/generated/login.ts'] = joining('../', withScreens('login'), logics.filter(isFirst), first);
  const shared = logics.filter((each) => !isFirst(each) && !units.includes(each.unit));
  const usedByWidgets = new Set(
    sources.filter(({ path }) => unitOf(path) === 'widgets').flatMap(({ text }) => viewsIn(text)),
  );
  const early = packages.filter(
    (each) => !first.includes(each) && (usedByWidgets.has(each.data.name) || shared.some(({ pack }) => pack === each)),
  );
  const behindHome = lightOf(sources, byPath);
  const isAtHome = (source: Source) => {
    const unit = unitOf(source.path);
    return !units.includes(unit) || atHome.includes(unit) || behindHome.has(source);
  };
  const seenAtHome = componentsOf(sources.filter(isAtHome), packages);
  files['src/generated/widgets.ts'] = joining('../', withScreens('widgets'), shared, early);
  for (const unit of units) {
    const joined = logics.filter((each) => each.unit === unit);
    const more = byPath.has(`${features}${unit}/screens`) ? `features/${unit}/screens` : '';
    files[`src/generated/units/${unit}.ts`] = joining('../../', withScreens(unit), joined, [], more);
  }

  // What a unit needs beside itself
  const rows = units.map((unit) => {
    const own = sources.filter(({ path }) => unitOf(path) === unit);
    const screens = own.flatMap((source) => source.screens);
    const needed = closure(
      screens.map((screen) => `${packageOf(screen)}/${screen}`),
      data,
    );
    const owners = [...needed.components].map((component) => logicAt.get(component)?.unit);
    const neighbours = [...new Set(owners)].filter((other) => other && other !== unit && units.includes(other));
    // Slips and dialogs that any screen may show come with home.
    const common = atHome.includes(unit) ? early.map(({ data }) => data.name) : [];
    const packs = [...new Set([...needed.packages, ...own.flatMap(({ text }) => viewsIn(text)), ...common])];
    const lists = [neighbours, packs].map((list) => JSON.stringify(list.sort()));
    const code = `import('./units/${unit}')`;
    const load = atHome.includes(unit) ? code : `loadFeatures().then(() => ${code})`;
    return `  ${unit}: { load: () => ${load}, isAtHome: ${atHome.includes(unit)}, needs: ${lists[0]}, packages: ${lists[1]} },\n`;
  });
  const screenRows = units.map((unit) => {
    const screens = withScreens(unit).flatMap((source) => source.screens);
    return screens.length ? `  ${unit}: [${screens.map((screen) => `'${screen}'`).join(', ')}],\n` : '';
  });
  const later = packages
    .filter((each) => !first.includes(each) && !early.includes(each) && each.faces.size)
    .map(({ data }) => data.name);
  files['src/generated/catalogue.ts'] = `${header}
let features: Promise<void> | undefined;

/** Brings what belongs to the other features while none of their screens is open. */
export function loadFeatures() {
  features ??= import('./behind').then(({ registerFeatures }) => registerFeatures());
  features.catch(() => {
    features = undefined;
  });
  return features;
}

/** How the code of each feature is loaded: after that of others, with these packages. */
export const units = {
${rows.join('')}};

/** The screens of each feature. */
export const screens = {
${screenRows.join('')}};

/** The view classes of each package. */
export const views = {
${later.map((name) => `  ${name}: () => import('../ui/views/${name}').then(({ ${name}Binder }) => ${name}Binder),\n`).join('')}};
`;

  // Types
  const allScreens = sources.flatMap(({ path, screens }) =>
    screens.map((name) => `  ${name}: typeof import('../${pathOf(path).slice('src/'.length)}').${name};\n`),
  );
  files['src/generated/Screens.ts'] = `${header}
/** The class of each screen that is built. */
export interface Screens {
${allScreens.join('')}}
`;
  const offering = ['app', 'data', 'net', 'platform', 'login', 'widgets'].flatMap((floor) =>
    existsSync(join(root, `src/${floor}/calls.ts`)) ? [[floor, `../${floor}/calls`]] : [],
  );
  for (const unit of units)
    if (byPath.has(`${features}${unit}/calls`)) offering.push([unit, `../features/${unit}/calls`]);
  files['src/generated/Calls.ts'] = `${header}
/** What floors and features offer to those that cannot reach them. */
export interface Calls {
${offering.map(([name, path]) => `  ${name}: typeof import('${path}');\n`).join('')}}
`;

  // What belongs to a feature while none of its screens is open
  const light = (chosen: string[]) => {
    const imports: string[] = [];
    const lines: string[] = [];
    for (const unit of chosen) {
      const at = `${features}${unit}/`;
      if (byPath.has(`${at}calls`)) {
        imports.push(`import * as ${unit}Calls from '../features/${unit}/calls';\n`);
        lines.push(`  calls.${unit} = ${unit}Calls;\n`);
      }
      for (const { path } of sources.filter(({ path }) => path.startsWith(at))) {
        const [, name] = /Hd_ServerMsgListener(\w+)\.ts$/.exec(path) ?? [];
        if (!name) continue;
        const listener = `${unitOf(path)}${name}`;
        imports.push(
          `import { Hd_ServerMsgListener${name} as ${listener} } from '../${pathOf(path).slice('src/'.length)}';\n`,
        );
        lines.push(`  registerListener('${name}', ${listener});\n`);
      }
      if (byPath.has(`${at}index`)) {
        imports.push(`import { register as ${unit} } from '../features/${unit}';\n`);
        lines.push(`  ${unit}();\n`);
      }
    }
    const text = lines.join('');
    return [
      header,
      text.includes('calls.') && "import { calls } from '../app/calls';\n",
      text.includes('registerListener') && "import { registerListener } from '../net/NewServerMsgRunner';\n",
      ...imports,
      `\n/** Lets these features hear the server, be called, and put in what they have for others. */\n`,
      `export function registerFeatures() {\n${text}}\n`,
    ]
      .filter(Boolean)
      .join('');
  };
  files['src/generated/atHome.ts'] = light(units.filter((unit) => atHome.includes(unit)));
  files['src/generated/behind.ts'] = light(units.filter((unit) => !atHome.includes(unit)));

  /** Of the packages that come with home, what is seen there. The rest follows with the first other feature. */
  const homeParts = early.map(({ bundle, data }) => {
    const seen = Object.entries(data.components).filter(([name]) => seenAtHome.has(`${data.name}/${name}`));
    return { bundle, data: { ...data, components: Object.fromEntries(seen) } };
  });
  return { files, homeParts, problems: misplaced(sources, byPath) };
}

const lightFile = /\/(index|calls|Hd_ServerMsgListener\w+)\.ts$/;

/** What is there of the features while none of their screens is open: these files, and what they take along. */
function lightOf(sources: Source[], byPath: Map<string, Source>) {
  const found = new Set(sources.filter(({ path }) => path.startsWith(features) && lightFile.test(path)));
  for (const source of found)
    for (const path of importsOf(source)) {
      const to = byPath.get(path) ?? byPath.get(`${path}/index`);
      if (to) found.add(to);
    }
  return found;
}

/** Screens come with their packages, so nobody but screens of the same feature may hold their code. */
function misplaced(sources: Source[], byPath: Map<string, Source>): Problem[] {
  const problems: Problem[] = [];
  const find = (path: string) => byPath.get(path) ?? byPath.get(`${path}/index`);
  for (const source of sources) {
    if (!source.path.startsWith(features)) continue;
    const isLight = lightFile.test(source.path);
    const seen = new Set<Source>();
    const follow = (from: Source, way: string[]) => {
      for (const path of importsOf(from)) {
        const to = find(path);
        if (!to?.path.startsWith(features) || seen.has(to)) continue;
        seen.add(to);
        const isForeign = unitOf(to.path) !== unitOf(source.path);
        if (to.screens.length && (isLight || isForeign)) {
          const through = way.length ? ` (through ${way.join(', ')})` : '';
          const reason = `holds the screen ${to.screens[0]}${through}, which loads by itself: use openPanel, shownPanel or refreshPanel`;
          problems.push({ file: source.path, line: 1, reason });
        } else if (isLight) follow(to, [...way, nameOf(to.path)]);
      }
    };
    follow(source, []);
  }
  return problems;
}
