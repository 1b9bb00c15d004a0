import { EventBus, log, secretFields } from '../engine';
import { encode, membersOf } from './codec';
import type { ClientEnvelope, ServerEnvelope } from './generated/types';

type Slot = keyof ServerEnvelope;
type Slots = { [Name in Slot]?: ServerEnvelope[Name] | null };

/** The event of each server message, with its record. */
export type ProtoEventArgs = { [Name in Slot as Capitalize<Name>]-?: [NonNullable<ServerEnvelope[Name]>] };

/** Tells what the server has said, message by message. Only `decodeServer` emits here. */
export const ProtoEventTarget = new EventBus<ProtoEventArgs>();

/** Hears of each message when its listeners have taken it in. */
export const serverSaid = new EventBus<{ message: [name: string, value: unknown] }>();

/** The last record of each server message, until a reader empties its slot. */
export const ProtoData = {
  instance: {} as Slots,

  /** Another account must not see what the last one was told. */
  clear() {
    for (const slot of Object.keys(this.instance) as Slot[]) delete this.instance[slot];
    unheard = [];
  },
};

/** "Has already asked to join that guild" and "too little guild contribution" come with a reply that tells them. */
export const ignoredErrorCodes: readonly number[] = [6014, 6026];

export const encodeClient = (envelope: ClientEnvelope) => encode('ClientEnvelope', envelope);

/**
 * Takes one frame apart: stores each message and tells it before the next one is read.
 * An error ends the frame; a broken frame throws, and what stood before the damage has been told.
 */
export function decodeServer(frame: Uint8Array) {
  for (const [name, value] of membersOf('ServerEnvelope', frame) as Iterable<[Slot, never]>) {
    ProtoData.instance[name] = value;
    if (name === 'error' && (value === 0 || ignoredErrorCodes.includes(value))) continue;
    const event = (name[0].toUpperCase() + name.slice(1)) as Capitalize<Slot>;
    if (name !== 'serverTime') log.info('【S2C←】', event, ...(detailed() ? [value] : []));
    if (isGathering && !ProtoEventTarget.hasEventListener(event)) unheard.push({ event, message: value });
    ProtoEventTarget.emit(event, value);
    serverSaid.emit('message', name, value);
    if (name === 'error') return;
  }
}

interface Message {
  event: Capitalize<Slot>;
  message: unknown;
}

let unheard: Message[] = [];
let isGathering = false;

/** Whether messages that nobody listens to are kept, for listeners that are still being loaded. */
export function gatherUnheard(wanted: boolean) {
  isGathering = wanted;
  unheard = [];
}

/** What a late listener has missed, in the order in which it came. */
export function takeUnheard(events: readonly string[]) {
  const mine = unheard.filter(({ event }) => events.includes(event));
  if (mine.length) unheard = unheard.filter((each) => !mine.includes(each));
  return mine;
}

/** Tells the log of a request that has left. */
export function logRequest(envelope: ClientEnvelope) {
  for (const [member, request] of Object.entries(envelope)) {
    if (member === 'serverTimeC2S') continue;
    const values = Object.entries(request).flatMap(([name, value]) => [
      `${name}=`,
      secretFields.has(name) || name === 'code' ? '' : value,
    ]);
    log.info(`【C2S】${member[0].toUpperCase()}${member.slice(1)}`, ...(detailed() ? values : []));
  }
}

/** Only developers see the values of messages. */
const detailed = () => import.meta.env?.DEV;
