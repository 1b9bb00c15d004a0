/** The other end of the wire, for the stand-in server and for tests. */
import { encode, learnMessages, membersOf } from './codec';
import { readClientEnvelope, readServerEnvelope } from './generated/readers';
import type { ClientEnvelope, ServerEnvelope } from './generated/types';
import { writeClientEnvelope, writeServerEnvelope } from './generated/writers';

export * from './generated/enums';
export type * from './generated/types';

// Tests hold both ends.
learnMessages({ readServerEnvelope, writeClientEnvelope });

export const decodeClient = (frame: Uint8Array) =>
  Object.fromEntries(membersOf(readClientEnvelope, frame)) as ClientEnvelope;

/** A game server sends no zeros, empty texts and empty lists: who reads them finds the field absent. */
export const encodeServer = (envelope: ServerEnvelope) => encode(writeServerEnvelope, envelope, true);
