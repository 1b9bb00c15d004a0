/**
 * The game's code comes in portions: a unit is the folder of a feature. Its screens and the logic of its components load
 * when the first of its screens opens, and so does its `screens.ts`.
 * Its `index.ts`, its `calls.ts` and its listener come once home stands.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { PackageData } from '../../src/kit/data.ts';
import {
  callsModule,
  catalogueModule,
  featuresModule,
  joinModule,
  type Logic,
  screensModule,
  type Unit,
} from './modules.ts';
import type { Package } from './project.ts';
import { type Source, Sources, unitOf, viewsIn } from './sources.ts';
import { logicOf, viewName } from './views.ts';

/** Home cannot stand without these: they come with it. */
const atHome = ['fight', 'guide', 'item', 'main', 'stage', 'world'];
/** Floors that offer functions to those below. */
const floors = ['app', 'data', 'net', 'platform', 'login', 'widgets'];

/** Modules that load the game's portions, by their paths; what home shows of packages; and code in the wrong place. */
export function unitsOf(root: string, packages: Package[]) {
  const sources = new Sources(root);
  const { features } = sources;
  const logics = logicsIn(packages);
  const withScreens = (unit: string) => sources.of(unit).filter(({ screens }) => screens.length);

  const first = packages.filter(({ bundle }) => bundle === 'main' || bundle === 'fguiFirstLogin');
  const isFirst = ({ pack }: Logic) => first.includes(pack);
  /** Logic that belongs to no feature. */
  const shared = logics.filter((each) => !isFirst(each) && !features.includes(each.unit));
  const usedByWidgets = new Set(
    sources
      .of('widgets')
      .flatMap(viewsIn)
      .map(([pack]) => pack),
  );
  /** Packages that come with home. */
  const early = packages.filter(
    (each) => !first.includes(each) && (usedByWidgets.has(each.data.name) || shared.some(({ pack }) => pack === each)),
  );
  const later = packages.filter((each) => !first.includes(each) && !early.includes(each) && each.faces.size);

  const modules: Record<string, string> = {
    login: joinModule({ src: '../', screens: withScreens('login'), logics: logics.filter(isFirst), bound: first }),
    widgets: joinModule({ src: '../', screens: withScreens('widgets'), logics: shared, bound: early }),
    atHome: featuresModule(
      sources,
      features.filter((feature) => atHome.includes(feature)),
    ),
    behind: featuresModule(
      sources,
      features.filter((feature) => !atHome.includes(feature)),
    ),
    Screens: screensModule(sources),
    Calls: callsModule([
      ...floors
        .filter((floor) => existsSync(join(root, `src/${floor}/calls.ts`)))
        .map((floor) => [floor, floor] as const),
      ...features
        .filter((feature) => sources.has(feature, 'calls'))
        .map((feature) => [feature, `features/${feature}`] as const),
    ]),
    catalogue: catalogueModule(
      features.map((feature) => unit(feature, sources, packages, logics, early)),
      later.map(({ data }) => data.name),
    ),
  };
  for (const feature of features)
    modules[`units/${feature}`] = joinModule({
      src: '../../',
      screens: withScreens(feature),
      logics: logics.filter((each) => each.unit === feature),
      registers: sources.has(feature, 'screens') ? feature : undefined,
    });

  const files = Object.fromEntries(Object.entries(modules).map(([name, text]) => [`src/generated/${name}.ts`, text]));
  return { files, homeParts: homeParts(sources, packages, early), problems: sources.misplaced };
}

/** All components that have logic. */
const logicsIn = (packages: readonly Package[]) =>
  packages.flatMap((pack) =>
    [...pack.faces].flatMap(([name, face]): Logic[] => {
      if (!face.logic) return [];
      const { path, name: logic } = logicOf(face);
      return [{ pack, name, view: viewName(name, face), path, logic, unit: unitOf(path) }];
    }),
  );

/** What a feature needs beside itself. */
function unit(name: string, sources: Sources, packages: Package[], logics: readonly Logic[], early: Package[]): Unit {
  const own = sources.of(name);
  const screens = own.flatMap((source) => source.screens);
  const packageOf = (screen: string) => packages.find(({ data }) => data.components[screen])?.data.name;
  const needed = closure(
    screens.map((screen) => `${packageOf(screen)}/${screen}`),
    packages,
  );
  const owners = logics.filter(({ pack, name }) => needed.components.has(`${pack.data.name}/${name}`));
  const needs = new Set(
    owners.map(({ unit }) => unit).filter((unit) => unit !== name && sources.features.includes(unit)),
  );
  const isAtHome = atHome.includes(name);
  // Slips and dialogs that any screen may show come with home.
  const common = isAtHome ? early.map(({ data }) => data.name) : [];
  const packs = new Set([...needed.packages, ...own.flatMap(viewsIn).map(([pack]) => pack), ...common]);
  return { name, isAtHome, needs: [...needs], packages: [...packs], screens };
}

/** Of the packages that come with home, what is seen there. The rest follows with the first other feature. */
function homeParts(sources: Sources, packages: Package[], early: Package[]) {
  const { light } = sources;
  const isSeen = (source: Source) => !source.isFeature || atHome.includes(source.unit) || light.has(source);
  const seen = componentsOf(sources.all.filter(isSeen), packages);
  return early.map(({ bundle, data }) => {
    const components = Object.entries(data.components).filter(([name]) => seen.has(`${data.name}/${name}`));
    return { bundle, data: { ...data, components: Object.fromEntries(components) } };
  });
}

/** What the screens and views in these files are made of: all components inside them. */
function componentsOf(sources: readonly Source[], packages: Package[]) {
  const names = new Map(
    packages.flatMap(({ data, faces }) =>
      [...faces].map(([name, face]) => [`${data.name}/${viewName(name, face)}`, `${data.name}/${name}`] as const),
    ),
  );
  const start = sources.flatMap((source) => [
    ...packages.flatMap(({ data }) => source.screens.map((screen) => `${data.name}/${screen}`)),
    ...viewsIn(source).flatMap(([pack, view]) => names.get(`${pack}/${view}`) ?? []),
  ]);
  return closure(start, packages).components;
}

/** Every component that is built with the given ones, and the packages of all of them and of their pictures. */
function closure(start: readonly string[], packages: readonly Package[]) {
  const byName = new Map<string, PackageData>(packages.map(({ data }) => [data.name, data]));
  const components = new Set<string>();
  const needed = new Set<string>();
  const visit = (text: string) => {
    const [name, component] = text.replace(/^ui:\/\//, '').split('/');
    const data = byName.get(name);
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

/** All text values in compiled data. */
function* textsIn(value: unknown): Generator<string> {
  if (typeof value === 'string') yield value;
  else if (value && typeof value === 'object') for (const each of Object.values(value)) yield* textsIn(each);
}
