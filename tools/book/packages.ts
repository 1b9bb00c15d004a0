import { type Bundle, bundles } from '../../src/engine/index.ts';
import { type PackageData, packages, setTheme, type ThemeData } from '../../src/kit/index.ts';

type Load<T> = (done: (error?: Error, value?: T) => void) => void;

/** A load as a promise; nothing when it fails. */
export const loaded = <T>(load: Load<T>) => new Promise<T | undefined>((resolve) => load((_, value) => resolve(value)));

/** All UI packages with the bundles that hold them. */
export async function allPackages() {
  const found: { data: PackageData; bundle: Bundle }[] = [];
  for (const name of ['main', 'fgui', 'fguiFirstLogin', 'fguiFirstChooseRole']) {
    const bundle = await loaded<Bundle>((done) => bundles.load(name, done));
    const paths = bundle?.paths.filter((path) => bundle.has(path, 'package')) ?? [];
    const all = paths.map((path) => loaded<PackageData>((done) => bundle!.load(path, 'package', done)));
    for (const data of await Promise.all(all)) if (data) found.push({ data, bundle: bundle! });
  }
  return found;
}

/** Makes everything ready that layouts name: theme, fonts, packages. Gives the packages. */
export async function loadGame() {
  const found = await allPackages();
  const theme = found.find(({ data }) => data.name === 'Theme')!.bundle;
  setTheme((await loaded<ThemeData>((done) => theme.load('Theme/theme', 'json', done)))!);
  const font = await loaded<Bundle>((done) => bundles.load('font', done));
  if (font) await loaded((done) => font.load('', 'font', done));
  await Promise.all(found.map(({ data, bundle }) => loaded((done) => packages.load(data.name, bundle, done))));
  return found;
}
