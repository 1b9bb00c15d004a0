import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { picturesIn } from '../../src/kit/core/named.ts';
import { componentsOf } from '../layout/compiled.ts';
import { type AtlasOptions, writeAtlas } from './atlas.ts';
import type { Job } from './build.ts';
import { ROOT } from './studio.ts';

type Icons = Record<string, { sheet: string; id: string; name: string }>;

const SHEETS = 'art/packages';
const FOLDERS: Record<string, string> = { Theme: 'assets/main/Theme', Login: 'assets/fguiFirstLogin/Login' };

/** Icons are drawn at the size at which a tile of 104 shows them. */
const ICON = 76;
/** Which drawings of `art/icons` a package holds beside those on its own sheet. */
const ICONS: Record<string, (name: string) => boolean> = {
  Common: (name) => name.startsWith('ui_'),
  Login: (name) => ['ui_notice', 'ui_swap'].includes(name),
  ZIcon: (name) => !name.startsWith('ui_'),
};
const OPTIONS: Record<string, AtlasOptions> = { ZIcon: { quality: 75 }, Login: { quality: 78 } };

/** In pixels: a picture of this size belongs to one screen, and comes alone. */
const LARGE = 500 * 500;

const icons: Icons = JSON.parse(readFileSync(join(ROOT, 'art/icons/index.json'), 'utf8'));

function iconPage(wanted: (name: string) => boolean) {
  const pictures = Object.entries(icons)
    .filter(([name]) => wanted(name))
    .map(([name, { sheet, id }]) => `<img data-name="${name}" width="${ICON}" src="../icons/${sheet}#${id}">`);
  return `<!doctype html><link rel="stylesheet" href="sheet.css">${pictures.join('\n')}`;
}

/** Of a numbered series the code chooses one. */
const seriesOf = (name: string) => name.replace(/\d+$/, '');

/** The pictures of these screens, as "Package/image" without numbers. */
function shownIn(...screens: string[]) {
  const components = componentsOf(ROOT, 'fgui');
  const pictures = screens.flatMap((screen) => [...picturesIn(screen, (ref) => components.get(ref))]);
  return new Set(pictures.map(seriesOf));
}

/** What of the controls the very first picture shows. */
const FIRST = new Set(
  'bar barGold board buttonGold dim ember flare glow rowSmall shadeBottom shadow slotOn wood woodLight'.split(' '),
);

/** The pictures that are seen before the game is entered, as "Package/image". */
function atLogin() {
  const components = new Map(
    ['main', 'fguiFirstLogin', 'fguiFirstChooseRole'].flatMap((bundle) => [...componentsOf(ROOT, bundle)]),
  );
  return new Set([...components.keys()].flatMap((ref) => [...picturesIn(ref, (ref) => components.get(ref))]));
}

/** What is seen together lies together: all of the home screen, all of a battle with the story before the first, and icons of one kind. */
function pagesFor(pack: string): AtlasOptions['pageOf'] {
  // Seen from the first screen on.
  if (pack === 'Login') return undefined;
  const home = shownIn('Main/PanelMain');
  const battle = shownIn('Common/PanelGuideAniSkip', 'Fight/PanelFightMain');
  if (pack === 'Theme') {
    const login = atLogin();
    const isAtHome = (name: string) => home.has(seriesOf(`Theme/${name}`));
    return ({ name }) => {
      if (FIRST.has(name)) return 'login';
      if (login.has(`Theme/${name}`)) return 'login-later';
      if (battle.has(seriesOf(`Theme/${name}`))) return 'battle-rest';
      return isAtHome(name) ? 'home-rest' : 'rest';
    };
  }
  return ({ name: names, width, height }) => {
    const [name] = names.split(' ');
    if (battle.has(seriesOf(`${pack}/${name}`))) return 'battle';
    if (home.has(seriesOf(`${pack}/${name}`))) return 'home';
    if (width * height > LARGE) return name;
    return ICONS[pack]?.(name) && icons[name] ? icons[name].sheet.replace('.svg', '') : 'other';
  };
}

/**
 * One job a sheet: `art/packages/<Package>.html` has the pictures of a package, to which its icons come;
 * `art/packages/<Package>/<feature>.html` has more of them, in an atlas of its own.
 */
export const packages: Job[] = readdirSync(join(ROOT, SHEETS), { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.html'))
  .sort()
  .map((file) => {
    const name = file.slice(0, -'.html'.length);
    const [pack, feature = ''] = name.split('/');
    const wanted = ICONS[name];
    return {
      name,
      inputs: [
        `${SHEETS}/${file}`,
        `${SHEETS}/sheet.css`,
        'art/look',
        ...(name in ICONS ? ['art/icons', 'art/portraits/emblems'] : []),
      ],
      async run(studio) {
        const own = await studio.shoot(`${SHEETS}/${file}`);
        const drawn = name in ICONS ? await studio.shoot(`${SHEETS}/icons.html`, { html: iconPage(wanted) }) : [];
        const folder = join(FOLDERS[pack] ?? `assets/fgui/${pack}`, feature);
        await writeAtlas(folder, [...own, ...drawn], { pageOf: pagesFor(pack), ...OPTIONS[pack] });
      },
    };
  });
