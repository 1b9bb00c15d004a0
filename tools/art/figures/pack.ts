import { dirname, relative } from 'node:path';
import sharp from 'sharp';
import type { Picture } from '../studio.ts';

// The package's main file is no module that Node can read; its other build is.
const { MaxRectsPacker } = (await import(
  'maxrects-packer/dist/maxrects-packer.mjs' as string
)) as typeof import('maxrects-packer');

const GAP = 3;
const LARGEST = 4096;

interface Sheet {
  file: string;
  data: Buffer;
  width: number;
  height: number;
  places: Map<string, { x: number; y: number; picture: Picture }>;
}

/** Packs pictures onto one texture. */
export async function pack(path: string, pictures: Picture[], quality = 68, alphaQuality = 90): Promise<Sheet> {
  const packer = new MaxRectsPacker(LARGEST, LARGEST, GAP, { smart: true, pot: false, square: false, border: 2 });
  packer.addArray(
    pictures.map((picture) => ({ x: 0, y: 0, width: picture.width, height: picture.height, picture })) as never[],
  );
  const [bin, ...more] = packer.bins;
  if (more.length) throw new Error(`The pictures of ${path} do not fit onto one texture.`);
  const rects = bin.rects as unknown as { x: number; y: number; picture: Picture }[];
  const image = sharp({ create: { width: bin.width, height: bin.height, channels: 4, background: '#0000' } }).composite(
    rects.map(({ x, y, picture: { data, width, height } }) => ({
      input: data,
      raw: { width, height, channels: 4 },
      left: x,
      top: y,
    })),
  );
  return {
    file: `${path}.webp`,
    data: await image.webp({ quality, alphaQuality, smartSubsample: true, effort: 6 }).toBuffer(),
    width: bin.width,
    height: bin.height,
    places: new Map(rects.map((rect) => [rect.picture.name, rect])),
  };
}

/**
 * The text that tells a skeleton where its pictures stand; the first line names the texture, seen from the text's
 * folder.
 */
export function atlasText(path: string, sheet: Sheet, used: Iterable<string>) {
  const lines = [
    relative(dirname(path), sheet.file),
    `size: ${sheet.width}, ${sheet.height}`,
    'filter: Linear, Linear',
  ];
  for (const name of used) {
    const place = sheet.places.get(name);
    if (!place) throw new Error(`${sheet.file} lacks the picture "${name}".`);
    lines.push(name, `bounds: ${place.x}, ${place.y}, ${place.picture.width}, ${place.picture.height}`);
  }
  return `${lines.join('\n')}\n`;
}
