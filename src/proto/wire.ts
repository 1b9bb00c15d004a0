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
  readonly bytes: Uint8Array;
  private readonly view: DataView;

  constructor(bytes: Uint8Array) {
    this.bytes = new Uint8Array(bytes.length + margin);
    this.bytes.set(bytes);
    this.view = new DataView(this.bytes.buffer);
  }

  /** The low 32 bits of a number, signed. */
  int32() {
    const bytes = this.view.getInt32(this.pos, true);
    const ends = endsIn(bytes);
    return ends ? this.last(bytes, ends) : this.int64().low;
  }

  int64(): Int64 {
    const first = this.view.getInt32(this.pos, true);
    let ends = endsIn(first);
    if (ends) return { low: this.last(first, ends), high: 0, unsigned: false };
    this.pos += 4;
    const second = this.view.getInt32(this.pos, true);
    ends = endsIn(second);
    const middle = ends ? this.last(second, ends) : join(second);
    const top = ends ? 0 : this.top();
    return { low: join(first) | (middle << 28), high: (middle >>> 4) | (top << 24), unsigned: false };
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
    if (tenth > 127) throw new RangeError('a number has more than ten bytes');
    return (ninth & 127) | (tenth << 7);
  }

  /** True if any of the 64 bits is set. */
  bool() {
    const { low, high } = this.int64();
    return (low | high) !== 0;
  }

  /** Reads the length that stands before a part, and gives the part's end. */
  partEnd(end: number) {
    const length = this.int32() >>> 0;
    const left = end - this.pos;
    if (length > left) throw new RangeError(`a part of ${length} bytes begins ${left} bytes before the end`);
    return this.pos + length;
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
    else if (type === 0) this.int64();
    else if (type === 1) this.pos += 8;
    else if (type === 2) this.pos = this.partEnd(end);
    else if (type === 5) this.pos += 4;
    else throw new RangeError(`wire type ${type} does not exist`);
    if (this.pos > end) throw new RangeError('an unknown field runs past the end');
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
      let code = lead & (63 >> more);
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

  /** Makes room; everything but texts and bytes fits into what `tag` has asked for. */
  private room(size: number) {
    if (this.pos + size <= this.bytes.length) return;
    const bytes = new Uint8Array(Math.max(this.bytes.length * 2, this.pos + size));
    bytes.set(this.bytes);
    this.bytes = bytes;
  }

  uint32(value: number) {
    this.room(5);
    let rest = value >>> 0;
    for (; rest > 127; rest >>>= 7) this.bytes[this.pos++] = (rest & 127) | 128;
    this.bytes[this.pos++] = rest;
  }

  /** A negative number has all 64 bits on the wire. */
  int32(value: number) {
    if (value < 0) this.int64(value);
    else this.uint32(value);
  }

  int64(value: Int64 | number) {
    this.room(10);
    let low = typeof value === 'number' ? value | 0 : value.low;
    let high = typeof value === 'number' ? Math.floor(value / 2 ** 32) | 0 : value.high;
    while (high !== 0 || low >>> 0 > 127) {
      this.bytes[this.pos++] = (low & 127) | 128;
      low = (low >>> 7) | (high << 25);
      high >>>= 7;
    }
    this.bytes[this.pos++] = low;
  }

  part(value: Uint8Array) {
    this.uint32(value.length);
    this.room(value.length);
    this.bytes.set(value, this.pos);
    this.pos += value.length;
  }

  text(value: string) {
    this.room(5 + value.length * 3);
    const start = this.begin();
    const { bytes } = this;
    let { pos } = this;
    for (let i = 0; i < value.length; i++) {
      let code = value.charCodeAt(i);
      if (code < 0x80) {
        bytes[pos++] = code;
        continue;
      }
      if (code < 0x800) bytes[pos++] = (code >> 6) | 0xc0;
      else {
        if (code >> 11 === 27) {
          code = value.codePointAt(i)!;
          if (code > 0xffff) i++;
          else code = 0xfffd;
        }
        if (code < 0x10000) bytes[pos++] = (code >> 12) | 0xe0;
        else {
          bytes[pos++] = (code >> 18) | 0xf0;
          bytes[pos++] = ((code >> 12) & 63) | 128;
        }
        bytes[pos++] = ((code >> 6) & 63) | 128;
      }
      bytes[pos++] = (code & 63) | 128;
    }
    this.pos = pos;
    this.end(start);
  }

  /** Begins a part whose length is known at its end. */
  begin() {
    this.room(1);
    return ++this.pos;
  }

  /** Puts the length before the part; nearly always one byte is enough, and nothing moves. */
  end(start: number) {
    const length = this.pos - start;
    if (length < 128) {
      this.bytes[start - 1] = length;
      return;
    }
    const size = length < 1 << 14 ? 2 : length < 1 << 21 ? 3 : length < 1 << 28 ? 4 : 5;
    this.room(size);
    this.bytes.copyWithin(start - 1 + size, start, this.pos);
    this.pos = start - 1;
    this.uint32(length);
    this.pos += length;
  }

  finish() {
    return this.bytes.slice(0, this.pos);
  }
}
