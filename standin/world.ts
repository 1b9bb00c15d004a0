import type { EventName } from './events';
import type { Command, Handlers } from './game';
import type { Guild } from './guilds';
import type { Player } from './player';

/** What a login call brings: a record, a text that is no JSON, or an HTTP status. */
export type LoginAnswer = object | string | number;

/** What can go wrong, for tests. */
interface Trouble {
  /** Every new line to the game is turned away. */
  refuse?: boolean;
  /** Nobody answers who asks for one. */
  ignore?: boolean;
  /** It is taken, and cut at once. */
  hangUp?: boolean;
  /** Requests are heard and never answered. */
  silent?: boolean;
  /** Ms before each answer, and before a line opens. */
  delay?: number;
  /** Takes the place of the answer to "/login", "/areas" …; with nothing the usual one comes. */
  login?: (call: string, query: URLSearchParams) => LoginAnswer | undefined;
}

export interface Account {
  uid: number;
  code: string;
  /** What the login calls know the account by. */
  session: string;
  players: Player[];
}

/** The newest is crowded, so that new players see the login screen and can choose before they get a role. */
export const areas = [
  { id: 2, name: '炉火初燃', state: 3, group: '1-10区', isShow: true, recommend: true, time: 2 },
  { id: 1, name: '寒铁旧铺', state: 1, group: '1-10区', isShow: true, recommend: false, time: 1 },
];

/** A Wednesday: no week, month or year ends soon. */
const someNoon = new Date(2027, 0, 13, 12);

/** From 1 on Monday to 7 on Sunday. */
export const weekdayOf = (time: number) => new Date(time * 1000).getDay() || 7;

/** The state of a server. It is kept in memory only. */
export class World {
  readonly accounts = new Map<string, Account>();
  readonly players = new Map<number, Player>();
  trouble: Trouble = {};
  /** New players are shown around. */
  guides = true;
  /** What was refused and what broke, for tests that fail. */
  readonly faults: string[] = [];
  /** A week has begun since the last day on which this machine was awake: what it ends is settled with this one. */
  isNewWeek = false;
  /** Begins the day and the stages of events that the clock has reached: before each answer, too. */
  keepTime = () => {};
  /** Does all that the clock brings: every second, and when the clock is set. */
  followClock = () => {};
  /** Does what waits for a player until he is in the game. */
  enter: (player: Player) => void = () => {};
  /** Tells all features that a player has got an item, or bought a product. */
  gained: (player: Player, item: number, more: number) => void = () => {};
  sold: (player: Player, product: number, paid: number) => void = () => {};
  /** Tells them that he has joined a guild, or has left one. */
  changedGuild: (player: Player, left?: Guild) => void = () => {};
  /** Tells them that a stage of an event is over, or all of it. */
  over: (player: Player, event: EventName, isLast: boolean) => void = () => {};
  /** Seconds by which the clock is ahead, and was from the beginning. */
  ahead: number;
  private readonly usuallyAhead: number;
  private readonly opening: number;
  private seed: number;

  constructor(
    readonly handlers: Handlers,
    seed?: number,
    /** What developers can have done, by its word. */
    readonly commands: ReadonlyMap<string, Command> = new Map(),
  ) {
    this.seed = seed ?? Math.floor(Math.random() * 2 ** 32);
    // What comes by chance can come again, whatever day it is.
    this.usuallyAhead = seed === undefined ? 0 : Math.round((someNoon.getTime() - Date.now()) / 1000);
    this.ahead = this.usuallyAhead;
    this.opening = this.today;
  }

  /** Seconds since 1970. */
  now() {
    return Math.floor(Date.now() / 1000) + this.ahead;
  }

  /** Whoever has waited for this moment may come: the clock of his client can be half a second ahead. */
  isReached(time: number) {
    return time <= this.now() + 1;
  }

  /** The time it would be if nobody had set the clock. */
  get trueTime() {
    return this.now() - this.ahead + this.usuallyAhead;
  }

  /** To any time, also back. */
  setClock(seconds: number) {
    this.ahead += seconds - this.now();
    this.followClock();
  }

  /** The midnight at which this day began. */
  get today() {
    return this.points[0].last;
  }

  /** The midnight at which this week began. */
  get monday() {
    return this.points[1].last;
  }

  get weekday() {
    return weekdayOf(this.now());
  }

  /** The midnight at which the first day began. Nobody is there before the opening. */
  get openedAt() {
    return Math.min(this.opening, this.today);
  }

  /** From 0 to below 1; equal seeds give equal numbers. */
  random() {
    this.seed = (this.seed + 0x6d2b79f5) | 0;
    let bits = Math.imul(this.seed ^ (this.seed >>> 15), 1 | this.seed);
    bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits;
    return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
  }

  /** One of them by chance: each is as likely as the others, or as the weights say. */
  oneOf<T>(things: readonly T[], weightOf?: (thing: T) => number): T {
    if (!weightOf) return things[Math.floor(this.random() * things.length)];
    let left = this.random() * things.reduce((sum, thing) => sum + weightOf(thing), 0);
    const drawn = things.find((thing) => {
      left -= weightOf(thing);
      return left < 0;
    });
    return drawn ?? things[0];
  }

  /** The last and the next beginning of a day, a week (on Monday) and a month. */
  get points() {
    const date = new Date(this.now() * 1000);
    const start = (months: number, days: number) =>
      new Date(date.getFullYear(), date.getMonth() + months, days).getTime() / 1000;
    const today = date.getDate();
    const monday = today - ((date.getDay() + 6) % 7);
    return [
      { id: 72001, last: start(0, today), next: start(0, today + 1) },
      { id: 72002, last: start(0, monday), next: start(0, monday + 7) },
      { id: 72003, last: start(0, 1), next: start(1, 1) },
    ];
  }
}
