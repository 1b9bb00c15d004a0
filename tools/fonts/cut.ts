import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import * as harfbuzz from 'harfbuzzjs';
import subset from 'subset-font';
import { toWoff2 } from './woff2.ts';

const { convert } = createRequire(import.meta.url)('fontverter') as {
  convert(font: Buffer, format: string): Promise<Buffer>;
};

export interface Font {
  letters: Set<string>;
  /** A WOFF 2 file with only these letters. */
  cut(letters: Iterable<string>, quality: number): Promise<Buffer>;
}

/** One at a time: the unpacker hands out memory that its next work takes. */
export async function openFont(file: string): Promise<Font> {
  const font = await convert(await readFile(file), 'sfnt');
  const face = new harfbuzz.Face(new harfbuzz.Blob(Uint8Array.from(font).buffer));
  return {
    letters: new Set(Array.from(face.collectUnicodes(), (code) => String.fromCodePoint(code))),
    async cut(letters, quality) {
      // Texts run from left to right: of the many features they need the distances between letters only.
      const own = await subset(font, [...letters].join(''), {
        targetFormat: 'sfnt',
        noHinting: true,
        keepFeatures: ['kern'],
      });
      return toWoff2(own, quality);
    },
  };
}
