/** Packs a TrueType font as WOFF 2, with outlines taken apart so that they pack well. Brotli works beside us, on all cores. */
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';

const pack = promisify(brotliCompress);

/**
 * Each tag takes five characters with its blank, so the position divided by five is the tag's
 * number in WOFF 2: glyf stands at 50 and is 10. "cvt " and "CFF " keep their own blank too, hence
 * the double ones.
 */
const knownTables =
  'cmap head hhea hmtx maxp name OS/2 post cvt  fpgm glyf loca prep CFF  VORG EBDT EBLC gasp hdmx kern LTSH PCLT VDMX vhea vmtx BASE GDEF GPOS GSUB';
const headerLength = 48;

/** `quality` is that of Brotli: 5 is quick, 11 packs best. */
export async function toWoff2(font: Buffer, quality: number) {
  // These are views into the font, not copies: the bit set in head below changes the caller's
  // buffer as well.
  const tables = tablesOf(font);
  // The packed outlines give the same picture, but not the same bytes.
  tables.head[16] |= 8;
  // Directory and contents grow in the same order, since a reader finds a table in the unpacked
  // stream only by adding up the lengths before it.
  const directory: number[] = [];
  const contents: Buffer[] = [];
  for (const [tag, table] of Object.entries(tables)) {
    const known = knownTables.indexOf(tag) / 5;
    // 63 says that the tag itself follows in four letters.
    if (known < 0) directory.push(63, ...Buffer.from(tag, 'latin1'));
    else directory.push(known);
    directory.push(...base128(table.length));
    // The reader rebuilds loca from the outlines, so it goes in empty. A second length is written
    // for these two tables only; both are new buffers and so differ from their table.
    const content = tag === 'glyf' ? outlines(tables) : tag === 'loca' ? Buffer.alloc(0) : table;
    if (content !== table) directory.push(...base128(content.length));
    contents.push(content);
  }
  const content = Buffer.concat(contents);
  const packed = await pack(content, {
    params: {
      [constants.BROTLI_PARAM_MODE]: constants.BROTLI_MODE_FONT,
      [constants.BROTLI_PARAM_QUALITY]: quality,
      [constants.BROTLI_PARAM_SIZE_HINT]: content.length,
    },
  });
  const start = headerLength + directory.length;
  // Rounds up to a multiple of four: 169 bytes become 172. The buffer starts as zeros, which also
  // serves the header fields that are not written below.
  const file = Buffer.alloc((start + packed.length + 3) & ~3);
  file.write('wOF2', 'latin1');
  font.copy(file, 4, 0, 4);
  file.writeUInt32BE(file.length, 8);
  file.writeUInt16BE(contents.length, 12);
  file.writeUInt32BE(font.length, 16);
  // The length of the packed bytes alone, without the padding that the file's length includes.
  file.writeUInt32BE(packed.length, 20);
  file.set(directory, headerLength);
  file.set(packed, start);
  return file;
}

function tablesOf(font: Buffer) {
  const tables: Record<string, Buffer> = {};
  // The records begin at byte 12 and take 16 bytes each: tag, checksum, start, length.
  for (let i = 0, at = 12; i < font.readUInt16BE(4); i++, at += 16) {
    const start = font.readUInt32BE(at + 8);
    tables[font.toString('latin1', at, at + 4)] = font.subarray(start, start + font.readUInt32BE(at + 12));
  }
  return tables;
}

/** Seven bits in a byte, the highest first. */
function base128(value: number) {
  // 300 becomes 130, 44: the low seven bits are 44, and the 2 above them gets the mark that more
  // follows.
  const bytes = [value & 127];
  for (let rest = value >>> 7; rest; rest >>>= 7) bytes.unshift((rest & 127) | 128);
  return bytes;
}

/** Numbers of the outlines by kind: equal things side by side. */
class Streams {
  readonly contours: number[] = [];
  readonly points: number[] = [];
  readonly flags: number[] = [];
  /**
   * After the steps of a glyph's points comes the length of its instructions, so the order of
   * pushes within a glyph matters.
   */
  readonly moves: number[] = [];
  readonly parts: number[] = [];
  readonly boxes: number[] = [];
  readonly instructions: number[] = [];
}

const short = (value: number) => [(value >> 8) & 255, value & 255];

/** One byte for small numbers, up to three for large ones. */
const small = (value: number) =>
  value < 253 ? [value] : value < 506 ? [255, value - 253] : value < 762 ? [254, value - 506] : [253, ...short(value)];

function outlines({ glyf, loca, head, maxp }: Record<string, Buffer>) {
  const isLong = head.readUInt16BE(50);
  const count = maxp.readUInt16BE(4);
  const offset = (i: number) => (isLong ? loca.readUInt32BE(4 * i) : 2 * loca.readUInt16BE(2 * i));
  const streams = new Streams();
  // One bit for each glyph, in whole groups of four bytes: 33 glyphs take 8 bytes.
  const hasBox = new Uint8Array(((count + 31) >> 5) * 4);
  for (let i = 0; i < count; i++) {
    // A glyph without a drawing, such as a blank, has equal offsets: it leaves a contour count of
    // 0 and nothing else.
    const glyph = glyf.subarray(offset(i), offset(i + 1));
    const contours = glyph.length ? glyph.readInt16BE(0) : 0;
    streams.contours.push(...short(contours));
    if (!contours) continue;
    const ownBox = contours > 0 ? simple(glyph, contours, streams) : composite(glyph, streams);
    if (!ownBox) continue;
    // The highest bit comes first: glyph 10 sets 32 in byte 1.
    hasBox[i >> 3] |= 128 >> (i & 7);
    streams.boxes.push(...glyph.subarray(2, 10));
  }
  const { contours, points, flags, moves, parts, boxes, instructions } = streams;
  // The format fixes this order. The header gives the lengths in the same order, and the boxes
  // follow their bits in one stream.
  const contents = [contours, points, flags, moves, parts, [...hasBox, ...boxes], instructions];
  const header = Buffer.alloc(8 + 4 * contents.length);
  header.writeUInt16BE(count, 4);
  header.writeUInt16BE(isLong, 6);
  contents.forEach((content, i) => {
    header.writeUInt32BE(content.length, 8 + 4 * i);
  });
  return Buffer.concat([header, ...contents.map((content) => Buffer.from(content))]);
}

/** Whether the glyph's box is another than that of its points. */
function simple(glyph: Buffer, contours: number, streams: Streams) {
  let at = 10;
  let count = 0;
  for (let i = 0; i < contours; i++, at += 2) {
    // The font stores the last point of each contour, the stream wants how many each has: ends 3
    // and 7 become 4 and 4.
    const end = glyph.readUInt16BE(at) + 1;
    streams.points.push(...small(end - count));
    count = end;
  }
  const instructions = glyph.readUInt16BE(at);
  const code = glyph.subarray(at + 2, at + 2 + instructions);
  at += 2 + instructions;

  const flags: number[] = [];
  while (flags.length < count) {
    const flag = glyph[at++];
    // With bit 8 set, the next byte says how many more times the flag counts.
    for (let repeats = flag & 8 ? glyph[at++] : 0; repeats >= 0; repeats--) flags.push(flag);
  }
  const steps = (isShort: number, isSameOrPlus: number) =>
    flags.map((flag) => {
      if (flag & isShort) return flag & isSameOrPlus ? glyph[at++] : -glyph[at++];
      if (flag & isSameOrPlus) return 0;
      at += 2;
      return glyph.readInt16BE(at - 2);
    });
  // Both calls move the same `at`: all x steps stand before all y steps in the glyph, so this one
  // must run first.
  const across = steps(2, 16);
  const up = steps(4, 32);

  for (let i = 0; i < count; i++) {
    const [size, ...numbers] = step(across[i], up[i]);
    streams.flags.push(size + (flags[i] & 1 ? 0 : 128));
    streams.moves.push(...numbers);
  }
  streams.moves.push(...small(instructions));
  streams.instructions.push(...code);
  const [left, right] = reach(across);
  const [bottom, top] = reach(up);
  // A box that the reader can work out from the points is left out.
  return [left, bottom, right, top].some((edge, i) => edge !== glyph.readInt16BE(2 + 2 * i));
}

function reach(steps: number[]) {
  let place = 0;
  let least = Infinity;
  let most = -Infinity;
  for (const step of steps) {
    place += step;
    least = Math.min(least, place);
    most = Math.max(most, place);
  }
  return [least, most];
}

/** One step from point to point. The flag, which comes first, says how large the numbers are and which way they go. */
function step(x: number, y: number) {
  const [dx, dy] = [Math.abs(x), Math.abs(y)];
  const right = x < 0 ? 0 : 1;
  const up = y < 0 ? 0 : 1;
  const signs = right + 2 * up;
  // A step of 0, 300 gives flag 3 and byte 44.
  if (!x && dy < 1280) return [((dy >> 8) << 1) + up, dy & 255];
  if (!y && dx < 1280) return [10 + ((dx >> 8) << 1) + right, dx & 255];
  // From here on one less is stored, as zero has been dealt with: a step with a zero in it that
  // gets this far is too long for this case and the next. A step of 20, -5 gives flag 37 and byte
  // 52.
  if (dx < 65 && dy < 65)
    return [20 + ((dx - 1) & 48) + (((dy - 1) & 48) >> 2) + signs, (((dx - 1) & 15) << 4) + ((dy - 1) & 15)];
  if (dx < 769 && dy < 769)
    return [84 + 12 * ((dx - 1) >> 8) + 4 * ((dy - 1) >> 8) + signs, (dx - 1) & 255, (dy - 1) & 255];
  if (dx < 4096 && dy < 4096) return [120 + signs, dx >> 4, ((dx & 15) << 4) + (dy >> 8), dy & 255];
  return [124 + signs, ...short(dx), ...short(dy)];
}

/** A glyph made of others. */
function composite(glyph: Buffer, streams: Streams) {
  let at = 10;
  let flags: number;
  do {
    flags = glyph.readUInt16BE(at);
    // Skips flags and glyph number, then two offsets as words or bytes, then one scale, two scales
    // or a matrix.
    at += 4 + (flags & 1 ? 4 : 2) + (flags & 8 ? 2 : flags & 64 ? 4 : flags & 128 ? 8 : 0);
  } while (flags & 32);
  streams.parts.push(...glyph.subarray(10, at));
  if (flags & 256) {
    const length = glyph.readUInt16BE(at);
    streams.moves.push(...small(length));
    streams.instructions.push(...glyph.subarray(at + 2, at + 2 + length));
  }
  // Its box depends on the outlines of other glyphs, so it is always stored.
  return true;
}
