/** The other end of the wire, for the stand-in server and for tests. */
import { encode, learnMessages, membersOf } from './codec';
import { readC2S, readS2C } from './generated/readers';
import type { C2S, S2C } from './generated/types';
import { writeC2S, writeS2C } from './generated/writers';

export * from './generated/enums';
export type * from './generated/types';

// Tests hold both ends.
learnMessages({ readS2C, writeC2S });

export const decodeC2S = (frame: Uint8Array) => Object.fromEntries(membersOf(readC2S, frame)) as C2S;

/** A game server sends no zeros, empty texts and empty lists: who reads them finds the field absent. */
export const encodeS2C = (envelope: S2C) => encode(writeS2C, envelope, true);
