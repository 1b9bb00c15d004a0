/** Tests with the game's own screens, as `npm run gen` has built them. */
import { readFileSync } from 'node:fs';
import { Texture, TextureSource } from 'pixi.js';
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
