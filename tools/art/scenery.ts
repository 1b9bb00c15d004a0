import { readdirSync } from 'node:fs';
import { mkdir, readdir, readFile, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import sharp from 'sharp';
import { rowsOf } from '../tables/index.ts';
import type { Job } from './build.ts';
import { ROOT, type Studio } from './studio.ts';
import { writePicture } from './write.ts';

const OUT = 'assets/localRemoteRes';
/** Backgrounds reach this far above and below the drawing, for long phones. */
const LONGER = 145;

interface Drawing {
  /** Path below the bundle, without extension. */
  path: string;
  html: string;
}

interface Album {
  name: string;
  /** A page whose elements are the pictures, named by path; others list them as `drawings`. */
  page?: string;
  inputs: string[];
  density?: number;
  quality?: number;
  /** Goes on with the colours of the upper and the lower edge. */
  longer?: boolean;
  drawings?(): Promise<Drawing[]>;
}

const portraits = async (kind: string, ...groups: string[]) => {
  const index: Record<string, { group?: string }> = JSON.parse(
    await readFile(join(ROOT, 'art/portraits/index.json'), 'utf8'),
  );
  return Object.keys(index)
    .filter((key) => key.startsWith(`${kind}/`) && (!groups.length || groups.includes(index[key].group!)))
    .map((key) => key.slice(kind.length + 1));
};

const picture = (path: string, src: string, width: number): Drawing => ({
  path,
  html: `<img width="${width}" src="../${src}">`,
});
/** A window onto a larger drawing. */
const view = (path: string, src: string, size: [number, number], [x, y, width]: [number, number, number]): Drawing => ({
  path,
  html: `<i style="width:${size[0]}px;height:${size[1]}px;background:url(../${src}) ${x}px ${y}px/${width}px auto"></i>`,
});
/** The corners are cut off as the head frame needs it. */
const head = (path: string, name: string): Drawing => ({
  path,
  html: `<img class="face" width="120" src="../portraits/heads/heads.svg#${name}">`,
});
const bust = (path: string, name: string, width = 360) => picture(path, `portraits/heads/busts.svg#${name}`, width);

const people = ['art/portraits/heads/heads.svg', 'art/portraits/heads/busts.svg'];
/** Whoever may stand on a podium, by the table `CharacterRes`. */
const champions = () => new Set(rowsOf('CharacterRes').flatMap(({ rank_res }) => (rank_res as string) ?? []));

/** Where the realms lie, one for each of the table `RealmTable`. */
const REALMS = [
  'arena',
  'bamboo-sea',
  'bronze-alley',
  'cliff-bridge',
  'cricket-garden',
  'desert-fort',
  'forge-valley',
  'imperial-gate',
  'library-hall',
  'river-town',
  'snow-pass',
  'temple-stairs',
];

/** Players in rare looks have the heads of others. */
const LENT = ['blademaster', 'monk', 'ferrygirl'];

/** Pages full of pictures that tables name; a feature adds its own page. */
const pages = readdirSync(join(ROOT, 'art/albums')).map((file) => `art/albums/${file}`);

const albums: Album[] = [
  {
    name: 'bg',
    inputs: ['art/portraits/scenes', 'art/look/scene.svg', 'art/look/stage.svg'],
    density: 1.5,
    quality: 76,
    longer: true,
    drawings: async () => [
      picture('bg/forge', 'look/scene.svg', 750),
      picture('bg/stage', 'look/stage.svg', 750),
      ...(await portraits('scene')).map((name) => picture(`bg/${name}`, `portraits/scenes/${name}.svg`, 750)),
    ],
  },
  {
    name: 'long',
    inputs: ['art/portraits/long', 'art/portraits/scenes/temple-stairs.svg'],
    density: 1.25,
    quality: 72,
    drawings: async () => [
      picture('bg/mapBg', 'portraits/long/map.svg', 1500),
      view('bg/Multl_top', 'portraits/scenes/temple-stairs.svg', [750, 667], [-200, -60, 1050]),
      view('bg/Multl_down', 'portraits/scenes/temple-stairs.svg', [750, 667], [-200, -727, 1050]),
    ],
  },
  ...pages.map((page) => ({
    name: basename(page, '.html'),
    inputs: [page, 'art/look'],
    page,
    quality: 80,
    ...(page.endsWith('/agreements.html') && { inputs: [page], density: 1.5, quality: 60 }),
  })),
  {
    name: 'realmBg',
    inputs: ['art/portraits/scenes'],
    density: 1.5,
    quality: 76,
    drawings: async () =>
      REALMS.map((name, i) => view(`bg/jian${i + 1}_s`, `portraits/scenes/${name}.svg`, [702, 420], [-24, -360, 750])),
  },
  {
    name: 'heads',
    inputs: people,
    drawings: async () => [
      ...(await portraits('head')).map((name) => head(`head/${name}`, name)),
      ...(await portraits('head', 'rival')).map((name) => head(`monsterIcon/${name}`, name)),
      ...[...(await portraits('head', 'hero')), ...LENT].map((name) =>
        picture(`headSquare/${name}`, `portraits/heads/heads.svg#${name}`, 120),
      ),
    ],
  },
  {
    name: 'busts',
    inputs: [...people, 'assets/resources/config/CharacterRes.json'],
    density: 1.5,
    quality: 78,
    drawings: async () => [
      ...(await portraits('bust', 'hero')).map((name) => bust(`roleImg/${name}`, name)),
      ...(await portraits('bust', 'rival')).map((name) => bust(`monsterIcon/${name}_body`, name)),
      ...(await portraits('bust', 'companion')).flatMap((name) => [
        picture(`friendsImg/${name}_head`, `portraits/heads/heads.svg#${name}`, 120),
        bust(`friendsImg/${name}_body`, name, 240),
        bust(`friendsImg/${name}_full`, name),
      ]),
      ...[...champions()].flatMap((name) =>
        ['1', '2', '3', 'half_l', 'half_r'].map((place) => bust(`roleImgRank/${name}_${place}`, `${name}-cut`, 240)),
      ),
    ],
  },
  {
    name: 'emblems',
    inputs: ['art/portraits/emblems', 'art/portraits/schools', 'art/icons', 'art/look/icons.svg'],
    drawings: async () => [
      ...(await portraits('flag')).map((name) =>
        picture(`factionFlagImg/${name}`, `portraits/emblems/flags.svg#${name}`, 112),
      ),
      ...(await portraits('art')).map((name) =>
        picture(`kungfuIcon/${name}`, `portraits/emblems/arts.svg#${name}`, 88),
      ),
      ...(await portraits('school')).map((name) =>
        picture(`schoolBg/${name}`, `portraits/schools/school-${name}.svg`, 690),
      ),
      ...[1, 2, 3, 4, 5, 6, 7, 8].flatMap((tier) => [
        picture(`armorIcon/armor${tier}`, `icons/equip-worn.svg#equip_armour_${tier}`, 160),
        picture(`zhujian/sword${tier}`, `icons/equip-worn.svg#equip_weapon_${tier}`, 120),
      ]),
    ],
  },
  {
    name: 'sitters',
    inputs: ['art/portraits/sitters'],
    quality: 72,
    // For the bodies of the table `CharacterImage`, each with its shadow.
    drawings: async () =>
      ['man', 'woman'].flatMap((name, i) => {
        const sitter = picture(`meridians/sit${i + 1}`, `portraits/sitters/${name}.svg`, 640);
        const shadow = {
          path: `${sitter.path}_black`,
          html: sitter.html.replace('<img', '<img style="filter:brightness(.08)"'),
        };
        return [sitter, shadow];
      }),
  },
  {
    name: 'crickets',
    inputs: ['art/icons/crickets.svg'],
    density: 1.5,
    quality: 74,
    drawings: async () => {
      const sheet = await readFile(join(ROOT, 'art/icons/crickets.svg'), 'utf8');
      return [...sheet.matchAll(/<g class="i[^"]*" id="img(\w+)"/g)].map(([, name]) =>
        picture(`cuzhi/${name}`, `icons/crickets.svg#img${name}`, 160),
      );
    },
  },
];

/** Paths of all pictures of an album. */
async function pathsOf({ page, drawings }: Album) {
  if (!page) return (await drawings!()).map(({ path }) => path);
  const html = await readFile(join(ROOT, page), 'utf8');
  return Array.from(html.matchAll(/data-name="([^"]+)"/g), ([, path]) => path);
}

async function photograph(studio: Studio, { page, drawings, density = 2 }: Album) {
  if (page) return studio.shoot(page, { density });
  const marked = (await drawings!()).map(({ path, html }) => html.replace(/^<\w+/, `$& data-name="${path}"`));
  const styles = '<link rel="stylesheet" href="../look/kit.css"><link rel="stylesheet" href="sheet.css">';
  return studio.shoot('art/packages/album.html', { density, html: `<!doctype html>${styles}${marked.join('\n')}` });
}

/** One job an album; what an album no longer has is taken away. */
export const scenery: Job[] = albums.map((album) => ({
  name: album.name,
  inputs: [...album.inputs, 'tools/art/scenery.ts'],
  async run(studio) {
    const { density = 2, quality = 84, longer } = album;
    const more = longer ? Math.round(LONGER * density) : 0;
    const paths = await pathsOf(album);
    const folders = new Set(paths.map((path) => dirname(path)));
    const others = new Set((await Promise.all(albums.filter((other) => other !== album).map(pathsOf))).flat());
    const own = new Set(paths.map((path) => `${path}@${density}x.webp`));
    for (const folder of folders) {
      await mkdir(join(ROOT, OUT, folder), { recursive: true });
      for (const name of await readdir(join(ROOT, OUT, folder))) {
        const file = `${folder}/${name}`;
        const isKnown = own.has(file) || others.has(file.replace(/(@[\d.]+x)?\.webp$/, ''));
        if (file.endsWith('.webp') && !isKnown) await rm(join(ROOT, OUT, file));
      }
    }
    await Promise.all(
      (await photograph(studio, album)).map(async ({ name, width, height, data }) => {
        const picture = await sharp(data, { raw: { width, height, channels: 4 } })
          .extend({ top: more, bottom: more, extendWith: 'copy' })
          .webp({ quality, alphaQuality: Math.min(90, quality + 8), smartSubsample: true, effort: 6 })
          .toBuffer();
        await writePicture(join(ROOT, OUT, `${name}@${density}x.webp`), picture);
      }),
    );
  },
}));
