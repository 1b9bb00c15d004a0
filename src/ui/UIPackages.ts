import { all, type Load } from '../app/all';
import { type Bundle, log } from '../engine';
import { packages } from '../kit';
import { type PackageName, type PanelKey, panelsOfPackages } from './PanelNames';

interface Binder {
  bindAll(): void;
}

/** By package; each registers the view classes with the kit. */
export const binders: Partial<Record<PackageName, Binder>> = {};
/** Lazy loaders of the binders that are not part of the start bundle. */
export const views: Partial<Record<PackageName, () => Promise<Binder>>> = {};

const loadBinder =
  (name: PackageName): Load =>
  (done) => {
    if (binders[name] || !views[name]) return done();
    views[name]().then((binder) => {
      binders[name] = binder;
      done();
    }, done);
  };

/** Packages that are unloaded when the last of their screens is disposed. */
const onDemand: readonly PackageName[] = ['CuZhi', 'Fight', 'FightCjg', 'Mail', 'Setting', 'Skin'];

class UIPackage {
  readonly onDemand: boolean;
  /** The loaded package for which the view classes were last bound. */
  private bound?: object;

  constructor(
    readonly name: PackageName,
    readonly panels: readonly PanelKey[],
  ) {
    this.onDemand = onDemand.includes(name);
  }

  get isLoaded() {
    return !!packages.get(this.name);
  }

  /** Whether the layout of a screen is loaded. */
  holds(screen: PanelKey) {
    return !!packages.get(this.name)?.components[screen];
  }

  /** Loads the package, or with `isForHome` only the part that home needs, and binds its view classes. */
  loadFromBundle(bundle: Bundle, done: (error?: Error) => void, isForHome = false) {
    all([loadBinder(this.name), (done) => packages.load(this.name, bundle, done, isForHome)], (error) => {
      if (error) log.error('package failed to load: ', this.name, error);
      // Binds also when the layouts were loaded earlier than the view classes.
      else if (this.bound === packages.get(this.name)) log.info('package is already loaded: ', this.name);
      else {
        log.info('package loaded: ', this.name);
        this.bound = packages.get(this.name);
        binders[this.name]?.bindAll();
      }
      done(error);
    });
  }

  remove() {
    if (!this.isLoaded) return;
    packages.remove(this.name);
    this.bound = undefined;
    log.info('package removed: ', this.name);
  }
}

export const UIPackages = Object.fromEntries(
  Object.entries(panelsOfPackages).map(([name, panels]) => [name, new UIPackage(name as PackageName, panels)]),
) as { readonly [Name in PackageName]: UIPackage };
