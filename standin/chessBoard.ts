/** The board of four guilds: who holds which place, what can be attacked from where, and what everybody has won. */
import type { ChessWarFightChessboardInfo } from '../src/proto/server';
import { Config, fail, long, type Player, type World } from './game';
import { type Guild, personOf } from './guilds';
import { neighbours } from './neighbours';

const lines = 19;
export const badPlace = 838;

/** Rows of `WeiQiScoreCount`: what an attack counts. */
export const deeds = { free: 1, held: 2, lost: 3, flag: 4, box: 5 } as const;
export const rowOf = (deed: number) => Config.getWeiQiScoreCount(deed)!;

interface Place {
  x: number;
  y: number;
  team: number;
  isHome: boolean;
  holder?: Player;
  isBeaten?: boolean;
}

/** The quarters turn around the middle, so that each has neighbours on two sides. */
const quarterOf = (x: number, y: number) =>
  x < 10 && y < 9 ? 1 : x > 9 && y < 10 ? 2 : x < 9 && y > 8 ? 3 : x > 8 && y > 9 ? 4 : 0;

const homes = [
  [1, 1],
  [17, 1],
  [1, 17],
  [17, 17],
];
/** Where a guild stands when nobody tells it otherwise, seen from its corner. */
// biome-ignore format: a pair each
const order = [
  [8, 3], [3, 7], [8, 6], [6, 7], [7, 1], [1, 8], [5, 5], [8, 8], [3, 3], [6, 3], [3, 5], [7, 5],
  [5, 2], [2, 4], [5, 7], [4, 4], [7, 7], [2, 6], [4, 1], [6, 6], [1, 3], [8, 0], [0, 6], [4, 8],
] as const;

export class Board {
  private places: Place[] = [];

  constructor(
    private readonly world: World,
    /** By their corners; the last ones may be free. */
    readonly guilds: readonly Guild[],
    /** 1 to 3: how strong those are who meet here. */
    readonly level: number,
  ) {
    this.begin();
  }

  /** Everybody stands again for the next round. Players keep room for what they think of. */
  begin() {
    this.places = Array.from({ length: lines * lines }, (_, i) => {
      const [x, y] = [i % lines, Math.floor(i / lines)];
      return { x, y, team: quarterOf(x, y), isHome: homes.some((home) => home[0] === x && home[1] === y) };
    });
    for (const [i, guild] of this.guilds.entries()) {
      const people = guild.members.filter(({ id }) => neighbours(this.world).has(id));
      const spared = guild.isMinded ? 0 : 6;
      for (const [j, [x, y]] of order.slice(0, people.length - spared).entries()) {
        const place = this.at(i % 2 ? lines - 1 - x : x, i > 1 ? lines - 1 - y : y);
        if (place.team === i + 1 && !place.isHome) place.holder = people[j];
      }
    }
  }

  at(x = 0, y = 0) {
    return this.places[x + lines * y] ?? fail(badPlace);
  }

  teamOf(guild: Guild) {
    return this.guilds.indexOf(guild) + 1;
  }

  /** Corners without a guild are no places. */
  private isPlayed({ team }: Place) {
    return team > 0 && team <= this.guilds.length;
  }

  /** All that are played, or those of one corner. */
  placesOf(team?: number) {
    return this.places.filter((place) => this.isPlayed(place) && (team === undefined || place.team === team));
  }

  /** Somebody stands everywhere. */
  fill() {
    const people = this.guilds.map(({ members }) => members);
    for (const [i, place] of this.placesOf().entries()) {
      const own = people[place.team - 1];
      place.isBeaten = false;
      if (!place.isHome) place.holder = own[i % own.length];
    }
  }

  /** Who still stands there. */
  left(team: number) {
    return this.placesOf(team).filter(({ holder, isBeaten }) => holder && !isBeaten).length;
  }

  isCleared(team: number) {
    return this.placesOf().every((place) => place.team === team || (!place.holder && !place.isHome) || place.isBeaten);
  }

  /** All foreign places that touch the guild's own ground, or what has been beaten beside that. */
  preyOf(team: number) {
    const prey = new Set<Place>();
    const ground = new Set(this.placesOf(team));
    for (const { x, y } of ground)
      for (const [dx, dy] of [
        [0, 1],
        [1, 0],
        [0, -1],
        [-1, 0],
      ]) {
        const next = x + dx >= 0 && x + dx < lines ? this.places[x + dx + lines * (y + dy)] : undefined;
        if (!next || next.team === team || !this.isPlayed(next)) continue;
        if (next.isBeaten) ground.add(next);
        else prey.add(next);
      }
    return prey;
  }

  cellOf(place: Place) {
    const { x, y, team, isHome, holder, isBeaten } = place;
    const { gang } = this.guilds[team - 1];
    const stands = holder && !isBeaten ? { userId: holder.id, roleInfo: personOf(holder) } : {};
    return { x, y, teamId: team, isHome, clearEd: isBeaten, gangId: gang.id, flag: isHome ? gang.flag : 0, ...stands };
  }

  /** As a guild sees it; with `before` only what has changed for it since then. */
  viewOf(team: number, before?: ReadonlySet<Place>, moved?: Place): ChessWarFightChessboardInfo[] {
    const prey = this.preyOf(team);
    const isNew = (place: Place) => place === moved || before?.has(place) !== prey.has(place);
    return this.placesOf()
      .filter((place) => !before || isNew(place))
      .map((place) => ({ chessboardInfo: this.cellOf(place), canAtk: prey.has(place) }));
  }
}

export const guildRecord = ({ gang, id, serverName, power }: Guild) => ({ ...gang, id: long(id), serverName, power });
