import type { C2S, S2C } from './generated/types';
import { Reader, Writer } from './wire';

/** Reads a message that ends at `end`. */
export type Read<T> = (reader: Reader, end: number) => T;
export type Write<T> = (writer: Writer, message: T) => void;

interface Messages {
  readS2C: Read<S2C>;
  writeC2S: Write<C2S>;
}

/** The messages of the client, once it has learnt them. */
export let spoken: Messages;

/** The login speaks no messages, and would wait for their code: it comes with the game. */
export function learnMessages(all: Messages) {
  spoken = all;
}

export const decode = <T>(read: Read<T>, bytes: Uint8Array) => read(new Reader(bytes), bytes.length);

const writer = new Writer();

/** `lean` leaves out zeros, empty texts and empty lists, which otherwise travel like any other value. */
export const encode = <T>(write: Write<T>, message: T, lean = false) => writer.write(write, message, lean);

/** The members of an envelope in the order of the wire. Each is read only when the one before has been dealt with. */
export function* membersOf<Envelope extends C2S | S2C>(read: Read<Envelope>, bytes: Uint8Array) {
  const reader = new Reader(bytes);
  for (let start = 0; reader.next(bytes.length); start = reader.pos) {
    reader.skip(bytes.length);
    const end = reader.pos;
    reader.pos = start;
    yield* Object.entries(read(reader, end)) as [name: keyof Envelope, value: never][];
  }
}
