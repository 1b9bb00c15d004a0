/** Tests with the game's own screens, as `npm run gen` has built them. */
import { readFileSync } from 'node:fs';
import { Texture, TextureSource } from 'pixi.js';
import { type Bundle, bundles } from '../engine';
import { joinViews } from '../generated/logic';
import { createRoot, type PackageData, packages, setTheme } from '../kit';
import { binders, type PackageName } from '../ui';

const read = (path: string) => JSON.parse(readFileSync(new URL(`../../${path}`, import.meta.url), 'utf8'));

/** After `headless()`: a root, the theme, and these packages with views and logic; "Common" is always there. */
export function useScreens(...paths: string[]) {
  setTheme(read('assets/main/Theme/theme.json'));
  createRoot();
  joinViews();
  for (const path of ['main/Theme', 'fgui/ZIcon', 'fgui/Common', ...paths]) {
    const data: PackageData = read(`.cache/packages/${path}.package.json`);
    const page = () => new Texture({ source: new TextureSource({ width: 2048, height: 2048 }) });
    packages.add(data, data.pages.map(page));
    binders[data.name as PackageName]?.bindAll();
  }
}

/** Pictures and skeletons of the resources come only when the test lets them, and then the last one first. */
export function lateResources(time: { advance(ms: number): void }) {
  const loads: (() => void)[] = [];
  const paths = new WeakMap<object, string>();
  bundles.load('localRemoteRes', (_, bundle) => {
    const load = bundle!.load.bind(bundle) as Bundle['load'];
    bundle!.load = (path, kind, done) => {
      const remember: typeof done = (error, asset) => {
        if (asset) paths.set(asset as object, path);
        done(error, asset);
      };
      loads.push(() => load(path, kind, remember));
    };
    bundles.register('localRemoteRes', bundle!);
  });
  time.advance(1);
  return {
    arrive() {
      for (const load of loads.splice(0).reverse()) {
        load();
        time.advance(5);
      }
    },
    /** Where a texture or skeleton came from, such as "head/master". */
    pathOf: (asset?: object) => asset && paths.get(asset),
  };
}
