import { mkdir, readdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';
import type { ImageData } from '../../src/kit/data.ts';
import { type Picture, ROOT } from './studio.ts';
import { writePicture } from './write.ts';

// The package's main file is no module that Node can read; its other build is.
const { MaxRectsPacker } = (await import(
  'maxrects-packer/dist/maxrects-packer.mjs' as string
)) as typeof import('maxrects-packer');

/** Empty pixels between two pictures; the first of them on each side repeats the picture's edge. */
const GAP = 4;

/** Repeats the outermost pixels once, so that a stretched or scaled picture never mixes with its neighbour. */
function withEdge({ data, width, height }: Picture) {
  const wide = width + 2;
  const out = Buffer.alloc(wide * (height + 2) * 4);
  for (let y = -1; y <= height; y++) {
    const row = Math.min(Math.max(y, 0), height - 1) * width * 4;
    const to = (y + 1) * wide * 4;
    data.copy(out, to, row, row + 4);
    data.copy(out, to + 4, row, row + width * 4);
    data.copy(out, to + 4 + width * 4, row + width * 4 - 4, row + width * 4);
  }
  return { input: out, raw: { width: wide, height: height + 2, channels: 4 as const } };
}

/** "40" for all sides, or "left top right bottom". */
function slice(text: string): ImageData['slice'] {
  const [left, top = left, right = left, bottom = top] = text.split(' ').map(Number);
  return [left, top, right, bottom];
}

/** A picture may have several names: "realm1 realm1010". */
const namesOf = ({ name }: Picture) => name.split(' ');

export interface AtlasOptions {
  /** Pictures with the same name here lie together, apart from the others. */
  pageOf?(picture: Picture): string;
  /** Side of the largest page. */
  size?: number;
  /** 1 to 100. */
  quality?: number;
}

/**
 * Packs pictures into pages and writes them with their `atlas.json` into a folder of the project. A page is loaded when
 * something of it is seen; one that holds the same pictures as before stays the same file.
 */
export async function writeAtlas(
  folder: string,
  pictures: Picture[],
  { pageOf = () => 'all', size = 2048, quality = 88 }: AtlasOptions = {},
) {
  const groups = new Map<string, Picture[]>();
  for (const picture of pictures) {
    const name = pageOf(picture);
    groups.set(name, [...(groups.get(name) ?? []), picture]);
  }
  const bins = [...groups.keys()].sort().flatMap((name) => {
    const packer = new MaxRectsPacker(size, size, GAP, { smart: true, pot: false, square: false, border: 2 });
    const rects = groups.get(name)!.map((data) => ({ x: 0, y: 0, width: data.width, height: data.height, data }));
    packer.addArray(rects as never[]);
    return packer.bins.map((bin, i) => ({ bin, file: `atlas-${name}${i || ''}.webp` }));
  });
  const target = join(ROOT, folder);
  await mkdir(target, { recursive: true });
  const images: Record<string, ImageData> = {};
  const pages = bins.map(({ file }) => file);
  for (const file of await readdir(target))
    if (/^atlas-.*\.webp$/.test(file) && !pages.includes(file)) await rm(join(target, file));
  await Promise.all(
    bins.map(async ({ bin }, page) => {
      const rects = bin.rects as unknown as { x: number; y: number; data: Picture }[];
      for (const { x, y, data: picture } of rects) {
        const { notes } = picture;
        const image: ImageData = {
          page,
          x,
          y,
          w: picture.width,
          h: picture.height,
          ...(notes.density && { density: Number(notes.density) }),
          ...(notes.slice && { slice: slice(notes.slice) }),
          ...(notes.tile !== undefined && { tile: true }),
        };
        for (const name of namesOf(picture)) images[name] = image;
      }
      const blank = { width: bin.width, height: bin.height, channels: 4 as const, background: '#0000' };
      const picture = await sharp({ create: blank })
        .composite(rects.map(({ x, y, data }) => ({ ...withEdge(data), left: x - 1, top: y - 1 })))
        .webp({ quality, alphaQuality: 90, smartSubsample: true, effort: 6 })
        .toBuffer();
      await writePicture(join(target, pages[page]), picture);
    }),
  );
  const names = pictures.flatMap(namesOf);
  const lines = names.map((name) => `    ${JSON.stringify(name)}: ${JSON.stringify(images[name])}`);
  await writeFile(
    join(target, 'atlas.json'),
    `{\n  "pages": ${JSON.stringify(pages)},\n  "images": {\n${lines.join(',\n')}\n  }\n}\n`,
  );
}
