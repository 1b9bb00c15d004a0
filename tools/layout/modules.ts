/** The modules of `src/generated`, which load the game's portions and say what is in them. */
import type { Package } from './project.ts';
import type { Source, Sources } from './sources.ts';

const header = '// Written by the layout build: change the layout files and features instead.\n';

/** A component with the class that is its code. */
export interface Logic {
  pack: Package;
  /** Of the component, and of its view class. */
  name: string;
  view: string;
  path: string;
  logic: string;
  /** To which the code belongs. */
  unit: string;
}

const lines = (...parts: (string | false | 0 | readonly string[])[]) => parts.filter(Boolean).flat().join('');
/** A file of `src`, as modules right in `src/generated` name it. */
const fromGenerated = (path: string) => `../${path.slice('src/'.length)}`;

interface Joined {
  /** From the module to `src`. */
  src: '../' | '../../';
  screens: readonly Source[];
  logics: readonly Logic[];
  /** Packages whose view classes it holds. */
  bound?: readonly Package[];
  /** A feature that has a `screens.ts`. */
  registers?: string;
}

/** A module whose `join` makes screens known and gives views their logic. */
export function joinModule({ src, screens, logics, bound = [], registers }: Joined) {
  const views = new Set([...bound, ...logics.map(({ pack }) => pack)].map(({ data }) => data.name));
  const keys = screens.flatMap((source) => source.screens);
  const binders = bound.map(({ data: { name } }) => `${name}: ${name}.${name}Binder`);
  return lines(
    header,
    keys.length && `import { registerPanels } from '${src}ui/registerPanels';\n`,
    bound.length && `import { binders } from '${src}ui/UIPackages';\n`,
    [...views].map((name) => `import * as ${name} from '${src}ui/views/${name}';\n`),
    logics.map(
      ({ pack, name, logic, path }) => `import { ${logic} as ${pack.data.name}_${name} } from '${src}${path}';\n`,
    ),
    screens.map(({ path, screens }) => `import { ${screens.join(', ')} } from '${src}${path.slice('src/'.length)}';\n`),
    !!registers && `import { register } from '${src}features/${registers}/screens';\n`,
    '\n/** Makes the screens known, and gives the views their logic. */\nexport function join() {\n',
    bound.length && `  Object.assign(binders, { ${binders.join(', ')} });\n`,
    logics.map(({ pack, name, view }) => `  ${pack.data.name}.${view}.Logic = ${pack.data.name}_${name};\n`),
    keys.length && `  registerPanels({ ${keys.join(', ')} });\n`,
    !!registers && '  register();\n',
    '}\n',
  );
}

/** What belongs to features while none of their screens is open: their calls, listeners and `index.ts`. */
export function featuresModule(sources: Sources, features: readonly string[]) {
  const imports: string[] = [];
  const steps: string[] = [];
  for (const feature of features) {
    if (sources.has(feature, 'calls')) {
      imports.push(`import * as ${feature}Calls from '../features/${feature}/calls';\n`);
      steps.push(`  calls.${feature} = ${feature}Calls;\n`);
    }
    for (const { path } of sources.of(feature)) {
      const [listener, name] = /Hd_ServerMsgListener(\w+)$/.exec(path) ?? [];
      if (!name) continue;
      imports.push(`import { ${listener} as ${feature}${name} } from '${fromGenerated(path)}';\n`);
      steps.push(`  registerListener('${name}', ${feature}${name});\n`);
    }
    if (sources.has(feature, 'index')) {
      imports.push(`import { register as ${feature} } from '../features/${feature}';\n`);
      steps.push(`  ${feature}();\n`);
    }
  }
  const text = steps.join('');
  return lines(
    header,
    text.includes('calls.') && "import { calls } from '../app/calls';\n",
    text.includes('registerListener') && "import { registerListener } from '../net/NewServerMsgRunner';\n",
    imports,
    '\n/** Lets these features hear the server, be called, and put in what they have for others. */\n',
    `export function registerFeatures() {\n${text}}\n`,
  );
}

/** How a feature loads. */
export interface Unit {
  name: string;
  /** It comes with home; the others follow later. */
  isAtHome: boolean;
  /** Other features whose components stand in its screens. */
  needs: readonly string[];
  packages: readonly string[];
  screens: readonly string[];
}

/** The list of the features, and of the packages whose view classes load later. */
export function catalogueModule(units: readonly Unit[], later: readonly string[]) {
  const unitRows = units.map(({ name, isAtHome, needs, packages }) => {
    const code = `import('./units/${name}')`;
    const load = isAtHome ? code : `loadFeatures().then(() => ${code})`;
    const [others, packs] = [needs, packages].map((list) => JSON.stringify(list.toSorted()));
    return `  ${name}: { load: () => ${load}, isAtHome: ${isAtHome}, needs: ${others}, packages: ${packs} },\n`;
  });
  const screenRows = units
    .filter(({ screens }) => screens.length)
    .map(({ name, screens }) => `  ${name}: [${screens.map((screen) => `'${screen}'`).join(', ')}],\n`);
  const viewRows = later.map(
    (name) => `  ${name}: () => import('../ui/views/${name}').then(({ ${name}Binder }) => ${name}Binder),\n`,
  );
  return `${header}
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
${unitRows.join('')}};

/** The screens of each feature. */
export const screens = {
${screenRows.join('')}};

/** The view classes of each package. */
export const views = {
${viewRows.join('')}};
`;
}

export function screensModule(sources: Sources) {
  const members = sources.all.flatMap(({ path, screens }) =>
    screens.map((name) => `  ${name}: typeof import('${fromGenerated(path)}').${name};\n`),
  );
  return `${header}
/** The class of each screen that is built. */
export interface Screens {
${members.join('')}}
`;
}

/** `offering`: the folders that have a `calls.ts`, by the name under which they offer it. */
export function callsModule(offering: readonly (readonly [name: string, folder: string])[]) {
  const members = offering.map(([name, folder]) => `  ${name}: typeof import('../${folder}/calls');\n`);
  return `${header}
/** What floors and features offer to those that cannot reach them. */
export interface Calls {
${members.join('')}}
`;
}
