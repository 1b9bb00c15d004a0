import type { Int64 } from './generated/types';

/** Room behind the last byte, so that four bytes can be loaded wherever a number begins. */
const margin = 8;

const decoder = new TextDecoder('utf-8', { ignoreBOM: true });
const encoder = new TextEncoder();

/** Joins the groups of seven bits that stand in four bytes. */
const join = (bytes: number) =>
  (bytes & 127) | ((bytes >> 1) & 0x3f80) | ((bytes >> 2) & 0x1fc000) | ((bytes >> 3) & 0xfe00000);

/** The top bit of each byte that says "the number ends here". */
const endsIn = (bytes: number) => ~bytes & 0x80808080;

/**
 * Reads numbers and texts from front to back. A number that is cut off goes on with zeros behind the last byte:
 * whoever reads a part notices at the next field that it was left.
 */
export class Reader {
  pos = 0;
  /** Number and wire type of the field that is being read. */
  private tag = 0;
  private high = 0;
  private readonly bytes: Uint8Array;
  private readonly view: DataView;

  constructor(bytes: Uint8Array) {
    this.bytes = new Uint8Array(bytes.length + margin);
    this.bytes.set(bytes);
    this.view = new DataView(this.bytes.buffer);
  }

  /** The tag of the next field before `end`, or 0. */
  next(end: number) {
    if (this.pos < end) {
      this.tag = this.small();
      if (this.tag >>> 3) return this.tag;
    }
    this.stayWithin(end);
    // Field number 0 ends its part.
    this.pos = end;
    return 0;
  }

  private stayWithin(end: number) {
    if (this.pos > end) this.fail(`field ${this.tag >>> 3} runs past its end`);
  }

  /** Like `int32`, faster for the numbers below 128 that tags and lengths mostly are. */
  private small() {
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

  uint32() {
    return this.int32() >>> 0;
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

  /** Numbers of a list stand alone or in a run. */
  list<T>(end: number, list: T[] | undefined, read: (reader: Reader) => T) {
    const all = list ?? [];
    if ((this.tag & 7) === 0) {
      all.push(read(this));
      return all;
    }
    const stop = this.part(end);
    while (this.pos < stop) all.push(read(this));
    this.stayWithin(stop);
    return all;
  }

  /** Reads the length that stands before a part, and gives the part's end. */
  part(end: number) {
    const length = this.small() >>> 0;
    const left = end - this.pos;
    if (length > left) this.fail(`a part of ${length} bytes begins ${left} bytes before the end`);
    return this.pos + length;
  }

  private fail(reason: string): never {
    throw new RangeError(`Broken message at byte ${this.pos} of ${this.bytes.length - margin}: ${reason}`);
  }

  blob(end: number) {
    const stop = this.part(end);
    const start = this.pos;
    this.pos = stop;
    return this.bytes.subarray(start, stop);
  }

  /** Passes over a value that nobody knows, by its wire type. */
  skip(end: number) {
    const type = this.tag & 7;
    if (type === 0) this.int32();
    else if (type === 1) this.pos += 8;
    else if (type === 2) this.pos = this.part(end);
    else if (type === 5) this.pos += 4;
    else this.fail(`there is no wire type ${type}`);
    this.stayWithin(end);
  }

  /** UTF-8; bytes that are none become replacement characters. */
  text(end: number) {
    return decoder.decode(this.blob(end));
  }
}

type Put<T> = (writer: Writer, value: T) => void;

/** Writes fields one behind the other, into a buffer that grows. A field without a value leaves no trace. */
export class Writer {
  private pos = 0;
  private bytes = new Uint8Array(512);
  /** Zeros, empty texts and empty lists count as no value. */
  private lean = false;

  /** The bytes of one message. */
  write<T>(write: Put<T>, message: T, lean: boolean) {
    this.pos = 0;
    this.lean = lean;
    write(this, message);
    return this.bytes.slice(0, this.pos);
  }

  int32(tag: number, value?: number) {
    if (this.has(tag, value)) this.number(value | 0, value >> 31);
  }

  uint32(tag: number, value?: number) {
    if (this.has(tag, value)) this.small(value);
  }

  int64(tag: number, value?: Int64 | number) {
    const isZero = this.lean && typeof value === 'object' && !value.low && !value.high;
    if (!isZero && this.has(tag, value)) this.long(value);
  }

  bool(tag: number, value?: boolean) {
    if (this.has(tag, value)) this.small(value ? 1 : 0);
  }

  name<Name extends string>(tag: number, value: Name | undefined, numbers: Numbers<Name>, field: string) {
    if (value === undefined || value === null) return;
    const number = numberOf(value, numbers, field);
    if (this.has(tag, number)) this.small(number);
  }

  text(tag: number, value?: string) {
    if (this.has(tag, value)) this.letters(value);
  }

  blob(tag: number, value?: Uint8Array) {
    if (!(this.lean && !value?.length) && this.has(tag, value)) this.raw(value);
  }

  record<T>(tag: number, value: T | undefined, write: Put<T>) {
    if (!this.has(tag, value)) return;
    const start = this.begin(1);
    write(this, value);
    this.end(start, 1);
  }

  /** An envelope knows hundreds of members and carries one or two: only those are looked at, in the order of all. */
  members<Envelope extends object>(envelope: Envelope, all: Readonly<Record<string, Put<Envelope>>>) {
    const present = Object.keys(envelope);
    const inOrder = present.length > 1 ? Object.keys(all).filter((name) => name in envelope) : present;
    for (const name of inOrder) all[name]?.(this, envelope);
  }

  int32s(tag: number, list?: number[]) {
    this.run(tag, list, (writer, one) => writer.number(one | 0, one >> 31));
  }

  uint32s(tag: number, list?: number[]) {
    this.run(tag, list, (writer, one) => writer.small(one));
  }

  int64s(tag: number, list?: (Int64 | number)[]) {
    this.run(tag, list, (writer, one) => writer.long(one));
  }

  bools(tag: number, list?: boolean[]) {
    this.run(tag, list, (writer, one) => writer.small(one ? 1 : 0));
  }

  names<Name extends string>(tag: number, list: Name[] | undefined, numbers: Numbers<Name>, field: string) {
    this.run(tag, list, (writer, one) => writer.small(numberOf(one, numbers, field)));
  }

  texts(tag: number, list?: string[]) {
    for (const one of list ?? []) {
      this.tag(tag);
      this.letters(one);
    }
  }

  blobs(tag: number, list?: Uint8Array[]) {
    for (const one of list ?? []) {
      this.tag(tag);
      this.raw(one);
    }
  }

  records<T>(tag: number, list: T[] | undefined, write: Put<T>) {
    if (!list) return;
    // The records of a list are much alike, also in how many bytes their length takes.
    let size = 1;
    for (const one of list) {
      this.tag(tag);
      const start = this.begin(size);
      write(this, one);
      size = this.end(start, size);
    }
  }

  /** Writes the tag if there is a value. */
  private has<T>(tag: number, value: T): value is NonNullable<T> {
    if (!value && (this.lean || value === undefined || value === null)) return false;
    this.tag(tag);
    return true;
  }

  /** Also makes room for a number behind the tag. */
  private tag(tag: number) {
    this.room(20);
    this.small(tag);
  }

  /** The numbers of a list share one tag. */
  private run<T>(tag: number, list: T[] | undefined, put: Put<T>) {
    if (!list || (this.lean && !list.length)) return;
    this.tag(tag);
    const start = this.begin(1);
    for (const one of list) {
      this.room(10);
      put(this, one);
    }
    this.end(start, 1);
  }

  /** Makes room for so many bytes. Numbers need ten at most, and do not ask themselves. */
  private room(size: number) {
    if (this.pos + size > this.bytes.length) this.grow(size);
  }

  private grow(size: number) {
    const bytes = new Uint8Array(Math.max(this.bytes.length * 2, this.pos + size));
    bytes.set(this.bytes);
    this.bytes = bytes;
  }

  /** Also for tags and lengths: touches no byte behind the number. */
  private small(value: number) {
    const { bytes } = this;
    let { pos } = this;
    let rest = value >>> 0;
    for (; rest > 127; rest >>>= 7) bytes[pos++] = rest | 128;
    bytes[pos++] = rest;
    this.pos = pos;
  }

  private long(value: Int64 | number) {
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

  private raw(value: Uint8Array) {
    this.room(10 + value.length);
    this.small(value.length);
    this.bytes.set(value, this.pos);
    this.pos += value.length;
  }

  private letters(value: string) {
    this.room(10 + value.length * 3);
    const start = this.begin(1);
    this.pos += encoder.encodeInto(value, this.bytes.subarray(start)).written;
    this.end(start, 1);
  }

  /** Begins a part, with room for a length of so many bytes before it. */
  private begin(size: number) {
    this.pos += size;
    return this.pos;
  }

  /** Puts the length before the part, which moves if the guess was wrong, and gives the size of the length. */
  private end(start: number, guess: number) {
    const length = this.pos - start;
    const size = length < 128 ? 1 : Math.floor((38 - Math.clz32(length)) / 7);
    if (size !== guess) {
      this.room(10);
      this.bytes.copyWithin(start - guess + size, start, this.pos);
    }
    this.pos = start - guess;
    this.small(length);
    this.pos += length;
    return size;
  }
}

type Numbers<Name extends string> = Readonly<Record<Name, number>>;

function numberOf<Name extends string>(name: Name, numbers: Numbers<Name>, field: string) {
  const number = numbers[name];
  if (typeof number !== 'number') throw new TypeError(`${field} cannot be "${name}"`);
  return number;
}
