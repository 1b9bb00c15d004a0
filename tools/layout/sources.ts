import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, join, posix } from 'node:path';
import { PanelNames } from '../../src/ui/PanelNames.ts';
import type { Problem } from './xml.ts';

const features = 'src/features/';
/** What is there of a feature while none of its screens is open, with all that these files import. */
const lightFile = /\/(index|calls|Hd_ServerMsgListener\w+)\.ts$/;
const viewImport = /^import \{([^}]*)\} from '[./]+ui\/views\/(\w+)'/gm;

export interface Source {
  /** "src/features/mail/PanelMail", without its ending. */
  path: string;
  text: string;
  /** "login", "widgets" or the feature that it belongs to. */
  unit: string;
  isFeature: boolean;
  /** The screens in it: classes that are called like the key of a screen. */
  screens: string[];
}

const nameOf = ({ path }: Source) => basename(path);

/** "login", "widgets" or the feature that a path below `src/` belongs to. */
export const unitOf = (path: string) => /^(?:features\/)?(\w+)\//.exec(path)![1];

/** The view classes whose code a file takes along, as [package, class]. */
export const viewsIn = ({ text }: Source) =>
  [...text.matchAll(viewImport)].flatMap(([, views, pack]) => views.split(',').map((view) => [pack, view.trim()]));

/** The code of features, login and widgets. */
export class Sources {
  readonly all: readonly Source[];
  private readonly byPath: ReadonlyMap<string, Source>;

  constructor(root: string) {
    this.all = ['src/features', 'src/login', 'src/widgets'].flatMap((folder) => readFolder(root, folder));
    this.byPath = new Map(this.all.map((source) => [source.path, source]));
  }

  get features() {
    return [...new Set(this.all.filter(({ isFeature }) => isFeature).map(({ unit }) => unit))];
  }

  of(unit: string) {
    return this.all.filter((source) => source.unit === unit);
  }

  /** Whether a feature has a file of this name. */
  has(feature: string, name: string) {
    return this.byPath.has(`${features}${feature}/${name}`);
  }

  /** The files whose code one takes along. */
  private importsOf({ path, text }: Source) {
    const found = text.matchAll(/^(?:import|export) (?!type )(?:[^;]*? from )?'(\.[^']+)'/gm);
    return [...found].flatMap(([, to]) => {
      const target = posix.join(posix.dirname(path), to);
      return this.byPath.get(target) ?? this.byPath.get(`${target}/index`) ?? [];
    });
  }

  /** What is there of the features while none of their screens is open. */
  get light(): ReadonlySet<Source> {
    const found = new Set(this.all.filter(isLight));
    for (const source of found) for (const to of this.importsOf(source)) found.add(to);
    return found;
  }

  /** Screens come with their packages, so nobody but screens of the same feature may hold their code. */
  get misplaced(): Problem[] {
    const problems: Problem[] = [];
    for (const source of this.all.filter(({ isFeature }) => isFeature)) {
      const seen = new Set<Source>();
      const follow = (from: Source, way: string[]) => {
        for (const to of this.importsOf(from)) {
          if (!to.isFeature || seen.has(to)) continue;
          seen.add(to);
          if (to.screens.length && (isLight(source) || to.unit !== source.unit)) {
            const through = way.length ? ` (through ${way.join(', ')})` : '';
            const reason = `holds the screen ${to.screens[0]}${through}, which loads by itself: use openPanel, shownPanel or refreshPanel`;
            problems.push({ file: `${source.path}.ts`, line: 1, reason });
          } else if (isLight(source)) follow(to, [...way, nameOf(to)]);
        }
      };
      follow(source, []);
    }
    return problems;
  }
}

const isLight = ({ path, isFeature }: Source) => isFeature && lightFile.test(`${path}.ts`);

function readFolder(root: string, folder: string): Source[] {
  if (!existsSync(join(root, folder))) return [];
  const files = readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).sort();
  return files
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts') && basename(file) !== 'testing.ts')
    .map((file) => {
      const path = `${folder}/${file.replaceAll('\\', '/').replace(/\.ts$/, '')}`;
      const text = readFileSync(join(root, folder, file), 'utf8');
      const classes = [...text.matchAll(/^export class (\w+)[^{]* extends /gm)].map(([, name]) => name);
      return {
        path,
        text,
        unit: unitOf(path.slice('src/'.length)),
        isFeature: path.startsWith(features),
        screens: classes.filter((name) => name in PanelNames),
      };
    });
}
