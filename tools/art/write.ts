import { existsSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import sharp from 'sharp';

/** Side of the squares in which two pictures are compared, in pixels. */
const SQUARE = 16;
/** What nobody sees: how far a square may be off on average, in steps of 255. */
const UNSEEN = 9;

/** Colours as they look over black, and the opacity. */
async function seen(picture: Buffer) {
  const { data, info } = await sharp(picture).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  for (let i = 0; i < data.length; i += 4) {
    const opacity = data[i + 3] / 255;
    for (let j = i; j < i + 3; j++) data[j] *= opacity;
  }
  return { data, ...info };
}

/** How far two pictures of one size are apart where they differ most, in steps of 255. */
export async function difference(one: Buffer, other: Buffer) {
  const [a, b] = await Promise.all([seen(one), seen(other)]);
  if (a.width !== b.width || a.height !== b.height) return 255;
  const wide = Math.ceil(a.width / SQUARE);
  const squares = new Float64Array(wide * Math.ceil(a.height / SQUARE));
  for (let i = 0; i < a.data.length; i++) {
    const x = (i >> 2) % a.width;
    const y = Math.floor((i >> 2) / a.width);
    squares[Math.floor(y / SQUARE) * wide + Math.floor(x / SQUARE)] += Math.abs(a.data[i] - b.data[i]);
  }
  return squares.reduce((most, sum) => Math.max(most, sum), 0) / (4 * SQUARE ** 2);
}

/** Writes a picture. A file that looks the same stays: other machines photograph the same drawing a hair differently. */
export async function writePicture(path: string, picture: Buffer) {
  if (existsSync(path) && (await difference(await readFile(path), picture)) < UNSEEN) return;
  await writeFile(path, picture);
}
