/** UTF-8 and Base64 for runtimes that have only the bare language. */
export class PlainTextEncoder {
  /**
   * Walks the text by code points, so a surrogate pair arrives as one letter and becomes four
   * bytes. The first byte tells the length and takes the highest bits, and each tail takes six
   * more: é is 0xe9, so 0xc0 | 3 gives 0xc3 and the tail gives 0xa9.
   */
  encode(text = '') {
    const bytes: number[] = [];
    for (const letter of text) {
      const code = letter.codePointAt(0)!;
      // Half a letter cannot be written.
      const point = code >= 0xd800 && code < 0xe000 ? 0xfffd : code;
      if (point < 0x80) bytes.push(point);
      else if (point < 0x800) bytes.push(0xc0 | (point >> 6), tail(point));
      else if (point < 0x10000) bytes.push(0xe0 | (point >> 12), tail(point >> 6), tail(point));
      else bytes.push(0xf0 | (point >> 18), tail(point >> 12), tail(point >> 6), tail(point));
    }
    return new Uint8Array(bytes);
  }

  /** As much as there is room for; the game always makes enough. */
  encodeInto(text: string, target: Uint8Array) {
    const bytes = this.encode(text);
    // Without the cut, set would throw a RangeError for a target shorter than the bytes.
    target.set(bytes.subarray(0, target.length));
    return { read: text.length, written: Math.min(bytes.length, target.length) };
  }
}
/**
 * Keeps the lowest six bits only, so callers shift the point and need not mask it.
 */
const tail = (bits: number) => 0x80 | (bits & 0x3f);

/** First bits, following bytes and lowest code of letters of 2, 3 and 4 bytes. */
const lengths = [
  { first: 0xc0, mask: 0xe0, more: 1, least: 0x80 },
  { first: 0xe0, mask: 0xf0, more: 2, least: 0x800 },
  { first: 0xf0, mask: 0xf8, more: 3, least: 0x10000 },
];
/** So many letters fit into one call. */
const slice = 4096;

export class PlainTextDecoder {
  /**
   * Broken bytes throw a TypeError when this is set, and become U+FFFD otherwise.
   */
  private readonly isStrict: boolean;
  private readonly keepsMark: boolean;

  constructor(_label = 'utf-8', { fatal = false, ignoreBOM = false } = {}) {
    this.isStrict = fatal;
    this.keepsMark = ignoreBOM;
  }

  decode(input: ArrayBuffer | Uint8Array = new Uint8Array()) {
    // A Uint8Array is read as it is, so a view into a larger buffer keeps its own bounds.
    const bytes = input instanceof Uint8Array ? input : new Uint8Array(input);
    const points: number[] = [];
    // The head has no step, because letters differ in length. After a broken sequence `at` stands
    // on the first byte that did not fit, which is then read as a new beginning.
    for (let at = 0; at < bytes.length; ) {
      const byte = bytes[at++];
      if (byte < 0x80) {
        points.push(byte);
        continue;
      }
      // Nothing is found for a following byte without a beginning (0x80 to 0xbf) or for 0xf8 and
      // above.
      const kind = lengths.find(({ first, mask }) => (byte & mask) === first);
      let point = kind ? byte & ~kind.mask : -1;
      let more = kind?.more ?? 0;
      // Past the end bytes[at] is undefined, which counts as 0 here, so a letter cut off by the
      // end of the input stops the loop with `more` above zero and is refused below.
      while (more > 0 && (bytes[at] & 0xc0) === 0x80) {
        point = (point << 6) | (bytes[at++] & 0x3f);
        more--;
      }
      // Refuses unfinished letters, surrogates, points above 0x10ffff and letters written longer
      // than needed: 0xc0 0x80 gives 0, which is below the 0x80 that two bytes must reach.
      const isLetter = kind && !more && point >= kind.least && point < 0x110000 && (point < 0xd800 || point >= 0xe000);
      if (!isLetter && this.isStrict) throw new TypeError('These bytes are no text');
      points.push(isLetter ? point : 0xfffd);
    }
    if (points[0] === 0xfeff && !this.keepsMark) points.shift();
    let text = '';
    // The slices are cut between code points and not between halves of a pair, so no letter is
    // torn. 10,000 letters take three calls.
    for (let at = 0; at < points.length; at += slice) text += String.fromCodePoint(...points.slice(at, at + slice));
    return text;
  }
}

/**
 * The place of a character is its six-bit value; both directions rely on this order.
 */
const digits = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';

/**
 * Collects six bits a letter and gives out a byte as soon as eight are there. "YWI=" has the
 * values 24, 22 and 8: after two letters 12 bits give 97, "a", and 4 remain; the third makes 10,
 * which give 98, "b". The last 2 bits are dropped.
 */
export function atob(text: string) {
  let [bits, count, bytes] = [0, 0, ''];
  for (const letter of text.replace(/[\s=]/g, '')) {
    const value = digits.indexOf(letter);
    if (value < 0) throw new Error('This is no Base64');
    // At most 6 unread bits wait when a letter comes, so 24 are plenty, and the mask keeps long
    // texts from running over the 32 bits of a shift.
    bits = ((bits << 6) | value) & 0xffffff;
    count += 6;
    if (count < 8) continue;
    count -= 8;
    bytes += String.fromCharCode((bits >> count) & 0xff);
  }
  return bytes;
}

/**
 * Each character has to stand for one byte, 0 to 255, as atob returns them.
 */
export function btoa(bytes: string) {
  let text = '';
  for (let at = 0; at < bytes.length; at += 3) {
    // Past the end charCodeAt gives NaN, which becomes 0 and fills up the last group.
    const [a, b, c] = [0, 1, 2].map((i) => bytes.charCodeAt(at + i) || 0);
    const bits = (a << 16) | (b << 8) | c;
    const all = [18, 12, 6, 0].map((shift) => digits[(bits >> shift) & 0x3f]).join('');
    // One byte left over needs two digits, two need three, and "=" fills the rest: "ab" gives
    // "YWIA", cut to "YWI" and padded to "YWI=".
    text += all.slice(0, bytes.length - at + 1).padEnd(4, '=');
  }
  return text;
}
