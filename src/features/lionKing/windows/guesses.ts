import { LongTools } from '../../../app';
import type { Int64, LionKingServerGangBaseInfoDTO } from '../../../proto';
import { medals } from '../../../widgets/rank/rankings';

type Guild = LionKingServerGangBaseInfoDTO;

/** Guilds on the first three places, some of them open. */
export class Podium {
  private seats: (Int64 | undefined)[] = [];

  constructor(guilds: readonly (Int64 | undefined)[] = []) {
    this.seats = medals.map((_, i) => (LongTools.toNumber(guilds[i]) > 0 ? guilds[i] : undefined));
  }

  get count() {
    return this.seats.filter(Boolean).length;
  }
  get ids() {
    return this.seats.map((id) => id ?? LongTools.numberToLong(0));
  }

  /** -1: it has no place. */
  placeOf({ gangId }: Guild) {
    return this.seats.findIndex((id) => id && LongTools.equals(id, gangId));
  }

  guildOn(place: number, guilds: readonly Guild[]) {
    return guilds.find((guild) => this.placeOf(guild) === place);
  }

  /** Takes the first open place. */
  seat({ gangId }: Guild) {
    this.seats[this.seats.findIndex((id) => !id)] = gangId;
  }

  /** The others keep their places. */
  clear(guild: Guild) {
    this.seats[this.placeOf(guild)] = undefined;
  }
}

/** Most votes first, then the better guild. */
export const byVotes = (one: Guild, other: Guild) =>
  (other.chooseNum ?? 0) - (one.chooseNum ?? 0) || (one.rank ?? 0) - (other.rank ?? 0);
