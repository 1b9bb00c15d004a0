import type { enumerations, table } from './generated/table';
import type { Messages } from './generated/types';
import { Reader, Writer } from './wire';

export type Envelope = 'ClientEnvelope' | 'ServerEnvelope';
export type Plain = Exclude<keyof Messages, Envelope>;

interface Schema {
  table: typeof table;
  enumerations: typeof enumerations;
}

let schema: Schema = { table: {}, enumerations: {} };

/** The login speaks no messages, and would wait for the table of them: it comes with the game. */
export function learnMessages(all: Schema) {
  schema = all;
}

export function decode<Name extends Plain>(message: Name, bytes: Uint8Array) {
  return readerOf(message)(new Reader(bytes), bytes.length) as Messages[Name];
}

/** `lean` leaves out zeros, empty texts and empty lists, which otherwise travel like any other value. */
export function encode<Name extends keyof Messages>(message: Name, record: Messages[Name], lean = false) {
  writer.pos = 0;
  writer.lean = lean;
  writerOf(message)(writer, record);
  return writer.finish();
}

/** The members of an envelope in the order of the wire. Each is read only when the one before has been dealt with. */
export function* membersOf(envelope: Envelope, bytes: Uint8Array): Generator<[name: string, value: unknown]> {
  const reader = new Reader(bytes);
  while (reader.pos < bytes.length) {
    const tag = reader.small();
    const member = membersByTag(envelope).get(tag);
    if (member) yield [member.name, readValue(member, reader, bytes.length)];
    else reader.skip(tag, bytes.length);
  }
}

const writer = new Writer();

type Values = Record<string, unknown>;
type Read = (reader: Reader, end: number) => unknown;
type Write = (writer: Writer, value: unknown) => void;

/** How the values of one type travel. */
interface Kind {
  /** Numbers stand without a length, and in a list they share one tag. */
  isNumber?: boolean;
  isRecord?: boolean;
  read: Read;
  write: Write;
}

interface Field extends Kind {
  name: string;
  /** Number and wire type, as they stand before the value. */
  tag: number;
  list: boolean;
  /** The value is a whole run of numbers. */
  packed: boolean;
  /** A length stands before the value. */
  sized: boolean;
}

const readerOf = onFirstUse((message): Read => {
  const known = fieldsByTag(message);
  // Filled to the last place: a single array with gaps would slow the reading of all messages.
  const fields = new Array<Field | undefined>(Math.max(0, ...known.map(([tag]) => tag)) + 1).fill(undefined);
  for (const [tag, field] of known) fields[tag] = field;
  // With a constructor for each message the records of one kind share their shape, which makes them fast to fill.
  // biome-ignore lint/complexity/useArrowFunction: an arrow function makes no records
  const Shape = function () {} as unknown as new () => Values;
  Shape.prototype = Object.prototype;

  return (reader, end) => {
    const record = new Shape();
    let list: unknown[] | undefined;
    let listName: string | undefined;
    while (reader.pos < end) {
      const tag = reader.small();
      const field = fields[tag];
      if (!field) {
        reader.skip(tag, end);
        continue;
      }
      const { name } = field;
      const value = readValue(field, reader, end);
      if (!field.list) {
        if (value === undefined) delete record[name];
        else record[name] = value;
        continue;
      }
      // The elements of a list nearly always stand together.
      if (name !== listName) {
        listName = name;
        list = record[name] as unknown[] | undefined;
        if (!list) {
          list = field.packed ? (value as unknown[]) : [value];
          record[name] = list;
          continue;
        }
      }
      if (field.packed) for (const one of value as unknown[]) list!.push(one);
      else list!.push(value);
    }
    return record;
  };
});

/** A value ends where its length says, whatever stands in it. */
function readValue(field: Field, reader: Reader, end: number) {
  const stop = field.sized ? reader.partEnd(end) : end;
  const value = field.read(reader, stop);
  if (reader.pos > stop) reader.fail(`${field.name} runs past its end`);
  return value;
}

const writerOf = onFirstUse((message): Write => {
  const fieldsIn = presentIn(message);
  return (writer, record) => {
    for (const { name, tag, list, isNumber, isRecord, write } of fieldsIn(record as Values)) {
      const value = (record as Values)[name];
      if (value === undefined || value === null) continue;
      if (list && writer.lean && !(value as unknown[]).length) continue;
      writer.room(20);
      if (!list) {
        const start = writer.pos;
        writer.uint32(tag);
        const body = writer.pos;
        write(writer, value);
        if (writer.lean && !isRecord && writer.isZeroSince(body)) writer.pos = start;
      } else if (isNumber) {
        writer.uint32(tag | 2);
        const start = writer.begin();
        for (const one of value as unknown[]) {
          writer.room(10);
          write(writer, one);
        }
        writer.end(start);
      } else {
        for (const one of value as unknown[]) {
          writer.room(20);
          writer.uint32(tag);
          write(writer, one);
        }
      }
    }
  };
});

/** The fields to look for. An envelope knows hundreds of members and carries one or two. */
function presentIn(message: string): (record: Values) => readonly Field[] {
  const fields = fieldsOf(message);
  if (!message.endsWith('Envelope')) return () => fields;
  const places = new Map(fields.map(({ name }, place) => [name, place]));
  return (record) => {
    const present = Object.keys(record).flatMap((name) => places.get(name) ?? []);
    return present.sort((a, b) => a - b).map((place) => fields[place]);
  };
}

/** The fields of a message, in the order in which they are written. */
const fieldsOf = onFirstUse((message) => {
  let next = 1;
  const { table, enumerations } = schema;
  if (!(message in table)) throw new Error(`There is no message ${message}`);
  return (table[message] ? table[message].split(',') : []).map((text): Field => {
    const [name, typeOrList, given] = text.split(' ');
    const number = given ? Number(given) : next;
    next = number + 1;
    const type = typeOrList.replace('*', '');
    const kind = scalars[type] ?? (type in enumerations ? enumeration(type, `${message}.${name}`) : nested(type));
    // Every field has the same members, so that reading them stays fast.
    const { isNumber = false, isRecord = false, read, write } = kind;
    const tag = (number << 3) | (isNumber ? 0 : 2);
    return { name, tag, list: type !== typeOrList, packed: false, sized: !isNumber, isNumber, isRecord, read, write };
  });
});

/** The fields by what can stand before them on the wire: a list of numbers comes one by one, packed, or both. */
const fieldsByTag = (message: string) =>
  fieldsOf(message).flatMap((field): [tag: number, field: Field][] =>
    field.list && field.isNumber
      ? [
          [field.tag, field],
          [field.tag | 2, { ...field, packed: true, sized: true, read: run(field.read) }],
        ]
      : [[field.tag, field]],
  );

const run = (read: Read) => (reader: Reader, end: number) => {
  const values = [];
  while (reader.pos < end) values.push(read(reader, end));
  return values;
};

const membersByTag = onFirstUse((envelope) => new Map(fieldsByTag(envelope)));

const scalars: Record<string, Kind> = {
  i: { isNumber: true, read: (reader) => reader.int32(), write: (writer, value) => writer.int32(value as number) },
  u: {
    isNumber: true,
    read: (reader) => reader.int32() >>> 0,
    write: (writer, value) => writer.uint32(value as number),
  },
  l: { isNumber: true, read: (reader) => reader.int64(), write: (writer, value) => writer.int64(value as number) },
  b: { isNumber: true, read: (reader) => reader.bool(), write: (writer, value) => writer.uint32(value ? 1 : 0) },
  s: { read: (reader, end) => reader.text(end), write: (writer, value) => writer.text(value as string) },
  y: { read: (reader, end) => reader.rest(end), write: (writer, value) => writer.part(value as Uint8Array) },
};

/** A number that has no name reads as no value. */
function enumeration(type: string, field: string): Kind {
  const [numbers, names] = schema.enumerations[type];
  return {
    isNumber: true,
    read: (reader) => names[reader.int32() >>> 0],
    write(writer, value) {
      const number = numbers[value as string];
      if (typeof number !== 'number') throw new TypeError(`${field} is "${value}", which is no ${type}`);
      writer.uint32(number);
    },
  };
}

/** A message inside another is compiled when the first one comes by. */
function nested(type: string): Kind {
  let readRecord: Read | undefined;
  let writeRecord: Write | undefined;
  /** How many bytes the length took last time: records of one kind are much alike. */
  let size = 1;
  return {
    isRecord: true,
    read(reader, end) {
      readRecord ??= readerOf(type);
      return readRecord(reader, end);
    },
    write(writer, value) {
      writeRecord ??= writerOf(type);
      const start = writer.begin(size);
      writeRecord(writer, value);
      size = writer.end(start, size);
    },
  };
}

/** Compiles each message when it is first needed. */
function onFirstUse<T>(compile: (message: string) => T) {
  const compiled = new Map<string, T>();
  return (message: string) => {
    const known = compiled.get(message);
    if (known) return known;
    const one = compile(message);
    compiled.set(message, one);
    return one;
  };
}
