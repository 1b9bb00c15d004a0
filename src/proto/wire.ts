import type { Int64 } from './generated/types';

/** Room behind the last byte, so that four bytes can be loaded wherever a number begins. */
const margin = 8;

/** Joins the groups of seven bits that stand in four bytes. */
const join = (bytes: number) =>
  (bytes & 127) | ((bytes >> 1) & 0x3f80) | ((bytes >> 2) & 0x1fc000) | ((bytes >> 3) & 0xfe00000);

/** The top bit of each byte that says "the number ends here". */
const endsIn = (bytes: number) => ~bytes & 0x80808080;

/**
 * Reads numbers and texts from front to back. A number that is cut off goes on with zeros behind the last byte:
 * who reads a part looks afterwards whether it was left.
 */
export class Reader {
  pos = 0;
  private high = 0;
  readonly bytes: Uint8Array;
  private readonly view: DataView;

  constructor(bytes: Uint8Array) {
    this.bytes = new Uint8Array(bytes.length + margin);
    this.bytes.set(bytes);
    this.view = new DataView(this.bytes.buffer);
  }

  /** Like `int32`, faster for the numbers below 128 that tags and lengths mostly are. */
  small() {
    const byte = this.bytes[this.pos];
    if (byte > 127) return this.int32();
    this.pos++;
    return byte;
  }

  /** The low 32 bits of a number, signed; `high` keeps the others. */
  int32() {
    const first = this.view.getInt32(this.pos, true);
    let ends = endsIn(first);
    if (ends) {
      this.high = 0;
      return this.last(first, ends);
    }
    this.pos += 4;
    const second = this.view.getInt32(this.pos, true);
    ends = endsIn(second);
    const middle = ends ? this.last(second, ends) : join(second);
    const top = ends ? 0 : this.top();
    this.high = (middle >>> 4) | (top << 24);
    return join(first) | (middle << 28);
  }

  int64(): Int64 {
    const low = this.int32();
    return { low, high: this.high, unsigned: false };
  }

  /** The rest of a number that ends within these four bytes. */
  private last(bytes: number, ends: number) {
    const used = ends ^ (ends - 1);
    this.pos += (39 - Math.clz32(used)) >> 3;
    return join(bytes & used);
  }

  /** The eight highest bits of 64, behind the second four bytes. */
  private top() {
    this.pos += 4;
    const ninth = this.bytes[this.pos++];
    if (ninth < 128) return ninth;
    const tenth = this.bytes[this.pos++];
    if (tenth > 127) this.fail('a number has more than ten bytes');
    return (ninth & 127) | (tenth << 7);
  }

  /** True if any of the 64 bits is set. */
  bool() {
    return (this.int32() | this.high) !== 0;
  }

  /** Reads the length that stands before a part, and gives the part's end. */
  partEnd(end: number) {
    const length = this.small() >>> 0;
    const left = end - this.pos;
    if (length > left) this.fail(`a part of ${length} bytes begins ${left} bytes before the end`);
    return this.pos + length;
  }

  fail(reason: string): never {
    throw new RangeError(`Broken message at byte ${this.pos} of ${this.bytes.length - margin}: ${reason}`);
  }

  rest(end: number) {
    const start = this.pos;
    this.pos = end;
    return this.bytes.subarray(start, end);
  }

  /** Passes over a value that nobody knows, by its wire type. Field number 0 ends its part. */
  skip(tag: number, end: number) {
    const type = tag & 7;
    if (tag >>> 3 === 0) this.pos = end;
    else if (type === 0) this.int32();
    else if (type === 1) this.pos += 8;
    else if (type === 2) this.pos = this.partEnd(end);
    else if (type === 5) this.pos += 4;
    else this.fail(`there is no wire type ${type}`);
    if (this.pos > end) this.fail('an unknown field runs past the end');
  }

  /** UTF-8 up to `end`; bytes that are none become replacement characters. */
  text(end: number) {
    const { bytes } = this;
    let { pos } = this;
    let text = '';
    while (pos < end) {
      const lead = bytes[pos++];
      if (lead < 128) {
        text += String.fromCharCode(lead);
        continue;
      }
      const more = lead < 0xe0 ? 1 : lead < 0xf0 ? 2 : 3;
      let code = lead & (127 >> more);
      let left = more;
      for (; left && pos < end && bytes[pos] >> 6 === 2; left--) code = (code << 6) | (bytes[pos++] & 63);
      const whole = !left && lead > 0xc1 && code >= smallest[more] && code < 0x110000 && code >> 11 !== 27;
      text += whole ? String.fromCodePoint(code) : '\ufffd';
    }
    this.pos = end;
    return text;
  }
}

/** The smallest character that needs so many bytes behind its first. */
const smallest = [0, 0x80, 0x800, 0x10000];

/** Writes numbers and texts one behind the other, into a buffer that grows. */
export class Writer {
  pos = 0;
  private bytes = new Uint8Array(512);

  lean = false;

  isZeroSince(start: number) {
    return this.pos === start + 1 && this.bytes[start] === 0;
  }

  /** Makes room for so many bytes. Numbers need ten at most, and do not ask themselves. */
  room(size: number) {
    if (this.pos + size > this.bytes.length) this.grow(size);
  }

  private grow(size: number) {
    const bytes = new Uint8Array(Math.max(this.bytes.length * 2, this.pos + size));
    bytes.set(this.bytes);
    this.bytes = bytes;
  }

  /** Also for tags and lengths: touches no byte behind the number. */
  uint32(value: number) {
    const { bytes } = this;
    let { pos } = this;
    let rest = value >>> 0;
    for (; rest > 127; rest >>>= 7) bytes[pos++] = rest | 128;
    bytes[pos++] = rest;
    this.pos = pos;
  }

  int32(value: number) {
    this.number(value | 0, value >> 31);
  }

  int64(value: Int64 | number) {
    if (typeof value === 'number') this.number(value | 0, Math.floor(value / 2 ** 32) | 0);
    else this.number(value.low, value.high);
  }

  /** Writes all groups that may be needed, then ends the number where it ends: that is faster than to ask each time. */
  private number(low: number, high: number) {
    const { bytes, pos } = this;
    const highestBit = high ? 63 - Math.clz32(high) : 31 - Math.clz32(low | 1);
    const size = Math.floor(highestBit / 7) + 1;
    this.four(pos, low);
    if (size > 4) {
      this.four(pos + 4, (low >>> 28) | (high << 4));
      bytes[pos + 8] = (high >>> 24) | 128;
      bytes[pos + 9] = high >>> 31;
    }
    this.pos += size;
    bytes[this.pos - 1] &= 127;
  }

  private four(pos: number, value: number) {
    const { bytes } = this;
    bytes[pos] = value | 128;
    bytes[pos + 1] = (value >>> 7) | 128;
    bytes[pos + 2] = (value >>> 14) | 128;
    bytes[pos + 3] = (value >>> 21) | 128;
  }

  part(value: Uint8Array) {
    this.room(10 + value.length);
    this.uint32(value.length);
    this.bytes.set(value, this.pos);
    this.pos += value.length;
  }

  text(value: string) {
    this.room(10 + value.length * 3);
    const start = this.begin();
    const { bytes } = this;
    let { pos } = this;
    for (let i = 0; i < value.length; i++) {
      let code = value.codePointAt(i)!;
      if (code < 0x80) {
        bytes[pos++] = code;
        continue;
      }
      if (code > 0xffff) i++;
      else if (code >> 11 === 27) code = 0xfffd;
      const more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
      bytes[pos++] = (0xff80 >> more) | (code >> (6 * more));
      for (let shift = 6 * more - 6; shift >= 0; shift -= 6) bytes[pos++] = ((code >> shift) & 63) | 128;
    }
    this.pos = pos;
    this.end(start);
  }

  /** Begins a part, with room for a length of so many bytes before it. */
  begin(size = 1) {
    this.pos += size;
    return this.pos;
  }

  /** Puts the length before the part, which moves if the guess was wrong, and gives the size of the length. */
  end(start: number, guess = 1) {
    const length = this.pos - start;
    const size = length < 128 ? 1 : Math.floor((38 - Math.clz32(length)) / 7);
    if (size !== guess) {
      this.room(10);
      this.bytes.copyWithin(start - guess + size, start, this.pos);
    }
    this.pos = start - guess;
    this.uint32(length);
    this.pos += length;
    return size;
  }

  finish() {
    return this.bytes.slice(0, this.pos);
  }
}
