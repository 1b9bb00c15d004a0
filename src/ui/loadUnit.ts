import { all, type Load } from '../app/all';
import type { Bundle } from '../engine';
import type { PackageName, PanelKey } from './PanelNames';
import { UIPackages, views } from './UIPackages';

/** A feature's screens and components, which are loaded as one code chunk. */
interface Unit {
  load(): Promise<{ join(): void }>;
  /** Needs only the part of its packages that home uses. */
  isAtHome: boolean;
  /** Other features whose components its screens contain. */
  needs: readonly string[];
  packages: readonly string[];
}

interface Catalogue {
  units: Record<string, Unit>;
  screens: Record<string, readonly string[]>;
  views: typeof views;
}

const units = new Map<string, Unit>();
const unitsOfScreens = new Map<string, string>();
const joined = new Set<string>();

/** Sets the list of features, which `npm run gen` generates. */
export function useCatalogue(catalogue: Catalogue) {
  Object.assign(views, catalogue.views);
  for (const [name, unit] of Object.entries(catalogue.units)) units.set(name, unit);
  for (const [name, keys] of Object.entries(catalogue.screens)) for (const key of keys) unitsOfScreens.set(key, name);
}

/** The feature that a screen belongs to. */
export const unitOf = (key: PanelKey) => unitsOfScreens.get(key);

/** Loads a feature's code and its packages, except those that the login has loaded. */
export function loadUnit(name: string | undefined, bundle: Bundle, done: (error?: Error) => void) {
  const unit = units.get(name ?? '');
  if (!unit) return done();
  const packages = unit.packages.filter((each) => bundle.has(each, 'package')) as PackageName[];
  const joins: (() => void)[] = [];
  all(
    [
      ...[...unit.needs, name!].map((each) => loadCode(each, joins)),
      ...packages.map(
        (each): Load =>
          (done) =>
            UIPackages[each].loadFromBundle(bundle, done, unit.isAtHome),
      ),
    ],
    (error) => {
      // Registers the screens only now that everything they need is loaded.
      if (!error) for (const join of joins) join();
      done(error);
    },
  );
}

const loadCode =
  (name: string, joins: (() => void)[]): Load =>
  (done) => {
    if (joined.has(name)) return done();
    units
      .get(name)!
      .load()
      .then(({ join }) => {
        joins.push(() => {
          if (!joined.has(name)) join();
          joined.add(name);
        });
        done();
      })
      .catch(done);
  };
