import { EventBus, host, log, secretFields } from '../engine';
import { encode, membersOf, spoken } from './codec';
import type { C2S, S2C } from './generated/types';

type Slot = keyof S2C;
type Slots = { [Name in Slot]?: S2C[Name] | null };

/** The event of each server message, with its record. */
export type ProtoEventArgs = { [Name in Slot as Capitalize<Name>]-?: [NonNullable<S2C[Name]>] };

/** Emits each message of the server. Only `decodeS2C` emits here. */
export const ProtoEventTarget = new EventBus<ProtoEventArgs>();

/** Emits each message again after its listeners have handled it. */
export const serverSaid = new EventBus<{ message: [name: string, value: unknown] }>();

/** The last record of each server message, until a reader empties its slot. */
export const ProtoData = {
  instance: {} as Slots,

  /** Empties all slots, for another account. */
  clear() {
    for (const slot of Object.keys(this.instance) as Slot[]) delete this.instance[slot];
    unheard = [];
  },
};

/** "Has already asked to join that guild" and "too little guild contribution" come with a reply that tells them. */
export const ignoredErrorCodes: readonly number[] = [6014, 6026];

export const encodeC2S = (envelope: C2S) => encode(spoken.writeC2S, envelope);

/** Applications and mini-games, which only players have, log the names of messages alone. */
const showsValues = () => host.kind === 'browser';

/**
 * Reads one frame: stores and emits each message before the next one is read. An error ends the frame; a broken frame
 * throws after the messages before the damage were emitted.
 */
export function decodeS2C(frame: Uint8Array) {
  for (const [name, value] of membersOf(spoken.readS2C, frame)) {
    ProtoData.instance[name] = value;
    if (name === 'error' && (value === 0 || ignoredErrorCodes.includes(value))) continue;
    const event = (name[0].toUpperCase() + name.slice(1)) as Capitalize<Slot>;
    if (name !== 'serverTime') log.info('【S2C←】', event, ...(showsValues() ? [value] : []));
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

/** Turns the collecting of messages without a listener on or off, for listeners that are still loading. */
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

/** Logs a request that was sent. */
export function logRequest(envelope: C2S) {
  for (const [member, request] of Object.entries(envelope)) {
    if (member === 'serverTimeC2S') continue;
    const values = Object.entries(showsValues() ? request : {}).flatMap(([name, value]) => [
      `${name}=`,
      secretFields.has(name) || name === 'code' ? '' : value,
    ]);
    log.info(`【C2S】${member[0].toUpperCase()}${member.slice(1)}`, ...values);
  }
}
