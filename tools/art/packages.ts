import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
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

function iconPage(wanted: (name: string) => boolean) {
  const icons: Icons = JSON.parse(readFileSync(join(ROOT, 'art/icons/index.json'), 'utf8'));
  const pictures = Object.entries(icons)
    .filter(([name]) => wanted(name))
    .map(([name, { sheet, id }]) => `<img data-name="${name}" width="${ICON}" src="../icons/${sheet}#${id}">`);
  return `<!doctype html><link rel="stylesheet" href="sheet.css">${pictures.join('\n')}`;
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
        const icons = name in ICONS ? await studio.shoot(`${SHEETS}/icons.html`, { html: iconPage(wanted) }) : [];
        const folder = join(FOLDERS[pack] ?? `assets/fgui/${pack}`, feature);
        await writeAtlas(folder, [...own, ...icons], OPTIONS[pack]);
      },
    };
  });
