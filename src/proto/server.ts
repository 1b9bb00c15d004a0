/** The other end of the wire, for the stand-in server and for tests. */
import { encode, learnMessages, membersOf } from './codec';
import * as schema from './generated/table';
import type { ClientEnvelope, ServerEnvelope } from './generated/types';

export * from './generated/enums';
export type * from './generated/types';

learnMessages(schema);

export const decodeClient = (frame: Uint8Array) =>
  Object.fromEntries(membersOf('ClientEnvelope', frame)) as ClientEnvelope;

/** A game server sends no zeros, empty texts and empty lists: who reads them finds the field absent. */
export const encodeServer = (envelope: ServerEnvelope) => encode('ServerEnvelope', envelope, true);
