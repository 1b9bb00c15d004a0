import { mkdir, readdir, readFile, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import sharp from 'sharp';
import type { Job } from './build.ts';
import { ROOT, type Studio } from './studio.ts';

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
  inputs: string[];
  density?: number;
  quality?: number;
  /** Goes on with the colours of the upper and the lower edge. */
  longer?: boolean;
  drawings(): Promise<Drawing[]> | Drawing[];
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
/** The looks that stand on podiums. */
const CHAMPIONS = ['apprentice', 'swordsman', 'scholar', 'lady', 'maid', 'blade'];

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
    name: 'realmBg',
    inputs: ['art/portraits/scenes'],
    density: 1.5,
    quality: 76,
    drawings: async () =>
      (await portraits('scene')).map((name, i) =>
        view(`bg/jian${i + 1}_s`, `portraits/scenes/${name}.svg`, [702, 420], [-24, -360, 750]),
      ),
  },
  {
    name: 'heads',
    inputs: people,
    drawings: async () => [
      ...(await portraits('head')).map((name) => head(`head/${name}`, name)),
      ...(await portraits('head', 'rival')).map((name) => head(`monsterIcon/${name}`, name)),
      ...(await portraits('head', 'hero')).map((name) =>
        picture(`headSquare/${name}`, `portraits/heads/heads.svg#${name}`, 120),
      ),
    ],
  },
  {
    name: 'busts',
    inputs: people,
    density: 1.5,
    quality: 78,
    drawings: async () => [
      ...(await portraits('bust', 'hero')).map((name) => bust(`roleImg/${name}`, name)),
      ...(await portraits('bust', 'rival')).map((name) => bust(`monsterIcon/${name}_body`, name)),
      ...(await portraits('bust', 'companion', 'hero')).flatMap((name) => [
        picture(`friendsImg/${name}_head`, `portraits/heads/heads.svg#${name}`, 120),
        bust(`friendsImg/${name}_body`, name, 240),
        bust(`friendsImg/${name}_full`, name),
      ]),
      ...CHAMPIONS.flatMap((name) =>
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
      ...(await portraits('realm')).map((name) =>
        picture(`realm/${name}`, `portraits/emblems/badges.svg#${name}`, 112),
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
    name: 'crickets',
    inputs: ['art/icons/crickets.svg'],
    density: 1.5,
    drawings: async () => {
      const sheet = await readFile(join(ROOT, 'art/icons/crickets.svg'), 'utf8');
      return [...sheet.matchAll(/<g class="i[^"]*" id="img(\w+)"/g)].map(([, name]) =>
        picture(`cuzhi/${name}`, `icons/crickets.svg#img${name}`, 160),
      );
    },
  },
];

async function develop(studio: Studio, { density = 2, quality = 84, longer, drawings }: Album) {
  const list = await drawings();
  const marked = list.map(({ path, html }) => html.replace(/^<\w+/, `$& data-name="${path}"`));
  const page = `<!doctype html><link rel="stylesheet" href="../look/kit.css"><link rel="stylesheet" href="sheet.css">${marked.join('\n')}`;
  const pictures = await studio.shoot('art/packages/album.html', { density, html: page });
  const tail = density === 1 ? '' : `@${density}x`;
  for (const folder of new Set(list.map(({ path }) => dirname(path))))
    await mkdir(join(ROOT, OUT, folder), { recursive: true });
  await Promise.all(
    pictures.map(async ({ name, width, height, data }) => {
      const more = longer ? Math.round(LONGER * density) : 0;
      const image = sharp(data, { raw: { width, height, channels: 4 } });
      await image
        .extend({ top: more, bottom: more, extendWith: 'copy' })
        .webp({ quality, alphaQuality: 95, smartSubsample: true, effort: 6 })
        .toFile(join(ROOT, OUT, `${name}${tail}.webp`));
    }),
  );
  return new Set(list.map(({ path }) => `${path}${tail}.webp`));
}

/** One job an album; what an album no longer has is taken away. */
export const scenery: Job[] = albums.map((album) => ({
  name: album.name,
  inputs: [...album.inputs, 'tools/art/scenery.ts'],
  async run(studio) {
    const folders = new Set((await album.drawings()).map(({ path }) => dirname(path)));
    const files = await develop(studio, album);
    const others = new Set<string>();
    for (const other of albums) if (other !== album) for (const { path } of await other.drawings()) others.add(path);
    for (const folder of folders)
      for (const file of await readdir(join(ROOT, OUT, folder))) {
        const path = `${folder}/${file}`;
        if (!files.has(path) && !others.has(path.replace(/(@[\d.]+x)?\.webp$/, ''))) await rm(join(ROOT, OUT, path));
      }
  },
}));
