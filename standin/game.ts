/** What handlers are made of. `handlers/role.ts` shows how they look. */
import { ErrorCode } from '../src/net/ErrorCode';
import type { C2S, ItemDTO, S2C } from '../src/proto/server';
import type { EventName } from './events';
import type { Guild } from './guilds';
import { turned } from './pages';
import { long, number, type Player } from './player';
import { Config } from './tables';
import type { World } from './world';

export { Config, long, number, type Player, type World };

type RequestOf<Name extends string> = Name extends 'serverTime'
  ? C2S['serverTimeC2S']
  : `gamer${Capitalize<Name>}C2S` extends keyof C2S
    ? C2S[`gamer${Capitalize<Name>}C2S`]
    : never;

/** The answer to each request, by the name that request and reply share. What was pushed meanwhile goes first. */
export type Handlers = {
  [Name in keyof S2C]?: (player: Player, request: NonNullable<RequestOf<Name>>) => NonNullable<S2C[Name]>;
};

/** A line of the developers' panel. */
export interface CommandRow {
  name: string;
  tips?: string;
  /** Stands in the input at first: parts joined by "&". */
  param?: string;
  /** What one tap sends in place of the input: `[name, parameter]`. */
  choices?: readonly (readonly [name: string, param: string])[];
  /** The parameter of the choice that holds now. */
  now?: string;
}

/** Brings about a state that would take long to reach by playing. Only developers can send it. */
export interface Command {
  run(player: Player, ...parts: string[]): void;
  /** The page of the panel that has its lines, where the table `GmCmd` has none. */
  page?: string;
  rows?(player: Player): readonly CommandRow[];
}

/** What a file in `handlers/` exports. */
export interface Feature {
  handlers: Handlers;
  /** By the word that is sent: `GmSetLevel`. */
  commands?: Record<string, Command>;
  /** What a new player has of it; `player.isRich` for one who has plenty. */
  start?(player: Player): void;
  newDay?(player: Player): void;
  /**
   * What others have done to him until a moment. It counts whether or not he looks: so it comes before each answer, and
   * before a day or a stage of an event is settled.
   */
  meet?(player: Player, until: number): void;
  /** He has come into the game, again and again: for what had to wait until he is there. */
  enter?(player: Player): void;
  /** Each second: what others in this world do by themselves. */
  live?(world: World): void;
  /** He has got so many more of an item, from wherever. */
  gained?(player: Player, item: number, more: number): void;
  /**
   * A stage of an event is over, and with the last one the event: what he has earned in it and not taken comes by letter.
   */
  over?(player: Player, event: EventName, isLast: boolean): void;
  /** He has joined a guild, or has none any more. */
  changedGuild?(player: Player, left?: Guild): void;
  /** A product of `payment` is his, for so much money in cents: for vouchers it is 0. */
  sold?(player: Player, product: number, paid: number): void;
}

export class Refusal extends Error {
  constructor(readonly code: number) {
    super(`Refused with ${code}`);
  }
}

/** Ends the request with a refusal, whose text `src/net/ErrorMsg.ts` has: `fail('ErrItemLack')`, or the number of one without a name. */
export function fail(reason: keyof typeof ErrorCode | number): never {
  throw new Refusal(typeof reason === 'number' ? reason : ErrorCode[reason]);
}

const noRight = 8001;
const wrongParameter = 8003;
const ingotsLack = 545;
/** No reward is set out for this place in a ranking. */
export const noPlace = 718;

/** What a place in a ranking brings; whoever stands beyond the last row is refused. */
export const prizeFor = <Row extends { type: number; mixRank: number; Rank: number }>(
  rows: readonly Row[],
  type: number | undefined,
  place: number,
): Row => rows.find((row) => row.type === type && row.mixRank <= place && place <= row.Rank) ?? fail(noPlace);

/** Refuses what only developers may do. */
export const onlyDevelopers = ({ main }: Player) => main.isGmUser || fail(noRight);

/** A whole number in a command, or the row of a table that it names; anything else is refused. */
export function numberIn(text = '') {
  return /^\d{1,15}$/.test(text.trim()) ? Number(text) : fail(wrongParameter);
}
export const known = <Row>(row: Row | null | undefined): Row => row ?? fail(wrongParameter);

/** A name as it is wanted, without the space around it. Refuses one that is empty, too long, or somebody else's. */
export function nameFor(
  wanted: string,
  longest: number,
  others: readonly (string | undefined)[],
  [tooLong, taken] = [19002, 19004],
) {
  const name = wanted.trim();
  if (!name) fail('ErrNameEmpty');
  if (name.length > longest) fail(tooLong);
  if (others.includes(name)) fail(taken);
  return name;
}

/** Takes somebody off a list; tells whether he stood there. */
export function forget(list: Player[], player: Player) {
  const at = list.indexOf(player);
  if (at >= 0) list.splice(at, 1);
  return at >= 0;
}

/** Rows and lists of the tables: `[[item, count], …]`. */
export type Items = readonly (readonly number[])[];

export const sum = (values: readonly number[]) => values.reduce((all, each) => all + each, 0);

const itemOf = (player: Player, id: number) => player.allinfo.items.find(({ tplId }) => tplId === id);

export const count = (player: Player, id: number) => number(itemOf(player, id)?.count);

function setCount(player: Player, id: number, value: number) {
  const item = itemOf(player, id);
  if (item) item.count = long(value);
  else player.allinfo.items.push({ tplId: id, count: long(value) });
  player.changedItems.add(id);
  flushSoon(player);
}

/**
 * Puts items into the bag and tells the client; gives them back in the form of most replies. What nobody could use any
 * more is turned into something else.
 */
export function give(player: Player, items: Items): ItemDTO[] {
  return items.map(([tplId, more]) => {
    const [id, gain] = turned(player, tplId, more) ?? [tplId, more];
    setCount(player, id, count(player, id) + gain);
    player.world.gained(player, id, gain);
    return { tplId, count: long(more), ...(id !== tplId && { tplId2: id, count2: long(gain) }) };
  });
}

/** The same in the form of replies that show rewards. */
export const rewardsOf = (player: Player, items: Items) => (items.length ? [{ items: give(player, items) }] : []);

/** Equal items in one entry. */
export function merge(items: Items): Items {
  const sums = new Map<number, number>();
  for (const [id, count] of items) sums.set(id, (sums.get(id) ?? 0) + count);
  return [...sums];
}

/** Takes all of it, or refuses and takes nothing. An item may stand twice. */
export function spend(player: Player, items: Items) {
  const sums = merge(items);
  for (const [id, less] of sums)
    if (!(count(player, id) >= less)) fail(id === Config.Data.ConstItemId.YuanBao ? ingotsLack : 'ErrItemLack');
  for (const [id, less] of sums) setCount(player, id, count(player, id) - less);
}

/** Sends a message that the client has not asked for: `push(player, { notifyMail: { mail } })`. */
export function push(player: Player, message: S2C) {
  player.news.push(message);
  flushSoon(player);
}

/** Sends all pending messages now; else they go out when the request at hand is done. */
export function flush(player: Player) {
  const items = player.allinfo.items.filter(({ tplId }) => player.changedItems.has(tplId!));
  const news = player.news.splice(0);
  player.changedItems.clear();
  if (items.length) player.send?.({ notifyItem: { items } });
  for (const message of news) player.send?.(message);
}

const flushSoon = (player: Player) => setImmediate(flush, player);

/**
 * Data that only the server has, one for each player or world: `const letters = store(() => [])`, then
 * `letters(player)`.
 */
export function store<T, Owner extends Player | World = Player>(make: (owner: Owner) => T) {
  const parts = new WeakMap<Owner, T>();
  return (owner: Owner) => {
    if (!parts.has(owner)) parts.set(owner, make(owner));
    return parts.get(owner)!;
  };
}
