import { type Bundle, log } from '../engine';
import { packages } from '../kit';
import { type PackageName, type PanelKey, panelsOfPackages } from './PanelNames';

/** Register the view classes of each package with the kit; the generated code puts them in at start-up. */
export const binders: Partial<Record<PackageName, { bindAll(): void }>> = {};

/** Loaded just before one of their screens opens, and removed when the last of them is disposed. */
const onDemand: readonly PackageName[] = ['CuZhi', 'Fight', 'FightCjg', 'Mail', 'Setting', 'Skin'];

export class UIPackage {
  readonly onDemand: boolean;

  constructor(
    readonly name: PackageName,
    readonly panels: readonly PanelKey[],
  ) {
    this.onDemand = onDemand.includes(name);
  }

  get isLoaded() {
    return !!packages.get(this.name);
  }

  /** Calls back when the package is there and its view classes are bound: at once if it is loaded already. */
  loadFromBundle(bundle: Bundle, done: (error?: Error) => void) {
    if (this.isLoaded) {
      log.info('package is already loaded: ', this.name);
      return done();
    }
    packages.load(this.name, bundle, (error) => {
      if (error) log.error('package failed to load: ', this.name, error);
      else {
        log.info('package loaded: ', this.name);
        binders[this.name]?.bindAll();
      }
      done(error);
    });
  }

  remove() {
    if (!this.isLoaded) return;
    packages.remove(this.name);
    log.info('package removed: ', this.name);
  }
}

export const UIPackages = Object.fromEntries(
  Object.entries(panelsOfPackages).map(([name, panels]) => [name, new UIPackage(name as PackageName, panels)]),
) as { readonly [Name in PackageName]: UIPackage };
